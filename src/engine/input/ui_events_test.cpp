#include "engine/input/ui_events.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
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

  // How long somebody taps on there until one of the buttons is pressed, or 3 if that is in vain.
  double SecondsUntilAClick(const char* name, float pause) {
    const double start = Time::ExactRealNow();
    for (clicks.clear(); clicks.empty() && Time::ExactRealNow() - start < 3; Run(pause)) {
      Finger::Press(Finger::PointOn(*root->Find(name)));
      Run(0.1f);
      Finger::Release();
    }
    return clicks.empty() ? 3 : Time::ExactRealNow() - start - pause;
  }

  Ref<SceneObject> root;
  std::string clicks;
};

TEST_F(TapSeriesTest, PressesNothingThatHasJustComeUpUnderTheFinger) {
  for (const float pause : {0.0f, 0.1f, 0.2f, 0.3f, 0.4f, 0.49f}) {
    SCOPED_TRACE(pause);
    Lay("  Open size=100 +Button\n  Popup off fill +Button",
        [this](const std::string&) { root->Find("Popup")->SetActive(true); });
    Click("Open", pause, 3);
    EXPECT_EQ(clicks, "Open ");
    EXPECT_TRUE(UiEvents::HasStrayed());
    EXPECT_EQ(UiEvents::Selected(), root->Find("Open"));
    Run(0.6f);
    Click("Open", 0, 1);
    EXPECT_EQ(clicks, "Open Popup ");
  }
}

TEST_F(TapSeriesTest, GoesOverToWhatItHasGoneOnWithForASecond) {
  for (const float pause : {0.1f, 0.2f, 0.3f, 0.4f, 0.49f}) {
    SCOPED_TRACE(pause);
    Lay(R"(  Open size=100 +Button
  Popup off fill +Button
  Prices off fill +ForARestedFinger
    Price fill +Button)",
        [this](const std::string& name) { root->Find(name == "Open" ? "Popup" : "Prices")->SetActive(true); });
    Click("Open", 0, 1);
    Run(pause);
    const double seconds = SecondsUntilAClick("Open", pause);
    EXPECT_TRUE(seconds >= 1 && seconds < 1.6) << seconds;
    EXPECT_EQ(SecondsUntilAClick("Open", pause), 3);
    Run(0.6f);
    Click("Open", 0, 1);
    EXPECT_EQ(clicks, "Price ");
  }
}

TEST_F(TapSeriesTest, CountsThatSecondFromWhenNothingLiesOverTheNewThing) {
  for (const bool canBeHurried : {true, false}) {
    SCOPED_TRACE(canBeHurried);
    Lay(R"(  Open size=100 +Button
  Popup off fill +Button
  Show off fill +Button +TapArea clear)",
        [this](const std::string&) { root->Find("Popup")->SetActive(true); });
    root->Find("Show")->Get<TapArea>()->SetEnabled(canBeHurried);
    Click("Open", 0.2f, 5);
    root->Find("Show")->SetActive(true);
    Run(0.2f);
    Click("Open", 0.2f, 8);
    root->Find("Show")->SetActive(false);
    Run(0.2f);
    const double seconds = SecondsUntilAClick("Open", 0.2f);
    EXPECT_TRUE(seconds >= 1 && seconds < 1.6) << seconds;
  }
}

TEST_F(TapSeriesTest, TakesWhatHasWaitedOutALongFrameForQuickTaps) {
  for (const auto& [clicksBefore, isHeldMeanwhile] : {std::pair(1, false), {2, false}, {2, true}}) {
    SCOPED_TRACE(testing::Message() << clicksBefore << isHeldMeanwhile);
    Lay("  Open size=100 +Button\n  Popup off fill +Button",
        [this](const std::string&) { root->Find("Popup")->SetActive(true); });
    Click("Open", 0.1f, clicksBefore);
    const Vec2 point = Finger::PointOn(*root->Find("Open"));
    if (isHeldMeanwhile) Finger::Press(point);
    for (const auto kind : {RawEvent::Up, RawEvent::Down, RawEvent::Up, RawEvent::Down, RawEvent::Up}) {
      Input::Feed({kind, point});
    }
    Loop::Step(1.5f);
    Run(0.2f);
    EXPECT_EQ(clicks, "Open ");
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

TEST_F(TapSeriesTest, TurnsOnePageWithADoubleClickThoughBothHaveOneButton) {
  for (const int clicksBefore : {0, 3}) {
    SCOPED_TRACE(clicksBefore);
    Lay("  Rules off fill +Button +TapArea\n  Show size=100 +Button",
        [](const std::string& name) { name == "Rules" ? UiEvents::BeginAnew() : void(); });
    Click("Show", 0.2f, clicksBefore);
    root->Find("Show")->SetActive(false);
    root->Find("Rules")->SetActive(true);
    clicks.clear();
    Run(0.2f);
    Click("Rules", 0.2f, 2);
    EXPECT_EQ(clicks, "Rules ");
    Run(0.2f);
    Click("Rules", 0.2f, 1);
    EXPECT_EQ(clicks, "Rules Rules ");
  }
}

TEST_F(TapSeriesTest, PaysNoPriceThatWasSeenThroughAShow) {
  Lay("  Price size=100 +Button +ForARestedFinger\n  Show fill +Button +TapArea clear",
      [this](const std::string&) { root->Find("Show")->SetActive(false); });
  Click("Price", 0.2f, 8);
  EXPECT_EQ(clicks, "Show ");
}

TEST_F(TapSeriesTest, TakesNoUnaskedOfferForTapsThatNothingHasAnsweredButAPrice) {
  for (const char* ground : {"", "+TouchArea", "+TouchArea +TapArea clear"}) {
    SCOPED_TRACE(ground);
    Lay(R"(  Offer off size=100 +Button +ForARestedFinger unasked
  Price off at=0,400 size=100 +Button +ForARestedFinger
  Ground fill )" +
            std::string(ground),
        [](const std::string&) {});
    if (const Ref<TapArea> show = root->Find("Ground")->Get<TapArea>()) show->SetEnabled(false);
    const auto comeUpUnderTaps = [this](const char* name) {
      root->Find("Ground")->SetActive(true);
      Click(name, 0.2f, 3);
      root->Find("Ground")->SetActive(false);
      root->Find(name)->SetActive(true);
      Run(0.2f);
    };
    comeUpUnderTaps("Price");
    Click("Price", 0, 1);
    EXPECT_EQ(clicks, "Price ");
    comeUpUnderTaps("Offer");
    EXPECT_EQ(SecondsUntilAClick("Offer", 0.2f), 3);
    Run(0.6f);
    Click("Offer", 0, 1);
    EXPECT_EQ(clicks, "Offer ");
  }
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
