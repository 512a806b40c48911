#include <gmock/gmock.h>

#include <regex>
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
  // A key is whatever is written like one and begins with a word that some known key begins with. It is enough for it
  // to be the beginning of a known key, since code adds endings. Comments hold examples.
  void ExpectKeysKnown(const Files::Path& file, std::string_view openings, std::string_view closings) {
    for (const std::string& line : base::Split(*Files::Read(file), '\n')) {
      if (base::Trim(line).starts_with("//") || base::Trim(line).starts_with('#')) continue;
      for (const char opening : openings) {
        for (const std::string& key : Between(line, {&opening, 1}, closings)) {
          const size_t dot = key.find('.');
          if (dot == std::string::npos || !Localization::ValidateKeyFormat(key)) continue;
          const bool isKey = IsBeginning(key.substr(0, dot + 1));
          if (isKey && !IsBeginning(key)) ADD_FAILURE() << file << " names the unknown key " << key;
        }
      }
    }
  }

  bool IsBeginning(const std::string& text) const {
    const auto next = english.All().lower_bound(text);
    return next != english.All().end() && next->first.starts_with(text);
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
      EXPECT_TRUE(language.Get(key) && translation.empty() == text.empty()) << locale << " lacks " << key;
      EXPECT_EQ(Between(translation, "{", "}"), Between(text, "{", "}"))
          << locale << " fills " << key << " differently";
      EXPECT_TRUE(Localization::ValidateKeyFormat(key)) << key;
    }
    for (const auto& entry : language.All()) EXPECT_TRUE(english.Get(entry.first)) << "en lacks " << entry.first;
  }
  EXPECT_THAT(TakeWarnings(), testing::IsEmpty());
}

// No suit has the colour of its name here, and to a German card player "Farbe" is the suit. The signs say it better.
TEST_F(ShippedTexts, NoTextTellsCardsByTheirColour) {
  const std::regex colours(R"(\b(red|black|colou?rs?|rote?[mnrs]?|schwarze?[mnrs]?|farben?)\b)", std::regex::icase);
  const std::regex tagsAndNames(R"(\[\w+\]|colour (wheel|bombs?))", std::regex::icase);
  const std::set<std::string> haveAColour{"SpecialCards.LockCard.Description", "SpecialCards.KeyCard.Description"};
  for (const std::string& locale : source.GetAvailableLocales()) {
    const LanguageDictionary language = source.LoadLanguageDictionary(locale);
    for (const auto& [key, text] : language.All()) {
      const bool namesAColour = std::regex_search(std::regex_replace(text, tagsAndNames, ""), colours);
      EXPECT_EQ(namesAColour, haveAColour.contains(key)) << locale << ": " << text;
    }
  }
}

// The check of the templates finds the keys that they hand to their parts.
TEST_F(ShippedTexts, EveryKeyThatATemplateOrTheCodeSpellsOutIsKnown) {
  const Files::Path assets = std::filesystem::canonical(Files::Shipped());
  for (const Files::Path& file : Files::List(assets, true)) {
    if (file.extension() == ".templet") ExpectKeysKnown(file, "=", " ]}");
  }
  const std::vector<Files::Path> sources = Files::List(assets.parent_path() / "src", true);
  ASSERT_FALSE(sources.empty());
  for (const Files::Path& file : sources) {
    if (!file.stem().string().ends_with("_test")) ExpectKeysKnown(file, "\"", "\"");
  }
}

}  // namespace
}  // namespace ui
