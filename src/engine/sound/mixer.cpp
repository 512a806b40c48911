#include "engine/sound/mixer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr size_t mixedAtOnce = 128;
constexpr std::ptrdiff_t mostShortVoices = 24;
constexpr size_t longestWait = sampleRate / 4;
constexpr float quickFadeSeconds = 0.05f;
constexpr float limiterThreshold = 0.8f;

// Leaves quiet values alone and bends loud ones towards 1, for the instant that the limiter needs to act.
float RoundOff(float value) {
  const float excess = std::abs(value) - limiterThreshold;
  if (excess <= 0) return value;
  constexpr float headroom = 0.99f - limiterThreshold;
  return std::copysign(limiterThreshold + headroom * std::tanh(excess / headroom), value);
}

}  // namespace

void Mixer::Ramp::Aim(float newTarget, float seconds) {
  target = newTarget;
  stepPerSample = 1 / (seconds * sampleRate);
}

float Mixer::Ramp::Advance(size_t sampleCount) {
  const float step = stepPerSample * static_cast<float>(sampleCount);
  value = std::clamp(target, value - step, value + step);
  return value;
}

// Keeps only what is still heard of a loop: a tune takes much memory, and the next is already being made.
void Mixer::Voice::End(float seconds) {
  fade.Aim(0, seconds);
  if (!recording->Loops() || !recording->IsReady()) return;
  const auto first = static_cast<size_t>(position);
  const double samplesLeft = (seconds * sampleRate + mixedAtOnce) * speed;
  recording = recording->Excerpt(first, static_cast<size_t>(samplesLeft) + 2);
  position -= static_cast<double>(first);
}

void Mixer::Play(std::shared_ptr<const Recording> recording, uint32_t event, float pitch, float gain) {
  const std::scoped_lock lock(mutex);
  const auto isSameSound = [&](const Voice& voice) {
    return voice.event == event && voice.recording == recording && voice.fade.target > 0;
  };
  if (recording->Loops() && std::ranges::any_of(voices, isSameSound)) return;
  MakeRoom();
  Voice voice{.recording = recording, .event = event, .speed = std::exp2(pitch / 12.0), .gain = gain};
  voice.bus = &buses[recording->Bus()];
  if (recording->Loops()) {
    voice.fade.value = 0;
    voice.fade.Aim(1, quickFadeSeconds);
  }
  voices.push_back(std::move(voice));
}

void Mixer::MakeRoom() {
  const auto isShort = [](const Voice& voice) { return !voice.recording->Loops() && voice.fade.target > 0; };
  if (std::ranges::count_if(voices, isShort) < mostShortVoices) return;
  std::ranges::find_if(voices, isShort)->fade.Aim(0, quickFadeSeconds);
}

void Mixer::Stop(uint32_t event, float fadeSeconds) {
  const std::scoped_lock lock(mutex);
  for (Voice& voice : voices) {
    if (voice.event != event || voice.fade.target == 0) continue;
    if (voice.position == 0) voice.fade.value = 0;
    voice.End(fadeSeconds);
  }
}

void Mixer::StopAll() {
  const std::scoped_lock lock(mutex);
  for (Voice& voice : voices) voice.End(quickFadeSeconds);
}

void Mixer::SetVolume(const std::string& bus, float volume) {
  const std::scoped_lock lock(mutex);
  buses[bus].volume.Aim(volume, quickFadeSeconds);
}

void Mixer::Duck(const std::string& bus, float gain, float fadeSeconds) {
  const std::scoped_lock lock(mutex);
  buses[bus].duck.Aim(gain, fadeSeconds);
}

void Mixer::Mix(std::span<StereoSample> output) {
  const std::scoped_lock lock(mutex);
  std::ranges::fill(output, StereoSample{});
  for (size_t start = 0; start < output.size(); start += mixedAtOnce) {
    MixBlock(output.subspan(start, std::min(mixedAtOnce, output.size() - start)));
  }
}

void Mixer::MixBlock(std::span<StereoSample> block) {
  for (auto& [name, bus] : buses) {
    bus.gainBefore = std::exchange(bus.gain, bus.volume.Advance(block.size()) * bus.duck.Advance(block.size()));
  }
  for (Voice& voice : voices) {
    if (!AddVoice(voice, block)) voice.recording.reset();
  }
  std::erase_if(voices, [](const Voice& voice) { return voice.recording == nullptr; });
  Limit(block);
}

bool Mixer::AddVoice(Voice& voice, std::span<StereoSample> block) {
  const bool loops = voice.recording->Loops();
  if (!voice.recording->IsReady()) {
    voice.samplesWaited += block.size();
    return voice.fade.target > 0 && (loops || voice.samplesWaited < longestWait);
  }
  const Recording& recording = *voice.recording;
  if (recording.Length() == 0) return false;
  const auto length = static_cast<double>(recording.Length());
  float gain = voice.gain * voice.fade.value * voice.bus->gainBefore;
  const float lastGain = voice.gain * voice.fade.Advance(block.size()) * voice.bus->gain;
  const float change = (lastGain - gain) / static_cast<float>(block.size());
  for (StereoSample& sum : block) {
    if (!loops && voice.position >= length - 1) return false;
    const auto index = static_cast<size_t>(voice.position);
    const auto share = static_cast<float>(voice.position - static_cast<double>(index));
    const StereoSample from = recording.At(index);
    const StereoSample to = recording.At((index + 1) % recording.Length());
    sum.left += gain * (from.left + (to.left - from.left) * share);
    sum.right += gain * (from.right + (to.right - from.right) * share);
    gain += change;
    voice.position += voice.speed;
    if (loops && voice.position >= length) voice.position -= length;
  }
  return voice.fade.value > 0;
}

void Mixer::Limit(std::span<StereoSample> block) {
  for (StereoSample& sample : block) {
    const float peak = std::max(std::abs(sample.left), std::abs(sample.right));
    const float wanted = peak > limiterThreshold ? limiterThreshold / peak : 1;
    limiterGain += (wanted - limiterGain) * (wanted < limiterGain ? 0.05f : 0.0001f);
    sample = {RoundOff(sample.left * limiterGain), RoundOff(sample.right * limiterGain)};
  }
}

}  // namespace engine
