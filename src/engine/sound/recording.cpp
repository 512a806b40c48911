#include "engine/sound/recording.h"

#include <cmath>
#include <utility>

namespace engine {

Recording::Recording(Recipe recipe) : recipe(std::move(recipe)) {}

void Recording::Make() {
  static_assert(highestPeak < 1, "a louder sample would not fit");
  const auto stored = [](float value) { return static_cast<int16_t>(std::lround(value * fullScale)); };
  const Samples synthesized = Synthesize(recipe);
  samples.reserve(synthesized.size());
  for (const StereoSample& sample : synthesized) {
    samples.push_back({stored(sample.left), stored(sample.right)});
  }
  isReady = true;
}

}  // namespace engine
