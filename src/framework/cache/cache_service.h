#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "base/clock.h"
#include "framework/async/engine_proxy.h"
#include "framework/cache/cache_entry.h"
#include "framework/context/game_service.h"

namespace framework {

// What has been downloaded, and until when it is needed.
class CacheJournal {
 public:
  static void Describe(base::Describing<CacheJournal>& type);
  static constexpr std::string_view Filename = "CacheJournal.json";

  // Absent when the text is no journal.
  static std::optional<CacheJournal> Parse(std::string_view json);

  std::shared_ptr<CacheEntry> Get(std::string_view key) const;
  // An entry of the same key is replaced in its place.
  void Cache(std::shared_ptr<CacheEntry> entry);
  // The item goes with the next clearing.
  void Purge(std::string_view key);
  // What cannot be deleted stays for the next time.
  void Clear(base::DateTime now);
  void ClearAll();

  bool Dirty = false;

 private:
  std::vector<std::shared_ptr<CacheEntry>> entries;
};

// Keeps the journal in its file, and deletes expired content once an hour. It does nothing before its initialization.
class CacheService final : public IGameService, public ILateTickable, public virtual base::IDisposable {
 public:
  CacheService(const base::ITimeProvider& timeProvider, IEngineProxy& engine)
      : timeProvider(timeProvider), engine(engine) {}
  ~CacheService() override { cancellation.Cancel(); }

  void Cache(std::shared_ptr<CacheEntry> entry);
  void Purge(std::string_view key);
  void ClearAll();
  template <class T>
  std::shared_ptr<T> Fetch(std::string_view key) const {
    return journal ? std::dynamic_pointer_cast<T>(journal->Get(key)) : nullptr;
  }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void LateTick() override;
  void Dispose() override;

 private:
  base::Task<> Observe(base::CancelToken token);

  const base::ITimeProvider& timeProvider;
  IEngineProxy& engine;
  std::optional<CacheJournal> journal;
  base::CancelSource cancellation;
  bool isInitialized = false;
};

}  // namespace framework
