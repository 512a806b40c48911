#include "engine/core/scene_object.h"

#include <algorithm>

#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/core/transform.h"
#include "engine/core/world.h"

namespace engine {

struct SceneObject::Belongings {
  base::CancelSource life;
  std::vector<base::Subscription> subscriptions;
};

SceneObject::SceneObject() = default;
SceneObject::~SceneObject() = default;

Ref<SceneObject> SceneObject::CreateBare(std::string_view name, SceneObject* parent, bool dormant) {
  Ref<SceneObject> object(new SceneObject);
  object->SetName(std::string(name));
  object->scene = World::Get().ActiveScene();
  object->dormant = dormant;
  object->Link(parent);
  if (parent != nullptr) {
    object->layer = parent->layer;
    object->activeInTree = parent->activeInTree;
  }
  return object;
}

Ref<SceneObject> SceneObject::Create(std::string_view name, Ref<SceneObject> parent) {
  Ref<SceneObject> object = CreateBare(name, parent.Get(), parent && parent->dormant);
  object->Add<Transform>();
  if (parent) {
    parent->AnnounceChildren();
  }
  return object;
}

void SceneObject::Adopt(Component& component) {
  component.ownerObject = this;
  auto* transform = dynamic_cast<Transform*>(&component);
  if (transform == nullptr) {
    components.emplace_back(&component);
    return;
  }
  Ref<Transform> old = std::exchange(place, transform);
  if (old) {
    transform->SetLocalPosition(old->LocalPosition());
    transform->SetLocalAngles(old->LocalAngles());
    transform->SetLocalScale(old->LocalScale());
    old->DestroyNow();
  }
  components.emplace(components.begin(), transform);
}

void SceneObject::Attach(Component& component) {
  if (objectDying) {
    component.ownerObject = this;
    component.DestroyNow();
    return;
  }
  Adopt(component);
  if (!dormant) {
    component.Create();
    component.RefreshEffect();
  }
}

void SceneObject::SetActive(bool isActive) {
  if (active == isActive || objectDying) {
    return;
  }
  active = isActive;
  RefreshActivity();
  if (parent != nullptr) {
    parent->AnnounceChildren();
  }
}

// All flags are right before the first hook runs.
void SceneObject::RefreshActivity() {
  std::vector<Ref<Component>> affected;
  SpreadActivity(affected);
  for (const Ref<Component>& component : affected) {
    if (!component->Owner().activeInTree) {
      component->StopAll();
    }
    component->RefreshEffect();
  }
}

void SceneObject::SpreadActivity(std::vector<Ref<Component>>& affected) {
  bool now = active && !objectDying && (parent == nullptr || parent->activeInTree);
  if (std::exchange(activeInTree, now) == now) {
    return;
  }
  affected.insert(affected.end(), components.begin(), components.end());
  for (const Ref<SceneObject>& child : children) {
    child->SpreadActivity(affected);
  }
}

void SceneObject::SetLayer(Layer newLayer, bool wholeTree) {
  layer = newLayer;
  if (wholeTree) {
    for (const Ref<SceneObject>& child : children) {
      child->SetLayer(newLayer, true);
    }
  }
}

SceneObject& SceneObject::Top() {
  return parent == nullptr ? *this : parent->Top();
}

void SceneObject::SurviveSceneLoads() {
  Top().scene = World::persistentScene;
}

std::vector<Ref<SceneObject>>& SceneObject::Siblings() const {
  if (parent != nullptr) {
    return parent->children;
  }
  return dormant ? World::Get().prototypes : World::Get().roots;
}

void SceneObject::Link(SceneObject* newParent) {
  parent = newParent;
  Siblings().emplace_back(this);
}

void SceneObject::Unlink() {
  std::erase_if(Siblings(), [this](const Ref<SceneObject>& each) { return &*each == this; });
  parent = nullptr;
}

void SceneObject::SetParent(Ref<SceneObject> newParent, Keep keep) {
  if (objectDying || newParent.Get() == parent || (newParent && newParent->objectDying)) {
    return;
  }
  if (newParent && newParent->IsBelow(*this)) {
    throw base::InvalidOperationError(Name() + " can't become a child of itself.");
  }
  Ref<SceneObject> held(this);
  Ref<SceneObject> oldParent(parent);
  Transform::Pose pose = keep == Keep::World ? place->WorldPose() : place->LocalPose();
  scene = Top().scene;
  Unlink();
  Link(newParent.Get());
  if (keep == Keep::World) {
    place->SetWorldPose(pose);
  }
  RefreshActivity();
  AnnounceParent();
  for (const Ref<SceneObject>& changed : {oldParent, newParent}) {
    if (changed) {
      changed->AnnounceChildren();
    }
  }
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = Siblings();
  auto found = std::ranges::find(siblings, this, [](const auto& each) { return &*each; });
  return found == siblings.end() ? 0 : static_cast<int>(found - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  if (objectDying) {
    return;
  }
  auto& siblings = Siblings();
  Ref<SceneObject> held(this);
  siblings.erase(siblings.begin() + SiblingIndex());
  siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), held);
  if (parent != nullptr) {
    parent->AnnounceChildren();
  }
}

void SceneObject::SetAsLastSibling() {
  SetSiblingIndex(static_cast<int>(Siblings().size()));
}

void SceneObject::DestroyAllChildren() {
  for (const Ref<SceneObject>& child : std::vector(children)) {
    child->Destroy();
    child->SetParent({}, Keep::Local);
  }
}

void SceneObject::AnnounceChildren() {
  for (size_t i = 0; i < components.size() && !objectDying; ++i) {
    if (Component& component = *components[i]; component.createdFlag) {
      Guarded([&] { component.OnChildrenChanged(); }, this);
    }
  }
}

void SceneObject::AnnounceParent() {
  for (const Ref<Component>& component : Below<Component>(Which::All)) {
    if (component && component->createdFlag) {
      Guarded([&] { component->OnParentChanged(); }, this);
    }
  }
}

SceneObject::Belongings& SceneObject::Owned() const {
  if (!belongings) {
    belongings = std::make_unique<Belongings>();
  }
  return *belongings;
}

base::CancelToken SceneObject::Life() const {
  if (!Exists()) {
    Owned().life.Cancel();
  }
  return Owned().life.Token();
}

void SceneObject::Own(base::Subscription subscription) {
  if (Exists()) {
    Owned().subscriptions.push_back(std::move(subscription));
  }
}

void SceneObject::OnDestroy(std::function<void()> action) {
  Own(base::Subscription([action = std::move(action)] { Guarded(action); }));
}

// A parent's hooks run while its children still exist.
void SceneObject::TearDown() {
  RefreshActivity();
  for (size_t i = components.size(); i-- > 1;) {
    components[i]->DestroyNow();
  }
  EndBelongings();
  while (!children.empty()) {
    Ref<SceneObject> child = children.back();
    child->DestroyNow();
    child->Unlink();
  }
  place->DestroyNow();
  EndBelongings();
  World::Get().Bury(*this);
  components.resize(1);
  Ref<SceneObject> oldParent(parent);
  Unlink();
  if (oldParent) {
    oldParent->AnnounceChildren();
  }
}

void SceneObject::EndBelongings() {
  if (!belongings) {
    return;
  }
  Guarded([this] { belongings->life.Cancel(); }, this);
  while (!belongings->subscriptions.empty()) {
    for (base::Subscription& subscription : std::exchange(belongings->subscriptions, {})) {
      Guarded([&] { subscription.Dispose(); }, this);
    }
  }
}

}  // namespace engine
