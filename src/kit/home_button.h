#pragma once

#include <optional>
#include <string>

#include "base/text.h"
#include "base/time.h"
#include "rewards/widgets/progress_bars.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/controls/ui_control.h"

namespace kit {

// The base of a feature's button on the home screen. It asks how it should look a few times a second, so it needs to
// hear of no event. A HomeWidget gives it its place.
// Field: `element`, under which a press is tracked.
//
//   DiceButton : kit/home_button  icon=home-dice  +DiceButton element=DiceRollButton
class HomeButton : public ui::UiControl {
 public:
  static void Describe(base::Describing<HomeButton>& type);

  // For a change that must show in this very frame.
  void Refresh();
  bool IsShown() const { return dish->IsActive(); }
  // What a lesson points at.
  engine::Ref<engine::Button> Button() const;

 protected:
  struct Look {
    // The tag holds the words, or else the time, or is off.
    std::optional<base::TimeSpan> timeLeft{};
    std::string words{};
    // The badge shows the number of things to take or to spend,
    int64_t count = 0;
    // or else an exclamation mark for something to see or to decide.
    bool hasNews = false;
    // How full the ring is, if the template has one: a `RadialProgressBar`.
    float share = 0;
  };

  // None while the feature has nothing to offer: the button is hidden then, and takes no room.
  virtual std::optional<Look> CurrentLook() const = 0;
  // Only while it is shown.
  virtual void OnPressed() = 0;
  // Once, before the first look. For a button that listens to something, or shows more than a Look.
  virtual void OnPlaced() {}
  virtual void OnRefreshed() {}
  virtual base::OptionalText TrackingDetails() const;

 private:
  void OnCreated() final;
  void OnUpdate(float seconds) final;
  void OnClicked();
  void Show(const Look& look);
  void ShowShare(float share);

  engine::Ref<engine::SceneObject> dish;
  engine::Ref<engine::SceneObject> tag;
  engine::Ref<engine::SceneObject> count;
  engine::Ref<engine::SceneObject> news;
  std::optional<telemetry::GuiElement> element;
  double timeOfRefresh = 0;
  engine::Ref<rewards::ProgressBar> ring;
  engine_support::StandAlonePlayer ringMotion;
  std::optional<float> shownShare;
};

}  // namespace kit
