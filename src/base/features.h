#pragma once
// The folders under src/features/ that this program was linked with.
//
// In the game all of them run. A story chooses some, and the others are then as absent as if they had not been linked:
// their services are not made, and the registries pass over their entries.

#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace base {

struct Feature {
  std::string name;
  // The game can't run without it.
  bool isEssential = false;
  // Only the tests have it, and it runs only where a story names it.
  bool isSample = false;
  std::vector<std::string> uses = {};
};

class Features {
 public:
  // The build calls this for each folder, with what its CMakeLists.txt says.
  static bool Add(Feature feature);
  static const std::vector<Feature>& All();

  // False too for one that the program doesn't have.
  static bool Runs(std::string_view name);
  // For a registry, which notes where each entry was made: false if that was in a feature that doesn't run.
  static bool Runs(const std::source_location& origin);
  // Empty for a file outside the features.
  static std::string_view NameAt(const std::source_location& origin);

  // For tests, while no game runs. Adds the essential features, and all that these and the named ones use.
  static void RunOnly(const std::vector<std::string>& names);
  static void RunAll();
};

}  // namespace base
