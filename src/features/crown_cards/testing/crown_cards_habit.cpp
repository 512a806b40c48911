/*
 * Teaches the simulated player how to deal with card albums. At home it opens them if a reward is
 * waiting, inside the popup it claims and then leaves, and after a move it gives a found pack's
 * lesson time to appear. Opening and claiming ask the same question, so the player does not enter
 * the albums without something to claim.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"

namespace crown_cards {
namespace {

using app::RegularPlayer;

bool HasARewardToClaim() {
  const CollectionsService& albums = Services::CollectionsService();
  for (int32_t set = 0; set < albums.GetSetsCount(); ++set) {
    // A set counts only if it is visible, complete and unclaimed. Without one, the reward for
    // collected cards can still be pending.
    if (albums.IsSetVisible(set) && albums.IsSetCompleted(set) && !albums.IsSetRewardClaimed(set)) return true;
  }
  return albums.HasPendingCollectedCardsReward();
}

void OpenTheAlbums(RegularPlayer& player) {
  if (!Services::CollectionsService().IsUnlocked() || !HasARewardToClaim()) return;
  if (!player.CanTap("CollectionsButton/Dish") || !player.FeelsLike("opens the albums", 1)) return;
  player.Tap("CollectionsButton/Dish");
  player.Tap("AlbumsTile");
}

// A card that is held up close goes back with a tap anywhere.
bool PutTheCardBack() {
  const auto albums = ui::PopupManager::Instance().Find<AlbumsPopup>();
  if (!albums || albums->Showcase().Children().empty()) return false;
  engine::Finger::Tap(engine::Screen::Size() / 2.0f);
  return true;
}

bool ClaimAndLeave(RegularPlayer& player) {
  if (!player.SeesPopup<AlbumsPopup>()) return false;
  // Takes one step per call, and the order matters: a card held up close is put back before
  // claiming, and the popup is closed only when nothing is left to claim.
  if (PutTheCardBack()) return true;
  if (HasARewardToClaim()) return player.TapAndNote("AlbumsPopup/ClaimButton", "claims in the albums");
  return player.TapIfThere("AlbumsPopup/CloseButton");
}

// The lesson speaks up when the pack has reached its counter, whatever the player has begun meanwhile.
void WatchThePackFly(RegularPlayer& player) {
  if (!Services::CollectionsService().IsAPackOffered() || !Services::Tutorials().IsScriptedTutorialRunning()) return;
  player.WaitForRest();
  // Waits for the hint only if the found pack is still in the scene once the board has come to
  // rest.
  if (engine::SceneObject::FindNamed("FoundPack(Clone)")) player.RunUntil(RegularPlayer::SeesAHint, 3);
}

const app::Habit habit("crown_cards",
                       {.answer = ClaimAndLeave, .atHome = OpenTheAlbums, .afterAMove = WatchThePackFly});

}  // namespace
}  // namespace crown_cards
