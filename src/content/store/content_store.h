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

  std::map<std::string, std::vector<ContentFile>> labels;
  // Where it was fetched from, whatever the file says.
  std::string folder;
};

// Dropping it doesn't stop the work.
struct Download {
  float Percent() const { return done.IsDone() ? 1 : *progress; }

  base::Task<> done;
  std::shared_ptr<float> progress = std::make_shared<float>(0.0f);
};

// The downloaded content on this device, in "Content" in the data folder. A label is kept whole or not at all, and its
// files then come before the shipped ones for engine::Assets. A label that the catalog doesn't list has shipped.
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

  // Whether the asset is in a downloaded label.
  bool Holds(const std::string& key, engine::AssetType type) const;

 private:
  using Path = std::filesystem::path;

  base::Task<> Fetch(std::string label, std::shared_ptr<float> progress);
  // Named after its files' digests, so a changed label is another folder.
  Path FolderOf(const std::string& label) const;
  void MountWhatIsThere();
  void DeleteWhatIsUnused() const;

  ContentCatalog catalog;
  std::map<Path, engine::Catalogue> mounted;
  std::map<Path, Download> downloads;
  base::CancelSource life;
  bool isInitialized = false;
};

}  // namespace content
