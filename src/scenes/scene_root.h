#pragma once

#include <any>
#include <memory>

#include "base/errors.h"
#include "base/task.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine/core/component.h"
#include "ui/header/header_controller.h"

namespace engine {
class Canvas;
}
namespace framework {
class IContext;
}

namespace scenes {

// A scene's entry point, on one of its top-level objects.
class ISceneRoot : public ui::ISceneWithHeader {
 public:
  virtual OstrelScene Scene() const = 0;
  virtual engine::Ref<engine::Canvas> ScreenCanvas() const = 0;
  // False while the home screen is still busy with the player's arrival.
  virtual bool IsInIdleState() const { return true; }

  // The task ends when the scene is ready. If it fails, the game returns home.
  virtual base::Task<> Initialize(framework::IContext& context, const std::any& data, OstrelScene oldScene) = 0;
};

// A root that is handed a std::shared_ptr<Data>, or nothing.
template <class Data>
class SceneRoot : public engine::Component, public ISceneRoot {
 public:
  base::Task<> Initialize(framework::IContext& givenContext, const std::any& data, OstrelScene oldScene) final {
    context = &givenContext;
    if (!data.has_value()) return Initialize(nullptr, oldScene);
    const auto* typed = std::any_cast<std::shared_ptr<Data>>(&data);
    if (!typed) throw base::InvalidCastError("Wrong data for the scene " + base::TextOf(Scene()));
    return Initialize(*typed, oldScene);
  }

  framework::IContext& Context() const { return *context; }

 protected:
  virtual base::Task<> Initialize(std::shared_ptr<Data> data, OstrelScene oldScene) = 0;

 private:
  framework::IContext* context = nullptr;
};

}  // namespace scenes
