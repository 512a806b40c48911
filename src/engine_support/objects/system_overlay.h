#pragma once

#include <set>

#include "engine/core/component.h"

namespace engine {
class Image;
}

namespace engine_support {

// Marks something that lies over the whole game and is no part of it, such as a sheet or the console. While one shows,
// whatever waits for a tap anywhere doesn't get it.
class SystemOverlay final : public engine::Component {
 public:
  static void Describe(base::Describing<SystemOverlay>& type);

  static bool IsAnyShowing() { return !showing.empty(); }
  // Of the game behind them, from 0 to 1.
  static float Darkness();

 protected:
  void OnEnabled() override { showing.insert(this); }
  void OnDisabled() override { showing.erase(this); }

 private:
  static inline std::set<const SystemOverlay*> showing;

  engine::Ref<engine::Image> dim;
};

}  // namespace engine_support
