/*
 * Builds small screens from template text and compares what `CheckTexts` reports. `ElementsAre`
 * demands exactly these findings in this order, so the nodes that aren't named, such as Beneath,
 * Fine and Over, prove what must not be reported.
 */
#include "engine/testing/gallery.h"

#include <gmock/gmock.h>

#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::ContainsRegex;
using GalleryTest = EngineTest;

TEST_F(GalleryTest, FindsTextsThatAreCutOffLeaveTheScreenOrCollide) {
  Build(R"(Screen +Canvas
  Cut      at=0,300 size=60,40  +Label text="Far too long for its place"
  Edge     anchor=1,0.5  +Label text=Halfway
  First    +Label text=One
  Second   at=30,10  +Label text=Two
  Beneath  at=0,-50  +Label text=Three
  Popup    +CanvasGroup
    Over   +Label text=Four)");
  Step();
  // Over lies on the same spot as First, but belongs to a popup with its own group, so it doesn't
  // collide.
  EXPECT_THAT(CheckTexts(), ::testing::ElementsAre(ContainsRegex("Cut. is cut off"), ContainsRegex("Halfway.*leaves"),
                                                   ContainsRegex("Two.*runs into .One")));
}

TEST_F(GalleryTest, FindsTextsThatAreTooSmallTagsThatTouchAndPartsOfAPopupOutside) {
  Build(R"(
style tag  size=0,50  +Row padding=40,0
style pill  fill  +Image  +LayoutElement ignore

Screen +Canvas
  Small   at=0,400  +Label size=26 text=Tiny
  Shrunk  at=0,300 scale=0.5  +Label size=50 text=Half
  Fine    at=0,200 scale=0.5  +Label size=60 text=Whole
  Left    .tag at=-70,0
    Pill   .pill
    Words  +Label text=One
  Right   .tag at=70,0
    Pill   .pill
    Words  +Label text=Two
  Panel   at=0,-500 size=300,200  +Image
  Popup   at=0,-300 size=300,100  +Image)");
  Step(2);
  // What counts is size times scale: 50 at 0.5 is drawn at 25 and refused, 60 at 0.5 is 30 and
  // passes. Panel reaches down to -600.
  EXPECT_THAT(CheckTexts(),
              ::testing::ElementsAre(ContainsRegex("Tiny.*drawn at 26"), ContainsRegex("Half.*drawn at 25"),
                                     ContainsRegex("Two.*runs into .One"), ContainsRegex("Panel leaves")));
}

}  // namespace
}  // namespace engine
