/*
 * Runs the registered entries in each pairing of language and window shape, optionally saves a
 * picture, and prints what CheckTexts and the log have to say. Run sets the machine, the entry
 * builds its world from it, and Show stages it, lets a second pass and calls back.
 */
#include "engine/testing/gallery.h"

#include <fmt/core.h>

#include <cstdlib>

#include "engine/core/loop.h"
#include "engine/drawing/screen.h"

namespace engine {
namespace {

struct Shape {
  const char* name;
  int width;
  int height;
};

constexpr Shape shapes[] = {{"4x3", 1200, 900}, {"16x9", 1440, 810}, {"21x9", 1680, 720}};
constexpr std::string_view locales[] = {"en-US", "de-DE"};

// Several processes share the entries as they would share tests.
bool IsInThisShard(int entry) {
  // With 3 shards, index 1 takes entries 1, 4, 7 and so on.
  const char* shards = std::getenv("GTEST_TOTAL_SHARDS");
  const char* index = std::getenv("GTEST_SHARD_INDEX");
  return !shards || !index || entry % std::stoi(shards) == std::stoi(index);
}

}  // namespace

// Entries are added while static variables are initialised, in no fixed order across source files;
// a local static exists by the first call.
std::vector<Gallery::Named>& Gallery::Entries() {
  static std::vector<Named> entries;
  return entries;
}

void Gallery::Show(TestWorld& world, const std::function<void()>& stage, const Shoot& shoot) {
  Guarded(stage);
  TestWorld::Run(1);
  shoot(world);
}

int Gallery::Run(const std::filesystem::path& folder, std::string_view filter) {
  if (!folder.empty()) std::filesystem::create_directories(folder);
  bool isClean = true;
  const auto take = [&](const Named& entry, std::string_view locale, const Shape& shape) {
    const std::string picture = fmt::format("{}.{}.{}", entry.name, locale.substr(0, 2), shape.name);
    if (picture.find(filter) == std::string::npos) return;
    // Has to come before entry.run, as the world reads the machine in its constructor.
    TestWorld::machine = {std::string(locale), shape.width, shape.height};
    entry.run([&](TestWorld& world) {
      if (!folder.empty()) Screen::SaveSnapshot(folder / (picture + ".png"));
      for (const Problems& problems : {CheckTexts(), world.TakeErrors()}) {
        for (const std::string& problem : problems) fmt::print(stderr, "{}: {}\n", picture, problem);
        isClean = isClean && problems.empty();
      }
    });
  };
  int count = 0;
  for (const Named& entry : Entries()) {
    if (!IsInThisShard(count++)) continue;
    for (const std::string_view locale : locales) {
      for (const Shape& shape : shapes) take(entry, locale, shape);
    }
  }
  return isClean ? 0 : 1;
}

}  // namespace engine
