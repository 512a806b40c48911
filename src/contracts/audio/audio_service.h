#pragma once

#include <optional>
#include <string_view>

#include "base/enum.h"
#include "contracts/audio/audio_event_id.h"
#include "contracts/services.h"

namespace audio {

ENUM(MusicTrackSelect, Auto = 0, Next = 1, Previous = 2, Bonus = 3, Custom = 4);

struct PlayListTrack {
  static void Describe(base::Describing<PlayListTrack>& type);
  bool operator==(const PlayListTrack&) const = default;

  SoundEventReference startEvent;
  SoundEventReference stopEvent;
};

// The player has asked for the next or the previous track.
struct MusicTrackChangedByUserEvent {};

class IOstrelAudioService : public virtual framework::IAudioService {
 public:
  using framework::IAudioService::TriggerEvent;
  // A cue that was played a moment ago is dropped, unless its name says that it ends something.
  virtual void TriggerEvent(const framework::AudioEventId& id, const engine::SceneObject& on) = 0;
  virtual void StopAll() = 0;

  // From 0 to 1. A change is heard at once, and saved only by SaveAudioSettings.
  virtual float VoVolume() const = 0;
  virtual void SetVoVolume(float volume) = 0;
  virtual float SoundFxVolume() const = 0;
  virtual void SetSoundFxVolume(float volume) = 0;
  virtual float MusicVolume() const = 0;
  virtual void SetMusicVolume(float volume) = 0;
  virtual void SaveAudioSettings() = 0;
  // Loads and applies the saved volumes, once.
  virtual void InitializeAudioMixer() = 0;

  // For the length of an ad. Each answers whether it has changed anything.
  virtual bool TryDisableMusicVolume() = 0;
  virtual bool TryRestoreMusicVolume() = 0;
  virtual void SetMusicStatePlaylist() = 0;
  virtual void SetMusicStateWin() = 0;

  virtual void PlayAreaAmbienceSound(int areaIndex, bool honorEndOfContent) = 0;
  // Of the current area.
  virtual void PlayAreaAmbienceSound(bool honorEndOfContent) = 0;
  virtual void StopAreaAmbienceSound() = 0;
  virtual void PlayAreaAddItemSound(std::string_view taskId, int areaIndex) = 0;

  virtual void PlayTrack(MusicTrackSelect musicTrackSelect, std::optional<PlayListTrack> customTrack = {}) = 0;
  virtual std::optional<PlayListTrack> TryGetActiveSkinCustomTrack() const = 0;
  virtual void StopTrack() = 0;
  virtual bool LoopCurrentTrack() const = 0;
  virtual void SetLoopCurrentTrack(bool loops) = 0;
  virtual PlayListTrack CurrentlyPlaying() const = 0;
};

}  // namespace audio

SERVICE_GETTER(Audio, audio::IOstrelAudioService)
