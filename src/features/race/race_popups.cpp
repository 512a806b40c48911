/*
 * Carries the player from one race to the next through a chain of popups. An offer popup starts
 * the race and seeks the rivals, which leads to the lanes. Once a race is over, the lanes show its
 * result, close themselves, and go on to the chest and the next tier's offer, or to another try.
 * The race itself lives in the tournament service, and the popups read it when they open. Since
 * the window can close between two links of the chain, it is checked again before the lanes or a
 * follow-up offer open.
 */
#include "features/race/race_popups.h"

#include <fmt/format.h>

#include "contracts/economy/game_feature.h"
#include "contracts/features/feature_events.h"
#include "contracts/home/home_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/widgets/button.h"
#include "features/race/race_tracking.h"
#include "features/race/racers.h"
#include "features/race/tier_checklist.h"
#include "framework/persistence/save_together.h"
#include "kit/home/home_screen.h"
#include "kit/home/play_button_controller.h"
#include "kit/text_table.h"
#include "kit/views/info_popup.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/claim_and_show.h"

namespace race {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

constexpr char cars[] = "race-car-";
// Part of the configured delay, not added to it: a delay of 3 seconds is waited as 0.5 before the
// stamp and 2.5 after it.
constexpr float secondsBeforeTheStamp = 0.5f;

IEpisodeRaceTournament& Race() {
  return Services::EpisodeRaceTournament();
}

int32_t Tier() {
  return Race().TierSettings().tier;
}

bool IsLastTier() {
  return Tier() >= Race().NumberOfTiers();
}

template <class Value>
std::string Filled(std::string_view key, const Value& value) {
  return Localization::Get(key).WithParameter("0", value);
}

// A won race tells what the next one asks for.
std::string GoalText() {
  const bool isWon = StatusOf(Race()) == EpisodeRacePopupStatus::RaceWonNotLastTier;
  const auto& tier = isWon ? Race().NextOrLastTierSettings() : Race().TierSettings();
  return Filled("Meta.EpisodeRace.StageText", tier.levelsWinStreak);
}

std::string WinText() {
  if (IsLastTier()) return Localization::Get("Meta.EpisodeRace.VictoryPopupLastStageText");
  // The won tier stays current until StartNextTier, hence the plus one: after tier 1 the text
  // names tier 2.
  return Filled("Meta.EpisodeRace.PromotionPopupText", TitleOfTier(Tier() + 1));
}

std::string WinButtonText() {
  return Localization::Get(IsLastTier() ? "Meta.EpisodeRace.ReplayButton" : "Meta.EpisodeRace.PromotionPopupButtonNow");
}

std::string WinnerText() {
  // The first in the order by value is the winner, be it the player or a bot.
  const kit::TournamentParticipant leader = Race().Participants().OrderedByValue().front();
  if (leader.IsPlayer()) return Localization::Get("Meta.EpisodeRace.RaceOverWinner");
  return Filled("Meta.EpisodeRace.RaceOverLoser", leader.name);
}

// This object is built during static initialisation, before the race can be asked, so texts that
// depend on the race are given as functions.
const kit::TextTable texts("Race", {{"RacePopupTitle", [] { return TitleOfTier(Tier()); }},
                                    {"RacePopupInfoPanelDescription", GoalText},
                                    {"WinPopupDescription", WinText},
                                    {"WinPopupPlayButton", WinButtonText},
                                    {"LosePopupDescription",
                                     [] { return Filled("Meta.EpisodeRace.PromotionPopupText", TitleOfTier(Tier())); }},
                                    {"StartPopupDescription", "Meta.EpisodeRace.JoinPopupText"},
                                    {"CurrentPlayerPosition", [] { return fmt::format("#{}", Race().PlayerRank()); }},
                                    {"WinnerNameAnnouncement", WinnerText}});

template <class Offer>
void OfferIfStillOn() {
  const IEpisodeRaceEventService& event = Services::EpisodeRaceEvent();
  if (event.IsEventAvailable() && event.HasPlayerJoinedEvent()) ui::PopupManager::Instance().Open<Offer>();
}

base::Task<> HandOutOwedChests() {
  for (const economy::OwedReward& chest : economy::AllOwed(owedChest)) {
    // Chests are claimed one at a time, the next only after the popup of the last has closed. One
    // that has not been reached stays owed.
    const rewards::ShownReward shown = rewards::ClaimAndShow(economy::GameFeature::EpisodeRaceTournament, chest);
    co_await shown.Closed();
  }
}

base::Task<> HandOutAndOfferTheNextTier() {
  co_await HandOutOwedChests();
  OfferIfStillOn<EpisodeRaceWinPopup>();
}

base::Task<> MeetTheRivals() {
  co_await kit::MatchmakingPopup::Open("race/matchmaking_popup", SeatsOf(Race().Participants().Gather(), cars));
  EpisodeRacePopup::Open();
}

}  // namespace

std::string TitleOfTier(int32_t tier) {
  return Localization::Get(fmt::format("Meta.EpisodeRace.Stage{}.Title", tier));
}

DESCRIBE(EpisodeRacePopup) {
  type.From<Popup>().FIELD(lanes).FIELD(checklist).FIELD(chest).FIELD(timeTag).FIELD(play);
}
COMPONENT(EpisodeRacePopup);

engine::Ref<EpisodeRacePopup> EpisodeRacePopup::Open() {
  const IEpisodeRaceEventService& event = Services::EpisodeRaceEvent();
  // Callers get an empty reference when a check fails, and EpisodeRaceResultFlow relies on that to
  // go straight to the chests.
  if (!kit::HomeScreen::Current() || !event.IsEventAvailable() || !event.HasPlayerJoinedEvent()) return {};
  return ui::PopupManager::Instance().Open<EpisodeRacePopup>();
}

void EpisodeRacePopup::OnOpened() {
  const IEpisodeRaceTournament& race = Race();
  ShowRacers(race);
  // In tier 3, two tiers are passed as done; the current one is settled only in ShowResult.
  checklist->Show(MarksByCounts(race.NumberOfTiers(), Tier(), Tier() - 1, 0, false));
  ShowChestOfTier(*chest, Tier(), true);
  timeTag->Follow([] { return Services::EpisodeRaceEvent().Time().Remaining(); });
  play->Init(TrackedPlace());
  Own(Services::EventBus().Listen<home::PlayButtonClicking>([this] { TrackPress(GuiElement::ConfirmButton); }));
  CloseOn<home::PlayButtonClicking>();
  // A race that ends under an open popup closes it. The result is celebrated by a popup that opens
  // after the race has stopped, which the last line of this method checks.
  CloseOn<EpisodeRaceTournamentFinishedEvent>();
  CloseOn<EpisodeRaceEventStoppedEvent>();
  if (const auto home = kit::HomeScreen::Current()) home->HideElements();
  if (!race.IsTournamentStarted()) Start(ShowResult(race.PlayerRank() == 1));
}

void EpisodeRacePopup::OnClosing(bool /*isCloseButtonClicked*/) {
  // Undoes the hiding in OnOpened. The home screen may be gone by now, hence the check.
  if (const auto home = kit::HomeScreen::Current()) home->ShowElements();
}

base::OptionalText EpisodeRacePopup::TrackingDetails() const {
  return EpisodeRaceTrackingDetails();
}

void EpisodeRacePopup::ShowRacers(const IEpisodeRaceTournament& race) {
  const kit::Standings standings = race.Participants().Gather();
  const auto shown = Services::PlayerData().GetPersistedData<EpisodeRacePopupUserData>();
  const float seconds = Settings::EpisodeRaceVisualSettings().participantProgressBarAnimationTime;
  // The lanes need the standings the player last saw as well as the current ones, so the stored
  // ones are read before the next line overwrites them. The other way round, nothing would seem to
  // have moved.
  lanes->SetDataSource(RacersOf(standings, shown.Value(), race.TierSettings().levelsWinStreak, cars, seconds));
  shown.Modify([&](EpisodeRacePopupUserData& data) { data.Set(standings); });
}

base::Routine EpisodeRacePopup::ShowResult(bool isWon) {
  // From here on the popup closes by itself. Without the close and play buttons, the player is
  // kept here until the chest or the next offer follows.
  ShowCloseButton(false);
  play->Owner().SetActive(false);
  Get<engine::Animator>()->Play(isWon ? "Won" : "Lost");
  const int64_t winner = Race().Participants().OrderedByValue().front().id;
  for (const auto& lane : lanes->ItemViews<EpisodeRaceParticipantProgressBar>()) {
    if (lane->Data().participant.id == winner) lane->PlayWinAnimation();
  }

  co_yield engine::Wait::Seconds(secondsBeforeTheStamp);
  // In tier 2, a win passes 2 and 0, a loss 1 and 1.
  checklist->Show(MarksByCounts(Race().NumberOfTiers(), Tier(), isWon ? Tier() : Tier() - 1, isWon ? 0 : 1, true));

  const EpisodeRaceVisualSettings& looks = Settings::EpisodeRaceVisualSettings();
  const float delay = isWon ? looks.winRaceAutoCollectRewardsDelay : looks.loseRaceAutoRestartTournamentDelay;
  co_yield engine::Wait::Seconds(delay - secondsBeforeTheStamp);
  Close();
  if (isWon) {
    // Runs on after the popup has closed, so it must not use anything that belongs to the popup.
    HandOutAndOfferTheNextTier().Forget();
  } else {
    OfferIfStillOn<EpisodeRaceLosePopup>();
  }
}

// Described for its subclasses but not registered as a component: StartRace is pure, so the class
// itself cannot be created.
DESCRIBE(RaceOfferPopup) {
  type.From<Popup>().FIELD(checklist).FIELD(startButton);
}

void RaceOfferPopup::OnOpened() {
  ShowTiers();
  CloseOn<EpisodeRaceEventStoppedEvent>();
  CloseOnClick(startButton, [this] {
    // The race has to start first, because MeetTheRivals fills the seats from its participants.
    StartRace();
    MeetTheRivals().Forget();
  });
}

void RaceOfferPopup::ShowTiers() {
  // Takes the marks from the race just finished, which suits the win and lose popups; the start
  // popup overrides this.
  checklist->Show(Race());
}

base::OptionalText RaceOfferPopup::TrackingDetails() const {
  return EpisodeRaceTrackingDetails();
}

COMPONENT(EpisodeRaceStartPopup);

void EpisodeRaceStartPopup::OnOpened() {
  RaceOfferPopup::OnOpened();
  Services::Tutorials().EnterTutorialState();
}

// The record still tells of the last window's race.
void EpisodeRaceStartPopup::ShowTiers() {
  checklist->Show(MarksByCounts(Race().NumberOfTiers(), Tier(), Tier() - 1, 0, false));
}

void EpisodeRaceStartPopup::StartRace() {
  // Saved as one, since a joined window without a started race would appear on the home button as
  // a race won or lost.
  framework::SaveTogether([] {
    Services::EpisodeRaceEvent().JoinEvent();
    Race().StartTournament();
  });
  TrackPress(GuiElement::StartButton);
}

DESCRIBE(EpisodeRaceWinPopup) {
  type.From<RaceOfferPopup>().FIELD(laterButton);
}
COMPONENT(EpisodeRaceWinPopup);

void EpisodeRaceWinPopup::OnOpened() {
  RaceOfferPopup::OnOpened();
  // Nothing is started here, so the won race stays as it is, and the home button can open this
  // offer again while the window lasts.
  CloseOnClick(laterButton, [this] { TrackPress(GuiElement::BackButton); });
  Services::Tutorials().EnterTutorialState();
}

void EpisodeRaceWinPopup::StartRace() {
  // Tracked before the race moves on, while the won tier is still the current one.
  TrackPress(GuiElement::StartButton);
  Race().StartNextTier();
}

COMPONENT(EpisodeRaceLosePopup);

void EpisodeRaceLosePopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) TrackEpisodeRaceGuiInteraction(GuiPlace::EpisodeRaceStartPopup, GuiElement::CloseButton);
}

void EpisodeRaceLosePopup::StartRace() {
  TrackEpisodeRaceGuiInteraction(GuiPlace::EpisodeRacePopup, GuiElement::TryAgainButton);
  // Without StartNextTier the tier stays, so the player runs for the same target again.
  Race().StartTournament();
}

class EpisodeRaceInfoPopup final : public kit::InfoPopup {
 private:
  void OnOpened() override {
    InfoPopup::OnOpened();
    CloseOn<EpisodeRaceEventStoppedEvent>();
  }
};
COMPONENT(EpisodeRaceInfoPopup);

base::Task<> EpisodeRaceResultFlow::Execute(base::CancelToken token) {
  const std::optional<economy::OwedReward> chest = economy::FindOwed(owedChest);
  // A chest names its race by id. If the owed one says 17 and the current race is 18, the popup
  // would celebrate the wrong race and is skipped. With no chest owed, as after a loss, the result
  // is still shown.
  const bool isOfThisRace = !Race().IsTournamentStarted() && (!chest || chest->details == std::to_string(Race().Id()));
  if (const auto popup = isOfThisRace ? EpisodeRacePopup::Open() : nullptr) {
    co_await popup->HideCompletion().WithCancellation(token);
  }
  // Also reached when no popup has opened, so that a chest from an earlier race or a closed window
  // is still handed out.
  co_await HandOutOwedChests().WithCancellation(token);
}

}  // namespace race
