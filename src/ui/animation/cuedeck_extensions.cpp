/*
 * Plays sections of a timeline by setting its end to one marker and its time to another. The
 * functions that take a marker index look it up in a copy sorted by time, turn it into a range and
 * pass that to SetTimelineRange; those that take a name search the player's own list. The routines
 * start a section and then check the player's time frame by frame. A component at the end passes
 * an animated value on to an image's material.
 */
#include "ui/animation/cuedeck_extensions.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"
#include "base/numbers.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "framework/logging.h"

namespace ui {
namespace {

using namespace engine;

bool IsAt(const Timeline& player, double time) {
  return base::NearlyEqual(static_cast<float>(player.Time()), static_cast<float>(time));
}

// With the end and the time at the same point, no stretch is left to play.
void GotoAndPause(Timeline& player, double time) {
  SetMaxTime(player, time);
  player.SetTime(time);
}

// A missing name means the end by design and is silent; an unknown name gives the same time but
// logs an error.
double TimeOfMarker(const Timeline& player, const std::optional<std::string>& markerName) {
  if (!markerName) return player.Duration();
  if (const Marker* marker = GetMarkerByName(player, *markerName)) return marker->time;
  framework::ConsoleLog::Error("Failed to find marker with name: " + *markerName);
  return player.Duration();
}

}  // namespace

void Play(Timeline& player, std::function<void()> completion) {
  // Shared by both handlers, so that whichever comes first removes the other as well.
  const auto subscriptions = std::make_shared<std::vector<base::Subscription>>();
  const auto finish = [subscriptions, completion = std::move(completion)] {
    // Copied first, because clearing the subscriptions may destroy this handler along with what it
    // captured. Clearing before the call keeps a pause or stop made by the completion from calling
    // it again.
    const std::function<void()> action = completion;
    subscriptions->clear();
    if (action) action();
  };
  // Subscribed before playing, so that a pause or stop during the start isn't missed.
  subscriptions->push_back(player.Paused.Subscribe(finish));
  subscriptions->push_back(player.Stopped.Subscribe(finish));
  player.Play();
}

void CheckCompletes(const Timeline& player, Problems& problems) {
  if (!player.EndsByItself()) problems.push_back(fmt::format("the timeline of {} must stop or pause", player.Name()));
}

void CheckMarkerCount(const Timeline& player, size_t least, Problems& problems) {
  if (player.Markers().size() >= least) return;
  problems.push_back(fmt::format("the timeline of {} needs {} markers", player.Name(), least));
}

void SetMaxTime(Timeline& player, double time) {
  player.Play();
  player.Evaluate();
  player.SetEnd(time);
}

void SetPlaybackSpeed(Timeline& player, float speed) {
  player.Play();
  player.Evaluate();
  player.SetSpeed(speed);
}

void FastForwardToEndAndPause(Timeline& player) {
  GotoAndPause(player, player.Duration());
}

void RewindToStartAndPause(Timeline& player) {
  GotoAndPause(player, 0);
}

void GotoMarkerAndPause(Timeline& player, int markerIndex) {
  GotoAndPause(player, GetMarker(player, markerIndex).time);
}

// The first match in the player's own order, or null. The pointer leads into the player's list and
// is good only as long as that list is.
const Marker* GetMarkerByName(const Timeline& player, std::string_view name) {
  const std::span<const Marker> markers = player.Markers();
  const auto found = std::ranges::find(markers, name, &Marker::name);
  return found != markers.end() ? &*found : nullptr;
}

Marker GetMarker(const Timeline& player, int index) {
  // The cast turns a negative index into a huge one, so a single comparison refuses both ends.
  if (static_cast<size_t>(index) >= player.Markers().size()) throw base::ArgumentOutOfRangeError("index");
  return GetMarkersOrderedByTime(player)[index];
}

std::vector<Marker> GetMarkersOrderedByTime(const Timeline& player) {
  std::vector<Marker> markers(player.Markers().begin(), player.Markers().end());
  // Stable, so markers at the same time keep their listed order and their indices don't vary.
  std::ranges::stable_sort(markers, {}, &Marker::time);
  return markers;
}

const TimelineClip* GetClipByName(const Timeline& player, std::string_view name) {
  return player.FindClip(name);
}

// With markers at 1 and 2.5 and a duration of 4, index -1 gives 0 to 1, index 0 gives 1 to 2.5 and
// index 1 gives 2.5 to 4. Without markers, -1 gives the whole timeline.
TimelineRange GetTimelineRangeBetweenMarkers(const Timeline& player, int startIndex) {
  const bool isLast = startIndex + 1 >= std::ssize(player.Markers());
  return {startIndex < 0 ? 0 : GetMarker(player, startIndex).time,
          isLast ? player.Duration() : GetMarker(player, startIndex + 1).time};
}

void SetTimelineRange(Timeline& player, TimelineRange range) {
  player.SetHold(true);
  SetMaxTime(player, range.EndPosition);
  player.SetTime(range.StartPosition);
}

void PlayFirstMarkersSequence(Timeline& player) {
  PlaySequenceInBetweenMarkers(player, -1);
}

void PlaySequenceInBetweenMarkers(Timeline& player, int startIndex) {
  SetTimelineRange(player, GetTimelineRangeBetweenMarkers(player, startIndex));
}

void PlayLastMarkersSequence(Timeline& player) {
  // Without markers this is -1, which plays everything.
  PlaySequenceInBetweenMarkers(player, static_cast<int>(player.Markers().size()) - 1);
}

void PlayToMarker(Timeline& player, const std::optional<std::string>& markerName) {
  player.SetHold(true);
  SetMaxTime(player, TimeOfMarker(player, markerName));
}

base::Routine PlayToMarkerAndWait(Ref<Timeline> player, std::optional<std::string> markerName) {
  PlayToMarker(*player, markerName);
  // Read once after the target is set. A time already past it ends the wait too.
  const double end = player->End();
  while (player && player->Time() < end) co_yield base::nextFrame;
}

// Waits for the time to be at the section's end, which works because the player holds there.
base::Routine PlaySequenceInBetweenMarkersCoroutine(Ref<Timeline> player, int startIndex) {
  const TimelineRange range = GetTimelineRangeBetweenMarkers(*player, startIndex);
  SetTimelineRange(*player, range);
  while (player && !IsAt(*player, range.EndPosition)) co_yield base::nextFrame;
}

base::Routine WaitUntilSettled(Ref<Timeline> player) {
  double remembered = player->Time();
  for (int matches = 0; matches < 2;) {
    co_yield base::nextFrame;
    // Any movement, or one about to begin, starts the count again from the time seen now.
    matches = IsAt(*player, remembered) && !player->IsAboutToMove() ? matches + 1 : 0;
    if (matches == 0) remembered = player->Time();
  }
}

DESCRIBE(ImageMaterialAnimation) {
  type.FIELD(MaterialPropertyName).FIELD(Value);
}
COMPONENT(ImageMaterialAnimation);

void ImageMaterialAnimation::OnFieldsChanged() {
  // Without an image on the node the value is simply not applied.
  if (const Ref<Image> image = Get<Image>()) image->OwnMaterial().Set(MaterialPropertyName, Value);
}

}  // namespace ui
