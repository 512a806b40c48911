/*
 * Draws a step of the streak meter and the multiplier seal. Fill and Empty choose the step's look,
 * SetBackgroundImages sets its skin, and Redraw shows the sprite that ShownSprite finds for the
 * two together. As look and skin are stored apart, the skin can change under a filled step without
 * losing its colour.
 */
#include "hud/streak/streak_step_view.h"

#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "rules/cards/clearing_rule.h"

namespace hud {
namespace {

using namespace engine;

constexpr float stepVfxSeconds = 1;

void Punch(Transform& place, const ui::TweenPunchSettings& settings) {
  // A punch still running is ended first, or two tweens would pull at the same scale.
  Tweens::KillOf(place);
  ui::DOPunchScale(place, settings, Vec3(1));
}

}  // namespace

DESCRIBE(CoreUIStreakStepView) {
  type.FIELD(currentBackgroundImage).FIELD(activatePunchSettings).FIELD(defaultStreakBackgroundImage);
  type.FIELD(blackStreakBackgroundImage).FIELD(redStreakBackgroundImage).FIELD(wildSlotStreakBackgroundImage);
}
COMPONENT(CoreUIStreakStepView);

void CoreUIStreakStepView::Fill(rules::CardRef card, bool wasJustCleared) {
  // Punches only on the change from empty to filled. The meter fills its earlier steps again with
  // each new card, and those just update their look.
  if (!std::exchange(isFilled, true)) Punch(currentBackgroundImage->Place(), activatePunchSettings);
  const std::optional<rules::SuitColor> color = rules::ColorOf(card);
  // Asked before the colour, so a wildcard gets its own look whatever ColorOf returns.
  if (card->Type() == rules::CardType::WildCard) {
    look = Look::Wild;
  } else if (color) {
    look = color == rules::SuitColor::Red ? Look::Red : Look::Black;
  } else {
    look = Look::Default;
  }
  Redraw();
  if (wasJustCleared && skin.StreakStepVfx) skin.StreakStepVfx->Instantiate(&Owner())->Destroy(stepVfxSeconds);
}

void CoreUIStreakStepView::Empty() {
  isFilled = false;
  look = Look::Default;
  Redraw();
}

void CoreUIStreakStepView::SetBackgroundImages(NewStreakStepAssets assets) {
  // The whole skin is replaced, so a sprite absent from the new one falls back to the step's own
  // and not to the previous skin's.
  skin = std::move(assets);
  Redraw();
}

Ref<Sprite> CoreUIStreakStepView::ShownSprite() const {
  const auto either = [](const Ref<Sprite>& skinned, const Ref<Sprite>& own) { return skinned ? skinned : own; };
  // The skin has no sprite for this look, so it stays the same under every skin.
  if (look == Look::Wild) return wildSlotStreakBackgroundImage;
  if (look == Look::Red) return either(skin.NewRedStepBlip, redStreakBackgroundImage);
  if (look == Look::Black) return either(skin.NewBlackStepBlip, blackStreakBackgroundImage);
  return either(skin.NewDefaultStepBlip, defaultStreakBackgroundImage);
}

void CoreUIStreakStepView::Redraw() {
  currentBackgroundImage->SetSprite(ShownSprite());
}

DESCRIBE(CoreUIStreakMultiplierView) {
  type.FIELD(punchSettings);
}
COMPONENT(CoreUIStreakMultiplierView);

void CoreUIStreakMultiplierView::SetMultiplier(int value) {
  if (value == currentValue) return;
  // std::exchange stores the new value and returns the old one: from 1 to 2 the test is 2 > 1 and
  // the seal appears, from 2 to 1 it goes.
  const bool hasRisen = value > std::exchange(currentValue, value);
  Owner().SetActive(hasRisen);
  Punch(Place(), punchSettings);
  (hasRisen ? audio::AudioEvents::StreakMultiplierAppears : audio::AudioEvents::StreakMultiplierDisappears).Trigger();
}

}  // namespace hud
