/*
 * Keeps the list of cached entries in memory, mirrors it in a JSON file and deletes what has
 * expired. The service's methods hand their work to the journal, and do nothing until Initialize
 * has read or created it. Changes to the list only set Dirty; LateTick then writes the file once
 * for however many changes came before it.
 */
#include "framework/cache/cache_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/json.h"
#include "framework/context/global_context.h"
#include "framework/persistence/persistence.h"

namespace framework {
namespace {

constexpr float secondsToFirstClearing = 30;
constexpr float secondsBetweenClearings = 3600;

std::string Line(const CacheEntry& entry, std::string_view what) {
  return fmt::format("[Cache] {} {}!", entry.ToString(), what);
}

// Answers whether the journal is done with the entry.
bool Delete(const CacheEntry& entry) {
  // A refused entry deletes nothing, but answers true so that it leaves the journal and is not
  // tried again every hour.
  if (!entry.IsSafeToClear()) {
    ConsoleLog::Warning(Line(entry, "is no path inside the data folder, dropped"));
    return true;
  }
  if (!entry.Clear()) {
    ConsoleLog::Warning(Line(entry, "failed to delete"));
    return false;
  }
  ConsoleLog::Info(Line(entry, "delete"));
  return true;
}

}  // namespace

DESCRIBE(CacheJournal) {
  type.FIELD(entries, {.key = "Entries"});
}

std::optional<CacheJournal> CacheJournal::Parse(std::string_view json) {
  try {
    auto journal = base::FromJson<std::optional<CacheJournal>>(json, base::mappedJson);
    // The other methods dereference entries unchecked, so a null read from the file must not stay.
    if (journal) std::erase(journal->entries, nullptr);
    return journal;
  } catch (const base::Error&) {
    return std::nullopt;
  }
}

std::shared_ptr<CacheEntry> CacheJournal::Get(std::string_view key) const {
  const auto found = std::ranges::find(entries, key, &CacheEntry::Key);
  return found == entries.end() ? nullptr : *found;
}

void CacheJournal::Cache(std::shared_ptr<CacheEntry> entry) {
  const auto known = std::ranges::find(entries, entry->Key(), &CacheEntry::Key);
  if (known == entries.end()) {
    ConsoleLog::Info(Line(*entry, "cached"));
    entries.push_back(entry);
  } else {
    ConsoleLog::Info(Line(*entry, "update"));
    *known = entry;
  }
  entry->Touch();
  Dirty = true;
}

void CacheJournal::Purge(std::string_view key) {
  for (const auto& entry : entries) {
    if (entry->Key() != key) continue;
    ConsoleLog::Info(Line(*entry, "purged"));
    entry->Purge();
  }
  Dirty = true;
}

void CacheJournal::Clear(base::DateTime now) {
  // From the back, so that erasing one entry does not move those still to be visited.
  for (auto index = std::ssize(entries) - 1; index >= 0; --index) {
    if (!entries[index]->IsExpired(now) || !Delete(*entries[index])) continue;
    entries.erase(entries.begin() + index);
    Dirty = true;
  }
}

void CacheJournal::ClearAll() {
  // The list is emptied first and the answers are ignored, so entries that fail to delete are
  // forgotten too, unlike in Clear.
  for (const auto& entry : std::exchange(entries, {})) Delete(*entry);
  Dirty = true;
}

void CacheService::Cache(std::shared_ptr<CacheEntry> entry) {
  if (journal) journal->Cache(std::move(entry));
}

void CacheService::Purge(std::string_view key) {
  if (journal) journal->Purge(key);
}

void CacheService::ClearAll() {
  if (journal) journal->ClearAll();
}

base::Routine CacheService::Initialize() {
  journal = CacheJournal::Parse(Persistence::ReadAllText(CacheJournal::Filename).value_or(""));
  // A new journal starts dirty, so the next LateTick writes its file even without entries.
  if (!journal) journal.emplace().Dirty = true;
  // Started only after the journal is set, because Observe dereferences it without a check.
  Observe(cancellation.Token()).Forget();
  co_yield base::nextFrame;
  isInitialized = true;
}

base::Task<> CacheService::Observe(base::CancelToken token) {
  co_await engine.Delay(secondsToFirstClearing, token);
  while (true) {
    journal->Clear(timeProvider.UtcNow());
    co_await engine.Delay(secondsBetweenClearings, token);
  }
}

void CacheService::Dispose() {
  // Stops the clearing loop, then writes what has changed since the last LateTick.
  cancellation.Cancel();
  LateTick();
}

void CacheService::LateTick() {
  // The flag is reset as it is read, so an unchanged journal costs no write.
  if (!journal || !std::exchange(journal->Dirty, false)) return;
  Persistence::WriteAllText(CacheJournal::Filename,
                            base::ToJson(*journal, base::mappedJson, GlobalContext::IsDevelopmentBuild));
}

}  // namespace framework
