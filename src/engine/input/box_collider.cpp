/*
 * Reports contacts between boxes at each fixed step and finds the boxes that a ray meets. Contacts
 * compare bounds along the world's axes and set the result against the previous step's list, while
 * picking works in the box's own space and so heeds its rotation exactly.
 */
#include "engine/input/box_collider.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/roll.h"

namespace engine {
namespace {

const PhaseHook reportContacts(Phase::FixedStep, &BoxCollider::ReportAllContacts);

}  // namespace

COMPONENT(BoxCollider);

DESCRIBE(BoxCollider) {
  type.FIELD(size).FIELD(center).FIELD(trigger);
}

void BoxCollider::OnEnabled() {
  Roll<BoxCollider>::Join(*this);
}

void BoxCollider::OnDisabled() {
  Roll<BoxCollider>::Leave(*this);
  // No Left is sent here. Once switched on again, the box reports whatever it touches as entered.
  contacts.clear();
}

std::pair<Vec3, Vec3> BoxCollider::Bounds() const {
  const Matrix toWorld = Place().WorldMatrix();
  const Vec3 middle = toWorld * Vec4(center, 1);
  Vec3 reach{};
  for (const int axis : {0, 1, 2}) {
    // Adds up how far each half side reaches along the world's axes: a unit cube turned by 45
    // degrees about z reaches 0.354 + 0.354 = 0.707 along x.
    reach += glm::abs(Vec3(toWorld[axis]) * size[axis] / 2.0f);
  }
  return {middle - reach, middle + reach};
}

std::optional<float> BoxCollider::DistanceAlong(const Ray& ray) const {
  const Matrix toWorld = Place().WorldMatrix();
  // A box scaled to nothing along an axis has no inverse matrix, so no ray hits it.
  if (glm::determinant(toWorld) == 0) {
    return std::nullopt;
  }
  const Matrix toLocal = glm::inverse(toWorld);
  const Vec3 origin = Vec3(toLocal * Vec4(ray.origin, 1)) - center;
  // Left at its transformed length on purpose of the result: distances then count in lengths of
  // the world ray's direction.
  const Vec3 direction = toLocal * Vec4(ray.direction, 0);
  float enters = -INFINITY;
  float leaves = INFINITY;
  for (const int axis : {0, 1, 2}) {
    const float half = std::abs(size[axis]) / 2;
    if (direction[axis] != 0) {
      // The face through which the ray leaves. With a half of 1, an origin of -3 and a direction
      // of 1, it enters at 2 and leaves at 4.
      const float side = std::copysign(half, direction[axis]);
      enters = std::max(enters, (-side - origin[axis]) / direction[axis]);
      leaves = std::min(leaves, (side - origin[axis]) / direction[axis]);
    } else if (std::abs(origin[axis]) > half) {
      return std::nullopt;
    }
  }
  // A ray that starts inside the box enters at a negative distance and does not count as a hit.
  return enters >= 0 && enters <= leaves ? std::optional(enters) : std::nullopt;
}

void BoxCollider::ReportAllContacts() {
  // Listeners may switch boxes on or off, which changes the roll, so the boxes are gathered first
  // and checked again before their turn.
  std::vector<Ref<BoxCollider>> heard;
  for (BoxCollider* box : Roll<BoxCollider>::Members()) {
    if (box->Entered.HasListeners() || box->Stayed.HasListeners() || box->Left.HasListeners()) {
      heard.emplace_back(box);
    }
  }
  for (const Ref<BoxCollider>& box : heard) {
    if (box && box->IsEffective()) {
      Guarded([&] { box->ReportContacts(); }, box.Get());
    }
  }
}

bool BoxCollider::Touches(const BoxCollider& other) const {
  if (&other == this || !(trigger || other.trigger)) {
    return false;
  }
  const auto [min, max] = Bounds();
  const auto [otherMin, otherMax] = other.Bounds();
  return glm::all(glm::lessThanEqual(min, otherMax)) && glm::all(glm::lessThanEqual(otherMin, max));
}

void BoxCollider::ReportContacts() {
  std::vector<Ref<BoxCollider>> now;
  for (BoxCollider* other : Roll<BoxCollider>::Members()) {
    if (Touches(*other)) {
      now.emplace_back(other);
    }
  }
  // Stored before any listener runs, so one that switches this box off leaves the list empty.
  const std::vector<Ref<BoxCollider>> before = std::exchange(contacts, now);
  for (const Ref<BoxCollider>& other : now) {
    (std::ranges::count(before, other) == 0 ? Entered : Stayed).Emit(other);
  }
  for (const Ref<BoxCollider>& other : before) {
    if (other && std::ranges::count(now, other) == 0) {
      Left.Emit(other);
    }
  }
}

size_t Pick(const Ray& ray, LayerMask layers, std::span<Hit> hits) {
  size_t count = 0;
  for (BoxCollider* box : Roll<BoxCollider>::Members()) {
    const auto distance = layers.Has(box->Owner().GetLayer()) ? box->DistanceAlong(ray) : std::nullopt;
    // Hits stand in the order of the roll, not by distance, and boxes found after the span is full
    // are left out.
    if (distance && count < hits.size()) {
      hits[count++] = {*distance, box};
    }
  }
  return count;
}

}  // namespace engine
