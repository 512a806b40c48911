#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "base/cancellation.h"
#include "base/subscription.h"
#include "engine/core/layer.h"
#include "engine/core/object.h"

namespace engine {

class Component;
class Transform;
struct NodePlan;

// Which place stays as it is when an object gets another parent.
enum class Keep { World, Local };
// Whether a search passes over inactive objects.
enum class Which { Active, All };

// A node of the world's tree. It owns its components and its children.
class SceneObject final : public Object {
 public:
  // Last among its siblings, on its parent's layer, with a plain transform.
  static Ref<SceneObject> Create(std::string_view name, Ref<SceneObject> parent = {});
  // A fresh copy of this node as its template describes it, not as it is now.
  Ref<SceneObject> Clone(Ref<SceneObject> parent = {}, Keep keep = Keep::Local) const;
  ~SceneObject() override;

  bool IsActive() const { return active; }
  bool IsActiveInTree() const { return activeInTree; }
  void SetActive(bool isActive);
  Layer GetLayer() const { return layer; }
  void SetLayer(Layer newLayer, bool wholeTree = false);
  // Holds for the whole tree in which the object stands.
  void SurviveSceneLoads();
  Transform& Place() const { return *place; }

  Ref<SceneObject> Parent() const { return parent; }
  // Copy the list before doing what may change it.
  const std::vector<Ref<SceneObject>>& Children() const { return children; }
  // Direct children step by step: "Panel/Title".
  Ref<SceneObject> Child(std::string_view path) const;
  // As templates name nodes: each step is the nearest node of that name at any depth.
  // "." and "" are this object, ".." its parent.
  Ref<SceneObject> Find(std::string_view path) const;
  // "Canvas/Panel/Title"
  std::string Path() const;
  // True for the object itself too.
  bool IsBelow(const SceneObject& ancestor) const;
  void SetParent(Ref<SceneObject> newParent, Keep keep = Keep::World);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsLastSibling();
  // Marks them and detaches them at once.
  void DestroyAllChildren();

  // Adding a kind of transform replaces the one that is there.
  template <class T, class... Args>
  Ref<T> Add(Args&&... args) {
    Ref<T> component = New<T>(std::forward<Args>(args)...);
    Attach(*component);
    return component;
  }
  template <class T>
  Ref<T> GetOrAdd() {
    Ref<T> found = Get<T>();
    return found ? found : Add<T>();
  }
  // T is a class, a base class or an interface.
  template <class T>
  Ref<T> Get() const {
    return dynamic_cast<T*>(First(Reach::Own, Which::All, &Is<T>));
  }
  template <class T>
  std::vector<Ref<T>> GetAll() const {
    return Cast<T>(All(Reach::Own, Which::All, &Is<T>));
  }
  // The nearest. This search and the next two begin with the object itself.
  template <class T>
  Ref<T> Above() const {
    return dynamic_cast<T*>(First(Reach::Above, Which::All, &Is<T>));
  }
  template <class T>
  Ref<T> FirstBelow(Which which = Which::Active) const {
    return dynamic_cast<T*>(First(Reach::Below, which, &Is<T>));
  }
  template <class T>
  std::vector<Ref<T>> Below(Which which = Which::Active) const {
    return Cast<T>(All(Reach::Below, which, &Is<T>));
  }
  // In all scenes, and among the persistent objects.
  template <class T>
  static Ref<T> FindFirst(Which which = Which::Active) {
    std::vector<Ref<T>> all = FindAll<T>(which);
    return all.empty() ? Ref<T>() : all.front();
  }
  template <class T>
  static std::vector<Ref<T>> FindAll(Which which = Which::Active) {
    return Cast<T>(AllInWorld(which, &Is<T>));
  }
  static Ref<SceneObject> FindNamed(std::string_view name, Which which = Which::Active);
  // The transform comes first.
  const std::vector<Ref<Component>>& Components() const { return components; }

  // Cancelled when the object is destroyed.
  base::CancelToken Life() const;
  // Ends with the object, in the order of adding; at once if it is already destroyed.
  void Own(base::Subscription subscription);
  void OnDestroy(std::function<void()> action);

 private:
  friend class Component;
  friend class Instantiation;
  friend class Transform;
  friend class World;

  enum class Reach { Own, Above, Below };
  using Test = bool (*)(Object&);
  struct Belongings;

  template <class T>
  static bool Is(Object& object) {
    return dynamic_cast<T*>(&object) != nullptr;
  }
  template <class T>
  static std::vector<Ref<T>> Cast(const std::vector<Object*>& found) {
    std::vector<Ref<T>> result;
    for (Object* each : found) {
      result.emplace_back(dynamic_cast<T*>(each));
    }
    return result;
  }

  SceneObject();
  Object* First(Reach reach, Which which, Test test) const;
  std::vector<Object*> All(Reach reach, Which which, Test test) const;
  static std::vector<Object*> AllInWorld(Which which, Test test);
  void Collect(Reach reach, Which which, Test test, std::vector<Object*>& found) const;

  static Ref<SceneObject> CreateBare(std::string_view name, SceneObject* parent, bool dormant);
  void Attach(Component& component);
  void Adopt(Component& component);
  void Link(SceneObject* newParent);
  void Unlink();
  void RefreshActivity();
  void SpreadActivity(std::vector<Ref<Component>>& affected);
  void AnnounceChildren();
  void AnnounceParent();
  std::vector<Ref<SceneObject>>& Siblings() const;
  SceneObject& Top();
  Belongings& Owned() const;
  void EndBelongings();
  void TearDown() override;

  SceneObject* parent = nullptr;
  Transform* place = nullptr;
  std::vector<Ref<SceneObject>> children;
  std::vector<Ref<Component>> components;
  mutable std::unique_ptr<Belongings> belongings;
  // What it was made from, if that was a template.
  std::shared_ptr<const NodePlan> origin;
  Layer layer;
  int scene = 0;
  // Being built, or a prototype: no hook runs.
  bool dormant = false;
  bool active = true;
  bool activeInTree = true;
};

}  // namespace engine
