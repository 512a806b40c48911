#pragma once

#include <string>

#include "base/object.h"
#include "base/time.h"

namespace framework {

// Where downloaded bundles are kept. Without such a service in the global context, none are.
class IBundleCache : public virtual base::Object {
 public:
  virtual void MarkAsUsed(const std::string& name, const std::string& hash) = 0;
  virtual bool ClearAllCachedVersions(const std::string& name) = 0;
};

// Something downloaded that may be deleted after its expiry. Entries of the same key stand for the same item.
class CacheEntry : public virtual base::Object {
 public:
  static void Describe(base::Describing<CacheEntry>& type);

  CacheEntry() = default;
  CacheEntry(std::string key, base::UnixTimestamp expiry) : key(std::move(key)), expiry(expiry) {}

  const std::string& Key() const { return key; }
  base::UnixTimestamp Expiry() const { return expiry; }
  bool IsExpired(base::DateTime now) const;
  void Purge() { expiry = {}; }

  virtual std::string ToString() const { return key; }
  virtual void Touch() const {}
  // Keys are built from what the server sends. False for one that could reach anything but the entry's own item.
  virtual bool IsSafeToClear() const;
  // Deletes the item, and answers whether it is gone.
  virtual bool Clear() const = 0;

 private:
  std::string key;
  base::UnixTimestamp expiry;
};

// The key of these two is a path under the data folder.
class FileEntry final : public CacheEntry {
 public:
  static void Describe(base::Describing<FileEntry>& type);
  using CacheEntry::CacheEntry;

  bool Clear() const override;
};

class DirectoryEntry final : public CacheEntry {
 public:
  static void Describe(base::Describing<DirectoryEntry>& type);
  using CacheEntry::CacheEntry;

  bool Clear() const override;
};

// The key is the bundle's name in the bundle cache.
class BundleEntry final : public CacheEntry {
 public:
  static void Describe(base::Describing<BundleEntry>& type);

  BundleEntry() = default;
  BundleEntry(std::string key, base::UnixTimestamp expiry, std::string name, std::string hash)
      : CacheEntry(std::move(key), expiry), name(std::move(name)), hash(std::move(hash)) {}

  const std::string& Name() const { return name; }
  const std::string& Hash() const { return hash; }

  std::string ToString() const override { return name + " (" + Key() + ")"; }
  void Touch() const override;
  bool IsSafeToClear() const override { return true; }
  bool Clear() const override;

 private:
  std::string name;
  std::string hash;
};

}  // namespace framework
