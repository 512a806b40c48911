#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "base/cancellation.h"
#include "base/task.h"
#include "engine/assets/asset_type.h"

namespace engine {

// One request for an asset. Copies share it; the last to go lets go of the asset.
class AssetHandle {
 public:
  bool IsValid() const { return request != nullptr; }
  bool IsDone() const;
  bool HasFailed() const;
  float Percent() const { return IsDone() ? 1.0f : 0.0f; }
  // Why it failed.
  std::string Error() const;
  Ref<Object> Untyped() const;

  // After the end it is called at once.
  void OnDone(std::function<void()> completion) const;
  // Ends normally after a failure too.
  base::Task<> Done(base::CancelToken token = {}) const;
  // Finishes the load inside the call.
  void Finish() const;
  void Release() { request.reset(); }

 private:
  friend class Assets;
  struct Request;
  std::shared_ptr<Request> request;
};

template <class T>
class Loaded : public AssetHandle {
 public:
  Loaded() = default;
  explicit Loaded(AssetHandle handle) : AssetHandle(std::move(handle)) {}

  // Absent until it is done, and after a failure.
  Ref<T> Asset() const { return Untyped().template As<T>(); }
};

// Finds files in the shipped folder and in added catalogues.
//
// A path has no extension, and may leave out leading folders: "coin" and "icons/coin" both find
// pictures/icons/coin.svg. The file that lies least deep wins. Case and underscores don't count, so
// "PlayPopup" finds play_popup.templet. The same file is the same object for everyone.
// Of an address that begins with "Assets/" only the file's name counts.
// Asking for a scene object or a component gives that of the template's prototype.
class Assets {
 public:
  // Never throws or logs: a failure is in the handle.
  template <class T>
  static Loaded<T> Load(std::string_view path) {
    return Loaded<T>(Load(path, AssetType::Of<T>()));
  }
  // Done in the next frame.
  template <class T>
  static Loaded<T> LoadAsync(std::string_view path) {
    return Loaded<T>(LoadAsync(path, AssetType::Of<T>()));
  }
  // For what must be there: throws an invalid-data error that names the file.
  template <class T>
  static Ref<T> Get(std::string_view path) {
    return Get(path, AssetType::Of<T>()).template As<T>();
  }
  // A label is a folder: everything of that type in it and below, in the order of the paths.
  template <class T>
  static std::vector<Loaded<T>> LoadLabel(std::string_view label) {
    std::vector<Loaded<T>> all;
    for (const std::string& path : List(label, AssetType::Of<T>())) {
      all.push_back(Load<T>(path));
    }
    return all;
  }
  template <class T>
  static bool Knows(std::string_view path) {
    return Knows(path, AssetType::Of<T>());
  }
  // The one data asset of a class or interface: the file named after the class, else its defaults.
  template <class T>
  static Ref<T> Data() {
    return Data(AssetType::Of<T>()).template As<T>();
  }

  static AssetHandle Load(std::string_view path, AssetType type);
  static AssetHandle LoadAsync(std::string_view path, AssetType type);
  static Ref<Object> Get(std::string_view path, AssetType type);
  static Ref<Object> Data(AssetType type);
  static bool Knows(std::string_view path, AssetType type);
  // Whole paths; the empty label means all.
  static std::vector<std::string> List(std::string_view label, AssetType type);

  // A further folder of assets, or a file in it. It comes before all that were there.
  static void AddCatalogue(const std::filesystem::path& catalogue);
  static void RemoveCatalogue(const std::filesystem::path& catalogue);

  // How many requests are held; for finding leaks.
  static int HandleCount();
};

// Any file as it is: .txt, .json, .csv.
class TextAsset : public Object {
 public:
  explicit TextAsset(std::string content) : text(std::move(content)) {}
  const std::string& Text() const { return text; }

 private:
  std::string text;
};

struct AssetFile {
  // Within its catalogue, as errors give it: "pictures/coin.svg".
  std::string name;
  std::filesystem::path path;

  std::string Read() const;
};

// Teaches `Assets` a kind of file. One kind may be read as several types. `load` throws on a broken
// file. At namespace level: `const AssetLoader sprites(".svg", &LoadSprite);`
struct AssetLoader {
  template <class T>
  AssetLoader(std::string_view extension, Ref<T> (*load)(const AssetFile&)) {
    Add(extension, typeid(T), [load](const AssetFile& file) -> Ref<Object> { return load(file); });
  }

 private:
  static void Add(std::string_view extension, std::type_index type, std::function<Ref<Object>(const AssetFile&)> load);
};

}  // namespace engine
