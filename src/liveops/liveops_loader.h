#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/task.h"
#include "content/store/content_store.h"
#include "liveops/liveops_model.h"

namespace content {
class IAddressableService;
class IAddressableTrackingManager;
}  // namespace content
namespace framework {
class CacheService;
}

namespace liveops {

struct LiveopsSettings;

// Brings an activity's content onto the device, and lets go of it again. The activity's type and content must be plain
// names. A failure has been logged and tracked by the time that the caller hears of it; only cancellation is thrown.
class LiveopsLoader final : public virtual base::Object {
 public:
  LiveopsLoader(const LiveopsSettings& settings, framework::CacheService& cache,
                content::IAddressableService& addressables, content::IAddressableTrackingManager& tracking)
      : settings(settings), cache(cache), addressables(addressables), tracking(tracking) {}

  // "liveops/TYPE/CONTENT/TYPEConfig"
  static std::string ConfigPath(const Activity& activity);
  // What lies in assets/liveops/ is generation 1, version 1.
  static bool HasShipped(const Activity& activity);

  // Answers whether the content's assets can now be loaded.
  base::Task<bool> Load(Activity activity, base::CancelToken token);
  // A config of its own for this activity, or none.
  base::Task<engine::Ref<LiveopsConfig>> LoadConfig(Activity activity, base::CancelToken token);

  // Its assets can no longer be loaded. The files stay until thirty days after the activity's end.
  void Unload(const std::string& id);
  // The same, but those of a completed event that isn't preserved go with the cache's next clearing.
  void Unload(const ILiveopsModel& model);

 private:
  base::Task<bool> LoadCatalog(const Activity& activity, base::CancelToken token);
  base::Task<bool> DownloadCatalog(const Activity& activity, base::CancelToken token);
  std::optional<content::ResourceLocator> ReadCatalog(const Activity& activity);
  base::Task<bool> LoadBundles(const Activity& activity, const content::ResourceLocator& locator,
                               base::CancelToken token);
  base::UnixTimestamp ExpiryOf(const std::string& key, const Activity& activity) const;

  const LiveopsSettings& settings;
  framework::CacheService& cache;
  content::IAddressableService& addressables;
  content::IAddressableTrackingManager& tracking;
  // The activities whose content was downloaded, by id and as they were then: a later listing may name another version.
  std::map<std::string, Activity> downloaded;
};

}  // namespace liveops
