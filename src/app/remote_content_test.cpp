/*
 * Runs the started game against downloadable content that the tests publish themselves. Publish
 * writes a file and a catalog listing it by label, size and digest under a remote folder; a launch
 * with that folder or an address as its root then downloads, and the tests look at the assets, the
 * area count, the warnings and the files that result. What happens during a launch is observed
 * through inEveryFrame, one function shared by the whole file, which the fixture clears at its
 * end.
 */
#include <gmock/gmock.h>

#include "app/start_up/app_restarter.h"
#include "app/testing/scripted_player.h"
#include "base/digest.h"
#include "base/json.h"
#include "content/service/addressable_service.h"
#include "content/store/load_paths.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "engine/platform/web_request.h"
#include "engine/templates/template.h"
#include "engine/widgets/slider.h"
#include "features/areas/area_progression_settings.h"
#include "scenes/scene_manager.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using engine::Files;
using namespace testing;

// Holds one function at a time: WatchTheBar and the test with an address both set it, so they
// cannot be combined in one test.
std::function<void()> inEveryFrame;
const engine::PhaseHook watch(engine::Phase::Input, [] {
  if (inEveryFrame) inEveryFrame();
});

class RemoteContent : public Story {
 protected:
  // The function may refer to the fixture's members, so it goes before they do.
  ~RemoteContent() override { inEveryFrame = nullptr; }

  static std::string TextOf(const std::string& path) {
    return engine_support::LoadResource<engine::TextAsset>(path).LoadedAsset()->Text();
  }
  static bool Has(const std::string& path) { return engine::Assets::Knows<engine::TextAsset>(path); }
  static int32_t AvailableAreas() { return Settings::AreaProgression().AvailableAreaCount(); }
  static void Serve(const std::string& file, const std::string& json) {
    Files::Replace(Files::Data() / "ystra/nonSynced/server" / file, json);
  }

  Files::Path CatalogFolder() const { return root / engine::App::Version() / "base"; }
  void Publish(const std::string& label, const std::string& path, const std::string& text) {
    // Drops an earlier entry for the path in this label, so that publishing twice lists it once.
    // notes/a.txt goes from "first", 5 bytes, to "second", 6 bytes, with a new digest.
    std::erase_if(catalog.labels[label], [&path](const content::ContentFile& file) { return file.path == path; });
    catalog.labels[label].push_back({path, std::ssize(text), base::Sha256(text)});
    Files::Replace(CatalogFolder() / path, text);
    Files::Replace(CatalogFolder() / "catalog.json", base::ToJson(catalog, base::mappedJson));
  }
  void LaunchWithRoot() {
    Quit();
    Launch({"-remoteContent", root});
  }

  // The values that the bar has shown.
  std::vector<float>& WatchTheBar() {
    inEveryFrame = [this] {
      if (const auto downloads = engine::SceneObject::FindNamed("Downloads", engine::Which::All)) {
        const auto bar = downloads->Find("Bar");
        // Each frame with an active bar adds one value; frames with a hidden bar add none.
        if (bar->IsActive()) shares.push_back(bar->Get<engine::Slider>()->Share());
      }
    };
    return shares;
  }

  const Files::Path root = Folder() / "remote";
  content::ContentCatalog catalog;
  std::vector<float> shares;
};

TEST_F(RemoteContent, WithoutARootNothingIsShownOrStoredAndEveryAreaIsThere) {
  const auto& shown = WatchTheBar();
  Launch();
  EXPECT_THAT(shown, IsEmpty());
  EXPECT_FALSE(Files::Exists(Files::Data() / "Content"));
  EXPECT_EQ(AvailableAreas(), 100);
}

TEST_F(RemoteContent, MandatoryLabelsComeBeforePlayWithProgressAndOptionalOnesLater) {
  // Together with the text below this makes 41 small files for the labels that come before play,
  // so that the bar moves in many steps and its 21st value lies well between the ends.
  for (int part = 0; part < 40; ++part) Publish("Core", "notes/part" + std::to_string(part) + ".txt", "core");
  Publish("Localizations", "texts/en/content.txt", "General.RestartPopup.Button = Once more");
  for (int part = 0; part < 400; ++part)
    Publish("Postcards_11_20", "paris/part" + std::to_string(part) + ".txt", "paris");
  const auto& shown = WatchTheBar();
  LaunchWithRoot();
  EXPECT_EQ(TextOf("notes/part39"), "core");
  EXPECT_EQ(Services::LocalizationService().Localize("General.RestartPopup.Button").Value, "Once more");
  ASSERT_THAT(shown, SizeIs(Gt(20u)));
  EXPECT_THAT(shown[20], AllOf(Gt(0.1f), Lt(0.9f)));
  EXPECT_EQ(shown.back(), 1);

  // The 400 postcard files are not there when play begins, and 90 of the 100 areas are available.
  // After the restart they arrive during play and the count rises to 100.
  EXPECT_FALSE(Has("paris/part0"));
  EXPECT_EQ(AvailableAreas(), 90);
  RestartInPlace();
  Await("the postcards", [] { return Has("paris/part0"); });
  Step(2);
  EXPECT_EQ(AvailableAreas(), 100);
}

TEST_F(RemoteContent, WhatWasDownloadedServesOfflineUntilTheCatalogChangesIt) {
  Publish("Core", "notes/a.txt", "first");
  LaunchWithRoot();
  Quit();
  Publish("Core", "notes/a.txt", "second");
  Launch({"-remoteContent", root, "-simulateOffline"});
  EXPECT_EQ(TextOf("notes/a"), "first");
  LaunchWithRoot();
  EXPECT_EQ(TextOf("notes/a"), "second");
  // Still two files after the text has changed, so the first text leaves nothing behind.
  EXPECT_THAT(Files::List(Files::Data() / "Content", true), SizeIs(2));
}

TEST_F(RemoteContent, LabelsThatFailAreLeftOutAndTheGameStarts) {
  Serve("settings/last.json", R"({"OstrelAddressableSettings": {"postcardLabelMinIndexesByName": [
      {"key": "Postcards_11_20", "value": 0}, {"key": "Postcards_21_30", "value": 1}]}})");
  Publish("Shared", "notes/good.txt", "good");
  Publish("Core", "notes/intact.txt", "intact");
  Publish("Core", "notes/tampered.txt", "original");
  // Keeps the length of 8 bytes, so the size still matches and only the digest tells the change.
  Files::Replace(CatalogFolder() / "notes/tampered.txt", "0riginal");
  // Climbs out of the content folder. The label already fails when its download size is asked for,
  // as the first warning below shows.
  Publish("Postcards_11_20", "../../escaped.txt", "outside");
  Publish("Postcards_21_30", "notes/missing.txt", "gone");
  Files::Delete(CatalogFolder() / "notes/missing.txt");
  LaunchWithRoot();

  EXPECT_TRUE(Has("notes/good"));
  // The intact file is missing although nothing is wrong with it: one bad file fails its whole
  // label.
  EXPECT_FALSE(Has("notes/intact") || Has("notes/tampered") || Has("notes/missing"));
  EXPECT_FALSE(Files::Exists(Files::Data() / "escaped.txt"));
  EXPECT_EQ(AvailableAreas(), 10);
  EXPECT_THAT(TakeWarnings(), IsSupersetOf({HasSubstr("get_download_size_failed failed (Postcards_11_20"),
                                            HasSubstr("download_label_failed failed (Core"),
                                            HasSubstr("download_label_failed failed (Postcards_21_30")}));
}

TEST_F(RemoteContent, ACatalogAtAnAddressIsRetriedAndOneThatNeverComesGivesWayToTheLastGoodOne) {
  Publish("Core", "notes/a.txt", "from afar");
  const std::string address = "https://content.invalid/";
  std::vector<double> asked;
  inEveryFrame = [&] {
    engine::Network::Replace([&](const engine::WebRequest& request) -> engine::WebAnswer {
      if (!request.address.starts_with(address)) return {};
      // Counted before the answer is chosen, so the first two catalog requests get 503 and the
      // third gets the file.
      if (request.address.ends_with("catalog.json")) asked.push_back(base::Clock::TimeSinceStartup().TotalSeconds());
      const auto file = Files::Read(root / request.address.substr(address.size()));
      if (!file || asked.size() < 3) return {engine::WebAnswer::ProtocolError, 503, "", "Unavailable"};
      return {engine::WebAnswer::Success, 200, *file};
    });
  };
  Launch({"-remoteContent", address});
  ASSERT_THAT(asked, SizeIs(3));
  // The waits double: about 0.5 s before the second try, 1 s before the third.
  EXPECT_NEAR(asked[1] - asked[0], 0.5, 0.1);
  EXPECT_NEAR(asked[2] - asked[1], 1, 0.1);
  EXPECT_EQ(TextOf("notes/a"), "from afar");

  Serve("settings/summer.json", R"({"AddressableSettings": {"catalogId": "summer"}})");
  RestartInPlace();
  // Nothing is published under summer, so three more tries fail, 3 + 3 = 6, and both the current
  // id and the stored one stay at base.
  EXPECT_THAT(asked, SizeIs(6));
  EXPECT_EQ(content::AddressableProfilesVariables::Current().CatalogId, "base");
  EXPECT_EQ(engine::Preferences::Text("CatalogId"), "base");
  EXPECT_EQ(TextOf("notes/a"), "from afar");
  Quit();
}

TEST_F(RemoteContent, NewContentSettingsAskForARestartAfterFiveMinutesInTheBackground) {
  StartAtHome(3);
  const auto asksAfter = [](int minutes, const std::string& settings) {
    Serve("features/config_addressable.json", R"({"AddressableSettings": )" + settings + "}");
    engine::App::SetFocus(false);
    base::Clock::Advance(base::TimeSpan::FromMinutes(minutes));
    engine::App::SetFocus(true);
    Step(60);
    return SeesPopup<ui::GenericButtonPopup>();
  };
  EXPECT_FALSE(asksAfter(5, R"({"bundleVersionOverride": "no version"})"));
  // One minute short of the five, so the same id that asks in the next line does not ask here.
  EXPECT_FALSE(asksAfter(4, R"({"catalogId": "summer"})"));
  ASSERT_TRUE(asksAfter(5, R"({"catalogId": "summer"})"));
  TapText("Restart");
  // A scene may still show right after the tap, so waiting for the end alone could succeed too
  // early.
  Await("the restart to begin", AppReStarter::IsRestarting);
  Await("the restart to end", ShowsAScene);
  EXPECT_EQ(content::AddressableProfilesVariables::Current().CatalogId, "summer");
  EXPECT_FALSE(asksAfter(5, R"({"catalogId": "summer"})"));
}

TEST_F(RemoteContent, ALabelsAssetsAreThoseThatItsCatalogLists) {
  Publish("Core", "notes/a.txt", "a");
  Publish("Core", "letters/b.txt", "b");
  Publish("Core", "letters/c.templet", "Letter");
  Publish("Shared", "notes/d.txt", "d");
  LaunchWithRoot();
  std::vector<std::string> texts;
  for (const auto& load :
       Services::Addressables().LoadAssetsAsync("Core", engine::AssetType::Of<engine::TextAsset>())) {
    load.Finish();
    texts.push_back(load.Untyped().As<engine::TextAsset>()->Text());
  }
  // c.templet is in the label but is no TextAsset, and d.txt belongs to Shared.
  EXPECT_THAT(texts, UnorderedElementsAre("a", "b"));
}

TEST_F(RemoteContent, ABrokenTemplateOrSceneIsTrackedOnce) {
  Publish("Core", "templates/torn.templet", "Torn text=\"unclosed");
  Publish("Core", "templates/ripped.templet", "Ripped text=\"unclosed");
  Publish("Core", "scenes/dice_game.templet", "DiceGame size=(");
  LaunchWithRoot();
  TakeWarnings();
  EXPECT_TRUE(engine::Assets::Load<engine::Template>("torn").HasFailed());
  EXPECT_FALSE(engine_support::LoadResource<engine::Template>("ripped").LoadedAsset());
  scenes::OSceneManager::LoadScene(scenes::OstrelScene::DiceRoll, {});
  Await("the way home", IsAtHome);

  std::vector<std::string> tracked = TakeWarnings();
  std::erase_if(tracked, [](const std::string& line) { return !base::Contains(line, " failed ("); });
  // One line for each load, in the order of the loads; the direct load is tracked under its full
  // path, LoadResource under the name it was given.
  EXPECT_THAT(tracked, ElementsAre(HasSubstr("unhandled_exception failed (templates/torn.templet"),
                                   HasSubstr("load_asset_failed failed (ripped"),
                                   AllOf(HasSubstr("load_asset_failed"), HasSubstr("DiceGame.templet, Scene"))));
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("failed to load")));
}

}  // namespace
}  // namespace app
