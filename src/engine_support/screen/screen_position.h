#pragma once
// Pixels from the top left corner, with Y growing downwards. The engine's own screen points start at the bottom left.

#include <optional>
#include <string>

#include "base/enum.h"
#include "engine/math/vectors.h"

namespace engine_support {

ENUM(AnchorPoint, TopLeft, TopCenter, TopRight, MiddleLeft, MiddleCenter, MiddleRight, BottomLeft, BottomCenter,
     BottomRight);

struct ScreenInfo {
  static float Width();
  static float Height();
};

struct ScreenPosition {
  ScreenPosition() = default;
  ScreenPosition(float x, float y) : X(x), Y(y) {}
  // On the screen as large as it is now.
  ScreenPosition(AnchorPoint anchorPoint);

  static ScreenPosition Zero() { return {}; }
  static ScreenPosition TopLeftCorner() { return AnchorPoint::TopLeft; }
  static ScreenPosition TopCenter() { return AnchorPoint::TopCenter; }
  static ScreenPosition TopRightCorner() { return AnchorPoint::TopRight; }
  static ScreenPosition MiddleLeft() { return AnchorPoint::MiddleLeft; }
  static ScreenPosition ScreenCenter() { return AnchorPoint::MiddleCenter; }
  static ScreenPosition MiddleRight() { return AnchorPoint::MiddleRight; }
  static ScreenPosition BottomLeftCorner() { return AnchorPoint::BottomLeft; }
  static ScreenPosition BottomCenter() { return AnchorPoint::BottomCenter; }
  static ScreenPosition BottomRightCorner() { return AnchorPoint::BottomRight; }

  static ScreenPosition FromEnginePoint(engine::Vec2 point) { return {point.x, ScreenInfo::Height() - point.y}; }
  engine::Vec2 ToEnginePoint() const { return {X, ScreenInfo::Height() - Y}; }

  std::string ToString() const;
  // Not-a-number equals itself here.
  bool operator==(const ScreenPosition& other) const;

  float X = 0;
  float Y = 0;
};

struct UiRect {
  engine::Vec2 Position() const { return {X, Y}; }
  engine::Vec2 Size() const { return {Width, Height}; }
  engine::Vec2 Center() const { return Position() + Size() / 2.0f; }
  // Scales it about its centre.
  UiRect Expand(float normalizedAmountX, float normalizedAmountY) const;
  UiRect Expand(float normalizedAmount) const { return Expand(normalizedAmount, normalizedAmount); }

  std::string ToString() const;
  bool operator==(const UiRect& other) const;

  float X = 0;
  float Y = 0;
  float Width = 0;
  float Height = 0;
};

// Grows a rectangle around what it is given.
class UiRectCalculator {
 public:
  void Encapsulate(engine::Vec2 point);
  void Encapsulate(ScreenPosition point) { Encapsulate(engine::Vec2(point.X, point.Y)); }
  void Encapsulate(const UiRect& rectToEncapsulate);
  // An error when it was given nothing.
  UiRect ToRect() const;

 private:
  bool isInitialized = false;
  engine::Vec2 min{};
  engine::Vec2 max{};
};

struct MathHelper {
  static constexpr double DegreeToRadians = 0.017453292519943295;
  // Clockwise where Y is up.
  static engine::Vec2 Rotate(engine::Vec2 v, float degrees);
};

struct RotatedRect2D {
  // The edges are inside.
  bool ContainsPoint(engine::Vec2 position) const;

  engine::Vec2 Center{};
  engine::Vec2 Size{};
  // Degrees, clockwise.
  float Rotation = 0;
};

inline engine::Vec2 WithX(engine::Vec2 vector, float newX) {
  return {newX, vector.y};
}
inline engine::Vec2 WithY(engine::Vec2 vector, float newY) {
  return {vector.x, newY};
}
inline engine::Vec2 WithNegatedX(engine::Vec2 vector) {
  return {-vector.x, vector.y};
}
inline engine::Vec2 WithNegatedY(engine::Vec2 vector) {
  return {vector.x, -vector.y};
}

}  // namespace engine_support
