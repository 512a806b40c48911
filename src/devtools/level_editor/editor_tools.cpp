/*
 * Builds card brushes and snaps numbers to a grid. The rounding functions go the same way: Steps
 * divides by the step, the quotient is rounded, and its product with the step is the result.
 */
#include "devtools/level_editor/editor_tools.h"

#include <cmath>

#include "base/errors.h"
#include "base/numbers.h"
#include "base/type.h"
#include "engine/core/registry.h"

namespace devtools::level_editor {
namespace {

float Steps(float x, float step) {
  if (step == 0) throw base::ArgumentError("m", "m cannot be zero.");
  return x / step;
}

}  // namespace

DESCRIBE(CardBrushAsset) {
  type.Add<&CardBrushAsset::BrushName>("Name").FIELD(Id).FIELD(CardsList);
}
DATA_ASSET(CardBrushAsset);

engine::Ref<CardBrushAsset> CardBrushAsset::CreateInstance(std::string name, std::string id,
                                                           std::vector<levels::CardData> cards) {
  const auto brush = engine::New<CardBrushAsset>();
  brush->BrushName = std::move(name);
  brush->Id = std::move(id);
  brush->CardsList = std::move(cards);
  return brush;
}

float GridUtils::RoundToNearestMultiple(float x, float step) {
  // With step 2, 5 is 2.5 steps, which round to 2 and give 4; 7 is 3.5 steps and gives 8.
  return static_cast<float>(base::RoundToEven(Steps(x, step))) * step;
}

float GridUtils::CeilingToNearestMultiple(float x, float step) {
  // -3 with step 2 is -1.5 steps, which go up to -1 and give -2. A negative step would turn the
  // direction round.
  return std::ceil(Steps(x, step)) * step;
}

float GridUtils::FloorToNearestMultiple(float x, float step) {
  return std::floor(Steps(x, step)) * step;
}

}  // namespace devtools::level_editor
