/*
 * Keeps the list of linked features and decides which of them run. Add fills the list, RunOnly
 * replaces the choice with a closed set of names, and RunAll drops it. Both forms of Runs consult
 * that choice, one by name and one by the source file an entry was made in. Nothing here is
 * locked.
 */
#include "base/features.h"

#include <algorithm>
#include <optional>
#include <set>

#include "base/errors.h"

namespace base {
namespace {

using Names = std::set<std::string, std::less<>>;

// None while all run but the samples.
std::optional<Names> chosen;

// A local static, so that Add works during static initialization, whatever the order of the source
// files.
std::vector<Feature>& Known() {
  static std::vector<Feature> features;
  return features;
}

// The pointer goes into the vector and may dangle after the next Add.
const Feature* Find(std::string_view name) {
  const auto found = std::ranges::find(Known(), name, &Feature::name);
  return found == Known().end() ? nullptr : &*found;
}

bool IsSample(std::string_view name) {
  const Feature* feature = Find(name);
  return feature && feature->isSample;
}

void AddWithItsUses(const std::string& name, Names& names) {
  const Feature* feature = Find(name);
  if (!feature) {
    throw InvalidOperationError("This program has no feature called " + name + ". Is it missing from TESTS_USE?");
  }
  // Inserting before following the uses also ends the recursion when features use each other in a
  // circle.
  if (!names.insert(name).second) return;
  for (const std::string& used : feature->uses) AddWithItsUses(used, names);
}

}  // namespace

// The result is constant; it lets a static variable's initializer make the call.
bool Features::Add(Feature feature) {
  Known().push_back(std::move(feature));
  return true;
}

const std::vector<Feature>& Features::All() {
  return Known();
}

bool Features::Runs(std::string_view name) {
  return chosen ? chosen->contains(name) : Find(name) && !IsSample(name);
}

bool Features::Runs(const std::source_location& origin) {
  const std::string_view name = NameAt(origin);
  if (name.empty()) return true;
  return chosen ? chosen->contains(name) : !IsSample(name);
}

std::string_view Features::NameAt(const std::source_location& origin) {
  constexpr std::string_view sources = "src/";
  constexpr std::string_view folder = "src/features/";
  std::string_view path = origin.file_name();
  // The last "src/" counts, because a folder above the checkout may have that name too.
  // "/home/src/features/ostrel/src/features/fair/stalls/stall.cpp" gives "fair".
  const size_t start = path.rfind(sources);
  if (start == std::string_view::npos || !path.substr(start).starts_with(folder)) return {};
  path.remove_prefix(start + folder.size());
  return path.substr(0, path.find('/'));
}

void Features::RunOnly(const std::vector<std::string>& names) {
  Names running;
  for (const std::string& name : names) AddWithItsUses(name, running);
  for (const Feature& feature : Known()) {
    if (feature.isEssential) AddWithItsUses(feature.name, running);
  }
  // Assigned only when the set is complete, so an unknown name throws and leaves the earlier
  // choice in place.
  chosen = std::move(running);
}

void Features::RunAll() {
  chosen.reset();
}

}  // namespace base
