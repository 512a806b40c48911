#pragma once

#include <glm/ext/quaternion_float.hpp>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Space is left-handed: x right, y up, z away from the viewer. Angles are degrees.
// Vectors are not zeroed by themselves: write `Vec2 offset{};`.
namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Matrix = glm::mat4;

inline constexpr float pi = 3.14159265358979f;
inline constexpr Quat noRotation{1, 0, 0, 0};

constexpr float Radians(float degrees) {
  return degrees * (pi / 180);
}
constexpr float Degrees(float radians) {
  return radians * (180 / pi);
}
constexpr float Clamp01(float value) {
  return value < 0 ? 0 : (value > 1 ? 1 : value);
}

template <class T>
constexpr T LerpUnclamped(const T& from, const T& to, float share) {
  return from + (to - from) * share;
}

template <class T>
constexpr T Lerp(const T& from, const T& to, float share) {
  return LerpUnclamped(from, to, Clamp01(share));
}

// Where the value lies between the two, 0 to 1; 0 when they are equal.
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// Length 1, or zero for a vector that has no direction.
Vec3 Normalized(Vec3 vector);
Vec2 Normalized(Vec2 vector);

// Turns about z, then x, then y.
Quat FromEuler(Vec3 degrees);
// Each angle is in [0, 360).
Vec3 ToEuler(Quat rotation);
Quat AngleAxis(float degrees, Vec3 axis);
Quat FromToRotation(Vec3 from, Vec3 to);
// Points z along `forward`.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
Quat Inverse(Quat rotation);
float AngleBetween(Quat first, Quat second);

// Both blends take the shorter arc.
Quat Lerp(Quat from, Quat to, float share);
Quat SlerpUnclamped(Quat from, Quat to, float share);

// Scales, then turns, then moves.
Matrix Compose(Vec3 position, Quat rotation, Vec3 scale);

}  // namespace engine
