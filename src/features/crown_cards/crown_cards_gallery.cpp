/*
 * Sets up scenes of the albums, the cards and the packs for the gallery to draw. Each scene starts
 * the game at home at a chosen level, changes the collection through its service and then opens a
 * screen, by taps or directly. Scenes that show a moment of an animation run up to it and stop
 * time there.
 */
#include "app/testing/scripted_player.h"
#include "engine/core/time.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/scroll_view.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/opening/pack_opening.h"
#include "kit/home/home_screen.h"
#include "rules/cards/regular_card.h"
#include "rules/events/reward_events.h"

namespace crown_cards {
namespace {

class AlbumOwner : public app::ScriptedPlayer {
 public:
  static CollectionsService& Albums() { return Services::CollectionsService(); }

  // The fixed date puts all scenes on the same day, so what they show does not depend on when they
  // are drawn.
  void StartDuringTheFair(int32_t level) {
    StartAtHome(level, {.features = {"crown_cards"}, .date = base::DateTime::Utc(2026, 1, 28, 12)});
    // Until the bubble that announces the next feature has gone.
    Run(8);
  }
  void OpenAFullAlbum(int32_t set) {
    StartDuringTheFair(70);
    Albums().CompleteUnlockedSets();
    AlbumsPopup::Open()->ShowCollectionFromSet(set);
  }
  static void ScrollToTheRareCards() {
    // Gives the album half a second before its list is looked up by name; position 1 is the far
    // end of the list.
    Run(0.5f);
    engine::SceneObject::FindNamed("ListViewCollection")->Get<engine::ScrollView>()->SetHorizontalPosition(1);
  }
  // The gallery lets time pass before it draws.
  static void Freeze() { engine::Time::SetScale(0); }
};

GALLERY(AlbumOwner, albums_open_and_locked) {
  StartDuringTheFair(34);
  // Positions 2, 6 and 7 stay empty, so the first set is begun but not complete.
  for (const int32_t position : {0, 1, 3, 4, 5}) Albums().AddCollectionCard(0, position, 1);
  Tap("CollectionsButton/Dish");
  Tap("AlbumsTile");
}

GALLERY(AlbumOwner, albums_complete_and_claimed) {
  StartDuringTheFair(70);
  Albums().CompleteUnlockedSets();
  // Only the first set is marked, so the other completed ones still have their reward to claim.
  Albums().MarkSetRewardAsClaimed(0);
  AlbumsPopup::Open();
}

GALLERY(AlbumOwner, album_with_missing_seen_and_new_cards) {
  StartDuringTheFair(29);
  for (const int32_t position : {0, 1}) Albums().AddCollectionCard(0, position, 1);
  Albums().AddCollectionCard(0, 5, 2);
  // The order makes the three kinds: cards 0, 1 and 5 are in the album before it counts as viewed,
  // card 3 comes after and stays new, and the rest are missing.
  Albums().SetCollectionCardNotificationsAsViewed(0);
  Albums().AddCollectionCard(0, 3, 1);
  AlbumsPopup::Open()->ShowCollectionFromSet(0);
}

GALLERY(AlbumOwner, album_claimed) {
  StartDuringTheFair(70);
  Albums().CompleteUnlockedSets();
  Albums().MarkSetRewardAsClaimed(0);
  AlbumsPopup::Open()->ShowCollectionFromSet(0);
  ScrollToTheRareCards();
}

GALLERY(AlbumOwner, album_of_the_sea) {
  OpenAFullAlbum(1);
}

GALLERY(AlbumOwner, album_of_the_fair) {
  OpenAFullAlbum(2);
}

GALLERY(AlbumOwner, album_of_the_fair_rare_cards) {
  OpenAFullAlbum(2);
  ScrollToTheRareCards();
}

GALLERY(AlbumOwner, rare_card_zoomed) {
  OpenAFullAlbum(1);
  ScrollToTheRareCards();
  // Cards are named from one, so this is position 7, which the scroll to the end brings into
  // reach.
  Tap("Card8/SlotActive");
}

GALLERY(AlbumOwner, jumbo_pack_opened) {
  StartDuringTheFair(70);
  // Each card gives set, position, rarity and whether it is new. The pack is made up here and goes
  // straight to the opening, so the scene does not depend on a draw.
  const CollectionsCardPack pack{3, {{1, 6, 2, true}, {1, 7, 3, true}, {2, 5, 2, true}, {1, 0, 1}, {2, 2, 1}}};
  kit::HomeScreen::Current()->Run(OpenPacks({pack}, true));
  Run(3);
  Freeze();
}

GALLERY(AlbumOwner, pack_in_the_play_popup) {
  StartDuringTheFair(28);
  OpenThePlayPopup();
}

GALLERY(AlbumOwner, pack_found_on_the_board) {
  StartDuringTheFair(28);
  PlayTheNextLevel();
  WaitForRest();
  // Publishes the event by hand with the first regular card on the tableau, instead of playing
  // until the pack turns up. Time then stops 0.8 seconds into what follows.
  Services::EventBus().Publish(
      rules::CollectionsPackFoundEvent{Rules().Tableau().GetCardsOfType<rules::RegularCard>().front()});
  Run(0.8f);
  Freeze();
}

}  // namespace
}  // namespace crown_cards
