#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace engine {

// Carries clips out on the tree of one node: poses its fields, and sets off cues.
class Performer {
 public:
  Performer();
  ~Performer();

  // Adds what of the clip leads nowhere from this node.
  static void Check(const Clip& clip, SceneObject& node, Problems& problems);

  void Pose(const Clip& clip, SceneObject& node, double time);
  // Gives the clip's fields the values that they had before they were first posed.
  void Restore(const Clip& clip, SceneObject& node);
  void Fire(const Cue& cue, SceneObject& node) const;

  void Mute(size_t track, bool isMuted) { mutedTracks[track] = isMuted; }
  bool IsMuted(const Clip& clip, size_t track) const;
  // The track's addresses and events then begin at that object.
  void Bind(size_t track, Ref<SceneObject> origin);

 private:
  struct BoundChannel;
  struct BoundClip;

  std::shared_ptr<BoundClip> Bound(const Clip& clip, SceneObject& node);
  BoundChannel BindChannel(const Channel& channel, SceneObject& origin);
  SceneObject& OriginOf(size_t track, SceneObject& node) const;

  std::vector<std::shared_ptr<BoundClip>> boundClips;
  std::map<std::pair<const void*, std::string>, Vec4> restValues;
  std::map<size_t, bool> mutedTracks;
  std::map<size_t, Ref<SceneObject>> trackOrigins;
};

// Where a player stands in a clip.
class Playhead {
 public:
  using Passed = std::function<void(const Cue&)>;

  // Cues at exactly this time are still to come.
  void JumpTo(double newTime);
  // Stops at once, also a `Move` that is setting off cues.
  void Interrupt() { ++moveCount; }
  // The first frame after a start shows the start, so that nothing ends early.
  void RestOneFrame() { isResting = true; }
  bool IsResting() const { return isResting; }
  float FrameTime(float seconds) { return std::exchange(isResting, false) ? 0 : seconds; }

  // Moves, backwards too, but not past `end` unless it loops; `pose` runs before the cues that were passed.
  // Answers false when one of them has interrupted it.
  bool Move(const Clip& clip, double seconds, double end, const std::function<void()>& pose, const Passed& passed);

  double Time() const { return time; }
  int Rounds() const { return rounds; }
  bool IsAtEnd(const Clip& clip, float pace) const {
    return !clip.loops && (pace < 0 ? time <= 0 : time >= clip.length);
  }

 private:
  bool Travel(const Clip& clip, double to, const std::function<void()>& pose, const Passed& passed);

  double time = 0;
  int rounds = 0;
  unsigned moveCount = 0;
  bool includesStart = true;
  bool isResting = false;
};

}  // namespace engine
