#pragma once

#include <map>
#include <optional>
#include <string>

#include "contracts/audio/audio_service.h"
#include "engine/core/component.h"
#include "framework/persistence/persisted.h"

namespace audio {

struct AudioServiceUserData : framework::IClientOnlyData {
  static constexpr float DefaultVolume = 0.631f;
  static void Describe(base::Describing<AudioServiceUserData>& type);

  float SoundFxVolume = DefaultVolume;
  float MusicVolume = DefaultVolume;
  float VoiceOverVolume = DefaultVolume;
};

// Marks the object on which cues without one of their own are played.
class AudioListener : public engine::Component {};

// The part of the audio service that talks to the engine's sound: cues, volumes and the music state.
class MiddlewareAudioService : public engine::Component, public IOstrelAudioService {
 public:
  static constexpr float ParameterVolumeScale = 100;

  // Before the mixer is initialized.
  void KeepVolumesIn(framework::IDataPersister& persister) { savedVolumes.emplace(persister); }

  // Nothing is played without a listener.
  void TriggerEvent(const framework::AudioEventId& id) override;
  void TriggerEvent(const framework::AudioEventId& id, const engine::SceneObject& on) override;
  void StopAll() override;

  float VoVolume() const override { return Volumes().VoiceOverVolume; }
  void SetVoVolume(float volume) override;
  float SoundFxVolume() const override { return Volumes().SoundFxVolume; }
  void SetSoundFxVolume(float volume) override;
  float MusicVolume() const override { return Volumes().MusicVolume; }
  void SetMusicVolume(float volume) override;
  void SaveAudioSettings() override;
  void InitializeAudioMixer() override;

  bool TryDisableMusicVolume() override;
  bool TryRestoreMusicVolume() override;
  void SetMusicStatePlaylist() override;
  void SetMusicStateWin() override;

 protected:
  void OnStarted() override;
  void OnUpdate(float seconds) override;

 private:
  AudioServiceUserData Volumes() const { return audioUserData.value_or(AudioServiceUserData()); }
  void SetVolume(uint32_t parameter, float AudioServiceUserData::* stored, float volume);

  engine::Ref<AudioListener> audioListener;
  std::optional<framework::Persisted<AudioServiceUserData>> savedVolumes;
  std::optional<AudioServiceUserData> audioUserData;
  // Seconds since each was played.
  std::map<std::string, float> eventsOnCooldown;
  // There is one while the music is ducked.
  std::optional<float> previousMusicVolumeValue;
};

}  // namespace audio
