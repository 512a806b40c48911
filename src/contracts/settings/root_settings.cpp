/*
 * Gathers the sections that other files add during static initialization and builds from them one
 * schema, in which each section is a field of the root. Loading walks that schema, creates every
 * section with its defaults and reads its JSON file over them; overrides later go through the same
 * schema into the same objects. Lookups go by class first, then by interface. Sections must be
 * added before the schema is first used, since it is built once.
 */
#include "contracts/settings/root_settings.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "base/errors.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/platform/files.h"

namespace contracts {
namespace {

struct SectionKind {
  base::TypeGetter type;
  base::Cast sectionIn;
  std::string_view name;

  std::string_view Name() const { return name.empty() ? type().name : name; }
};

std::vector<SectionKind>& SectionKinds() {
  // Local to the function, so that it exists by the time the first section is added, whichever
  // source file is initialized first.
  static std::vector<SectionKind> kinds;
  return kinds;
}

base::Type MakeSchema() {
  std::vector<SectionKind> kinds = SectionKinds();
  // The order of static initialization across files isn't fixed. Sorting by name, whatever the
  // case, gives the same order in every build, and with it the same first match for an interface.
  std::sort(kinds.begin(), kinds.end(), [](const SectionKind& a, const SectionKind& b) {
    return base::ToLower(a.Name()) < base::ToLower(b.Name());
  });
  base::Type schema(typeid(RootSettings), sizeof(RootSettings));
  for (const SectionKind& kind : kinds) base::detail::AddField(schema, kind.Name(), {}, kind.type, kind.sectionIn);
  return schema;
}

// The T of "ABTest" and of "MetaUITexts", and the S of "Offer1Settings".
bool BeginsWord(std::string_view name, size_t index) {
  if (index == 0 || !std::isupper(name[index])) return false;
  return !std::isupper(name[index - 1]) || (index + 1 < name.size() && std::islower(name[index + 1]));
}

}  // namespace

bool AddSection(base::TypeGetter type, base::Cast sectionIn, std::string_view name) {
  SectionKinds().push_back({type, sectionIn, name});
  return true;
}

void* FindSection(void* root, base::TypeKey section) {
  // The root must arrive as a RootSettings pointer, as ApplyOverrides passes it. A section that
  // the root doesn't hold throws.
  return static_cast<RootSettings*>(root)->byClass.at(section).value.get();
}

const base::Type& RootSettings::Schema() {
  static const base::Type schema = MakeSchema();
  return schema;
}

std::string RootSettings::FileNameOf(const base::Type& section) {
  std::string words;
  for (size_t i = 0; i < section.name.size(); ++i) {
    if (BeginsWord(section.name, i)) words += '_';
    words += section.name[i];
  }
  return base::ToLower(words) + ".json";
}

std::shared_ptr<RootSettings> RootSettings::Get() {
  static const std::shared_ptr<RootSettings> instance = Load();
  return instance;
}

std::shared_ptr<RootSettings> RootSettings::Load() {
  return Load(engine::Files::Shipped() / "settings");
}

std::shared_ptr<RootSettings> RootSettings::Load(const std::filesystem::path& folder) {
  if (!engine::Files::Exists(folder)) throw base::IoError("Cannot find the settings in " + folder.string());
  auto root = std::make_shared<RootSettings>();
  for (const base::Field& field : Schema().fields) {
    const base::Type& type = field.type();
    const std::shared_ptr<void> value = type.Create();
    const std::filesystem::path file = folder / FileNameOf(type);
    // A missing file is no error: the section keeps its defaults. Only a missing folder stops the
    // load.
    if (const auto text = engine::Files::Read(file)) {
      base::ReadJsonStrictly(type, value.get(), *text, base::mappedJson, file.string());
    }
    // The section is kept in two forms: the owning pointer, for reading JSON into it, and the
    // base::Object, for type tests. With virtual inheritance their addresses may differ, so one
    // can't be cast blindly to the other.
    const Section section{value, type.toObject(value.get())};
    // Catches a class that was added twice, even under two names.
    if (!root->byClass.emplace(type.key, section).second) throw base::DuplicateKeyError(std::string(type.name));
    root->sections.push_back(section);
  }
  return root;
}

void RootSettings::ApplyOverrides(std::string_view json) {
  base::ReadJson(Schema(), this, json, base::mappedJson, "Settings override");
}

base::Object& RootSettings::Find(base::TypeKey type, framework::ISettingsProvider::TypeTest isOfType) const {
  if (const auto own = byClass.find(type); own != byClass.end()) return *own->second.object;
  {
    const std::shared_lock lock(interfaceMutex);
    if (const auto known = byInterface.find(type); known != byInterface.end()) return *known->second;
  }
  // Searched without the lock. Two threads may both search, but they find the same section, and
  // emplace keeps the entry that came first. base::Object itself is refused, since every section
  // would match it.
  base::Object* found = type == typeid(base::Object) ? nullptr : FirstOfType(isOfType);
  if (!found) {
    throw base::ArgumentOutOfRangeError(
        "T", fmt::format("Cannot find fields of type{} in RootSettings", base::FullNameOf(type)));
  }
  const std::unique_lock lock(interfaceMutex);
  return *byInterface.emplace(type, found).first->second;
}

base::Object* RootSettings::FirstOfType(framework::ISettingsProvider::TypeTest isOfType) const {
  const auto found = std::ranges::find_if(sections, [&](const Section& section) { return isOfType(*section.object); });
  return found == sections.end() ? nullptr : found->object;
}

}  // namespace contracts
