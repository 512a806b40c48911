#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"

namespace crown_cards {
namespace {

using app::RegularPlayer;

bool HasARewardToClaim() {
  const CollectionsService& albums = Services::CollectionsService();
  for (int32_t set = 0; set < albums.GetSetsCount(); ++set) {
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

bool ClaimAndLeave(RegularPlayer& player) {
  if (!player.SeesPopup<AlbumsPopup>()) return false;
  return player.TapIfThere("AlbumsPopup/ClaimButton") || player.TapIfThere("AlbumsPopup/CloseButton");
}

const app::Habit habit("crown_cards", {.answer = ClaimAndLeave, .atHome = OpenTheAlbums});

}  // namespace
}  // namespace crown_cards
