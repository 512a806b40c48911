// See tools/record_die_throws.

#include <fmt/core.h>

#include <fstream>
#include <iterator>

#include "base/errors.h"
#include "base/json.h"
#include "base/text.h"
#include "die_recorder/animation_generator.h"
#include "engine/core/fields.h"

namespace {

using dice::DiceRollAnimationSettings;
using die_recorder::DiceRollAnimationGenerator;

// Reads the whole file before parsing. A file that can't be opened is an error, not an empty set
// of throws, so Generate and Clear need one that exists.
DiceRollAnimationSettings Read(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw base::Error("Cannot read " + path);
  const std::string text(std::istreambuf_iterator<char>(file), {});
  return base::FromJson<DiceRollAnimationSettings>(text, base::savedJson, path);
}

// A line for each throw.
void Write(const std::string& path, const DiceRollAnimationSettings& settings) {
  std::vector<std::string> throws;
  for (const dice::DiceAnimation& animation : settings.animations) throws.push_back(base::ToJson(animation));
  std::ofstream file(path);
  // The outer object is put together by hand to keep each throw on its own line, and the doubled
  // braces stand for single ones. Only `sides` and `animations` are written, so a new field of the
  // settings has to be added here or it is lost on the next save.
  file << fmt::format("{{\"sides\":{},\n\"animations\":[\n{}\n]}}\n", base::ToJson(settings.sides),
                      base::Join(throws, ",\n"));
  // The output is buffered, so a failed write may show only at the flush. A file that couldn't be
  // opened is caught here as well.
  if (!file.flush()) throw base::Error("Cannot write " + path);
}

void Generate(const std::string& path, DiceRollAnimationGenerator& generator) {
  DiceRollAnimationSettings settings = Read(path);
  int32_t added = 0;
  try {
    added = generator.Generate(settings);
  } catch (const base::Error&) {
    // Saves the throws that were accepted before the failure: if the fourth can't be made, the
    // first three are kept. The error then goes on to main, which prints it and returns 1.
    Write(path, settings);
    throw;
  }
  Write(path, settings);
  fmt::print("Dice Roll animation generation is complete: {0} generated!\n", added);
}

void Clear(const std::string& path) {
  DiceRollAnimationSettings settings = Read(path);
  // Goes through Read and Write so that the sides survive and only the throws go.
  settings.animations.clear();
  Write(path, settings);
}

void Play(DiceRollAnimationGenerator& generator) {
  const std::optional<float> seconds = generator.Play();
  if (!seconds) throw base::Error("The die never came to rest.");
  fmt::print("Dice Roll: {0}\n", *seconds);
}

void Run(const std::vector<std::string>& arguments) {
  // The arguments are the path, the command and the seed. Without a command this stays empty and
  // ends at the usage text, so `arguments[0]` is read only when it is there.
  const std::string command = arguments.size() > 1 ? arguments[1] : "";
  // Checked before the command, so a malformed seed is an error even for Clear, which draws no
  // numbers.
  const std::optional<int32_t> seed = base::ParseInt32(arguments.size() > 2 ? arguments[2] : "1");
  if (!seed) throw base::Error("The seed must be a whole number.");
  DiceRollAnimationGenerator generator(*seed);
  if (command == "Generate") return Generate(arguments[0], generator);
  if (command == "Clear") return Clear(arguments[0]);
  if (command == "Play") return Play(generator);
  throw base::Error("Usage: tools/record_die_throws Generate|Clear|Play [SEED]");
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Run({arguments + 1, arguments + count});
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
