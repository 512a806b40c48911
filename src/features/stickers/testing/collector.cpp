/*
 * Brings a scripted player into a sticker collection and through the popups on the way.
 * MeetTheCollection starts the game on a fixed day and stops at the intro, BeginCollecting builds
 * on it, and Album() and Stick then work on the current model. The static preparation and habit
 * below hook into the test player, and TapAShowOn serves both the habit and TapOnUntil.
 */
#include "features/stickers/testing/collector.h"

#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/testing/finger.h"
#include "features/stickers/screens/occasion_popups.h"
#include "features/stickers/screens/pack_opening.h"
#include "features/stickers/sticker_flows.h"
#include "rewards/popup/rewards_popup.h"

namespace stickers {
namespace {

using app::RegularPlayer;
using app::ScriptedPlayer;

constexpr engine::Vec2 emptyCorner{20};

// The lesson counts as done unless a test asks for it.
const app::Preparation lesson(app::Preparation::When::OnLeavingBoot, [](const app::Beginning& beginning) {
  if (!app::Includes(beginning.lessons, StickerCollectionIntroFlow::tutorialId)) {
    Services::Tutorials().MarkTutorialAsFinished(StickerCollectionIntroFlow::tutorialId);
  }
});

// The dearest first.
bool BuyAChest(RegularPlayer& player) {
  const std::vector<TokenChest>& chests = Album().Config().Chests();
  // Tests before it decrements, so the unsigned index ends at 0 without wrapping: three chests
  // give 2, 1, 0. Only the dearest affordable chest is tried.
  for (size_t index = chests.size(); index-- > 0;) {
    if (player.Owned(rules::ItemType::StickerToken) < chests[index].tokenCost) continue;
    return player.TapIfThere("Chest" + std::to_string(index) + "/PriceButton");
  }
  return false;
}

// Shows come first. Running() is asked before BuyAChest, because Album() would otherwise wait for
// a collection.
bool Answer(RegularPlayer& player) {
  if (TapAShowOn() || player.TapIfThere("StickerIntro/ClaimButton")) return true;
  return StickerCollectionModel::Running() && BuyAChest(player);
}

void LookIntoTheAlbum(RegularPlayer& player) {
  if (!player.CanTap("StickerButton/Dish") || !player.FeelsLike("looks at the stickers", 6)) return;
  player.Tap("StickerButton/Dish");
  player.Tap(Album().HasNewStickers() && player.whims.Next(2) == 0 ? "SetButton" : "ChestsButton");
}

const app::Habit habit("stickers", {.answer = Answer, .atHome = LookIntoTheAlbum});

}  // namespace

void MeetTheCollection(ScriptedPlayer& player, app::Beginning beginning) {
  beginning.features.push_back("stickers");
  beginning.activities = {"StickerCollection"};
  beginning.date = collectingDay;
  player.StartAtHome(42, beginning);
  player.WaitForPopup<StickerCollectionIntroPopup>();
}

void BeginCollecting(ScriptedPlayer& player, app::Beginning beginning) {
  MeetTheCollection(player, std::move(beginning));
  // The intro's gift is settled before the claim, so that the claim brings no stickers and the
  // album stays empty.
  economy::Settle(economy::FindOwed(owedIntroReward).value(), economy::noMark);
  player.Tap("ClaimButton");
  player.Tap("StickerAlbum/CloseButton");
  player.WaitForNoPopup();
}

StickerCollectionModel& Album() {
  ScriptedPlayer::Await("a collection", [] { return StickerCollectionModel::Current() != nullptr; });
  return *StickerCollectionModel::Current();
}

// Writes to the record without any pack. A count beyond the stickers of a set throws.
void Stick(const std::vector<int>& counts) {
  for (size_t set = 0; set < counts.size(); ++set) {
    for (int index = 0; index < counts[set]; ++index) {
      Album().Record().AddSticker(Album().Collection().at(set).stickers.at(static_cast<size_t>(index)).reference);
    }
  }
}

bool TapAShowOn() {
  const bool isShowing = engine::SceneObject::FindFirst<StickerPackView>() ||
                         ScriptedPlayer::SeesPopup<StickerCollectionCelebrationPopup>() ||
                         ScriptedPlayer::SeesPopup<StickerCollectionOutroPopup>();
  if (isShowing) engine::Finger::Tap(emptyCorner);
  return isShowing;
}

void TapOnUntil(const std::string& what, const std::function<bool()>& condition) {
  ScriptedPlayer::Await(
      what,
      [&] {
        // Asked before each tap, so nothing is tapped once the condition holds.
        if (condition()) return true;
        if (!TapAShowOn() && ScriptedPlayer::SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(emptyCorner);
        return false;
      },
      60);
}

}  // namespace stickers
