#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "base/signal.h"
#include "engine/animation/animated.h"
#include "engine/animation/performer.h"

namespace engine {

// Plays the `timeline` block of its node. At its end it stops, or, if it holds, stays playing at its last
// frame. It freezes while disabled. Clip events may call Play, Pause and Stop.
class Timeline : public Animated {
 public:
  base::Signal<> Played;
  base::Signal<> Paused;
  base::Signal<> Stopped;
  // A `signal` line was passed; with its name.
  base::Signal<std::string> Signaled;
  // The fields were posed.
  base::Signal<> Applied;

  void SetScore(Ref<Clip> newScore);
  // Absent without a `timeline` block.
  Ref<Clip> Score() const { return score; }

  // Goes on after a pause. A stopped timeline begins at the initial time, unless a time was set since.
  void Play();
  void Pause();
  // Returns to the initial time, and shows it unless that is 0. "Stopped" comes inside the call if it ran.
  void Stop();
  // Shows the present time; nothing is set off.
  void Evaluate();
  // Forgets the speed and the given end, as stopping does.
  void Rebuild();

  // What lies between the old time and the new is skipped.
  void SetTime(double seconds);
  void SetInitialTime(double seconds) { initialTime = seconds; }
  // Ends at exactly this time in place of its duration.
  void SetEnd(double seconds) { givenEnd = seconds; }
  void SetSpeed(float newSpeed) { speed = newSpeed; }
  void SetHold(bool shouldHold) { holds = shouldHold; }

  double Time() const { return playhead.Time(); }
  double Duration() const { return score ? score->length : 0; }
  double End() const;
  float Speed() const { return speed; }
  bool Holds() const { return holds; }
  bool IsPlaying() const { return state == State::Playing && Exists(); }
  bool IsPaused() const { return state == State::Paused; }
  // It was just started, and shows its first frame before its time moves.
  bool IsAboutToMove() const { return IsPlaying() && IsEffective() && score && playhead.IsResting(); }
  // Playing it leads to "Stopped" or "Paused" by itself.
  bool EndsByItself() const;

  // In the order in which they are written.
  std::span<const Marker> Markers() const;
  std::span<const Track> Tracks() const;
  const TimelineClip* FindClip(Key name) const;
  std::optional<size_t> FindTrack(Key name) const;
  // A track that isn't there is ignored.
  void Mute(Key track, bool isMuted);
  void MuteAt(size_t track, bool isMuted);
  bool IsMutedAt(size_t track) const;
  // The track's addresses and events then begin at that object, or at the node of that component.
  void Bind(Key track, Ref<Object> target);
  void BindAt(size_t track, Ref<Object> target);

 protected:
  void OnEnabled() override;
  void OnCheck(Problems& problems) const override;
  void Animate(float seconds) override;

 private:
  enum class State { Stopped, Playing, Paused };

  const Cue* NextPause() const;
  void Fire(const Cue& cue);
  void Halt();

  Ref<Clip> score;
  Performer performer;
  Playhead playhead;
  State state = State::Stopped;
  std::optional<double> givenEnd;
  double initialTime = 0;
  float speed = 1;
  bool holds = false;
  bool isTimeSet = false;
  bool isHeld = false;
};

}  // namespace engine
