/*
 * Animates a found pack in two stages, each starting a move and a scale together and then waiting
 * for them by time. The start, middle and end points are fixed before the first wait, so later
 * changes to the card or camera don't alter the path.
 */
#include "kit/found_pack.h"

#include "board/cards/card_controller.h"
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/tween.h"
#include "engine/drawing/camera.h"

namespace kit {
namespace {

using engine::Easing;
using engine::Tweens;
using engine::Vec3;

constexpr float growingSeconds = 0.5f;
constexpr float restingSeconds = 0.6f;
constexpr float flyingSeconds = 0.5f;
constexpr Vec3 lift{0, 1, 0};
constexpr Vec3 centredScale{1.5f, 1, 1.5f};
constexpr Vec3 endScale{0.4f, 1, 0.4f};

Vec3 MiddleOfTheScreenAt(const engine::Camera& camera, float height) {
  const engine::Ray sight = camera.Through(camera.PixelSize() / 2.0f);
  // Solves origin.y + t * direction.y = height for t. From y 10 with direction.y -1, height 2
  // gives t = 8. The line of sight must not be level, or this divides by zero.
  return sight.At((height - sight.origin.y) / sight.direction.y);
}

}  // namespace

base::Routine ShowFoundPack(board::MatController& mat, FoundPack found) {
  const auto card = mat.TryGetCardController(found.card);
  const Vec3 end = mat.ToBoardSpace(found.counter) + lift;
  const Vec3 middle = MiddleOfTheScreenAt(mat.MatCamera(), end.y) + Vec3(found.sideways, 0, 0);
  engine::Transform& place = found.pack->Place();
  // Without a controller for the card the pack starts in the middle and only grows there.
  place.SetPosition(card ? card->Place().Position() + lift : middle);

  audio::AudioEvents::DaradevezPackAppears.Trigger();
  Tweens::Move(place, middle, growingSeconds).Ease(Easing::Linear);
  Tweens::Scale(place, centredScale, growingSeconds).Ease(Easing::Linear);
  // The tweens aren't awaited: 0.5 s of growing and 0.6 s of rest make 1.1 s.
  co_yield engine::Wait::Seconds(growingSeconds + restingSeconds);

  audio::AudioEvents::DaradevezPackFliesToTheCounter.Trigger();
  Tweens::Move(place, end, flyingSeconds).Ease(Easing::InCubic);
  Tweens::Scale(place, endScale, flyingSeconds).Ease(Easing::InCubic);
  co_yield engine::Wait::Seconds(flyingSeconds);
  found.pack->Destroy();
}

}  // namespace kit
