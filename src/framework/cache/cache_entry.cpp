#include "framework/cache/cache_entry.h"

#include <algorithm>

#include "base/text.h"
#include "base/type.h"
#include "framework/context/global_context.h"
#include "framework/persistence/persistence.h"

namespace framework {

DESCRIBE(CacheEntry) {
  type.FIELD(key, {.key = "Key"}).FIELD(expiry, {.key = "Expiry", .bare = true});
}

DESCRIBE(FileEntry) {
  type.From<CacheEntry>().Name("Core.Cache.FileEntry, Core.Cache");
}

DESCRIBE(DirectoryEntry) {
  type.From<CacheEntry>().Name("Core.Cache.DirectoryEntry, Core.Cache");
}

DESCRIBE(BundleEntry) {
  type.From<CacheEntry>().Name("Core.Cache.BundleEntry, Core.Cache");
  type.FIELD(name, {.key = "Name"}).FIELD(hash, {.key = "Hash"});
}

bool CacheEntry::IsExpired(base::DateTime now) const {
  // Compared in seconds, because a stored expiry may lie beyond every date.
  const int64_t seconds = now.WithKind(base::DateKind::Utc).ToUnixSeconds();
  return seconds > expiry.Seconds() || (seconds == expiry.Seconds() && now > expiry.ToDateTime());
}

bool CacheEntry::IsSafeToClear() const {
  const std::string path = base::ReplaceAll(key, "\\", "/");
  if (base::IsBlank(path) || path.starts_with('/') || path.find('\0') != std::string::npos) return false;
  const auto leadsElsewhere = [](const std::string& segment) { return segment == "." || segment == ".."; };
  return std::ranges::none_of(base::Split(path, '/'), leadsElsewhere);
}

bool FileEntry::Clear() const {
  if (IsSafeToClear() && Persistence::FileExists(Key())) Persistence::FileDelete(Key());
  return !Persistence::FileExists(Key());
}

bool DirectoryEntry::Clear() const {
  if (IsSafeToClear() && Persistence::DirectoryExists(Key())) Persistence::DirectoryDelete(Key());
  return !Persistence::DirectoryExists(Key());
}

void BundleEntry::Touch() const {
  auto* bundles = GlobalContext::TryGetService<IBundleCache>();
  if (bundles && Expiry().Seconds() > 0) bundles->MarkAsUsed(Key(), hash);
}

bool BundleEntry::Clear() const {
  auto* bundles = GlobalContext::TryGetService<IBundleCache>();
  return !bundles || bundles->ClearAllCachedVersions(Key());
}

}  // namespace framework
