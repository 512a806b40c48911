/*
 * Runs the form in which a player founds a team, and the picker for its icon. Each edit of a text
 * field rechecks the whole input and switches the create button. A press of that button goes
 * through the connection check and the price before the form is sent to the server, and a team in
 * return opens the team's feed. The picker is a popup of its own that hands the chosen id to a
 * callback, and the form's icon widget keeps it until the data is collected.
 */
#include "features/teams/screens/team_founding.h"

#include <numeric>

#include "contracts/economy/inventory_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "rewards/coins/spending.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/formatting/item_format.h"

namespace teams {
namespace {

using base::Task;
using engine::Ref;
using ui::PopupManager;
using ui::PopupSettings;
using enum TeamGuiEvent;

// If not, the player has been told.
Task<bool> CanPay(rules::Currency price) {
  // Joins two callbacks into one task. Both lambdas copy the source, so it outlives this function,
  // and a failure becomes false instead of an exception.
  const base::TaskSource<bool> answer;
  rewards::PrepareToSpend(Services::Inventory(), price, true, ui::TooltipOrigin::NoTooltip)
      .OnSuccess([answer] { answer.TrySetResult(true); })
      .OnFailure([answer](const auto&) { answer.TrySetResult(false); });
  return answer.GetTask();
}

}  // namespace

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
  // Subscribing alone leaves the button as it was until the first edit, so the opening state is
  // checked here.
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
  // The callback holds the icon and not the form, and tests it because the form may be gone when a
  // choice is made.
  TeamSelectIconPopup::Open(teamIcon->IconId(), [icon = teamIcon](int32_t id) {
    if (icon) icon->Init(id);
  });
}

Task<> TeamCreatePopup::CreateTeam() {
  if (!RequireInternet()) co_return;
  tracking->Track(CreateTeamPopupCreateButtonPressed);
  // The popup can close while the payment is being prepared. This reference tells after the wait
  // whether members may still be used.
  const Ref<TeamCreatePopup> self = this;
  const bool canPay = co_await CanPay(Services::Teams().TeamCreationCost());
  if (!canPay || !self) co_return;
  // The form is read only now, so edits made during the wait for the payment are the ones sent.
  const auto team = co_await AskServer(Services::TeamPayouts().Found(CollectData()));
  if (team) TeamFeedPopup::Open(*tracking);
}

// Rethrows the error to sort it by type. Two refusals about the name get words of their own; a
// GuildsError with another code drops out of its handler to the general message at the end.
kit::Popup::FailureMessage TeamCreatePopup::MessageFor(const std::exception_ptr& error) const {
  try {
    std::rethrow_exception(error);
  } catch (const GuildsError& refusal) {
    if (refusal.code == GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_OFFENSIVE_GUILD_NAME) {
      return {"Meta.Teams.Profanity.Title", "Meta.Teams.Profanity.Description"};
    }
    if (refusal.code == GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_GUILD_NAME_ALREADY_USED) {
      return {ErrorHeaderDefaultKey, "Meta.Teams.Create.NameTaken"};
    }
  } catch (const std::exception&) {
    // All others have the usual words.
  }
  return TeamPopup::MessageFor(error);
}

// One icon in the picker, whose data is the icon id itself. It looks up its popup among its
// ancestors when pressed, so it works only beneath a TeamSelectIconPopup.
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

// Offers the ids from 0 to 15, one for each available icon. The entries are marked after the data
// is set, as they are told apart by it. A selected id outside that range marks none: 18 matches no
// entry, though TeamIcon would draw picture 2 for it.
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
  Close();
}

}  // namespace teams
