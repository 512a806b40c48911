#pragma once

#include "features/teams/screens/team_popup.h"
#include "telemetry/gui_ids.h"

namespace card_backs {
struct CardBackInspectEvent;
}

namespace teams {

class IPlayerProfileService;
class PlayerProfilePopupView;

// The player's own profile, which can be edited, or a mate's, on whom a leader can act.
class PlayerProfilePopup final : public TeamPopup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<PlayerProfilePopup>& type);
  static engine::Ref<PlayerProfilePopup> Open(IPlayerProfileService& shown);

  engine::Ref<engine::Button> EditPlayerAvatarButton() const { return editAvatarButton; }

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void Redraw();
  base::Task<> FetchStats();
  void EditName();
  void EditAvatar();
  void OnProfileChanged();
  base::Task<> ActOnTheMate(telemetry::GuiElement button, base::Task<bool> action);
  void StayInTheRoom(const engine::SceneObject& popup) const;
  base::Task<> OpenTheTeam();
  void OnCardBackInspect(const card_backs::CardBackInspectEvent& event);

  engine::Ref<PlayerProfilePopupView> view;
  engine::Ref<engine::Button> editNameButton;
  engine::Ref<engine::Button> editAvatarButton;
  engine::Ref<engine::Button> makeLeaderButton;
  engine::Ref<engine::Button> kickButton;
  engine::Ref<engine::Button> teamButton;
  IPlayerProfileService* shown = nullptr;
};

}  // namespace teams
