#pragma once

#include <string>
#include <string_view>

#include "base/describe_fwd.h"
#include "framework/cues.h"

namespace engine {
class SceneObject;
}

namespace audio {

// The name of a sound event. Without an audio service, triggering it only warns.
struct AudioEventId : framework::AudioEventId {
  using framework::AudioEventId::AudioEventId;

  void Trigger() const;
  void Trigger(const engine::SceneObject& on) const;
  operator const std::string&() const { return Id; }
};

// The same as a constant.
struct AudioCue {
  void Trigger() const { AudioEventId(Id).Trigger(); }
  void Trigger(const engine::SceneObject& on) const { AudioEventId(Id).Trigger(on); }
  operator AudioEventId() const { return Id; }

  const char* Id;
};

// A sound as a described field, written as the event's name: `sound=PLAY_TOOLTIP_IN`. It may be empty.
class SoundEventReference {
 public:
  static void Describe(base::Describing<SoundEventReference>& type);

  SoundEventReference() = default;
  SoundEventReference(std::string eventName) : name(std::move(eventName)) {}
  SoundEventReference(const char* eventName) : name(eventName) {}

  const std::string& Name() const { return name; }
  bool IsEmpty() const { return name.empty(); }
  // It names an event that exists.
  bool IsValid() const;
  // Both do nothing unless it is valid.
  void Trigger() const;
  void Trigger(const engine::SceneObject& on) const;

  bool operator==(const SoundEventReference&) const = default;

 private:
  std::string name;
};

}  // namespace audio
