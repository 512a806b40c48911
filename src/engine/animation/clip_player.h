#pragma once

#include <vector>

#include "engine/animation/animated.h"
#include "engine/animation/performer.h"

namespace engine {

// Plays one of its node's clips at a time. Disabled it freezes, enabled it goes on.
// Clip events may call Play (with or without a clip's name) and Stop.
class ClipPlayer : public Animated {
 public:
  // Replaces a clip of the same name. The first clip, or the one marked `start`, is the current one.
  void Add(Ref<Clip> clip);
  Ref<Clip> Find(Key name) const;
  const std::vector<Ref<Clip>>& Clips() const { return clips; }
  Ref<Clip> Current() const { return current; }
  // Stops, and adds the clip if it is new.
  void SetCurrent(Ref<Clip> clip);

  // From the beginning, which shows at once; from the end at a negative speed. No name means the current clip.
  void Play(Key name = {});
  // The pose stays.
  void Stop();
  void ShowFirstFrame() { Show(0); }
  // Poses the current clip at that time, and goes on from there if it plays.
  void Show(float seconds);
  void SetSpeed(float newSpeed) { speed = newSpeed; }
  float Speed() const { return speed; }
  float Time() const { return static_cast<float>(playhead.Time()); }
  bool IsPlaying() const { return isPlaying && Exists(); }
  bool IsPlaying(Key name) const { return IsPlaying() && current->key == name; }

  void PlayNamed(std::string_view name) { Play(name); }

 protected:
  void OnEnabled() override;
  void OnCheck(Problems& problems) const override;
  void Animate(float seconds) override;

 private:
  std::vector<Ref<Clip>> clips;
  Ref<Clip> current;
  Performer performer;
  Playhead playhead;
  float speed = 1;
  bool isPlaying = false;
};

}  // namespace engine
