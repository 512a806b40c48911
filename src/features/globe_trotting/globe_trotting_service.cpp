/*
 * Runs the weekly event in which won passports lead through a standard journey and then a hard
 * one. Wins add passports, a lost level takes the count back to the last milestone, and reached
 * milestones are claimed for prizes. Mode, progress and eligibility aren't stored but worked out
 * from the saved passports and claims. A claim marks its milestones and, at a journey's goal,
 * leaves owed news that stays until it is announced. The tick checks that state to start the
 * popups and the late prizes.
 */
#include "features/globe_trotting/globe_trotting_service.h"

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/globe_trotting/globe_trotting_tracking.h"
#include "features/globe_trotting/journey_popup.h"
#include "framework/logging.h"
#include "kit/waits.h"
#include "levels/data/level_data.h"
#include "rewards/popup/claim_and_show.h"

namespace globe_trotting {
namespace {

using economy::RewardBundle;
using economy::RewardType;
using kit::MilestoneTrack;
using Trigger = GlobeTrottingTracking::TriggerName;

constexpr auto gameFeature = economy::GameFeature::GlobeTrotting;
constexpr size_t milestonesOnAPath = 3;
constexpr char owedChests[] = "GlobeTrotting";
// That a journey is completed. The details are the index of its goal.
constexpr char owedNews[] = "GlobeTrottingNews";

float Ratio(int64_t part, int64_t whole) {
  return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}

// The stage counts the claims before this one: with two chests claimed, the third is booked under
// stage 2.
rules::ItemTransactionContext MilestoneContext(int32_t claimedBefore) {
  return economy::TransactionContext::CreateContext(gameFeature, "milestone_reward",
                                                    fmt::format(R"({{"stage": {}}})", claimedBefore));
}

std::shared_ptr<framework::ActionFlow> MakeJourneyFlow() {
  return std::make_shared<kit::PopupFlow>(&GlobeTrottingPopupBase::OpenCurrent);
}

}  // namespace

DESCRIBE(GlobeTrottingUserData) {
  type.FIELD(eventId).FIELD(passports).FIELD(eventOngoing).FIELD(milestoneIndexesClaimed).FIELD(playerIndexOnPath);
}

// The settings are held by reference and must outlive the service; milestones changed later count
// at once. The late end flow holds back while a map is open.
GlobeTrottingService::GlobeTrottingService(framework::Persisted<GlobeTrottingUserData> data,
                                           const GlobeTrottingSettings& settings, const base::ITimeProvider& time)
    : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data)),
      WinFeature(rewards::WinPlace::GlobeTrotting),
      LoseFeature(rewards::LosePlace::GlobeTrotting),
      ServiceWithPersistedData(data),
      settings(settings),
      journeyFlow(
          "GlobeTrotting", [this] { return HasMilestoneRewards(); }, &MakeJourneyFlow),
      lateEndFlow(
          "GlobeTrotting", [this] { return CompletedJourney() && !GlobeTrottingPopupBase::Find(); },
          [] { return std::make_shared<JourneyEndFlow>(); }),
      lateChests(gameFeature, owedChests, "Meta.WinStreak.RewardClaim.Title") {}

base::Routine GlobeTrottingService::Start() {
  co_yield kit::WaitForThePlayer();
  gameEnds = Services::EventBus().Listen<&GlobeTrottingService::OnGameEnd>(this);
}

void GlobeTrottingService::Tick() {
  // This override replaces the event's own tick, which would not run without the call.
  WeeklyEvent::Tick();
  journeyFlow.Check();
  lateEndFlow.Check();
  lateChests.Check();
}

bool GlobeTrottingService::IsUnlocked() const {
  return settings.featureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.availableFromLevel;
}

bool GlobeTrottingService::ShouldStartEvent() const {
  return !EventOngoing() && WeeklyEvent::ShouldStartEvent() && HasThreeMilestonesEach();
}

bool GlobeTrottingService::HasThreeMilestonesEach() const {
  if (settings.milestones.size() == milestonesOnAPath && settings.hardMilestones.size() == milestonesOnAPath)
    return true;
  // The flag turns true on the first failure, so the error is logged once per service and not at
  // each check.
  if (!std::exchange(hasReportedMilestones, true)) {
    framework::Log::Error(
        fmt::format("[GlobeTrotting] Cannot start event: Milestones must each have exactly 3 entries "
                    "(SplineController constraint). Got {0} standard, {1} hard.",
                    settings.milestones.size(), settings.hardMilestones.size()));
  }
  return false;
}

// Claiming the last open milestone ends the event early, and so does switching the feature off.
bool GlobeTrottingService::ShouldEndEvent() const {
  return !IsUnlocked() || HasRunOut() || AreAllMilestonesClaimed();
}

void GlobeTrottingService::StartEvent(int64_t eventId) {
  // A whole new record, so passports, claims and the pin's place start from zero.
  UpdatePersistedData(GlobeTrottingUserData{.eventId = eventId, .eventOngoing = true});
  GlobeTrottingTracking::TrackGenericEvent(Trigger::Start);
}

void GlobeTrottingService::OweThePrizes() {
  // Only milestones of journeys that can be played are paid here.
  const Indexes reached = EligibleAmong(OpenMilestones());
  if (reached.empty()) return;
  economy::Owe({owedChests, PrizesOf(reached), MilestoneContext(ClaimedCount())}, [&] { MarkAsClaimed(reached); });
}

void GlobeTrottingService::EndEvent(int64_t rememberedId) {
  GlobeTrottingTracking::TrackGenericEvent(Trigger::End);
  // Passports and claims stay as they are until the next start replaces them.
  ModifyData([rememberedId](GlobeTrottingUserData& data) {
    data.eventId = rememberedId;
    data.eventOngoing = false;
  });
}

// Claims decide, not passports: with the third chest reached but unclaimed the player is still on
// the standard journey.
bool GlobeTrottingService::IsHardMode() const {
  return settings.hardModeEnabled && ClaimedCount() >= settings.StandardMilestoneCount();
}

GlobeTrottingService::Indexes GlobeTrottingService::OpenMilestones() const {
  Indexes indexes = settings.AllMilestoneIndexes();
  if (!settings.hardModeEnabled) indexes.resize(static_cast<size_t>(settings.StandardMilestoneCount()));
  return indexes;
}

bool GlobeTrottingService::AreAllMilestonesClaimed() const {
  const Indexes indexes = OpenMilestones();
  // Without milestones the check for all would be true, and the event would count as finished.
  return !indexes.empty() && std::ranges::all_of(indexes, [this](int32_t index) { return MilestoneClaimed(index); });
}

MilestoneTrack GlobeTrottingService::Track() const {
  return MilestoneTrack::OfSteps(settings.AllMilestones());
}

const std::vector<int32_t>& GlobeTrottingService::GetMilestones() const {
  return IsHardMode() ? settings.hardMilestones : settings.milestones;
}

int32_t GlobeTrottingService::JourneyPassports() const {
  return IsHardMode() ? PassportsTowards(settings.StandardMilestoneCount()) : Passports();
}

int32_t GlobeTrottingService::PassportsTowards(int32_t index) const {
  const MilestoneTrack track = Track();
  // Goals are running totals. With steps of 5 and 10, 12 passports are 7 towards index 1, since 5
  // went to index 0. With fewer than 5 the result is 0, not negative.
  const int64_t before = index > 0 ? track.GoalOf(std::min(index, track.Count()) - 1) : 0;
  return static_cast<int32_t>(std::max<int64_t>(Passports() - before, 0));
}

// Takes off whole stretches until one isn't filled. With 5, 10 and 15, 12 passports leave 7 of 10,
// so 0.7; exactly 5 leave 0 of 10, so 0. With the last one filled it is 1.
float GlobeTrottingService::GetMilestoneProgressRatio() const {
  int32_t left = JourneyPassports();
  for (const int32_t stretch : GetMilestones()) {
    if (left < stretch) return Ratio(left, stretch);
    left -= stretch;
  }
  return MilestoneTrack::OfSteps(GetMilestones()).Total() > 0 ? 1 : 0;
}

float GlobeTrottingService::GetJourneyProgressRatio() const {
  const MilestoneTrack journey = MilestoneTrack::OfSteps(GetMilestones());
  const int32_t first = IsHardMode() ? settings.StandardMilestoneCount() : 0;
  int64_t shown = std::min<int64_t>(JourneyPassports(), journey.Total());
  for (int32_t position = 0; position < journey.Count(); ++position) {
    // Each unclaimed goal is a cap, and the lowest one wins. With 5, 10 and 15, 17 passports and
    // only the first claimed, 15 of 30 are shown, so 0.5.
    if (!MilestoneClaimed(first + position)) shown = std::min(shown, journey.GoalOf(position));
  }
  return Ratio(shown, journey.Total());
}

bool GlobeTrottingService::MilestoneClaimed(int32_t index) const {
  return std::ranges::count(Data().milestoneIndexesClaimed, index) > 0;
}

RewardBundle GlobeTrottingService::PrizeOf(int32_t index) const {
  // The reward table counts from 1, the indexes from 0.
  return RewardBundle::CreateItemBundle(ToItemList(Settings::Economy().GetGlobeTrotterMilestoneReward(index + 1)));
}

RewardBundle GlobeTrottingService::PrizesOf(const Indexes& indexes) const {
  RewardBundle all;
  for (const int32_t index : indexes) std::ranges::copy(PrizeOf(index).Rewards, std::back_inserter(all.Rewards));
  return all;
}

// The track finds what is reached and unclaimed; the list passed in only narrows that, so unknown
// or repeated indexes in it add nothing.
GlobeTrottingService::Indexes GlobeTrottingService::EligibleAmong(const Indexes& indexes) const {
  Indexes eligible = Track().Claimable(Passports(), [this](int32_t index) { return MilestoneClaimed(index); });
  std::erase_if(eligible, [&](int32_t index) { return std::ranges::count(indexes, index) == 0; });
  return eligible;
}

bool GlobeTrottingService::HasMilestoneRewards() const {
  return EventOngoing() && !EligibleAmong(settings.AllMilestoneIndexes()).empty();
}

rewards::ShownReward GlobeTrottingService::ClaimMilestoneRewards(const Indexes& indexes) {
  const Indexes eligible = EligibleAmong(indexes);
  const RewardBundle all = PrizesOf(eligible);
  if (all.Rewards.empty()) return {};

  // Worked out before the claims are marked: the chest that completes the standard journey still
  // gets the standard title, and with two claimed and one eligible the tracked stage is 3.
  const rewards::RewardsPopupOptions options{
      .customTitleKey = IsHardMode() ? "Meta.SpaceTrotting.RewardClaim.Title" : "Meta.WinStreak.RewardClaim.Title",
      .additionalTracking = fmt::format(R"("stage_completed":{},"Skin":"{}")", ClaimedCount() + eligible.size(),
                                        GlobeTrottingTracking::Skin())};
  return rewards::ClaimAndShow(
      gameFeature, all, MilestoneContext(ClaimedCount()),
      [&] {
        // The news is owed together with the mark, so a goal can still be announced if the game is
        // killed before its popup.
        MarkAsClaimed(eligible);
        OweTheNewsOf(eligible);
      },
      options);
}

// Takes only indexes that are not yet claimed. The claimed count is the length of this list, so a
// duplicate would bring hard mode on too early.
void GlobeTrottingService::MarkAsClaimed(const Indexes& indexes) {
  std::ranges::copy(indexes, std::back_inserter(Data().milestoneIndexesClaimed));
  SavePersistedData();
}

void GlobeTrottingService::OweTheNewsOf(const Indexes& claimed) const {
  // With three milestones each the goals are 2 and 5. Claiming 0 and 1 owes nothing; claiming 2
  // owes news with the details "2".
  for (const int32_t goal : {settings.LastMilestoneIndex().front(), settings.HardLastMilestoneIndex().front()}) {
    const bool isReached = std::ranges::count(claimed, goal) > 0;
    if (isReached) economy::Owe({.kind = owedNews, .details = std::to_string(goal)}, economy::noMark);
  }
}

std::optional<GlobeTrottingCompletedEvent> GlobeTrottingService::CompletedJourney() const {
  const auto news = economy::FindOwed(owedNews);
  if (!news) return {};
  // With six milestones the details "5" mean the hard journey, and anything else means the
  // standard one.
  return GlobeTrottingCompletedEvent{news->details == std::to_string(settings.HardLastMilestoneIndex().front())};
}

void GlobeTrottingService::Announce(const GlobeTrottingCompletedEvent& journey) const {
  // Settled before publishing, so a listener that asks for the completed journey no longer finds
  // this one.
  for (const economy::OwedReward& news : economy::AllOwed(owedNews)) economy::Settle(news, economy::noMark);
  Services::EventBus().PublishToAll(journey);
}

void GlobeTrottingService::SetPlayerIndexOnPath(int32_t index) {
  ModifyData([index](GlobeTrottingUserData& data) { data.playerIndexOnPath = index; });
}

void GlobeTrottingService::AddPassports(int32_t count) {
  // The count may be negative: a lost level takes passports away through here too.
  ModifyData([count](GlobeTrottingUserData& data) { data.passports += count; });
}

economy::SingleReward GlobeTrottingService::PassportsFor(const session::EndGameData& data) const {
  const int32_t stake = data.LevelData->StartingGameOptions->Multiplier;
  return {RewardType::Passport, settings.GetLevelPassportReward(data.UserFacingLevelDifficulty, stake)};
}

std::optional<rewards::WinReward> GlobeTrottingService::RewardOf(const session::EndGameData& data) {
  if (!EventOngoing()) return {};
  return rewards::WinReward{PassportsFor(data)};
}

void GlobeTrottingService::Take(const economy::SingleReward& reward) {
  if (reward.type == RewardType::Passport) AddPassports(reward.amount);
}

std::optional<rewards::Loss> GlobeTrottingService::LossOf(const session::EndGameData& data) const {
  if (!EventOngoing()) return {};
  return rewards::Loss{PassportsFor(data)};
}

std::optional<rewards::RunningStreak> GlobeTrottingService::Streak() const {
  // Right at a milestone the ratio is 0, so there is no streak to lose.
  if (!EventOngoing() || GetMilestoneProgressRatio() <= 0) return {};
  return rewards::RunningStreak{rewards::StreakEvent::GlobeTrotting, GetMilestoneProgressRatio()};
}

// Back to the last milestone that is reached, claimed or not.
void GlobeTrottingService::OnGameEnd(const session::GameEndEvent& event) {
  if (event.Data->Reason == levels::FinishedGameReasonType::Win || !Streak()) return;
  const MilestoneTrack track = Track();
  // The difference is negative or zero: with goals at 5 and 15, 12 passports get 5 minus 12 added
  // and end at 5. A complete track keeps its count.
  if (!track.IsComplete(Passports())) AddPassports(static_cast<int32_t>(track.Checkpoint(Passports())) - Passports());
  GlobeTrottingTracking::TrackGenericEvent(Trigger::Lost);
}

void GlobeTrottingService::CheatRestartEvent() {
  ForgetThisOne();
  ModifyData([](GlobeTrottingUserData& data) {
    data.eventId = 0;
    data.eventOngoing = false;
  });
}

void GlobeTrottingService::CheatStartHardMode() {
  ModifyData([this](GlobeTrottingUserData& data) {
    data.milestoneIndexesClaimed = settings.AllMilestoneIndexes();
    // Keeps just the standard indexes, so the next claim is the first hard one. The event's id and
    // flag stay untouched.
    data.milestoneIndexesClaimed.resize(settings.milestones.size());
    data.passports = static_cast<int32_t>(MilestoneTrack::OfSteps(settings.milestones).Total());
    data.playerIndexOnPath = 0;
  });
}

}  // namespace globe_trotting
