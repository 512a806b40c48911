#pragma once

#include <vector>

#include "base/random.h"
#include "contracts/audio/audio_service.h"

namespace audio {

// Chooses music so that every track is heard once before any comes again, and never twice in a row.
class TrackHistory {
 public:
  using Tracks = std::vector<PlayListTrack>;

  bool IsEmpty() const { return allPlayedTracks.empty(); }
  // Empty while nothing was chosen.
  PlayListTrack Newest() const { return IsEmpty() ? PlayListTrack() : allPlayedTracks.back(); }

  PlayListTrack Take(const PlayListTrack& track);
  PlayListTrack TakeFirst(const Tracks& candidates, base::IRandom& random);
  PlayListTrack TakeNext(const Tracks& candidates, base::IRandom& random);
  // With nothing to go back to, the history begins anew with another of the candidates.
  PlayListTrack TakePrevious(const Tracks& candidates, base::IRandom& random);

 private:
  PlayListTrack ChooseAvoidingRecent(const Tracks& candidates, base::IRandom& random) const;

  Tracks allPlayedTracks;
  size_t dontRepeatCount = 0;
};

}  // namespace audio
