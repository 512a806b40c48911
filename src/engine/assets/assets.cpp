/*
 * Turns a path and a wanted type into one shared object. A request takes its candidates from the
 * first catalogue that has some, settles by extension as which type the file is read, runs the
 * registered loader, and then takes out the asset, prototype or component that matches. Results
 * are kept in the store by file and type, so a later request gets the same object until the
 * catalogue is removed or the store is reset. Loaders lie outside the store and outlast a reset.
 */
#include "engine/assets/assets.h"

#include <fmt/core.h>

#include <list>
#include <map>
#include <set>

#include "engine/assets/catalogue.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/platform/files.h"
#include "engine/templates/template.h"

namespace engine {
namespace {

using Loader = std::function<Ref<Object>(const AssetFile&)>;
using LoadedKey = std::pair<std::string, std::type_index>;

// Bounds nested loads: while 65 keys are in `loading`, a further one is refused.
constexpr size_t longestChain = 64;

struct Store {
  // The newest first.
  std::list<Catalogue> added;
  // Keyed by the type the file is read as, not the one asked for: two components of one template
  // share its entry.
  std::map<LoadedKey, Ref<Object>> loaded;
  std::set<LoadedKey> loading;
  // Keyed by class and also by each interface asked for, both with the same object.
  std::map<std::type_index, Ref<Object>> data;
};

// Never freed: assets may hold what only a living window can take back.
Store& store = *new Store;

// The old contents are moved out before they are destroyed, so a destructor that reaches the store
// finds it already empty.
const ResetHook forget([] { std::exchange(store, {}); });

// A local static, because `AssetLoader` objects in other source files add to it during static
// initialization, in no fixed order.
std::map<std::type_index, std::map<std::string, Loader, std::less<>>>& Loaders() {
  static std::map<std::type_index, std::map<std::string, Loader, std::less<>>> loaders;
  return loaders;
}

// In order of precedence: added ones, newest first, then the shipped folder, which is scanned once
// on the first call.
std::vector<const Catalogue*> Catalogues() {
  static const Catalogue shipped(Files::Shipped());
  std::vector<const Catalogue*> all;
  for (const Catalogue& catalogue : store.added) all.push_back(&catalogue);
  all.push_back(&shipped);
  return all;
}

// The type as which a kind of file is read when `wanted` is asked for; absent when it can't hold one.
std::optional<std::type_index> ReadAs(std::string_view extension, const AssetType& wanted) {
  // A type with loaders of its own is read through them alone: a `TextAsset` may come from .txt
  // but not from .templet.
  if (const auto own = Loaders().find(wanted.key); own != Loaders().end()) {
    return own->second.contains(extension) ? std::optional(wanted.key) : std::nullopt;
  }
  if (extension == ".templet" && wanted.home != AssetType::InFile) return typeid(Template);
  if (extension == ".asset" && wanted.home != AssetType::InScene) return typeid(DataAsset);
  // Only a plain `Object` may come from any registered kind.
  if (wanted.key != typeid(Object)) return std::nullopt;
  for (const auto& [type, kinds] : Loaders()) {
    if (kinds.contains(extension)) return type;
  }
  return std::nullopt;
}

Catalogue::Filter Holding(const AssetType& type) {
  return [type](std::string_view extension) { return ReadAs(extension, type).has_value(); };
}

// The first catalogue with a match decides alone, so its file hides one of the same name further
// down, even if that lies less deep.
std::vector<AssetFile> Candidates(std::string_view path, const AssetType& type) {
  for (const Catalogue* catalogue : Catalogues()) {
    if (auto found = catalogue->Find(path, Holding(type)); !found.empty()) return found;
  }
  return {};
}

// A missing loader, an absent result and a loader's own error all end in the same handler:
// signalled first, then thrown on.
Ref<Object> RunLoader(const AssetFile& file, std::type_index type) {
  try {
    Ref<Object> asset = Loaders().at(type).at(file.path.extension().string())(file);
    if (!asset) throw base::InvalidDataError("it could not be read");
    if (asset->Name().empty()) asset->SetName(file.path.stem().string());
    return asset;
  } catch (const std::exception& error) {
    Guarded([&] { BrokenAssetFile().Emit(file, std::current_exception()); });
    // An error that already names this file goes on unchanged; one from a nested file gets this
    // name in front, which shows the chain.
    if (std::string_view(error.what()).find(file.name) != std::string_view::npos) throw;
    throw base::InvalidDataError(fmt::format("{}: {}", file.name, error.what()));
  }
}

Ref<Object> LoadFile(const AssetFile& file, std::type_index type) {
  const LoadedKey key(file.path.string(), type);
  if (const auto found = store.loaded.find(key); found != store.loaded.end() && found->second) return found->second;
  // A key that is already in `loading` means a circle: a needs b, which needs a.
  if (store.loading.size() > longestChain || !store.loading.insert(key).second) {
    throw base::InvalidDataError(file.name + " is needed in order to load itself");
  }
  // Made only after the insertion succeeded, so a refused load doesn't erase the key of the one
  // still running.
  const base::Subscription finished([&key] { store.loading.erase(key); });
  Ref<Object> asset = RunLoader(file, type);
  // Stored only on success: after a failure the next request tries again.
  return store.loaded[key] = asset;
}

// Absent when the file holds something else.
Ref<Object> Extract(const AssetFile& file, const AssetType& type) {
  // The file must have passed `Holding` for this same type, or there is no value to take here.
  const Ref<Object> asset = LoadFile(file, *ReadAs(file.path.extension().string(), type));
  if (type.matches(*asset)) return asset;
  const Ref<Template> source = asset.As<Template>();
  if (!source) return {};
  const Ref<SceneObject> prototype = source->Prototype();
  if (type.matches(*prototype)) return prototype;
  for (const Ref<Component>& component : prototype->Components()) {
    if (type.matches(*component)) return component;
  }
  return {};
}

// The class name finds its file because case and underscores don't count: `FudgeRecipe` finds
// fudge_recipe.asset. Defaults stand in only for an absent file; a broken one throws.
Ref<Object> MakeData(const ObjectClass& known) {
  const std::string file = known.name + ".asset";
  if (Assets::Knows<DataAsset>(file)) return Assets::Get(file, {known.key, known.matches, AssetType::InFile});
  Ref<Object> defaults = known.make();
  defaults->SetName(known.name);
  return defaults;
}

// An interface has no class entry that can make it, so a sample of each data class is made and
// tested; the first match wins.
const ObjectClass& DataClassOf(const AssetType& type) {
  if (const ObjectClass* own = ObjectClass::Find(type.key); own != nullptr && own->make != nullptr) return *own;
  for (const ObjectClass* each : ObjectClass::All()) {
    if (!each->isComponent && each->make != nullptr && type.matches(*each->make())) return *each;
  }
  throw base::KeyNotFoundError("No data asset is registered as " + base::NameOf(type.key));
}

Files::Path FolderOf(const Files::Path& catalogue) {
  return std::filesystem::is_directory(catalogue) ? catalogue : catalogue.parent_path();
}

Ref<TextAsset> LoadText(const AssetFile& file) {
  return New<TextAsset>(file.Read());
}

// All three give a `TextAsset`, so with word.txt beside word.json a bare "word" is ambiguous,
// while "word.txt" is not.
const AssetLoader plainTexts(".txt", &LoadText);
const AssetLoader jsonTexts(".json", &LoadText);
const AssetLoader tables(".csv", &LoadText);

}  // namespace

base::Signal<const AssetFile&, const std::exception_ptr&>& BrokenAssetFile() {
  static auto& signal = *new base::Signal<const AssetFile&, const std::exception_ptr&>;
  return signal;
}

Ref<Object> Assets::Get(std::string_view path, AssetType type) {
  const std::vector<AssetFile> files = Candidates(path, type);
  if (files.empty()) {
    throw base::InvalidDataError(fmt::format("no asset \"{}\" that is a {}", path, base::NameOf(type.key)));
  }
  if (files.size() > 1) {
    throw base::InvalidDataError(fmt::format("\"{}\" may mean {} or {}", path, files[0].name, files[1].name));
  }
  Ref<Object> asset = Extract(files[0], type);
  if (!asset) throw base::InvalidDataError(fmt::format("{} holds no {}", files[0].name, base::NameOf(type.key)));
  return asset;
}

// Filed under the class first and then under the asked type, so that an interface and its class
// share one object whichever is asked for first. Catalogues added later don't change it.
Ref<Object> Assets::Data(AssetType type) {
  if (!store.data.contains(type.key)) {
    const ObjectClass& known = DataClassOf(type);
    if (!store.data.contains(known.key)) store.data.emplace(known.key, MakeData(known));
    store.data.emplace(type.key, store.data.at(known.key));
  }
  return store.data.at(type.key);
}

// Goes by path and extension without opening a file; an ambiguous path counts as known too.
bool Assets::Knows(std::string_view path, AssetType type) {
  return !Candidates(path, type).empty();
}

std::vector<std::string> Assets::List(std::string_view label, AssetType type) {
  // Sorts the names and merges a name that several catalogues have.
  std::set<std::string> paths;
  for (const Catalogue* catalogue : Catalogues()) {
    for (const AssetFile& file : catalogue->List(label, Holding(type))) {
      // For a type without loaders of its own the extension isn't enough: the file is loaded to
      // see whether it holds one.
      if (Loaders().contains(type.key) || Extract(file, type)) paths.insert(file.name);
    }
  }
  return {paths.begin(), paths.end()};
}

void Assets::AddCatalogue(const std::filesystem::path& catalogue) {
  if (!Files::Exists(catalogue)) throw base::IoError("There is no catalogue " + catalogue.string());
  // Adding a folder again scans it anew, drops what was loaded from it and moves it to the front.
  RemoveCatalogue(catalogue);
  store.added.emplace_front(FolderOf(catalogue));
}

void Assets::RemoveCatalogue(const std::filesystem::path& catalogue) {
  const Files::Path folder = FolderOf(catalogue);
  store.added.remove_if([&](const Catalogue& each) { return each.Folder() == folder; });
  // The empty last step adds a separator, so that removing "mods/a" leaves the assets of "mods/ab"
  // alone.
  std::erase_if(store.loaded, [&](const auto& each) { return each.first.first.starts_with((folder / "").string()); });
}

std::string AssetFile::Read() const {
  std::optional<std::string> content = Files::Read(path);
  if (!content) throw base::IoError(name + " is gone");
  return std::move(*content);
}

// A second loader for the same type and extension replaces the first.
void AssetLoader::Add(std::string_view extension, std::type_index type, Loader load) {
  Loaders()[type][std::string(extension)] = std::move(load);
}

}  // namespace engine
