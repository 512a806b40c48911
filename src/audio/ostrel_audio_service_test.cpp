/*
 * Drives the audio service through cues, volumes, tracks, areas, screens and timelines, and
 * compares what reached the engine's sound with the names expected. The fixture builds the service
 * from its template, registers it and drops what was posted until then. Heard and Play let 0.2
 * seconds pass, which the tests rely on being longer than the cooldown, so that one step does not
 * hold back the cues of the next.
 */
#include "audio/ostrel_audio_service.h"

#include <gmock/gmock.h>

#include <set>

#include "audio/audio_events_forwarder_service.h"
#include "audio/sound_ids.h"
#include "audio/timeline_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_settings.h"
#include "contracts/audio/game_situation.h"
#include "contracts/economy/testing/test_inventory.h"
#include "engine/core/transform.h"
#include "engine/sound/sound.h"
#include "engine_support/testing/game_fixture.h"
#include "rules/events/card_events.h"
#include "telemetry/testing/test_tracking.h"

namespace audio {
namespace {

using engine::Sound;
using testing::ElementsAre;
using testing::HasSubstr;
namespace MusicState = SoundIds::STATES::MUSIC_PLAYLIST_TO_WIN_MUSIC;
using enum MusicTrackSelect;

struct AudioServiceTest : engine_support::GameTest {
  AudioServiceTest() {
    service->RegisterIn(context, context.saves.Persister());
    // One frame, so that the service can start and find its listener, without which cues are not
    // played.
    Step();
    Sound::ForgetPosted();
  }
  // The situation is shared beyond a single test, so the answers that a test replaces must be put
  // back.
  ~AudioServiceTest() override { situation = situationBefore; }

  // What was posted since the last call, after the cooldown has passed.
  static std::vector<std::string> Heard() {
    // Time passes before the list is read, so what is posted meanwhile counts too.
    Run(0.2f);
    const std::vector<std::string> posted(Sound::Posted().begin(), Sound::Posted().end());
    Sound::ForgetPosted();
    return posted;
  }
  std::string Play(MusicTrackSelect select) {
    service->PlayTrack(select);
    Run(0.2f);
    return service->CurrentlyPlaying().startEvent.Name();
  }

  engine::Ref<OstrelAudioService> service = Build("Audio : audio_service")->Get<OstrelAudioService>();
  telemetry::TestTracking& tracking = telemetry::TestTracking::AddTo(context);
  AudioSettings& settings = Settings::AudioSettings();
  GameSituation& situation = GameSituation::Get();
  // Copied through the reference above, so it must stay declared after it.
  GameSituation situationBefore = situation;
};

TEST_F(AudioServiceTest, ACueIsHeldBackForAMomentUnlessItEndsSomething) {
  // Four triggers in successive frames fall within one cooldown, so the coin is heard once. Of the
  // names that follow, the six that end something all pass, and the empty one gives the single
  // warning.
  for (int frame = 0; frame < 4; ++frame, Step()) AudioEvents::CoinSpent.Trigger();
  for (const char* name : {"Stop_a", "Stop_a", "b_end", "b_end", "c_STOP", "c_STOP", ""}) AudioEventId(name).Trigger();
  EXPECT_THAT(Heard(), ElementsAre("PLAY_COIN_SPENT", "Stop_a", "Stop_a", "b_end", "b_end", "c_STOP", "c_STOP"));
  EXPECT_EQ(TakeWarnings().size(), 1u);
  // The cooldown ran out during Heard, so the same cue sounds again.
  AudioEvents::CoinSpent.Trigger();
  EXPECT_EQ(Heard().size(), 1u);
}

TEST_F(AudioServiceTest, SavingWhileTheMusicIsDuckedKeepsThePlayersVolume) {
  // Nothing was saved before, so this is the default: 0.631 times the scale of 100.
  EXPECT_FLOAT_EQ(Sound::Parameter(SoundIds::GAME_PARAMETERS::SFX_VOLUME), 63.1f);
  service->SetMusicVolume(0.5f);
  EXPECT_TRUE(service->TryDisableMusicVolume());
  EXPECT_FALSE(service->TryDisableMusicVolume());
  EXPECT_EQ(Sound::Parameter(SoundIds::GAME_PARAMETERS::MUSIC_VOLUME), 0);
  service->SaveAudioSettings();
  // What is written is the volume from before the ducking, not the 0 that the engine has at this
  // point.
  EXPECT_EQ(context.saves.Written<AudioServiceUserData>()->MusicVolume, 0.5f);
  EXPECT_TRUE(service->TryRestoreMusicVolume());
  EXPECT_EQ(Sound::Parameter(SoundIds::GAME_PARAMETERS::MUSIC_VOLUME), 50);
}

TEST_F(AudioServiceTest, EveryTrackIsHeardOnceBeforeAnyRepeats) {
  int changesByUser = 0;
  context.Subscribe<MusicTrackChangedByUserEvent>([&] { ++changesByUser; });
  // A braced list is evaluated from left to right, so round holds the tracks in the order they
  // were played.
  const std::vector<std::string> round = {Play(Auto), Play(Next), Play(Next)};
  EXPECT_EQ(std::set(round.begin(), round.end()).size(), 3u);
  // Going back leads from the third track to the second and then the first. Before that one
  // nothing was played, so all that is expected of a further step is another track.
  EXPECT_EQ(Play(Previous), round[1]);
  EXPECT_EQ(Play(Previous), round[0]);
  EXPECT_NE(Play(Previous), round[0]);
  // Two by Next and three by Previous; Auto is not a choice of the user.
  EXPECT_EQ(changesByUser, 5);
  for (int i = 0; i < 20; ++i) {
    const std::string before = service->CurrentlyPlaying().startEvent.Name();
    ASSERT_NE(Play(Auto), before);
  }
  // Index 1 is the second change, from the first track of the round to the second.
  EXPECT_THAT(tracking.events.at(1), testing::AllOf(HasSubstr(round[0]), HasSubstr(round[1]), HasSubstr("next")));
  // It takes a history and looping switched off to get as far as the check of the value.
  EXPECT_THROW(service->PlayTrack(MusicTrackSelect{9}), base::ArgumentOutOfRangeError);
}

TEST_F(AudioServiceTest, LoopingKeepsTheTrackAndACustomOneReplacesIt) {
  service->SetMusicStateWin();
  // The first call starts the bonus track; the second finds it playing and posts nothing.
  Play(Bonus);
  Play(Bonus);
  EXPECT_EQ(Sound::State(MusicState::GROUP), MusicState::STATE::MUSIC_PLAYLIST);
  service->SetLoopCurrentTrack(true);
  // Looping keeps the bonus track in spite of Next, so this is silent. After StopTrack the same
  // call starts it again.
  Play(Next);
  service->StopTrack();
  Play(Next);
  EXPECT_THAT(Heard(), ElementsAre("BONUS_PLAY", "BONUS_STOP", "BONUS_PLAY"));

  service->SetLoopCurrentTrack(false);
  settings.customTracks = {{"Winter", {"ITS_FROSTY_PLAY", "ITS_FROSTY_STOP"}}};
  situation.activeSkin = [] { return "Winter"; };
  service->PlayTrack(Custom, service->TryGetActiveSkinCustomTrack());
  EXPECT_THAT(Heard(), ElementsAre("BONUS_STOP", "ITS_FROSTY_PLAY"));
  // No track is passed along, so the service warns and takes the next one, which must differ from
  // the one playing.
  EXPECT_NE(Play(Custom), "ITS_FROSTY_PLAY");
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("no custom track provided")));
}

TEST_F(AudioServiceTest, AreasHaveTheirOwnSounds) {
  situation.areaNames = [] { return std::vector<std::string>{"park ", "Quiet", "Other"}; };
  settings.areaSounds = {{" Park", "PLAY_PARK", "STOP_PARK", {{"bench", "PLAY_BIKEIMPACT"}}}, {"Quiet"}};
  // Area 0 starts PLAY_PARK. Area 1 has an entry without sounds, so only STOP_PARK is heard. Area
  // 2 has no entry and gets the generic PLAY_SQUARE.
  for (const int area : {0, 1, 2}) service->PlayAreaAmbienceSound(area, true);
  situation.showsEndOfContentPostcard = [] { return true; };
  // The postcard goes before any area, so the current index does not matter: STOP_SQUARE, then
  // PLAY_BEACH. The first stop after it posts STOP_BEACH, the second nothing.
  service->PlayAreaAmbienceSound(true);
  service->StopAreaAmbienceSound();
  service->StopAreaAmbienceSound();
  EXPECT_THAT(Heard(), ElementsAre("PLAY_PARK", "STOP_PARK", "PLAY_SQUARE", "STOP_SQUARE", "PLAY_BEACH", "STOP_BEACH"));
  service->PlayAreaAddItemSound("bench", 0);
  // The task is "bench" in lower case, so this one gets the generic sound.
  service->PlayAreaAddItemSound("Bench", 0);
  EXPECT_THAT(Heard(), ElementsAre("PLAY_BIKEIMPACT", "PLAY_POSTCARD_ITEM_ADDED_GENERIC"));

  // Initialize waits for an inventory, so the check of the area names can run only from here on.
  // It minds case, hence the warning about an entry whose sounds were just heard.
  context.Add<economy::IInventoryService, economy::TestInventory>();
  InitializeServices();
  EXPECT_THAT(TakeWarnings(), ElementsAre("Invalid AreaIdentifiers in AreaSounds in AudioSettings: Park"));
}

TEST_F(AudioServiceTest, SpendingAndTheCardsAreHeard) {
  rules::IInventoryItem& coins = context.Add<economy::IInventoryService, economy::TestInventory>().GetCoins();
  InitializeServices();
  coins.ApplyDelta(50, nullptr);
  EXPECT_THAT(Heard(), ElementsAre());
  coins.ApplyDelta(-5, nullptr);
  AudioEventsForwarderService forwarder(service.Get());
  const rules::CardDrawnEvent drawn{};
  forwarder.PostProcess({framework::EventType::Of<rules::CardDrawnEvent>(), &drawn});
  // A repeat within the cooldown, so it is held back. The event after it has a type without a cue;
  // its payload is of another type, which plays no part as the forwarder reads only the type.
  forwarder.PostProcess({framework::EventType::Of<rules::CardDrawnEvent>(), &drawn});
  forwarder.PostProcess({framework::EventType::Of<MusicTrackChangedByUserEvent>(), &drawn});
  EXPECT_THAT(Heard(), ElementsAre("PLAY_COIN_SPENT", "PLAY_CARD_DRAWN"));
}

TEST_F(AudioServiceTest, AScreenHasMusicOfItsOwnForAsLongAsItIsThere) {
  // The object is active once it is built, which starts its music; switching it off posts the
  // other event.
  const auto screen = Build("Screen world +Interlude start=CUP_PLAY stop=CUP_STOP");
  EXPECT_THAT(Heard(), ElementsAre("CUP_PLAY"));
  screen->SetActive(false);
  EXPECT_THAT(Heard(), ElementsAre("CUP_STOP"));
}

TEST_F(AudioServiceTest, ATimelineSoundsOnceAPlayAndCanBeSkippedToItsEnd) {
  const auto director = Build(R"(Show world +Timeline
  timeline 1
    track Move
      position.x  0 7
    track Sounds
      sound 0 PLAY_LOGO
      sound 0.02 PLAY_LOGO)")
                            ->Get<engine::Timeline>();
  // The sound at 0.02 repeats the one at 0 within the cooldown. It is held back because the
  // service plays the sounds of timelines too.
  TimelineController::PlayDirectorFromStart(*director);
  EXPECT_THAT(Heard(), ElementsAre("PLAY_LOGO"));
  TimelineController::StopAtEnd(*director);
  EXPECT_EQ(director->Place().Position().x, 7);

  // Tracks count from 0: 1 is Sounds, and 2 is past the last, which gives an error and mutes
  // nothing.
  TimelineController::MuteTrackByIndex(*director, 1, true);
  TimelineController::MuteTrackByIndex(*director, 2, true);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Invalid track index or timeline.")));
  director->Play();
  EXPECT_THAT(Heard(), ElementsAre());
  // Move was not muted, so playing again has taken x away from the 7 where StopAtEnd had left it.
  EXPECT_LT(director->Place().Position().x, 7);
}

}  // namespace
}  // namespace audio
