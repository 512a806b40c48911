/*
 * Brings up the popups that stand between a player and a level: the play popup in its variants,
 * the ones for missing coins and energy, and the completed area. Most entries start a player at a
 * level with a given purse, then tap their way to the view and leave it open. The last one needs
 * only a town in a UiWorld.
 */
#include "app/testing/scripted_player.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/testing/gallery.h"
#include "framework/context/context.h"
#include "rewards/coins/spending.h"
#include "rewards/popup/area_completed_popup_controller.h"
#include "rewards/testing/rewards_world.h"

namespace app {
namespace {

using rules::ItemType;

GALLERY(ScriptedPlayer, play_popup) {
  StartAtHome(28, {.coins = 12'450, .items = {{ItemType::ColorBombPreGameBooster, 3}}});
  OpenThePlayPopup();
  Tap("UfoBooster/Plate");
}

GALLERY(ScriptedPlayer, play_popup_hard) {
  StartAtHome(31, {.items = {{ItemType::FreeEntry, 4}}});
  OpenThePlayPopup();
}

GALLERY(ScriptedPlayer, play_popup_super_hard) {
  StartAtHome(75, {.items = {{ItemType::Plus2PreGameBooster, 120}}});
  for (const ItemType booster : {ItemType::UfoTLB1, ItemType::FreeEntryTLB1}) {
    // These boosters run for a time instead of being counted, so they are activated through their
    // service and not listed among the items.
    Services::TimeLimitedBoostersService().ActivateOrExtend(booster, 1, rules::ItemTransactionContext::Empty());
  }
  OpenThePlayPopup();
  Tap("ColorBombBooster/Plate");
}

GALLERY(ScriptedPlayer, play_popup_bonus) {
  StartAtHome(27);
  OpenThePlayPopup();
}

GALLERY(ScriptedPlayer, play_popup_end_of_content) {
  StartAtHome(71);
  // The mode joins the live context before the popup opens. The cast throws if the global context
  // is of another type.
  dynamic_cast<framework::GameContext&>(framework::GlobalContext::Get())
      .Add<levels::IEndOfContentMode, rewards::EndOfContent>();
  OpenThePlayPopup();
}

GALLERY(ScriptedPlayer, play_popup_retry) {
  StartInLevel(46);
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
}

GALLERY(ScriptedPlayer, coins_gift) {
  StartAtHome(12, {.coins = 0});
  OpenThePlayPopup();
  Tap("StartButton");
}

GALLERY(ScriptedPlayer, coins_out_with_free_ones_ready) {
  StartAtHome(43, {.coins = 0});
  rewards::ShowMissingCoinsPopup(ui::TooltipOrigin::NoTooltip);
}

GALLERY(ScriptedPlayer, coins_out_and_waiting) {
  StartAtHome(43);
  // Collecting the reward first makes the difference to the entry above, where it is still ready.
  Services::PeriodicReward().CollectReward();
  rewards::ShowMissingCoinsPopup(ui::TooltipOrigin::NoTooltip);
}

GALLERY(ScriptedPlayer, coins_out_in_a_level) {
  StartInLevel(43);
  Services::PeriodicReward().CollectReward();
  // Give sets the amount and doesn't add to it, so 0 empties the purse. It comes after the reward,
  // which might otherwise fill it again.
  Give(ItemType::Coins, 0);
  // Undo needs a move to take back.
  Draw();
  Tap("UndoButton");
}

GALLERY(ScriptedPlayer, energy_out) {
  StartAtHome(12);
  rewards::ShowMissingEnergyPopup();
}

GALLERY(ui::UiWorld, area_completed) {
  ShowTown();
  rewards::AreaCompletedPopupController::Show()->PlayIntroAnimation();
}

}  // namespace
}  // namespace app
