/*
 * Posts cues to the engine's sound, holds back quick repeats, and keeps three volumes and the
 * music state. The volumes sit in one record that is filled on first need, from the saved one or
 * with defaults; the setters go through SetVolume, which tells the engine and updates the record.
 * A cue that was played has an entry that OnUpdate ages, and it can sound again once that entry is
 * gone.
 */
#include "audio/middleware_audio_service.h"

#include "audio/sound_ids.h"
#include "base/text.h"
#include "contracts/audio/audio_settings.h"
#include "engine/core/registry.h"
#include "framework/logging.h"

namespace audio {
namespace {

namespace MusicState = SoundIds::STATES::MUSIC_PLAYLIST_TO_WIN_MUSIC;

// What ends a sound is never held back, or a loop might go on for ever.
bool IsExemptFromCooldown(std::string_view event) {
  // Upper case first, so that Stop_a and b_end count as well.
  const std::string name = base::ToUpper(event);
  return name.starts_with("STOP_") || name.ends_with("_STOP") || name.ends_with("_END");
}

}  // namespace

DESCRIBE(AudioServiceUserData) {
  type.FIELD(SoundFxVolume).FIELD(MusicVolume).FIELD(VoiceOverVolume);
}

COMPONENT(AudioListener);

void MiddlewareAudioService::TriggerEvent(const framework::AudioEventId& id) {
  if (audioListener) TriggerEvent(id, audioListener->Owner());
}

void MiddlewareAudioService::TriggerEvent(const framework::AudioEventId& id, const engine::SceneObject& on) {
  if (id.Id.empty()) return framework::ConsoleLog::Warning("The audio event is empty.");
  // try_emplace succeeds only while the cue has no entry, so a repeat is swallowed and does not
  // lengthen the wait. An exempt cue never gets an entry.
  if (IsExemptFromCooldown(id.Id) || eventsOnCooldown.try_emplace(id.Id, 0).second) engine::Sound::Post(id.Id, on);
}

void MiddlewareAudioService::StopAll() {
  engine::Sound::StopAll();
}

void MiddlewareAudioService::SetVoVolume(float volume) {
  SetVolume(SoundIds::GAME_PARAMETERS::VO_VOLUME, &AudioServiceUserData::VoiceOverVolume, volume);
}

void MiddlewareAudioService::SetSoundFxVolume(float volume) {
  SetVolume(SoundIds::GAME_PARAMETERS::SFX_VOLUME, &AudioServiceUserData::SoundFxVolume, volume);
}

void MiddlewareAudioService::SetMusicVolume(float volume) {
  SetVolume(SoundIds::GAME_PARAMETERS::MUSIC_VOLUME, &AudioServiceUserData::MusicVolume, volume);
}

void MiddlewareAudioService::SetVolume(uint32_t parameter, float AudioServiceUserData::* stored, float volume) {
  InitializeAudioMixer();
  engine::Sound::SetParameter(parameter, volume * ParameterVolumeScale);
  (*audioUserData).*stored = volume;
}

void MiddlewareAudioService::SaveAudioSettings() {
  if (!audioUserData || !savedVolumes) return;
  // While the music is ducked the record holds 0, so a copy with the volume from before is saved
  // instead.
  AudioServiceUserData chosenByPlayer = *audioUserData;
  chosenByPlayer.MusicVolume = previousMusicVolumeValue.value_or(chosenByPlayer.MusicVolume);
  savedVolumes->Update(chosenByPlayer);
}

void MiddlewareAudioService::InitializeAudioMixer() {
  if (audioUserData) return;
  const std::shared_ptr<AudioServiceUserData> saved = savedVolumes ? savedVolumes->Get() : nullptr;
  // Filled before the setters run: each of them calls this method again, which must then return at
  // once or the calls would never end.
  audioUserData = saved ? *saved : AudioServiceUserData();
  SetVoVolume(VoVolume());
  SetSoundFxVolume(SoundFxVolume());
  SetMusicVolume(MusicVolume());
}

bool MiddlewareAudioService::TryDisableMusicVolume() {
  // A second call must not get further, or the 0 would be put aside as the volume to restore.
  if (previousMusicVolumeValue) return false;
  // Before the record is filled, MusicVolume gives the default and not the saved volume.
  InitializeAudioMixer();
  previousMusicVolumeValue = MusicVolume();
  SetMusicVolume(0);
  return true;
}

bool MiddlewareAudioService::TryRestoreMusicVolume() {
  if (!previousMusicVolumeValue) return false;
  SetMusicVolume(*std::exchange(previousMusicVolumeValue, std::nullopt));
  return true;
}

void MiddlewareAudioService::SetMusicStatePlaylist() {
  engine::Sound::SetState(MusicState::GROUP, MusicState::STATE::MUSIC_PLAYLIST);
}

void MiddlewareAudioService::SetMusicStateWin() {
  engine::Sound::SetState(MusicState::GROUP, MusicState::STATE::WIN_MUSIC);
}

void MiddlewareAudioService::OnStarted() {
  audioListener = engine::SceneObject::FindFirst<AudioListener>();
}

// Between two contexts, at a restart, there are no settings to ask.
void MiddlewareAudioService::OnUpdate(float seconds) {
  if (eventsOnCooldown.empty()) return;
  const bool hasSettings = Services::TryGetService<framework::ISettingsProvider>() != nullptr;
  // With a cooldown of 0 the entries go at the first update that takes any time.
  const float cooldown = hasSettings ? Settings::AudioSettings().EventCooldownSeconds : 0;
  for (auto& [event, age] : eventsOnCooldown) age += seconds;
  std::erase_if(eventsOnCooldown, [cooldown](const auto& entry) { return entry.second > cooldown; });
}

}  // namespace audio
