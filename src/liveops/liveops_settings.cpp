/*
 * Keeps which types of content the program can run and where content is downloaded from. The
 * chosen environment is a preference outside the settings object, and CDN reads it at each call to
 * pick one of two roots. A change from the console stores the choice, points the address token at
 * the new root and empties the caches.
 */
#include "liveops/liveops_settings.h"

#include "base/text.h"
#include "content/store/load_paths.h"
#include "contracts/services.h"
#include "engine/platform/preferences.h"
#include "framework/cache/cache_service.h"
#include "framework/console/command_set.h"
#include "liveops/liveops_type.h"

namespace liveops {

using framework::GlobalContext;

constexpr char environmentKey[] = "LiveopsContent.Environment";

SETTINGS_SECTION(LiveopsSettings);

DESCRIBE(LiveopsConfiguration) {
  type.FIELD(type).FIELD(generation);
}

DESCRIBE(LiveopsSettings) {
  type.FIELD(enabled).FIELD(developCDN).FIELD(releaseCDN).FIELD(configurations);
}

std::vector<LiveopsConfiguration> LiveopsConfiguration::OfAllTypes() {
  std::vector<LiveopsConfiguration> rows;
  // By default the table thus asks for the one generation that each type was registered with.
  for (const LiveopsType* each : LiveopsType::All()) rows.push_back({each->name, each->generation});
  return rows;
}

LiveopsEnvironment LiveopsSettings::Environment() {
  return static_cast<LiveopsEnvironment>(engine::Preferences::Int(environmentKey));
}

void LiveopsSettings::SetEnvironment(LiveopsEnvironment environment) {
  if (GlobalContext::IsReleaseBuild || environment == Environment()) return;
  engine::Preferences::Set(environmentKey, static_cast<int>(environment));
}

// A release build gives releaseCDN whatever the preference says; elsewhere the preference decides.
const std::string& LiveopsSettings::CDN() const {
  return GlobalContext::IsReleaseBuild || Environment() == LiveopsEnvironment::Release ? releaseCDN : developCDN;
}

int32_t LiveopsSettings::GetGeneration(const std::string& type) const {
  // If a type has several rows, the first one counts.
  const auto row = std::ranges::find(configurations, type, &LiveopsConfiguration::type);
  return row == configurations.end() ? -1 : row->generation;
}

// The preference has to be stored before the remapping, because CDN reads it to find the new
// address.
void LiveopsCheats::ChangeEnvironment(LiveopsEnvironment environment) {
  if (environment == Environment()) return;
  LiveopsSettings::SetEnvironment(environment);
  content::AddressableToolkit::Remap(LiveopsSettings::CDNToken, Settings::Liveops().CDN());
  Services::GetService<framework::CacheService>().ClearAll();
}

namespace {

const framework::CommandSet cheats("LiveopsCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  using enum LiveopsEnvironment;
  const auto current = [] { return base::TextOf(LiveopsCheats::Environment()); };
  const auto choose = [](const std::string& name) {
    // The name is one of those that the dropdown offers below, so it parses.
    LiveopsCheats::ChangeEnvironment(*base::Parse<LiveopsEnvironment>(name));
  };
  const auto names = [] { return std::vector{base::TextOf(Develop), base::TextOf(Release)}; };
  add.Group("Liveops");
  add.Dropdown("Environment", {{current, choose}, names}).Guarded("ChangeEnvironment");
});

}  // namespace

}  // namespace liveops
