/*
 * Fills the event's popups from the service, wires their buttons and supplies their tracking
 * details. DESCRIBE lists each popup's base and widget fields, and the handlers then use those
 * widgets directly. The start, info and leaderboard popups close themselves when the tournament
 * ends, since they speak of a running week. The rewards popup instead shows a result handed to it
 * by its Open, because the service may have moved on.
 */
#include "features/end_of_content/screens/end_of_content_popups.h"

#include "contracts/economy/rewards_service.h"
#include "contracts/home/home_events.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/end_of_content/end_of_content_tracking.h"
#include "kit/home/play_button_controller.h"
#include "kit/views/leaderboard.h"
#include "kit/views/time_tag.h"
#include "sdk/host/identity_provider.h"
#include "telemetry/gui_tracking.h"

namespace end_of_content {
namespace {

using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::PopupManager;

// The user id is appended as it is, so the query parameter must stay last: id 42 gives an address
// ending in "coreuserid=42".
constexpr char surveyUrl[] = "https://survey.example.com/end-of-content?coreuserid=";

}  // namespace

DESCRIBE(EndOfContentStartPopupController) {
  type.From<Popup>().FIELD(playButton);
}
COMPONENT(EndOfContentStartPopupController);

void EndOfContentStartPopupController::OnOpened() {
  // Marked on opening rather than on the button, so a popup closed by the end of the tournament
  // counts as seen too.
  Services::EndOfContentService().MarkStartPopupAsSeen();
  CloseOnClick(playButton, [this] { TrackPress(GuiElement::EventButton); });
  CloseOn<EndOfContentTournamentEndedEvent>();
}

base::OptionalText EndOfContentStartPopupController::TrackingDetails() const {
  return StartPopupDetails();
}

DESCRIBE(EndOfContentInfoPopupController) {
  type.From<InfoPopup>();
}
COMPONENT(EndOfContentInfoPopupController);

void EndOfContentInfoPopupController::OnOpened() {
  // The base class does its own work on opening, which this override would otherwise replace.
  InfoPopup::OnOpened();
  CloseOn<EndOfContentTournamentEndedEvent>();
}

base::OptionalText EndOfContentInfoPopupController::TrackingDetails() const {
  return InfoPopupDetails();
}

DESCRIBE(EndOfContentLevelsCompletedPopupController) {
  type.From<Popup>().FIELD(message).FIELD(continueButton);
}
COMPONENT(EndOfContentLevelsCompletedPopupController);

// With marksAsSeen the popup is also reported as shown by hand, with details whose "screen" is
// "congrats"; this class supplies no TrackingDetails of its own. Without it the popup just opens,
// and neither the service nor telemetry hears of it from here.
Ref<EndOfContentLevelsCompletedPopupController> EndOfContentLevelsCompletedPopupController::Open(bool marksAsSeen) {
  const auto popup = PopupManager::Instance().Open<EndOfContentLevelsCompletedPopupController>();
  if (marksAsSeen) {
    Services::EndOfContentService().MarkLevelsCompletedPopupAsSeen();
    telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::EndOfContentStartPopUp, LevelsCompletedPopupDetails());
  }
  return popup;
}

void EndOfContentLevelsCompletedPopupController::OnOpened() {
  // The wording follows the service's state at opening. The marksAsSeen flag is not kept in the
  // popup and has no say in it.
  const bool isForAWeek = Services::EndOfContentService().CanShowEndOfContentCompleted();
  message->SetKey(isForAWeek ? "Meta.EOC.Congratulations.Subtitle2" : "Meta.EOC.Congratulations.Subtitle");
  CloseOnClick(continueButton);
}

DESCRIBE(EndOfContentRewardsPopupController) {
  type.From<Popup>().FIELD(note).FIELD(yourPositionText).FIELD(yourScoreText).FIELD(heroPicture).FIELD(prizes);
  type.FIELD(claimButton);
}
COMPONENT(EndOfContentRewardsPopupController);

Ref<EndOfContentRewardsPopupController> EndOfContentRewardsPopupController::Open(const WeekResult& result,
                                                                                 economy::RewardBundle reward) {
  const auto popup = PopupManager::Instance().Open<EndOfContentRewardsPopupController>();
  // OnOpened and TrackingDetails read these two fields, so they must run after Open has filled
  // them. An earlier call would see the default result and an empty-handed reward.
  popup->result = result;
  popup->reward = std::move(reward);
  return popup;
}

void EndOfContentRewardsPopupController::OnOpened() {
  // The second check overrules the first: rank 1 with a score of 0 reads as NoCrowns. Rank 2 with
  // a score of 7 matches neither, and the note keeps the text it had.
  if (result.rank == 1) note->SetKey("Meta.EOC.Finished.Winner");
  if (result.score == 0) note->SetKey("Meta.EOC.Finished.NoCrowns");
  yourPositionText->SetText(std::to_string(result.rank));
  yourScoreText->SetText(std::to_string(result.score));
  // The picture comes from the reward the service gives for this rank, whereas the prizes below
  // come from the reward that is actually owed.
  const economy::RewardBundle ofTheRank = Services::EndOfContentService().GetRewardByRank(result.rank);
  heroPicture->SetSpriteNamed(kit::PictureOf(ofTheRank, /*isOpen=*/true));
  prizes->Show(Services::Rewards().ResolveToDisplay(reward, std::nullopt, /*extractChest=*/true).Rewards);
  CloseOnClick(claimButton, [this] { TrackPress(GuiElement::ClaimButton); });
}

base::OptionalText EndOfContentRewardsPopupController::TrackingDetails() const {
  return RewardsPopupDetails(result);
}

DESCRIBE(EndOfContentLeaderboardPopupController) {
  type.From<Popup>().FIELD(board).FIELD(timeTag).FIELD(play);
}
COMPONENT(EndOfContentLeaderboardPopupController);

void EndOfContentLeaderboardPopupController::OnOpened() {
  // The rows are taken once, on opening. The time tag gets a function instead, so it can ask again
  // for the time that remains.
  board->Show(kit::RankEntriesOf(Services::EndOfContentService(), "EndOfContentLeaderboardEntry"));
  timeTag->Follow([] { return Services::EndOfContentService().Time().Remaining(); });
  // Passes the function itself, so the details are built when the button calls it and not while
  // the popup opens.
  play->Init(TrackedPlace(), &LeaderboardPopupDetails);
  // Pressing play also clears the board away, as does the end of the tournament.
  CloseOn<home::PlayButtonClicking>();
  CloseOn<EndOfContentTournamentEndedEvent>();
}

base::OptionalText EndOfContentLeaderboardPopupController::TrackingDetails() const {
  return LeaderboardPopupDetails();
}

DESCRIBE(EndOfContentSurveyPopup) {
  type.From<GenericTextPopup>().FIELD(linkButton);
}
COMPONENT(EndOfContentSurveyPopup);

Ref<EndOfContentSurveyPopup> EndOfContentSurveyPopup::Open() {
  // Tracked before the popup opens, and through the meta calls, as are the link and the closing
  // below.
  telemetry::TrackMetaGuiShown(Services::Tracking(), GuiPlace::EndOfContentPopup);
  return PopupManager::Instance().Open<EndOfContentSurveyPopup>();
}

void EndOfContentSurveyPopup::OnCreated() {
  OnClick(linkButton, [] {
    telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::EndOfContentPopup, GuiElement::OpenButton);
    // The user id is fetched at the click, not when the popup is created.
    engine::App::OpenAddress(surveyUrl + std::to_string(Services::Identity().GetCoreUserId()));
  });
}

// The flag is ignored: any closing that arrives here is tracked as the close button.
void EndOfContentSurveyPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::EndOfContentPopup, GuiElement::CloseButton);
}

}  // namespace end_of_content
