#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

#include "engine/sound/recording.h"

namespace engine {

// Adds up what sounds at the moment. Every change of volume is a ramp, and the sum never leaves -1 to 1.
// All operations may be called from any thread.
class Mixer {
 public:
  // A recording that isn't ready begins when it is; a short one that is late by then is left out.
  void Play(std::shared_ptr<const Recording> recording, uint32_t event, float pitch, float gain);
  void Stop(uint32_t event, float fadeSeconds);
  void StopAll();
  void SetVolume(const std::string& bus, float volume);
  void Duck(const std::string& bus, float gain, float fadeSeconds);
  void Mix(std::span<StereoSample> output);

 private:
  struct Ramp {
    void Aim(float newTarget, float seconds);
    float Advance(size_t sampleCount);

    float value = 1;
    float target = 1;
    float stepPerSample = 1;
  };

  struct Bus {
    Ramp volume;
    Ramp duck;
    float gainBefore = 1;
    float gain = 1;
  };

  struct Voice {
    void End(float seconds);

    std::shared_ptr<const Recording> recording;
    const Bus* bus = nullptr;
    uint32_t event = 0;
    double speed = 1;
    float gain = 1;
    Ramp fade = {};
    double position = 0;
    size_t samplesWaited = 0;
  };

  void MakeRoom();
  void MixBlock(std::span<StereoSample> block);
  static bool AddVoice(Voice& voice, std::span<StereoSample> block);
  void Limit(std::span<StereoSample> block);

  std::mutex mutex;
  std::map<std::string, Bus> buses;
  std::vector<Voice> voices;
  float limiterGain = 1;
};

}  // namespace engine
