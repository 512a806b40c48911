#include "engine/animation/clip_player.h"

#include "engine/animation/clip_list.h"
#include "engine/core/registry.h"
#include "engine/platform/console.h"

namespace engine {

COMPONENT(ClipPlayer).Method<&ClipPlayer::PlayNamed>("Play").Method<&ClipPlayer::Stop>("Stop");

void ClipPlayer::Add(Ref<Clip> clip) {
  AddClip(clips, clip);
  if (!current || current->key == clip->key || clip->startsByItself) current = clip;
}

Ref<Clip> ClipPlayer::Find(Key name) const {
  return FindClip(clips, name);
}

void ClipPlayer::SetCurrent(Ref<Clip> clip) {
  Stop();
  if (clip) AddClip(clips, clip);
  current = std::move(clip);
}

void ClipPlayer::Play(Key name) {
  if (!Exists()) return;
  const Ref<Clip> clip = name.IsEmpty() ? current : Find(name);
  if (!clip) return Console::Write(Console::Warning, "The clip player has no such clip", this);
  Stop();
  current = clip;
  isPlaying = true;
  playhead.RestOneFrame();
  Show(speed * clip->speed < 0 ? clip->length : 0);
}

void ClipPlayer::Stop() {
  playhead.Interrupt();
  if (std::exchange(isPlaying, false) && current->resets && Exists()) performer.Restore(*current, Owner());
}

void ClipPlayer::Show(float seconds) {
  if (!current || !Exists()) return;
  playhead.JumpTo(seconds);
  performer.Pose(*current, Owner(), seconds);
}

void ClipPlayer::OnEnabled() {
  Animated::OnEnabled();
  for (const Ref<Clip>& clip : std::vector(clips)) {
    if (clip->startsByItself && !isPlaying) Play(clip->key);
  }
}

void ClipPlayer::OnCheck(Problems& problems) const {
  CheckClips(clips, Owner(), problems);
}

void ClipPlayer::Animate(float seconds) {
  if (!isPlaying) return;
  const Ref<Clip> clip = current;
  const float pace = speed * clip->speed;
  const auto pose = [&] { performer.Pose(*clip, Owner(), playhead.Time()); };
  const auto fire = [&](const Cue& cue) { performer.Fire(cue, Owner()); };
  if (!playhead.Move(*clip, playhead.FrameTime(seconds) * pace, clip->length, pose, fire)) return;
  if (!playhead.IsAtEnd(*clip, pace)) return;
  Stop();
  if (!clip->next.empty()) Play(clip->next);
}

}  // namespace engine
