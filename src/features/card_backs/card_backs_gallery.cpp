/*
 * Walks a scripted player from the home screen into the card back popups and stops at the screen
 * to be pictured. The entries share one starting inventory with a whole back and parts of two
 * others, so the same start serves owned, unfinished and locked backs.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/card_backs/popups/card_back_info_popup.h"
#include "features/card_backs/popups/card_back_reveals.h"
#include "kit/home/home_screen.h"

namespace card_backs {
namespace {

using enum rules::ItemType;

class BackCollector : public app::ScriptedPlayer {
 public:
  // Level 30 has the card backs open; `collections_locked` passes 9 to picture the locked tile
  // instead.
  void StartWithSomeBacks(int32_t level = 30) {
    StartAtHome(level, {.features = {"card_backs"}, .items = {{CardBack3, 1}, {CardBackPart4, 4}, {CardBackPart5, 2}}});
  }
  void OpenTheShelves() {
    StartWithSomeBacks();
    Tap("CollectionsButton/Dish");
    Tap("CardBacksTile");
  }
};

GALLERY(BackCollector, collections) {
  StartWithSomeBacks();
  Tap("CollectionsButton/Dish");
}

GALLERY(BackCollector, collections_locked) {
  StartWithSomeBacks(9);
  Tap("CollectionsButton/Dish");
}

GALLERY(BackCollector, card_backs_in_all_states) {
  OpenTheShelves();
}

GALLERY(BackCollector, card_backs_seasonal) {
  OpenTheShelves();
  Tap("Seasonal");
}

GALLERY(BackCollector, card_back_equipped) {
  OpenTheShelves();
  Tap("CardBack1");
}

GALLERY(BackCollector, card_back_owned) {
  OpenTheShelves();
  Tap("CardBack3");
}

GALLERY(BackCollector, card_back_in_progress) {
  OpenTheShelves();
  Tap("CardBack4");
}

GALLERY(BackCollector, card_back_locked) {
  OpenTheShelves();
  Tap("CardBack6");
}

GALLERY(BackCollector, card_back_new_part) {
  StartWithSomeBacks();
  // Handed straight to the home screen, so no part has to be won first. The starting inventory
  // already holds two of CardBackPart5.
  kit::HomeScreen::Current()->Run(CardBackPartPopup::RewardFlow(CardBackPart5, {}));
}

GALLERY(BackCollector, card_back_unlocked) {
  StartWithSomeBacks();
  kit::HomeScreen::Current()->Run(CardBackUnlockedPopup::RewardFlow(CardBack8));
}

}  // namespace
}  // namespace card_backs
