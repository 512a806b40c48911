/*
 * Takes the place of the audio service in a test: some requests are kept in public fields, and the
 * others do nothing. A test adds it to a context, runs code that calls the service interface, and
 * then reads the fields. The two lists keep the order of the calls and are never emptied here, so
 * the cues of several steps pile up in one instance.
 */
#pragma once

#include <string>
#include <vector>

#include "contracts/audio/audio_service.h"

namespace audio {

// An audio service for tests, which notes the cues and plays nothing.
class HeardCues final : public IOstrelAudioService {
 public:
  // Registered under the interface but returned as the concrete type, so that a test can read the
  // fields.
  static HeardCues& AddTo(framework::GameContext& context) { return context.Add<IOstrelAudioService, HeardCues>(); }

  void TriggerEvent(const framework::AudioEventId& id) override { cues.push_back(id.Id); }
  // Drops the scene object and forwards, so a cue lands once in the same list whichever overload
  // was called.
  void TriggerEvent(const framework::AudioEventId& id, const engine::SceneObject&) override { TriggerEvent(id); }
  void StopAll() override {}

  float VoVolume() const override { return voice; }
  void SetVoVolume(float volume) override { voice = volume; }
  float SoundFxVolume() const override { return effects; }
  void SetSoundFxVolume(float volume) override { effects = volume; }
  float MusicVolume() const override { return music; }
  void SetMusicVolume(float volume) override { music = volume; }
  void SaveAudioSettings() override { ++saveCount; }
  void InitializeAudioMixer() override {}

  // True only for the call that changes the flag: a second disable in a row answers false, as does
  // a restore with no disable before it.
  bool TryDisableMusicVolume() override { return !std::exchange(isMusicDucked, true); }
  bool TryRestoreMusicVolume() override { return std::exchange(isMusicDucked, false); }
  void SetMusicStatePlaylist() override { playsWinMusic = false; }
  void SetMusicStateWin() override { playsWinMusic = true; }

  void PlayAreaAmbienceSound(int, bool) override {}
  void PlayAreaAmbienceSound(bool) override {}
  void StopAreaAmbienceSound() override {}
  void PlayAreaAddItemSound(std::string_view, int) override {}

  void PlayTrack(MusicTrackSelect select, std::optional<PlayListTrack>) override { tracks.push_back(select); }
  std::optional<PlayListTrack> TryGetActiveSkinCustomTrack() const override { return {}; }
  void StopTrack() override {}
  bool LoopCurrentTrack() const override { return loops; }
  void SetLoopCurrentTrack(bool value) override { loops = value; }
  PlayListTrack CurrentlyPlaying() const override { return {}; }

  std::vector<std::string> cues;
  std::vector<MusicTrackSelect> tracks;
  float voice = 1;
  float effects = 1;
  float music = 1;
  int saveCount = 0;
  bool isMusicDucked = false;
  bool playsWinMusic = false;
  bool loops = false;
};

}  // namespace audio
