#include "app/testing/scripted_player.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/testing/gallery.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "sdk/sheet_door.h"

namespace ads {
namespace {

struct Viewer : app::ScriptedPlayer {
  void ShowPoster(const std::string& poster) {
    StartAtHome(19);
    sdk::Sheets().Ask({.show = poster, .fillsWindow = true, .buttons = {{"Close"}}}, [](const auto&) {});
    Run(1);
  }
};

GALLERY(Viewer, ad_moon_mallows) {
  ShowPoster("ads/moon_mallows");
}

GALLERY(Viewer, ad_lemon_fizzle) {
  ShowPoster("ads/lemon_fizzle");
}

GALLERY(Viewer, ad_honey_hum) {
  ShowPoster("ads/honey_hum");
}

GALLERY(Viewer, ad_for_a_free_entry) {
  StartAtHome(19, {.features = {"ads"}, .coins = 0});
  Services::PeriodicReward().CollectReward();
  PassTime(Services::PeriodicReward().RemainingTime() - base::TimeSpan::FromMinutes(20));
  rewards::OutOfCoinsPopupController::Open(true);
}

GALLERY(Viewer, ad_for_more_cards) {
  StartInLevel(19, {.features = {"ads"}});
  while (!Rules().StockPile().IsEmpty()) Draw();
}

GALLERY(Viewer, ad_for_more_coins) {
  StartInLevel(19, {.features = {"ads"}});
  PlayToTheWin();
  WaitToSee("+20");
}

}  // namespace
}  // namespace ads
