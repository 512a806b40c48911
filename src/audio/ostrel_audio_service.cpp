/*
 * Plays the ambience of areas and the music playlist, on top of the cues and volumes of its base
 * class. RegisterIn makes the service known and loads the volumes; Initialize waits for the
 * inventory and the areas, then checks the area settings and ties spent coins to a cue. PlayTrack
 * chooses by way of the track history, ChangeTrack posts the stop and start events, and
 * TrackChange reports the outcome to telemetry. What is playing is kept in one record outside the
 * service object.
 */
#include "audio/ostrel_audio_service.h"

#include <set>

#include "audio/area_sounds.h"
#include "base/errors.h"
#include "base/text.h"
#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_settings.h"
#include "contracts/audio/game_situation.h"
#include "contracts/economy/inventory_service.h"
#include "engine/animation/clip.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine_support/coroutines/waits.h"
#include "framework/logging.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/tracking_service.h"

namespace audio {
namespace {

struct Playing {
  SoundEventReference ambienceStopSound;
  PlayListTrack track;
  TrackHistory history;
  bool isTrackStopped = false;
};

// Not a member, so a service that is created later still knows what to stop. The hook below
// empties it.
Playing playing;
const engine::ResetHook forgetPlaying([] { playing = {}; });

void TriggerAsItIs(const SoundEventReference& event) {
  AudioEventId(event.Name()).Trigger();
}

void WarnOfUnknownAreas() {
  std::set<std::string, std::less<>> areas;
  for (const std::string& name : GameSituation::Get().areaNames()) areas.emplace(base::Trim(name));
  std::vector<std::string> unknown;
  for (const std::string& identifier : GetAreaIdentifiers()) {
    // Blanks are ignored here but case is not: with an area named "park ", the entry " Park" is
    // reported as Park, although the lookup of its sounds would find it.
    if (!areas.contains(base::Trim(identifier))) unknown.emplace_back(base::Trim(identifier));
  }
  if (unknown.empty()) return;
  framework::ConsoleLog::Warning("Invalid AreaIdentifiers in AreaSounds in AudioSettings: " +
                                 base::Join(unknown, ", "));
}

void OnCoinsChanged(uint32_t /*balance*/, int32_t delta, const rules::ItemTransactionContext* /*context*/) {
  if (delta < 0) AudioEvents::CoinSpent.Trigger();
}

}  // namespace

COMPONENT(OstrelAudioService);

// The sounds of clips and timelines obey the cooldown like every other cue.
void OstrelAudioService::OnCreated() {
  Owner().SurviveSceneLoads();
  // The player may be called when the service is gone, so it holds a Ref that it tests and not a
  // bare pointer.
  engine::Clip::SetSoundPlayer([self = engine::Ref(this)](std::string_view event) {
    if (self) self->TriggerEvent(std::string(event));
  });
}

void OstrelAudioService::RegisterIn(framework::GameContext& context, framework::IDataPersister& persister) {
  context.RegisterService<IOstrelAudioService>(engine::Ref(this).Shared());
  // The store comes first: the mixer reads the saved volumes only once, and without a store it
  // would settle on the defaults.
  KeepVolumesIn(persister);
  InitializeAudioMixer();
}

base::Routine OstrelAudioService::Initialize() {
  using namespace engine_support;
  // The area names and the coins are asked for below, so both must be there before the routine
  // goes on.
  co_yield WaitForAll(WaitForService<economy::IInventoryService>(), WaitUntil(GameSituation::Get().areAreasReady));
  WarnOfUnknownAreas();
  InitializeAudioMixer();
  if (economy::IInventoryItem* coins = Services::Inventory().GetItem(rules::ItemType::Coins)) {
    Own(coins->RealBalanceUpdated.Subscribe(&OnCoinsChanged));
  }
  isInitialized = true;
}

void OstrelAudioService::PlayAreaAmbienceSound(int areaIndex, bool honorEndOfContent) {
  const std::vector<std::string> names = GameSituation::Get().areaNames();
  // The cast makes a negative index too large as well, so an index off either end gives an empty
  // name.
  const std::string area = static_cast<size_t>(areaIndex) < names.size() ? names[areaIndex] : "";
  // The old ambience ends with the stop sound that was kept when it began, so this must come
  // before the next line overwrites it. Nothing checks whether the area is the same: a second call
  // for it stops the ambience and starts it anew.
  playing.ambienceStopSound.Trigger();
  playing.ambienceStopSound = GetAreaStopAmbienceSound(area, honorEndOfContent);
  GetAreaPlayAmbienceSound(area, honorEndOfContent).Trigger();
}

void OstrelAudioService::PlayAreaAmbienceSound(bool honorEndOfContent) {
  PlayAreaAmbienceSound(GameSituation::Get().currentAreaIndex(), honorEndOfContent);
}

void OstrelAudioService::StopAreaAmbienceSound() {
  // Emptied as it is triggered, so a second call has no ambience left to stop.
  std::exchange(playing.ambienceStopSound, {}).Trigger();
}

void OstrelAudioService::PlayAreaAddItemSound(std::string_view taskId, int areaIndex) {
  TryGetAreaAddItemSound(areaIndex, taskId).Trigger();
}

void OstrelAudioService::PlayTrack(MusicTrackSelect musicTrackSelect, std::optional<PlayListTrack> customTrack) {
  SetMusicStatePlaylist();
  if (musicTrackSelect == MusicTrackSelect::Next || musicTrackSelect == MusicTrackSelect::Previous) {
    // Published before the track changes, so a subscriber that asks for the current track right
    // away finds the old one. It is published even if looping then keeps the track.
    Services::EventBus().Publish(MusicTrackChangedByUserEvent{});
  }
  const PlayListTrack previous = playing.history.Newest();
  // With no history, neither looping nor a custom track counts: whatever is selected, except
  // Bonus, starts with a pick from the candidates.
  if (playing.history.IsEmpty()) {
    PlayFirstTrack(musicTrackSelect == MusicTrackSelect::Bonus);
  } else {
    // While looping, ChooseTrack is not called, so the selection and the history play no part.
    ChangeTrack(loopCurrentTrack ? playing.track : ChooseTrack(musicTrackSelect, customTrack));
  }
  TrackChange(musicTrackSelect, previous);
}

void OstrelAudioService::PlayFirstTrack(bool isBonus) {
  playing.track = isBonus ? playing.history.Take(Settings::AudioSettings().BonusTrack)
                          : playing.history.TakeFirst(Candidates(false), base::SharedRandom());
  playing.isTrackStopped = false;
  TriggerAsItIs(playing.track.startEvent);
}

// A track that is chosen again plays on, or begins anew if it was stopped.
void OstrelAudioService::ChangeTrack(const PlayListTrack& track) {
  const bool wasStopped = std::exchange(playing.isTrackStopped, false);
  const bool isAnother = track != playing.track;
  if (isAnother) TriggerAsItIs(playing.track.stopEvent);
  if (isAnother || wasStopped) TriggerAsItIs(track.startEvent);
  playing.track = track;
}

PlayListTrack OstrelAudioService::ChooseTrack(MusicTrackSelect musicTrackSelect,
                                              const std::optional<PlayListTrack>& customTrack) {
  switch (musicTrackSelect) {
    case MusicTrackSelect::Previous:
      // Draws on the plain playlist, without the bonus track or that of a skin.
      return playing.history.TakePrevious(Settings::AudioSettings().PlayList, base::SharedRandom());
    case MusicTrackSelect::Bonus:
      return playing.history.Take(Settings::AudioSettings().BonusTrack);
    case MusicTrackSelect::Custom:
      if (customTrack) return playing.history.Take(*customTrack);
      framework::ConsoleLog::Warning("Custom track requested but no custom track provided. Playing next track.");
      [[fallthrough]];
    case MusicTrackSelect::Auto:
    case MusicTrackSelect::Next:
      // The bonus track can come up unasked only on a bonus level.
      return playing.history.TakeNext(Candidates(GameSituation::Get().isBonusLevel()), base::SharedRandom());
  }
  // Reached only with a value outside the enum, such as a number that was cast.
  throw base::ArgumentOutOfRangeError("musicTrackSelect");
}

TrackHistory::Tracks OstrelAudioService::Candidates(bool withBonusTrack) const {
  TrackHistory::Tracks candidates = Settings::AudioSettings().PlayList;
  if (withBonusTrack) candidates.push_back(Settings::AudioSettings().BonusTrack);
  if (const auto skinTrack = TryGetActiveSkinCustomTrack()) candidates.push_back(*skinTrack);
  return candidates;
}

void OstrelAudioService::TrackChange(MusicTrackSelect musicTrackSelect, const PlayListTrack& previous) const {
  // Reads the track that is playing now, so it must run after the change. While the music is
  // ducked, the in-game volume reported is 0.
  telemetry::TrackMusic(Services::Tracking(), {.hardwareVolume = GameSituation::Get().hardwareVolume(),
                                               .inGameVolume = MusicVolume(),
                                               .previousTrack = previous.startEvent.Name(),
                                               .newTrack = playing.track.startEvent.Name(),
                                               .selection = base::TextOf(musicTrackSelect),
                                               .looping = loopCurrentTrack,
                                               .levelOrdinal = GameSituation::Get().levelOrdinal()});
}

std::optional<PlayListTrack> OstrelAudioService::TryGetActiveSkinCustomTrack() const {
  const std::optional<std::string> skin = GameSituation::Get().activeSkin();
  return skin ? Settings::AudioSettings().TryGetCustomTrack(*skin) : std::nullopt;
}

void OstrelAudioService::StopTrack() {
  TriggerAsItIs(playing.track.stopEvent);
  // The track itself is kept: CurrentlyPlaying still gives it, and this flag makes ChangeTrack
  // start it again if it is chosen once more.
  playing.isTrackStopped = true;
}

PlayListTrack OstrelAudioService::CurrentlyPlaying() const {
  return playing.track;
}

}  // namespace audio
