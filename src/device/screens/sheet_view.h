#pragma once

#include <vector>

#include "base/signal.h"
#include "native/sheets.h"
#include "ui/controls/ui_control.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
class TextField;
class UiTransform;
}  // namespace engine

namespace device {

// One sheet, from rising to fading away. It runs on real time, whatever the game's speed.
class SheetView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SheetView>& type);

  base::Signal<native::SheetAnswer> Answered;

  // Again for every change. What was typed or chosen stays.
  void Show(const native::Sheet& content);
  // It is destroyed when it has faded, and keeps touches from the game until then.
  void Leave();

 protected:
  void OnCreated() override;

 private:
  void ShowStage(const native::Sheet& content);
  void MakeButtons(const native::Sheet& content);
  engine::Ref<engine::Button> MakeButton(const native::SheetButton& content, const engine::Ref<engine::Button>& model,
                                         const engine::Ref<engine::SceneObject>& parent);
  void ChooseStars(int32_t count);

  engine::Ref<engine::CanvasGroup> group;
  engine::Ref<engine::UiTransform> panel;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> title;
  engine::Ref<engine::Label> words;
  engine::Ref<engine::SceneObject> stage;
  engine::Ref<engine::TextField> field;
  engine::Ref<engine::Label> placeholder;
  engine::Ref<engine::SceneObject> starRow;
  std::vector<engine::Ref<engine::Button>> stars;
  engine::Ref<engine::SceneObject> choices;
  engine::Ref<engine::SceneObject> buttons;
  engine::Ref<engine::Button> plainModel;
  engine::Ref<engine::Button> mainModel;
  engine::Ref<engine::SceneObject> wholeWindow;
  engine::Ref<engine::SceneObject> wholeStage;
  engine::Ref<engine::Button> cross;

  native::Sheet shown;
  engine::Ref<engine::Button> mainButton;
  int32_t chosenStars = 0;
};

// One banner, from sliding down to sliding away.
class BannerView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<BannerView>& type);

  // With whether it was tapped; else its time is up.
  base::Signal<bool> Ended;

  void Show(const native::Banner& content);
  void Leave();

 private:
  engine::Ref<engine::Button> button;
  engine::Ref<engine::UiTransform> panel;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> title;
  engine::Ref<engine::Label> words;
};

}  // namespace device
