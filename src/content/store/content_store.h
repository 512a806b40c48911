#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "base/task.h"
#include "engine/assets/catalogue.h"

namespace content {

struct ContentFile {
  static void Describe(base::Describing<ContentFile>& type);

  // From the catalog's folder, and as it would be under assets/.
  std::string path;
  int64_t size = 0;
  std::string sha256;
};

// The file catalog.json.
struct ContentCatalog {
  static void Describe(base::Describing<ContentCatalog>& type);

  // A RemoteProviderError that names the location, if the text is no catalog.
  static ContentCatalog Parse(const std::string& text, const std::string& location);

  std::map<std::string, std::vector<ContentFile>> labels;
  // Where it was fetched from, whatever the file says.
  std::string folder;
};

// The files of one label of an activity's catalog, which come and go together.
struct Bundle {
  // A digest, so other files are another bundle.
  std::string name;
  // The folder or address that the paths are counted from.
  std::string source;
  std::vector<ContentFile> files;
};

// The catalog of one activity.
struct ResourceLocator {
  // Absent when the label has no files.
  std::optional<Bundle> Locate(const std::string& label) const;

  std::string id;
  ContentCatalog catalog;
};

// Dropping it doesn't stop the work.
struct Download {
  float Percent() const { return done.IsDone() ? 1 : *progress; }

  base::Task<> done;
  std::shared_ptr<float> progress = std::make_shared<float>(0.0f);
};

// The downloaded content on this device, in "Content" in the data folder. A label is kept whole or not at all, and its
// files then come before the shipped ones for engine::Assets. A label that the catalog doesn't list has shipped.
// Activities have catalogs of their own. Their bundles lie in "Bundles" until the cache's journal has them deleted.
class ContentStore {
 public:
  // One for the process: downloads go on through a restart in place.
  static ContentStore& Instance();
  ~ContentStore() { life.Cancel(); }

  static bool HasRemoteRoot();

  bool IsInitialized() const { return isInitialized; }
  // Takes up the catalog and the labels of the last run. After an error the store is initialized and empty.
  void Initialize();

  // The remote catalog, if there is one and it is not the one in use.
  base::Task<std::optional<ContentCatalog>> CheckForCatalogUpdate();
  // Deletes the labels that it has changed or dropped.
  void UpdateCatalog(ContentCatalog newer);

  // These two fail for a label with a path that leads outside.
  int64_t GetDownloadSize(const std::string& label) const;
  Download DownloadLabel(const std::string& label);

  // Ends at once for one that is there.
  base::Task<> DownloadBundle(const Bundle& bundle);
  // Answers whether it is gone. One that is in use or on its way stays.
  bool DeleteBundle(const std::string& name);
  // Those of its bundles that are there serve until it is removed.
  void AddLocator(ResourceLocator locator);
  void RemoveLocator(const std::string& id);
  std::vector<Bundle> Locate(const std::string& label) const;

  // Whether the asset is in a downloaded label.
  bool Holds(const std::string& key, engine::AssetType type) const;
  // Whether this is a downloaded file that the key may stand for.
  bool Means(const std::string& key, const engine::AssetFile& file) const;
  // The paths of what has been downloaded under the label, in any catalog.
  std::vector<std::string> FilesOf(const std::string& label) const;

 private:
  using Path = std::filesystem::path;

  Download DownloadInto(const Path& folder, const std::string& source, const std::vector<ContentFile>& files);
  base::Task<> Fetch(Path folder, std::string source, std::vector<ContentFile> files, std::shared_ptr<float> progress);
  bool IsArriving(const Path& folder) const;
  // Named after its files' digests, so a changed label is another folder.
  Path FolderOf(const std::string& label) const;
  std::vector<Path> FoldersInUse() const;
  void MountWhatIsThere();
  void DeleteWhatIsUnused() const;

  ContentCatalog catalog;
  std::vector<ResourceLocator> locators;
  std::map<Path, engine::Catalogue> mounted;
  std::map<Path, Download> downloads;
  base::CancelSource life;
  bool isInitialized = false;
};

}  // namespace content
