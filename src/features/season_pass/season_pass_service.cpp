/*
 * Runs the weekly season on the saved data and the clock. A season's id is the second of its
 * Monday, and a stored id that differs from this week's means that it has ended. Tick drives the
 * course at home: it asks for the catalog, lets the bank and the finish have their turn, and joins
 * a season once none is stored. CloseSeason moves the current season among the ended ones, where
 * JoinNewSeason looks before it starts afresh. Grants and debts take the matching change of data
 * as a callback, so that the two stay together.
 */
#include "features/season_pass/season_pass_service.h"

#include <algorithm>

#include "contracts/audio/audio_service.h"
#include "contracts/economy/catalog_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/time.h"
#include "features/season_pass/season_end.h"
#include "kit/last_ones.h"
#include "kit/waits.h"
#include "player_data/settings/skin_settings.h"
#include "rewards/win/win_rewards.h"
#include "telemetry/item_transactions.h"
#include "ui/localization/localization.h"

namespace season_pass {
namespace {

using economy::ProductsResolutionSource;
using economy::RewardBundle;
using rules::ItemType;

constexpr int64_t secondsOfADay = 24 * 60 * 60;
constexpr int64_t secondsOfAWeek = 7 * secondsOfADay;
// 5 January 1970.
constexpr int64_t firstMonday = 4 * secondsOfADay;
// The last offer depends on what the next season holds, but a silent server must not keep the rewards back.
constexpr double longestWaitForTheCatalog = 3;
// Used in the transaction reference when the whole season is meant and not one tier.
constexpr int32_t noTier = -1;

std::string DetailsOf(const SeasonPassSeason& season, bool isPremiumPath) {
  return SeasonPassTrackingDetails().WithId({season.Id()}).WithPath(isPremiumPath).ToString();
}

rules::ItemTransactionContext ContextOf(const SeasonPassSeason& season, int32_t tier, std::string occasion,
                                        bool isPremiumPath) {
  return economy::TransactionContext::For(economy::GameFeature::SeasonPass)
      .TxnRef(telemetry::SeasonPassTransactionRef({season.Id()}, tier))
      .FeatureDetails(std::move(occasion))
      .Details(DetailsOf(season, isPremiumPath))
      .Build();
}

// The end owes these rewards, and an ended season can come back through JoinNewSeason. Without the
// marks its cards could then be claimed again.
void MarkAllReadyCards(SeasonPassSeasonUserData& data, const SeasonPassSeason& season) {
  for (const SeasonPassTier& tier : season.Tiers()) {
    for (const bool premium : {false, true}) {
      if (season.GetCardStatus(tier, premium) == TierCardStatus::ReadyToClaim) data.MarkClaimed(tier.Id, premium);
    }
  }
}

}  // namespace

void TryPlayCustomTrack() {
  const std::optional<audio::PlayListTrack> track = Services::Audio().TryGetActiveSkinCustomTrack();
  // A track that is already playing is left alone, so that it doesn't start over.
  if (!track || Services::Audio().CurrentlyPlaying() == *track) return;
  Services::Audio().PlayTrack(audio::MusicTrackSelect::Custom, track);
}

std::string SeasonName(std::string_view fallbackKey) {
  return NameOfSeason(Settings::SkinSettings().SeasonName(), fallbackKey);
}

// A skin season called "Harbor" looks up "Meta.SeasonPass.Harbor.Name". A text without a
// translation comes back as its own key, and the fallback is used then, as it is for an empty
// name.
std::string NameOfSeason(const std::string& skinSeasonName, std::string_view fallbackKey) {
  if (skinSeasonName.empty()) return ui::Localization::Get(fallbackKey);
  const framework::LocalizedString name = ui::Localization::Get("Meta.SeasonPass." + skinSeasonName + ".Name");
  return name.Value == name.Key ? ui::Localization::Get(fallbackKey) : name;
}

SeasonStanding ISeasonPassService::Standing() const {
  const SeasonPassSeason season = CurrentSeason();
  return {.id = {season.Id()},
          .name = SeasonName(),
          .remaining = Remaining(),
          .tier = season.CurrentTier().Id,
          .isPremium = season.PremiumPass()};
}

SeasonPassService::SeasonPassService(framework::Persisted<SeasonPassUserData> data, const SeasonPassSettings& settings,
                                     const base::ITimeProvider& time)
    : WinFeature(rewards::WinPlace::SeasonPass),
      ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      bankFlow(
          SeasonPassPriorities::SeasonPass, [this] { return IsBankDue(); }, MakeBankOpenFlow),
      finishFlow(SeasonPassPriorities::SeasonPassFinish, [this] { return IsFinishDue(); }, MakeFinishFlow) {}

base::Routine SeasonPassService::Start() {
  co_yield kit::WaitForThePlayer();
  // Only the server's catalog counts, and only for the week in which it came: when ThisWeeksId
  // moves on, HasThisWeeksCatalog turns false by itself.
  const auto noteSource = [this](bool /*hasChanged*/, ProductsResolutionSource source) {
    if (source == ProductsResolutionSource::SERVER) weekOfCatalog = ThisWeeksId();
  };
  // Products that were resolved before the subscription would otherwise go unnoticed.
  noteSource(false, Services::Catalog().ResolutionSource());
  catalogs = Services::Catalog().ProductsResolved.Subscribe(noteSource);
}

// A clock that goes back over Monday by less than a day leaves the season alone.
base::DateTime SeasonPassService::LastMonday() const {
  const int64_t now = time.UtcNow().ToUnixSeconds();
  // A clock this far behind the moment when the last season ended has been set back, and the
  // tolerance below doesn't apply.
  const bool isSetBackByADay = now + kit::secondsOfAWrongDay <= Data().LastEndSecond;
  // With a season stored for Monday 00:00, a clock at Sunday 20:00 is 4 hours short and still gets
  // that Monday. At Saturday 23:00 it is 25 hours short and gets the Monday before.
  if (now < StoredSeasonId() && StoredSeasonId() < now + secondsOfADay && !isSetBackByADay) {
    return base::DateTime::FromUnixSeconds(StoredSeasonId());
  }
  // In days since 1970, a now of 20.5 gives (20.5 - 4) % 7 = 2.5, so the Monday is day 18.
  // Midnight on a Monday gives itself.
  return base::DateTime::FromUnixSeconds(now - (now - firstMonday) % secondsOfAWeek);
}

bool SeasonPassService::UnlockedByLevel() const {
  return Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

bool SeasonPassService::UnlockedByPhase() const {
  return IsInitialized() && settings.featureEnabled && UnlockedByLevel() && !IsWindingUp();
}

// CloseSeason clears isClosing while the finish may still be on screen or its rewards unpaid, so
// all three are asked. No season is joined until none of them holds.
bool SeasonPassService::IsWindingUp() const {
  return isClosing || finishFlow.IsInProgress() || economy::FindOwed(owedAtTheEnd);
}

SeasonPassSeason SeasonPassService::CurrentSeason() const {
  return {Data().CurrentSeason, Services::Inventory().Item(ItemType::SeasonPassPremiumTicket).HasAny(), settings};
}

// The ticket is spent when a season closes, so the pass is read from the flag that CloseSeason has
// stored.
SeasonPassSeason SeasonPassService::PreviousSeason() const {
  return {Data().PreviousSeason, Data().PreviousSeason.PremiumPass, settings};
}

SeasonPassSeason SeasonPassService::NextSeason() const {
  return {NewSeason(), false, settings};
}

SeasonPassSeasonUserData SeasonPassService::NewSeason() const {
  return SeasonPassSeasonUserData::Join(ThisWeeksId(), Services::LevelProgression().LevelOrdinal(), settings.settings);
}

void SeasonPassService::Tick() {
  if (!IsInitialized() || !settings.featureEnabled || !kit::IsAtHome() || !UnlockedByLevel()) return;
  // Worked out anew on each tick at home, so a clock that is put right calls the closing off. A
  // win reward still owed delays it, as its points belong to the old season. The event goes out
  // only when the closing begins.
  const bool wasClosing = std::exchange(isClosing, SeasonEnded() && !rewards::IsAWinRewardOwed());
  if (isClosing && !wasClosing) Services::EventBus().PublishToAll(SeasonPassWeekOverEvent{});
  // Comes before the flows, because IsFinishDue counts its wait from the time of asking.
  if (StoredSeasonId() != ThisWeeksId()) AskForThisWeeksCatalog();
  bankFlow.Check();
  finishFlow.Check();
  if (StoredSeasonId() == 0 && !IsWindingUp() && HasThisWeeksCatalog()) JoinNewSeason();
}

void SeasonPassService::AskForThisWeeksCatalog() {
  // Tick comes here again and again, and weekOfAsking limits it to one request for the week.
  if (HasThisWeeksCatalog() || weekOfAsking == ThisWeeksId()) return;
  weekOfAsking = ThisWeeksId();
  timeOfAsking = engine::Time::ExactRealNow();
  Services::Catalog().ResolveAllProductsOnline();
}

// If a wrong date had ended this week's season, it goes on, and its pass comes back. One that was put aside, and is
// over by now, comes back first, to pay its end.
void SeasonPassService::JoinNewSeason() {
  framework::Log::Info("Season Pass begin phase SeasonPassJoinNewSeasonPhase");
  const int64_t putAside = Data().PutAsideSeasonId;
  // Say week 12 was put aside. In week 11 it stays put aside and week 11 is joined. In week 12 it
  // goes on as the current season. In week 13 it is joined once more, if it is still kept, and the
  // following ticks close it and pay its end.
  const bool owesItsEnd = putAside > 0 && putAside < ThisWeeksId();
  const SeasonPassSeasonUserData* ended = Data().FindEnded(owesItsEnd ? putAside : ThisWeeksId());
  const bool goesOn = ended != nullptr;
  // A copy, for the pointer leads into the saved data that the join is about to change.
  SeasonPassSeasonUserData season = goesOn ? *ended : NewSeason();
  // While a season runs, the ticket stands for the pass and the flag stays false. A ticket is
  // given back only if the season was paid and the inventory holds none.
  const bool wasPaid = std::exchange(season.PremiumPass, false);
  const bool lacksItsPass = wasPaid && !CurrentSeason().PremiumPass();
  const auto pass =
      lacksItsPass ? RewardBundle::CreateSingleItemBundle({ItemType::SeasonPassPremiumTicket, 1}) : RewardBundle();
  const auto join = [&](SeasonPassUserData& data) {
    data.CurrentSeason = std::move(season);
    if (putAside <= ThisWeeksId()) data.PutAsideSeasonId = 0;
  };
  // The join runs in the callback even when there is no pass to return. It moves the season out,
  // so the local one must not be read afterwards.
  economy::Grant(pass, ContextOf(NextSeason(), noTier, "ReturnPremiumPass", true), [&] { ModifyData(join); });
  // A new season that starts in tier 2 has completed tier 1 on joining. One that goes on has not
  // just done so, and isn't reported.
  if (!goesOn && CurrentSeason().CurrentTier().Id == 2) {
    TrackSeasonPassTierCompletion(Services::Tracking(), Standing(), 1);
  }
  Services::EventBus().PublishToAll(SeasonPassNewSeasonStartedEvent{});
}

// A season whose Monday is still ahead was met by a date behind. It keeps its bank for when it
// comes back.
bool SeasonPassService::IsBankDue() const {
  return isClosing && !IsStillToCome() && CurrentSeason().BonusBank().Claimable();
}

// Rewards already owed are enough to start the finish, otherwise the season must be closing with
// its bank settled. Either way it waits for this week's catalog, or until 3 seconds after the
// request.
bool SeasonPassService::IsFinishDue() const {
  if (!IsInitialized() || (!economy::FindOwed(owedAtTheEnd) && (!isClosing || IsBankDue()))) return false;
  return HasThisWeeksCatalog() || engine::Time::ExactRealNow() - timeOfAsking >= longestWaitForTheCatalog;
}

std::optional<rewards::WinReward> SeasonPassService::RewardOf(const session::EndGameData& /*data*/) {
  if (!HasJoinedSeason()) return {};
  return rewards::WinReward{.reward = {economy::RewardType::SeasonPassPoints, settings.pointsRewardLevelWin},
                            .isMultiplied = false};
}

void SeasonPassService::Take(const economy::SingleReward& reward) {
  if (reward.type == economy::RewardType::SeasonPassPoints) AddPoints(reward.amount);
}

// The season is copied before the change, so the points that unlock the bank don't go into it
// themselves. With a maximum of 30 and 28 in the bank, 5 more points fill it to 30, while Points
// grows by all 5.
void SeasonPassService::AddPoints(int32_t points) {
  if (StoredSeasonId() == 0) return;
  const SeasonPassSeason before = CurrentSeason();
  ModifyData([&](SeasonPassUserData& data) {
    SeasonPassSeasonUserData& season = data.CurrentSeason;
    season.Points += points;
    if (!before.BonusBank().Unlocked) return;
    season.BonusPoints = std::min(season.BonusPoints + points, settings.BonusBankMaximumPoints());
  });
  Services::EventBus().PublishToAll(SeasonPassPointsUpdatedEvent{before.Points(), before.Points() + points});
}

std::optional<economy::Granted> SeasonPassService::ClaimTier(int32_t tierId, bool premium) {
  const SeasonPassSeason season = CurrentSeason();
  const SeasonPassTier* tier = season.TryGetTier(tierId);
  // A claimed card is no longer ready, so a second call grants nothing.
  if (!tier || season.GetCardStatus(*tier, premium) != TierCardStatus::ReadyToClaim) return {};
  const auto context = ContextOf(season, tierId, "tier" + std::to_string(tierId), premium);
  return economy::GrantToShow(RewardBundle::CreateItemBundle(tier->Rewards(premium)), context, [&] {
    ModifyData([&](SeasonPassUserData& data) { data.CurrentSeason.MarkClaimed(tierId, premium); });
  });
}

std::optional<economy::Granted> SeasonPassService::ClaimBonusBank() {
  const SeasonPassSeason season = CurrentSeason();
  if (!season.BonusBank().Claimable()) return {};
  // The amount is worked out before the callback sets the bank's points to 0. The season's own
  // points stay.
  const auto coins = RewardBundle::CreateSingleItemBundle({ItemType::Coins, season.BonusBank().RewardAmount()});
  const auto context =
      economy::TransactionContext::For(economy::GameFeature::SeasonPass).Details(DetailsOf(season, true)).Build();
  return economy::GrantToShow(
      coins, context, [this] { ModifyData([](SeasonPassUserData& data) { data.CurrentSeason.BonusPoints = 0; }); });
}

void SeasonPassService::CloseSeason() {
  if (!SeasonEnded()) return;
  // Taken before anything changes: once the ticket is spent and the data moved, neither the pass
  // nor the unclaimed rewards could be read from the service.
  const SeasonPassSeason season = CurrentSeason();
  // One that a date behind has put aside owes nothing yet.
  const bool isOver = !IsStillToCome();
  const auto move = [&] {
    ModifyData([&](SeasonPassUserData& data) {
      SeasonPassSeasonUserData ended = std::exchange(data.CurrentSeason, {});
      ended.PremiumPass = season.PremiumPass();
      if (isOver) {
        MarkAllReadyCards(ended, season);
      } else {
        // Its cards stay unmarked and nothing is owed for them, so they can still be claimed or
        // paid when the season returns.
        data.PutAsideSeasonId = ended.SeasonId;
      }
      data.KeepEnded(std::move(ended));
      data.LastEndSecond = time.UtcNow().ToUnixSeconds();
    });
  };
  const auto owe = [&] {
    const auto rewards = isOver ? RewardBundle::CreateItemBundle(season.UnclaimedRewards()) : RewardBundle();
    economy::Owe({owedAtTheEnd, rewards, ContextOf(season, noTier, "auto", season.PremiumPass())}, move);
  };
  const auto context = ContextOf(season, noTier, "RemovePreviosPremiumPass", true);
  // The calls are nested: spending the ticket runs owe, and owe runs move. Without a pass, or if
  // the ticket can't be spent, owe is called directly, so the season is closed in either case.
  const bool hasTakenThePass =
      season.PremiumPass() && economy::Spend({{ItemType::SeasonPassPremiumTicket, 1}}, context, owe);
  if (!hasTakenThePass) owe();
  isClosing = false;
}

bool SeasonPassService::TryUpdatePersistedSeasonName() {
  const std::string name = Settings::SkinSettings().SeasonName();
  if (name == GetPersistedSeasonName()) return false;
  ModifyData([&name](SeasonPassUserData& data) { data.SeasonName = name; });
  return true;
}

void SeasonPassService::StartOver(int32_t points, bool premiumPass) {
  ModifyData([&](SeasonPassUserData& data) {
    // Everything but the announced name is reset, the ended seasons and the one put aside among
    // it. Without points or pass the id stays 0, which lets Tick join.
    data = {.SeasonName = data.SeasonName};
    if (points > 0 || premiumPass) data.CurrentSeason = NewSeason();
    data.CurrentSeason.Points = std::max(points, 0);
  });
  const auto context = economy::TransactionContext::CreateCheatsContext();
  // Set in both cases, so that a ticket from earlier play doesn't make the new season a paid one.
  Services::Inventory().Item(ItemType::SeasonPassPremiumTicket).SetBalance(premiumPass ? 1 : 0, &context);
}

}  // namespace season_pass
