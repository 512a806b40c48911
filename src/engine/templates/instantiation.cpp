/*
 * Makes a live tree of nodes from a template's plan, in phases. The constructor builds all nodes,
 * then fills their fields, then runs the blocks, and no `Create` hook runs in it. After that the
 * tree is woken under a parent, woken as a scene, or handed out as a prototype. Until then `root`
 * owns it, and the destructor destroys a tree that nobody took.
 */
#include "engine/templates/instantiation.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "base/errors.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/core/world.h"
#include "engine/templates/values.h"

namespace engine {
namespace {

// As `close_button`, `closeButton` and `CloseButton` are.
bool AreAlike(std::string_view a, std::string_view b) {
  const auto take = [](std::string_view& text) {
    // Underscores are skipped even at the end, where 0 stands for no more letters, so `close_` is
    // like `close`.
    text.remove_prefix(std::min(text.find_first_not_of('_'), text.size()));
    if (text.empty()) return 0;
    const int letter = std::tolower(static_cast<unsigned char>(text.front()));
    text.remove_prefix(1);
    return letter;
  };
  while (!a.empty() || !b.empty()) {
    if (take(a) != take(b)) return false;
  }
  return true;
}

// Searches level by level, so the nearest namesake wins. One without a fitting part is passed
// over, but its children are still searched. The queue grows during the walk, hence the index.
Object* FindNamesake(SceneObject& from, std::string_view field, const AssetType& type) {
  std::vector<SceneObject*> queue{&from};
  for (size_t i = 0; i < queue.size(); ++i) {
    for (const Ref<SceneObject>& child : queue[i]->Children()) {
      if (Object* fitting = AreAlike(child->Name(), field) ? FindFitting(*child, type) : nullptr) return fitting;
      queue.push_back(&*child);
    }
  }
  return nullptr;
}

// A node or a transform is always at hand, and taking it would hide a reference that was forgotten.
Object* FindNeighbour(Component& component, const AssetType& type) {
  if (type.matches(component.Place())) return nullptr;
  for (const Ref<Component>& other : component.Owner().Components()) {
    if (&*other != &component && type.matches(*other)) return &*other;
  }
  return nullptr;
}

// Binds references that the template leaves out: a field `closeButton` finds a node `close_button`
// below. Only a needed reference falls back on a component of the same node, and an optional one
// stays empty.
void BindUnmentioned(Component& component, const ObjectClass& type, const ComponentPlan& plan) {
  for (const base::Field& field : type.fields().fields) {
    const ReferenceType* reference = field.IsWriteOnly() ? nullptr : ReferenceType::Of(field.type());
    if (reference == nullptr || reference->target.home == AssetType::InFile) continue;
    if (std::ranges::any_of(plan.fields, [&](const Item& given) { return AreAlike(given.name, field.name); })) continue;
    Object* target = FindNamesake(component.Owner(), field.name, reference->target);
    if (target == nullptr && reference->needed) target = FindNeighbour(component, reference->target);
    if (target != nullptr) reference->assign(field.In(type.record(component)), target);
  }
}

}  // namespace

Instantiation::Instantiation(std::shared_ptr<const NodePlan> plan, const SceneObject* original)
    : rootPlan(std::move(plan)) {
  try {
    Build(*rootPlan, nullptr, original != nullptr ? ObjectClass::Find(typeid(*original->place)) : nullptr);
    Bind(original != nullptr ? original->parent : nullptr);
    RunBlocks();
  } catch (...) {
    // No destructor runs for an object whose constructor throws, so the half-built tree must be
    // destroyed here.
    if (root) root->DestroyNow();
    throw;
  }
}

Instantiation::~Instantiation() {
  if (root) root->DestroyNow();
}

void Instantiation::Build(const NodePlan& plan, SceneObject* parent, const ObjectClass* placeType) {
  const Ref<SceneObject> node = SceneObject::CreateBare(plan.name, parent, true);
  if (parent == nullptr) root = node;
  // Shares ownership of the whole plan but points to this node's part, so any node can be cloned
  // by itself later.
  node->origin = {rootPlan, &plan};
  node->active = plan.active;
  node->activeInTree = false;
  // A node without a type of its own takes its parent's, and the root of a copy takes the
  // original's. A root plan without a type therefore needs an original.
  if (plan.place.type != nullptr) placeType = plan.place.type;
  AddPart(*node, plan.place, *placeType);
  for (const ComponentPlan& component : plan.components) AddPart(*node, component, *component.type);
  for (const NodePlan& child : plan.children) Build(child, &*node, placeType);
  // Added after its children, so `RunBlocks` reaches children before their parent. `parts` has the
  // opposite order.
  nodes.push_back({node, &plan});
}

void Instantiation::AddPart(SceneObject& node, const ComponentPlan& plan, const ObjectClass& type) {
  const Ref<Component> component = type.make().As<Component>();
  if (!plan.enabled) component->enabledFlag = false;
  node.Adopt(*component);
  parts.push_back({component, &plan});
}

// Runs when the whole tree stands, so that a field can refer to a node that comes later in the
// template.
void Instantiation::Bind(SceneObject* outside) {
  for (const auto& [component, plan] : parts) {
    Component& part = *component;
    const ObjectClass& type = *ObjectClass::Find(typeid(part));
    if (type.fields == nullptr) continue;
    const Scope scope{&part.Owner(), &*root, outside};
    for (const Item& field : plan->fields) ReadField(type.fields(), type.record(part), field, scope);
    if (type.isTransform) {
      part.OnFieldsChanged();
    } else {
      BindUnmentioned(part, type, *plan);
    }
  }
}

// Walks the list made by `Build` and not the tree, so nodes that a block adds aren't visited.
void Instantiation::RunBlocks() {
  for (const Node& node : nodes) {
    for (const BlockPlan& block : node.plan->blocks) {
      try {
        block.action(*node.object);
      } catch (const base::Error& error) {
        // An error that already names the block's file keeps its own line; others get the place of
        // the block.
        if (std::string_view(error.what()).starts_with(*block.where.file + ":")) throw;
        block.where.Fail(error.what());
      }
    }
  }
}

void Instantiation::Enter(SceneObject& top, SceneObject* parent) {
  top.Unlink();
  top.dormant = parent != nullptr && parent->dormant;
  top.scene = World::Get().ActiveScene();
  if (parent != nullptr) top.layer = parent->layer;
  top.Link(parent);
}

void Instantiation::Rouse(SceneObject& node, std::vector<Ref<Component>>& childrenFirst) {
  // The parent's flag must be set first, as the child's depends on it. That is why this runs on
  // the way down, while components are gathered on the way up.
  node.activeInTree = node.active && (node.parent == nullptr || node.parent->activeInTree);
  // A layer given in the template wins over the inherited one, and the children below inherit it
  // in turn.
  if (node.origin && node.origin->layer) node.layer = *node.origin->layer;
  for (const Ref<SceneObject>& child : node.children) {
    child->dormant = node.dormant;
    child->layer = node.layer;
    Rouse(*child, childrenFirst);
  }
  if (!node.dormant) childrenFirst.insert(childrenFirst.end(), node.components.begin(), node.components.end());
}

void Instantiation::RunHooks(const std::vector<Ref<SceneObject>>& tops) {
  // From here on the tree is no longer ours: if a hook throws, the destructor must leave it alone.
  root = nullptr;
  std::vector<Ref<Component>> components;
  for (const Ref<SceneObject>& top : tops) Rouse(*top, components);
  // The list is complete before the first hook runs, so hooks may change the tree, and its
  // references keep the components alive. All are created before any effect is refreshed.
  for (const Ref<Component>& component : components) component->Create();
  for (const Part& part : parts) part.component->RefreshEffect();
  // And those that blocks have added.
  for (const Ref<Component>& component : components) component->RefreshEffect();
}

Ref<SceneObject> Instantiation::Wake(const Ref<SceneObject>& parent, Keep keep) {
  // `RunHooks` empties `root`, so the tree is held here as well.
  Ref<SceneObject> top = root;
  // Read before the node gets its parent: with `Keep::World` the template's pose is meant as a
  // place in the world.
  const Transform::Pose pose = top->Place().LocalPose();
  top->SetName(top->Name() + "(Clone)");
  Enter(*top, parent.Get());
  if (keep == Keep::World && parent) top->Place().SetWorldPose(pose);
  RunHooks({top});
  if (parent) parent->AnnounceChildren();
  return top;
}

void Instantiation::WakeAsScene() {
  // A copy, because `Enter` unlinks the nodes from the root's own list.
  std::vector<Ref<SceneObject>> tops = root->children;
  // Every node has its transform as a component, so only a second one makes the root worth
  // keeping.
  if (root->components.size() > 1) tops.insert(tops.begin(), root);
  for (const Ref<SceneObject>& top : tops) Enter(*top, nullptr);
  // `Enter` clears `dormant` when there is no parent. A root that is still dormant wasn't entered,
  // and has served its purpose once its children are out.
  if (root->dormant) root->DestroyNow();
  RunHooks(tops);
}

// No hook has run and none will here. Emptying `root` passes the tree to the caller.
Ref<SceneObject> Instantiation::KeepAsPrototype() {
  return std::exchange(root, nullptr);
}

Problems Instantiation::Check() const {
  Problems problems;
  for (const Ref<Component>& component : root->Below<Component>(Which::All)) {
    Component& checked = *component;
    Problems own;
    ForEachReference(checked, [&](std::string_view field, const ReferenceType& type, AnyRef& reference) {
      if (type.needed && !reference) own.push_back(fmt::format("{} is needed and not bound", field));
    });
    // A component's own check runs only when all it needs is bound, so it needn't test for that.
    if (own.empty()) checked.OnCheck(own);
    const auto part = std::ranges::find(parts, component, &Part::component);
    // Components that blocks added aren't in `parts`, so their problems are reported at the root's
    // place.
    const Location& where = part != parts.end() && part->plan->where.file ? part->plan->where : rootPlan->place.where;
    for (const std::string& problem : own) {
      const std::string& name = base::NameOf(typeid(checked));
      problems.push_back(fmt::format("{}: {} on {}: {}", where.Text(), name, checked.Owner().Path(), problem));
    }
  }
  return problems;
}

Ref<SceneObject> SceneObject::Clone(Ref<SceneObject> newParent, Keep keep) const {
  if (!origin) throw base::InvalidOperationError(Name() + " was not made from a template, and can't be copied.");
  // Built anew from the plan, so fields changed since the original was made aren't carried over.
  // The original only gives the type of its transform and the parent for references that lead
  // outside.
  return Instantiation(origin, this).Wake(newParent, keep);
}

}  // namespace engine
