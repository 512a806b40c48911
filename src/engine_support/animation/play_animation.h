#pragma once

#include "engine/animation/clip_player.h"
#include "engine_support/coroutines/coroutine.h"

namespace engine_support {

// Plays a clip at its own length and lasts until the player has stopped: `co_yield PlayAnimation(player, "Show");`
class PlayAnimation final : public Coroutine {
 public:
  PlayAnimation(engine::Ref<engine::ClipPlayer> animation, engine::Ref<engine::Clip> clip)
      : animation(std::move(animation)), clip(std::move(clip)) {}
  // No name means the player's current clip.
  explicit PlayAnimation(const engine::Ref<engine::ClipPlayer>& animation, engine::Key clipName = {})
      : PlayAnimation(animation, clipName.IsEmpty() ? animation->Current() : animation->Find(clipName)) {}

 private:
  void OnStart() override;
  void Update() override;
  void OnStop() override;

  engine::Ref<engine::ClipPlayer> animation;
  engine::Ref<engine::Clip> clip;
};

}  // namespace engine_support
