/*
 * Turns the shortcut named on a step into a function that leads the player to where the step is
 * done, or into an empty function if the place can't be reached now. WayTo checks whether a place
 * is open at the moment of the call, and the caller runs the result later, after it has told the
 * trail's popup to close. For that reason the ways look up the home screen and the services again
 * when they run, instead of keeping references from the moment of the check.
 */
#include "features/treat_trail/shortcuts.h"

#include "contracts/economy/shop_service.h"
#include "contracts/home/home_events.h"
#include "contracts/hud/destinations.h"
#include "features/card_backs/card_back_service.h"
#include "features/card_backs/popups/card_back_popup.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/tournaments/active_tournament.h"
#include "features/treat_trail/treat_trail_popup.h"
#include "features/treat_trail/treat_trail_tracking.h"
#include "hud/menu/settings_popup.h"
#include "kit/home/home_screen.h"

namespace treat_trail {
namespace {

using kit::HomePlace;
using kit::HomeScreen;

// The order matters: popups such as the trail's close themselves on the first event, so they have
// been told to close before the second one is published.
void PressPlay() {
  Services::EventBus().PublishToAll(home::PlayButtonClicking{});
  Services::EventBus().PublishToAll(home::PlayButtonClicked{});
}

void OpenThePlayPopup() {
  PressPlay();
  tracking::ButtonClicked(telemetry::GuiElement::PlayButton);
}

// The star tournament has no screen to go to: its places are won by playing.
void OpenTheTournament() {
  if (!Services::ActiveTournament().ShouldUseLeaguesTournament()) return PressPlay();
  Services::ActiveTournament().OpenTournamentPopup();
}

// Some buttons are deaf while a popup is open.
base::Routine PressOnceUncovered(HomePlace place) {
  // Close has been called by now, but the popup may still be listed for a while, so the press
  // waits until the manager no longer has it.
  co_yield base::Until([] { return !ui::PopupManager::Instance().HasPopupOfType<TreatTrailPopup>(); });
  HomeScreen::Current()->Press(place);
}

Way WayThrough(HomePlace place) {
  if (!HomeScreen::Current()->Shows(place)) return {};
  // The place is captured by value because the function is run after this call has returned.
  return [place] { HomeScreen::Current()->Run(PressOnceUncovered(place)); };
}

Way WayToTheShop() {
  // Without a shop entrance the way is empty, so the lambda below can ask for the service
  // outright.
  if (!Services::TryGetService<hud::IShopEntrance>()) return {};
  return [] {
    const engine::Ref<HomeScreen> home = HomeScreen::Current();
    const engine::Ref<engine::Transform> offlineTooltip = &home->WidgetAt(HomePlace::TreatTrail)->Place();
    home->Run(Services::GetService<hud::IShopEntrance>().OpenShopIfAvailable(offlineTooltip, true));
  };
}

// The way is built before the check: WayToTheShop runs even when isOpen is false, and its result
// is then dropped.
Way OnlyIf(bool isOpen, Way way) {
  return isOpen ? way : Way();
}

}  // namespace

Way WayTo(TreatTrailShortcut shortcut) {
  using enum TreatTrailShortcut;
  switch (shortcut) {
    case None:
      break;
    case PreLevelPopup:
      return &OpenThePlayPopup;
    case PostcardScreen:
      return [] { Services::GetService<hud::ITasksEntrance>().OpenTasksPopup(); };
    case WeeklyChallengeScreen:
      return OnlyIf(Services::ActiveTournament().IsAnyTournamentStarted(), &OpenTheTournament);
    case DeckScreen:
      return OnlyIf(Services::CardBacks().Unlocked(), [] { card_backs::CardBackPopup::Open(); });
    case MetaScreen:
      // Does nothing, yet is not empty: the popup closes and leaves the player at home, where an
      // empty way would show the "not available" tooltip.
      return [] {};
    case StoreScreen:
      return WayToTheShop();
    case TeamScreen:
      return WayThrough(HomePlace::Team);
    case SettingsScreen:
      return [] { hud::SettingsPopup::Open(); };
    case GreatClimbScreen:
      return WayThrough(HomePlace::Tower);
    case AlbumScreen:
      return OnlyIf(Services::CollectionsService().IsUnlocked(), [] { crown_cards::AlbumsPopup::Open(); });
    case StoreBonusWheelScreen:
      return OnlyIf(Services::Shop().IsFreeItemUnlocked(), WayToTheShop());
    case AnyEventScreen:
      // Digging goes first if both are shown. If neither is, WayThrough finds no DiceRoll and
      // returns an empty way.
      return WayThrough(HomeScreen::Current()->Shows(HomePlace::Digging) ? HomePlace::Digging : HomePlace::DiceRoll);
  }
  return {};
}

}  // namespace treat_trail
