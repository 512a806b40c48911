#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/box_collider.h"
#include "engine/input/input.h"
#include "engine/platform/app.h"
#include "engine/testing/engine_fixture.h"
#include "engine/testing/finger.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text_field.h"

namespace engine {
namespace {

const Vec2 middle(500, 500);

class Widgets : public EngineTest {
 protected:
  void Lay(const std::string& nodes) {
    Screen::SetSize(1000, 1000);
    root = Build("Screen +Canvas referenceSize=1000\n" + nodes);
    for (const Ref<Button>& button : root->Below<Button>()) {
      button->Clicked.AddListener([this, name = button->Name()] { clicks += name; });
    }
    Step();
  }

  // All in one frame, as on a slow machine.
  static void FeedWithControl(const std::string& letters) {
    Input::Feed({.kind = RawEvent::KeyDown, .text = "Left Ctrl"});
    for (const char letter : letters) {
      for (const auto kind : {RawEvent::KeyDown, RawEvent::KeyUp}) Input::Feed({.kind = kind, .text = {letter}});
    }
    Input::Feed({.kind = RawEvent::KeyUp, .text = "Left Ctrl"});
  }

  Ref<SceneObject> root;
  std::string clicks;
};

TEST_F(Widgets, AButtonIsClickedOnlyByAPressThatEndsOnItWhileNothingForbidsIt) {
  Lay(R"(  Group +CanvasGroup
    A size=200 +Image sprite=button-primary +Button
  Cover off fill +TouchArea)");
  const Ref<Button> button = root->FirstBelow<Button>();
  Finger::Press(middle);
  EXPECT_TRUE(button->IsHeld());
  Finger::MoveTo({900, 900});
  EXPECT_FALSE(button->IsHeld());
  Finger::Release();

  const std::function<void(bool)> obstacles[] = {
      [&](bool on) { root->Find("Cover")->SetActive(on); },
      [&](bool on) { button->SetInteractable(!on); },
      [&](bool on) { root->FirstBelow<CanvasGroup>()->SetInteractable(!on); },
      [&](bool on) { root->FirstBelow<CanvasGroup>()->SetHitTestable(!on); },
      [&](bool on) { UiEvents::SetOn(!on); },
  };
  for (const auto& obstruct : obstacles) {
    obstruct(true);
    Finger::Tap(middle);
    obstruct(false);
  }
  EXPECT_EQ(clicks, "");

  Input::Feed({RawEvent::Down, middle});
  Input::Feed({RawEvent::Up, middle});
  Step();
  EXPECT_TRUE(Input::WentDown() && Input::IsDown());
  Step();
  EXPECT_EQ(clicks, "A");
  EXPECT_EQ(UiEvents::Selected(), root->Find("A"));
}

TEST_F(Widgets, AButtonReachesFurtherButNeitherIntoItsNeighbourNorBeyondTheMiddleBetweenThem) {
  Lay(R"(  Ground fill +Button
  A size=40 +Button
  B at=50,0 size=40 +Button
  Large at=0,300 size=200 +Button)");
  for (const float x : {-50, 10, 24, 26, -80}) Finger::Tap(middle + Vec2(x, 0));
  for (const float x : {115, 125}) Finger::Tap(middle + Vec2(x, 300));
  EXPECT_EQ(clicks, "AAABGroundLargeGround");
}

TEST_F(Widgets, ADragOnARowScrollsTheListWhichGlidesAndComesToRestAtItsEnd) {
  Lay(R"(  List size=400 +ScrollView
    Content anchor=0.5,1 pivot=0.5,1 +Column
      A size=360,300 +Button
      B size=360,500 +Button
  Beside at=305,0 size=200 +Button)");
  const Ref<ScrollView> list = root->FirstBelow<ScrollView>();
  EXPECT_EQ(list->Position().y, 1);
  Finger::Tap({500, 200});
  Finger::Drag(middle, middle + Vec2(0, 190));
  EXPECT_EQ(clicks, "");
  EXPECT_GT(list->Velocity().y, 600);
  Run(2);
  EXPECT_NEAR(list->Position().y, 0, 1e-4);
  EXPECT_EQ(list->Velocity(), Vec2(0));
  Finger::Tap(middle);
  EXPECT_EQ(clicks, "B");

  Input::Feed({.kind = RawEvent::Wheel, .wheel = {0, 1}});
  Run(1);
  EXPECT_NEAR(list->Content().AnchoredPosition().y, 260, 0.1);

  const Vec2 nearTheButton(697, 500);
  Finger::Drag(nearTheButton, nearTheButton + Vec2(0, 80));
  EXPECT_GT(list->Content().AnchoredPosition().y, 300);
  EXPECT_EQ(clicks, "B");
}

TEST_F(Widgets, AFingerStopsAListAndATapThatCatchesItPressesNothing) {
  Lay(R"(  List size=600 +ScrollView
    Content anchor=0.5,1 pivot=0.5,1 +Column
      Shelf size=600,400 +ScrollView horizontal vertical=false content=Things
        Things anchor=0,0.5 pivot=0,0.5 +Row
          A size=9000,400 +Button
      Rest size=600,9000)");
  const Ref<ScrollView> list = root->FirstBelow<ScrollView>();
  const Ref<ScrollView> shelf = root->Find("Shelf")->Get<ScrollView>();
  const Vec2 onTheShelf(500, 600);
  const auto places = [&] { return list->Content().AnchoredPosition() + shelf->Content().AnchoredPosition(); };
  const std::function<void()> motions[] = {
      [&] { list->SetVelocity({0, 300}); },
      [&] { shelf->SetVelocity({-300, 0}); },
      [&] {
        Tweens::MoveAnchored(shelf->Content(), {-600, 0}, 1);
        Run(0.1f);
      },
  };
  for (const auto& move : motions) {
    clicks = "";
    move();
    const Vec2 caught = places();
    Finger::Press(onTheShelf);
    Run(0.5f);
    EXPECT_EQ(places(), caught);
    Finger::Release();
    EXPECT_EQ(clicks, "");
    Finger::Tap(onTheShelf);
    EXPECT_EQ(clicks, "A");
    EXPECT_EQ(places(), caught);
  }

  list->SetVelocity({0, 49});
  Finger::Tap(onTheShelf);
  EXPECT_EQ(clicks, "AA") << "It had hardly moved any more";
}

TEST_F(Widgets, SlidersAndTogglesReportEachChangeOnce) {
  Lay(R"(  Volume size=400,50 +Slider max=10 wholeNumbers
    Knob size=50
  Tick at=0,300 size=80 +Toggle
    Mark)");
  std::vector<float> heard;
  const Ref<Slider> slider = root->FirstBelow<Slider>();
  slider->Changed.AddListener([&](float value) { heard.push_back(value); });
  root->FirstBelow<Toggle>()->Changed.AddListener([&](bool on) { heard.push_back(on ? 100 : -100); });
  Finger::Drag({425, 500}, {990, 500}, 1);
  slider->SetValue(12);
  slider->SetValue(5);
  Finger::Tap(*root->Find("Tick"));
  EXPECT_TRUE(root->Find("Mark")->IsActive());
  root->FirstBelow<Toggle>()->Set(false, false);
  EXPECT_EQ(heard, (std::vector<float>{3, 10, 5, 100}));
  EXPECT_EQ(Finger::PointOn(*root->Find("Knob")), middle);
}

TEST_F(Widgets, ATextFieldEditsWholeCharactersThatCanBeShownWithinItsLimit) {
  Lay("  Name size=600,100 +TextField limit=6\n    Label inset=20 +Label align=Left");
  const Ref<TextField> field = root->FirstBelow<TextField>();
  std::string submitted;
  field->Submitted.AddListener([&](const std::string& text) { submitted = text; });
  Finger::Type("lost");
  Finger::Tap(middle);
  // No font has the bear, whose family is joined by a character that nobody sees.
  Finger::Type("🧸\u200d\ufe0f\taü名😀😀");
  EXPECT_EQ(field->Text(), "aü名😀");
  Finger::HitKey("Left");
  Finger::HitKey("Backspace");
  Finger::Type("<b>");
  Finger::HitKey("Return");
  Finger::Type("lost");
  EXPECT_EQ(submitted, "aü<b😀");
  EXPECT_EQ(root->FirstBelow<Label>()->Text(), submitted);
}

TEST_F(Widgets, ControlAInATextFieldSelectsAllUntilTheNextKey) {
  Lay("  Name size=600,100 +TextField\n    Label inset=20 +Label align=Left");
  const Ref<TextField> field = root->FirstBelow<TextField>();
  Finger::Tap(middle);
  const auto textAfter = [&](const std::function<void()>& next) {
    field->SetText("old");
    FeedWithControl("A");
    next();
    Finger::Type("new");
    return field->Text();
  };
  EXPECT_EQ(textAfter([] {}), "new");
  EXPECT_EQ(textAfter([] { Finger::HitKey("Backspace"); }), "new");
  EXPECT_EQ(textAfter([] { Finger::HitKey("Left"); }), "newold");
  EXPECT_EQ(textAfter([] { Finger::HitKey("Right"); }), "oldnew");
}

TEST_F(Widgets, ATextFieldCopiesCutsAndPastes) {
  Lay("  Name size=600,100 +TextField limit=8\n    Label inset=20 +Label align=Left");
  const Ref<TextField> field = root->FirstBelow<TextField>();
  std::vector<std::string> heard;
  field->Changed.AddListener([&](const std::string& text) { heard.push_back(text); });
  const auto hitWithControl = [](const std::string& letters, const std::string& clipboard) {
    App::SetClipboard(clipboard);
    FeedWithControl(letters);
    Step();
    return App::Clipboard();
  };
  hitWithControl("V", "lost");
  Finger::Tap(middle);
  Finger::Type("ab");
  EXPECT_EQ(hitWithControl("CX", "kept"), "kept");
  Finger::HitKey("Left");
  hitWithControl("V", "1\r\n\t2");
  hitWithControl("V", "345😀");
  for (const char* nothing : {"", "\n"}) hitWithControl("AV", nothing);
  EXPECT_EQ(hitWithControl("C", "old"), "a12345b");
  EXPECT_EQ(hitWithControl("X", "old"), "a12345b");
  hitWithControl("VV", "12345");
  EXPECT_EQ(heard, (std::vector<std::string>{"ab", "a12b", "a12345b", "", "12345", "12345123"}));
}

TEST_F(Widgets, OnlyLettersThatGoDownWhileControlIsDownAreShortcuts) {
  Lay("  Name size=600,100 +TextField text=old\n    Label inset=20 +Label align=Left");
  Finger::Tap(middle);
  App::SetClipboard("lost");
  Input::Feed({.kind = RawEvent::KeyDown, .text = "Right Ctrl"});
  Step();
  Input::Feed({.kind = RawEvent::KeyDown, .text = "A"});
  Input::Feed({.kind = RawEvent::KeyUp, .text = "Right Ctrl"});
  for (const char* letter : {"C", "X", "V"}) Finger::HitKey(letter);
  Finger::Type("new");
  EXPECT_EQ(root->FirstBelow<TextField>()->Text(), "new");
  EXPECT_EQ(App::Clipboard(), "lost");
}

TEST_F(Widgets, ADropdownOffersItsOptions) {
  Lay(R"(  Choice size=300,140 +Dropdown options=[one two]
    Caption +Label
    List off at=0,-70 pivot=0.5,1 +Column
      Item off size=300,140 +Button +Label)");
  Finger::Tap(middle);
  Finger::Tap(middle - Vec2(0, 280));
  EXPECT_EQ(root->FirstBelow<Label>()->Text(), "two");
  EXPECT_FALSE(root->Find("List")->IsActive());
}

TEST_F(Widgets, BoxesArePickedByLayerAndClickedOnlyWhereNoCanvasLiesOverThem) {
  const auto world = Build(R"(World world
  Eye position=0,10,0 rotation=90,0,0 +Camera
  Near layer=Card position=0,2,0 +BoxCollider size=2,0,2 +Button
  Off layer=Card off +BoxCollider
  Far +BoxCollider size=4)");
  Lay("  Cover off fill +Image");
  world->FirstBelow<Button>()->Clicked.AddListener([this] { clicks += "Near"; });
  std::array<Hit, 4> hits;
  ASSERT_EQ(Pick(Camera::Main()->Through(middle), LayerMask::Of({"Card"}), hits), 1U);
  EXPECT_NEAR(hits[0].distance, 8, 1e-4);
  EXPECT_EQ(Pick(Camera::Main()->Through(middle + Vec2(150, 0)), LayerMask::All(), hits), 1U);
  Finger::Tap(middle);
  EXPECT_FALSE(UiEvents::IsOver(middle));
  root->Find("Cover")->SetActive(true);
  Finger::Tap(middle);
  EXPECT_EQ(clicks, "Near");
}

}  // namespace
}  // namespace engine
