/*
 * Keeps the event's saved record and settles what it costs and pays. The weekly schedule starts
 * and ends the event through StartEvent and EndEvent; in between, TakeRow hands the scene a row,
 * and Guess spends a token, then saves the progress or clears it. Winnings are first recorded as
 * owed: the coins of guesses are paid together from Tick once the player is at home, and a tier's
 * chest is claimed through ShowOwedChest or the late-prize check. SaveTier writes index, milestone
 * and cards together, so that they stay in step.
 */
#include "features/hi_lo/hi_lo_service.h"

#include <fmt/core.h>

#include "base/json_text.h"
#include "base/lists.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "framework/logging.h"
#include "kit/waits.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "ui/localization/localization.h"

namespace hi_lo {
namespace {

using economy::OwedReward;
using economy::RewardBundle;
using economy::RewardType;
using economy::TransactionContext;
using framework::Log;
using player_data::VuDaZuzuroTierUserDataDto;
using player_data::VuDaZuzuroUserDataDto;
using rules::ItemType;

constexpr economy::GameFeature gameFeature = economy::GameFeature::VuDaZuzuro;
constexpr ItemType token = ItemType::VuDaZuzuroTokens;
// Recording a debt and looking it up meet only through these keys: a reward owed under one text is
// not found under another.
constexpr char owedChest[] = "HiLoChest";
constexpr char owedCoins[] = "HiLoGuessCoins";

std::optional<VuDaZuzuroUserDataDto> ToDto(const VuDaZuzuroUserData& data) {
  auto section = player_data::SameMembers<VuDaZuzuroUserDataDto>(data);
  section.currentTierUserDataDto = player_data::SameMembers<VuDaZuzuroTierUserDataDto>(data.currentTierUserData);
  return section;
}

// The server's section replaces the device's record whole; nothing of the local one is merged in.
// A section without a tier leaves a fresh tier at index 0.
VuDaZuzuroUserData FromDto(const VuDaZuzuroUserDataDto& section, VuDaZuzuroUserData /*local*/) {
  auto data = player_data::SameMembers<VuDaZuzuroUserData>(section);
  if (const auto& tier = section.currentTierUserDataDto) {
    // Without them the row would begin anew. The device's own record stays in its place.
    if (!tier->currentCards) throw base::InvalidDataError("The saved row has no cards.");
    data.currentTierUserData = player_data::SameMembers<VuDaZuzuroTierUserData>(*tier);
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::vuDaZuzuroUserDataDto, &ToDto, &FromDto);

// All in one transaction.
void PayTheCoinsOfGuesses() {
  const std::vector<OwedReward> guesses = economy::AllOwed(owedCoins);
  if (guesses.empty()) return;
  // Summed before the grant, whose callback settles the guesses one by one: three that owe 50 each
  // give one grant of 150 and three settlements.
  const int64_t sum = VuDaZuzuroService::UnpaidCoins();
  Log::Info(
      fmt::format("[VuDaZuzuroService.TryAddCachedCoinsToInventory] previousCoinsAmount: {}, cachedCoinsAmount: {}",
                  Services::Inventory().Item(ItemType::Coins).RealBalance(), sum));
  const auto context = TransactionContext::CreateContext(gameFeature, "sum_guess_rewards", {});
  economy::Grant(RewardBundle::CreateSingleItemBundle({ItemType::Coins, sum}), context, [&] {
    for (const OwedReward& guess : guesses) economy::Settle(guess, economy::noMark);
  });
}

rewards::ShownReward ShowChest(const OwedReward& chest) {
  rewards::RewardsPopupOptions options;
  options.customTitleKey = "Meta.HiLoGame.TierReward.Title";
  options.rewardDescription = ui::Localization::Get("Meta.HiLoGame.TierReward.TextB");
  return rewards::ClaimAndShow(gameFeature, chest, economy::noMark, std::move(options));
}

}  // namespace

DESCRIBE(SavedCard) {
  type.FIELD(key).FIELD(value);
}

DESCRIBE(VuDaZuzuroTierUserData) {
  type.FIELD(currentIndex).FIELD(currentMilestone).FIELD(currentCards);
}

DESCRIBE(VuDaZuzuroUserData) {
  type.FIELD(currentEventId).FIELD(currentTierUserData).FIELD(hasSeenStartPopup).FIELD(hasSpentExtraChance);
  type.FIELD(hasPublishedEndedEvent);
}

// Compares the face-up card with the one after it, so the row must not be complete: at its end
// there is no next card, and at() throws.
VuDaZuzuroType RowInPlay::Answer() const {
  return GetHustleOutput(CurrentRank(), cards.at(static_cast<size_t>(current) + 1).Rank);
}

// Base classes are built in the order of the class declaration, WeeklyEvent before the persisted
// data, so it has to work from the parameter and not from Data(). The settings are held by
// reference and must outlive the service.
VuDaZuzuroService::VuDaZuzuroService(framework::Persisted<VuDaZuzuroUserData> data, const VuDaZuzuroSettings& settings,
                                     const base::ITimeProvider& time)
    : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data, token)),
      ServiceWithPersistedData(data),
      settings(settings),
      levelTokens(RewardType::VuDaZuzuroTokens, {70, rewards::WinPlace::HiLo, rewards::LosePlace::HiLo},
                  [this](const session::EndGameData&) { return WinTokensAmount(); }),
      lateChests(owedChest, &ShowChest),
      exchange(
          token, gameFeature, settings.tokenReplacementEnabled, [this] { return IsEndDue(); }, [this] { End(); }),
      startPopup(
          "VuDaZuzuroStartEventTrigger", [this] { return IsStartPopupDue(); },
          [] { return std::make_shared<kit::PopupFlow>(&VuDaZuzuroStartPopupController::Open); }) {}

base::Routine VuDaZuzuroService::Start() {
  co_yield kit::WaitForThePlayer();
}

void VuDaZuzuroService::Tick() {
  WeeklyEvent::Tick();
  if (scenes::OSceneManager::IsInMeta()) PayTheCoinsOfGuesses();
  lateChests.Check();
  exchange.Check();
  startPopup.Check();
}

bool VuDaZuzuroService::IsUnlocked() const {
  // Without tiers the event stays locked, which keeps CurrentTierSettings from throwing while the
  // event is active.
  return settings.isFeatureEnabled && !settings.tierSettingsList.empty() &&
         Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

kit::WeeklyEvent::Participation VuDaZuzuroService::Stored() const {
  return {Data().currentEventId, Data().currentEventId > 0 && !Data().hasPublishedEndedEvent};
}

void VuDaZuzuroService::StartEvent(int64_t eventId) {
  Log::Info(
      fmt::format("[VuDaZuzuroService.OnEventActivation] isPlayerInActiveEvent: False, currentEventId: {}, eventId: {}",
                  Data().currentEventId, eventId));
  // The new record resets the tier, the row, the seen popup and the ended flag at once. Tracking
  // and the published event come after it, so that both find the new event's id and tokens.
  kit::SetTokens(token, settings.newEventTokensAmount, TransactionContext::CreateContext(gameFeature, "NewEvent", {}),
                 [&] { UpdatePersistedData(VuDaZuzuroUserData{.currentEventId = eventId}); });
  TrackVuDaZuzuroEventStarted(Standing());
  Services::EventBus().PublishToAll(VuDaZuzuroStartedEvent{});
}

// The tokens stay on the balance until the next event sets it.
void VuDaZuzuroService::EndEvent(int64_t rememberedId) {
  Log::Info(fmt::format("[VuDaZuzuroService.OnEventDeactivation] currentEventId: {}, eventId: {}",
                        Data().currentEventId, Schedule().Id()));
  // Tracked before the record changes, because Standing reads the id that rememberedId is about to
  // replace. The event is published last, so that listeners find the end already recorded.
  TrackVuDaZuzuroEventEnded(Standing());
  ModifyData([rememberedId](VuDaZuzuroUserData& data) {
    data.currentEventId = rememberedId;
    data.hasPublishedEndedEvent = true;
  });
  Services::EventBus().PublishToAll(VuDaZuzuroEndedEvent{});
}

bool VuDaZuzuroService::IsStartPopupDue() const {
  return !Data().hasSeenStartPopup && !settings.IsAutomaticStartPopupOpeningDisabled && IsActive();
}

uint32_t VuDaZuzuroService::Tokens() {
  return Services::Inventory().Item(token).RealBalance();
}

const VuDaZuzuroTierSettings& VuDaZuzuroService::CurrentTierSettings() const {
  const std::vector<VuDaZuzuroTierSettings>& tiers = settings.tierSettingsList;
  if (tiers.empty()) throw base::InvalidOperationError("Hi-lo has no tiers.");
  // Looks the tier up by its index field, not by its place in the list. With indices 0, 1 and 2
  // and a player at index 5, nothing is found and the last entry of the list serves.
  const auto* tier = base::FindBy(tiers, &VuDaZuzuroTierSettings::index, CurrentTierUserData().currentIndex);
  return tier ? *tier : tiers.back();
}

int64_t VuDaZuzuroService::UnpaidCoins() {
  int64_t sum = 0;
  for (const OwedReward& guess : economy::AllOwed(owedCoins)) {
    for (const rules::InventoryItem& coins : guess.reward.Rewards) sum += coins.Amount;
  }
  return sum;
}

HiLoStanding VuDaZuzuroService::Standing() const {
  std::vector<std::string> winsPerTier;
  // Tier numbers 1 and 2 with 3 and 5 cards are joined to "tier_1:3,tier_2:5".
  for (const VuDaZuzuroTierSettings& tier : settings.tierSettingsList) {
    winsPerTier.push_back(fmt::format("tier_{}:{}", tier.Number(), tier.cardsAmount));
  }
  return {.eventId = Data().currentEventId,
          .remaining = CurrentRemainingTime(),
          .winsPerTier = base::Join(winsPerTier, ","),
          .tier = winsPerTier.empty() ? 0 : CurrentTierSettings().Number(),
          .round = CurrentTierUserData().CurrentRound(),
          .roundMilestone = CurrentTierUserData().currentMilestone,
          .tokens = Tokens()};
}

void VuDaZuzuroService::LoadCurrentEvent() {
  if (IsStartPopupDue()) {
    VuDaZuzuroStartPopupController::Open();
  } else if (!scenes::OSceneManager::IsLoadingSceneInProgress()) {
    scenes::OSceneManager::LoadScene(scenes::OstrelScene::VuDaZuzuro);
  }
}

void VuDaZuzuroService::TryLoadCurrentEvent() {
  if (IsActive()) LoadCurrentEvent();
}

void VuDaZuzuroService::MarkStartPopupAsSeen() {
  ModifyData([](VuDaZuzuroUserData& data) { data.hasSeenStartPopup = true; });
}

RowInPlay VuDaZuzuroService::TakeRow() {
  const VuDaZuzuroTierUserData tier = CurrentTierUserData();
  // At least one guess is needed: a row of a single card would be complete when dealt and earn the
  // chest at once.
  const int32_t cardsToGuess = std::max(CurrentTierSettings().cardsAmount, 1);
  RowInPlay saved{.current = tier.currentMilestone};
  for (const SavedCard& card : tier.currentCards) {
    if (base::IsDefined(card.key) && base::IsDefined(card.value)) saved.cards.push_back({card.key, card.value});
  }
  // A saved row is kept if it is at least as long as the settings ask and its place lies within
  // it. With 4 cards to guess it is played on when the settings drop to 3, but given up when they
  // rise to 5.
  if (saved.CardsToGuess() >= cardsToGuess && saved.current >= 0 && saved.current <= saved.CardsToGuess()) return saved;
  // The new row starts at its first card, so the stored milestone has to go back to 0; otherwise
  // the two would no longer match.
  if (tier.currentMilestone != 0) SaveTier(tier.currentIndex, 0, {});
  return {.cards = DealRow(cardsToGuess, base::SharedRandom())};
}

std::optional<VuDaZuzuroService::Outcome> VuDaZuzuroService::Guess(RowInPlay& row, VuDaZuzuroType guess) {
  const VuDaZuzuroFeedback feedback = GetHustleFeedback(guess, row.Answer());
  const bool isRight = feedback == VuDaZuzuroFeedback::Correct;
  const Outcome outcome{feedback, isRight ? CoinsOfAGuess() : 0};
  const auto context = TransactionContext::CreateContext(gameFeature, {});
  // Taken before the spend, so that the round and milestone tracked are those in which the guess
  // was made. Only the tokens are read again afterwards.
  HiLoStanding standing = Standing();

  // A wrong guess costs its token too, and clears the saved row. After a right one with 3 cards to
  // guess, a current that goes from 1 to 2 only saves the milestone, while from 2 to 3 it
  // completes the tier.
  const bool isPaid = economy::Spend({{token, 1}}, context, [&] {
    if (!isRight) return SaveTier(CurrentTierUserData().currentIndex, 0, {});
    if (outcome.coins > 0) {
      const auto coins = RewardBundle::CreateSingleItemBundle({ItemType::Coins, outcome.coins});
      economy::Owe({owedCoins, coins, context}, economy::noMark);
    }
    ++row.current;
    if (row.IsComplete()) return CompleteTier();
    MarkMilestoneAsComplete(row.cards);
  });
  if (!isPaid) return {};

  standing.tokens = Tokens();
  TrackVuDaZuzuroPlayerAttempt(standing, isRight);
  return outcome;
}

int64_t VuDaZuzuroService::CoinsOfAGuess() const {
  // Only the first extra reward counts, and only if it is coins, fixed or scaled; other types give
  // 0.
  if (settings.extraRewards.empty()) return 0;
  const economy::SingleReward extra = settings.extraRewards.front();
  if (extra.type == RewardType::ScaledCoins) return Services::Rewards().ResolveToDisplay(extra).amount;
  return extra.type == RewardType::Coins ? extra.amount : 0;
}

void VuDaZuzuroService::CompleteTier() {
  // Rewards and round are read while the tier is still the current one: at index 0 the details say
  // round 1, and the callback then saves index 1.
  const auto chest = RewardBundle::CreateBundle(economy::ChestType::VuDaZuzuroChest, CurrentTierSettings().rewards);
  const std::string details = base::JsonObjectBuilder().Add("round", CurrentTierUserData().CurrentRound()).ToString();
  economy::Owe({owedChest, chest, TransactionContext::CreateContext(gameFeature, details)},
               [this] { MarkTierAsComplete(); });
}

rewards::ShownReward VuDaZuzuroService::ShowOwedChest() {
  const std::optional<OwedReward> chest = economy::FindOwed(owedChest);
  return chest ? ShowChest(*chest) : rewards::ShownReward();
}

void VuDaZuzuroService::MarkTierAsComplete() {
  SaveTier(CurrentTierUserData().currentIndex + 1, 0, {});
}

void VuDaZuzuroService::MarkMilestoneAsComplete(const Row& cards) {
  SaveTier(CurrentTierUserData().currentIndex, CurrentTierUserData().currentMilestone + 1, cards);
}

void VuDaZuzuroService::SaveTier(int32_t index, int32_t milestone, const Row& cards) {
  // The whole tier is replaced, so callers that pass milestone 0 and no cards leave no row to
  // resume.
  VuDaZuzuroTierUserData tier{index, milestone};
  for (const rules::RankAndSuit card : cards) tier.currentCards.push_back({card.Rank, card.Suit});
  ModifyData([&](VuDaZuzuroUserData& data) { data.currentTierUserData = tier; });
}

void VuDaZuzuroService::ForgetEvent() {
  ForgetThisOne();
  ModifyData([](VuDaZuzuroUserData& data) { data.currentEventId = 0; });
}

}  // namespace hi_lo
