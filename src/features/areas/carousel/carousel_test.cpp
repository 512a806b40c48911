/*
 * Leafs through the carousel on a real home screen and reads back which postcard is shown and how
 * much of it is built. The tests cover the order of areas and their locks, a close in mid-slide, a
 * failing listener, a close in the opening frame, and the postcard that stands in after the last
 * level. Most steps use TapAndWait, whose second lets a slide finish. A plain Tap leaves the slide
 * running on purpose.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "app/testing/tracked_events.h"
#include "features/areas/carousel/area_carousel_popup.h"
#include "features/areas/postcard/area_view.h"
#include "features/areas/testing/progress.h"
#include "kit/home/home_screen.h"
#include "ui/widgets/effects.h"

namespace areas {
namespace {

using testing::ElementsAre;

class PostcardCarousel : public app::Story {
 protected:
  static void TapAndWait(std::string_view control) {
    Tap(control);
    Run(1);
  }

  // "Paris 3": its name, and how many of its steps are built.
  static std::string Shown() {
    const auto view = HomePostcard();
    // A step counts as built when the last child of its last sub-part is an active Enable part.
    const auto built = std::ranges::count_if(view->Steps(), [&](const PostcardStep& step) {
      const auto part = step.subParts.back()->Children().back();
      return part->IsActive() && view->GetPartType(*part) == PartType::Enable;
    });
    // A card off its zero place would mean that a slide was left half way.
    EXPECT_EQ(view->Owner().Find("Card")->Place().LocalPosition(), engine::Vec3(0));
    return view->Name().substr(0, view->Name().find('(')) + " " + std::to_string(built);
  }
};

TEST_F(PostcardCarousel, EarlierAreasAreFinishedLaterOnesLockedAndClosingSlidesBack) {
  StartAtHome(20);
  SetProgress(1, 3);
  TapAndWait("Postcard");
  EXPECT_EQ(Shown(), "Paris 3");
  EXPECT_TRUE(Sees("Wafer Street"));
  TapAndWait("Previous");
  EXPECT_EQ(Shown(), "Waikiki 6");
  EXPECT_FALSE(CanTap("Previous"));

  engine::SceneObject::FindFirst<ui::SwipeDetector>()->Swiped.Emit({-80, 0, 0});
  // This tap follows the swipe at once and is swallowed by the half-second pause, so the swipe
  // alone turns the card. The next tap comes a second later and counts.
  TapAndWait("Next");
  EXPECT_EQ(Shown(), "Paris 3") << "The arrows rest after a swipe";
  TapAndWait("Next");
  EXPECT_EQ(Shown(), "Marrakesh 0");
  EXPECT_TRUE(Sees("Finish Paris first"));

  TapAndWait("CloseButton");
  EXPECT_EQ(Shown(), "Paris 3");
  EXPECT_FALSE(Sees("Wafer Street"));
  EXPECT_TRUE(CanTap("Play/PlayButton"));

  std::vector<std::string> views;
  for (const auto& event : app::TrackedGenericEvents("postcard", "postcard_viewed")) {
    views.push_back(event[1] + " " + event[3] + " " + event[7]);
  }
  // Opening, both arrow turns and the swipe each track one view. The slide back on closing adds
  // none.
  EXPECT_THAT(views, ElementsAre("Paris 3 unlocked", "Waikiki 6 unlocked", "Paris 3 unlocked", "Marrakesh 0 locked"));
}

TEST_F(PostcardCarousel, ClosedInTheMiddleOfASlideItStillEndsOnThePlayersOwnPostcard) {
  StartAtHome(20);
  SetProgress(1, 3);
  TapAndWait("Postcard");
  TapAndWait("Next");
  // No wait here, so the close finds the slide still running. The viewed index is already the
  // player's own, and only the running slide tells the controller to slide again.
  Tap("Previous");
  TapAndWait("CloseButton");
  EXPECT_EQ(Shown(), "Paris 3");
}

TEST_F(PostcardCarousel, ClosingItGivesHomeItsButtonsBackThoughAListenerFails) {
  StartAtHome(20);
  const auto failing =
      Services::EventBus().Listen<kit::CloseAreaCarouselEvent>([] { throw base::Error("A listener has failed"); });
  // The next home screen listens after it.
  PlayTheNextLevel();
  // Back from the level, a new home screen has subscribed behind the failing listener.
  GiveUp();
  TapAndWait("Postcard");
  TapAndWait("CloseButton");
  TapIfThere("ErrorPopup/CloseButton");
  Run(1);
  EXPECT_TRUE(CanTap("Play/PlayButton"));
  EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
}

TEST_F(PostcardCarousel, ClosedInTheFrameInWhichItOpensItLeavesHomeItsButtons) {
  StartAtHome(20);
  AreaCarouselPopup::Open()->Close();
  Run(1);
  EXPECT_TRUE(CanTap("Play/PlayButton"));
}

TEST_F(PostcardCarousel, AfterTheLastLevelTheHarbourStandsInUnlessTheEnergyPaysForATask) {
  StartAtHome(LastLevel() + 1);
  EXPECT_EQ(Shown(), "Harbour 0");
  EXPECT_FALSE(CanTap("TasksButton"));
  TapAndWait("Postcard");
  EXPECT_EQ(Shown(), "Waikiki 0");
  TapAndWait("CloseButton");
  EXPECT_EQ(Shown(), "Harbour 0");

  Give(rules::ItemType::Lightning, 1);
  RestartInPlace();
  WaitForHome();
  EXPECT_EQ(Shown(), "Waikiki 0");
  EXPECT_TRUE(CanTap("TasksButton"));
}

}  // namespace
}  // namespace areas
