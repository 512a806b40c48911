#include <gmock/gmock.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine_support/highlights/lesson_behind.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/ostrel_button.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

using engine::Finger;
using engine::Ref;
using engine::Vec2;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using Controls = UiTest;

struct NumberRow : ListItemOf<int> {
  void OnDataChanged() override { seen.push_back(Data()); }
  std::vector<int> seen;
};
COMPONENT(NumberRow);

struct Doubler : UiControl, IHandle<int, int> {
  framework::IAsync<int> Handle(const int& request) override { return framework::Async<int>::Finished(request * 2); }
  void Count() { ++count; }
  int count = 0;
};
COMPONENT(Doubler).Method<&Doubler::Count>("Count");

constexpr std::string_view listScreen = R"(Screen +Canvas
  List : kit/list size=900,500 item=Row +ScrollableListView guiPlace=ShopPopup
    @Content +Column spacing=0 padding=0
      Row off size=900,150 +NumberRow +OstrelButton)";

TEST_F(Controls, TheShippedTemplatesOfTheFolderAreSound) {
  EXPECT_THAT(engine::CheckAssets("templates/ui"), IsEmpty());
}

TEST_F(Controls, AButtonGivesUnderTheFingerAndItsGuardedClickRestsASecond) {
  const auto button = Build("Screen +Canvas\n  Play : kit/button")->FirstBelow<OstrelButton>();
  std::string clicks;
  button->Clicked.AddListener([&] { clicks += "."; });
  button->OnOstrelButtonClick.AddListener([&] { clicks += "G"; });
  Finger::Press(Finger::PointOn(button->Owner()));
  Run(0.2f);
  EXPECT_FLOAT_EQ(button->Place().LocalScale().x, 0.92f);
  Finger::MoveTo({5, 5});
  Finger::Release();
  Run(0.5f);
  EXPECT_FLOAT_EQ(button->Place().LocalScale().x, 1);

  Tap("Play");
  Run(0.6f);
  const engine::Rect box = engine::UiTransform::Of(*button).ScreenBox();
  Finger::Press({box.Center().x, box.y - 13});
  Run(0.2f);
  Finger::Release();
  button->SetInteractable(false);
  Run(1.1f);
  Tap("Play");
  EXPECT_EQ(clicks, ".G.");
}

TEST_F(Controls, ALockerRestsAButtonInGameTime) {
  const auto button = Build("Screen +Canvas\n  Play : kit/button +ButtonClickLocker")->FirstBelow<OstrelButton>();
  engine::Time::SetScale(0.5f);
  button->Click();
  Run(0.95f);
  EXPECT_FALSE(button->IsInteractable());
  Run(0.1f);
  EXPECT_TRUE(button->IsInteractable());
}

constexpr std::string_view guardedOffer = R"(Screen +Canvas
  Offer off size=300 +TouchArea +CanvasGroup +StrayTapGuard button=Buy
    Stand fill +Animator
      clip Enter 0.3 start
        scale 0 rest
      Buy : kit/button)";

TEST_F(Controls, AButtonThatComesUpUnderATappingFingerWaitsUntilTheFingerHasRested) {
  const Ref<engine::SceneObject> offer = Build(guardedOffer)->Find("Offer");
  const auto button = offer->FirstBelow<OstrelButton>(engine::Which::All);
  int clicks = 0;
  button->Clicked.AddListener([&] { ++clicks; });
  const Vec2 spot = Finger::PointOn(*offer);
  for (const float pause : {0.1f, 0.35f, 0.9f}) {
    SCOPED_TRACE(pause);
    Finger::Tap(spot);
    offer->SetActive(true);
    for (int taps = 0; taps < 10; ++taps) {
      Run(pause);
      Finger::Tap(spot);
    }
    EXPECT_EQ(clicks, 0);
    EXPECT_LT(offer->Get<engine::CanvasGroup>()->Alpha(), 0.8f);
    Run(1);
    Finger::Tap(spot);
    Finger::Tap(spot);
    EXPECT_EQ(std::exchange(clicks, 0), 2);
    offer->SetActive(false);
    Run(1);
  }
}

TEST_F(Controls, AGuardedButtonTakesNoTapThatHasWaitedOutALongFrame) {
  const Ref<engine::SceneObject> offer = Build(guardedOffer)->Find("Offer");
  int clicks = 0;
  offer->FirstBelow<OstrelButton>(engine::Which::All)->Clicked.AddListener([&] { ++clicks; });
  const Vec2 spot = Finger::PointOn(*offer);
  using engine::RawEvent;
  for (const std::string_view taps : {"waiting", "begun", "late"}) {
    SCOPED_TRACE(taps);
    Finger::Tap(spot);
    offer->SetActive(true);
    Run(0.4f);
    if (taps == "begun") Finger::Press(spot);
    if (taps == "late") engine::Loop::Step(1.5f);
    for (const auto kind : {RawEvent::Up, RawEvent::Down, RawEvent::Up, RawEvent::Down, RawEvent::Up}) {
      engine::Input::Feed({kind, spot});
    }
    engine::Loop::Step(1.5f);
    Run(0.2f);
    EXPECT_EQ(clicks, 0);
    offer->SetActive(false);
    Run(1);
  }
}

TEST_F(Controls, AGuardedButtonTakesAFirstTapHalfASecondAfterItStoodThere) {
  constexpr float entrance = 0.3f;
  for (const float seconds : {0.1f, 0.45f, 0.55f}) {
    const Ref<engine::SceneObject> offer = Build(guardedOffer)->Find("Offer");
    int clicks = 0;
    offer->FirstBelow<OstrelButton>(engine::Which::All)->Clicked.AddListener([&] { ++clicks; });
    offer->SetActive(true);
    Run(entrance + seconds);
    Finger::Tap(*offer);
    EXPECT_EQ(clicks, seconds > 0.5f ? 1 : 0) << seconds;
    offer->SetActive(false);
    Run(1);
  }
}

TEST_F(Controls, EachBlockerHasItsOwnViewAndATapOnOneSpeedsTheGameUp) {
  const auto button = Build("Screen +Canvas\n  Play : kit/button")->FirstBelow<OstrelButton>();
  int clicks = 0;
  int ends = 0;
  button->Clicked.AddListener([&] { ++clicks; });
  {
    InputBlocker first;
    InputBlocker second;
    second.WithTapToSpeedupHandler({}, [&] { ++ends; });
    first.Dispose();
    Step();
    Tap("Play");
    EXPECT_EQ(engine::Time::Scale(), 3);
    second.Dispose();
  }
  Step();
  Tap("Play");
  EXPECT_TRUE(clicks == 1 && ends == 1 && engine::Time::Scale() == 1);
}

TEST_F(Controls, ABlockerHoldsWhileAPopupStandsInFrontOfALesson) {
  const auto screen = Build("Screen +Canvas\n  Play : kit/button");
  int clicks = 0;
  screen->FirstBelow<OstrelButton>()->Clicked.AddListener([&] { ++clicks; });
  const InputBlocker blocker;
  engine_support::HideTheLessonBehind(*screen);
  Step();
  Tap("Play");
  EXPECT_EQ(clicks, 0);
}

TEST_F(Controls, OfTwoBlockersOnlyTheLatterSaysWhatATapDoes) {
  InputBlocker first;
  first.WithClickHandler("Tap to open", {}, {});
  InputBlocker second;
  second.WithClickHandler("Tap to speed up", {}, {});
  const std::vector<Ref<engine::Label>> shown = engine::SceneObject::FindAll<engine::Label>();
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(shown.front()->Text(), "Tap to speed up");
}

TEST_F(Controls, ARequestGoesUpToTheFirstControlThatHandlesIt) {
  const auto leaf = Build("Top +Doubler\n  Between\n    Leaf +UiControl")->Find("Leaf")->Get<UiControl>();
  EXPECT_EQ(SendUpForExecution<int>(*leaf, 21).Result(), 42);
  EXPECT_THROW(SendUpForExecution(*leaf, 'x'), base::Error);
  EXPECT_THAT(TakeErrors(), ElementsAre("Couldn't find any parent that handles: char, for child: Leaf"));
}

TEST_F(Controls, AStateSetsWhatItMentionsAndPutsTheRestBack) {
  const auto task = Build(R"(Task +Doubler +StateRoot state=Done
  state Done Claimed
    Tick:active=true Words:Label.text=done
    click Go Count
  state Claimed Words:Label.text=second
  state Locked Words:Localized.key=General.Button.Cancel
  Tick off
  Words +Label text=open +Localized
  Go +Button
  Inner
    state Done Mark:active=false
    Mark)");
  const auto root = task->Get<StateRoot>();
  root->SetState("Claimed");
  task->FirstBelow<engine::Button>()->Click();
  EXPECT_EQ(TextOf("Words"), "done");
  EXPECT_EQ(task->Get<Doubler>()->count, 1);
  EXPECT_TRUE(task->Child("Tick")->IsActive() && task->Find("Mark")->IsActive());

  root->SetState("done");
  EXPECT_EQ(TextOf("Words"), "open");
  EXPECT_FALSE(task->Child("Tick")->IsActive());
  root->SetState("Locked");
  EXPECT_EQ(TextOf("Words"), "Cancel");
  EXPECT_THAT([] { Build("A\n  state B\n    scale=big"); }, ::testing::ThrowsMessage<base::Error>(HasSubstr("text:3")));
}

TEST_F(Controls, AStateWithAnUnknownLookShowsThePlainOne) {
  const auto words =
      Build("Words +Label +StateRoot\n  state default :Label.look=Title\n  state Odd :Label.look=Gothic");
  words->Get<StateRoot>()->SetState("Odd");
  EXPECT_EQ(words->Get<engine::Label>()->Style().size, engine::TextStyle::Named("Text").size);
  EXPECT_THAT(TakeWarnings(), testing::Contains(HasSubstr("Gothic")));
}

TEST_F(Controls, AListUsesItsRowsAgainInOrder) {
  const auto list = Build(listScreen)->FirstBelow<ListView>();
  list->SetDataSource(std::vector{1, 2, 3});
  const auto rows = list->ItemViews<NumberRow>();
  list->SetDataSource(std::vector{7, 2});
  list->RefreshListItemOrder();
  Step();
  EXPECT_THAT(rows[0]->seen, ElementsAre(1, 7));
  EXPECT_THAT(rows[1]->seen, ElementsAre(2, 2));
  EXPECT_TRUE(rows[1]->IsLastItem() && !rows[2]);
  EXPECT_THAT(list->ActiveViews(), ElementsAre(rows[0], rows[1]));
}

TEST_F(Controls, AListScrollsToItsItemsWithinItsRange) {
  const auto list = Build(listScreen)->FirstBelow<ScrollableListView>();
  engine::UiTransform& content = list->Get<engine::ScrollView>()->Content();
  list->SetDataSource(std::vector{1, 2});
  EXPECT_EQ(list->GetCenteredItem(), 0);

  list->SetDataSource(std::vector<int>(10));
  list->RecalculateAnchors();
  for (const auto& [index, y] : {std::pair{-1, 0}, {0, 0}, {4, 425}, {9, 1000}, {10, 1000}}) {
    list->ScrollToItem(index, false);
    EXPECT_NEAR(content.AnchoredPosition().y, y, 0.01) << index;
  }
  for (const auto& [y, index] : {std::pair{250, 2}, {5000, 9}, {-100, 0}}) {
    content.SetAnchoredPosition({0, y});
    EXPECT_EQ(list->GetCenteredItem(), index);
  }
  list->ScrollToItem(4, true);
  Run(0.9f);
  EXPECT_NEAR(content.AnchoredPosition().y, 425, 0.01);
}

TEST_F(Controls, ADragThatBeginsOnARowScrollsWithoutAClickAndIsTrackedOnce) {
  const auto list = Build(listScreen)->FirstBelow<ScrollableListView>();
  list->SetDataSource(std::vector<int>(10));
  Step();
  int scrollEvents = 0;
  const auto listening = context.Listen<UiScrollEvent>([&](const auto&) { ++scrollEvents; });
  const auto row = list->ActiveViews()[1]->Get<OstrelButton>();
  row->OnOstrelButtonClick.AddListener([] { ADD_FAILURE() << "clicked"; });
  const Vec2 start = Finger::PointOn(row->Owner());
  Finger::Drag(start, start + Vec2(0, 100));
  EXPECT_TRUE(list->IsMoving());
  EXPECT_EQ(scrollEvents, 1);
}

}  // namespace
}  // namespace ui
