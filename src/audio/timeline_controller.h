#pragma once

#include <string_view>

#include "engine/animation/timeline.h"

namespace audio {

// Lets a clip event or a control play a cue by name. A timeline's own `sound` lines need no listener.
class AudioEventListener : public engine::Component {
 public:
  void TriggerEvent(std::string_view value);
};

// The base of the home screen's popups, which timelines move.
class TimelineController : public engine::Component {
 public:
  // Leaves the end pose, and the next play begins at 0.
  static void StopAtEnd(engine::Timeline& director);
  static void PlayDirectorFromStart(engine::Timeline& director);
  static void MuteTrackByIndex(engine::Timeline& director, int index, bool mute);
};

}  // namespace audio
