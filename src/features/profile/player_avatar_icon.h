#pragma once

#include "ui/controls/ui_control.h"

namespace engine {
class Image;
}
namespace ui {
class StateRoot;
}

namespace profile {

struct PlayerAvatarUpdatedEvent;

// Somebody's face in its frame. The face stays hidden until the player has a profile.
// Template: profile/avatar_icon. Field: isCurrentPlayerIcon, for one that always shows the player.
class PlayerAvatarIcon final : public ui::UiControl {
 public:
  enum class Look { Default, Selector, TeamMember };

  static void Describe(base::Describing<PlayerAvatarIcon>& type);

  int32_t IconId() const { return iconId; }
  void SetIcon(int32_t id);
  void SetLook(Look look);

  // Shows their avatar whenever the server tells it. One request serves a whole list: see `RequestPlayersAvatars`.
  void RequestedAvatarIcon(int64_t user, Look look = Look::TeamMember);
  // The same, and asks for it.
  void RequestAvatarIcon(int64_t user);

 private:
  void OnCreated() override;
  void OnEnabled() override { ShowIfItIsThePlayers(); }
  void OnAvatarUpdated(const PlayerAvatarUpdatedEvent& event);
  bool IsThePlayers() const;
  void ShowIfItIsThePlayers();

  engine::Ref<engine::Image> face;
  engine::Ref<ui::StateRoot> stateRoot;
  bool isCurrentPlayerIcon = false;
  int64_t coreUserId = 0;
  int32_t iconId = 0;
};

}  // namespace profile
