/*
 * Moves a playhead through a clip, poses the node by it and fires the cues it passes. Play, Pause
 * and Stop change the state; Animate does the moving with the frame's seconds and then decides
 * whether to go on, pause, hold or halt. Handlers may call back into the same timeline, so the
 * state is set before a signal goes out and is read again after the move.
 */
#include "engine/animation/timeline.h"

#include <algorithm>

#include "engine/core/registry.h"

namespace engine {

COMPONENT(Timeline).Method<&Timeline::Play>("Play").Method<&Timeline::Pause>("Pause").Method<&Timeline::Stop>("Stop");

void Timeline::SetScore(Ref<Clip> newScore) {
  score = std::move(newScore);
  holds = score && score->holds;
}

void Timeline::Play() {
  if (state == State::Playing || !Exists()) return;
  if (state == State::Stopped) playhead.JumpTo(isTimeSet ? Time() : initialTime);
  state = State::Playing;
  isHeld = false;
  playhead.RestOneFrame();
  Played.Emit();
}

void Timeline::Pause() {
  if (!IsPlaying()) return;
  state = State::Paused;
  Paused.Emit();
}

void Timeline::Stop() {
  playhead.JumpTo(initialTime);
  if (initialTime > 0) Evaluate();
  Halt();
}

// Leaves the playhead where it is, so a timeline that ran out still tells its last time. The next
// Play jumps to the initial time, because isTimeSet is cleared.
void Timeline::Halt() {
  Rebuild();
  isTimeSet = false;
  // The state changes before the signal, so a handler may call Play without being overruled, and a
  // second Stop emits nothing.
  if (std::exchange(state, State::Stopped) != State::Stopped && Exists()) Stopped.Emit();
}

void Timeline::Evaluate() {
  if (!score || !Exists()) return;
  performer.Pose(*score, Owner(), Time());
  Applied.Emit();
}

void Timeline::Rebuild() {
  givenEnd.reset();
  speed = 1;
}

void Timeline::SetTime(double seconds) {
  isTimeSet = true;
  isHeld = false;
  if (seconds != Time()) playhead.JumpTo(seconds > 0 ? seconds : 0);
}

double Timeline::End() const {
  return std::max(0.0, givenEnd.value_or(Duration()));
}

bool Timeline::EndsByItself() const {
  const bool pauses = score && std::ranges::find(score->cues, Cue::Kind::Pause, &Cue::kind) != score->cues.end();
  return pauses || !(holds || (score && score->loops));
}

std::span<const Marker> Timeline::Markers() const {
  return score ? score->markers : std::span<const Marker>();
}

std::span<const Track> Timeline::Tracks() const {
  return score ? score->tracks : std::span<const Track>();
}

const TimelineClip* Timeline::FindClip(Key name) const {
  if (!score) return nullptr;
  const auto found = std::ranges::find_if(score->sections, [name](const auto& clip) { return Key(clip.name) == name; });
  return found != score->sections.end() ? &*found : nullptr;
}

std::optional<size_t> Timeline::FindTrack(Key name) const {
  for (size_t i = 0; i < Tracks().size(); ++i) {
    if (Key(Tracks()[i].name) == name) return i;
  }
  return {};
}

void Timeline::Mute(Key track, bool isMuted) {
  if (const auto index = FindTrack(track)) MuteAt(*index, isMuted);
}

void Timeline::MuteAt(size_t track, bool isMuted) {
  performer.Mute(track, isMuted);
}

bool Timeline::IsMutedAt(size_t track) const {
  // Without a score Tracks() is empty, so the range check also keeps a null score from being
  // dereferenced.
  return track < Tracks().size() && performer.IsMuted(*score, track);
}

void Timeline::Bind(Key track, Ref<Object> target) {
  if (const auto index = FindTrack(track)) BindAt(*index, std::move(target));
}

void Timeline::BindAt(size_t track, Ref<Object> target) {
  const Ref<Component> component = target.As<Component>();
  performer.Bind(track, component ? Ref(&component->Owner()) : target.As<SceneObject>());
}

void Timeline::OnEnabled() {
  Animated::OnEnabled();
  if (!score || !score->startsByItself) return;
  // Play returns at once if the state is still Playing from before the disabling, so the rewind
  // has to happen here.
  if (state == State::Playing) SetTime(initialTime);
  Play();
  Evaluate();
}

void Timeline::OnCheck(Problems& problems) const {
  if (!score) return problems.push_back("a Timeline needs a timeline block");
  Performer::Check(*score, Owner(), problems);
}

const Cue* Timeline::NextPause() const {
  const auto isAhead = [this](const Cue& cue) {
    // A pause at the present time counts as reached; otherwise Play after a pause would stop at
    // the same cue again.
    return cue.kind == Cue::Kind::Pause && !HasReached(Time(), cue.time) && !IsMutedAt(cue.track);
  };
  const auto next = std::ranges::find_if(score->cues, isAhead);
  return next != score->cues.end() ? &*next : nullptr;
}

void Timeline::Fire(const Cue& cue) {
  if (IsMutedAt(cue.track)) return;
  if (cue.kind == Cue::Kind::Signal) Signaled.Emit(cue.name);
  performer.Fire(cue, Owner());
}

void Timeline::Animate(float seconds) {
  if (state != State::Playing) return;
  if (!score) return holds ? void() : Halt();
  if (isHeld && Time() == End() && speed >= 0) return;
  // Handlers may call SetScore during the move; this reference keeps the clip alive until the end
  // of the method.
  const Ref<Clip> playing = score;
  const Cue* pause = NextPause();
  const double end = End();
  double step = playhead.FrameTime(seconds) * speed * playing->speed;
  const bool reachesPause = pause && pause->time <= end && HasReached(Time() + step, pause->time);
  // Shortened to land exactly on the pause: at 1.9 with a step of 0.2 and a pause at 2.0 it
  // becomes 0.1.
  if (reachesPause) step = pause->time - Time();
  const auto fire = [this](const Cue& cue) { Fire(cue); };
  if (!playhead.Move(*playing, step, end, [this] { Evaluate(); }, fire) || state != State::Playing) return;
  if (reachesPause) return Pause();
  // A given end before the duration wins over looping: a looping clip of 4 seconds with an end of
  // 3 halts or holds at 3.
  const bool wraps = playing->loops && end >= Duration();
  if (wraps || (speed < 0 ? Time() > 0 : Time() < End())) return;
  isHeld = holds;
  if (!holds) Halt();
}

}  // namespace engine
