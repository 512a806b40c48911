// The searches of `SceneObject`.
#include <algorithm>

#include "engine/core/scene_object.h"
#include "engine/core/world.h"

namespace engine {
namespace {

using Step = SceneObject* (*)(const SceneObject& from, std::string_view name);

SceneObject* DirectChild(const SceneObject& from, std::string_view name) {
  for (const Ref<SceneObject>& child : from.Children()) {
    if (child->Name() == name) {
      return &*child;
    }
  }
  return nullptr;
}

SceneObject* NearestBelow(const SceneObject& from, std::string_view name) {
  std::vector<const SceneObject*> queue{&from};
  for (size_t i = 0; i < queue.size(); ++i) {
    if (SceneObject* found = DirectChild(*queue[i], name)) {
      return found;
    }
    for (const Ref<SceneObject>& child : queue[i]->Children()) {
      queue.push_back(&*child);
    }
  }
  return nullptr;
}

SceneObject* FirstNamed(const std::vector<Ref<SceneObject>>& objects, std::string_view name, Which which) {
  for (const Ref<SceneObject>& object : objects) {
    if (!object || (which == Which::Active && !object->IsActive())) continue;
    if (object->Name() == name) return &*object;
    if (SceneObject* found = FirstNamed(object->Children(), name, which)) return found;
  }
  return nullptr;
}

Ref<SceneObject> Follow(const SceneObject& start, std::string_view path, Step step) {
  auto* node = const_cast<SceneObject*>(&start);
  while (node != nullptr && !path.empty()) {
    std::string_view name = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    if (name == "..") {
      node = node->Parent().Get();
    } else if (name != ".") {
      node = step(*node, name);
    }
  }
  return node;
}

}  // namespace

Ref<SceneObject> SceneObject::Child(std::string_view path) const {
  return Follow(*this, path, &DirectChild);
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
  return Follow(*this, path, &NearestBelow);
}

std::string SceneObject::Path() const {
  return parent == nullptr ? Name() : parent->Path() + "/" + Name();
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
  return this == &ancestor || (parent != nullptr && parent->IsBelow(ancestor));
}

Object* SceneObject::First(Reach reach, Which which, Test test) const {
  for (const Ref<Component>& component : components) {
    if (component && test(*component)) {
      return &*component;
    }
  }
  if (reach == Reach::Above && parent != nullptr) {
    return parent->First(reach, which, test);
  }
  for (size_t i = 0; reach == Reach::Below && i < children.size(); ++i) {
    bool searched = which == Which::All || children[i]->active;
    if (Object* found = searched ? children[i]->First(reach, which, test) : nullptr) {
      return found;
    }
  }
  return nullptr;
}

void SceneObject::Collect(Reach reach, Which which, Test test, std::vector<Object*>& found) const {
  for (const Ref<Component>& component : components) {
    if (component && test(*component)) {
      found.push_back(&*component);
    }
  }
  for (size_t i = 0; reach == Reach::Below && i < children.size(); ++i) {
    if (which == Which::All || children[i]->active) {
      children[i]->Collect(reach, which, test, found);
    }
  }
}

std::vector<Object*> SceneObject::All(Reach reach, Which which, Test test) const {
  std::vector<Object*> found;
  Collect(reach, which, test, found);
  return found;
}

std::vector<Object*> SceneObject::AllInWorld(Which which, Test test) {
  std::vector<Object*> found;
  for (const Ref<SceneObject>& root : World::Get().Roots()) {
    if (which == Which::All || root->active) {
      root->Collect(Reach::Below, which, test, found);
    }
  }
  return found;
}

Ref<SceneObject> SceneObject::FindNamed(std::string_view name, Which which) {
  return FirstNamed(World::Get().Roots(), name, which);
}

}  // namespace engine
