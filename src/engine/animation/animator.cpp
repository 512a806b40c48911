/*
 * Moves each layer through its clips. Triggers and changed parameters queue up in `changes`; at
 * the start of an advance they are matched against the clips' entrances, and then the layers move
 * on, pose the node and fire cues. Play, a match and the end of a clip all lead to Enter, which
 * swaps the clip and emits the signals. Handlers and cues may call back into the animator, so
 * queues are emptied and clips held before they run.
 */
#include "engine/animation/animator.h"

#include <algorithm>

#include "engine/animation/clip_list.h"
#include "engine/core/registry.h"
#include "engine/platform/console.h"

namespace engine {

COMPONENT(Animator).Method<&Animator::PlayNamed>("Play").Method<&Animator::TriggerNamed>("Trigger");

void Animator::Add(Ref<Clip> clip) {
  AddClip(clips, clip);
}

Ref<Clip> Animator::Find(Key state) const {
  return FindClip(clips, state);
}

void Animator::Play(Key state, int layer, float normalizedTime) {
  if (!Exists()) return;
  const Ref<Clip> clip = Find(state);
  if (!clip) return Console::Write(Console::Warning, "The animator has no such state", this);
  // A negative start time counts as 0 and one above 1 as 1.
  Enter(clip, layer > 0 ? layer : clip->layer, normalizedTime >= 0 ? Clamp01(normalizedTime) : 0);
}

// Posing comes before the signals, so handlers see the new state already shown. Entering the
// current clip again starts it over and emits both signals.
void Animator::Enter(const Ref<Clip>& clip, int layerIndex, float normalizedTime) {
  Layer& layer = layers[layerIndex];
  if (layer.speedParameter.IsEmpty()) layer.speedParameter = "Layer" + std::to_string(layerIndex) + "SpeedMultiplier";
  const Ref<Clip> before = std::exchange(layer.clip, clip);
  // A clip that has ended was already restored by AdvanceLayer; this is for one cut short.
  if (before && before->resets && !layer.hasEnded) performer.Restore(*before, Owner());
  layer.hasEnded = false;
  layer.playhead.JumpTo(normalizedTime * clip->length);
  layer.playhead.RestOneFrame();
  performer.Pose(*clip, Owner(), layer.playhead.Time());
  if (before) Left.Emit(before->key, layerIndex);
  Entered.Emit(clip->key, layerIndex);
}

void Animator::Advance(float seconds) {
  if (!Exists()) return;
  TakeChanges();
  for (auto& [index, layer] : layers) AdvanceLayer(index, seconds);
}

void Animator::Animate(float seconds) {
  TakeChanges();
  // A cue may play a clip on a layer not used before. Adding to a map leaves the running iteration
  // valid.
  for (auto& [index, layer] : layers) AdvanceLayer(index, layer.playhead.FrameTime(seconds));
}

void Animator::AdvanceLayer(int layerIndex, float seconds) {
  Layer& layer = layers[layerIndex];
  // Holds the clip, since a cue fired below may put another one on the layer.
  const Ref<Clip> clip = layer.clip;
  if (!clip || !Exists()) return;
  const float pace = PaceOf(layer);
  // An ended clip rests until its pace changes so that it is no longer at the end, for instance
  // when the speed is reversed.
  if (layer.hasEnded && (pace == 0 || layer.playhead.IsAtEnd(*clip, pace))) return;
  const auto pose = [&] { performer.Pose(*clip, Owner(), layer.playhead.Time()); };
  const auto fire = [&](const Cue& cue) { performer.Fire(cue, Owner()); };
  if (!layer.playhead.Move(*clip, seconds * pace, clip->length, pose, fire)) return;
  layer.hasEnded = layer.playhead.IsAtEnd(*clip, pace);
  if (!layer.hasEnded) return;
  if (clip->resets) performer.Restore(*clip, Owner());
  // A clip with a negative speed is entered at its end, from where it plays backwards.
  if (const Ref<Clip> next = Find(clip->next)) Enter(next, layerIndex, next->speed < 0 ? 1 : 0);
}

// The three factors multiply: an animator speed of 2, a clip speed of 0.5 and a parameter of 3
// give 3. The clip's own parameter goes before the layer's, and one never set counts as 1, not as
// 0.
float Animator::PaceOf(const Layer& layer) const {
  const auto multiplier =
      parameters.find(layer.clip->speedParameter.IsEmpty() ? layer.speedParameter : layer.clip->speedParameter);
  return speed * layer.clip->speed * (multiplier != parameters.end() ? multiplier->second : 1);
}

// A repeated value queues nothing, while a new one replaces the change still waiting for that
// parameter. A 0 also clears a waiting trigger, even where the stored value was 0 already.
void Animator::Set(Key parameter, float value) {
  const bool isChange = std::exchange(parameters[parameter], value) != value;
  if (isChange || value == 0) ResetTrigger(parameter);
  if (isChange) changes.push_back({parameter, value});
}

float Animator::Parameter(Key parameter) const {
  const auto found = parameters.find(parameter);
  return found != parameters.end() ? found->second : 0;
}

void Animator::Trigger(Key trigger) {
  // Keeps at most one waiting change for the trigger, however often it is pulled. The stored
  // parameters are left alone.
  ResetTrigger(trigger);
  changes.push_back({trigger, 1});
}

void Animator::ResetTrigger(Key trigger) {
  std::erase_if(changes, [trigger](const Change& change) { return change.parameter == trigger; });
}

void Animator::TakeChanges() {
  // Works on a copy, as entering a clip may queue more changes; those wait for the next call. A
  // change that no clip takes goes back in the queue unless a newer one for its parameter has come
  // in.
  for (const Change& change : std::exchange(changes, {})) {
    const auto isNewer = [&](const Change& other) { return other.parameter == change.parameter; };
    if (!Take(change) && std::ranges::none_of(changes, isNewer)) changes.push_back(change);
  }
}

// On each layer the first clip that fits is entered.
bool Animator::Take(const Change& change) {
  // The clips are chosen before the first is entered, because entering changes the states that
  // Admits looks at. One change can enter a clip on several layers.
  std::map<int, Ref<Clip>> entered;
  for (const Ref<Clip>& clip : clips) {
    if (Admits(*clip, change)) entered.try_emplace(clip->layer, clip);
  }
  for (const auto& [layer, clip] : entered) Enter(clip, layer, clip->speed < 0 ? 1 : 0);
  return !entered.empty();
}

// An entrance with a value needs exactly that value; without one, anything but 0 will do. The
// states in `enteredFrom` are compared with the one on the clip's own layer.
bool Animator::Admits(const Clip& clip, const Change& change) const {
  const auto fits = [&](const Entrance& entrance) {
    const bool hasValue = entrance.value ? *entrance.value == change.value : change.value != 0;
    return entrance.parameter == change.parameter && hasValue;
  };
  const auto isCurrent = [&](const std::string& state) { return State(clip.layer) == Key(state); };
  return std::ranges::any_of(clip.entrances, fits) &&
         (clip.enteredFrom.empty() || std::ranges::any_of(clip.enteredFrom, isCurrent));
}

Ref<Clip> Animator::CurrentClip(int layer) const {
  const auto found = layers.find(layer);
  return found != layers.end() && Exists() ? found->second.clip : nullptr;
}

Key Animator::State(int layer) const {
  const Ref<Clip> clip = CurrentClip(layer);
  return clip ? clip->key : Key();
}

float Animator::ClipLength(int layer) const {
  const Ref<Clip> clip = CurrentClip(layer);
  return clip ? clip->length : 0;
}

float Animator::NormalizedTime(int layer) const {
  const float length = ClipLength(layer);
  if (length == 0 || !IsEffective()) return 1;
  const Playhead& playhead = layers.at(layer).playhead;
  // After two full rounds, 0.5 seconds into a clip of 2 seconds gives 2.25.
  return static_cast<float>(playhead.Rounds() + playhead.Time() / length);
}

void Animator::OnEnabled() {
  Animated::OnEnabled();
  // Goes through a copy, since handlers called by Enter may add clips. A layer that kept its state
  // through a mere component switch is not started over.
  for (const Ref<Clip>& clip : std::vector(clips)) {
    if (clip->startsByItself && !CurrentClip(clip->layer)) Enter(clip, clip->layer, 0);
  }
}

// Only switching the object off forgets; a component that is switched off merely freezes.
void Animator::OnDisabled() {
  if (Owner().IsActiveInTree()) return;
  changes.clear();
  for (auto& [index, layer] : layers) {
    layer.playhead.Interrupt();
    const Ref<Clip> clip = std::exchange(layer.clip, nullptr);
    if (clip && clip->resets && !layer.hasEnded) performer.Restore(*clip, Owner());
  }
}

void Animator::OnCheck(Problems& problems) const {
  CheckClips(clips, Owner(), problems);
}

}  // namespace engine
