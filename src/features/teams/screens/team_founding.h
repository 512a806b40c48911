/*
 * Declares the form that founds a team and the picker that gives it an icon. The form keeps no
 * copy of the input: name, description and icon id live in its widgets and are collected when
 * needed.
 */
#pragma once

#include "features/teams/screens/team_browsing.h"

namespace teams {

// The third tab: a team of the player's own, for a price.
class TeamCreatePopup final : public TeamTabPopup {
 public:
  static void Describe(base::Describing<TeamCreatePopup>& type);

  void TrackCloseButton() const override { tracking->Track(TeamGuiEvent::CreateTeamPopupCloseButtonPressed); }

 private:
  void OnOpened() override;
  FailureMessage MessageFor(const std::exception_ptr& error) const override;
  TeamCreationData CollectData() const;
  void CheckInput();
  void SelectIcon();
  base::Task<> CreateTeam();

  engine::Ref<engine::TextField> teamNameInput;
  engine::Ref<engine::TextField> teamDescriptionInput;
  engine::Ref<TeamIcon> teamIcon;
  engine::Ref<engine::Button> selectIconButton;
  engine::Ref<engine::Button> createButton;
  engine::Ref<engine::Label> cost;
};

// Knows nothing of the form that opens it: an id comes in and the choice goes out through the
// callback. That must not be empty, since Choose calls it untested.
class TeamSelectIconPopup final : public TeamPopup {
 public:
  static void Describe(base::Describing<TeamSelectIconPopup>& type);
  static void Open(int32_t selectedIconId, std::function<void(int32_t)> onSelected);

  void Choose(int32_t iconId);

 private:
  engine::Ref<ui::ScrollableListView> icons;
  std::function<void(int32_t)> onSelected;
};

}  // namespace teams
