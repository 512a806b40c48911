/*
 * Defines how a scene is entered and who switches scenes. The manager passes a context and untyped
 * data to the ISceneRoot it finds in the loaded scene. SceneRoot checks that data and forwards it,
 * typed, to the Initialize that a concrete scene implements.
 */
#pragma once

#include <any>
#include <string>

#include "base/errors.h"
#include "engine/core/component.h"
#include "framework/async/async.h"
#include "framework/context/context.h"

namespace engine_support {

struct SceneId {
  auto operator<=>(const SceneId&) const = default;
  std::string Id;
};

struct SceneLoadingStartedEvent {
  SceneId OldScene;
  SceneId NewScene;
};

struct SceneChangedEvent {
  SceneId OldScene;
  SceneId NewScene;
};

// A scene's entry point, on one of its top-level objects.
class ISceneRoot : public virtual base::Object {
 public:
  virtual SceneId Scene() const = 0;
  virtual void Initialize(framework::IContext& context, const std::any& data) = 0;
};

// A root that wants its caller's data as a Data, or none at all.
template <class... Data>
class SceneRoot : public engine::Component, public ISceneRoot {
 public:
  void Initialize(framework::IContext& givenContext, [[maybe_unused]] const std::any& data) final {
    // Without Data the fold is false, so whatever was passed is accepted and ignored. With a Data
    // the held type must match exactly: a literal "a" is held as const char*, so a root that wants
    // std::string throws, as it does for an empty any.
    if (((data.type() != typeid(Data)) || ...)) throw base::InvalidCastError("Wrong data for the scene " + Scene().Id);
    // Set before the typed Initialize runs, because Context() dereferences this pointer and must
    // not be called earlier.
    context = &givenContext;
    Initialize(std::any_cast<const Data&>(data)...);
  }

 protected:
  // The references point into the caller's std::any. SimpleSceneManager keeps that only while its
  // Load runs, so copy what is needed later.
  virtual void Initialize(const Data&... startupData) = 0;
  framework::IContext& Context() const { return *context; }

 private:
  framework::IContext* context = nullptr;
};

class ISceneManager : public virtual base::Object {
 public:
  virtual SceneId CurrentScene() const = 0;
  virtual engine::Ref<ISceneRoot> CurrentRoot() const = 0;
  virtual bool IsLoadingInProgress() const = 0;
  // Replaces all scenes. While a load runs, another is refused.
  virtual framework::IAsync<> LoadSceneAsync(SceneId scene, std::any data = {}) = 0;
};

// It must outlive its loads.
class SimpleSceneManager final : public ISceneManager {
 public:
  SimpleSceneManager(framework::IContext& context, framework::IEventBus& eventBus)
      : context(context), eventBus(eventBus) {}

  SceneId CurrentScene() const override { return currentScene; }
  engine::Ref<ISceneRoot> CurrentRoot() const override { return currentRoot; }
  // The operation is empty before the first load, hence the test ahead of the question.
  bool IsLoadingInProgress() const override { return loadingOperation && loadingOperation.IsStillInProgress(); }
  framework::IAsync<> LoadSceneAsync(SceneId scene, std::any data = {}) override;

 private:
  base::Task<> Load(SceneId scene, std::any data);

  framework::IContext& context;
  framework::IEventBus& eventBus;
  framework::IAsync<> loadingOperation;
  // Has an empty Id, and currentRoot is null, until a first load has found its root.
  SceneId currentScene;
  engine::Ref<ISceneRoot> currentRoot;
};

}  // namespace engine_support
