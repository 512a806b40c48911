/*
 * Takes a player through the lesson, raises area progress, reloads the home scene and then checks
 * which hint texts follow and that the area carousel ends up open.
 */
#include "app/testing/scripted_player.h"
#include "features/areas/carousel/area_carousel_popup.h"
#include "features/areas/testing/progress.h"
#include "scenes/scene_manager.h"
#include "tutorials/testing/hint_log.h"

namespace card_backs {
namespace {

using TheFirstPostcardsLesson = app::Story;

TEST_F(TheFirstPostcardsLesson, LeadsOnThroughTheCollectionsIntoTheCarousel) {
  StartAtHome(11, {.features = {"card_backs"}, .lessons = {"MetaContextualTutorial"}});
  FollowTheLesson();
  areas::SetProgress(0, 5);
  Give(rules::ItemType::Lightning, 2);
  scenes::OSceneManager::LoadMetaAsync();
  WaitForHome();
  // Made after the reload, so that the comparison covers the texts of the lessons that follow.
  const tutorials::HintLog log;
  Run(1);
  // The bound of ten ends the loop even if some lesson keeps running.
  for (int shows = 0; shows < 10 && !tutorials::RunningLesson().empty(); ++shows) FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.PostcardReminder.Text2", "Tutorials.Meta.Tasks.Text3",
                                           "Tutorials.Meta.PostcardCompleted.Text1", "Tutorials.Meta.Postcards"}));
  EXPECT_TRUE(SeesPopup<areas::AreaCarouselPopup>());
}

}  // namespace
}  // namespace card_backs
