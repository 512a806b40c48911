#include "features/teams/screens/team_browsing.h"

#include <numeric>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "rewards/coins/spending.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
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
  popup->Closing.AddListener(
      [] { telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::TeamsPopUp, GuiElement::CloseButton); });
}

// None if the search fails, which the player is not told.
Task<std::optional<ITeamService::Teams>> SearchQuietly(std::string query) {
  try {
    co_return co_await Services::Teams().SearchForTeams(std::move(query));
  } catch (const base::Error&) {
    co_return std::nullopt;
  }
}

// If not, the player has been told.
Task<bool> CanPay(rules::Currency price) {
  const base::TaskSource<bool> answer;
  rewards::PrepareToSpend(Services::Inventory(), price, true, ui::TooltipOrigin::NoTooltip)
      .OnSuccess([answer] { answer.TrySetResult(true); })
      .OnFailure([answer](const auto&) { answer.TrySetResult(false); });
  return answer.GetTask();
}

}  // namespace

class TeamListEntry final : public ui::ListItemOf<TeamPtr> {
 public:
  static void Describe(base::Describing<TeamListEntry>& type);

  Ref<engine::Button> ViewButton() const { return viewButton; }

 private:
  void OnCreated() override {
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
    Services::TeamTrackingService().Track(press);
    OpenTab<Tab>(Services::TeamTrackingService());
  });
}

template <class Tab>
void TeamJoinPopupBase::OpenTab(ITeamTrackingBase& tracking) {
  if (openTab) openTab->Close();
  openTab = PopupManager::Instance().Open<Tab>(PopupSettings::Default().WithNoAnimateOut().WithNoOverlay());
  openTab->tracking = &tracking;
  tabs->SetState(base::NameOf<Tab>());
}

void TeamJoinPopupBase::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked && openTab) openTab->TrackCloseButton();
  CloseAllPopups();
}

DESCRIBE(TeamJoinPopup) {
  type.From<Popup>().FIELD(teamsList);
}
COMPONENT(TeamJoinPopup);

void TeamJoinPopup::OnOpened() {
  tracking->Track(JoinTeamPopupShown);
  ShowSuggestions().Forget();
  Services::Tutorials().EnterTutorialState();
}

Task<> TeamJoinPopup::ShowSuggestions() {
  const auto teams = co_await AskServer(Services::Teams().FetchSuggestedTeams());
  if (!teams) co_return Close();
  teamsList->SetDataSource(*teams);
}

void TeamJoinPopup::View(base::Id teamId) {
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
  Own(searchText->Submitted.Subscribe([this](const std::string&) { searchButton->Click(); }));
  searchText->Focus();
  tracking->Track(SearchTeamPopupShown);
}

Task<> TeamSearchPopup::Search() {
  teamsList->SetDataSource(ITeamService::Teams());
  noResults->SetActive(false);
  tracking->Track(SearchTeamPopupSearchButtonPressed);
  const auto answer = co_await AskServer(SearchQuietly(searchText->Text()));
  if (!answer || !*answer) co_return;
  const ITeamService::Teams& found = **answer;
  teamsList->SetDataSource(found);
  noResults->SetActive(found.empty());
  if (!found.empty()) tracking->Track(SearchTeamPopupSearchResultsShown);
}

void TeamSearchPopup::View(base::Id teamId) {
  tracking->Track(SearchTeamPopupViewTeamButtonPressed);
  Close();
  TeamDetailsPopup::Open(teamId, *tracking);
}

DESCRIBE(TeamCreatePopup) {
  type.From<Popup>().FIELD(teamNameInput).FIELD(teamDescriptionInput).FIELD(teamIcon).FIELD(selectIconButton);
  type.FIELD(createButton).FIELD(cost);
}
COMPONENT(TeamCreatePopup);

void TeamCreatePopup::OnOpened() {
  const ITeamService& teams = Services::Teams();
  teamNameInput->SetLimit(teams.Settings().teamNameConstraints.Max);
  teamDescriptionInput->SetLimit(teams.Settings().teamDescriptionConstraints.Max);
  for (const auto& field : {teamNameInput, teamDescriptionInput}) {
    Own(field->Changed.Subscribe([this](const std::string&) { CheckInput(); }));
  }
  CheckInput();
  cost->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(teams.TeamCreationCost().Amount()));
  OnClick(selectIconButton, [this] { SelectIcon(); });
  OnClick(createButton, [this] { CreateTeam().Forget(); });
  tracking->Track(CreateTeamPopupShown);
}

TeamCreationData TeamCreatePopup::CollectData() const {
  return {teamNameInput->Text(), teamDescriptionInput->Text(), teamIcon->IconId()};
}

void TeamCreatePopup::CheckInput() {
  createButton->SetInteractable(Services::Teams().Settings().Allows(CollectData()));
}

void TeamCreatePopup::SelectIcon() {
  tracking->Track(CreateTeamPopupTeamIconButtonPressed);
  TeamSelectIconPopup::Open(teamIcon->IconId(), [icon = teamIcon](int32_t id) {
    if (icon) icon->Init(id);
  });
}

Task<> TeamCreatePopup::CreateTeam() {
  if (!RequireInternet()) co_return;
  tracking->Track(CreateTeamPopupCreateButtonPressed);
  const Ref<TeamCreatePopup> self = this;
  const bool canPay = co_await CanPay(Services::Teams().TeamCreationCost());
  if (!canPay || !self) co_return;
  const auto team = co_await AskServer(Services::TeamPayouts().Found(CollectData()));
  if (team) TeamFeedPopup::Open(*tracking);
}

kit::Popup::FailureMessage TeamCreatePopup::MessageFor(const std::exception_ptr& error) const {
  try {
    std::rethrow_exception(error);
  } catch (const GuildsError& refusal) {
    if (refusal.code == GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_NAME) {
      return {"Meta.Teams.Profanity.Title", "Meta.Teams.Profanity.Description"};
    }
  } catch (const std::exception&) {
    // All others have the usual words.
  }
  return TeamPopup::MessageFor(error);
}

class TeamSelectIconListEntry final : public ui::ListItemOf<int32_t> {
 public:
  static void Describe(base::Describing<TeamSelectIconListEntry>& type);

  void Select(bool isSelected) override { selectedGfx->SetActive(isSelected); }

 private:
  void OnCreated() override {
    OnClick(button, [this] { Owner().Above<TeamSelectIconPopup>()->Choose(Data()); });
  }
  void OnDataChanged() override {
    Owner().SetName("Icon" + std::to_string(Data()));
    teamIcon->Init(Data());
  }

  Ref<TeamIcon> teamIcon;
  Ref<engine::SceneObject> selectedGfx;
  Ref<engine::Button> button;
};

DESCRIBE(TeamSelectIconListEntry) {
  type.FIELD(teamIcon).FIELD(selectedGfx).FIELD(button);
}
COMPONENT(TeamSelectIconListEntry);

DESCRIBE(TeamSelectIconPopup) {
  type.From<Popup>().FIELD(icons);
}
COMPONENT(TeamSelectIconPopup);

void TeamSelectIconPopup::Open(int32_t selectedIconId, std::function<void(int32_t)> onSelected) {
  const auto popup =
      PopupManager::Instance().Open<TeamSelectIconPopup>(PopupSettings::Default().WithAutoCloseOnBackground());
  popup->onSelected = std::move(onSelected);
  std::vector<int32_t> ids(TeamIcon::NumAvailableIcons);
  std::iota(ids.begin(), ids.end(), 0);
  popup->icons->SetDataSource(ids);
  for (const auto& entry : popup->icons->ItemViews<TeamSelectIconListEntry>())
    entry->Select(entry->Data() == selectedIconId);
}

void TeamSelectIconPopup::Choose(int32_t iconId) {
  onSelected(iconId);
  if (!icons->IsMoving()) Close();
}

}  // namespace teams
