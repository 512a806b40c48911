#include "engine/sound/recording.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/platform/memory.h"

namespace engine {
namespace {

constexpr size_t samplesInPiece = size_t{2} << 20;

}  // namespace

Recording::Recording(Recipe recipe) : recipe(std::move(recipe)) {}

void Recording::Make() {
  static_assert(highestPeak < 1, "a louder sample would not fit");
  Samples synthesized = Synthesize(recipe);
  ReserveMuch(samples, synthesized.size());
  // Piece by piece, so that a tune doesn't take its memory twice.
  for (std::span rest(synthesized); !rest.empty();) {
    const std::span piece = rest.first(std::min(rest.size(), samplesInPiece));
    samples.insert(samples.end(), piece.begin(), piece.end());
    GiveBackPages(piece.data(), piece.size_bytes());
    rest = rest.subspan(piece.size());
  }
  isReady = true;
}

}  // namespace engine
