#include "features/teams/player_profile/player_profile_popup.h"

#include "base/culture.h"
#include "contracts/player_data/application_settings.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "features/card_backs/popups/card_back_info_popup.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/player_name_service.h"
#include "features/teams/player_profile/player_profile_service.h"
#include "features/teams/player_profile/player_profile_tracking.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/team_service.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"

namespace teams {
namespace {

using base::Task;
using card_backs::CardBackStatus;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using telemetry::GuiElement;
using ui::Localization;
using Status = StarTournamentParticipationStatus;

struct Deck {
  CardBackType cardBack;
  bool isEquipped = false;
};

std::string TextOf(Status status) {
  switch (status) {
    case Status::CurrentlyPlaying:
      return Localization::Get("Meta.PlayerProfile.CurrentStarTournament.Playing");
    case Status::PlayedLastWeek:
      return Localization::Get("Meta.PlayerProfile.Activity.LessThan1w");
    case Status::PlayedTwoWeeksAgo:
      return Localization::Get("Meta.PlayerProfile.Activity.LessThan2w");
    default:
      return Localization::Get("Meta.PlayerProfile.Activity.MoreThan1m");
  }
}

// No rank is 0.
std::string TextOfRank(int32_t rank) {
  return rank > 0 ? std::to_string(rank) : "–";
}

void RefreshTheTeamBelow(bool forceRefresh) {
  if (const auto details = StandingPopup<TeamDetailsPopup>()) details->RefreshAndUpdate(forceRefresh);
}

base::Routine GiveUpWaiting(base::TaskSource<> stats) {
  co_yield engine::Wait::Seconds(Settings::Application().RemoteSettingsTimeoutInSeconds);
  stats.TrySetResult();
}

}  // namespace

class PlayerProfileDeck final : public ui::ListItemOf<Deck> {
 private:
  void OnDataChanged() override {
    const auto card = Owner().FirstBelow<card_backs::CardBackView>();
    card->Init(Data().cardBack, {.showAsUnlocked = true});
    if (Data().isEquipped) card->SetState(CardBackStatus::Equipped);
  }
};
COMPONENT(PlayerProfileDeck);

class PlayerProfilePopupView final : public engine::Component {
 public:
  static void Describe(base::Describing<PlayerProfilePopupView>& type);

  void Show(const IPlayerProfileService& shown) {
    stateRoot->SetState(StateOf(shown));
    ShowPerson(shown);
    ShowTeam(shown.PlayerTeam());
    ShowCrowns(shown);
    ShowDecks(shown);
  }

 private:
  static std::string StateOf(const IPlayerProfileService& shown) {
    const std::string stem = shown.HasReachedEndOfContent() ? "StarTournament" : "Normal";
    if (shown.IsCurrentPlayer()) return stem + "YOU";
    const bool mayBeLed = !shown.IsTeamLeader() && Services::PlayerTeamProfile().IsCurrentPlayerTeamLeader();
    return stem + (mayBeLed ? "OTHER_TeamMember" : "OTHER");
  }

  void ShowPerson(const IPlayerProfileService& shown) {
    const bool hasName = profile::IsChosenName(shown.PlayerName());
    const auto heading = Localization::Get(hasName ? "Meta.PlayerProfile.Title" : "Meta.PlayerProfile.TitleYou");
    title->SetText(heading.ApplyWithDictionary({{"0", shown.PlayerName()}}));
    playerName->SetText(hasName ? shown.PlayerName() : Localization::Get("General.Player.Nameless").Value);
    level->SetText(std::to_string(shown.LevelOrdinal()));
    avatar->SetIcon(shown.PlayerAvatarId());
    // Until a mate's record has come, nothing is known of their face or their doings.
    avatar->Owner().SetActive(shown.IsCurrentPlayer() || shown.Record());
    lastActive->Owner().Parent()->SetActive(!shown.IsCurrentPlayer() && shown.Record());
    lastActive->SetText(TextOf(shown.LastActiveStatus()));
  }

  void ShowTeam(const TeamPtr& team) {
    teamName->Owner().Parent()->SetActive(Services::Teams().FeatureEnabled());
    teamName->SetText(team ? team->Name : Localization::Get("Meta.Teams.Details.Join").Value);
    teamIcon->Owner().SetActive(team != nullptr);
    noTeamIcon->SetActive(team == nullptr);
    if (team) teamIcon->Init(team->Icon);
  }

  void ShowCrowns(const IPlayerProfileService& shown) {
    const profile::PlayerProfileData record = shown.Record() ? *shown.Record() : profile::PlayerProfileData();
    const auto current = record.endOfContentUserData.value_or(player_data::EndOfContentUserDataDto());
    currentTournament->SetActive(current.endOfContentTournamentStartSecond > 0);
    currentCrowns->SetText(base::Culture::Current().Grouped(current.crownsWon));
    currentRank->SetText(TextOfRank(current.rank));

    const auto& ever = record.starTournamentUserStatsData;
    allTime->SetActive(shown.HasReachedEndOfContent() || shown.LastParticipationStatus() != Status::Unknown);
    totalCrowns->SetText(base::Culture::Current().Grouped(ever.totalNumberOfCrowns));
    highestCrowns->SetText(base::Culture::Current().Grouped(ever.maxNumberOfCrowns));
    highestRank->SetText(TextOfRank(ever.highestRankedTournament));
    lastTournament->SetText(TextOf(shown.LastParticipationStatus()));
    lastTournament->Owner().SetActive(!shown.IsCurrentPlayer() && lastTournament->Text() != lastActive->Text());
    crown->SetActive(ever.gotACrownOnLastTournament);
  }

  // They take the room that the crowns leave.
  void ShowDecks(const IPlayerProfileService& shown) {
    std::vector<Deck> owned;
    for (const CardBackType each : shown.UnlockedAndEquippedCardBacks())
      owned.push_back({each, each == shown.EquippedCardBack()});
    decks->SetDataSource(owned);
    deckCount->SetText(std::to_string(owned.size()));
    equippedCardBack->SetSprite(card_backs::PictureOf(shown.EquippedCardBack()));
    shelf->SetState(currentTournament->IsActive() || allTime->IsActive() ? "Small" : "Large");
    CentreAFewDecks();
  }

  // More than fit begin at the left, and stay where the player has pulled them.
  void CentreAFewDecks() {
    engine::LayoutGroup::RebuildBelow(decks->Owner());
    engine::ScrollView& window = *decks->Get<engine::ScrollView>();
    const bool doTheyFit = window.Content().Size().x <= window.Viewport().Size().x;
    const engine::Vec2 pivot{doTheyFit ? 0.5f : 0, 0.5f};
    if (window.Content().Pivot() == pivot) return;
    window.Content().SetPivot(pivot);
    window.SetHorizontalPosition(0);
  }

  Ref<ui::StateRoot> stateRoot;
  Ref<Label> title;
  Ref<Label> playerName;
  Ref<Label> level;
  Ref<profile::PlayerAvatarIcon> avatar;
  Ref<SceneObject> crown;
  Ref<Label> lastActive;
  Ref<Label> teamName;
  Ref<TeamIcon> teamIcon;
  Ref<SceneObject> noTeamIcon;
  Ref<SceneObject> currentTournament;
  Ref<Label> currentCrowns;
  Ref<Label> currentRank;
  Ref<SceneObject> allTime;
  Ref<Label> totalCrowns;
  Ref<Label> highestCrowns;
  Ref<Label> highestRank;
  Ref<Label> lastTournament;
  Ref<ui::StateRoot> shelf;
  Ref<ui::ScrollableListView> decks;
  Ref<Label> deckCount;
  Ref<engine::Image> equippedCardBack;
};

DESCRIBE(PlayerProfilePopupView) {
  type.FIELD(stateRoot).FIELD(title).FIELD(playerName).FIELD(level).FIELD(avatar).FIELD(crown).FIELD(lastActive);
  type.FIELD(teamName).FIELD(teamIcon).FIELD(noTeamIcon);
  type.FIELD(currentTournament).FIELD(currentCrowns).FIELD(currentRank);
  type.FIELD(allTime).FIELD(totalCrowns).FIELD(highestCrowns).FIELD(highestRank).FIELD(lastTournament);
  type.FIELD(shelf).FIELD(decks).FIELD(deckCount).FIELD(equippedCardBack);
}
COMPONENT(PlayerProfilePopupView);

DESCRIBE(PlayerProfilePopup) {
  type.From<Popup>().FIELD(view).FIELD(editNameButton).FIELD(editAvatarButton).FIELD(makeLeaderButton);
  type.FIELD(kickButton).FIELD(teamButton);
}
COMPONENT(PlayerProfilePopup);

Ref<PlayerProfilePopup> PlayerProfilePopup::Open(IPlayerProfileService& shown) {
  const bool isTheSecond = StandingPopup<PlayerProfilePopup>() != nullptr;
  const auto popup = ui::PopupManager::Instance().Open<PlayerProfilePopup>();
  popup->shown = &shown;
  popup->teamButton->SetInteractable(shown.IsCurrentPlayer() && !isTheSecond);
  return popup;
}

void PlayerProfilePopup::OnOpened() {
  PlayerTeamProfileService& mate = Services::PlayerTeamProfile();
  OnClick(editNameButton, [this] { EditName(); });
  OnClick(editAvatarButton, [this] { EditAvatar(); });
  OnClick(makeLeaderButton, [this, &mate] { ActOnTheMate(GuiElement::MakeLeaderButton, mate.MakeLeader()).Forget(); });
  OnClick(kickButton, [this, &mate] { ActOnTheMate(GuiElement::KickFromTeamButton, mate.KickFromTeam()).Forget(); });
  OnClick(teamButton, [this] { OpenTheTeam().Forget(); });
  Listen<&PlayerProfilePopup::OnCardBackInspect>(this);
  Own(Services::EventBus().Listen<profile::PlayerProfileDataUpdatedEvent>([this] { OnProfileChanged(); }));
  Redraw();
  FetchStats().Forget();
  Services::PlayerProfileTracking().TrackMainScreenOpened(*shown);
}

void PlayerProfilePopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) Services::PlayerProfileTracking().TrackGUIInteraction(GuiElement::CloseButton, *shown);
}

void PlayerProfilePopup::Redraw() {
  view->Show(*shown);
}

Task<> PlayerProfilePopup::FetchStats() {
  const base::TaskSource<> stats;
  Own(shown->StatsUpdated.Subscribe([this, stats] {
    Redraw();
    stats.TrySetResult();
  }));
  Start(GiveUpWaiting(stats));
  shown->RequestPlayerProfileStats();
  return AskServer(stats.GetTask());
}

void PlayerProfilePopup::EditName() {
  PlayerProfileTrackingService& tracking = Services::PlayerProfileTracking();
  profile::PlayerNamePopup& namePopup = *profile::PlayerNamePopup::Open(&tracking, "teams/profile_name_popup");
  namePopup.OnNameSet = [&tracking, &namePopup, self = Ref(this)] {
    tracking.TrackPlayerNameUpdated();
    namePopup.Close();
    if (self) self->OnProfileChanged();
  };
  tracking.TrackGUIInteraction(GuiElement::EditNameButton, *shown);
}

void PlayerProfilePopup::EditAvatar() {
  profile::PlayerAvatarPopup::Open(Services::PlayerProfileTracking());
  Services::PlayerProfileTracking().TrackGUIInteraction(GuiElement::EditAvatarButton, *shown);
}

void PlayerProfilePopup::OnProfileChanged() {
  Redraw();
  RefreshTheTeamBelow(true);
}

Task<> PlayerProfilePopup::ActOnTheMate(GuiElement button, Task<bool> action) {
  Services::PlayerProfileTracking().TrackGUIInteraction(button, *shown);
  const std::optional<bool> answer = co_await AskServer(action);
  const bool isDone = answer.value_or(false);
  RefreshTheTeamBelow(!isDone);
  if (isDone) Close();
}

Task<> PlayerProfilePopup::OpenTheTeam() {
  const bool isFetched = co_await AskServer(FetchWhatTheScreensNeed());
  if (!isFetched) co_return;
  const TeamPtr team = Services::Teams().CurrentPlayerTeam();
  if (!team) co_return OpenTheWayToATeam();

  Services::PlayerProfileTracking().TrackGUIInteraction(GuiElement::MyTeamButton, *shown);
  const auto details = TeamDetailsPopup::Open(team->Id, Services::PlayerProfileTracking(), false);
  StayInTheRoom(details->Owner());
  details->OnClose = [self = Ref(this)] {
    if (self) self->Redraw();
  };
}

// Elsewhere these popups open over the town.
void PlayerProfilePopup::StayInTheRoom(const SceneObject& popup) const {
  const Ref<engine::Sprite> room = Owner().Find("Backdrop")->Get<engine::Image>()->GetSprite();
  popup.Find("Cover/Place")->Get<engine::Image>()->SetSprite(room);
}

void PlayerProfilePopup::OnCardBackInspect(const card_backs::CardBackInspectEvent& event) {
  if (ui::PopupManager::Instance().BottomMostPopupRoot().Get() != &Owner()) return;
  PlayerProfileTrackingService& tracking = Services::PlayerProfileTracking();
  const CardBackType cardBack = event.CardBackType;
  const auto info = card_backs::CardBackInfoPopup::Open(cardBack, false);
  StayInTheRoom(info->Owner());
  info->OnClose = [&tracking, cardBack, shown = shown] {
    tracking.TrackCardBackGUIInteraction(GuiElement::CloseButton, cardBack, *shown);
  };
  tracking.TrackGUIInteraction(GuiElement::CardBack, *shown);
  tracking.TrackCardBackInfoPopupOpened(cardBack, *shown);
}

}  // namespace teams
