/*
 * Plays through the level tools as their user would, by taps, keys and drags, and compares what
 * they show with the game's own data. The selector tests open it from home, change the list by
 * number, filter or wheel, and read the result from the open controller. The thumbnail test swaps
 * the network for a function that keeps the posted request, then reads the picture back out of it.
 * The last two call the tools' arithmetic, hotkeys and statistics directly.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "devtools/level_editor/editor_tools.h"
#include "devtools/level_editor/level_editor_settings.h"
#include "devtools/level_editor/level_thumbnails.h"
#include "devtools/level_selector/level_selector.h"
#include "devtools/level_selector/number_picker.h"
#include "devtools/play_mode/debug_settings_service.h"
#include "engine/input/input.h"
#include "engine/platform/web_request.h"
#include "engine/raster/bitmap.h"
#include "engine/testing/finger.h"
#include "engine/widgets/scroll_view.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"

namespace app {
namespace {

using namespace devtools;
using engine::Finger;
using testing::ElementsAre;

class LevelTools : public Story {};

TEST_F(LevelTools, TheSelectorListsTheLevelsAroundOneAndPlaysOne) {
  StartAtHome(2);
  const auto selector = LevelSelectorController::Open();
  EXPECT_THAT(selector->ListedOrdinals(), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
  Tap("InputModeButton");
  Tap("OrdinalField");
  Finger::HitKey("Backspace");
  const int32_t last = LastLevel();
  Finger::Type(std::to_string(last));
  Finger::HitKey("Return");
  Step(2);
  // The list begins one below the chosen level and stays eight rows long, so it runs past the end.
  // With 100 levels it would show 99 to 106.
  EXPECT_THAT(selector->ListedOrdinals(),
              ElementsAre(last - 1, last, last + 1, last + 2, last + 3, last + 4, last + 5, last + 6));
  EXPECT_TRUE(CanTap("LevelItem_1/PlayButton"));
  EXPECT_FALSE(CanTap("LevelItem_2/PlayButton"));
  Tap("LevelItem_0/PlayButton");
  Await("the selector to go", [&selector] { return !selector; });
  WaitForHome();
  EXPECT_EQ(LevelOrdinal(), last - 1);
}

TEST_F(LevelTools, AFilterSplitsTheLevelsByTheirBlockers) {
  StartAtHome(14);
  std::vector<int32_t> without;
  const levels::LevelPaths& shipped = Settings::LevelProgression().allLevels;
  // Ordinals count from 1 and the path list from 0, hence the subtraction below. The expected list
  // is worked out from the level data, so the filter is not measured against its own answer.
  for (int32_t ordinal = 1; ordinal <= std::ssize(shipped); ++ordinal) {
    const auto isBlocker = [](const levels::CardData& card) { return rules::IsBlocker(card.Definition.type); };
    if (std::ranges::none_of(levels::LevelProvider::LoadAsset(shipped.at(ordinal - 1))->Tableau, isBlocker))
      without.push_back(ordinal);
  }
  const std::string lastItem = fmt::format("LevelItem_{}", shipped.size() - 1);
  const auto selector = LevelSelectorController::Open();
  Tap("FilterTab");
  WaitToSee(fmt::format("Levels: {}", shipped.size()));
  // The last row does not exist until the list is scrolled to its end, which is position 0.
  EXPECT_FALSE(selector->Owner().Find(lastItem));
  selector->Owner().Find("LevelList")->Get<engine::ScrollView>()->SetVerticalPosition(0);
  Step(2);
  EXPECT_TRUE(selector->Owner().Find(lastItem));

  Tap("AddFilterButton");
  WaitToSee("Levels: 1");
  Tap("TypeDropdown");
  TapText("Blocker");
  Tap("SwitchTypeButton");
  Tap("ExcludeToggle");
  EXPECT_EQ(selector->ListedOrdinals(), without);
  Tap("ExcludeToggle");
  Tap("Condition/RemoveButton");
  EXPECT_EQ(selector->ListedOrdinals().size(), shipped.size() - without.size());

  Tap("FoldButton");
  Run(1);
  EXPECT_FALSE(Sees("Filters"));
  EXPECT_TRUE(CanTap("Play/PlayButton"));
  // Opening the selector while it is folded must hand back the same one and unfold it, with the
  // filter still in force.
  EXPECT_EQ(LevelSelectorController::Open(), selector);
  WaitToSee("Filters");
  EXPECT_EQ(selector->ListedOrdinals().size(), shipped.size() - without.size());
}

TEST_F(LevelTools, AFlickedWheelSpinsOnWrapsAndSettlesOnce) {
  StartAtHome(8);
  const auto wheel = LevelSelectorController::Open()->Owner().Find("Ones")->Get<NumberPickerController>();
  Run(1);
  std::vector<int32_t> passed;
  int settled = 0;
  const auto changes = wheel->OnValueChanged.Subscribe([&passed](int32_t value) { passed.push_back(value); });
  const auto rests = wheel->OnSettled.Subscribe([&settled](int32_t) { ++settled; });
  const engine::Vec2 from = Finger::PointOn(wheel->Owner());
  Finger::Drag(from, from + engine::Vec2(0, 60), 3);
  const size_t whileHeld = passed.size();
  Run(4);
  // The wheel must move on after the finger has lifted, and at least three values are needed for
  // the slice below. With one value passed while held, three in all are enough.
  ASSERT_GT(passed.size(), std::max<size_t>(whileHeld, 2));
  EXPECT_THAT(std::vector(passed.begin(), passed.begin() + 3), ElementsAre(9, 0, 1));
  EXPECT_EQ(settled, 1);
}

TEST_F(LevelTools, AThumbnailReachesTheLevelManager) {
  StartInLevel(14);
  std::optional<engine::WebRequest> upload;
  engine::Network::Replace([&upload](const engine::WebRequest& request) {
    if (request.method == "POST") upload = request;
    return engine::WebAnswer{.result = engine::WebAnswer::Success};
  });
  LevelManagerSettings manager;
  manager.BaseURL = "https://levels.example";
  manager.ProjectId = "sweets";
  manager.authToken = "secret";
  const auto done = GenerateAndUploadThumbnail(manager, 77, framework::Async<>::Finished());
  Await("the upload", [&done] { return done.IsDone(); });
  WaitForHome();

  ASSERT_TRUE(upload);
  EXPECT_EQ(upload->address, "https://levels.example/secure/levels/77/updateScreenshot?projectId=sweets");
  EXPECT_THAT(upload->headers, testing::Contains(testing::Pair("authorization", "Bearer secret")));
  // The picture is embedded in a longer body, so it is cut out from where the PNG signature
  // starts.
  const auto picture = engine::Bitmap::FromPng(upload->body.substr(upload->body.find("\x89PNG")), "upload");
  EXPECT_EQ(picture.Width(), 640);
  EXPECT_EQ(picture.Height(), 640);
  EXPECT_EQ(picture.At(320, 139), 0u);
  EXPECT_NE(picture.At(320, 320), 0u);
}

TEST_F(LevelTools, TheEditorsGridAndKeys) {
  using namespace level_editor::GridUtils;
  // A half goes to the even neighbour: 2.5 gives 2, while 7 / 2 = 3.5 gives 4 and so 8.
  EXPECT_EQ(RoundToNearestMultiple(2.5f, 1), 2);
  EXPECT_EQ(RoundToNearestMultiple(7, 2), 8);
  EXPECT_EQ(FloorToNearestMultiple(-0.1f, 0.5f), -0.5f);
  EXPECT_EQ(CeilingToNearestMultiple(0.1f, 0.5f), 0.5f);
  EXPECT_THROW(FloorToNearestMultiple(1, 0), base::ArgumentError);

  LevelEditorSettings settings;
  settings.undo = AllOfUndoKeys::ControlZ;
  EXPECT_EQ(GetHotkeyName(settings.undo), "Ctrl+Z");
  const auto undoesAfter = [&settings](engine::RawEvent::Kind kind, const char* key) {
    engine::Input::Feed({.kind = kind, .text = key});
    Step();
    return settings.IsUndoKeysPressed();
  };
  EXPECT_FALSE(undoesAfter(engine::RawEvent::KeyDown, "Z"));
  EXPECT_FALSE(undoesAfter(engine::RawEvent::KeyUp, "Z"));
  // Ctrl stays down from here, since no KeyUp follows. It makes the next Z an undo but is none by
  // itself.
  EXPECT_FALSE(undoesAfter(engine::RawEvent::KeyDown, "Right Ctrl"));
  EXPECT_TRUE(undoesAfter(engine::RawEvent::KeyDown, "Z"));
  // Z and Ctrl are both still down, yet the undo counts in the frame of the key press and not in
  // the next.
  EXPECT_FALSE(undoesAfter(engine::RawEvent::KeyDown, "Left Alt"));
  EXPECT_FALSE(settings.AutoAdjustLayer());
}

TEST_F(LevelTools, SlowInventoryOperationsAreListed) {
  StartAtHome(2);
  for (const double time : {5, 12, 20}) DebugSettingsService::AddInventoryOperationTime(time);
  // The times add up to 37 and average 12.33. The 5 counts in both but is too short to be listed
  // as slow, which leaves 2 of 3.
  EXPECT_THAT(DebugSettingsService::InventoryOperationStats(),
              testing::ContainsRegex("37ms.*12.33.*2 / 3 times. \n12ms 20ms "));
  // The statistics belong to no object of this test and would otherwise carry over into later
  // ones.
  DebugSettingsService::ResetInventoryOperationStats();
}

}  // namespace
}  // namespace app
