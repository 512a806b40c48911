/*
 * Stages the sticker screens as gallery scenes. Traveller brings the player into a known state,
 * and each scene then opens one screen and leaves it at a chosen moment. Most scenes call
 * BeginCollecting, directly or through a helper, before anything that needs the current
 * collection.
 */
#include "engine/testing/gallery.h"
#include "features/stickers/screens/album_popups.h"
#include "features/stickers/screens/occasion_popups.h"
#include "features/stickers/screens/pack_opening.h"
#include "features/stickers/sticker_cheats.h"
#include "features/stickers/testing/collector.h"
#include "rewards/play/play_popup_controller.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"

namespace stickers {
namespace {

using Cheats = StickerCollectionCheats;
using rules::ItemType;

class Traveller : public app::ScriptedPlayer {
 public:
  // The order makes the mix of states. The first set is claimed after the first Stick, then every
  // set is observed, and the second Stick comes last so that what it adds to the third set is
  // still unseen.
  void StartHalfWay() {
    BeginCollecting(*this);
    Stick({6, 4, 3, 0});
    Album().ClaimSet(Album().Collection()[0]);
    for (const StickerSet& set : Album().Collection()) Album().ObserveStickers(set);
    Stick({0, 0, 5, 0});
    Give(ItemType::StickerToken, 135);
  }
  void ShowSet(size_t index) {
    StickerCollectionStickerSetPopup::Open(StickerCollectionModel::Current(), Album().Collection()[index]);
  }
  // Begins a collection of its own, so it stands in place of StartHalfWay. Nothing is claimed or
  // observed before the set opens.
  void ShowFullSet(size_t index) {
    BeginCollecting(*this);
    Stick({6, 6, 6, 6});
    ShowSet(index);
  }
};

GALLERY(Traveller, sticker_intro) {
  MeetTheCollection(*this);
}

GALLERY(Traveller, sticker_rules) {
  BeginCollecting(*this);
  StickerCollectionInfoPopup::Open(StickerCollectionModel::Current());
}

GALLERY(Traveller, sticker_album) {
  StartHalfWay();
  Tap("StickerButton/Dish");
}

GALLERY(Traveller, sticker_set_claimed) {
  StartHalfWay();
  ShowSet(0);
}

GALLERY(Traveller, sticker_set_new) {
  ShowFullSet(1);
}

GALLERY(Traveller, sticker_set_carousel) {
  StartHalfWay();
  ShowSet(1);
  Tap("NextButton");
  Run(0.2f);
}

GALLERY(Traveller, sticker_set_missing) {
  StartHalfWay();
  ShowSet(3);
}

GALLERY(Traveller, sticker_chests) {
  StartHalfWay();
  Tap("StickerButton/Dish");
  Tap("ChestsButton");
}

GALLERY(Traveller, sticker_opening) {
  StartHalfWay();
  Cheats::OpenPack(economy::RewardType::StickerPack05);
  // The pack view doesn't have to be there right after the cheat, so the scene taps on until it
  // exists and only then lets the opening run.
  TapOnUntil("the opening", [] { return engine::SceneObject::FindFirst<StickerPackView>() != nullptr; });
  Run(2);
}

// Shares its steps with the next scene. Only the running time differs, 0.6 here and 3.5 there, to
// show an early and a late moment of the same celebration.
GALLERY(Traveller, sticker_celebration) {
  BeginCollecting(*this);
  Cheats::CompleteSet();
  Run(0.6f);
}

GALLERY(Traveller, sticker_celebration_prize) {
  BeginCollecting(*this);
  Cheats::CompleteSet();
  Run(3.5f);
}

GALLERY(Traveller, sticker_outro) {
  BeginCollecting(*this);
  Cheats::DeactivateModel();
}

GALLERY(Traveller, sticker_play_popup) {
  BeginCollecting(*this);
  OpenThePlayPopup();
  // The tier can be set only once the popup is there, so the scene waits for its controller first.
  WaitForPopup<rewards::PlayPopupController>()->SetTier({4});
  Run(0.6f);
}

GALLERY(Traveller, sticker_level) {
  BeginCollecting(*this);
  PlayTheNextLevel();
  // The events are published directly, so the scene doesn't depend on the level really bringing
  // these packs.
  Services::EventBus().Publish(rules::StickerPackShownEvent{ItemType::StickerPack03});
  Services::EventBus().Publish(rules::StickerPackShownEvent{ItemType::StickerPack01});
  Run(2);
}

GALLERY(Traveller, sticker_found) {
  BeginCollecting(*this);
  PlayTheNextLevel();
  Services::EventBus().Publish(rules::StickerPackFoundEvent{.Pack = ItemType::StickerPack04});
}

// Reaches the opening by way of a real win, where sticker_opening uses a cheat. After the collect
// button it only waits, without further taps.
GALLERY(Traveller, sticker_opening_after_a_win) {
  BeginCollecting(*this);
  PlayTheNextLevel();
  PlayToTheWin();
  Tap("CollectButton");
  Await("the opening", [] { return engine::SceneObject::FindFirst<StickerPackView>() != nullptr; });
  Run(2);
}

GALLERY(Traveller, sticker_simulation) {
  BeginCollecting(*this);
  // The debug view has to be open first, since the buttons tapped below belong to it.
  Cheats::ShowDebug();
  Tap("Pack1/More10");
  Tap("Pack4/More10");
  Tap("Generate100");
}

}  // namespace
}  // namespace stickers
