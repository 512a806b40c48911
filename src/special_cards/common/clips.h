#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routines.h"

namespace special_cards {

// Plays the clip, and answers the wait for its length: co_yield PlayClip(*animator, "Melt");
inline engine::Wait PlayClip(engine::Animator& animator, engine::Key clip) {
  animator.Play(clip);
  return engine::Wait::Seconds(animator.Find(clip)->length);
}

// Lets it run on if it is the state of layer 0 already.
inline void KeepPlaying(engine::Animator& animator, engine::Key clip) {
  if (animator.State() != clip) animator.Play(clip);
}

}  // namespace special_cards
