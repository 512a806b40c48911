/*
 * Runs the localization from file text to label. The fixture sets the device locale and then
 * starts a service on test texts; tests add their own files before that, and read results through
 * Localization::Get, the current culture or a label. Logged warnings are taken and compared, as
 * they are often the only sign of a skipped line or a missing key.
 */
#include "ui/localization/localization.h"

#include "base/culture.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/widgets/label.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/testing/assertions.h"
#include "ui/localization/localized.h"
#include "ui/testing/test_texts.h"

namespace ui {
namespace {

using player_data::MissingTranslationBehaviourEnum;
using testing::ElementsAre;
using testing::Pair;

class Texts : public engine_support::GameTest {
 protected:
  // The current culture is shared by the whole process and selecting a locale changes it, so it is
  // put back for the next test.
  ~Texts() override { base::Culture::SetCurrent(base::Culture::Get("en-US")); }

  LocalizationService& StartOn(std::string deviceLocale) {
    // Has to be set before the service starts, because the user's locale is read during
    // initialization.
    engine::App::Device().locale = std::move(deviceLocale);
    return AddTestTexts(context, "  ");
  }
};

TEST_F(Texts, AFileIsReadLineByLineAndOnlyATwiceUsedKeyFailsIt) {
  // Covers a byte order mark, all three line endings, both comment signs, kept spaces and an empty
  // text.
  EXPECT_THAT(ParseJavaProperties("\xEF\xBB\xBF"
                                  "a =  b \r\n\r\n# x = y\n// z\rc = d = e\nf=g\nh = "),
              ElementsAre(Pair("a", " b "), Pair("h", "")));
  EXPECT_THAT(TakeWarnings(), ElementsAre("Ignoring row: c = d = e", "Ignoring row: f=g"));
  EXPECT_THROW(ParseJavaProperties("a = 1\na = 2"), base::DuplicateKeyError);
}

TEST_F(Texts, WithTheShippedSettingsABrokenLineAndAMissingKeyDoNotStopTheGame) {
  // Each key has a different flaw in German: no spaces around the sign, an empty text, or no row
  // at all. Test.After shows that reading goes on behind the broken line.
  AddAsset("texts/en/test.txt", "Test.Broken = Whole\nTest.Empty = Full\nTest.Tagged = [gold]x[/gold][other]");
  AddAsset("texts/de/test.txt", "Test.Broken=Kaputt\nTest.Empty = \nTest.After = Danach");
  EXPECT_EQ(StartOn("de-AT").SelectedLocale(), "de");
  // The dot as group separator shows that the culture was switched along with the texts.
  EXPECT_EQ(base::Culture::Current().Grouped(1234), "1.234");
  EXPECT_EQ(Localization::Get("Test.After").Value, "Danach");
  EXPECT_EQ(Localization::Get("Test.Broken").Value, "Whole");
  // The second request is answered from the cache, which is why the list below has just one
  // warning for this key.
  EXPECT_EQ(Localization::Get("Test.Broken").Value, "Whole");
  EXPECT_THAT(TakeWarnings(), ElementsAre("Ignoring row: Test.Broken=Kaputt",
                                          "No translation found for key Test.Broken in current locale: de"));
  EXPECT_EQ(Localization::Get("Test.Empty").Value, "Full");
  EXPECT_EQ(Localization::Get("Test.Nowhere").Value, "Test.Nowhere");
  // Only gold is a defined tag, so the other marker stays in the text.
  EXPECT_EQ(Localization::Get("Test.Tagged").Value, "<color=#f18f10>x</color>[other]");

  // Works without a new start because the setting is read at each miss; the key must be one not
  // asked for before, or the cache would answer.
  Settings::Localization().missingTranslationBehaviour = MissingTranslationBehaviourEnum::FallbackLanguageThenException;
  EXPECT_FAILS(Localization::Get("Test.Gone"), base::Error,
               "No translation found for key Test.Gone even in fallback locale!");
}

TEST_F(Texts, ALanguageThatWeLackGivesEnglishUnlessItIsRemapped) {
  LocalizationService& service = StartOn("ja-JP");
  EXPECT_EQ(service.SelectedLocale(), "en");
  EXPECT_EQ(Localization::Get("Meta.Leaderboards.TimerTextNow").Value, "Finished");
  Settings::Localization().localeRemapping = {"ja-JP,de"};
  // Clears the cache too; without that the next line would still get "Finished".
  service.InitializeLocales();
  EXPECT_EQ(Localization::Get("Meta.Leaderboards.TimerTextNow").Value, "Beendet");
  // The fallback is checked before the remapping, so this throws although "ja-JP" still leads to
  // "de".
  Settings::Localization().enabledLocales = {"de"};
  EXPECT_FAILS(service.InitializeLocales(), base::Error,
               "LocalizationSettings has an error: fallback is not among enabled locales.");
}

TEST_F(Texts, LocalesAreMatchedAndNamedByTheirCultures) {
  // "de_AT" scores 2 for its language, "de_DE" 5 for name and language, so the later one wins.
  EXPECT_EQ(Localization::SelectBestLocale("de-DE", {"xx_YY", "de_AT", "de_DE"}, "en"), "de_DE");
  EXPECT_THAT(TakeWarnings(), ElementsAre(testing::StartsWith("Culture xx_YY is not a supported culture")));
  // Neither language fits: "de" scores 0 and "en" 1 as the last resort.
  EXPECT_EQ(Localization::SelectBestLocale("ja-JP", {"de", "en"}, "en"), "en");
  EXPECT_EQ(Localization::ToDisplayName("de", true), "German (de)");
  EXPECT_EQ(Localization::ToDisplayName("xx_YY", true), "xx_YY");
  for (const char* key : {"A.b_1.c", "a.", "_a", ""}) EXPECT_TRUE(Localization::ValidateKeyFormat(key)) << key;
  for (const char* key : {".a", "a..b", "_a.b", "a-b"}) EXPECT_FALSE(Localization::ValidateKeyFormat(key)) << key;
}

TEST(CustomTags, TakeTheFirstDefinitionAndPassOverBrokenOnes) {
  const auto tags = CustomTagDictionary::CreateFromJson(
      R"({"tags": [null, {"key": "none"}, {"key": "gold", "tag": {"open": "A"}}, {"key": "gold", "tag": {"close": "B"}}]})");
  // The first gold has no closing text, so its end marker disappears, and the "B" of the second is
  // not used. Names are case-sensitive, so "[Gold]" stays.
  EXPECT_EQ(tags.ParseCustomTags("x[gold]y[/gold][Gold][none]"), "xAy[Gold][none]");
  EXPECT_FALSE(CustomTagDictionary::CreateFromJson("{}").HasTags());
}

TEST_F(Texts, ALabelShowsItsKeyFilledWithAnyValue) {
  AddAsset("texts/en/test.txt", "Test.Hello = Hello {0}\nTest.Beats = {a} beats {b}");
  AddTestTexts(context);
  const auto words = Build("Words +Label +Localized key=Test.Hello")->Get<Localized>();
  EXPECT_EQ(words->TextComponent().Text(), "Hello {0}");
  // A value that looks like a placeholder is shown as it is.
  words->Localize("Test.Hello", "{Team}");
  Step();
  EXPECT_EQ(words->TextComponent().Text(), "Hello {Team}");
  // Filling is a single pass: the "{b}" put in for a isn't replaced by 12 in turn.
  words->Localize("Test.Beats", {{"a", "{b}"}, {"b", 12}});
  EXPECT_THROW(words->SetKey("Test.Hello"), base::ArgumentError);
  // A blank key is accepted and leaves the text of the last Localize call in place.
  words->SetKey("  ");
  EXPECT_EQ(words->TextComponent().Text(), "{b} beats 12");
}

TEST_F(Texts, AToolSeesAChangedFileASecondLater) {
  EditorLocalizationSource source(Folder());
  EXPECT_TRUE(source.LoadLanguageDictionary("fr").All().empty());
  engine::Files::Replace(Folder() / "texts/fr/all.txt", "a = un");
  // The empty first reading is less than a second old and is still used; 1.1 seconds later the
  // file is read.
  EXPECT_TRUE(source.LoadLanguageDictionary("fr").All().empty());
  Run(1.1f);
  EXPECT_EQ(source.LoadLanguageDictionary("fr").Get("a"), "un");
}

}  // namespace
}  // namespace ui
