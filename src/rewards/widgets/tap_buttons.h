#pragma once

#include "base/signal.h"
#include "ui/controls/ui_control.h"

namespace engine {
class ClipPlayer;
}

namespace rewards {

struct TapToContinueEvent {};

// Publishes the event for each click of its node's button.
class TapToContinueController : public ui::UiControl {
 private:
  void OnCreated() override;
};

// A button that enters with the clip Start of its node, and then calls for a tap with the clip Loop.
class TapToCollectController : public ui::UiControl {
 public:
  static void Describe(base::Describing<TapToCollectController>& type);

  base::Signal<> OnTapToCollectClicked;

  bool Interactable() const;
  void SetInteractable(bool isInteractable);

 private:
  void OnCreated() override;
  void OnStarted() override;

  engine::Ref<engine::Button> button;
  engine::Ref<engine::ClipPlayer> animationPlayer;
};

}  // namespace rewards
