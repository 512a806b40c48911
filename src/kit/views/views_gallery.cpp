/*
 * Sets up the kit's popups, tiles and boards with sample data, one scene for each gallery entry.
 * The helpers open a template over the town and give its time tag a constant time, so that the
 * scene doesn't change with the clock.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/button.h"
#include "kit/views/feature_tile.h"
#include "kit/views/info_popup.h"
#include "kit/views/testing/sample_views.h"
#include "kit/views/time_tag.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/testing/rewards_world.h"

namespace kit {
namespace {

using economy::RewardBundle;
using engine::Ref;
using engine::SceneObject;
using rewards::RewardsWorld;

void SetTheClock(const SceneObject& screen) {
  // 3 days and 14 hours, which is 5,160 minutes. The function returns the same at each call, so
  // the tag never runs down. The node needs a TimeTag below it, as the result is used unchecked.
  screen.FirstBelow<TimeTag>()->Follow([] { return base::TimeSpan::FromMinutes(3 * 24 * 60 + 14 * 60); });
}

SceneObject& OpenOverTheTown(std::string_view templet) {
  RewardsWorld::ShowTown();
  SceneObject& screen = ui::PopupManager::Instance().Open<ui::OstrelPopupController>(templet)->Owner();
  SetTheClock(screen);
  return screen;
}

}  // namespace

GALLERY(RewardsWorld, kit_event_popup) {
  const SceneObject& screen = OpenOverTheTown("kit_event");
  const auto track = screen.FirstBelow<MilestoneBar>();
  track->SetStops(SampleStops());
  // Past the stops at 30 and 60 and short of the one at 200, so claimed, reached and coming
  // milestones are seen together.
  track->SetPoints(140);
  screen.FirstBelow<BundleView>()->Show(rewards::SomeRewards(4));
  screen.Find("Chest")->Get<RewardView>()->Show(RewardBundle::CreateItemBundle(rewards::SomeRewards(3)));
  screen.Find("Coins")->Get<RewardView>()->Show({rules::ItemType::Coins, 12'500});
}

GALLERY(RewardsWorld, kit_event_screen) {
  Build("Notices : ui/notices");
  const SceneObject& screen = OpenOverTheTown("kit_board");
  const auto board = screen.FirstBelow<Leaderboard>();
  // Seven is the last rank with a prize in the samples, so the divider parts winners from the
  // rest.
  board->PutBelow(7, screen.Find("Falling"));
  board->Show(SampleRanking(16, 5));
  Run(1);
  // Index 3 is rank 4, whose four items make its prize a chest.
  board->ActiveViews()[3]->Owner().FirstBelow<engine::Button>()->Click();
}

GALLERY(RewardsWorld, kit_info_popup) {
  ShowTown();
  InfoPopup::Open("kit_rules");
}

GALLERY(RewardsWorld, kit_headed_info_popup) {
  ShowTown();
  InfoPopup::Open("kit_headed_rules");
}

GALLERY(app::ScriptedPlayer, kit_tiles_beside_the_play_popup) {
  StartAtHome(28);
  OpenThePlayPopup();
  // It is found only once it is open, and its events root is the parent of the tile and of both
  // boards.
  const auto popup = ui::PopupManager::Instance().Find<rewards::PlayPopupController>();
  const Ref<FeatureTile> tile = FeatureTile::Add("kit/feature_tile", *popup->EventsRoot());
  tile->SetWords("Catch him in two more levels!");
  tile->SetProgress(3, 5);
  SetTheClock(tile->Owner());
  // The player is third in both, so in the middle of the longer board and last on the shorter one.
  for (const int rows : {5, 3}) {
    const Ref<SceneObject> board = Build("Board : kit/feature_board icon=chest-gold", popup->EventsRoot());
    board->FirstBelow<ui::ListView>()->SetDataSource(SampleRanking(rows, 3));
    SetTheClock(*board);
  }
}

}  // namespace kit
