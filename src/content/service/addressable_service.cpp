/*
 * Wraps the content store and the engine's asset loading with retries, logging and tracking.
 * InitializeAddressable has to come first; other calls made too early are mostly let through with
 * an error in the log. Catalog checks and updates run through one retry helper, whose count and
 * duration go to the tracking. Callbacks of downloads and loads check the life token before they
 * use the service. Keys being loaded are kept in a shared collection, so that a broken file isn't
 * reported twice.
 */
#include "content/service/addressable_service.h"

#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "content/service/addressable_tracking_manager.h"
#include "content/store/addressable_logger.h"
#include "content/store/stopwatch.h"
#include "engine/core/frames.h"
#include "engine/core/scenes.h"

namespace content {
namespace {

constexpr char catalogName[] = "main";

struct Attempts {
  // None after a success.
  std::exception_ptr lastFailure;
  // Attempts after the first one: a success on the third attempt gives 2.
  int32_t retries = 0;
  // Includes the waits between attempts.
  int64_t elapsedMs = 0;
};

float SecondsToWaitAfter(int32_t attempt) {
  if (attempt == 1) return 0.5f;
  return attempt == 2 ? 1.0f : 2.0f;
}

// The parameters are taken by value because the coroutine needs them after it has been suspended.
// Anything the operation itself captures by reference must live until the result is awaited.
base::Task<Attempts> ExecuteWithRetry(std::string name, int32_t maxAttempts, std::function<base::Task<>()> operation,
                                      base::CancelToken token) {
  const Stopwatch stopwatch;
  // Zero or a negative number from the settings still gives one attempt.
  const int32_t attempts = std::max(maxAttempts, 1);
  for (int32_t attempt = 1;; ++attempt) {
    const std::string line = fmt::format("[AddressableService.{0}] Attempt: {1}/{2}", name, attempt, attempts);
    AddressableLogger::Log(line);
    std::exception_ptr failure;
    try {
      co_await operation().WithCancellation(token);
    } catch (const base::CancelledError&) {
      // Cancellation goes straight to the caller; the handler below would treat it as a failure
      // and try again.
      throw;
    } catch (...) {
      // Kept for use after the handler, since C++ doesn't allow co_await inside a catch block and
      // the delay has to come later.
      failure = std::current_exception();
      AddressableLogger::LogWarning(line + ", exception: " + base::FullText(failure));
    }
    // With three attempts that all fail, the waits are 0.5 and 1 second, and the third failure
    // returns at once with 2 retries.
    if (!failure || attempt == attempts) co_return Attempts{failure, attempt - 1, stopwatch.ElapsedMs()};
    co_await engine::Frames::Delay(SecondsToWaitAfter(attempt), token);
  }
}

ContentStore& StoreFor(const char* operation) {
  // Early use is only logged. The store is returned all the same, so the caller's operation still
  // goes ahead.
  if (!ContentStore::Instance().IsInitialized()) {
    AddressableLogger::LogError(
        fmt::format("[AddressableService.{}] Early use detected: the content has not been initialized "
                    "by AddressableService.InitializeAddressable yet.",
                    operation));
  }
  return ContentStore::Instance();
}

}  // namespace

// Tells whether tracking is ready, not the store, which InitializeAddressable sets up afterwards.
bool AddressableService::IsInitialized() const {
  return tracking.IsInitialized();
}

AddressableService::AddressableService(IAddressableTrackingManager& tracking)
    : tracking(tracking),
      brokenFiles(engine::BrokenAssetFile().Subscribe(base::Bind<&AddressableService::OnBrokenFile>(this))) {}

// Templates name each other, and are loaded past this service.
void AddressableService::OnBrokenFile(const engine::AssetFile& file, const std::exception_ptr& error) {
  const ContentStore& store = ContentStore::Instance();
  const auto meansTheFile = [&](const std::string& key) { return store.Means(key, file); };
  // Reports only a file that the store finds under the file's own name. A file that a tracked load
  // is asking for is skipped, as that load reports its own failure.
  if (!store.Means(file.name, file) || std::ranges::any_of(trackedKeys, meansTheFile)) return;
  tracking.TrackUnhandledException(error, file.name);
}

void AddressableService::InitializeAddressable() {
  ContentStore& store = ContentStore::Instance();
  // A repeated call after a success leaves no second set of tracking events.
  if (store.IsInitialized()) return;
  tracking.TrackInitializationStarted();
  try {
    store.Initialize();
    tracking.TrackInitializationSuccess();
    AddressableLogger::Log("[AddressableService.InitializeAddressable] Initialization succeeded");
  } catch (...) {
    // The failure ends here, so the caller carries on as after a success.
    tracking.TrackInitializationFailed(std::current_exception());
  }
}

base::Task<bool> AddressableService::CheckForCatalogUpdates(int32_t maxAttempts, base::CancelToken token) {
  // Either the caller's token or the end of this service's life stops the attempts.
  const base::CancelSource wanted = base::CancelSource::Linked({token, life.Token()});
  ContentStore& store = StoreFor("CheckForCatalogUpdates");
  tracking.TrackCatalogCheckStarted(catalogName);

  base::Task<std::optional<ContentCatalog>> check;
  // The retry helper takes operations without a result, so each attempt leaves its task in check.
  // After a success it holds the one that went through, which is read below.
  const auto startCheck = [&] { return check = store.CheckForCatalogUpdate(); };
  const Attempts attempts =
      co_await ExecuteWithRetry("CheckForCatalogUpdatesInternal", maxAttempts, startCheck, wanted.Token());
  if (attempts.lastFailure) {
    tracking.TrackCatalogCheckFailed(attempts.lastFailure, catalogName, attempts.elapsedMs);
    co_return false;
  }
  const std::optional<ContentCatalog> newer = check.Result();
  const int32_t count = newer ? 1 : 0;
  AddressableLogger::Log(
      fmt::format("[AddressableService.CheckForCatalogUpdatesInternal] Catalogs checked, count: {0}", count));
  tracking.TrackCatalogCheckCompleted(catalogName, count, attempts.retries, attempts.elapsedMs);
  // The result is true both when nothing newer exists and when the newer catalog was taken over.
  co_return co_await UpdateCatalog(newer, maxAttempts, wanted.Token());
}

base::Task<bool> AddressableService::UpdateCatalog(std::optional<ContentCatalog> newer, int32_t maxAttempts,
                                                   base::CancelToken token) {
  tracking.TrackCatalogUpdateStarted(catalogName, newer ? 1 : 0);
  // Still tracked as a started and successful update with a count of 0, so each completed check is
  // followed by an update result.
  if (!newer) {
    tracking.TrackCatalogUpdateSuccess(catalogName, 0, 0, 0);
    co_return true;
  }
  // The work is done inside the call itself. An exception from it still lands in the retry helper,
  // which makes the call within its try block.
  const auto update = [&newer] {
    ContentStore::Instance().UpdateCatalog(*newer);
    return base::Task<>();
  };
  const Attempts attempts = co_await ExecuteWithRetry("UpdateCatalogsInternal", maxAttempts, update, token);
  if (attempts.lastFailure) {
    tracking.TrackCatalogUpdateFailed(attempts.lastFailure, catalogName, attempts.retries, attempts.elapsedMs);
    co_return false;
  }
  AddressableLogger::Log("[AddressableService.UpdateCatalogsInternal] Catalog(s) updated successfully");
  tracking.TrackCatalogUpdateSuccess(catalogName, 1, attempts.retries, attempts.elapsedMs);
  co_return true;
}

std::optional<int64_t> AddressableService::GetDownloadSize(const std::string& label) {
  try {
    return StoreFor("GetDownloadSizeAsync").GetDownloadSize(label);
  } catch (...) {
    tracking.TrackGetDownloadSizeFailed(std::current_exception(), label);
    // An empty result means unknown, which callers must keep apart from 0, meaning nothing left to
    // fetch.
    return std::nullopt;
  }
}

Download AddressableService::DownloadDependenciesAsync(const std::string& label) {
  ContentStore& store = StoreFor("DownloadDependenciesAsync");
  // Or every start would report some eighty steps that weren't taken.
  if (!ContentStore::HasRemoteRoot()) return {};

  tracking.TrackDownloadLabelStarted(label);
  const Download download = store.DownloadLabel(label);
  // The stopwatch starts when this callback is built, after DownloadLabel has returned. Copies are
  // captured because the callback can run long after this method has ended.
  download.done.Then([this, alive = life.Token(), label, done = download.done, stopwatch = Stopwatch()] {
    const std::exception_ptr error = done.Error();
    // Checked before the tracking is touched, since this service may no longer be there.
    if (alive.IsCancelled()) return;
    if (error) return tracking.TrackDownloadLabelFailed(error, label, stopwatch.ElapsedMs());
    tracking.TrackDownloadLabelSucceeded(label, stopwatch.ElapsedMs());
  });
  return download;
}

bool AddressableService::IsValidAsset(const std::string& key, engine::AssetType type) const {
  return ContentStore::Instance().Holds(key, type);
}

engine::AssetHandle AddressableService::LoadAssetAsync(const std::string& key, engine::AssetType type) {
  // Called only for its message about early use; the load itself goes through the engine.
  StoreFor("LoadAssetAsync");
  const engine::AssetHandle load = engine::Assets::LoadAsync(key, type);
  // Each load remembers its own entry in trackedKeys and removes just that one, so when the same
  // key is loaded twice, the first to finish leaves the other's entry in place.
  load.OnDone(
      [this, alive = life.Token(), load, key, tracked = trackedKeys.insert(key), typeName = base::NameOf(type.key)] {
        if (alive.IsCancelled()) return;
        trackedKeys.erase(tracked);
        if (load.HasFailed())
          return tracking.TrackLoadAssetFailed(std::make_exception_ptr(base::InvalidDataError(load.Error())), key,
                                               typeName);
        AddressableLogger::Log(fmt::format(
            "[AddressableService.LoadAssetAsync] Asset {0} of type {1} was loaded successfully", key, typeName));
      });
  return load;
}

std::vector<engine::AssetHandle> AddressableService::LoadAssetsAsync(const std::string& label, engine::AssetType type) {
  // The set merges two sources, so a key found in both is loaded once. If the engine lists a and b
  // and the store has b and c, there are three loads, provided the engine knows c under this type.
  std::set<std::string> keys;
  for (const std::string& key : engine::Assets::List(label, type)) keys.insert(key);
  for (const std::string& key : StoreFor("LoadAssetsAsync").FilesOf(label)) {
    if (engine::Assets::Knows(key, type)) keys.insert(key);
  }
  std::vector<engine::AssetHandle> loads;
  for (const std::string& key : keys) loads.push_back(LoadAssetAsync(key, type));
  return loads;
}

engine::Ref<engine::SceneLoad> AddressableService::LoadSceneAsync(const std::string& key, bool activateOnLoad) {
  StoreFor("LoadSceneAsync");
  const engine::Ref<engine::SceneLoad> load = engine::Scenes::Load(key, activateOnLoad);
  // Holds the load by plain reference, so the callback doesn't add an owner to it. The key is
  // tracked until the load is done, as in LoadAssetAsync.
  load->Done().Then([this, alive = life.Token(), &scene = *load, key, tracked = trackedKeys.insert(key)] {
    if (alive.IsCancelled()) return;
    trackedKeys.erase(tracked);
    if (!scene.HasFailed()) return;
    tracking.TrackLoadAssetFailed(std::make_exception_ptr(base::InvalidDataError(scene.Error())), key, "Scene");
  });
  return load;
}

void AddressableService::ReleaseHandle(engine::AssetHandle& handle) {
  // An invalid handle gets a warning and is left as it is.
  if (!handle.IsValid())
    return AddressableLogger::LogWarning("[AddressableService.ReleaseHandle] Attempted to release invalid handle");
  handle.Release();
}

}  // namespace content
