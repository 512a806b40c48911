#pragma once
// Looking for a team: a frame with three tabs, each of which is a popup above it.

#include "features/teams/screens/team_popup.h"
#include "features/teams/team_tracking.h"

namespace engine {
class TextField;
}
namespace ui {
class ListView;
class ScrollableListView;
class StateRoot;
}  // namespace ui

namespace teams {

class TeamTabPopup : public TeamPopup {
 public:
  // The frame's close button has ended it.
  virtual void TrackCloseButton() const = 0;
  // A team in its list is to be shown.
  virtual void View(base::Id /*teamId*/) {}

 protected:
  friend class TeamJoinPopupBase;

  ITeamTrackingBase* tracking = nullptr;
};

// When it closes, all popups do.
class TeamJoinPopupBase final : public TeamPopup {
 public:
  static void Describe(base::Describing<TeamJoinPopupBase>& type);
  // With a fresh join tab. A frame that is there already stays.
  static void Open(ITeamTrackingBase& tracking);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  template <class Tab>
  void WireTab(const engine::Ref<engine::Button>& button, TeamGuiEvent press);
  template <class Tab>
  void OpenTab(ITeamTrackingBase& tracking);

  engine::Ref<ui::StateRoot> tabs;
  engine::Ref<engine::Button> joinTab;
  engine::Ref<engine::Button> searchTab;
  engine::Ref<engine::Button> createTab;
  engine::Ref<engine::Button> informationButton;
  engine::Ref<TeamTabPopup> openTab;
};

// The teams that the server suggests.
class TeamJoinPopup final : public TeamTabPopup {
 public:
  static void Describe(base::Describing<TeamJoinPopup>& type);

  void TrackCloseButton() const override { tracking->Track(TeamGuiEvent::JoinTeamPopupCloseButtonPressed); }
  void View(base::Id teamId) override;
  // None before the teams have come.
  engine::Ref<engine::Button> GetFirstTeamListViewButton() const;

 private:
  void OnOpened() override;
  base::Task<> ShowSuggestions();

  engine::Ref<ui::ListView> teamsList;
};

class TeamSearchPopup final : public TeamTabPopup {
 public:
  static void Describe(base::Describing<TeamSearchPopup>& type);

  void TrackCloseButton() const override { tracking->Track(TeamGuiEvent::SearchTeamPopupCloseButtonPressed); }
  void View(base::Id teamId) override;

 private:
  void OnOpened() override;
  base::Task<> Search();

  engine::Ref<ui::ScrollableListView> teamsList;
  engine::Ref<engine::TextField> searchText;
  engine::Ref<engine::Button> searchButton;
  engine::Ref<engine::SceneObject> noResults;
};

}  // namespace teams
