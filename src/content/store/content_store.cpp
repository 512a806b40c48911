/*
 * Downloads labels and bundles, keeps them on disk and mounts them for the engine. A download
 * passes through DownloadInto to Fetch, which fills a ".part" folder and renames it once each file
 * has matched its digest; a folder under its final name therefore counts as whole.
 * MountWhatIsThere brings the mounted folders into line with the catalogs and the disk, and has to
 * run after a change to the catalog, the locators or the finished folders. Deleting relies on that
 * state to tell what is in use.
 */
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
// Destroying the store cancels its fetches. The next call of Instance() makes a new one, which has
// to be initialized again.
const engine::ResetHook forgetStore([] { instance.reset(); });

Files::Path Root() {
  return Files::Data() / "Content";
}

Files::Path FolderOfBundle(const std::string& name) {
  return Files::Data() / "Bundles" / name;
}

// Lies beside the final folder, so the rename stays within one parent. The suffix is added to the
// whole name: "a.b" becomes "a.b.part". DeleteWhatIsUnused strips it again to find the download.
Files::Path Unfinished(const Files::Path& folder) {
  return folder.string() + ".part";
}

// What was made for another version of the game must not cover this one's assets.
Files::Path StoredCatalog() {
  // For version 2.1 this is "catalog-2.1.json". The file of another version is never read, and
  // DeleteWhatIsUnused removes it.
  return Root() / ("catalog-" + engine::App::Version() + ".json");
}

// Checks as well as adds up, so it has to run before a path from the catalog is used on disk. A
// file of exactly 1 << 30 bytes passes, and one byte more throws.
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

// The code 200 says that the transfer worked and that the content is at fault.
RemoteProviderError Corrupt(const std::string& location, const std::string& reason) {
  return {location, RequestResult::DataProcessingError, 200, reason};
}

}  // namespace

DESCRIBE(ContentFile) {
  type.FIELD(path).FIELD(size).FIELD(sha256);
}

// The folder is stored along with the labels, so that after a restart a download still knows its
// source.
DESCRIBE(ContentCatalog) {
  type.FIELD(labels).FIELD(folder);
}

ContentCatalog ContentCatalog::Parse(const std::string& text, const std::string& location) {
  try {
    return base::FromJson<ContentCatalog>(text, base::mappedJson, location);
  } catch (const base::JsonError& error) {
    throw Corrupt(location, error.what());
  }
}

std::optional<Bundle> ResourceLocator::Locate(const std::string& label) const {
  const auto files = catalog.labels.find(label);
  if (files == catalog.labels.end() || files->second.empty()) return std::nullopt;
  // The label is part of the digest, so the same files under two labels are two bundles. The
  // folder isn't: the same list from another address keeps its name, and what is on disk still
  // serves.
  return Bundle{base::Sha256(label + base::ToJson(files->second)), catalog.folder, files->second};
}

ContentStore& ContentStore::Instance() {
  if (!instance) instance = std::make_unique<ContentStore>();
  return *instance;
}

bool ContentStore::HasRemoteRoot() {
  return !AddressableProfilesVariables::Current().RemoteBaseLoadPath.empty();
}

void ContentStore::Initialize() {
  // Set before anything can throw, as a stored catalog that can't be read must not leave the store
  // uninitialized.
  isInitialized = true;
  if (!HasRemoteRoot()) return;
  if (const auto text = Files::Read(StoredCatalog())) catalog = ContentCatalog::Parse(*text, StoredCatalog());
  MountWhatIsThere();
}

base::Task<std::optional<ContentCatalog>> ContentStore::CheckForCatalogUpdate() {
  if (!HasRemoteRoot()) co_return std::nullopt;
  const std::string folder = AddressableProfilesVariables::Current().CatalogFolder();
  const std::string location = folder + "catalog.json";
  const std::string text = co_await FetchFile(location, life.Token());
  ContentCatalog remote = ContentCatalog::Parse(text, location);
  // Overwrites what the file says before the comparison, since the catalog in use got its folder
  // in the same way.
  remote.folder = folder;
  if (base::Equal(remote, catalog)) co_return std::nullopt;
  co_return remote;
}

void ContentStore::UpdateCatalog(ContentCatalog newer) {
  // Written first: if this throws, the old catalog stays in use, in memory and in what is mounted.
  // The mounting must come before the deleting, which spares what is mounted and would otherwise
  // go by the old catalog.
  Files::Replace(StoredCatalog(), base::ToJson(newer, base::mappedJson, true));
  catalog = std::move(newer);
  MountWhatIsThere();
  DeleteWhatIsUnused();
}

// Zero for a label that isn't listed or is already mounted. A label that is partly fetched still
// counts in full, because Fetch starts again from its first file.
int64_t ContentStore::GetDownloadSize(const std::string& label) const {
  if (!catalog.labels.contains(label) || mounted.contains(FolderOf(label))) return 0;
  return SizeOf(catalog.labels.at(label));
}

Download ContentStore::DownloadLabel(const std::string& label) {
  // The label is looked up before FolderOf, which throws for an unknown one. An empty list is
  // turned away because Fetch would have no folder to rename.
  if (!catalog.labels.contains(label) || catalog.labels.at(label).empty() || mounted.contains(FolderOf(label)))
    return {};
  return DownloadInto(FolderOf(label), catalog.folder, catalog.labels.at(label));
}

base::Task<> ContentStore::DownloadBundle(const Bundle& bundle) {
  const Path folder = FolderOfBundle(bundle.name);
  // Looking for the folder is enough, as Fetch gives it this name only when it is whole.
  return Files::Exists(folder) ? base::Task<>() : DownloadInto(folder, bundle.source, bundle.files).done;
}

Download ContentStore::DownloadInto(const Path& folder, const std::string& source,
                                    const std::vector<ContentFile>& files) {
  Download& download = downloads[folder];
  // A new entry holds a default task, which counts as done, so its fetch starts here. While one is
  // running, further callers share its task and progress. One that has failed is also done, so the
  // next call tries again.
  if (download.done.IsDone()) download.done = Fetch(folder, source, files, download.progress);
  return download;
}

// Takes its arguments by value, since the coroutine goes on after the caller's own have gone.
base::Task<> ContentStore::Fetch(Path folder, std::string source, std::vector<ContentFile> files,
                                 std::shared_ptr<float> progress) {
  // SizeOf rejects bad paths before the first fetch. The minimum of 1 avoids a division by zero
  // when all files are empty. With files of 300 and 100 bytes, the progress goes from 0 to 0.75
  // and then to 1.
  const double total = static_cast<double>(std::max<int64_t>(SizeOf(files), 1));
  const Path unfinished = Unfinished(folder);

  *progress = 0;
  for (const ContentFile& file : files) {
    const std::string location = AddressableToolkit::Transform(source + file.path);
    const std::string bytes = co_await FetchFile(location, life.Token());
    // Compared before the write, so bytes that don't match never reach the disk. The catalog may
    // write its digests in either case.
    if (!base::EqualsAnyCase(base::Sha256(bytes), file.sha256))
      throw Corrupt(location, "Its digest is not the catalog's");
    Files::Replace(unfinished / file.path, bytes);
    *progress += static_cast<float>(static_cast<double>(file.size) / total);
  }
  // The step that makes the download count; an error or a kill before it leaves only the ".part"
  // folder. If the catalog has dropped the label meanwhile, the mounting below passes the folder
  // over.
  std::filesystem::rename(unfinished, folder);
  MountWhatIsThere();
}

// Finished downloads stay in the map, so finding an entry isn't enough.
bool ContentStore::IsArriving(const Path& folder) const {
  const auto download = downloads.find(folder);
  return download != downloads.end() && !download->second.done.IsDone();
}

bool ContentStore::DeleteBundle(const std::string& name) {
  // Such a name can't be a bundle's, so it is reported as gone without touching the disk.
  // "../Content" ends here.
  if (!IsPlainName(name)) return true;
  const Path folder = FolderOfBundle(name);
  if (mounted.contains(folder) || IsArriving(folder)) return false;
  try {
    // Renamed first, so that a kill cannot leave half a bundle that counts as whole.
    Files::Delete(Unfinished(folder));
    if (Files::Exists(folder)) std::filesystem::rename(folder, Unfinished(folder));
    Files::Delete(Unfinished(folder));
    return true;
  } catch (const std::exception&) {
    // The answer says that the bundle may still be there, so the caller can ask again later.
    return false;
  }
}

void ContentStore::AddLocator(ResourceLocator locator) {
  // Makes the id unique, so that adding a locator again replaces it. This must come before the
  // move, which empties the id.
  RemoveLocator(locator.id);
  locators.push_back(std::move(locator));
  MountWhatIsThere();
}

void ContentStore::RemoveLocator(const std::string& id) {
  // Only unmounts. The bundles stay on disk until DeleteBundle is called for them.
  if (std::erase_if(locators, [&id](const ResourceLocator& each) { return each.id == id; }) > 0) MountWhatIsThere();
}

// At most one bundle from each locator, in the order in which they were added. The main catalog
// isn't asked.
std::vector<Bundle> ContentStore::Locate(const std::string& label) const {
  std::vector<Bundle> bundles;
  for (const ResourceLocator& locator : locators) {
    if (auto bundle = locator.Locate(label)) bundles.push_back(std::move(*bundle));
  }
  return bundles;
}

std::vector<std::string> ContentStore::FilesOf(const std::string& label) const {
  std::vector<std::string> paths;
  const auto addIfMounted = [&](const Path& folder, const std::vector<ContentFile>& files) {
    // What is listed but not yet mounted is left out, so the result can be shorter than the
    // catalog's list.
    if (!mounted.contains(folder)) return;
    for (const ContentFile& file : files) paths.push_back(file.path);
  };
  if (catalog.labels.contains(label)) addIfMounted(FolderOf(label), catalog.labels.at(label));
  for (const Bundle& bundle : Locate(label)) addIfMounted(FolderOfBundle(bundle.name), bundle.files);
  return paths;
}

bool ContentStore::Means(const std::string& key, const engine::AssetFile& file) const {
  return std::ranges::any_of(mounted, [&](const auto& label) {
    // The filter accepts everything, so the key alone decides. It may fit several files, and one
    // with the same path is enough.
    const auto candidates = label.second.Find(key, [](std::string_view) { return true; });
    return std::ranges::count(candidates, file.path, &engine::AssetFile::path) > 0;
  });
}

bool ContentStore::Holds(const std::string& key, engine::AssetType type) const {
  const auto hasFile = [&key](const auto& label) {
    return !label.second.Find(key, [](std::string_view) { return true; }).empty();
  };
  // Both tests are needed: the first ties the key to downloaded content, and the second brings in
  // the type, which the folders' own search isn't given.
  return std::ranges::any_of(mounted, hasFile) && engine::Assets::Knows(key, type);
}

// Throws for a label that the catalog doesn't list, so callers look it up first.
ContentStore::Path ContentStore::FolderOf(const std::string& label) const {
  return Root() / base::Sha256(base::ToJson(catalog.labels.at(label)));
}

std::vector<ContentStore::Path> ContentStore::FoldersInUse() const {
  std::vector<Path> folders;
  for (const auto& [label, files] : catalog.labels) folders.push_back(FolderOf(label));
  for (const ResourceLocator& locator : locators) {
    for (const auto& [label, files] : locator.catalog.labels) {
      // Goes through Locate so that the name is derived in one place. Labels without files have no
      // bundle and are skipped.
      if (const auto bundle = locator.Locate(label)) folders.push_back(FolderOfBundle(bundle->name));
    }
  }
  return folders;
}

// Compares what is mounted with what is wanted. With A and B mounted, and B and C wanted and on
// disk, B is carried over, C is added and A is removed. If C isn't on disk yet, the call at the
// end of its Fetch mounts it.
void ContentStore::MountWhatIsThere() {
  auto outdated = std::exchange(mounted, {});
  for (const Path& folder : FoldersInUse()) {
    if (outdated.contains(folder)) {
      // Moves the entry itself, so a folder that stays in use is neither read again nor taken from
      // the engine in between.
      mounted.insert(outdated.extract(folder));
    } else if (Files::Exists(folder)) {
      engine::Assets::AddCatalogue(folder);
      mounted.try_emplace(folder, folder);
    }
  }
  for (const auto& [folder, files] : outdated) engine::Assets::RemoveCatalogue(folder);
}

void ContentStore::DeleteWhatIsUnused() const {
  // Collected first, because deleting entries while the iterator walks the folder could upset the
  // walk.
  std::vector<Path> unused;
  for (const Path& entry : std::filesystem::directory_iterator(Root())) {
    // Removing ".part" gives the key under which the download is known. Without this, a new
    // catalog would delete the folder that a running fetch is filling.
    const bool isArriving = IsArriving(Path(entry).replace_extension());
    if (entry != StoredCatalog() && !mounted.contains(entry) && !isArriving) unused.push_back(entry);
  }
  for (const Path& entry : unused) Files::Delete(entry);
}

}  // namespace content
