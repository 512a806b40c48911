#pragma once

#include "audio/middleware_audio_service.h"
#include "audio/track_history.h"
#include "framework/context/game_service.h"

namespace audio {

// The audio service of the boot scene (template `audio_service`), with ambience and the playlist.
// What is playing, and what was played, outlives a restart of the app.
class OstrelAudioService : public MiddlewareAudioService, public virtual framework::IGameService {
 public:
  // For the composition root: the saved volumes hold from here on.
  void RegisterIn(framework::GameContext& context, framework::IDataPersister& persister);

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

  void PlayAreaAmbienceSound(int areaIndex, bool honorEndOfContent) override;
  void PlayAreaAmbienceSound(bool honorEndOfContent) override;
  void StopAreaAmbienceSound() override;
  void PlayAreaAddItemSound(std::string_view taskId, int areaIndex) override;

  void PlayTrack(MusicTrackSelect musicTrackSelect, std::optional<PlayListTrack> customTrack = {}) override;
  std::optional<PlayListTrack> TryGetActiveSkinCustomTrack() const override;
  void StopTrack() override;
  bool LoopCurrentTrack() const override { return loopCurrentTrack; }
  void SetLoopCurrentTrack(bool loops) override { loopCurrentTrack = loops; }
  PlayListTrack CurrentlyPlaying() const override;

 protected:
  void OnCreated() override;

 private:
  void PlayFirstTrack(bool isBonus);
  void ChangeTrack(const PlayListTrack& track);
  PlayListTrack ChooseTrack(MusicTrackSelect musicTrackSelect, const std::optional<PlayListTrack>& customTrack);
  TrackHistory::Tracks Candidates(bool withBonusTrack) const;
  void TrackChange(MusicTrackSelect musicTrackSelect, const PlayListTrack& previous) const;

  bool loopCurrentTrack = false;
  bool isInitialized = false;
};

}  // namespace audio
