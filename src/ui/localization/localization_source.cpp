/*
 * Reads language files into dictionaries. Each file is split into lines, each line into key and
 * text, and the files of one locale are merged, the first file winning. The resources source keeps
 * a selected and a fallback dictionary and remembers which was loaded last; selecting a locale
 * also switches the current culture. The editor source replaces only the loading, with disk reads
 * that it reuses for a short time.
 */
#include "ui/localization/localization_source.h"

#include "base/clock.h"
#include "base/culture.h"
#include "base/errors.h"
#include "base/text.h"
#include "engine/assets/assets.h"
#include "engine/platform/files.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"
#include "ui/localization/localization.h"

namespace ui {
namespace {

using framework::ConsoleLog;

// The spaces belong to it: "f=g" is no entry, and "a =  b " gives the key "a" with the text " b ".
constexpr std::string_view separator = " = ";

void ParseLine(std::string_view line, LanguageDictionary::Entries& entries) {
  if (line.empty() || line.starts_with('#') || line.starts_with("//")) return;
  const size_t split = line.find(separator);
  // A second separator leaves the split unclear, so "c = d = e" is ignored as well.
  if (split == std::string_view::npos || base::Contains(line.substr(split + separator.size()), separator)) {
    return ConsoleLog::Warning("Ignoring row: " + std::string(line));
  }
  // On the first line of a file the mark would otherwise become part of the key, and no lookup
  // would find it.
  const std::string key(base::WithoutByteOrderMark(line.substr(0, split)));
  if (entries.emplace(key, line.substr(split + separator.size())).second) return;
  throw base::DuplicateKeyError(key, "A language file has the key " + key + " twice.");
}

std::vector<std::filesystem::path> TextAssetsIn(const std::string& folder) {
  const auto paths = engine::Assets::List(folder, engine::AssetType::Of<engine::TextAsset>());
  return {paths.begin(), paths.end()};
}

// Takes a copy because replace_extension changes the path: "texts/de/test.txt" is requested as
// "texts/de/test".
std::string ReadAsset(std::filesystem::path path) {
  return engine_support::RequireResource<engine::TextAsset>(path.replace_extension().string()).LoadedAsset()->Text();
}

}  // namespace

LanguageDictionary::Entries ParseJavaProperties(std::string_view text) {
  LanguageDictionary::Entries entries;
  // "\r\n" turns into two breaks, and ParseLine drops the empty line between them; a lone "\r"
  // ends a line too.
  for (const std::string& line : base::Split(base::ReplaceAll(text, "\r", "\n"), '\n')) ParseLine(line, entries);
  return entries;
}

const base::Culture& ILocalizationSource::GetCurrentCultureInfo() const {
  return Localization::GetCultureInfoForLocalization(GetCurrentLocale());
}

const std::vector<std::string>& ResourcesLocalizationSource::GetAvailableLocales() {
  // Listed on first use and then kept for the life of the source.
  if (!localeTextResources) localeTextResources = GetIsoNamesFromResources();
  return *localeTextResources;
}

std::vector<std::string> ResourcesLocalizationSource::GetIsoNamesFromResources() const {
  std::vector<std::string> locales;
  for (const std::filesystem::path& file : TextAssetsIn("texts")) {
    const std::string folder = file.parent_path().filename();
    // Files directly in texts/ belong to no locale. Only the last name is compared, which relies
    // on the files of a folder being listed together.
    if (folder != "texts" && (locales.empty() || locales.back() != folder)) locales.push_back(folder);
  }
  return locales;
}

LanguageDictionary ResourcesLocalizationSource::LoadLanguageDictionary(const std::string& locale) {
  const auto files = TextAssetsIn(BuildResourcePath(locale));
  if (files.empty()) throw base::InvalidDataError("There is no language file in " + BuildResourcePath(locale));
  LanguageDictionary::Entries entries;
  for (const std::filesystem::path& file : files) AddFile(entries, ReadAsset(file));
  return LanguageDictionary(std::move(entries));
}

void ResourcesLocalizationSource::AddFile(LanguageDictionary::Entries& entries, std::string_view text) {
  LanguageDictionary::Entries added = ParseJavaProperties(text);
  // Merge moves over only new keys and leaves the refused ones in added. With "a = 1" present, "a
  // = 2" stays behind and warns, while an equal text passes silently.
  entries.merge(added);
  for (const auto& [key, rejected] : added) {
    if (rejected != entries[key]) ConsoleLog::Warning("Two files of a language differ on the key " + key);
  }
}

void ResourcesLocalizationSource::SelectLocale(const std::string& locale) {
  // Loading comes first, so a locale without files throws before the selection changes.
  currentLanguageDictionary = LoadLanguageDictionary(locale);
  fallbackCameLast = false;
  // The flag is set before the attempt, so the tags are read once, even if that fails.
  if (!std::exchange(hasLoadedTags, true)) LoadCustomTagsDictionary();
  currentLocale = locale;
  // Reads currentLocale, so it must follow the assignment above.
  base::Culture::SetCurrent(GetCurrentCultureInfo());
}

void ResourcesLocalizationSource::PrepareFallback(const std::string& locale) {
  fallbackLanguageDictionary = LoadLanguageDictionary(locale);
  fallbackCameLast = true;
  ConsoleLog::Info("Fallback language is now:" + Localization::ToDisplayName(locale, true));
}

void ResourcesLocalizationSource::LoadCustomTagsDictionary() {
  // A failure here only warns; the dictionary stays empty and markers remain in the texts as
  // written.
  try {
    customTagDictionary = CustomTagDictionary::CreateFromJson(ReadAsset(BuildCustomTagsPath()));
  } catch (const std::exception& error) {
    ConsoleLog::Warning("Custom tags file not found at: " + BuildCustomTagsPath() + ". Error: " + error.what());
  }
}

std::vector<std::string> ResourcesLocalizationSource::GetTranslationKeys() const {
  std::vector<std::string> keys;
  for (const auto& entry : LoadedLast().All()) keys.push_back(entry.first);
  return keys;
}

LanguageDictionary EditorLocalizationSource::LoadLanguageDictionary(const std::string& locale) {
  constexpr base::TimeSpan checkTimeout{base::ticksPerSecond};
  const base::TimeSpan now = base::Clock::TimeSinceStartup();
  const auto known = readings.find(locale);
  // Up to and including one second the earlier reading is returned, an empty one too.
  if (known != readings.end() && now - known->second.time <= checkTimeout) return known->second.dictionary;
  LanguageDictionary::Entries entries;
  for (const std::filesystem::path& file : engine::Files::List(assets / BuildResourcePath(locale))) {
    // A file that can't be read adds no entries.
    AddFile(entries, engine::Files::Read(file).value_or(""));
  }
  readings[locale] = {now, LanguageDictionary(std::move(entries))};
  return readings[locale].dictionary;
}

}  // namespace ui
