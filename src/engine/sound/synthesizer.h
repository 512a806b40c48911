#pragma once

#include <cstddef>
#include <vector>

#include "engine/sound/recipe.h"

namespace engine {

inline constexpr int sampleRate = 44100;

struct StereoSample {
  float left = 0;
  float right = 0;
};
using Samples = std::vector<StereoSample>;

// Every recipe comes out this loud, plus its own level, unless its peak would pass the limit.
inline constexpr float commonLoudness = -19;
inline constexpr float highestPeak = 0.85f;

// The same recipe always gives the same samples. A loop joins itself without a seam.
Samples Synthesize(const Recipe& recipe);

// Decibels below full scale of the loudest tenth of a second; deep bass counts less, as it does for the ear.
float Loudness(const Samples& samples);
float Peak(const Samples& samples);

}  // namespace engine
