#pragma once

#include <vector>

#include "contracts/levels/level_difficulty.h"
#include "engine/core/component.h"
#include "engine/math/color.h"
#include "rules/level/level_data.h"

namespace engine {
class Renderer;
class Sprite;
class SpriteRenderer;
}  // namespace engine

namespace board {

// The look of the table for one kind of level.
struct LevelTypeColorScheme {
  static void Describe(base::Describing<LevelTypeColorScheme>& type);

  levels::LevelDifficulty levelDifficulty{};
  rules::LevelType levelType = rules::LevelType::Regular;
  // The names of two pictures.
  std::string pattern;
  std::string awning;
  engine::Color holdSlotTintColor;
  engine::Color trayTintColor;
  engine::Color hazeTintColor;
  // Shown only with this scheme.
  std::vector<engine::Ref<engine::SceneObject>> extraObjects;
};

// Dresses the table for a level, or the street of the home screen for the next one, which has only the haze.
// Fields: matRenderer, awningRenderer, trayRenderer, holdSlotRenderer, hazeRenderer, matSchemes, fallbackMatScheme,
// endOfContentMatScheme.
class BackgroundMatController : public engine::Component {
 public:
  static void Describe(base::Describing<BackgroundMatController>& type);

  void SetMatType(bool hasReachedEndOfContent, rules::LevelType levelType, levels::LevelDifficulty difficulty);
  const LevelTypeColorScheme& GetMatScheme(bool hasReachedEndOfContent, rules::LevelType levelType,
                                           levels::LevelDifficulty difficulty) const;

  void SetHoldSlotRenderer(engine::Ref<engine::SpriteRenderer> renderer);
  // Gives the hold slot the tint of the present scheme, if there is one.
  void SetHoldSlotMatType();

 private:
  void SetMatScheme(const LevelTypeColorScheme& scheme);

  engine::OptionalRef<engine::SpriteRenderer> matRenderer;
  engine::OptionalRef<engine::SpriteRenderer> awningRenderer;
  engine::OptionalRef<engine::SpriteRenderer> trayRenderer;
  engine::OptionalRef<engine::SpriteRenderer> holdSlotRenderer;
  engine::OptionalRef<engine::Renderer> hazeRenderer;
  std::vector<LevelTypeColorScheme> matSchemes;
  LevelTypeColorScheme fallbackMatScheme;
  LevelTypeColorScheme endOfContentMatScheme;
  const LevelTypeColorScheme* currentMatScheme = nullptr;
};

// Marks an object that can serve as the hold spot. Field: TargetRenderer.
class BackgroundMatTarget : public engine::Component {
 public:
  static void Describe(base::Describing<BackgroundMatTarget>& type);

  engine::Ref<engine::SpriteRenderer> TargetRenderer;
};

}  // namespace board
