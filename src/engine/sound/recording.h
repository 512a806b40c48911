#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/synthesizer.h"

namespace engine {

// The samples of a recipe, kept in 16 bits: the music is minutes long.
class Recording {
 public:
  explicit Recording(Recipe recipe);

  // May run on another thread. Nobody reads a sample until the recording is ready.
  void Make();
  // So many samples of a loop from one of them on, as a recording of their own.
  std::shared_ptr<const Recording> Excerpt(size_t first, size_t count) const;
  bool IsReady() const { return isReady; }
  bool Loops() const { return recipe.loopSeconds > 0; }
  const std::string& Bus() const { return recipe.bus; }

  size_t Length() const { return samples.size(); }
  StereoSample At(size_t index) const {
    const StoredSample& sample = samples[index];
    return {sample.left / fullScale, sample.right / fullScale};
  }

 private:
  struct StoredSample {
    StoredSample(StereoSample sample) : left(Rounded(sample.left)), right(Rounded(sample.right)) {}

    int16_t left;
    int16_t right;
  };
  static constexpr float fullScale = INT16_MAX;
  static int16_t Rounded(float value) { return static_cast<int16_t>(value * fullScale + (value < 0 ? -0.5f : 0.5f)); }

  Recipe recipe;
  std::vector<StoredSample> samples;
  std::atomic<bool> isReady = false;
};

}  // namespace engine
