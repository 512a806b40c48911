#pragma once

#include <optional>
#include <span>
#include <vector>

#include "base/signal.h"
#include "engine/core/component.h"
#include "engine/math/shapes.h"

namespace engine {

// A box around its node that rays can hit. Fields: size, center, trigger.
class BoxCollider : public Component {
 public:
  static void Describe(base::Describing<BoxCollider>& type);

  Vec3 Size() const { return size; }
  void SetSize(Vec3 value) { size = value; }
  Vec3 Center() const { return center; }
  // The smallest and the largest corner of the upright box around it in the world.
  std::pair<Vec3, Vec3> Bounds() const;
  // How far along the ray it begins. A ray that starts inside doesn't hit it.
  std::optional<float> DistanceAlong(const Ray& ray) const;

  // Contacts of bounds, where one of the two is a trigger; looked for once a frame while somebody listens.
  base::Signal<Ref<BoxCollider>> Entered;
  base::Signal<Ref<BoxCollider>> Stayed;
  base::Signal<Ref<BoxCollider>> Left;
  static void ReportAllContacts();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool Touches(const BoxCollider& other) const;
  void ReportContacts();

  Vec3 size{1};
  Vec3 center{};
  bool trigger = false;
  std::vector<Ref<BoxCollider>> contacts;
};

struct Hit {
  float distance = 0;
  Ref<BoxCollider> box;
};

// Fills `hits` with the effective boxes on the ray, in the order in which they were enabled, and
// answers how many. What doesn't fit is left out.
size_t Pick(const Ray& ray, LayerMask layers, std::span<Hit> hits);

}  // namespace engine
