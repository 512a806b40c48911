/*
 * Does the arithmetic for screen points and rectangles. Anchor points become pixels through the
 * current screen size, UiRectCalculator collects points into a minimum and a maximum and turns
 * them into a UiRect, and RotatedRect2D relies on MathHelper to turn a point into its own frame.
 */
#include "engine_support/screen/screen_position.h"

#include <fmt/core.h>

#include <cmath>
#include <glm/common.hpp>

#include "base/errors.h"
#include "engine/drawing/screen.h"

namespace engine_support {
namespace {

// Plain == is false for two NaNs, which would make a position unequal to its own copy.
bool Same(float a, float b) {
  return a == b || (std::isnan(a) && std::isnan(b));
}

}  // namespace

float ScreenInfo::Width() {
  return engine::Screen::Size().x;
}

float ScreenInfo::Height() {
  return engine::Screen::Size().y;
}

ScreenPosition::ScreenPosition(AnchorPoint anchorPoint) {
  if (!base::IsDefined(anchorPoint)) {
    throw base::ArgumentOutOfRangeError("anchorPoint", "There is no anchor point " + base::TextOf(anchorPoint) + ".");
  }
  // The enum lists three columns per row, so its order matters. MiddleRight is 5, which gives
  // column 2 and row 1: on a screen of 800 by 600 that is X 800, Y 300.
  const int column = static_cast<int>(anchorPoint) % 3;
  const int row = static_cast<int>(anchorPoint) / 3;
  X = ScreenInfo::Width() * static_cast<float>(column) / 2;
  Y = ScreenInfo::Height() * static_cast<float>(row) / 2;
}

std::string ScreenPosition::ToString() const {
  return fmt::format("(X={}, Y={})", X, Y);
}

bool ScreenPosition::operator==(const ScreenPosition& other) const {
  return Same(X, other.X) && Same(Y, other.Y);
}

UiRect UiRect::Expand(float normalizedAmountX, float normalizedAmountY) const {
  // For a rectangle at (10, 10) of size (20, 40), amounts 2 and 1 give size (40, 40) about the
  // centre (20, 30), so the corner moves to (0, 10).
  const engine::Vec2 size = Size() * engine::Vec2(normalizedAmountX, normalizedAmountY);
  const engine::Vec2 corner = Center() - size / 2.0f;
  return {corner.x, corner.y, size.x, size.y};
}

std::string UiRect::ToString() const {
  return fmt::format("(X={}, Y={}, Width={}); Height={}", X, Y, Width, Height);
}

bool UiRect::operator==(const UiRect& other) const {
  return Same(X, other.X) && Same(Y, other.Y) && Same(Width, other.Width) && Same(Height, other.Height);
}

void UiRectCalculator::Encapsulate(engine::Vec2 point) {
  // The first point becomes both limits; starting from the zero defaults would always include the
  // origin.
  min = isInitialized ? glm::min(min, point) : point;
  max = isInitialized ? glm::max(max, point) : point;
  isInitialized = true;
}

void UiRectCalculator::Encapsulate(const UiRect& rectToEncapsulate) {
  Encapsulate(rectToEncapsulate.Position());
  Encapsulate(rectToEncapsulate.Position() + rectToEncapsulate.Size());
}

UiRect UiRectCalculator::ToRect() const {
  if (!isInitialized) throw base::InvalidOperationError("There is nothing to put a rectangle around.");
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

engine::Vec2 MathHelper::Rotate(engine::Vec2 v, float degrees) {
  // The minus makes positive degrees clockwise: (0, 1) turned by 90 becomes (1, 0).
  const double theta = -degrees * DegreeToRadians;
  return {std::cos(theta) * v.x - std::sin(theta) * v.y, std::sin(theta) * v.x + std::cos(theta) * v.y};
}

bool RotatedRect2D::ContainsPoint(engine::Vec2 position) const {
  // Turns the point back instead of turning the rectangle. With Size (4, 2) and Rotation 90, an
  // offset of (0, 1.5) becomes (-1.5, 0), which is within the halves 2 and 1.
  const engine::Vec2 local = MathHelper::Rotate(position - Center, -Rotation);
  return std::abs(local.x) <= Size.x / 2 && std::abs(local.y) <= Size.y / 2;
}

}  // namespace engine_support
