/*
 * Lays dashes along a spline and moves a pin over them to show how far the passports reach.
 * Passports become a share of the path, the share becomes a dash index, and the pin hops from the
 * index stored in the service to that one. The dashes are created once, in OnCreated, and both
 * painting and pin placement rely on them.
 */
#include "features/globe_trotting/journey_path.h"

#include <algorithm>
#include <cmath>

#include "base/numbers.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/spline.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "ui/animation/animation_extensions.h"

namespace globe_trotting {
namespace {

using engine::UiTransform;
using engine::Vec2;

// Shares of the path: the way to a chest, and what the chest covers.
struct Leg {
  float segment;
  float box;
};
constexpr Leg legs[] = {{0.15f, 0.10f}, {0.21f, 0.12f}, {0.33f, 0.10f}};

constexpr float secondsPerHop = 0.1f;
const engine::Color reachedColor(219 / 255.0f, 75 / 255.0f, 202 / 255.0f, 1);
const engine::Color unreachedColor(1, 1, 1, 1);

// Walks the legs, using up passports as it goes. With stretches 5, 10 and 15, 8 passports pass the
// first chest (0.15 + 0.10), and the 3 left over add 0.21 * 3 / 10, which gives 0.313. Exactly 5
// passports already land behind the chest, at 0.25.
float ShareOfThePath(int32_t passports, const std::vector<int32_t>& stretches) {
  float share = 0;
  for (size_t leg = 0; leg < std::min(stretches.size(), std::size(legs)); ++leg) {
    if (passports < stretches[leg]) {
      return share + legs[leg].segment * static_cast<float>(passports) / static_cast<float>(stretches[leg]);
    }
    passports -= stretches[leg];
    share += legs[leg].segment + legs[leg].box;
  }
  return share;
}

}  // namespace

int32_t DashIndexFor(int32_t passports, const std::vector<int32_t>& stretches, int32_t dashCount) {
  const float dash = ShareOfThePath(passports, stretches) * static_cast<float>(dashCount);
  // The shares add up to 1.01, so a finished path would point past the last dash without the
  // clamp. A share of 0.313 over 40 dashes is 12.52, hence dash 13.
  return std::clamp(static_cast<int32_t>(base::RoundToEven(dash)), 0, dashCount - 1);
}

DESCRIBE(JourneyPath) {
  type.FIELD(numLines).FIELD(spline).FIELD(dashTemplet).FIELD(pin).FIELD(pinAnimator);
}
COMPONENT(JourneyPath);

void JourneyPath::OnCreated() {
  // Dashes stand at both ends, so 40 lines make 39 segments. At least one segment is kept, which
  // avoids a division by zero below.
  const int32_t segments = std::max(numLines - 1, 1);
  for (int32_t index = 0; index <= segments; ++index) {
    const float share = static_cast<float>(index) / static_cast<float>(segments);
    const Vec2 tangent = spline->TangentAt(share);
    dashes.push_back(engine::Instantiate(dashTemplet, &spline->Owner()));
    UiTransform& place = UiTransform::Of(*dashes.back());
    place.SetAnchoredPosition(spline->PositionAt(share));
    place.SetAngle(glm::degrees(std::atan2(tangent.y, tangent.x)));
  }
}

Vec2 JourneyPath::PlaceOf(int32_t dash) const {
  return UiTransform::Of(*dashes[dash]).AnchoredPosition();
}

void JourneyPath::PaintUpTo(int32_t lastDash) {
  for (int32_t dash = 0; dash < std::ssize(dashes); ++dash) {
    dashes[dash]->SetTint(dash <= lastDash ? reachedColor : unreachedColor);
  }
}

base::Task<> JourneyPath::TryAnimatePin() {
  GlobeTrottingService& globe = Services::GlobeTrottingService();
  const base::CancelToken life = Life();
  const int32_t to = DashIndexFor(globe.JourneyPassports(), globe.GetMilestones(), static_cast<int32_t>(dashes.size()));
  // The stored index may lie beyond the target, as after a loss. It is then pulled back and saved,
  // and the pin is placed there without a flight.
  const int32_t from = std::clamp(globe.PlayerIndexOnPath(), 0, to);
  if (from != globe.PlayerIndexOnPath()) globe.SetPlayerIndexOnPath(from);
  UiTransform& place = UiTransform::Of(*pin);
  place.SetAnchoredPosition(PlaceOf(from));
  PaintUpTo(from);
  if (from == to) co_return;

  audio::AudioEvents::PlayGlobeTrottingLiftoff.Trigger();
  pinAnimator->Trigger("takeoff");
  for (int32_t dash = from; dash <= to; ++dash) {
    PaintUpTo(dash);
    co_await engine::Tweens::MoveAnchored(place, PlaceOf(dash), secondsPerHop).Ease(engine::Easing::Linear).Done(life);
    life.ThrowIfCancelled();
  }
  // Saved only on arrival: a flight that is cancelled keeps the old index and starts again from
  // there next time.
  globe.SetPlayerIndexOnPath(to);
  audio::AudioEvents::PlayGlobeTrottingTravelEnd.Trigger();
  co_await ui::PlayTrigger(*pinAnimator, "landing", 0, life);
}

}  // namespace globe_trotting
