#include "engine/input/ui_events.h"

#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/testing/engine_fixture.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"

namespace engine {
namespace {

class TapSeriesTest : public EngineTest {
 protected:
  // What a click on a button does is up to the test.
  void Lay(const std::string& nodes, const std::function<void(const std::string& name)>& onClick) {
    if (root) root->DestroyNow();
    Run(1);
    Screen::SetSize(1000, 1000);
    clicks.clear();
    root = Build("Screen +Canvas referenceSize=1000\n" + nodes);
    for (const Ref<Button>& button : root->Below<Button>(Which::All)) {
      button->Clicked.AddListener([this, onClick, name = button->Name()] {
        clicks += name + " ";
        onClick(name);
      });
    }
    Step();
  }

  void Click(const char* name, float pause, int times) {
    const Vec2 point = Finger::PointOn(*root->Find(name));
    for (int click = 0; click < times; ++click) {
      if (click > 0) Run(pause);
      Finger::Tap(point);
    }
  }

  Ref<SceneObject> root;
  std::string clicks;
};

TEST_F(TapSeriesTest, PressesNothingThatComesUpUnderTheFingerUntilThatHasRested) {
  for (const float pause : {0.0f, 0.1f, 0.2f, 0.3f, 0.4f, 0.49f}) {
    SCOPED_TRACE(pause);
    Lay("  Open size=100 +Button\n  Popup off fill +Button",
        [this](const std::string&) { root->Find("Popup")->SetActive(true); });
    Click("Open", pause, 6);
    EXPECT_EQ(clicks, "Open ");
    EXPECT_TRUE(UiEvents::HasStrayed());
    EXPECT_EQ(UiEvents::Selected(), root->Find("Open"));
    Run(0.6f);
    Click("Open", 0, 1);
    EXPECT_EQ(clicks, "Open Popup ");
  }
}

TEST_F(TapSeriesTest, MayBeginWithATapThatSlips) {
  Lay("  Open size=300 +Button\n  Popup off fill +Button",
      [this](const std::string&) { root->Find("Popup")->SetActive(true); });
  Finger::Drag({500, 500}, {520, 500}, 1);
  Run(0.2f);
  Finger::Tap({520, 500});
  EXPECT_EQ(clicks, "Open ");
}

TEST_F(TapSeriesTest, PressesTheSameButtonAgainAndAgainButNotWhatTakesItsPlace) {
  Lay("  Roll size=100 +Button\n  Next at=0,400 size=100 +Button", [this](const std::string&) {
    if (clicks != "Roll Roll Roll ") return;
    root->Find("Next")->Place().SetLocalPosition(root->Find("Roll")->Place().LocalPosition());
    root->Find("Roll")->SetActive(false);
  });
  Click("Roll", 0.1f, 5);
  EXPECT_EQ(clicks, "Roll Roll Roll ");
}

TEST_F(TapSeriesTest, GoesOnThroughShowsButNotToWhatFollowsThem) {
  Lay(R"(  Show fill +Button +TapArea
  Next off fill +Button +TapArea
  Play off size=100 +Button)",
      [this](const std::string& name) {
        root->Find(name == "Show" ? "Next" : "Play")->SetActive(true);
        root->Find(name)->SetActive(false);
      });
  Click("Show", 0.2f, 5);
  EXPECT_EQ(clicks, "Show Next ");
}

TEST_F(TapSeriesTest, LeavesTheFocusToAFieldThatHasJustGotIt) {
  for (const char* place : {"Open", "Beside"}) {
    SCOPED_TRACE(place);
    Lay(R"(  Open size=100 +Button
  Beside at=0,400 size=100
  Popup off fill +TouchArea
    Name at=300,-400 size=200,100 +TextField
      Label +Label)",
        [this](const std::string&) {
          root->Find("Popup")->SetActive(true);
          root->FirstBelow<TextField>()->Focus();
        });
    Click("Open", 0, 1);
    Run(0.3f);
    Click(place, 0, 1);
    Finger::Type("Pip");
    EXPECT_EQ(root->FirstBelow<TextField>()->Text(), "Pip");
    Run(0.6f);
    Click(place, 0, 1);
    Finger::Type("lost");
    EXPECT_EQ(root->FirstBelow<TextField>()->Text(), "Pip");
  }
}

}  // namespace
}  // namespace engine
