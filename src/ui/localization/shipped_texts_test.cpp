#include <gmock/gmock.h>

#include <set>

#include "base/text.h"
#include "engine/platform/files.h"
#include "engine/testing/engine_fixture.h"
#include "ui/localization/localization.h"
#include "ui/localization/localization_source.h"

namespace ui {
namespace {

using engine::Files;

// All that stands between an opening and the next of the closing characters.
std::multiset<std::string> Between(std::string_view text, std::string_view opening, std::string_view closings) {
  std::multiset<std::string> found;
  for (size_t at = text.find(opening); at != std::string_view::npos; at = text.find(opening)) {
    text.remove_prefix(at + opening.size());
    found.emplace(text.substr(0, text.find_first_of(closings)));
  }
  return found;
}

class ShippedTexts : public engine::EngineTest {
 protected:
  // A text that ends in a dot is only the beginning of a key, and comments hold examples.
  void ExpectKeysKnown(const Files::Path& file, std::initializer_list<std::string_view> openings,
                       std::string_view closings) {
    for (const std::string& line : base::Split(*Files::Read(file), '\n')) {
      if (base::Trim(line).starts_with("//") || base::Trim(line).starts_with('#')) continue;
      for (const std::string_view opening : openings) {
        for (const std::string& key : Between(line, opening, closings)) {
          const bool isWhole = base::Contains(key, ".") && !key.ends_with('.') && Localization::ValidateKeyFormat(key);
          const bool isContinued = base::Contains(line, key + "\" +");
          if (isWhole && !isContinued && !english.Get(key)) ADD_FAILURE() << file << " names the unknown key " << key;
        }
      }
    }
  }

  ResourcesLocalizationSource source;
  LanguageDictionary english = source.LoadLanguageDictionary("en");
};

TEST_F(ShippedTexts, EveryLanguageHasEveryKeyWithTheSamePlaceholders) {
  ASSERT_THAT(source.GetAvailableLocales(), testing::IsSupersetOf({"en", "de"}));
  for (const std::string& locale : source.GetAvailableLocales()) {
    const LanguageDictionary language = source.LoadLanguageDictionary(locale);
    for (const auto& [key, text] : english.All()) {
      const std::string translation = language.Get(key).value_or("");
      EXPECT_NE(translation, "") << locale << " lacks " << key;
      EXPECT_EQ(Between(translation, "{", "}"), Between(text, "{", "}"))
          << locale << " fills " << key << " differently";
      EXPECT_TRUE(Localization::ValidateKeyFormat(key)) << key;
    }
    for (const auto& entry : language.All()) EXPECT_TRUE(english.Get(entry.first)) << "en lacks " << entry.first;
  }
  EXPECT_THAT(TakeWarnings(), testing::IsEmpty());
}

// The check of the templates finds the keys that they hand to their parts.
TEST_F(ShippedTexts, EveryKeyThatATemplateOrTheCodeSpellsOutIsKnown) {
  const Files::Path assets = std::filesystem::canonical(Files::Shipped());
  for (const Files::Path& file : Files::List(assets, true)) {
    if (file.extension() == ".templet") ExpectKeysKnown(file, {"Localized.key=", "Localized key="}, " ");
  }
  const std::vector<Files::Path> sources = Files::List(assets.parent_path() / "src", true);
  ASSERT_FALSE(sources.empty());
  for (const Files::Path& file : sources) {
    if (!file.stem().string().ends_with("_test"))
      ExpectKeysKnown(file, {"Localization::Get(\"", "Localize(\"", "SetKey(\""}, "\"");
  }
}

}  // namespace
}  // namespace ui
