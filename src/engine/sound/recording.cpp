#include "engine/sound/recording.h"

#include <utility>

#include "engine/platform/memory.h"

namespace engine {

Recording::Recording(Recipe recipe) : recipe(std::move(recipe)) {}

void Recording::Make() {
  static_assert(highestPeak < 1, "a louder sample would not fit");
  const Samples synthesized = Synthesize(recipe);
  ReserveMuch(samples, synthesized.size());
  samples.assign(synthesized.begin(), synthesized.end());
  isReady = true;
}

}  // namespace engine
