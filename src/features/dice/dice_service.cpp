/*
 * Runs the weekly dice board on one persisted record, while the dice themselves live in the
 * inventory. A start resets the record; from then on SpendADie takes a die, and SetTile, FinishLap
 * and LandOn follow the pawn. A lap that reaches a milestone leaves a debt, which
 * ShowOwedMilestone and AnnounceTheFinish settle, if need be later through LateMilestoneFlow.
 * Changes to the record are handed to the economy calls as callbacks, so that a payment and its
 * mark go together. Tick drives the schedule, the late flow and the exchange of leftovers.
 */
#include "features/dice/dice_service.h"

#include "base/json_text.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/dice/dice_tracking.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/waits.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "telemetry/item_transactions.h"

namespace dice {
namespace {

using economy::RewardBundle;
using economy::RewardType;
using economy::SingleReward;
using player_data::DiceRollDataDto;
using rules::ItemType;

constexpr economy::GameFeature gameFeature = economy::GameFeature::DiceRoll;
// FinishLap records the debt under this kind and ShowOwedMilestone looks it up by the same string,
// so a renamed kind would leave debts already on record unfound.
constexpr char owedMilestone[] = "DiceRollMilestone";
// The end of the board, from its last lap until the others have been told.
constexpr char owedFinish[] = "DiceRollFinish";

// The date has another type on each side, so it is converted by hand after the shared members.
// Anything finer than a millisecond is lost on the way.
std::optional<DiceRollDataDto> ToDto(const DiceRollUserData& data) {
  auto section = player_data::SameMembers<DiceRollDataDto>(data);
  section.lastActive = data.lastActive.Value().ToUnixMilliseconds();
  return section;
}

// The local record is ignored: the server's section replaces it whole.
DiceRollUserData FromDto(const DiceRollDataDto& section, DiceRollUserData /*local*/) {
  auto data = player_data::SameMembers<DiceRollUserData>(section);
  data.lastActive = base::DateTime::FromUnixMilliseconds(section.lastActive);
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::diceRollDataDto, &ToDto, &FromDto);

rules::ItemTransactionContext ContextOf(std::string details) {
  return economy::TransactionContext::CreateContext(gameFeature, std::move(details));
}

rules::ItemTransactionContext ContextOf(std::string occasion, std::string details) {
  return economy::TransactionContext::CreateContext(gameFeature, std::move(occasion), std::move(details));
}

// For a game that was closed on the board, between a milestone and what it brings.
class LateMilestoneFlow final : public framework::ActionFlow {
 public:
  // Both debts count, since a game can be closed after the milestone was paid but before the
  // finish was announced.
  static bool IsDue() { return economy::FindOwed(owedMilestone) || economy::FindOwed(owedFinish); }

 private:
  base::Task<> Execute(base::CancelToken token) override {
    co_await DiceRollService::ShowOwedMilestone().Closed().WithCancellation(token);
    // A plain milestone ends the flow here. For the last one the debt is settled before the popup
    // opens.
    if (!DiceRollService::AnnounceTheFinish()) co_return;
    co_await kit::CelebrationPopup::Open(gameFeature)->HideCompletion().WithCancellation(token);
  }
};

}  // namespace

DESCRIBE(DiceRollUserData) {
  type.FIELD(eventId).FIELD(laps).FIELD(dices).FIELD(tile).FIELD(rewardDoublerActive).FIELD(lastActive);
}

DiceRollService::DiceRollService(framework::Persisted<DiceRollUserData> data, const DiceRollSettings& settings,
                                 const base::ITimeProvider& time)
    : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data, ItemType::Dices)),
      ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      levelTokens(RewardType::Dices, {60, rewards::WinPlace::DiceRoll, rewards::LosePlace::DiceRoll},
                  [this](const session::EndGameData& level) {
                    // A level won or lost outside the event is worth no dice. The member needs
                    // this-> because the constructor's parameter of the same name hides it and is
                    // not captured.
                    return IsRunning() ? this->settings.GetLevelReward(level.UserFacingLevelDifficulty) : 0;
                  }),
      lateMilestone("RestoreRewards", &LateMilestoneFlow::IsDue, [] { return std::make_shared<LateMilestoneFlow>(); }),
      exchange(
          ItemType::Dices, gameFeature, settings.tokenReplacementEnabled, [this] { return IsEndDue(); },
          [this] { End(); }) {}

base::Routine DiceRollService::Start() {
  co_yield kit::WaitForThePlayer();
  MoveStoredDice();
}

// The stored count is zeroed in the callback of the grant; if it stayed, the same dice would be
// granted again at the next start.
void DiceRollService::MoveStoredDice() {
  if (Data().dices <= 0) return;
  economy::Grant(RewardBundle::CreateSingleItemBundle({ItemType::Dices, Data().dices}),
                 ContextOf("ToInventoryTransition"),
                 [this] { ModifyData([](DiceRollUserData& data) { data.dices = 0; }); });
}

void DiceRollService::Tick() {
  WeeklyEvent::Tick();
  lateMilestone.Check();
  exchange.Check();
}

// This also decides about the end: ShouldEndEvent turns true once this is false, so switching the
// feature off ends a running event.
bool DiceRollService::IsUnlocked() const {
  return settings.featureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.availableFromLevel;
}

// Without milestones a board could not be finished, and without exactly one reward row per tile it
// could not be paid, so neither starts an event.
bool DiceRollService::ShouldStartEvent() const {
  const bool hasABoard =
      !settings.milestones.empty() && std::ssize(Settings::Economy().diceRollTileRewardSettings) == numTiles;
  return hasABoard && EventId() == 0 && WeeklyEvent::ShouldStartEvent();
}

// Between events the id in the record is 0, and lastActive stands in for it: if the current
// occurrence began before that date, the player has already taken part in it.
kit::WeeklyEvent::Participation DiceRollService::Stored() const {
  if (EventId() > 0) return {EventId(), true};
  return {Schedule().HasBegunBefore(Data().lastActive) ? Schedule().Id() : 0};
}

bool DiceRollService::FinishedCurrentEvent() const {
  return !settings.milestones.empty() && Laps() >= settings.milestones.back();
}

void DiceRollService::StartEvent(int64_t eventId) {
  // Laps, tile and doubler fall back to their defaults, but stored dice that are still waiting for
  // MoveStoredDice are carried over. The record comes before the report, which reads the new event
  // id from it.
  UpdatePersistedData(DiceRollUserData{.eventId = eventId, .dices = Data().dices, .lastActive = time.UtcNow()});
  tracking::TrackLifecycleEvent("event_start", "Initial");
}

void DiceRollService::EndEvent(int64_t rememberedId) {
  // Reported before the record is cleared, because the report reads the id, laps, tile and dice
  // balance.
  tracking::TrackLifecycleEvent("event_end", FinishedCurrentEvent() ? "Complete" : "Timeout");
  DiceRollUserData ended;
  // An event that ended early is dated now, so Stored recognises its occurrence. One that ran out
  // keeps its old date, as today's could fall into the next occurrence and block it.
  if (rememberedId != 0) ended.lastActive = IsRunning() ? time.UtcNow() : Data().lastActive.Value();
  const auto clear = [&] { UpdatePersistedData(ended); };
  // Spend gets the clearing as its callback; with no dice, or when the spending fails, it is
  // called directly, so the event ends in either case.
  if (Dice() == 0 || !economy::Spend({{ItemType::Dices, Dice()}}, ContextOf("EndEvent"), clear)) clear();
}

uint32_t DiceRollService::Dice() {
  return Services::Inventory().Item(ItemType::Dices).RealBalance();
}

bool DiceRollService::SpendADie() {
  // It may be one that is still flying to the counter.
  rules::IInventoryItem& item = Services::Inventory().Item(ItemType::Dices);
  if (item.VisualizedBalance() == 0) item.SyncRealAndVisualizedBalance();
  if (!economy::Spend({{ItemType::Dices, 1}}, ContextOf("RollButtonPressed"), economy::noMark)) return false;
  Services::EventBus().PublishToAll(DiceRolledEvent{});
  return true;
}

// Stored as given. Tile() clamps to the board when it is read.
void DiceRollService::SetTile(int32_t tile) {
  ModifyData([tile](DiceRollUserData& data) { data.tile = tile; });
}

// Compares the milestones reached before and after this lap. With milestones at 1, 2 and 4 laps,
// the third lap gives 2 both times and is just counted, while the fourth gives 3 against 2 and
// owes a reward.
void DiceRollService::FinishLap() {
  const auto countTheLap = [this] {
    ModifyData([](DiceRollUserData& data) {
      ++data.laps;
      data.tile = 1;
    });
  };
  const int32_t milestone = settings.GetMilestoneID(Laps() + 1);
  if (milestone == MilestonesReached()) return countTheLap();
  const auto gift =
      RewardBundle::CreateItemBundle(economy::ToItemList(Settings::Economy().GetDiceRollMilestoneReward(milestone)));
  const std::string details =
      base::JsonObjectBuilder().Add("milestone", milestone).Add("loop_id", Laps() + 1).ToString();
  economy::Owe({owedMilestone, gift, ContextOf("milestone_reward", details)}, [&] {
    // The lap must be counted first, since FinishedCurrentEvent reads it from the record.
    countTheLap();
    if (FinishedCurrentEvent()) economy::Owe({.kind = owedFinish}, economy::noMark);
  });
}

rewards::ShownReward DiceRollService::ShowOwedMilestone() {
  const std::optional<economy::OwedReward> gift = economy::FindOwed(owedMilestone);
  if (!gift) return {};
  return rewards::ClaimAndShow(gameFeature, *gift, economy::noMark, {.customTitleKey = "Meta.DiceRoll.StageCompleted"});
}

bool DiceRollService::AnnounceTheFinish() {
  const std::optional<economy::OwedReward> finish = economy::FindOwed(owedFinish);
  // A debt that cannot be settled is not announced, and the caller learns that there is nothing to
  // celebrate.
  if (!finish || !economy::Settle(*finish, economy::noMark)) return false;
  Services::EventBus().PublishToAll(DiceRollCompletedEvent{});
  return true;
}

SingleReward DiceRollService::LandOn(int32_t tile) {
  std::vector<SingleReward> prizes = Settings::Economy().GetDiceRollTileReward(tile);
  if (prizes.empty()) prizes.emplace_back(RewardType::None, 0);
  // The flag still belongs to the tile before this one and must be read before arrive overwrites
  // it. A prize of 3 dice becomes 6.
  if (RewardDoublerActive()) {
    for (SingleReward& prize : prizes) prize.amount *= 2;
  }
  const SingleReward first = prizes.front();
  const auto arrive = [&] {
    ModifyData([&](DiceRollUserData& data) {
      data.tile = tile;
      // Set by a doubler tile and cleared by the others, even by one without a prize. Two doublers
      // in a row still mean twice, not four times.
      data.rewardDoublerActive = first.type == RewardType::DicesRewardDoubler;
    });
  };
  const std::string details = TileDetails(tile);
  switch (first.type) {
    case RewardType::None:
      arrive();
      break;
    case RewardType::DicesRewardDoubler:
      arrive();
      // The flag is the whole prize and nothing enters the inventory, so the transaction is
      // reported by hand.
      telemetry::TrackRewardsTransactions(Services::Tracking(), gameFeature,
                                          RewardBundle::CreateSingleItemBundle(economy::ToItem(first)), details,
                                          "tile_reward", "");
      break;
    case RewardType::Dices:
      economy::Deposit({economy::ToItem(first)}, ContextOf("tile_reward", details), arrive);
      break;
    default:
      economy::Grant(RewardBundle::CreateItemBundle(economy::ToItemList(prizes)), ContextOf("tile_reward", details),
                     arrive);
  }
  return first;
}

std::string DiceRollService::TileDetails(int32_t tile) const {
  base::JsonObjectBuilder details;
  return details.Add("milestone", MilestonesReached()).Add("loop_id", Laps()).Add("tile_id", tile).ToString();
}

// No milestone is owed for the laps skipped, but a number at or past the last milestone makes the
// event due to end.
void DiceRollService::CheatSetLap(int32_t lap) {
  ModifyData([lap](DiceRollUserData& data) { data.laps = lap; });
}

void DiceRollService::CheatRestartEvent() {
  ForgetThisOne();
  UpdatePersistedData(DiceRollUserData{});
}

}  // namespace dice
