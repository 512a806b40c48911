/*
 * Plays the moves around offers that tests and habits share, through the same buttons that a
 * player taps. The pauses in game time let popups open or finish moving before the next tap.
 */
#include "features/offers/testing/offer_shopper.h"

#include "features/offers/timed_offer_popup.h"
#include "kit/home/home_screen.h"
#include "scenes/scene_manager.h"

namespace offers {

using app::ScriptedPlayer;

void CloseTheOffers() {
  ScriptedPlayer::Run(1);
  // Closing one popup may let the next in the queue open, so each round waits before it looks
  // again.
  while (ui::PopupManager::Instance().HasActivePopups()) {
    ScriptedPlayer::Tap("CloseButton");
    ScriptedPlayer::Run(1);
  }
}

void OpenOffer(const std::string& name) {
  ScriptedPlayer::Tap(name + "Button/Dish");
  ScriptedPlayer::WaitForPopup<TimedOfferPopup>();
  ScriptedPlayer::Run(0.7f);
}

bool SeesButtonOf(const std::string& name) {
  return ScriptedPlayer::CanTap(name + "Button/Dish");
}

void ComeHomeAgain() {
  // Held from before the load, the reference turns false when that visit's screen is destroyed.
  // Waiting for the scene alone could be satisfied by the old one.
  const engine::Ref<kit::HomeScreen> visit = kit::HomeScreen::Current();
  scenes::OSceneManager::LoadMetaAsync();
  ScriptedPlayer::Await("the visit to end", [visit] { return !visit; });
  ScriptedPlayer::WaitForScene(scenes::OstrelScene::Meta);
  ScriptedPlayer::Run(1);
}

bool ComeHomeAndMeet(std::string_view title) {
  ComeHomeAgain();
  while (ui::PopupManager::Instance().HasActivePopups() && !ScriptedPlayer::Sees(title)) {
    ScriptedPlayer::Tap("CloseButton");
    ScriptedPlayer::Run(1);
  }
  return ScriptedPlayer::Sees(title);
}

}  // namespace offers
