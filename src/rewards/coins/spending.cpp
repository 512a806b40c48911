/*
 * Makes sure that a price can be paid before the caller takes it. PrepareToSpend looks for the
 * first part that the inventory cannot afford, tries to get it, and then looks again; the second
 * look decides. If something is still missing, Refuse fails, after showing the reason if the
 * caller wants that. For coins, the origin and RewardReady choose between the popup and a tooltip
 * that points at the shop.
 */
#include "rewards/coins/spending.h"

#include "contracts/economy/shop_service.h"
#include "contracts/hud/destinations.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/transform.h"
#include "hud/buttons/booster_buttons.h"
#include "hud/buttons/undo_button.h"
#include "rewards/coins/one_time_coins_gift_popup.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "telemetry/gui_tracking.h"

namespace rewards {
namespace {

using engine::Ref;
using framework::Async;
using framework::IAsync;
using rules::Currency;
using rules::CurrencyType;
using telemetry::GuiPlace;
using ui::TooltipOrigin;

// The order of the price decides which shortage the player hears about. The answer is the whole
// part, not the difference, and an empty price lacks nothing.
std::optional<Currency> FirstMissing(rules::IInventory& inventory, const Price& price) {
  for (const Currency& part : price) {
    if (!inventory.CanAfford(part)) return part;
  }
  return std::nullopt;
}

// It may succeed and still leave the player short.
IAsync<> TryToGet(rules::IInventory& inventory, const Price& price) {
  const std::optional<Currency> missing = FirstMissing(inventory, price);
  if (!missing) return Async<>::Finished();
  // Only coins can be got on the spot. The failure of the other three is swallowed by
  // PrepareToSpend, which then looks again, but the exception for an unlisted type is thrown
  // before there is an answer and reaches its caller.
  switch (missing->Type()) {
    case CurrencyType::Coins:
      return OneTimeCoinsGiftPopup::ClaimAsync();
    case CurrencyType::Stars:
    case CurrencyType::Energy:
    case CurrencyType::FreeEntry:
      return Async<>::Failed();
    default:
      throw base::ArgumentOutOfRangeError("currency");
  }
}

// Has no successful end: closing the popup turns into a failure too. For stars and free entries
// `showsWhy` must be false, because ShowMissingCurrencyPopup throws for them.
IAsync<> Refuse(Currency missing, bool showsWhy, TooltipOrigin origin) {
  if (!showsWhy) return Async<>::Failed();
  return ShowMissingCurrencyPopup(missing.Type(), origin, missing.Amount()).Then([] { return Async<>::Failed(); });
}

template <class View>
Ref<engine::Transform> PlaceOfFirst() {
  const Ref<View> view = engine::SceneObject::FindFirst<View>();
  return view ? &view->Place() : nullptr;
}

// Null for an origin without a button and for a button that is not in the scene; ShowShopTooltip
// then falls back to a default position.
Ref<engine::Transform> ButtonOf(TooltipOrigin origin) {
  switch (origin) {
    case TooltipOrigin::Undo:
      return PlaceOfFirst<hud::CoreUIUndoButtonView>();
    case TooltipOrigin::Wildcard:
      return PlaceOfFirst<hud::CoreUIWildcardButtonView>();
    case TooltipOrigin::MoreCards:
      return PlaceOfFirst<hud::CoreUIMoreCardsButtonView>();
    case TooltipOrigin::Lollipop:
      return PlaceOfFirst<hud::CoreUILollipopButtonView>();
    default:
      return {};
  }
}

std::string TooltipDetails(std::string_view tipClicked) {
  return base::JsonObjectBuilder()
      .Add("gameroundid", "")
      .Add("level", std::to_string(economy::CurrentLevelOrdinal()))
      .Add("tipclicked", tipClicked)
      .Add("tooltip", "outofcoins")
      .ToString();
}

// The target comes by value, since the routine can outlive the lambda that started it.
base::Routine OnOpenShopClicked(Ref<engine::Transform> target) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::ToolTipPopUp, telemetry::GuiElement::ShopButton,
                                 TooltipDetails(""));
  co_yield Services::GetService<hud::IShopEntrance>().OpenShopIfAvailable(target, false);
}

void ShowShopTooltip(TooltipOrigin origin) {
  const Ref<engine::Transform> target = ButtonOf(origin);
  ui::TooltipBuilder tooltip(target ? target->Position() : engine::Vec3());
  tooltip.WithClickSource("ShowMissingCoinsPopup").WithOrientation(ui::ToolTipOrientation::Vertical);
  tooltip.WithTitle("Tutorials.Tooltips.Shop.Title");
  // OnOpenShopClicked relies on this service being there, so the button is added only where it was
  // found.
  if (Services::TryGetService<hud::IShopEntrance>()) {
    tooltip.WithButton().WithDescription("Tutorials.Tooltips.Shop.Description");
    tooltip.WithButtonAction("Tutorials.Tooltips.Shop.Button", [target] { return OnOpenShopClicked(target); });
  } else {
    tooltip.WithDescription("Gameplay.OutOfCoins.ComeBack");
  }
  tooltip.Show();
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::ToolTipPopUp, TooltipDetails(base::TextOf(origin)));
}

}  // namespace

IAsync<> PrepareToSpend(rules::IInventory& inventory, const Price& price, bool showMissingCurrencyPopup,
                        TooltipOrigin tooltipOrigin) {
  // The copy of the price is needed, as the overload below passes a temporary; the inventory is
  // held by reference and must outlive the gift popup. With 300 coins and a price of 500, the gift
  // is offered: a balance of 600 afterwards succeeds, one of 400 is refused with the full 500 as
  // the amount.
  return TryToGet(inventory, price).IgnoreFailure().Then([=, &inventory]() -> IAsync<> {
    const std::optional<Currency> missing = FirstMissing(inventory, price);
    return missing ? Refuse(*missing, showMissingCurrencyPopup, tooltipOrigin) : Async<>::Finished();
  });
}

IAsync<> PrepareToSpend(rules::IInventory& inventory, Currency cost, bool showMissingCurrencyPopup,
                        TooltipOrigin tooltipOrigin) {
  return PrepareToSpend(inventory, Price{cost}, showMissingCurrencyPopup, tooltipOrigin);
}

IAsync<> ShowMissingCurrencyPopup(CurrencyType type, TooltipOrigin origin, int64_t price) {
  switch (type) {
    case CurrencyType::Coins:
      return ShowMissingCoinsPopup(origin, price);
    case CurrencyType::Energy:
      return ShowMissingEnergyPopup();
    case CurrencyType::Stars:
    case CurrencyType::FreeEntry:
      throw base::NotImplementedError("No popup says that " + base::TextOf(type) + " are missing.");
    default:
      throw base::ArgumentOutOfRangeError("type");
  }
}

IAsync<> ShowMissingCoinsPopup(TooltipOrigin origin, int64_t price) {
  // Without a tooltip RewardReady is not asked, which also spares the refresh of the refill.
  if (origin == TooltipOrigin::NoTooltip || RewardReady()) {
    return ui::WaitToBeClosedAsync(OutOfCoinsPopupController::Open(true, price));
  }
  ShowShopTooltip(origin);
  return Async<>::Failed();
}

IAsync<> ShowMissingEnergyPopup() {
  return ui::WaitToBeClosedAsync(OutOfEnergyPopupController::Open());
}

// While the refill feature is on, the periodic reward does not count. The refill is refreshed
// before its coins are read, so asking has a side effect. If a level costs 200 to start, 199 coins
// are not ready and 200 are.
bool RewardReady() {
  ICoinRefillService& refill = Services::CoinRefillService();
  if (!refill.FeatureEnabled()) return Services::PeriodicReward().IsReady();
  refill.RefreshCoins();
  return refill.Coins() >= Settings::Economy().GetGameStartCost().Amount();
}

bool IsShopOpen() {
  return Services::TryGetService<hud::IShopEntrance>() && Services::Shop().ShopUnlocked();
}

}  // namespace rewards
