/*
 * Describes the recorded throws and samples a recording at a given time. Get finds the samples on
 * either side of the time, blends position and rotation, and carries over hits that a long frame
 * jumped past. The samples must be sorted by time, as both searches are binary.
 */
#include "contracts/features/die_throws.h"

#include <algorithm>

#include "base/type.h"
#include "engine/core/fields.h"

namespace dice {

DESCRIBE(DiceSide) {
  type.FIELD(number).FIELD(normal);
}

DESCRIBE(DiceAnimationData) {
  type.FIELD(time).FIELD(position).FIELD(rotation).FIELD(collision);
}

DESCRIBE(DiceAnimation) {
  type.FIELD(duration).FIELD(normal).FIELD(data);
}

DESCRIBE(DiceRollAnimationSettings) {
  type.FIELD(sides).FIELD(animations);
}

DiceAnimationData DiceAnimation::Get(float time, float delta) const {
  const auto next = std::ranges::upper_bound(data, time, {}, &DiceAnimationData::time);
  // Past the end the last sample holds; a recording without samples makes at() throw.
  if (next == data.end()) return data.at(data.size() - 1);
  if (next == data.begin()) return *next;

  // The earliest sample of this frame was the last frame's next, and has been heard.
  const auto earliest = std::ranges::upper_bound(data, time - delta, {}, &DiceAnimationData::time);
  // With samples every 0.1 from 0, a time of 0.35 and a delta of 0.2, earliest is 0.2 and next is
  // 0.4, so only 0.3 is checked. The comparison keeps earliest + 1 from passing next when both are
  // the same sample.
  const bool hasSkippedAHit = earliest < next && std::any_of(
                                                     earliest + 1, next,
                                                     [time](const DiceAnimationData& passed) {
                                                       return passed.collision && passed.time < time;
                                                     });
  // Exists because next is not the first sample here.
  const DiceAnimationData& previous = *(next - 1);
  const float share = engine::InverseLerp(previous.time, next->time, time);
  return {.time = time,
          .position = engine::Lerp(previous.position, next->position, share),
          .rotation = engine::Lerp(previous.rotation, next->rotation, share),
          .collision = next->collision || hasSkippedAHit};
}

}  // namespace dice
