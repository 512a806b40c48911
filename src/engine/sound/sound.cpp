#include "engine/sound/sound.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound/studio.h"

namespace engine {
namespace {

constexpr size_t postedKept = 512;
constexpr float longestPreparedLoop = 6;

float GainOf(float decibels) {
  return std::pow(10.0f, decibels / 20);
}

class Speakers {
 public:
  Speakers() {
    isAudioStarted = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (!isAudioStarted) return;
    SDL_AudioSpec format = {};
    format.freq = sampleRate;
    format.format = AUDIO_F32SYS;
    format.channels = 2;
    format.samples = 2048;
    format.callback = &Fill;
    format.userdata = &mixer;
    device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (IsOpen()) SDL_PauseAudioDevice(device, 0);
  }

  ~Speakers() {
    if (IsOpen()) SDL_CloseAudioDevice(device);
    if (isAudioStarted) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  bool IsOpen() const { return device != 0; }

  Studio studio;
  Mixer mixer;

 private:
  static void Fill(void* mixer, Uint8* bytes, int byteCount) {
    const size_t count = static_cast<size_t>(byteCount) / sizeof(StereoSample);
    static_cast<Mixer*>(mixer)->Mix({reinterpret_cast<StereoSample*>(bytes), count});
  }

  bool isAudioStarted = false;
  SDL_AudioDeviceID device = 0;
};

SoundBank ShippedBank() {
  SoundBank bank;
  Guarded([&] { bank = SoundBank::Load(Files::Shipped() / "sounds"); });
  return bank;
}

struct SoundSystem {
  void ApplyVolumes() {
    if (!speakers) return;
    for (const auto& [bus, name] : bank.volumeParameterByBus) {
      const auto parameter = parameters.find(SoundId(name));
      if (parameter != parameters.end())
        speakers->mixer.SetVolume(bus, isHeard ? std::clamp(parameter->second / 100, 0.0f, 1.0f) : 0);
    }
  }

  // Music and ambience take much memory, so they are made only when they are played.
  void PrepareShortSounds() {
    for (const auto& [name, recipe] : bank.recipes) {
      if (recipe.loopSeconds <= longestPreparedLoop) speakers->studio.Prepare(recipe);
    }
  }

  void Perform(uint32_t eventId) {
    const auto event = bank.events.find(eventId);
    if (!speakers || event == bank.events.end()) return;
    for (const SoundAction& action : event->second.actions) Perform(action, eventId);
  }

  void Perform(const SoundAction& action, uint32_t eventId) {
    Mixer& mixer = speakers->mixer;
    const float gain = GainOf(action.level);
    switch (action.kind) {
      case SoundAction::Kind::Play:
        return mixer.Play(speakers->studio.Request(bank.recipes.at(action.target)), eventId, action.pitch, gain);
      case SoundAction::Kind::Stop:
        return mixer.Stop(SoundId(action.target), action.fadeSeconds);
      case SoundAction::Kind::Duck:
        return mixer.Duck(action.target, gain, action.fadeSeconds);
    }
  }

  void Remember(std::string_view event) {
    if (posted.size() == 2 * postedKept) posted.erase(posted.begin(), posted.begin() + postedKept);
    posted.emplace_back(event);
  }

  SoundBank bank = ShippedBank();
  std::unique_ptr<Speakers> speakers;
  bool isHeard = true;
  std::map<uint32_t, float> parameters;
  std::map<uint32_t, uint32_t> states;
  std::map<uint64_t, float> outputVolumes;
  std::vector<std::string> posted;
};

SoundSystem& System() {
  static SoundSystem system;
  return system;
}

template <class Map>
typename Map::mapped_type ValueOrDefault(const Map& map, typename Map::key_type key) {
  const auto entry = map.find(key);
  return entry == map.end() ? typename Map::mapped_type() : entry->second;
}

}  // namespace

bool Sound::OpenDevice() {
  if (System().speakers) return true;
  auto speakers = std::make_unique<Speakers>();
  if (!speakers->IsOpen()) return false;
  System().speakers = std::move(speakers);
  System().ApplyVolumes();
  System().PrepareShortSounds();
  return true;
}

void Sound::CloseDevice() {
  System().speakers.reset();
}

void Sound::SetHeard(bool isHeard) {
  System().isHeard = isHeard;
  System().ApplyVolumes();
}

bool Sound::Knows(std::string_view event) {
  return System().bank.events.contains(SoundId(event));
}

void Sound::Post(std::string_view event) {
  System().Remember(event);
  System().Perform(SoundId(event));
}

// The whole table is within arm's reach, so where an object stands makes no difference to the ear.
void Sound::Post(std::string_view event, const SceneObject& /*on*/) {
  Post(event);
}

void Sound::Post(uint32_t eventId) {
  const auto event = System().bank.events.find(eventId);
  if (event != System().bank.events.end()) Post(event->second.name);
}

void Sound::StopAll() {
  if (System().speakers) System().speakers->mixer.StopAll();
}

void Sound::SetParameter(uint32_t parameter, float value) {
  System().parameters[parameter] = std::isfinite(value) ? value : 0;
  System().ApplyVolumes();
}

float Sound::Parameter(uint32_t parameter) {
  return ValueOrDefault(System().parameters, parameter);
}

void Sound::SetState(uint32_t group, uint32_t state) {
  if (std::exchange(System().states[group], state) != state) System().Perform(StateChangeId(group, state));
}

uint32_t Sound::State(uint32_t group) {
  return ValueOrDefault(System().states, group);
}

uint64_t Sound::AddOutput(std::string_view shareSet, uint32_t device) {
  const uint64_t output = uint64_t{device} << 32 | SoundId(shareSet);
  System().outputVolumes[output] = 1;
  return output;
}

void Sound::SetOutputVolume(uint64_t output, float volume) {
  if (System().outputVolumes.contains(output)) System().outputVolumes[output] = volume;
}

void Sound::RemoveOutput(uint64_t output) {
  System().outputVolumes.erase(output);
}

std::span<const std::string> Sound::Posted() {
  return System().posted;
}

void Sound::ForgetPosted() {
  System().posted.clear();
}

}  // namespace engine
