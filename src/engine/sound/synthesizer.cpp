/*
 * Turns a recipe into stereo samples. Each note becomes a mono wave of sine overtones and filtered
 * noise, which its phrase adds to a common buffer with gain and pan. Then come the room, the loop
 * or the trimmed end, and last the loudness. That order matters: the reverberation must exist
 * before a loop is folded, and loudness must be measured on the finished sound. Waves are computed
 * in whole blocks, and the buffer has spare room for that.
 */
#include "engine/sound/synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>
#include <span>
#include <utility>

#include "engine/platform/memory.h"

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float fallToSilence = 6.9f;  // e to the minus this is a thousandth
constexpr float roomSeconds = 0.9f;
constexpr float highestFrequency = 14000;
constexpr size_t blockSize = 32;  // pitch and envelope are computed once a block
// Must divide `blockSize`, or `AddSwing` would write past the end of its block.
constexpr size_t samplesAtOnce = 4;

using Wave = std::vector<float>;

size_t SampleCount(float seconds) {
  // Multiplied as a double, since a float can't hold every whole number above 16777216, which is
  // about 380 seconds of samples.
  return static_cast<size_t>(std::lround(static_cast<double>(seconds) * sampleRate));
}

// Half a cosine wave from 0 to 1, level at both ends so that a fade has no corner that clicks. A
// quarter of the way gives 0.15, half gives 0.5.
float SoftRamp(float progress) {
  if (progress <= 0) return 0;
  return progress < 1 ? 0.5f - 0.5f * std::cos(pi * progress) : 1;
}

// The course of one note's pitch and volume.
class NoteShape {
 public:
  // Keeps references, so the instrument and the note must outlive the shape.
  NoteShape(const Instrument& instrument, const Note& note) : instrument(instrument), note(note) {}

  // With a release the note is held for its length and then let go. Without one it is struck and
  // rings out, and its length has no effect.
  float Seconds() const {
    return instrument.release > 0 ? note.length + instrument.release : instrument.attack + instrument.decay;
  }

  // Bend, glide and vibrato are in semitones. The bend is gone almost at once, with 1% left after
  // a tenth of a second, while the glide grows evenly and is complete at the note's end. Pitch 69
  // is 440 Hz, and 81 is 880.
  float FrequencyAt(float time) const {
    const float bend = instrument.bend * std::exp(-time * 45);
    const float glide = instrument.glide * time / Seconds();
    const float vibrato = instrument.vibrato * std::sin(2 * pi * instrument.vibratoRate * time);
    return 440 * std::exp2((note.pitch + bend + glide + vibrato - 69) / 12);
  }

  // With a haste of 1 the fall reaches a thousandth when the note has rung for `decay` seconds; a
  // haste of 2 takes half as long. The last ramp brings the volume to exactly 0 at the end, over
  // the release or the last fifth of the decay.
  float VolumeAt(float time, float haste) const {
    const float ringing = std::max(0.0f, time - instrument.attack);
    const float fall = std::exp(-fallToSilence * haste * ringing / instrument.decay);
    const float letGo = instrument.release > 0 ? instrument.release : instrument.decay * 0.2f;
    return SoftRamp(time / instrument.attack) * fall * SoftRamp((Seconds() - time) / letGo);
  }

 private:
  const Instrument& instrument;
  const Note& note;
};

float TimeOf(size_t sample) {
  return static_cast<float>(sample) / sampleRate;
}

// A direction. Its sine swings as it is turned.
struct Turn {
  explicit Turn(float angle) : sine(std::sin(angle)), cosine(std::cos(angle)) {}

  void By(const Turn& other) {
    // The sum formulas for sine and cosine, which spare a call of `sin` per sample. Both need the
    // old sine, so the new one waits in a variable.
    const float turnedSine = sine * other.cosine + cosine * other.sine;
    cosine = cosine * other.cosine - sine * other.sine;
    sine = turnedSine;
  }

  float sine;
  float cosine;
};

// Adds a swing whose volume runs from one value to the other. A few samples are turned side by side, which takes no
// longer than one.
void AddSwing(float* block, Turn& phase, const Turn& step, float volume, float lastVolume) {
  std::array<float, samplesAtOnce> sines;
  std::array<float, samplesAtOnce> cosines;
  std::array<float, samplesAtOnce> volumes;
  const float change = (lastVolume - volume) / blockSize;
  // Turned four times below, it becomes the angle of four samples. Each lane starts one sample
  // after the one before and then leaps by four.
  Turn leap(0);
  for (size_t i = 0; i < samplesAtOnce; ++i) {
    sines[i] = phase.sine;
    cosines[i] = phase.cosine;
    volumes[i] = volume + change * static_cast<float>(i);
    phase.By(step);
    leap.By(step);
  }
  for (size_t start = 0; start < blockSize; start += samplesAtOnce) {
    for (size_t i = 0; i < samplesAtOnce; ++i) {
      block[start + i] += volumes[i] * sines[i];
      const float turnedSine = sines[i] * leap.cosine + cosines[i] * leap.sine;
      cosines[i] = cosines[i] * leap.cosine - sines[i] * leap.sine;
      sines[i] = turnedSine;
      volumes[i] += change * samplesAtOnce;
    }
  }
  // After eight leaps the first lane stands 32 samples on, where the next block begins. So the
  // wave goes on unbroken even if the next step differs.
  phase.sine = sines[0];
  phase.cosine = cosines[0];
}

void AddOvertone(Wave& wave, const NoteShape& shape, const Wave& frequencies, const Overtone& overtone) {
  Turn phase(0);
  float volume = shape.VolumeAt(0, overtone.haste);
  for (size_t start = 0; start < wave.size(); start += blockSize) {
    const float frequency = frequencies[start / blockSize] * overtone.ratio;
    // Overtones fade out between 10000 and 14000 Hz, half gone at 12000. Nothing gets near half
    // the sample rate, above which it would fold back as a false tone.
    const float level = overtone.level * SoftRamp((highestFrequency - frequency) / 4000);
    // The shape's volume at the end of one block is that at the start of the next, so it is
    // computed once for both.
    const float volumeBefore = std::exchange(volume, shape.VolumeAt(TimeOf(start + blockSize), overtone.haste));
    AddSwing(&wave[start], phase, Turn(2 * pi * frequency / sampleRate), level * volumeBefore, level * volume);
  }
}

class WhiteNoise {
 public:
  explicit WhiteNoise(uint32_t seed) : state(seed) {}

  float Next() {
    // Unsigned overflow is wanted here: the state wraps at 2 to the 32nd.
    state = state * 1664525u + 1013904223u;
    // The upper 24 bits fit a float exactly. Divided by 2 to the 23rd and less 1, they lie from -1
    // up to just below 1.
    return static_cast<float>(state >> 8) / (1 << 23) - 1;
  }

 private:
  uint32_t state;
};

// White noise through a band filter that follows the pitch, with the hiss above it taken off.
void AddNoise(Wave& wave, const NoteShape& shape, const Wave& frequencies, const Instrument& instrument,
              uint32_t seed) {
  WhiteNoise noise(seed);
  const float damping = 1 / instrument.sharpness;
  float low = 0;
  float band = 0;
  float softened = 0;
  for (size_t start = 0; start < wave.size(); start += blockSize) {
    // The lower bound keeps `tuning` above zero, as it is divided by below. The upper one holds it
    // near 0.7, since a filter of this kind runs away when tuned too high.
    const float frequency = std::clamp(frequencies[start / blockSize], 20.0f, 5000.0f);
    const float tuning = 2 * std::sin(pi * frequency / sampleRate);
    // The band's power grows with the tuning and shrinks with the damping. The root evens this
    // out, so that pitch and sharpness change the loudness little.
    const float level = instrument.noise * std::sqrt(2 * damping / tuning);
    float volume = level * shape.VolumeAt(TimeOf(start), 1);
    const float change = (level * shape.VolumeAt(TimeOf(start + blockSize), 1) - volume) / blockSize;
    float* block = &wave[start];
    for (size_t i = 0; i < blockSize; ++i) {
      low += tuning * band;
      band += tuning * (noise.Next() - low - damping * band);
      softened += tuning * (band - softened);
      block[i] += volume * softened;
      volume += change;
    }
  }
}

Wave PlayNote(const Instrument& instrument, const Note& note) {
  const NoteShape shape(instrument, note);
  // Rounded up to whole blocks, as the functions below fill nothing less. One second is 44100
  // samples, so 1379 blocks or 44128 samples; the surplus is silent because the shape has ended.
  Wave frequencies(SampleCount(shape.Seconds()) / blockSize + 1);
  for (size_t block = 0; block < frequencies.size(); ++block) {
    frequencies[block] = shape.FrequencyAt(TimeOf(block * blockSize));
  }
  Wave wave(frequencies.size() * blockSize);
  for (const Overtone& overtone : instrument.overtones) AddOvertone(wave, shape, frequencies, overtone);
  // The seed hangs on the pitch alone, so a note hisses the same way each time it is made.
  if (instrument.noise > 0) AddNoise(wave, shape, frequencies, instrument, static_cast<uint32_t>(note.pitch * 7919));
  return wave;
}

// Room for the last note to die away in, and for the reverberation after it.
size_t LongestSampleCount(const Recipe& recipe) {
  float end = 0;
  for (const Phrase& phrase : recipe.phrases) {
    for (const Note& note : phrase.notes) {
      end = std::max(end, note.start + NoteShape(phrase.instrument, note).Seconds());
    }
  }
  // `AddPhrase` writes without checking bounds. A wave can be up to a block longer than its note,
  // and rounding start and length apart can add a sample; two blocks cover both.
  return SampleCount(end) + 2 * blockSize + (recipe.room > 0 ? SampleCount(roomSeconds) : 0);
}

void AddPhrase(Samples& samples, const Phrase& phrase) {
  // Pan runs from -1 to 1 and the angle from 0 to 90 degrees, so the power of both sides together
  // stays the same. In the middle each gets 0.71 of the gain.
  const float angle = (phrase.pan + 1) * pi / 4;
  const float left = phrase.gain * std::cos(angle);
  const float right = phrase.gain * std::sin(angle);
  std::map<std::pair<float, float>, Wave> played;
  for (const Note& note : phrase.notes) {
    // Repeated notes share a wave. Where length has no effect the key holds 0, so long and short
    // notes of one pitch share it too. A wave that has been played is never empty, as it has at
    // least one block.
    Wave& wave = played[{note.pitch, phrase.instrument.release > 0 ? note.length : 0}];
    if (wave.empty()) wave = PlayNote(phrase.instrument, note);
    StereoSample* target = &samples[SampleCount(note.start)];
    for (const float value : std::span<const float>(wave)) {
      target->left += value * left;
      target->right += value * right;
      ++target;
    }
  }
}

// Repeats what it hears, each time softer and duller.
class Echo {
 public:
  // The feedback is chosen so that echoes of every delay fall to a thousandth in `roomSeconds`. A
  // delay of 1187 samples is 0.027 seconds and gives 0.81; longer delays come round less often and
  // get less.
  explicit Echo(size_t delay) : line(delay), feedback(std::exp(-fallToSilence * TimeOf(delay) / roomSeconds)) {}

  float Next(float heard) {
    const float echo = line[position];
    dull += 0.6f * (echo - dull);
    line[position] = heard + dull * feedback;
    position = position + 1 < line.size() ? position + 1 : 0;
    return echo;
  }

 private:
  Wave line;
  float feedback;
  float dull = 0;
  size_t position = 0;
};

// Blurs single echoes into a tail.
class Diffuser {
 public:
  explicit Diffuser(size_t delay) : line(delay) {}

  float Next(float heard) {
    const float before = line[position];
    line[position] = heard + 0.5f * before;
    // Taking off half of what was just stored lets all frequencies through equally loud, so the
    // sound is spread in time but not coloured.
    const float blurred = before - 0.5f * line[position];
    position = position + 1 < line.size() ? position + 1 : 0;
    return blurred;
  }

 private:
  Wave line;
  size_t position = 0;
};

// The two ears get rooms of slightly different size, which makes the sound wide.
void AddRoom(Samples& samples, float StereoSample::* ear, size_t stretch, float share) {
  // The delays are uneven so that the echoes seldom fall together.
  std::array echoes = {Echo(1187 + stretch), Echo(1361 + stretch), Echo(1499 + stretch), Echo(1663 + stretch)};
  std::array diffusers = {Diffuser(241 + stretch), Diffuser(557 + stretch)};
  for (StereoSample& sample : samples) {
    float wet = 0;
    for (Echo& echo : echoes) wet += echo.Next(sample.*ear);
    for (Diffuser& diffuser : diffusers) wet = diffuser.Next(wet);
    sample.*ear += wet * share / 4;
  }
}

// What rings past the end of a loop belongs to its next round.
void FoldIntoLoop(Samples& samples, size_t length) {
  for (size_t i = length; i < samples.size(); ++i) {
    // With a loop of 44100 samples, sample 88300 lands on 100, so a long tail may go round several
    // times. A sound shorter than the loop is filled up with silence by `resize`.
    samples[i % length].left += samples[i].left;
    samples[i % length].right += samples[i].right;
  }
  samples.resize(length);
}

void Amplify(StereoSample& sample, float gain) {
  sample.left *= gain;
  sample.right *= gain;
}

void CutSilentEnd(Samples& samples) {
  const float silence = Peak(samples) / 1000;
  // For a silent sound the limit is 0 and everything goes, which leaves it empty; the fade then
  // has no samples either.
  while (!samples.empty() && std::abs(samples.back().left) + std::abs(samples.back().right) <= silence) {
    samples.pop_back();
  }
  // The cut may leave a small step, so the last hundredth of a second is led down to 0.
  const size_t fade = std::min(samples.size(), SampleCount(0.01f));
  for (size_t i = 0; i < fade; ++i) {
    Amplify(samples[samples.size() - 1 - i], static_cast<float>(i) / static_cast<float>(fade));
  }
}

void SetLoudness(Samples& samples, float decibels) {
  const float peak = Peak(samples);
  // Silence has no gain that would make it louder, and the division below needs a peak.
  if (peak == 0) return;
  // From -25 to -19 decibels takes a gain of 2. If the peak is 0.5, the limit of 0.85 allows only
  // 1.7, and the sound stays quieter than asked.
  const float gain = std::min(std::pow(10.0f, (decibels - Loudness(samples)) / 20), highestPeak / peak);
  for (StereoSample& sample : samples) Amplify(sample, gain);
}

}  // namespace

Samples Synthesize(const Recipe& recipe) {
  const size_t count = LongestSampleCount(recipe);
  Samples samples;
  ReserveMuch(samples, count);
  samples.resize(count);
  for (const Phrase& phrase : recipe.phrases) AddPhrase(samples, phrase);
  if (recipe.room > 0) {
    AddRoom(samples, &StereoSample::left, 0, recipe.room);
    AddRoom(samples, &StereoSample::right, 29, recipe.room);
  }
  if (const size_t loop = SampleCount(recipe.loopSeconds); loop > 0) {
    FoldIntoLoop(samples, loop);
  } else {
    CutSilentEnd(samples);
  }
  SetLoudness(samples, commonLoudness + recipe.level);
  return samples;
}

float Loudness(const Samples& samples) {
  const size_t window = SampleCount(0.1f);
  Wave energies(window);
  float bass = 0;
  double sum = 0;
  // Above zero, so that the logarithm of silence is finite.
  double loudest = 1e-12;
  for (size_t i = 0; i < samples.size(); ++i) {
    const float middle = (samples[i].left + samples[i].right) / 2;
    bass += 0.03f * (middle - bass);
    const float energy = (middle - bass) * (middle - bass);
    // `energies` is a ring of the last tenth of a second: the new value comes in and the one it
    // replaces leaves. The sum is a double to keep rounding errors from piling up.
    sum += energy - std::exchange(energies[i % window], energy);
    loudest = std::max(loudest, sum);
  }
  return static_cast<float>(10 * std::log10(loudest / static_cast<double>(window)));
}

float Peak(const Samples& samples) {
  float peak = 0;
  for (const StereoSample& sample : samples) {
    // `fmax` passes over a NaN instead of returning it.
    peak = std::fmax(peak, std::fmax(std::fabs(sample.left), std::fabs(sample.right)));
  }
  return peak;
}

}  // namespace engine
