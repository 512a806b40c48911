#include "content/store/content_store.h"

#include <algorithm>

#include "base/digest.h"
#include "base/json.h"
#include "base/text.h"
#include "content/store/load_paths.h"
#include "content/store/remote_files.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"

namespace content {
namespace {

using engine::Files;

// Never freed at the exit, where the engine may be gone before it.
std::unique_ptr<ContentStore>& instance = *new std::unique_ptr<ContentStore>;
const engine::ResetHook forget([] { instance.reset(); });

Files::Path Root() {
  return Files::Data() / "Content";
}

// What was made for another version of the game must not cover this one's assets.
Files::Path StoredCatalog() {
  return Root() / ("catalog-" + engine::App::Version() + ".json");
}

int64_t SizeOf(const std::vector<ContentFile>& files) {
  constexpr int64_t largestFile = 1 << 30;
  int64_t size = 0;
  for (const ContentFile& file : files) {
    if (!IsConfinedPath(file.path) || file.size < 0 || file.size > largestFile) {
      throw base::InvalidDataError("The catalog lists a file that cannot be stored: " + file.path);
    }
    size += file.size;
  }
  return size;
}

RemoteProviderError Corrupt(const std::string& location, const std::string& reason) {
  return {location, RequestResult::DataProcessingError, 200, reason};
}

ContentCatalog ParseCatalog(const std::string& text, const std::string& location) {
  try {
    return base::FromJson<ContentCatalog>(text, base::mappedJson, location);
  } catch (const base::JsonError& error) {
    throw Corrupt(location, error.what());
  }
}

}  // namespace

DESCRIBE(ContentFile) {
  type.FIELD(path).FIELD(size).FIELD(sha256);
}

DESCRIBE(ContentCatalog) {
  type.FIELD(labels).FIELD(folder);
}

ContentStore& ContentStore::Instance() {
  if (!instance) instance = std::make_unique<ContentStore>();
  return *instance;
}

bool ContentStore::HasRemoteRoot() {
  return !AddressableProfilesVariables::Current().RemoteBaseLoadPath.empty();
}

void ContentStore::Initialize() {
  isInitialized = true;
  if (!HasRemoteRoot()) return;
  if (const auto text = Files::Read(StoredCatalog())) catalog = ParseCatalog(*text, StoredCatalog());
  MountWhatIsThere();
}

base::Task<std::optional<ContentCatalog>> ContentStore::CheckForCatalogUpdate() {
  if (!HasRemoteRoot()) co_return std::nullopt;
  const std::string folder = AddressableProfilesVariables::Current().CatalogFolder();
  const std::string location = folder + "catalog.json";
  const std::string text = co_await FetchFile(location, life.Token());
  ContentCatalog remote = ParseCatalog(text, location);
  remote.folder = folder;
  if (base::Equal(remote, catalog)) co_return std::nullopt;
  co_return remote;
}

void ContentStore::UpdateCatalog(ContentCatalog newer) {
  Files::Replace(StoredCatalog(), base::ToJson(newer, base::mappedJson, true));
  catalog = std::move(newer);
  MountWhatIsThere();
  DeleteWhatIsUnused();
}

int64_t ContentStore::GetDownloadSize(const std::string& label) const {
  if (!catalog.labels.contains(label) || mounted.contains(FolderOf(label))) return 0;
  return SizeOf(catalog.labels.at(label));
}

Download ContentStore::DownloadLabel(const std::string& label) {
  if (!catalog.labels.contains(label) || catalog.labels.at(label).empty() || mounted.contains(FolderOf(label)))
    return {};
  Download& download = downloads[FolderOf(label)];
  if (download.done.IsDone()) download.done = Fetch(label, download.progress);
  return download;
}

base::Task<> ContentStore::Fetch(std::string label, std::shared_ptr<float> progress) {
  const std::vector<ContentFile> files = catalog.labels.at(label);
  const std::string source = catalog.folder;
  const double total = static_cast<double>(std::max<int64_t>(SizeOf(files), 1));
  const Path folder = FolderOf(label);
  const Path unfinished = folder.string() + ".part";

  *progress = 0;
  for (const ContentFile& file : files) {
    const std::string location = AddressableToolkit::Transform(source + file.path);
    const std::string bytes = co_await FetchFile(location, life.Token());
    if (!base::EqualsAnyCase(base::Sha256(bytes), file.sha256))
      throw Corrupt(location, "Its digest is not the catalog's");
    Files::Replace(unfinished / file.path, bytes);
    *progress += static_cast<float>(static_cast<double>(file.size) / total);
  }
  std::filesystem::rename(unfinished, folder);
  MountWhatIsThere();
}

bool ContentStore::Holds(const std::string& key, engine::AssetType type) const {
  const auto hasFile = [&key](const auto& label) {
    return !label.second.Find(key, [](std::string_view) { return true; }).empty();
  };
  return std::ranges::any_of(mounted, hasFile) && engine::Assets::Knows(key, type);
}

ContentStore::Path ContentStore::FolderOf(const std::string& label) const {
  return Root() / base::Sha256(base::ToJson(catalog.labels.at(label)));
}

void ContentStore::MountWhatIsThere() {
  auto outdated = std::exchange(mounted, {});
  for (const auto& [label, files] : catalog.labels) {
    const Path folder = FolderOf(label);
    if (outdated.contains(folder)) {
      mounted.insert(outdated.extract(folder));
    } else if (Files::Exists(folder)) {
      engine::Assets::AddCatalogue(folder);
      mounted.try_emplace(folder, folder);
    }
  }
  for (const auto& [folder, files] : outdated) engine::Assets::RemoveCatalogue(folder);
}

void ContentStore::DeleteWhatIsUnused() const {
  std::vector<Path> unused;
  for (const Path& entry : std::filesystem::directory_iterator(Root())) {
    const auto download = downloads.find(Path(entry).replace_extension());
    const bool isArriving = download != downloads.end() && !download->second.done.IsDone();
    if (entry != StoredCatalog() && !mounted.contains(entry) && !isArriving) unused.push_back(entry);
  }
  for (const Path& entry : unused) Files::Delete(entry);
}

}  // namespace content
