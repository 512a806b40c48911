#pragma once

#include <optional>

#include "engine/core/component.h"
#include "rules/cards/card.h"
#include "ui/animation/animation_extensions.h"

namespace engine {
class Image;
class Label;
class Sprite;
class Template;
}  // namespace engine

namespace hud {

// An event's own look for the steps. What is absent stays as it is.
struct NewStreakStepAssets {
  engine::Ref<engine::Sprite> NewDefaultStepBlip = {};
  engine::Ref<engine::Sprite> NewRedStepBlip = {};
  engine::Ref<engine::Sprite> NewBlackStepBlip = {};
  engine::Ref<engine::Template> StreakStepVfx = {};
};

// One cup of the streak meter, and the sweet in it. Fields: currentBackgroundImage, activatePunchSettings, and the
// sprites default-, black-, red- and wildSlotStreakBackgroundImage.
class CoreUIStreakStepView final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIStreakStepView>& type);

  void Fill(rules::CardRef card, bool wasJustCleared);
  void Empty();
  void SetBackgroundImages(NewStreakStepAssets assets);
  engine::Ref<engine::Sprite> ShownSprite() const;

 private:
  enum class Look { Default, Black, Red, Wild };

  void OnCreated() override { Redraw(); }
  void Redraw();

  engine::Ref<engine::Image> currentBackgroundImage;
  ui::TweenPunchSettings activatePunchSettings;
  engine::Ref<engine::Sprite> defaultStreakBackgroundImage;
  engine::Ref<engine::Sprite> blackStreakBackgroundImage;
  engine::Ref<engine::Sprite> redStreakBackgroundImage;
  engine::Ref<engine::Sprite> wildSlotStreakBackgroundImage;
  NewStreakStepAssets skin;
  Look look = Look::Default;
  bool isFilled = false;
};

// The seal that shows while the streak is on its way to a double reward. Field: punchSettings.
class CoreUIStreakMultiplierView final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIStreakMultiplierView>& type);

  void SetMultiplier(int value);

 private:
  ui::TweenPunchSettings punchSettings;
  int currentValue = 1;
};

}  // namespace hud
