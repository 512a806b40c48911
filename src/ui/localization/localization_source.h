#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/time.h"
#include "framework/localized_string.h"
#include "ui/localization/custom_tags.h"

namespace base {
class Culture;
}

namespace ui {

using framework::LanguageDictionary;

// Lines of "Key = text"; those that begin with # or // are comments. Nothing is trimmed.
// Any other line is passed over with a warning; a key that occurs twice is a DuplicateKeyError.
LanguageDictionary::Entries ParseJavaProperties(std::string_view text);

class ILocalizationSource : public virtual base::Object {
 public:
  virtual const std::vector<std::string>& GetAvailableLocales() = 0;
  // Makes its culture the current one too.
  virtual void SelectLocale(const std::string& locale) = 0;
  void SelectLocaleByIndex(int32_t index) { SelectLocale(GetAvailableLocales().at(index)); }
  virtual void PrepareFallback(const std::string& locale) = 0;

  virtual const std::string& GetCurrentLocale() const = 0;
  const base::Culture& GetCurrentCultureInfo() const;
  virtual const LanguageDictionary& GetLanguageDictionary() const = 0;
  virtual const LanguageDictionary& GetFallbackDictionary() const = 0;
  virtual const CustomTagDictionary& GetCustomTagsDictionary() const = 0;
  // These two answer for the language that was loaded last.
  virtual std::vector<std::string> GetTranslationKeys() const = 0;
  virtual bool HasTranslationKey(std::string_view key) const = 0;
};

// A language is all the text assets in texts/LOCALE/. Of a key that two of its files have, the first holds.
class ResourcesLocalizationSource : public ILocalizationSource {
 public:
  static std::string BuildResourcePath(const std::string& locale) { return "texts/" + locale; }
  static std::string BuildCustomTagsPath() { return "texts/custom_tags"; }

  const std::vector<std::string>& GetAvailableLocales() override;
  void SelectLocale(const std::string& locale) override;
  void PrepareFallback(const std::string& locale) override;

  const std::string& GetCurrentLocale() const override { return currentLocale; }
  const LanguageDictionary& GetLanguageDictionary() const override { return currentLanguageDictionary; }
  const LanguageDictionary& GetFallbackDictionary() const override { return fallbackLanguageDictionary; }
  const CustomTagDictionary& GetCustomTagsDictionary() const override { return customTagDictionary; }
  std::vector<std::string> GetTranslationKeys() const override;
  bool HasTranslationKey(std::string_view key) const override { return LoadedLast().Get(key).has_value(); }

  // An error when the language has no file.
  virtual LanguageDictionary LoadLanguageDictionary(const std::string& locale);

 protected:
  virtual std::vector<std::string> GetIsoNamesFromResources() const;
  static void AddFile(LanguageDictionary::Entries& entries, std::string_view text);

 private:
  void LoadCustomTagsDictionary();
  const LanguageDictionary& LoadedLast() const {
    return fallbackCameLast ? fallbackLanguageDictionary : currentLanguageDictionary;
  }

  std::optional<std::vector<std::string>> localeTextResources;
  std::string currentLocale;
  LanguageDictionary currentLanguageDictionary;
  LanguageDictionary fallbackLanguageDictionary;
  CustomTagDictionary customTagDictionary;
  bool hasLoadedTags = false;
  bool fallbackCameLast = false;
};

// For tools: reads a language straight from the disk, and sees a change to its files a second later at most.
class EditorLocalizationSource final : public ResourcesLocalizationSource {
 public:
  // The folder that has texts/ in it.
  explicit EditorLocalizationSource(std::filesystem::path assets) : assets(std::move(assets)) {}

  // Empty when the language has no file.
  LanguageDictionary LoadLanguageDictionary(const std::string& locale) override;

 private:
  struct Reading {
    base::TimeSpan time;
    LanguageDictionary dictionary;
  };

  std::vector<std::string> GetIsoNamesFromResources() const override { return {}; }

  std::filesystem::path assets;
  std::map<std::string, Reading> readings;
};

}  // namespace ui
