#pragma once

#include "engine/math/shapes.h"
#include "ui/controls/ui_control.h"
#include "ui/tooltips/tooltip.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace ui {

// The root of a tooltip's template.
class TooltipView : public UiControl {
 public:
  virtual void Initialise(const TooltipShowEvent& event) = 0;
  virtual void SetAnchor(ToolTipAnchor anchor) = 0;
  // The bubble had to step aside to stay on the screen, and its target lies this far from where the arrow points.
  virtual void SlideArrow(engine::Vec2 /*distance*/) {}
  virtual void OnCleanup() {}
};

class ITooltipButton : public virtual base::Object {
 public:
  virtual engine::Ref<engine::Button> Button() const = 0;
};

struct TooltipItemData : engine::Component {
  static void Describe(base::Describing<TooltipItemData>& type);

  engine::Ref<engine::Image> RewardImage;
  engine::Ref<engine::Label> QuantityLabel;
};

// A title, a description, items and a button, each only if the event has it.
class GenericTooltipView : public TooltipView, public ITooltipButton {
 public:
  static void Describe(base::Describing<GenericTooltipView>& type);
  static void PublishTooltipCloseEvent();

  void Initialise(const TooltipShowEvent& event) override;
  void SetAnchor(ToolTipAnchor anchor) override;
  void SlideArrow(engine::Vec2 distance) override;
  void OnCleanup() override;
  engine::Ref<engine::Button> Button() const override { return button; }

 private:
  void AddItem(ITooltipItem& item);
  void OnButtonClicked();
  base::Routine RunButtonAction();

  engine::Ref<engine::Label> title;
  engine::Ref<engine::Label> description;
  engine::Ref<engine::Label> buttonDescription;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::SceneObject> tooltipRewardParent;
  engine::Ref<TooltipItemData> tooltipReward;
  engine::Ref<engine::SceneObject> leftArrow;
  engine::Ref<engine::SceneObject> rightArrow;
  engine::Ref<engine::SceneObject> topArrow;
  engine::Ref<engine::SceneObject> bottomArrow;
  std::function<base::Routine()> buttonAction;
  TooltipItemList tooltipItems;
  engine::RoutineHandle runningAction;
};

}  // namespace ui
