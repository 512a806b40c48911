#pragma once

#include <atomic>
#include <cstdint>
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
    int16_t left = 0;
    int16_t right = 0;
  };
  static constexpr float fullScale = INT16_MAX;

  Recipe recipe;
  std::vector<StoredSample> samples;
  std::atomic<bool> isReady = false;
};

}  // namespace engine
