#pragma once

#include <functional>

#include "engine/core/component.h"

namespace engine {

// Frame times are floats, so their sum can miss a round number by a hair.
constexpr bool HasReached(double time, double goal) {
  return time >= goal - 1e-5;
}

// Calls `animate` in every animation pass until the component is no longer effective. `isListed` is a member of it.
void JoinAnimationPass(Component& component, bool& isListed, std::function<void(float seconds)> animate);

// A component that moves on in the animation pass while it is effective.
class Animated : public Component {
 protected:
  // Subclasses that override this call it.
  void OnEnabled() override;
  virtual void Animate(float seconds) = 0;

 private:
  bool isListed = false;
};

}  // namespace engine
