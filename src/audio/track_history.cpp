/*
 * Picks random tracks while barring the newest ones of its history. The history holds what was
 * taken, and a count tells how many of its last entries are barred; the count grows with each pick
 * until a round of the candidates is through.
 */
#include "audio/track_history.h"

#include <algorithm>
#include <span>

namespace audio {
namespace {

PlayListTrack AnyOf(const TrackHistory::Tracks& tracks, base::IRandom& random) {
  return tracks.empty() ? PlayListTrack() : tracks[random.Next(static_cast<int32_t>(tracks.size()))];
}

bool Contains(std::span<const PlayListTrack> tracks, const PlayListTrack& track) {
  return std::ranges::find(tracks, track) != tracks.end();
}

}  // namespace

PlayListTrack TrackHistory::Take(const PlayListTrack& track) {
  allPlayedTracks.push_back(track);
  ++dontRepeatCount;
  return track;
}

PlayListTrack TrackHistory::TakeFirst(const Tracks& candidates, base::IRandom& random) {
  return Take(AnyOf(candidates, random));
}

PlayListTrack TrackHistory::TakeNext(const Tracks& candidates, base::IRandom& random) {
  if (dontRepeatCount < candidates.size()) return Take(ChooseAvoidingRecent(candidates, random));
  // The round is over, so only the newest track stays barred. With 3 candidates the count goes 1,
  // 2, 3 and then back to 1. The pick is added without Take, which would raise the count to 2.
  dontRepeatCount = 1;
  return allPlayedTracks.emplace_back(ChooseAvoidingRecent(candidates, random));
}

PlayListTrack TrackHistory::TakePrevious(const Tracks& candidates, base::IRandom& random) {
  if (allPlayedTracks.size() > 1) {
    allPlayedTracks.pop_back();
    // The count shrinks with the history but stays at least 1, so the track now playing remains
    // barred.
    dontRepeatCount = std::max<size_t>(2, dontRepeatCount) - 1;
    return Newest();
  }
  // Must be chosen before the history is cleared, or the track just heard could come again.
  const PlayListTrack other = ChooseAvoidingRecent(candidates, random);
  *this = {};
  return Take(other);
}

// Where every candidate is recent, a repeat is better than silence.
PlayListTrack TrackHistory::ChooseAvoidingRecent(const Tracks& candidates, base::IRandom& random) const {
  // The count is capped because a span can't give more than it has.
  const auto recent = std::span(allPlayedTracks).last(std::min(dontRepeatCount, allPlayedTracks.size()));
  Tracks fresh;
  for (const PlayListTrack& track : candidates) {
    // A track listed twice enters once, so it has no better chance than the others.
    if (!Contains(recent, track) && !Contains(fresh, track)) fresh.push_back(track);
  }
  return AnyOf(fresh.empty() ? candidates : fresh, random);
}

}  // namespace audio
