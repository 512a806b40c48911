#include "engine/sound/recording.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/platform/memory.h"

namespace engine {
namespace {

constexpr size_t samplesInPiece = size_t{1} << 18;

}  // namespace

Recording::Recording(Recipe recipe) : recipe(std::move(recipe)) {}

void Recording::Make() {
  static_assert(highestPeak < 1, "a louder sample would not fit");
  Samples synthesized = Synthesize(recipe);
  ReserveMuch(samples, synthesized.size());
  // Piece by piece, so that a tune doesn't take its memory twice.
  while (samples.size() < synthesized.size()) {
    const auto rest = std::span(synthesized).subspan(samples.size());
    const auto piece = rest.first(std::min(rest.size(), samplesInPiece));
    samples.insert(samples.end(), piece.begin(), piece.end());
    GiveBackPages(synthesized.data(), samples.size() * sizeof(StereoSample));
  }
  isReady = true;
}

std::shared_ptr<const Recording> Recording::Excerpt(size_t first, size_t count) const {
  auto part =
      std::make_shared<Recording>(Recipe{.name = recipe.name, .bus = recipe.bus, .loopSeconds = recipe.loopSeconds});
  for (size_t i = 0; i < count; ++i) part->samples.push_back(samples[(first + i) % samples.size()]);
  part->isReady = true;
  return part;
}

}  // namespace engine
