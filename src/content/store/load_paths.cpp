/*
 * Works out where content is fetched from and which names may become part of a path. The profile
 * gives the catalog's folder, and the toolkit rewrites an address by its mapping just before a
 * fetch. Both are state of the whole process, which the reset hook clears. The two name checks
 * guard the folders that are built from catalog and caller text.
 */
#include "content/store/load_paths.h"

#include <algorithm>
#include <cctype>
#include <optional>

#include "base/errors.h"
#include "base/ordered_map.h"
#include "base/text.h"
#include "content/store/addressable_logger.h"
#include "content/store/content_store.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"

namespace content {
namespace {

std::optional<AddressableProfilesVariables> profile;
base::OrderedMap<std::string, std::string> mapping;

const engine::ResetHook forgetPaths([] {
  profile.reset();
  mapping.clear();
});

}  // namespace

AddressableProfilesVariables& AddressableProfilesVariables::Current() {
  // The option is read at the first use. Callers get the profile itself, so what they change lasts
  // until the reset.
  if (!profile) profile = {.RemoteBaseLoadPath = engine::App::Option("-remoteContent").value_or("")};
  return *profile;
}

std::string AddressableProfilesVariables::CatalogFolder() const {
  const std::string version = BundleVersion == DefaultBundleVersion ? engine::App::Version() : BundleVersion;
  const std::string folder = version + "/" + CatalogId;
  if (!IsConfinedPath(folder)) throw base::InvalidDataError("No catalog can lie at " + folder);
  // "base" or "base/" with version "2.1" and id "main" both give "base/2.1/main/". The slash at
  // the end lets file names be appended directly.
  return RemoteBaseLoadPath + (RemoteBaseLoadPath.ends_with('/') ? "" : "/") + folder + "/";
}

void AddressableToolkit::Remap(const std::string& token, const std::string& value) {
  mapping[token] = value;
}

std::string AddressableToolkit::Transform(std::string address) {
  AddressableLogger::Log("[AddressableToolkit.Transform] Loading from " + address);
  // Each replacement works on the result of the one before, so a value that contains a later token
  // is rewritten again.
  for (const auto& [token, value] : mapping) address = base::ReplaceAll(address, token, value);
  return address;
}

std::vector<Bundle> AddressableToolkit::Locate(const std::string& label) {
  return ContentStore::Instance().Locate(label);
}

bool IsPlainName(const std::string& name) {
  // The letter is taken as unsigned because std::isalnum is undefined for negative values.
  const auto isPlain = [](unsigned char letter) {
    return std::isalnum(letter) || letter == '_' || letter == '-' || letter == '.';
  };
  // Refusing a dot in front rules out "." and "..", while "icon.png" passes. The test for empty
  // must come before front().
  return !name.empty() && name.front() != '.' && std::ranges::all_of(name, isPlain);
}

// Each part between slashes must be plain: "ui/icon.png" passes and "ui/../icon.png" doesn't.
// Backslashes and colons fail as well.
bool IsConfinedPath(const std::string& path) {
  return !path.empty() && std::ranges::all_of(base::Split(path, '/'), IsPlainName);
}

}  // namespace content
