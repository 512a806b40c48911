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
  EXPECT_THAT(CheckTexts(), ::testing::ElementsAre(ContainsRegex("Cut. is cut off"), ContainsRegex("Halfway.*leaves"),
                                                   ContainsRegex("Two.*runs into .One")));
}

}  // namespace
}  // namespace engine
