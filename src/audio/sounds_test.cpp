/*
 * Checks the shipped sounds by measuring them instead of by ear. Recipes from the sound bank are
 * synthesized into samples, from which peak, kinks, loudness and holes are read. The tunes are
 * also compared on paper: their melodies become one string per bar, with the bar length taken from
 * the text of the sound file, and equal strings count as repeats. The last tests compare names and
 * ids in the sources with what the sound engine knows. Nothing is shared between the tests; those
 * that need the bank load it anew.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <array>
#include <future>
#include <map>
#include <numeric>
#include <regex>

#include "audio/sound_ids.h"
#include "engine/platform/files.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound/synthesizer.h"

namespace audio {
namespace {

using namespace engine;

SoundBank ShippedBank() {
  return SoundBank::Load(Files::Shipped() / "sounds");
}

// The sharpest kink in the wave, against the usual ones of the millisecond around it. A click is a lone kink.
float SharpestLoneKink(const Samples& samples, bool loops) {
  // The kinks are second differences, kept in a ring of 64 with their running sum, and each is
  // judged once 32 newer ones are known. A lone kink of 0.1 in a still wave gives 0.1 / (0.1 / 64
  // + 0.0002), about 57, while an evenly rough wave stays near 1.
  constexpr size_t reach = 32;
  std::array<float, 2 * reach> kinks = {};
  // A loop is entered 64 samples before its end, so the seam is judged among its true neighbours.
  // It therefore needs at least 64 samples, or this subtraction wraps.
  const size_t start = loops ? samples.size() - kinks.size() : 0;
  double around = 0;
  float sharpest = 0;
  float last = 0;
  float lastStep = 0;
  for (size_t i = 0; i < samples.size() + kinks.size(); ++i) {
    const size_t place = start + i;
    // A sound that doesn't loop is followed by 64 zeros, so an end that breaks off above silence
    // shows as a kink.
    const float value = loops ? samples[place % samples.size()].left : i < samples.size() ? samples[i].left : 0;
    const float step = value - last;
    float& kink = kinks[i % kinks.size()];
    around -= kink;
    // The first two values have no true predecessors to make a second difference from, so they
    // count as smooth.
    kink = i < 2 ? 0 : std::abs(step - lastStep);
    around += kink;
    last = value;
    lastStep = step;
    // In a loop the first round only fills the ring; a mean over fewer kinks would make the ratio
    // too large.
    if (loops && i < kinks.size()) continue;
    const float middle = kinks[(i + reach) % kinks.size()];
    // The small addend keeps silence from dividing by zero and faint noise from counting as a
    // click.
    sharpest = std::max(sharpest, middle / static_cast<float>(around / (2 * reach) + 0.0002));
  }
  return sharpest;
}

// The share of the time in which a speaker without any bass, as a phone's is, falls 20 dB below its usual loudness.
float ShareOfHoles(const Samples& samples) {
  // Windows of 30 ms. A remainder at the end is dropped, and the sound must fill at least one
  // window for the mean to exist.
  constexpr size_t window = sampleRate * 3 / 100;
  constexpr float bassShare = 0.0427f;  // of a filter at 300 Hz
  float bass = 0;
  float moreBass = 0;
  std::vector<double> energies(samples.size() / window);
  for (size_t i = 0; i < energies.size() * window; ++i) {
    // One speaker plays the sum of both sides, so what is opposite in them cancels here too.
    const float middle = samples[i].left + samples[i].right;
    bass += bassShare * (middle - bass);
    // A second low pass runs on what the first one left over. Taking both away cuts the bass more
    // steeply than one filter would.
    moreBass += bassShare * (middle - bass - moreBass);
    energies[i / window] += std::pow(middle - bass - moreBass, 2);
  }
  const double usual = std::accumulate(energies.begin(), energies.end(), 0.0) / static_cast<double>(energies.size());
  // The energies are squares, so 20 dB below is a hundredth.
  const auto holes = std::ranges::count_if(energies, [&](double energy) { return energy < usual / 100; });
  return static_cast<float>(holes) / static_cast<float>(energies.size());
}

bool IsTune(const Recipe& recipe) {
  return recipe.loopSeconds > 0 && (recipe.bus == "music" || recipe.bus == "interlude");
}

void ExpectCleanAndEven(const Recipe& recipe) {
  SCOPED_TRACE(recipe.name);
  const Samples samples = Synthesize(recipe);
  // Leaves this function at once, since the measurements below need samples.
  ASSERT_FALSE(samples.empty());
  EXPECT_LT(Peak(samples), 0.9f);
  EXPECT_LT(SharpestLoneKink(samples, recipe.loopSeconds > 0), 8);
  const bool isBackground = recipe.bus == "ambience";
  // Ambience has to lie between -33 and -29, everything else between -27.5 and -17.5.
  EXPECT_NEAR(Loudness(samples), isBackground ? -31 : -22.5, isBackground ? 2 : 5);
  if (IsTune(recipe)) {
    EXPECT_LT(ShareOfHoles(samples), 0.1f);
  }
}

TEST(Sounds, NothingClipsClicksOrStandsOutAndMusicHasNoHoles) {
  const SoundBank bank = ShippedBank();
  std::vector<std::future<void>> music;
  for (const auto& [name, recipe] : bank.recipes) {
    // Tunes are checked in parallel, each with its own copy of the recipe. A future from
    // std::async waits for its task when it is destroyed, so the test doesn't end before the last
    // tune is done.
    if (IsTune(recipe)) music.push_back(std::async(std::launch::async, &ExpectCleanAndEven, recipe));
  }
  for (const auto& [name, recipe] : bank.recipes) {
    if (!IsTune(recipe)) ExpectCleanAndEven(recipe);
  }
  EXPECT_GE(music.size(), 6u);
}

// What the melodies play in each bar.
using Bars = std::vector<std::string>;

bool IsMelody(const Phrase& phrase) {
  constexpr float middleC = 60;
  const auto isHigh = [](const Note& note) { return note.pitch >= middleC; };
  // Two neighbouring notes with one start are a chord, so this relies on notes of a chord standing
  // side by side.
  const bool hasChords = std::ranges::adjacent_find(phrase.notes, {}, &Note::start) != phrase.notes.end();
  // A phrase without notes passes too, but adds nothing to the bars.
  return !phrase.instrument.overtones.empty() && !hasChords && std::ranges::all_of(phrase.notes, isHigh);
}

Bars BarsOf(const Recipe& tune, double barSeconds) {
  constexpr double gridInBar = 48;
  Bars bars(static_cast<size_t>(std::lround(tune.loopSeconds / barSeconds)));
  for (const Phrase& phrase : tune.phrases) {
    if (!IsMelody(phrase)) continue;
    for (const Note& note : phrase.notes) {
      // Rounding to 48ths makes equal bars give equal text in spite of small errors in the
      // seconds. With bars of 2 s, a note at 3 s has place 72, which is step 24 of bar 1.
      const auto place = std::lround(note.start / barSeconds * gridInBar);
      // Only start and pitch are written, so bars that differ just in note lengths count as equal.
      // A note past the loop's end makes at() throw.
      bars.at(static_cast<size_t>(place / gridInBar)) += fmt::format("{}:{} ", place % 48, note.pitch);
    }
  }
  return bars;
}

// The tunes of the playlist, by name. How long a bar is, only the text tells: by the first bar of the first melody.
std::map<std::string, Bars> PlaylistBars(const SoundBank& bank) {
  const std::string text = Files::Read(Files::Shipped() / "sounds/music.sounds").value();
  // Takes the name, the tempo, the step and the first bar from three lines in a row: the sound,
  // its first phrase and that phrase's notes.
  const std::regex opening(R"(sound (\S+) bus=music tempo=(\S+).*\n.* step=(\S+).*\n +\| ([^|]+) \|)");
  std::map<std::string, Bars> tunes;
  for (std::sregex_iterator found(text.begin(), text.end(), opening), end; found != end; ++found) {
    const std::string firstBar = found->str(4);
    // Single spaces part the steps, so 7 spaces mean 8 steps. With step=0.5 and tempo=120 the bar
    // lasts 8 * 0.5 * 60 / 120 = 2 s.
    const auto steps = static_cast<double>(std::ranges::count(firstBar, ' ') + 1);
    const double barSeconds = steps * std::stod(found->str(3)) * 60 / std::stod(found->str(2));
    tunes[found->str(1)] = BarsOf(bank.recipes.at(found->str(1)), barSeconds);
  }
  return tunes;
}

TEST(Sounds, AtMostHalfOfATunesBarsComeAgain) {
  const std::map<std::string, Bars> tunes = PlaylistBars(ShippedBank());
  EXPECT_GE(tunes.size(), 6u);
  for (const auto& [name, bars] : tunes) {
    // Each copy counts, the first included: A A B C has 2 such bars of 4 and just passes. Silent
    // bars are no repeats.
    const auto comesAgain = [&](const std::string& bar) { return !bar.empty() && std::ranges::count(bars, bar) > 1; };
    EXPECT_LE(std::ranges::count_if(bars, comesAgain) * 2, std::ssize(bars)) << name;
  }
}

// Every return to the home screen begins another tune.
TEST(Sounds, AThemeIsHeardAtMostFortyTimesAnHour) {
  const SoundBank bank = ShippedBank();
  for (const float secondsBetweenVisits : {90, 120, 150, 180, 300}) {
    float themes = 0;
    float tunes = 0;
    for (const auto& [name, bars] : PlaylistBars(bank)) {
      const double barSeconds = bank.recipes.at(name).loopSeconds / static_cast<double>(bars.size());
      // The tenth of a second keeps a bar that starts just as the visit ends from being counted
      // through rounding.
      for (size_t bar = 0; static_cast<double>(bar) * barSeconds < secondsBetweenVisits - 0.1; ++bar) {
        const auto at = [&](size_t index) { return bars[index % bars.size()]; };
        // The theme is the first two bars in a row. Bar 0 matches itself, so each visit hears it
        // at least once.
        themes += at(bar) == at(0) && at(bar + 1) == at(1);
      }
      ++tunes;
    }
    // Visits of 90 s make 40 an hour, which leaves room for one theme in each. At 300 s there are
    // 12, so a tune may average 3.3 themes a visit.
    EXPECT_LE(themes / tunes * 3600 / secondsBetweenVisits, 40) << secondsBetweenVisits;
  }
}

TEST(Sounds, ACutOffToneCountsAsAClick) {
  Samples samples = Synthesize({.phrases = {{.notes = {Note{}}}}, .room = 0});
  EXPECT_LT(SharpestLoneKink(samples, false), 8);
  // Cuts right before the highest sample, where the fall to the zeros after the end is steep.
  samples.resize(static_cast<size_t>(std::ranges::max_element(samples, {}, &StereoSample::left) - samples.begin()));
  EXPECT_GT(SharpestLoneKink(samples, false), 8);
}

TEST(Sounds, EveryNameInTheCataloguesAndSettingsIsAnEvent) {
  const Files::Path project = std::filesystem::canonical(Files::Shipped()).parent_path();
  // Names count only between quotes or parentheses, in either case of letters. The raw string has
  // the delimiter "re" because the pattern itself holds a parenthesis followed by a quote.
  const std::regex name(R"re([("]((?:PLAY|STOP|CHANGE)_\w+|\w+_(?:PLAY|STOP|LP_START))[)"])re", std::regex::icase);
  for (const char* file :
       {"src/contracts/audio/audio_events.h", "src/audio/sound_ids.h", "assets/settings/audio_settings.json"}) {
    const std::string text = Files::Read(project / file).value();
    int count = 0;
    for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found, ++count) {
      EXPECT_TRUE(Sound::Knows(found->str(1))) << file << ": " << found->str(1);
    }
    // Without this, a pattern that no longer matches the file would pass unnoticed.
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
