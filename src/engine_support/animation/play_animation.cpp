/*
 * Starts a clip on a player at normal speed, ends once the player has stopped, and stops the
 * player if ended sooner.
 */
#include "engine_support/animation/play_animation.h"

namespace engine_support {

void PlayAnimation::OnStart() {
  if (!clip || clip->Length() == 0) return Stop();
  animation->SetCurrent(clip);
  animation->SetSpeed(1);
  animation->Play();
}

void PlayAnimation::Update() {
  if (!animation->IsPlaying()) Stop();
}

void PlayAnimation::OnStop() {
  if (animation->IsPlaying()) animation->Stop();
}

}  // namespace engine_support
