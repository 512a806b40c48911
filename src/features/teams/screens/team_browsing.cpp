/*
 * Runs the screens where a player looks for a team: a frame with tab buttons and, above it, the
 * tab popup that is open at the moment. The frame closes the old tab before it opens the next one,
 * and hands it the tracking object that the tab uses from OnOpened on. The join and search tabs
 * both fill a list with TeamListEntry rows. A tap on a row climbs to the enclosing TeamTabPopup
 * and calls its View, which closes the tab and opens TeamDetailsPopup with the same tracking
 * object.
 */
#include "features/teams/screens/team_browsing.h"

#include "contracts/audio/audio_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_founding.h"
#include "features/teams/team_service.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace teams {
namespace {

using base::Task;
using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;
using ui::PopupManager;
using ui::PopupSettings;
using enum TeamGuiEvent;

void ExplainTeams(Ref<engine::Sprite> picture) {
  const auto popup = ui::ShowGenericTextPopup(Localization::Get("General.TeamsPopup.Title"),
                                              Localization::Get("General.TeamsPopup.Subtitle"),
                                              Localization::Get("General.TeamsPopup.Text"), std::move(picture));
  audio::AudioEvents::ClubCarIconTapEvent.Trigger();
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::MetaScreen, GuiElement::TeamsButton);
  telemetry::TrackMetaGuiShown(Services::Tracking(), GuiPlace::TeamsPopUp);
  // Hangs on Closing, so the close is tracked as a press of the close button however the popup was
  // ended.
  popup->Closing.AddListener(
      [] { telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::TeamsPopUp, GuiElement::CloseButton); });
}

// None if the search fails, which the player is not told.
Task<std::optional<ITeamService::Teams>> SearchQuietly(std::string query) {
  // The error is caught inside the task, so AskServer sees a search that succeeded with None and
  // has no failure to handle.
  try {
    co_return co_await Services::Teams().SearchForTeams(std::move(query));
  } catch (const base::Error&) {
    co_return std::nullopt;
  }
}

}  // namespace

class TeamListEntry final : public ui::ListItemOf<TeamPtr> {
 public:
  static void Describe(base::Describing<TeamListEntry>& type);

  Ref<engine::Button> ViewButton() const { return viewButton; }

 private:
  void OnCreated() override {
    // The popup is looked up at the tap and by its base type, so the same row serves the join tab
    // and the search tab.
    OnClick(viewButton, [this] { Owner().Above<TeamTabPopup>()->View(Data()->Id); });
  }
  void OnDataChanged() override { summary->Show(*Data()); }

  Ref<TeamSummary> summary;
  Ref<engine::Button> viewButton;
};

DESCRIBE(TeamListEntry) {
  type.FIELD(summary).FIELD(viewButton);
}
COMPONENT(TeamListEntry);

DESCRIBE(TeamJoinPopupBase) {
  type.From<Popup>().FIELD(tabs).FIELD(joinTab).FIELD(searchTab).FIELD(createTab).FIELD(informationButton);
}
COMPONENT(TeamJoinPopupBase);

// TeamDetailsPopup also calls this when it closes on a player without a team. The frame may still
// stand below it then, and a second one must not be stacked on top.
void TeamJoinPopupBase::Open(ITeamTrackingBase& tracking) {
  Ref<TeamJoinPopupBase> frame = StandingPopup<TeamJoinPopupBase>();
  if (!frame) frame = PopupManager::Instance().Open<TeamJoinPopupBase>();
  frame->OpenTab<TeamJoinPopup>(tracking);
}

void TeamJoinPopupBase::OnOpened() {
  WireTab<TeamJoinPopup>(joinTab, NavigationBarJoinButtonPressed);
  WireTab<TeamSearchPopup>(searchTab, NavigationBarSearchButtonPressed);
  WireTab<TeamCreatePopup>(createTab, NavigationBarCreateButtonPressed);
  OnClick(informationButton, [this] { ExplainTeams(Load<engine::Sprite>("home-teams")); });
}

template <class Tab>
void TeamJoinPopupBase::WireTab(const Ref<engine::Button>& button, TeamGuiEvent press) {
  OnClick(button, [this, press] {
    // A tab opened by its button tracks through the common service, whichever tracking object was
    // given to Open.
    Services::TeamTrackingService().Track(press);
    OpenTab<Tab>(Services::TeamTrackingService());
  });
}

template <class Tab>
void TeamJoinPopupBase::OpenTab(ITeamTrackingBase& tracking) {
  if (openTab) openTab->Close();
  openTab = PopupManager::Instance().Open<Tab>(PopupSettings::Default().WithNoAnimateOut().WithNoOverlay());
  // The tabs use tracking in OnOpened without a null check, so this relies on OnOpened running
  // only after Open has returned.
  openTab->tracking = &tracking;
  // The states of the frame are named after the tab classes. Whoever renames a class must rename
  // its state as well.
  tabs->SetState(base::NameOf<Tab>());
}

void TeamJoinPopupBase::OnClosing(bool isCloseButtonClicked) {
  // The close button belongs to the frame, so the frame passes the press on to the open tab, which
  // knows its own event. A frame that is closed in another way tracks nothing here.
  if (isCloseButtonClicked && openTab) openTab->TrackCloseButton();
  CloseAllPopups();
}

DESCRIBE(TeamJoinPopup) {
  type.From<Popup>().FIELD(teamsList);
}
COMPONENT(TeamJoinPopup);

void TeamJoinPopup::OnOpened() {
  tracking->Track(JoinTeamPopupShown);
  // Runs on by itself. The tutorial state below is entered without waiting for the teams, so
  // GetFirstTeamListViewButton can still answer null at that time.
  ShowSuggestions().Forget();
  Services::Tutorials().EnterTutorialState();
}

Task<> TeamJoinPopup::ShowSuggestions() {
  const auto teams = co_await AskServer(Services::Teams().FetchSuggestedTeams());
  if (!teams) co_return Close();
  teamsList->SetDataSource(*teams);
}

void TeamJoinPopup::View(base::Id teamId) {
  // Asked before Close, so that a player without a connection keeps the tab and its list.
  if (!RequireInternet()) return;
  Close();
  tracking->Track(JoinTeamPopupViewTeamButtonPressed);
  TeamDetailsPopup::Open(teamId, *tracking);
}

Ref<engine::Button> TeamJoinPopup::GetFirstTeamListViewButton() const {
  const auto entries = teamsList->ItemViews<TeamListEntry>();
  return entries.empty() ? nullptr : entries.front()->ViewButton();
}

DESCRIBE(TeamSearchPopup) {
  type.From<Popup>().FIELD(teamsList).FIELD(searchText).FIELD(searchButton).FIELD(noResults);
}
COMPONENT(TeamSearchPopup);

void TeamSearchPopup::OnOpened() {
  OnClick(searchButton, [this] { Search().Forget(); });
  // Submitting the text goes through the button, so both ways run the same handler.
  Own(searchText->Submitted.Subscribe([this](const std::string&) { searchButton->Click(); }));
  searchText->Focus();
  tracking->Track(SearchTeamPopupShown);
}

Task<> TeamSearchPopup::Search() {
  // The old teams and the sign for no results go before the request starts. A search that fails
  // therefore leaves an empty list without that sign.
  teamsList->SetDataSource(ITeamService::Teams());
  noResults->SetActive(false);
  tracking->Track(SearchTeamPopupSearchButtonPressed);
  const auto answer = co_await AskServer(SearchQuietly(searchText->Text()));
  // Two layers can be empty: the outer one when AskServer has no answer, the inner one when
  // SearchQuietly has caught an error. Neither may be shown as a search without results.
  if (!answer || !*answer) co_return;
  const ITeamService::Teams& found = **answer;
  teamsList->SetDataSource(found);
  // An answer with 0 teams turns the sign on and tracks nothing, while one with 3 teams leaves it
  // off and tracks the results.
  noResults->SetActive(found.empty());
  if (!found.empty()) tracking->Track(SearchTeamPopupSearchResultsShown);
}

void TeamSearchPopup::View(base::Id teamId) {
  tracking->Track(SearchTeamPopupViewTeamButtonPressed);
  Close();
  TeamDetailsPopup::Open(teamId, *tracking);
}

}  // namespace teams
