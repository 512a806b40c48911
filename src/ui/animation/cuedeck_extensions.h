#pragma once
// Playing a timeline in sections, which its markers cut it into. Markers are counted in the order of time.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/routine.h"
#include "engine/animation/timeline.h"

namespace ui {

struct TimelineRange {
  bool operator==(const TimelineRange&) const = default;

  double StartPosition = 0;
  double EndPosition = 0;
};

// The completion is called once, at the first pause or stop; a timeline that only holds has neither.
void Play(engine::Timeline& player, std::function<void()> completion);
// For `OnCheck` of whoever plays a timeline so, or needs markers in it.
void CheckCompletes(const engine::Timeline& player, engine::Problems& problems);
void CheckMarkerCount(const engine::Timeline& player, size_t least, engine::Problems& problems);

// These start the player too.
void SetMaxTime(engine::Timeline& player, double time);
void SetPlaybackSpeed(engine::Timeline& player, float speed);
void FastForwardToEndAndPause(engine::Timeline& player);
void RewindToStartAndPause(engine::Timeline& player);
void GotoMarkerAndPause(engine::Timeline& player, int markerIndex);

const engine::Marker* GetMarkerByName(const engine::Timeline& player, std::string_view name);
// An argument-out-of-range error for an index that it doesn't have.
engine::Marker GetMarker(const engine::Timeline& player, int index);
std::vector<engine::Marker> GetMarkersOrderedByTime(const engine::Timeline& player);
const engine::TimelineClip* GetClipByName(const engine::Timeline& player, std::string_view name);
// The section that begins at a marker; -1 is the one before the first.
TimelineRange GetTimelineRangeBetweenMarkers(const engine::Timeline& player, int startIndex);

// These play a section and hold at its end.
void SetTimelineRange(engine::Timeline& player, TimelineRange range);
void PlayFirstMarkersSequence(engine::Timeline& player);
void PlaySequenceInBetweenMarkers(engine::Timeline& player, int startIndex);
void PlayLastMarkersSequence(engine::Timeline& player);
// From the present time. Without a name, or with an unknown one, to the end.
void PlayToMarker(engine::Timeline& player, const std::optional<std::string>& markerName = {});

// Each also ends when the player is destroyed.
base::Routine PlayToMarkerAndWait(engine::Ref<engine::Timeline> player, std::optional<std::string> markerName = {});
base::Routine PlaySequenceInBetweenMarkersCoroutine(engine::Ref<engine::Timeline> player, int startIndex);
// Until three checks in a row have seen the same time.
base::Routine WaitUntilSettled(engine::Ref<engine::Timeline> player);

// Lets a clip move a number of the material of its node's image: `:ImageMaterialAnimation.Value 0 1`.
class ImageMaterialAnimation : public engine::Component {
 public:
  static void Describe(base::Describing<ImageMaterialAnimation>& type);

 private:
  void OnFieldsChanged() override;

  std::string MaterialPropertyName = "_Clip";
  float Value = 0;
};

}  // namespace ui
