#pragma once

#include <filesystem>
#include <memory>
#include <shared_mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/type_info.h"
#include "contracts/settings.h"

namespace contracts {

// One object of every section that the program has, in the order of their names.
class RootSettings {
 public:
  // The shipped values, read once.
  static std::shared_ptr<RootSettings> Get();
  // A root of its own. A broken file is a JsonError that names it; so is a member that its section doesn't have.
  static std::shared_ptr<RootSettings> Load();
  static std::shared_ptr<RootSettings> Load(const std::filesystem::path& folder);

  // The root as a record whose members are the sections.
  static const base::Type& Schema();
  // "gameplay_settings.json"
  static std::string FileNameOf(const base::Type& section);

  // Fills in what a JSON object of sections says. An error ends it there, and what was set before stays set.
  void ApplyOverrides(std::string_view json);

  // An ArgumentOutOfRangeError when no section is of that class or has that interface.
  base::Object& Find(base::TypeKey type, framework::ISettingsProvider::TypeTest isOfType) const;

  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    for (const Section& section : sections) {
      if (T* match = dynamic_cast<T*>(section.object)) all.push_back(match);
    }
    return all;
  }

 private:
  friend void* FindSection(void* root, base::TypeKey section);

  struct Section {
    std::shared_ptr<void> value;
    base::Object* object;
  };

  // Null when there is none.
  base::Object* FirstOfType(framework::ISettingsProvider::TypeTest isOfType) const;

  std::vector<Section> sections;
  std::unordered_map<base::TypeKey, Section, base::TypeKeyHash> byClass;
  // What was found so far. The solver asks on many threads, and for every game.
  mutable std::unordered_map<base::TypeKey, base::Object*, base::TypeKeyHash> byInterface;
  mutable std::shared_mutex interfaceMutex;
};

// The shipped values, without overrides.
class VanillaSettingsService : public framework::ISettingsProvider {
 public:
  explicit VanillaSettingsService(std::shared_ptr<RootSettings> root = RootSettings::Get()) : root(std::move(root)) {}

  using ISettingsProvider::GetSettings;
  base::Object& GetSettings(std::type_index type, TypeTest isOfType) override { return root->Find(type, isOfType); }
  template <class T>
  std::vector<T*> GetAll() const {
    return root->GetAll<T>();
  }
  RootSettings& SettingsSchema() const { return *root; }

 private:
  std::shared_ptr<RootSettings> root;
};

}  // namespace contracts
