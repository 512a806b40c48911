/*
 * Fetches an activity's catalog, then the bundle labeled with its content, and registers the
 * catalog with the ContentStore as a locator. Content that has shipped skips all of this. For the
 * rest Load has to succeed before LoadConfig can find the asset. Load notes the activity in
 * `downloaded`, and both forms of Unload go by that note to undo the registration. Catalog folders
 * and bundles are entered in the cache with an expiry.
 */
#include "liveops/liveops_loader.h"

#include <fmt/core.h>

#include "content/service/addressable_service.h"
#include "content/service/addressable_tracking_manager.h"
#include "content/store/load_paths.h"
#include "content/store/remote_files.h"
#include "content/store/stopwatch.h"
#include "engine/platform/files.h"
#include "engine_support/request.h"
#include "framework/cache/cache_service.h"
#include "liveops/liveops_log.h"
#include "liveops/liveops_settings.h"

namespace liveops {
namespace {

using content::AddressableToolkit;
using content::ContentStore;
using content::RemoteProviderError;
using content::Stopwatch;
using engine::Files;

// Counts two things: the rounds in Load, for a catalog that arrives but can't be read, and the
// attempts that FetchFile is given in each of those rounds.
constexpr int catalogAttempts = 3;
constexpr int64_t secondsKeptAfterTheEnd = 30 * 24 * 60 * 60;

// In the data folder, and under the root.
std::string FolderOf(const Activity& activity) {
  // Generation and version are in the path, so a stored catalog is never taken for that of another
  // version. The id is not, so occurrences with the same content share a folder. Type "Regatta",
  // content "Summer", generation 1 and version 2 give "LiveopsContent/Regatta/Summer/1/2".
  return fmt::format("LiveopsContent/{0}/{1}/{2}/{3}", activity.type, activity.content, activity.ContentGeneration,
                     activity.ContentVersion);
}

Files::Path StoredCatalogOf(const Activity& activity) {
  return Files::Data() / FolderOf(activity) / "catalog.json";
}

std::string SourceOf(const Activity& activity, const std::string& root) {
  return fmt::format("{}/{}/{}/", root, FolderOf(activity), AddressableToolkit::BuildTarget);
}

std::string KeyOf(const Activity& activity) {
  // This has the id, unlike the folder, so occurrences that share files still have a locator each.
  // AddLocator and RemoveLocator must work with the same key, and so with the same generation and
  // version.
  return fmt::format("{0}:{1}:{2}", activity.ID(), activity.ContentGeneration, activity.ContentVersion);
}

// Being offline is only a warning.
void LogFailure(const Activity& activity, const std::string& step, const std::exception_ptr& error) {
  // Without a RemoteProviderError in it, the failure has no response or location to show, and its
  // full text is logged as an error.
  const RemoteProviderError* remote = RemoteProviderError::In(error);
  if (!remote) return LiveopsLog(activity).Error(step + " Failure: " + base::FullText(error));
  const std::string line = fmt::format("{0} Failure: {1} ({2}) - {3}!\n{4}", step, base::TextOf(remote->result),
                                       remote->responseCode, remote->reason, remote->location);
  if (remote->result == content::RequestResult::ConnectionError) return LiveopsLog(activity).Warning(line);
  LiveopsLog(activity).Error(line);
}

}  // namespace

std::string LiveopsLoader::ConfigPath(const Activity& activity) {
  return fmt::format("liveops/{0}/{1}/{0}Config", activity.type, activity.content);
}

bool LiveopsLoader::HasShipped(const Activity& activity) {
  // Both numbers must be 1. Version 2 of the same content is downloaded even though a config lies
  // at that path.
  return activity.ContentGeneration == 1 && activity.ContentVersion == 1 &&
         engine::Assets::Knows<LiveopsConfig>(ConfigPath(activity));
}

// The activity is taken by value, since the caller's own may be gone when the coroutine resumes.
// The private steps can take references, because this frame waits for them.
base::Task<bool> LiveopsLoader::Load(Activity activity, base::CancelToken token) {
  if (HasShipped(activity)) co_return true;

  std::optional<content::ResourceLocator> locator;
  // A further round is only for a catalog that was on the device but couldn't be read. ReadCatalog
  // has deleted it by then, so LoadCatalog, which goes by the file's existence, downloads it anew.
  // A failed download ends everything at once.
  for (int attempt = 0; attempt < catalogAttempts && !locator; ++attempt) {
    const bool isOnTheDevice = co_await LoadCatalog(activity, token);
    if (!isOnTheDevice) co_return false;
    locator = ReadCatalog(activity);
  }
  if (!locator) co_return false;
  const bool hasBundles = co_await LoadBundles(activity, *locator, token);
  if (!hasBundles) co_return false;

  LiveopsLog(activity).Info("Register Locator: " + locator->id);
  // Only now are the catalog and the bundles both there. An earlier return leaves no locator
  // behind and nothing in `downloaded`.
  ContentStore::Instance().AddLocator(*locator);
  downloaded[activity.ID()] = activity;
  co_return true;
}

base::Task<bool> LiveopsLoader::LoadCatalog(const Activity& activity, base::CancelToken token) {
  const std::string name = activity.ToString();
  const bool isStored = Files::Exists(StoredCatalogOf(activity));
  tracking.TrackCatalogCheckStarted(name);
  tracking.TrackCatalogCheckCompleted(name, isStored ? 0 : 1, 0, 0);
  if (isStored) {
    LiveopsLog(activity).Info("Catalog Loading Skipped: Local Catalog exists!\n" + StoredCatalogOf(activity).string());
    // A stored catalog reports a start and a success too, with 0 where a download reports 1.
    tracking.TrackCatalogUpdateStarted(name, 0);
    tracking.TrackCatalogUpdateSuccess(name, 0, 0, 0);
  } else {
    const bool hasArrived = co_await DownloadCatalog(activity, token);
    if (!hasArrived) co_return false;
  }
  const std::string folder = FolderOf(activity);
  // This is done for a stored catalog as well, so that a later occurrence with the same folder
  // moves its expiry back.
  cache.Cache(std::make_shared<framework::DirectoryEntry>(folder, ExpiryOf(folder, activity)));
  co_return true;
}

base::Task<bool> LiveopsLoader::DownloadCatalog(const Activity& activity, base::CancelToken token) {
  const LiveopsLog log(activity);
  const std::string& root = settings.CDN();
  if (root.empty()) {
    log.Warning("Catalog Loading Skipped: The content has not shipped, and there is no root to download it from!");
    co_return false;
  }
  // A root that isn't a web address is read without asking for the network.
  if (content::IsWebAddress(root) && !engine_support::Device::IsNetworkReachable()) {
    log.Warning("Catalog Loading Skipped: No internet access!");
    co_return false;
  }

  const std::string name = activity.ToString();
  const std::string address = SourceOf(activity, root) + "catalog.json";
  const Stopwatch stopwatch;
  log.Info("Catalog Loading Started!\n" + address);
  tracking.TrackCatalogUpdateStarted(name, 1);
  try {
    const std::string text = co_await content::FetchFile(address, token, catalogAttempts);
    // Writing is inside the try, so an error thrown by it is logged and tracked like a failed
    // download.
    Files::Replace(StoredCatalogOf(activity), text);
  } catch (const base::CancelledError&) {
    // Must stay ahead of the general catch, or a cancelled load would be reported as a failure and
    // answered with false.
    throw;
  } catch (...) {
    LogFailure(activity, "Catalog Loading", std::current_exception());
    tracking.TrackCatalogUpdateFailed(std::current_exception(), name, 0, stopwatch.ElapsedMs());
    co_return false;
  }
  log.Info("Catalog Loading Success!");
  tracking.TrackCatalogUpdateSuccess(name, 1, 0, stopwatch.ElapsedMs());
  co_return true;
}

// One that cannot be read is deleted, so that the next attempt downloads it again.
std::optional<content::ResourceLocator> LiveopsLoader::ReadCatalog(const Activity& activity) {
  const Files::Path file = StoredCatalogOf(activity);
  LiveopsLog(activity).Info("Catalog Reading Started!\n" + file.string());
  try {
    content::ContentCatalog catalog = content::ContentCatalog::Parse(Files::Read(file).value_or(""), file);
    // Has the same path as the download's address, but with CDNToken in the place of
    // settings.CDN().
    catalog.folder = SourceOf(activity, LiveopsSettings::CDNToken);
    LiveopsLog(activity).Info("Catalog Reading Success!");
    return content::ResourceLocator{KeyOf(activity), std::move(catalog)};
  } catch (const base::Error&) {
    LogFailure(activity, "Catalog Reading", std::current_exception());
    tracking.TrackLoadAssetFailed(std::current_exception(), file, "ContentCatalog");
    Files::Delete(file);
    return std::nullopt;
  }
}

base::Task<bool> LiveopsLoader::LoadBundles(const Activity& activity, const content::ResourceLocator& locator,
                                            base::CancelToken token) {
  const LiveopsLog log(activity);
  const std::string name = activity.ToString();
  const Stopwatch stopwatch;
  log.Info("Bundles Loading Started!");
  tracking.TrackDownloadLabelStarted(name);

  const std::optional<content::Bundle> bundle = locator.Locate(activity.content);
  // A catalog without a bundle for this content is no failure: Load goes on and registers its
  // locator.
  if (!bundle) {
    log.Warning("Bundles Loading Success: Catalog has no labeled locations!");
    tracking.TrackDownloadLabelSucceeded(name, stopwatch.ElapsedMs());
    co_return true;
  }
  // Before the download, which goes on when the wait for it ends: nothing may arrive that the journal doesn't know.
  const std::string title = fmt::format("{0} [{1}]", activity.content, activity.ContentVersion);
  cache.Cache(
      std::make_shared<framework::BundleEntry>(bundle->name, ExpiryOf(bundle->name, activity), title, bundle->name));
  try {
    co_await ContentStore::Instance().DownloadBundle(*bundle).WithCancellation(token);
  } catch (const base::CancelledError&) {
    throw;
  } catch (...) {
    LogFailure(activity, "Bundles Loading", std::current_exception());
    tracking.TrackDownloadLabelFailed(std::current_exception(), name, stopwatch.ElapsedMs());
    co_return false;
  }
  log.Info("Bundles Loading Success!");
  tracking.TrackDownloadLabelSucceeded(name, stopwatch.ElapsedMs());
  co_return true;
}

// Occurrences share their files, which stay for the one that ends last.
base::UnixTimestamp LiveopsLoader::ExpiryOf(const std::string& key, const Activity& activity) const {
  // The later of the two dates wins. With an end at second 1,000,000 the own expiry is 3,592,000;
  // if the cache already has 4,000,000 for that key, 4,000,000 stays. So an earlier end never
  // shortens what another occurrence has asked for.
  const auto own = base::UnixTimestamp::FromSeconds(activity.schedule.till.Seconds() + secondsKeptAfterTheEnd);
  const auto known = cache.Fetch<framework::CacheEntry>(key);
  return known ? std::max(own, known->Expiry()) : own;
}

base::Task<engine::Ref<LiveopsConfig>> LiveopsLoader::LoadConfig(Activity activity, base::CancelToken token) {
  const LiveopsLog log(activity);
  log.Info("Config Loading Started!");
  const engine::Loaded<LiveopsConfig> load(
      addressables.LoadAssetAsync(ConfigPath(activity), engine::AssetType::Of<LiveopsConfig>()));
  co_await load.Done(token);
  // A failed load gives an empty reference, which the caller has to check for. Cancellation leaves
  // through the await above instead.
  if (load.HasFailed()) {
    log.Error("Config Loading Failure: " + load.Error() + "!");
    co_return nullptr;
  }
  log.Info("Config Loading Success!");
  co_return load.Asset()->Copy();
}

void LiveopsLoader::Unload(const ILiveopsModel& model) {
  const auto found = downloaded.find(model.ID());
  // An id that isn't in `downloaded`, such as that of shipped content, has no files to purge here.
  if (found != downloaded.end() && model.IsCompleted() && !model.IsPreserved()) {
    const Activity& activity = found->second;
    LiveopsLog(model).Info("Unload!");
    // This has to come before the call below, which takes the entry out of the map: `activity`
    // refers into it. The entry also has the version that was downloaded, whereas the model may
    // have been refreshed since.
    for (const content::Bundle& bundle : AddressableToolkit::Locate(activity.content)) cache.Purge(bundle.name);
    cache.Purge(FolderOf(activity));
  }
  Unload(model.ID());
}

void LiveopsLoader::Unload(const std::string& id) {
  // Taking the entry out first makes a second call for the same id end at the next line.
  const auto entry = downloaded.extract(id);
  if (!entry) return;
  LiveopsLog(entry.mapped()).Info("Remove Locator!");
  ContentStore::Instance().RemoveLocator(KeyOf(entry.mapped()));
}

}  // namespace liveops
