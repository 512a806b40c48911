#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

// The event that the recipes call GROUP/STATE.
constexpr uint32_t StateChangeId(uint32_t group, uint32_t state) {
  return (group * 16777619u) ^ state;
}

// The number by which an event, state or parameter is also known: FNV-1 of its name in lower case.
constexpr uint32_t SoundId(std::string_view name) {
  const size_t slash = name.find('/');
  if (slash != name.npos) return StateChangeId(SoundId(name.substr(0, slash)), SoundId(name.substr(slash + 1)));
  uint32_t hash = 2166136261u;
  for (const char letter : name) {
    const bool isCapital = letter >= 'A' && letter <= 'Z';
    hash = (hash * 16777619u) ^ static_cast<uint8_t>(isCapital ? letter - 'A' + 'a' : letter);
  }
  return hash;
}

// Plays the named events of assets/sounds/ (see docs/sound.md). Letter case doesn't matter in names.
// Posting never throws and never waits; an unknown event, or any event without a device, is silent.
struct Sound {
  // False where the machine has no sound device.
  static bool OpenDevice();
  static void CloseDevice();
  // While it isn't heard, everything plays on in silence.
  static void SetHeard(bool isHeard);

  static bool Knows(std::string_view event);
  static void Post(std::string_view event);
  static void Post(std::string_view event, const SceneObject& on);
  static void Post(uint32_t eventId);
  static void StopAll();

  // A parameter that a bus names is its volume, from 0 to 100.
  static void SetParameter(uint32_t parameter, float value);
  static float Parameter(uint32_t parameter);
  // A change of state does what the recipes list under the event GROUP/STATE.
  static void SetState(uint32_t group, uint32_t state);
  static uint32_t State(uint32_t group);

  // Outputs beside the speakers, for vibration. A desktop has no motor, so they only keep their volume.
  static uint64_t AddOutput(std::string_view shareSet, uint32_t device);
  static void SetOutputVolume(uint64_t output, float volume);
  static void RemoveOutput(uint64_t output);

  // The latest events, oldest first, for tests.
  static std::span<const std::string> Posted();
  static void ForgetPosted();
};

}  // namespace engine
