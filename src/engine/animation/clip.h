#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/easing.h"
#include "engine/core/key.h"
#include "engine/core/object.h"
#include "engine/templates/text.h"

namespace engine {

struct Marker {
  std::string name;
  double time = 0;
};

// A named stretch of a timeline.
struct TimelineClip {
  std::string name;
  double start = 0;
  double duration = 0;
};

struct Keyframe {
  float time = 0;
  Item value;
  Easing easing = Easing::InOutSine;  // of the way here from the key before
};

// The course of one field.
struct Channel {
  std::string address;
  std::vector<Keyframe> keys;
  bool isRelative = false;
  float takesOverAt = 0;  // until then an earlier channel of the same field rules
  size_t track = 0;
  Location where;
};

// Something that happens when the time passes.
struct Cue {
  enum class Kind { Event, Sound, Signal, Pause };

  Kind kind = Kind::Event;
  float time = 0;
  std::string node;
  std::string name;
  std::string argument;
  size_t track = 0;
  Location where;
};

struct Track {
  std::string name;
  bool isMuted = false;
  bool isBoundByCode = false;
};

// When an animator goes over to a clip.
struct Entrance {
  Key parameter;
  std::optional<float> value;  // none: anything but 0
};

// What a `clip` or `timeline` block, or a `.clip` file, says; shared by all who play it. See docs/animation.md.
class Clip : public Object {
 public:
  // Throws an invalid-data error that names the file and the line.
  static Ref<Clip> Read(const Line& block);
  // Who plays the sounds in clips; without one they go straight to `Sound::Post`.
  static void SetSoundPlayer(std::function<void(std::string_view event)> player);
  static void PlaySound(std::string_view event);

  float Length() const { return length; }

  Key key;
  float length = 0;
  bool loops = false;
  bool holds = false;
  bool startsByItself = false;
  bool resets = false;

  int layer = 0;
  float speed = 1;
  Key speedParameter;
  std::string next;
  std::vector<Entrance> entrances;
  std::vector<std::string> enteredFrom;

  std::vector<Channel> channels;
  std::vector<Cue> cues;  // in the order of time
  std::vector<Marker> markers;
  std::vector<TimelineClip> sections;
  std::vector<Track> tracks;
  Location where;
};

}  // namespace engine
