/*
 * Picks the look of the table for a kind of level and applies its pictures, tints and extra
 * objects. SetMatType hides the extra objects of all schemes, chooses a scheme with GetMatScheme
 * and passes it to SetMatScheme, which remembers it. The hold slot's renderer may come before or
 * after that choice, since both ways end in SetHoldSlotMatType.
 */
#include "board/scenery/background_mat_controller.h"

#include <algorithm>

#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/required_resource.h"

namespace board {
namespace {

using namespace engine;
using levels::LevelDifficulty;
using rules::LevelType;

void ShowExtraObjects(const LevelTypeColorScheme& scheme, bool show) {
  for (const Ref<SceneObject>& object : scheme.extraObjects) {
    if (object) object->SetActive(show);
  }
}

}  // namespace

DESCRIBE(LevelTypeColorScheme) {
  type.FIELD(levelDifficulty)
      .FIELD(levelType)
      .FIELD(pattern)
      .FIELD(awning)
      .FIELD(holdSlotTintColor)
      .FIELD(trayTintColor)
      .FIELD(hazeTintColor)
      .FIELD(extraObjects);
}

DESCRIBE(BackgroundMatController) {
  type.FIELD(matRenderer)
      .FIELD(awningRenderer)
      .FIELD(trayRenderer)
      .FIELD(holdSlotRenderer)
      .FIELD(hazeRenderer)
      .FIELD(matSchemes)
      .FIELD(fallbackMatScheme)
      .FIELD(endOfContentMatScheme);
}
COMPONENT(BackgroundMatController);

DESCRIBE(BackgroundMatTarget) {
  type.FIELD(TargetRenderer);
}
COMPONENT(BackgroundMatTarget);

void BackgroundMatController::SetMatType(bool hasReachedEndOfContent, LevelType levelType, LevelDifficulty difficulty) {
  // Hiding comes first, so that an object listed by two schemes is still visible once the chosen
  // one has shown its own.
  ShowExtraObjects(fallbackMatScheme, false);
  ShowExtraObjects(endOfContentMatScheme, false);
  for (const LevelTypeColorScheme& scheme : matSchemes) ShowExtraObjects(scheme, false);
  SetMatScheme(GetMatScheme(hasReachedEndOfContent, levelType, difficulty));
}

const LevelTypeColorScheme& BackgroundMatController::GetMatScheme(bool hasReachedEndOfContent, LevelType levelType,
                                                                  LevelDifficulty difficulty) const {
  // The scheme for the end of the content counts as filled in only if it names a pattern.
  if (hasReachedEndOfContent) return endOfContentMatScheme.pattern.empty() ? fallbackMatScheme : endOfContentMatScheme;
  const auto found = std::ranges::find_if(matSchemes, [&](const LevelTypeColorScheme& scheme) {
    // The first match wins. A bonus level takes the first Bonus scheme whatever its difficulty,
    // while a regular hard level needs both values to match.
    return scheme.levelType == levelType && (levelType == LevelType::Bonus || scheme.levelDifficulty == difficulty);
  });
  return found != matSchemes.end() ? *found : fallbackMatScheme;
}

void BackgroundMatController::SetMatScheme(const LevelTypeColorScheme& scheme) {
  if (matRenderer) matRenderer->SetSprite(engine_support::Resource<Sprite>(scheme.pattern));
  if (awningRenderer) awningRenderer->SetSprite(engine_support::Resource<Sprite>(scheme.awning));
  if (trayRenderer) trayRenderer->SetTint(scheme.trayTintColor);
  if (hazeRenderer) hazeRenderer->SetTint(scheme.hazeTintColor);
  // Points into matSchemes or at one of the two single schemes, so the list must not change while
  // this is in use.
  currentMatScheme = &scheme;
  SetHoldSlotMatType();
}

void BackgroundMatController::SetHoldSlotRenderer(Ref<SpriteRenderer> renderer) {
  holdSlotRenderer = renderer;
  SetHoldSlotMatType();
}

void BackgroundMatController::SetHoldSlotMatType() {
  // With no scheme chosen yet there is nothing to apply. SetMatScheme calls this again later.
  if (!currentMatScheme) return;
  if (holdSlotRenderer) holdSlotRenderer->SetTint(currentMatScheme->holdSlotTintColor);
  // Runs even without a hold slot, because nowhere else are a scheme's objects switched on.
  ShowExtraObjects(*currentMatScheme, true);
}

}  // namespace board
