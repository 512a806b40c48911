/*
 * Checks the path from recipe text to heard sound: a bank is read, a recording synthesized, a
 * mixer asked for samples, and these are measured. Most tests call the mixer directly, so the
 * length of `samples` is the clock and no sound device is needed. The studio tests run its real
 * thread and wait for `IsReady`. The last two go through `Sound`, whose device is picked by
 * environment variables set before it opens.
 */
#include "engine/sound/sound.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>
#include <utility>

#include "base/errors.h"
#include "engine/platform/files.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound/studio.h"
#include "engine/testing/test_world.h"

namespace engine {
namespace {

SoundBank BankOf(const std::string& text) {
  SoundBank bank;
  bank.Read("bus effects\ninstrument organ release=0.01 decay=60\n" + text, "test.sounds");
  return bank;
}

// Takes the recipe whose name sorts first, and makes it on this thread without a studio.
std::shared_ptr<Recording> Recorded(const std::string& text) {
  auto recording = std::make_shared<Recording>(BankOf(text).recipes.begin()->second);
  recording->Make();
  return recording;
}

Samples Mixed(Mixer& mixer, float seconds) {
  Samples samples(static_cast<size_t>(seconds * sampleRate));
  mixer.Mix(samples);
  return samples;
}

int Oscillations(const Samples& samples) {
  int count = 0;
  // A rise through zero happens once a period, so a plain tone of 440 Hz counts about 440 a
  // second.
  for (size_t i = 1; i < samples.size(); ++i) count += samples[i - 1].left < 0 && samples[i].left >= 0;
  return count;
}

const std::string tone = "sound tone room=0 loop=1\n  organ step=1 A4";

TEST(Sound, NotesStandWhereTheRecipeSays) {
  // At tempo 120 a step lasts half a second. A round has four steps and three notes: the chord,
  // held for two steps by the dash, a rest and Bb3. The second round begins at 0.5 + 2 seconds, so
  // its Bb3 starts at 2.5 + 1.5 = 4.
  const SoundBank bank = BankOf("sound tune tempo=120\n  organ at=1 times=2 step=1 C4+F#4 - # a comment\n  | . Bb3");
  const std::vector<Note>& notes = bank.recipes.at("tune").phrases[0].notes;
  ASSERT_EQ(notes.size(), 6u);
  EXPECT_THAT(notes[1], testing::FieldsAre(0.5f, 1, 66));
  EXPECT_THAT(notes[5], testing::FieldsAre(4, 0.5f, 58));
}

TEST(Sound, ABrokenRecipeIsRefusedWithItsLine) {
  for (const std::string text : {"  organ C4", "sound", "sound a bus=none", "sound a level=nan", "sound a lop=1",
                                 "play nothing on X", "instrument x tones=1:2:3:4", "hum"}) {
    EXPECT_THAT([&] { BankOf(text); }, testing::ThrowsMessage<base::FormatError>(testing::HasSubstr("test.sounds:3")))
        << text;
  }
  EXPECT_THROW(BankOf("sound a\n  organ H4"), base::FormatError);
  EXPECT_THROW(BankOf("sound a\n  organ step=32 times=256 C4"), base::FormatError);
}

TEST(Sound, TheMixerPlaysAtPitchAndVolume) {
  Mixer mixer;
  // Twelve semitones up turn the 440 Hz of A4 into 880.
  mixer.Play(Recorded(tone), 1, 12, 1);
  const Samples loud = Mixed(mixer, 2);
  EXPECT_NEAR(Oscillations(loud), 2 * 880, 12);
  mixer.SetVolume("effects", 0.5f);
  // This tenth of a second is thrown away, so that the change of volume itself isn't measured.
  // Half the volume is 6 decibels less.
  Mixed(mixer, 0.1f);
  EXPECT_NEAR(Loudness(Mixed(mixer, 2)), Loudness(loud) - 6, 0.2f);
}

TEST(Sound, StoppingFadesAndACrowdNeverClips) {
  Mixer mixer;
  const auto recording = Recorded(tone);
  for (uint32_t event = 0; event < 40; ++event) mixer.Play(recording, event, 0, 1);
  EXPECT_THAT(Peak(Mixed(mixer, 0.3f)), testing::AllOf(testing::Gt(0.7f), testing::Lt(1)));
  mixer.StopAll();
  const Samples end = Mixed(mixer, 0.2f);
  for (size_t i = 1; i < end.size(); ++i) ASSERT_LT(std::abs(end[i].left - end[i - 1].left), 0.1f);
  EXPECT_EQ(Peak(Mixed(mixer, 0.1f)), 0);

  mixer.Play(recording, 1, 0, 1);
  // Nothing was mixed between playing and stopping, so not even a fade may be heard.
  mixer.Stop(1, 0.05f);
  EXPECT_EQ(Peak(Mixed(mixer, 0.1f)), 0);
}

TEST(Sound, MusicBeginsWhenTheStudioHasMadeIt) {
  Studio studio;
  Mixer mixer;
  const auto recording = studio.Request(BankOf(tone).recipes.at("tone"));
  mixer.Play(recording, 1, 0, 1);
  while (!recording->IsReady()) Mixed(mixer, 0.5f);
  EXPECT_GT(Peak(Mixed(mixer, 0.5f)), 0.05f);
}

TEST(Sound, OnlyMusicThatPlaysTakesMemory) {
  const SoundBank bank = BankOf(tone + "\nsound next room=0 loop=1\n  organ step=1 C4");
  Studio studio;
  Mixer mixer;
  auto first = studio.Request(bank.recipes.at("tone"));
  mixer.Play(first, 1, 0, 1);
  while (!first->IsReady()) std::this_thread::yield();
  // Once the next recording is ready, the worker has let go of the first. After the exchange
  // below, only the mixer can keep that alive.
  const auto next = studio.Request(bank.recipes.at("next"));
  while (!next->IsReady()) std::this_thread::yield();
  const std::weak_ptr<const Recording> playing = std::exchange(first, nullptr);
  Mixed(mixer, 0.9f);
  EXPECT_FALSE(playing.expired());
  // The recording must go at once, though the fade lasts half a second, so the fade can't depend
  // on it.
  mixer.Stop(1, 0.5f);
  EXPECT_TRUE(playing.expired());
  EXPECT_NEAR(Oscillations(Mixed(mixer, 0.4f)), 0.4f * 440, 2) << "What fades is still heard.";
}

TEST(Sound, GoesOnWithAndWithoutADevice) {
  for (const auto& [driver, opens] : {std::pair{"none", false}, {"dummy", true}}) {
    setenv("SDL_AUDIODRIVER", driver, 1);
    // The list of posted events outlasts a device, so each round has to start with an empty one.
    Sound::ForgetPosted();
    EXPECT_EQ(Sound::OpenDevice(), opens);
    Sound::Post("Unheard_Of");
    Sound::Post(SoundId("Play_Coin_Spent"));
    Sound::CloseDevice();
    EXPECT_THAT(Sound::Posted(), testing::ElementsAre("Unheard_Of", "PLAY_COIN_SPENT"));
  }
  unsetenv("SDL_AUDIODRIVER");
}

TEST(Sound, APostedEventReachesTheDevice) {
  TestWorld world;
  const std::string file = world.Folder() / "speakers.raw";
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  ASSERT_TRUE(Sound::OpenDevice());
  Sound::Post("PLAY_SFX_SLIDER_LP");
  // The disk driver writes raw samples, in which silence is all zero bytes. One other byte proves
  // that the event was heard.
  const auto isHeard = [&] { return Files::Read(file).value_or("").find_first_not_of('\0') != std::string::npos; };
  for (int tries = 0; tries < 1000 && !isHeard(); ++tries) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  Sound::CloseDevice();
  unsetenv("SDL_AUDIODRIVER");
  EXPECT_TRUE(isHeard());
}

}  // namespace
}  // namespace engine
