/*
 * Shows the chase from the offer to the prize. The start popup joins a chase, lets the matchmaking
 * run and opens the chase popup; its completion task covers that whole path, and the forced flow
 * waits for it. The chase popup draws the standings and, for a won chase, plays the result, leaves
 * the chase and hands out what is owed. Prizes pass through the list of owed rewards, so the won
 * flow can also pay one whose chase has been left already.
 */
#include "features/chase/chase_popups.h"

#include <fmt/format.h>

#include "base/json.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/home/home_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/widgets/button.h"
#include "features/chase/chase_settings.h"
#include "features/chase/chase_tracking.h"
#include "features/race/race_popups.h"
#include "features/race/racers.h"
#include "kit/home/play_button_controller.h"
#include "kit/text_table.h"
#include "kit/views/info_popup.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/gui_tracking.h"

namespace chase {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

constexpr char figures[] = "chase-balloon-";

IEpisodeChaseService& Chase() {
  return Services::EpisodeChase();
}

base::JsonObjectBuilder DetailsOfThisChase() {
  return ChaseDetails(Chase().EventId().Value, Chase().ChaseId().Value);
}

void TrackInteraction(GuiPlace where, GuiElement element, const base::JsonObjectBuilder& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), where, element, details.ToString());
}

std::string Milestone(int32_t ordinal, levels::LevelProgressionType progression) {
  const bool isLevel = progression == levels::LevelProgressionType::Main;
  return Localization::Get(isLevel ? "Meta.EpisodeChase.Level" : "Meta.EpisodeChase.Round").WithParameter("0", ordinal);
}

std::string StartMilestone() {
  const CurrentEpisodeChaseData chase = Chase().CurrentChase();
  // A chase carried over from an earlier week of rounds can start at, say, -2, which is shown as
  // 1.
  return Milestone(std::max(chase.StartLevelOrdinal, 1), chase.LevelProgressionType);
}

std::string EndMilestone() {
  const CurrentEpisodeChaseData chase = Chase().CurrentChase();
  // The end is the last level to win, and the milestone lies one past it: with a start of 10 and 5
  // levels the end is 14 and the text says 15.
  return Milestone(chase.EndLevelOrdinal + 1, chase.LevelProgressionType);
}

std::string Description() {
  return Localization::Get("Meta.EpisodeChase.Description")
      .WithParameter("0", Settings::EpisodeChase().chaseLevelsCount);
}

std::string Celebration(int32_t rank) {
  if (rank == 1) return Localization::Get("Meta.EpisodeChase.RaceOverWinner");
  return Localization::Get("Meta.EpisodeChase.RaceOverLoser").WithParameter("0", rank);
}

const kit::TextTable texts("Chase", {{"CurrentPlayerPosition", [] { return fmt::format("#{}", Chase().PlayerRank()); }},
                                     {"ChasePopupDescription", Description},
                                     {"MilestoneStartNumber", StartMilestone},
                                     {"MilestoneEndNumber", EndMilestone},
                                     {"WinCelebration", [] { return Celebration(Chase().PlayerRank()); }}});

// Several items lie in the chase's chest, and a rank without any shows nothing.
void ShowPrizeOfRank(kit::RewardView& view, int32_t rank, bool isOpen) {
  // ShowResult later reads this view's bundle to tell whether there is a prize, so an empty one
  // has to be shown as well.
  const auto prize = economy::RewardBundle::CreateItemBundle(economy::ToItemList(Chase().RewardByRank(rank).rewards));
  view.Show(Services::Rewards().ResolveToDisplay(prize, std::nullopt, true));
  view.SetTooltipTracking({"EpisodeChaseReward", "Chase"});
  const rewards::ChestRewardsVisualSettings& looks = Settings::EpisodeChaseVisualSettings().chestVisuals;
  if (kit::LooksLikeAChest(view.Bundle()))
    view.SetPicture((isOpen ? looks.openChestTexture : looks.closedChestTexture).Path());
}

base::Task<> MeetTheRivals() {
  const auto seats = race::SeatsOf(Chase().Participants().Gather(), figures);
  co_await kit::MatchmakingPopup::Open("chase/matchmaking_popup", seats);
  // The event may stop while the search runs, and then there is no running chase to show. Waiting
  // for the popup to hide keeps the start popup's completion open until the player has left it.
  if (Chase().HasJoinedChase()) co_await ui::PopupManager::Instance().Open<EpisodeChasePopup>()->HideCompletion();
}

base::Task<> HandOutOwedPrizes() {
  for (const economy::OwedReward& prize : economy::AllOwed(owedPrize)) {
    // The details were stored by LeaveChase when the prize became owed. Title and tracking come
    // from them and not from the service, whose record may be empty or hold a newer chase by now.
    const auto result = base::FromJson<ChaseResult>(prize.details);
    const rewards::ShownReward shown = rewards::ClaimAndShow(economy::GameFeature::EpisodeChase, prize, economy::noMark,
                                                             {.customLocalizedTitle = Celebration(result.rank)});
    if (!shown.popup) continue;
    const std::string details = ChaseDetails(result.eventId, result.chaseId).ToString();
    telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::EpisodeChaseRewardPopup, details);
    co_await shown.Closed();
  }
}

}  // namespace

DESCRIBE(EpisodeChaseStartPopup) {
  type.From<Popup>().FIELD(startButton).FIELD(timeTag);
}
COMPONENT(EpisodeChaseStartPopup);

engine::Ref<EpisodeChaseStartPopup> EpisodeChaseStartPopup::Open(Join join) {
  const auto popup = ui::PopupManager::Instance().Open<EpisodeChaseStartPopup>();
  popup->ShowCloseButton(join == Join::Optional);
  return popup;
}

void EpisodeChaseStartPopup::OnOpened() {
  timeTag->Follow([] { return Chase().Time().Remaining(); });
  CloseOnClick(startButton, [this] { StartChase(); });
  CloseOn<EpisodeChaseStoppedEvent>();
  Services::Tutorials().EnterTutorialState();
}

void EpisodeChaseStartPopup::OnDestroyed() {
  // After a start the meeting with the rivals ends the task; otherwise nothing else would, and a
  // flow waiting for it would hang.
  if (!hasStartedAChase) completion.TrySetResult();
}

base::OptionalText EpisodeChaseStartPopup::TrackingDetails() const {
  return EventDetails(Chase().EventId().Value).ToString();
}

void EpisodeChaseStartPopup::StartChase() {
  // Joining comes first: the tracked ids and the rivals' seats are read from the record that it
  // writes.
  Chase().JoinChase();
  TrackInteraction(TrackedPlace(), GuiElement::StartButton, DetailsOfThisChase());
  const base::Task<> meeting = MeetTheRivals();
  // The callback holds a copy of the source and not this popup, which is closed by the same click
  // and may be destroyed long before the rivals' popups are.
  meeting.Then([over = completion] { over.TrySetResult(); });
  meeting.Forget();
  hasStartedAChase = true;
}

// A track with the prize of its rank.
class EpisodeChaseParticipantProgressBar final : public race::EpisodeRaceParticipantProgressBar {
 public:
  static void Describe(base::Describing<EpisodeChaseParticipantProgressBar>& type);

 private:
  void OnDataChanged() override {
    EpisodeRaceParticipantProgressBar::OnDataChanged();
    // An open chest at the start would look won already.
    const bool hasSetOff = Data().progress > 0;
    ShowPrizeOfRank(*prize, Chase().Participants().Rank(Data().participant.id), hasSetOff);
  }

  engine::Ref<kit::RewardView> prize;
};

DESCRIBE(EpisodeChaseParticipantProgressBar) {
  type.From<EpisodeRaceParticipantProgressBar>().FIELD(prize);
}
COMPONENT(EpisodeChaseParticipantProgressBar);

DESCRIBE(EpisodeChasePopup) {
  type.From<Popup>().FIELD(balloons).FIELD(chest).FIELD(timeTag).FIELD(play);
}
COMPONENT(EpisodeChasePopup);

void EpisodeChasePopup::OnOpened() {
  const bool isWon = Chase().Status() == EpisodeChaseStatus::ChaseWon;
  ShowBalloons();
  // A running chase shows the first rank's prize in a closed chest as the goal, a won one the
  // player's own prize in an open chest.
  ShowPrizeOfRank(*chest, isWon ? Chase().PlayerRank() : 1, isWon);
  timeTag->Follow([] { return Chase().Time().Remaining(); });
  play->Init(GuiPlace::EpisodeChasePopup);
  Own(Services::EventBus().Listen<home::PlayButtonClicking>([this] {
    TrackInteraction(GuiPlace::EpisodeChasePopup, GuiElement::StartButton, DetailsOfThisChase());
    Close();
  }));
  CloseOn<EpisodeChaseStoppedEvent>();
  const std::string details = DetailsOfThisChase().Add("position", std::to_string(Chase().PlayerRank())).ToString();
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::EpisodeChasePopup, details);
  if (isWon) Start(ShowResult(Chase().ChaseId()));
}

void EpisodeChasePopup::OnClosing(bool /*isCloseButtonClicked*/) {
  TrackInteraction(GuiPlace::EpisodeChasePopup, GuiElement::CloseButton, LevelDetails());
  // While it fades, the record may already be another chase's, or none's.
  for (const auto& text : Owner().Below<kit::TableText>()) text->SetEnabled(false);
}

void EpisodeChasePopup::ShowBalloons() {
  const kit::Standings standings = Chase().Participants().OrderedByValue();
  const auto shown = Services::PlayerData().GetPersistedData<EpisodeChasePopupUserData>();
  const float seconds = Settings::EpisodeChaseVisualSettings().participantProgressBarAnimationTime;
  const int32_t target = Chase().CurrentChase().NumLevelsToWin();
  // The racers get the standings of now and those last shown, which are overwritten only
  // afterwards. The next opening thus starts from what the player has seen here.
  balloons->SetDataSource(race::RacersOf(standings, shown.Value(), target, figures, seconds));
  shown.Modify([&](EpisodeChasePopupUserData& data) { data.Set(standings); });
}

base::Routine EpisodeChasePopup::ShowResult(base::Id chaseId) {
  // Input stays blocked until OnDestroyed, so the delay below cannot be cut short by a press. The
  // popup closes itself instead.
  inputBlocker.emplace();
  ShowCloseButton(false);
  play->Owner().SetActive(false);
  const bool hasPrize = !chest->Bundle().Rewards.empty();
  Get<engine::Animator>()->Play(hasPrize ? "Won" : "WithoutAPrize");
  if (hasPrize) CheerThePlayer();
  co_yield engine::Wait::Seconds(Settings::EpisodeChaseVisualSettings().winRaceAutoCollectRewardsDelay);
  Close();
  // During the delay the event may have ended or the record changed, and then this chase is no
  // longer there to leave. A prize that is owed by then is found by EpisodeChaseWonFlow.
  if (Chase().ChaseId() != chaseId) co_return;
  // Leaving puts the prize among the owed ones, so it must come before they are handed out.
  Chase().LeaveChase();
  HandOutOwedPrizes().Forget();
}

void EpisodeChasePopup::CheerThePlayer() {
  for (const auto& balloon : balloons->ItemViews<race::EpisodeRaceParticipantProgressBar>()) {
    if (balloon->Data().participant.IsPlayer()) balloon->PlayWinAnimation();
  }
}

class EpisodeChaseInfoPopup final : public kit::InfoPopup {
 private:
  void OnOpened() override {
    InfoPopup::OnOpened();
    FillIn({{"0", Settings::EpisodeChase().chaseLevelsCount}});
    CloseOn<EpisodeChaseStoppedEvent>();
  }
};
COMPONENT(EpisodeChaseInfoPopup);

// The race's offers in the chase's colours. No flow opens them: a chase ends in its own popup.
class EpisodeChaseWinPopup final : public race::EpisodeRaceWinPopup {};
COMPONENT(EpisodeChaseWinPopup);

class EpisodeChaseLosePopup final : public race::EpisodeRaceLosePopup {};
COMPONENT(EpisodeChaseLosePopup);

base::Task<> EpisodeChaseForceJoinFlow::Execute(base::CancelToken token) {
  return EpisodeChaseStartPopup::Open(EpisodeChaseStartPopup::Join::Forced)->Completion().WithCancellation(token);
}

base::Task<> EpisodeChaseWonFlow::Execute(base::CancelToken token) {
  if (Chase().Status() == EpisodeChaseStatus::ChaseWon) {
    co_await ui::PopupManager::Instance().Open<EpisodeChasePopup>()->HideCompletion().WithCancellation(token);
  }
  // Reached without the popup too: a chase that was left when the event ended, or before a new one
  // began, has only its owed prize.
  co_await HandOutOwedPrizes().WithCancellation(token);
}

}  // namespace chase
