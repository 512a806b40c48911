#pragma once

#include <map>
#include <vector>

#include "base/signal.h"
#include "engine/animation/animated.h"
#include "engine/animation/performer.h"

namespace engine {

// A state machine whose states are its node's clips, one at a time on each layer. See docs/animation.md.
// Deactivated it forgets its states; destroyed it does nothing. Clip events may call Play and Trigger.
class Animator : public Animated {
 public:
  // With the state's name and its layer.
  base::Signal<Key, int> Entered;
  base::Signal<Key, int> Left;

  // Replaces a clip of the same name.
  void Add(Ref<Clip> clip);
  Ref<Clip> Find(Key state) const;
  const std::vector<Ref<Clip>>& Clips() const { return clips; }

  // Shows at once. Layer 0, or a negative one, means the layer that the clip names.
  void Play(Key state, int layer = 0, float normalizedTime = 0);
  // Acts on triggers and parameters, and moves on by that time, outside the animation pass.
  void Advance(float seconds);
  void SetSpeed(float newSpeed) { speed = newSpeed; }
  float Speed() const { return speed; }

  // Flags and whole numbers too. "Layer0SpeedMultiplier" and its like set the speed of a layer.
  void Set(Key parameter, float value);
  float Parameter(Key parameter) const;
  // Waits until a state takes it. Setting it to false resets it too.
  void Trigger(Key trigger);
  void ResetTrigger(Key trigger);

  Key State(int layer = 0) const;
  Ref<Clip> CurrentClip(int layer = 0) const;
  float ClipLength(int layer = 0) const;
  // 1 or more once the clip has ended or looped, without a state, and when disabled or destroyed.
  float NormalizedTime(int layer = 0) const;

  void PlayNamed(std::string_view state) { Play(state); }
  void TriggerNamed(std::string_view trigger) { Trigger(trigger); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnCheck(Problems& problems) const override;
  void Animate(float seconds) override;

 private:
  struct Layer {
    Ref<Clip> clip;
    Playhead playhead;
    Key speedParameter;
    bool hasEnded = false;
  };

  struct Change {
    Key parameter;
    float value = 0;
  };

  void Enter(const Ref<Clip>& clip, int layer, float normalizedTime);
  void TakeChanges();
  bool Take(const Change& change);
  bool Admits(const Clip& clip, const Change& change) const;
  void AdvanceLayer(int layer, float seconds);
  float PaceOf(const Layer& layer) const;

  std::vector<Ref<Clip>> clips;
  std::map<int, Layer> layers;
  std::map<Key, float> parameters;
  std::vector<Change> changes;
  Performer performer;
  float speed = 1;
};

}  // namespace engine
