#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/templates/plan.h"

namespace engine {

// Makes one tree from a plan. Until it is woken the tree stands outside every scene and no hook has run; if it is
// neither woken nor kept, it is destroyed again.
class Instantiation {
 public:
  // Builds and binds. For the copy of a node, `original` is that node.
  explicit Instantiation(std::shared_ptr<const NodePlan> plan, const SceneObject* original = nullptr);
  Instantiation(const Instantiation&) = delete;
  ~Instantiation();

  Ref<SceneObject> Wake(const Ref<SceneObject>& parent, Keep keep);
  // The root's children become top-level objects. The root stays, in front of them, only if it has components.
  void WakeAsScene();
  Ref<SceneObject> KeepAsPrototype();
  Problems Check() const;

 private:
  struct Part {
    Ref<Component> component;
    const ComponentPlan* plan;
  };
  struct Node {
    Ref<SceneObject> object;
    const NodePlan* plan;
  };

  void Build(const NodePlan& plan, SceneObject* parent, const ObjectClass* placeType);
  void AddPart(SceneObject& node, const ComponentPlan& plan, const ObjectClass& type);
  void Bind(SceneObject* outside);
  void RunBlocks();
  void Enter(SceneObject& top, SceneObject* parent);
  static void Rouse(SceneObject& node, std::vector<Ref<Component>>& childrenFirst);
  void RunHooks(const std::vector<Ref<SceneObject>>& tops);

  std::shared_ptr<const NodePlan> rootPlan;
  Ref<SceneObject> root;
  std::vector<Node> nodes;
  std::vector<Part> parts;
};

}  // namespace engine
