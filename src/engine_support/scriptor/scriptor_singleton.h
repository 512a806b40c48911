#pragma once

#include "engine/core/component.h"

namespace engine_support {

// The base of a component of which there is one: the first survives scene loads, a later one destroys its own object.
template <class T>
class ScriptorSingleton : public engine::Component {
 public:
  // Absent when there is none.
  static engine::Ref<T> Instance() { return instance; }

 protected:
  virtual void Initialize() {}

 private:
  void OnCreated() final {
    if (instance) return Owner().Destroy();
    instance = static_cast<T*>(this);
    Owner().SurviveSceneLoads();
    Initialize();
  }

  static inline engine::Ref<T> instance;
};

}  // namespace engine_support
