#include <gmock/gmock.h>

#include <future>
#include <numeric>
#include <regex>

#include "audio/sound_ids.h"
#include "engine/platform/files.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound/synthesizer.h"

namespace audio {
namespace {

using namespace engine;

// The sharpest kink in the wave, against the usual ones of the millisecond around it. A click is a lone kink.
float SharpestLoneKink(const Samples& samples, bool loops) {
  constexpr size_t reach = 32;
  std::vector<float> wave(2 * reach);
  if (loops) std::ranges::transform(std::span(samples).last(wave.size()), wave.begin(), &StereoSample::left);
  for (const StereoSample& sample : samples) wave.push_back(sample.left);
  if (!loops) wave.resize(wave.size() + 2 * reach);
  std::vector<float> kinks;
  for (size_t i = 2; i < wave.size(); ++i) kinks.push_back(std::abs(wave[i] - 2 * wave[i - 1] + wave[i - 2]));
  double around = std::accumulate(kinks.begin(), kinks.begin() + 2 * reach, 0.0);
  float sharpest = 0;
  for (size_t i = reach; i + reach < kinks.size(); ++i) {
    sharpest = std::max(sharpest, kinks[i] / static_cast<float>(around / (2 * reach) + 0.0002));
    around += kinks[i + reach] - kinks[i - reach];
  }
  return sharpest;
}

void ExpectCleanAndEven(const Recipe& recipe) {
  SCOPED_TRACE(recipe.name);
  const Samples samples = Synthesize(recipe);
  ASSERT_FALSE(samples.empty());
  EXPECT_LT(Peak(samples), 0.9f);
  EXPECT_LT(SharpestLoneKink(samples, recipe.loopSeconds > 0), 8);
  const bool isBackground = recipe.bus == "ambience" || recipe.name == "afterglow";
  EXPECT_NEAR(Loudness(samples), isBackground ? -34 : -22.5, isBackground ? 2 : 5);
}

TEST(Sounds, NothingClipsClicksOrStandsOut) {
  const SoundBank bank = SoundBank::Load(Files::Shipped() / "sounds");
  std::vector<std::future<void>> music;
  for (const auto& [name, recipe] : bank.recipes) {
    if (recipe.bus == "music") music.push_back(std::async(std::launch::async, &ExpectCleanAndEven, recipe));
  }
  for (const auto& [name, recipe] : bank.recipes) {
    if (recipe.bus != "music") ExpectCleanAndEven(recipe);
  }
  EXPECT_GE(music.size(), 3u);
}

TEST(Sounds, ACutOffToneCountsAsAClick) {
  Samples samples = Synthesize({.phrases = {{.notes = {Note{}}}}, .room = 0});
  EXPECT_LT(SharpestLoneKink(samples, false), 8);
  samples.resize(static_cast<size_t>(std::ranges::max_element(samples, {}, &StereoSample::left) - samples.begin()));
  EXPECT_GT(SharpestLoneKink(samples, false), 8);
}

TEST(Sounds, EveryNameInTheCataloguesAndSettingsIsAnEvent) {
  const Files::Path project = std::filesystem::canonical(Files::Shipped()).parent_path();
  const std::regex name(R"re([("]((?:PLAY|STOP|CHANGE)_\w+|\w+_(?:PLAY|STOP|LP_START))[)"])re", std::regex::icase);
  for (const char* file :
       {"src/contracts/audio/audio_events.h", "src/audio/sound_ids.h", "assets/settings/audio_settings.json"}) {
    const std::string text = Files::Read(project / file).value();
    int count = 0;
    for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found, ++count) {
      EXPECT_TRUE(Sound::Knows(found->str(1))) << file << ": " << found->str(1);
    }
    EXPECT_GT(count, 40) << file;
  }
}

TEST(Sounds, IdentifiersAreHashesOfTheNames) {
  EXPECT_EQ(SoundIds::BANKS::INIT, 1355168291u);
  EXPECT_EQ(SoundIds::BANKS::MAIN_SOUNDBANK, 2228651116u);
  EXPECT_EQ(SoundIds::STATES::POSTCARD_AMBIENCE::STATE::NONE, 748895195u);
}

}  // namespace
}  // namespace audio
