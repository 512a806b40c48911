/*
 * Fires a random trigger on an animator after a random wait. Each frame adds to a timer while the
 * animator is in an allowed state; when the wait is over, one trigger is picked and a new wait is
 * drawn.
 */
#include <algorithm>

#include "base/random.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"

namespace special_cards {

using namespace engine;

// Lets a thing fidget: now and then it fires one of the triggers. Only the time in the allowed states counts.
class RandomTriggerAnimator final : public Component {
 public:
  static void Describe(base::Describing<RandomTriggerAnimator>& type);

  void ResetTimer() {
    timer = 0;
    // A fresh wait for each round: with the default limits it lies between 5 and 10 seconds.
    timeToNextAnimation = base::NextFloat(base::SharedRandom(), minTime, maxTime);
  }

 private:
  void OnStarted() override { ResetTimer(); }

  void OnUpdate(float seconds) override {
    // The timer pauses here and is not reset: after 3 seconds in an allowed state and a while in
    // another, it goes on from 3.
    if (!IsInAllowedState()) return;
    timer += seconds;
    if (timer < timeToNextAnimation) return;
    TriggerRandomAnimation();
    ResetTimer();
  }

  bool IsInAllowedState() const {
    // An empty list matches no state, so nothing is ever fired.
    return std::ranges::any_of(allowedStates,
                               [this](const std::string& name) { return animator->State() == Key(name); });
  }

  void TriggerRandomAnimation() {
    // Without triggers there is no index to draw. The caller still starts a new wait.
    if (animationTriggers.empty()) return;
    animator->Trigger(animationTriggers[base::SharedRandom().Next(static_cast<int>(animationTriggers.size()))]);
  }

  Ref<Animator> animator;
  std::vector<std::string> animationTriggers;
  std::vector<std::string> allowedStates;
  float minTime = 5;
  float maxTime = 10;
  float timer = 0;
  float timeToNextAnimation = 0;
};

DESCRIBE(RandomTriggerAnimator) {
  type.FIELD(animator).FIELD(animationTriggers).FIELD(allowedStates).FIELD(minTime).FIELD(maxTime);
}
COMPONENT(RandomTriggerAnimator).Method<&RandomTriggerAnimator::ResetTimer>("ResetTimer");

}  // namespace special_cards
