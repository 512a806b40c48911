#include "engine/sound/sound_bank.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <fstream>
#include <optional>
#include <sstream>

#include "base/errors.h"
#include "engine/sound/sound.h"

namespace engine {
namespace {

constexpr float longestRecipeSeconds = 240;
constexpr size_t mostNotesInPhrase = 4096;

using Words = std::vector<std::string_view>;

Words Split(std::string_view text, std::string_view separators) {
  Words words;
  for (size_t start = text.find_first_not_of(separators); start != std::string_view::npos;) {
    const size_t end = text.find_first_of(separators, start);
    words.push_back(text.substr(start, end - start));
    start = text.find_first_not_of(separators, end);
  }
  return words;
}

// A line of a .sounds file with the lines that continue it, as plain words and key=value options.
class Statement {
 public:
  Statement(std::string place, bool isIndented) : isIndented(isIndented), place(std::move(place)) {}

  void Add(const Words& more) {
    for (const std::string_view word : more) {
      if (const size_t equals = word.find('='); equals != std::string_view::npos) {
        options[word.substr(0, equals)] = word.substr(equals + 1);
      } else if (word != "|") {
        words.push_back(word);
      }
    }
  }

  [[noreturn]] void Fail(std::string_view expected, std::string_view found) const {
    throw base::FormatError(fmt::format("{}: expected {}, found '{}'", place, expected, found));
  }

  std::string_view Word(size_t index, std::string_view expected) const {
    if (index >= words.size()) Fail(expected, "");
    return words[index];
  }

  float Number(std::string_view text, float least, float most) const {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !(value >= least && value <= most)) {
      Fail(fmt::format("a number from {} to {}", least, most), text);
    }
    return value;
  }

  std::optional<std::string_view> Take(std::string_view key) {
    const auto option = options.extract(key);
    return option ? std::optional(option.mapped()) : std::nullopt;
  }

  void Take(std::string_view key, float& value, float least, float most) {
    if (const auto text = Take(key)) value = Number(*text, least, most);
  }

  void ExpectNoMoreOptions() const {
    if (!options.empty()) Fail("a known option", options.begin()->first);
  }

  bool isIndented;
  Words words;

 private:
  std::string place;
  std::map<std::string_view, std::string_view> options;
};

std::vector<Statement> StatementsOf(std::string_view text, const std::string& fileName) {
  std::vector<Statement> statements;
  for (int number = 1; !text.empty(); ++number) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    Words words = Split(line, " \t\r");
    words.erase(std::ranges::find_if(words, [](std::string_view word) { return word[0] == '#'; }), words.end());
    if (words.empty()) continue;
    const bool continues = words[0] == "|" && !statements.empty();
    if (!continues) statements.emplace_back(fmt::format("{}:{}", fileName, number), line[0] == ' ');
    statements.back().Add(words);
  }
  return statements;
}

std::vector<Overtone> OvertonesOf(const Statement& statement, std::string_view text) {
  std::vector<Overtone> overtones;
  for (const std::string_view entry : Split(text, ",")) {
    const Words numbers = Split(entry, ":");
    if (numbers.empty() || numbers.size() > 3 || overtones.size() == 16) statement.Fail("RATIO:LEVEL:HASTE", entry);
    Overtone& overtone = overtones.emplace_back();
    overtone.ratio = statement.Number(numbers[0], 0.1f, 40);
    if (numbers.size() > 1) overtone.level = statement.Number(numbers[1], 0, 4);
    if (numbers.size() > 2) overtone.haste = statement.Number(numbers[2], 0.1f, 100);
  }
  return overtones;
}

void TakeInstrumentOptions(Statement& statement, Instrument& instrument) {
  if (const auto tones = statement.Take("tones")) instrument.overtones = OvertonesOf(statement, *tones);
  statement.Take("noise", instrument.noise, 0, 4);
  statement.Take("sharpness", instrument.sharpness, 0.7f, 40);
  statement.Take("attack", instrument.attack, 0.001f, 10);
  statement.Take("decay", instrument.decay, 0.01f, 60);
  statement.Take("release", instrument.release, 0, 10);
  statement.Take("bend", instrument.bend, -48, 48);
  statement.Take("glide", instrument.glide, -48, 48);
  statement.Take("vibrato", instrument.vibrato, 0, 12);
  statement.Take("rate", instrument.vibratoRate, 0, 60);
}

float PitchOf(const Statement& statement, std::string_view note) {
  constexpr std::string_view scale = "C D EF G A B";
  const size_t step = scale.find(note[0]);
  const std::string_view accidental = note.size() == 3 ? note.substr(1, 1) : "";
  const bool isWellFormed = note.size() == 2 || accidental == "#" || accidental == "b";
  if (step == std::string_view::npos || !isWellFormed || note.back() < '0' || note.back() > '8') {
    statement.Fail("a note such as C4, F#5 or Bb3", note);
  }
  const int shift = (accidental == "#") - (accidental == "b");
  return static_cast<float>(12 * (note.back() - '0' + 1) + static_cast<int>(step) + shift);
}

// One word a step: a note, a chord joined by +, a rest (.) or a tie (-).
std::vector<Note> NotesOf(const Statement& statement, float stepSeconds) {
  std::vector<Note> notes;
  size_t chordStart = 0;
  for (size_t step = 0; step + 1 < statement.words.size(); ++step) {
    const std::string_view word = statement.words[step + 1];
    if (word == "-") {
      for (size_t i = chordStart; i < notes.size(); ++i) notes[i].length += stepSeconds;
      continue;
    }
    chordStart = notes.size();
    if (word == ".") continue;
    for (const std::string_view name : Split(word, "+")) {
      notes.push_back({static_cast<float>(step) * stepSeconds, stepSeconds, PitchOf(statement, name)});
    }
  }
  return notes;
}

class BankReader {
 public:
  explicit BankReader(SoundBank& bank) : bank(bank) {}

  void Read(Statement& statement) {
    if (statement.isIndented) {
      ReadPhrase(statement);
    } else {
      recipe = nullptr;
      ReadDefinition(statement);
    }
    statement.ExpectNoMoreOptions();
  }

 private:
  void ReadDefinition(Statement& statement) {
    constexpr std::string_view keywords = "bus, instrument, sound, play, stop, duck or silent";
    const std::string_view keyword = statement.Word(0, keywords);
    if (keyword == "bus") return ReadBus(statement);
    if (keyword == "instrument") return ReadInstrument(statement);
    if (keyword == "sound") return ReadRecipe(statement);
    if (keyword == "play") return ReadAction(statement, SoundAction::Kind::Play);
    if (keyword == "stop") return ReadAction(statement, SoundAction::Kind::Stop);
    if (keyword == "duck") return ReadAction(statement, SoundAction::Kind::Duck);
    if (keyword != "silent") statement.Fail(keywords, keyword);
    for (size_t i = 1; i < statement.words.size(); ++i) EventNamed(statement.words[i]);
  }

  void ReadBus(Statement& statement) {
    bank.volumeParameterByBus[std::string(statement.Word(1, "a name"))] = statement.Take("volume").value_or("");
  }

  void ReadInstrument(Statement& statement) {
    TakeInstrumentOptions(statement, bank.instruments[std::string(statement.Word(1, "a name"))]);
  }

  void ReadRecipe(Statement& statement) {
    const std::string name(statement.Word(1, "a name"));
    if (bank.recipes.contains(name)) statement.Fail("a name that no other sound has", name);
    recipe = &bank.recipes[name];
    recipe->name = name;
    recipe->bus = statement.Take("bus").value_or("effects");
    if (!bank.volumeParameterByBus.contains(recipe->bus)) statement.Fail("a known bus", recipe->bus);
    float tempo = 60;
    float loopBeats = 0;
    statement.Take("tempo", tempo, 30, 400);
    beatSeconds = 60 / tempo;
    statement.Take("loop", loopBeats, 0.05f, longestRecipeSeconds / beatSeconds);
    recipe->loopSeconds = loopBeats * beatSeconds;
    statement.Take("level", recipe->level, -40, 6);
    statement.Take("room", recipe->room, 0, 1);
  }

  void ReadPhrase(Statement& statement) {
    const std::string_view name = statement.Word(0, "an instrument");
    if (recipe == nullptr) statement.Fail("a sound above an indented line", name);
    const auto instrument = bank.instruments.find(name);
    if (instrument == bank.instruments.end()) statement.Fail("a known instrument", name);
    Phrase& phrase = recipe->phrases.emplace_back();
    phrase.instrument = instrument->second;
    TakeInstrumentOptions(statement, phrase.instrument);
    statement.Take("gain", phrase.gain, 0, 10);
    statement.Take("pan", phrase.pan, -1, 1);
    PlaceNotes(statement, phrase);
  }

  void PlaceNotes(Statement& statement, Phrase& phrase) const {
    float step = 0.07f;
    float times = 1;
    statement.Take("step", step, 0.001f, 32);
    statement.Take("times", times, 1, 256);
    const std::vector<Note> round = NotesOf(statement, step * beatSeconds);
    const float roundBeats = static_cast<float>(statement.words.size() - 1) * step;
    for (const std::string_view start : Split(statement.Take("at").value_or("0"), ",")) {
      for (float repeat = 0; repeat < times; ++repeat) {
        const float seconds = (statement.Number(start, 0, 1000) + repeat * roundBeats) * beatSeconds;
        for (Note note : round) {
          note.start += seconds;
          phrase.notes.push_back(note);
          if (note.start + note.length > longestRecipeSeconds || phrase.notes.size() > mostNotesInPhrase) {
            statement.Fail("a shorter phrase", statement.words[0]);
          }
        }
      }
    }
  }

  void ReadAction(Statement& statement, SoundAction::Kind kind) {
    SoundAction action{.kind = kind, .target = std::string(statement.Word(1, "a name"))};
    ExpectKnownTarget(statement, action);
    statement.Take("pitch", action.pitch, -24, 24);
    statement.Take("level", action.level, -96, 0);
    statement.Take("fade", action.fadeSeconds, 0.005f, 10);
    if (const auto word = statement.Word(2, "'on'"); word != "on") statement.Fail("'on'", word);
    for (size_t i = 3; i < statement.words.size(); ++i) EventNamed(statement.words[i]).actions.push_back(action);
  }

  void ExpectKnownTarget(const Statement& statement, const SoundAction& action) const {
    const std::string& target = action.target;
    using enum SoundAction::Kind;
    if (action.kind == Play && !bank.recipes.contains(target)) statement.Fail("a known sound", target);
    if (action.kind == Stop && !bank.events.contains(SoundId(target))) statement.Fail("a known event", target);
    if (action.kind == Duck && !bank.volumeParameterByBus.contains(target)) statement.Fail("a known bus", target);
  }

  SoundEvent& EventNamed(std::string_view name) {
    SoundEvent& event = bank.events[SoundId(name)];
    event.name = name;
    return event;
  }

  SoundBank& bank;
  Recipe* recipe = nullptr;
  float beatSeconds = 1;
};

}  // namespace

SoundBank SoundBank::Load(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  std::error_code missingFolder;
  for (const auto& entry : std::filesystem::directory_iterator(folder, missingFolder)) {
    if (entry.path().extension() == ".sounds") files.push_back(entry.path());
  }
  std::ranges::sort(files);
  SoundBank bank;
  for (const auto& file : files) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    bank.Read(text.str(), file.filename().string());
  }
  return bank;
}

void SoundBank::Read(std::string_view text, const std::string& fileName) {
  BankReader reader(*this);
  for (Statement& statement : StatementsOf(text, fileName)) reader.Read(statement);
}

}  // namespace engine
