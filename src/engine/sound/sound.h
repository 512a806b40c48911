#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

// The number by which an event, state or parameter is also known: FNV-1 of its name in lower case.
constexpr uint32_t SoundId(std::string_view name) {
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

  static bool Knows(std::string_view event);
  static void Post(std::string_view event);
  static void Post(std::string_view event, const SceneObject& on);
  static void Post(uint32_t eventId);
  static void StopAll();

  // A parameter that a bus names is its volume, from 0 to 100.
  static void SetParameter(std::string_view name, float value);
  static float Parameter(std::string_view name);
  // A change of state does what the recipes list under the event GROUP/STATE.
  static void SetState(std::string_view group, std::string_view state);
  static std::string State(std::string_view group);

  // Outputs beside the speakers, for vibration. A desktop has no motor, so they only keep their volume.
  static uint64_t AddOutput(std::string_view shareSet, uint32_t device);
  static void SetOutputVolume(uint64_t output, float volume);
  static void RemoveOutput(uint64_t output);

  // The latest events, oldest first, for tests.
  static std::span<const std::string> Posted();
  static void ForgetPosted();
};

}  // namespace engine
