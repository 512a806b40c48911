#pragma once

#include "engine/core/component.h"

namespace engine_support {

// Marks something that lies over the whole game and is no part of it, such as a sheet or the console. While one shows,
// whatever waits for a tap anywhere doesn't get it.
class SystemOverlay final : public engine::Component {
 public:
  static bool IsAnyShowing() { return showing > 0; }

 protected:
  void OnEnabled() override { ++showing; }
  void OnDisabled() override { --showing; }

 private:
  static inline int showing = 0;
};

}  // namespace engine_support
