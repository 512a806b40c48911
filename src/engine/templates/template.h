#pragma once

#include <memory>
#include <string_view>

#include "engine/core/component.h"

namespace engine {

struct NodePlan;

// A tree of nodes, read from a `.templet` file. See docs/templates.md.
class Template : public Object {
 public:
  // Throws an invalid-data error that names the file, the line and what was expected.
  static Ref<Template> Parse(std::string_view text, std::string_view file = "text");
  explicit Template(std::shared_ptr<const NodePlan> rootPlan) : root(std::move(rootPlan)) {}

  // The root is named "Name(Clone)". All hooks up to `OnEnabled` run inside the call.
  Ref<SceneObject> Instantiate(Ref<SceneObject> parent = {}, Keep keep = Keep::Local) const;
  // Answers a component of the new root.
  template <class T>
  Ref<T> Instantiate(Ref<SceneObject> parent = {}, Keep keep = Keep::Local) const {
    return Instantiate(parent, keep)->Get<T>();
  }

  // The bound tree outside every scene, on which no hook ever runs: to read, or to clone.
  Ref<SceneObject> Prototype() const;
  // What would stop the game later: a needed reference unbound, and what components object to.
  Problems Check() const;

  const std::shared_ptr<const NodePlan>& Plan() const { return root; }

 private:
  std::shared_ptr<const NodePlan> root;
  mutable Ref<SceneObject> prototype;
  mutable bool isBuildingPrototype = false;
};

// A fresh copy of the node that a component stands on, be it in a scene or in a prototype.
template <class T>
Ref<T> Instantiate(const Ref<T>& original, Ref<SceneObject> parent = {}, Keep keep = Keep::Local) {
  if constexpr (std::same_as<T, SceneObject>) {
    return original->Clone(parent, keep);
  } else {
    return original.template As<Component>()->Owner().Clone(parent, keep)->template Get<T>();
  }
}

}  // namespace engine
