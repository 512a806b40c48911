#pragma once

#include "kit/popup.h"

namespace ui {
class ScrollableListView;
}

namespace profile {

class PlayerAvatarIcon;

class IPlayerAvatarTracking : public virtual base::Object {
 public:
  virtual void TrackAvatarSelectionScreenOpened() = 0;
  virtual void TrackAvatarSelectionScreenClosed() = 0;
  virtual void TrackAvatarSelectedGUIInteraction(int32_t avatarId) = 0;
  virtual void TrackAvatarSelectionScrolled() = 0;
  virtual void TrackAvatarUpdated() = 0;
};

// All avatars in a grid. The one that is marked is saved when it closes, in whichever way.
class PlayerAvatarPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<PlayerAvatarPopup>& type);
  static engine::Ref<PlayerAvatarPopup> Open(IPlayerAvatarTracking& tracking);

  // By a tap, which doesn't count while the grid is flung.
  void Choose(int32_t avatarId);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void SelectIcon(int32_t avatarId);
  void OnScrolled();

  engine::Ref<ui::ScrollableListView> faces;
  engine::Ref<PlayerAvatarIcon> preview;
  engine::Ref<engine::Button> saveButton;
  IPlayerAvatarTracking* tracking = nullptr;
  std::optional<int32_t> selectedIconId;
  bool scrollTracked = false;
};

}  // namespace profile
