#include "engine/math/vectors.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

namespace engine {
namespace {

constexpr float tiny = 1e-6f;

float WithinOneTurn(float radians) {
  float degrees = Degrees(radians);
  return degrees < -1e-4f ? degrees + 360 : std::max(degrees, 0.0f);
}

Vec3 AnyPerpendicular(Vec3 direction) {
  Vec3 other = std::abs(direction.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 1, 0);
  return glm::normalize(glm::cross(direction, other));
}

}  // namespace

Vec3 Normalized(Vec3 vector) {
  float length = glm::length(vector);
  return length > tiny ? vector / length : Vec3(0);
}

Vec2 Normalized(Vec2 vector) {
  return Vec2(Normalized(Vec3(vector, 0)));
}

Quat AngleAxis(float degrees, Vec3 axis) {
  Vec3 direction = Normalized(axis);
  return direction == Vec3(0) ? noRotation : glm::angleAxis(Radians(degrees), direction);
}

Quat FromEuler(Vec3 degrees) {
  Quat aboutZ = glm::angleAxis(Radians(degrees.z), Vec3(0, 0, 1));
  if (degrees.x == 0 && degrees.y == 0) {
    return aboutZ;
  }
  return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * aboutZ;
}

Vec3 ToEuler(Quat rotation) {
  glm::mat3 m = glm::mat3_cast(rotation);
  float cosineX = std::hypot(m[2][0], m[2][2]);
  float x = WithinOneTurn(std::atan2(-m[2][1], cosineX));
  if (cosineX < 1e-4f) {
    // Looking straight up or down, y and z turn about the same axis.
    return {x, WithinOneTurn(std::atan2(-m[0][2], m[0][0])), 0};
  }
  return {x, WithinOneTurn(std::atan2(m[2][0], m[2][2])), WithinOneTurn(std::atan2(m[0][1], m[1][1]))};
}

Quat FromToRotation(Vec3 from, Vec3 to) {
  Vec3 start = Normalized(from);
  Vec3 end = Normalized(to);
  float cosine = glm::dot(start, end);
  if (cosine < tiny - 1) {
    return AngleAxis(180, AnyPerpendicular(start));
  }
  return glm::normalize(Quat(1 + cosine, glm::cross(start, end)));
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  Vec3 z = Normalized(forward);
  Vec3 x = Normalized(glm::cross(up, z));
  if (x == Vec3(0)) {
    return FromToRotation({0, 0, 1}, z);
  }
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Quat Inverse(Quat rotation) {
  return glm::conjugate(rotation);
}

float AngleBetween(Quat first, Quat second) {
  return Degrees(2 * std::acos(std::min(std::abs(glm::dot(first, second)), 1.0f)));
}

Quat Lerp(Quat from, Quat to, float share) {
  Quat nearer = glm::dot(from, to) < 0 ? -to : to;
  return glm::normalize(LerpUnclamped(from, nearer, Clamp01(share)));
}

Quat SlerpUnclamped(Quat from, Quat to, float share) {
  return glm::normalize(glm::slerp(from, to, share));
}

Matrix Compose(Vec3 position, Quat rotation, Vec3 scale) {
  Matrix matrix = glm::mat4_cast(rotation);
  matrix[0] *= scale.x;
  matrix[1] *= scale.y;
  matrix[2] *= scale.z;
  matrix[3] = Vec4(position, 1);
  return matrix;
}

}  // namespace engine
