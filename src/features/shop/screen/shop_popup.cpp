#include "features/shop/screen/shop_popup.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_events.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/free_gift_card.h"
#include "features/shop/shop_tracking.h"
#include "kit/home/home_screen.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"

namespace shop {
namespace {

using engine::Ref;
using engine::Tweens;
using engine::UiTransform;
using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr float fadeOutSeconds = 0.4f;
constexpr float fadeInSeconds = 0.6f;
constexpr float scrollSeconds = 0.5f;
// Between the screen's edge and a group that its tab has fetched.
constexpr float scrollMargin = 130;

size_t IndexOf(ShopGroup group) {
  return static_cast<size_t>(group);
}

// From the left end of the shelf, unscaled.
float LeftEdgeOf(const ui::ListView& row, const UiTransform& shelf) {
  const UiTransform& place = UiTransform::Of(row);
  return place.LocalPosition().x + place.Box().Min().x - shelf.Box().Min().x;
}

}  // namespace

DESCRIBE(ShopPopup) {
  type.From<OstrelPopupController>().FIELD(canvasGroup).FIELD(stateRoot).FIELD(scrollRect).FIELD(rows);
  type.FIELD(navigationButtons).FIELD(fewCoinPacks).FIELD(seeMoreButton).FIELD(coinsAmount);
}
COMPONENT(ShopPopup);

void ShopPopup::OnCheck(engine::Problems& problems) const {
  const size_t groups = base::ValuesOf<ShopGroup>().size();
  if (rows.size() != groups) problems.push_back("Scrollable list doesn't contain an equivalent ShopGroup");
  if (navigationButtons.size() != groups)
    problems.push_back("Shop Navigation Buttons size isn't equal to ShopGroup enum");
}

Ref<ShopPopup> ShopPopup::CheckShopAvailabilityAndOpenPopup(const TooltipAnchor& anchor, bool showFreeGift) {
  // Above "Out of coins", the header stays in reach.
  const auto open = ui::PopupManager::Instance().Find<ShopPopup>();
  if (open && !open->IsClosingInProgress()) return open;
  if (ShopPopupHelper::CheckShopAvailability(anchor) == economy::ShopUpdateProductsResult::Success) {
    return Open(showFreeGift);
  }
  framework::Log::Warning("[ShopPopup] TryUpdateProducts: ErrorShopUpdate");
  Services::EventBus().Publish(economy::ShopErrorEvent{economy::StoreStatusCode::StoreFailedToUpdateProducts});
  return {};
}

Ref<ShopPopup> ShopPopup::Open(bool showFreeGift) {
  const auto popup = ui::PopupManager::Instance().Open<ShopPopup>();
  popup->showFreeGift = showFreeGift;
  popup->Init();
  return popup;
}

void ShopPopup::Init() {
  ShowCoins();
  ShowView(ViewType::NormalView);
  OnClick(seeMoreButton, [this] { OnSeeMoreButtonClicked(); });
  for (const ShopGroup group : base::ValuesOf<ShopGroup>()) {
    OnClick(navigationButtons[IndexOf(group)], [this, group] { ScrollTo(group); });
  }
  Own(scrollRect->Scrolled.Subscribe([this](engine::Vec2 position) { FollowTheShelf(position.x); }));
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<AddPurchasedProductsStartEvent>([this] { StepAside(); }));
  Own(bus.Listen<AddPurchasedProductsEndEvent>([this] { ComeBack(); }));
  // The special offer's days may begin or end while the shop stands open.
  Own(bus.Listen<economy::ShopLoadedEvent>([this] {
    const bool isShown = RowOf(ShopGroup::SpecialOffer).Owner().IsActive();
    if (isShown == CardsToShow(ShopGroup::SpecialOffer).empty()) ShowView(view);
  }));
  Own(bus.Listen<economy::CloseShopPopupEvent>([this] { Close(); }));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::ShopPopup, ShopDetails().ToString());
}

Ref<engine::Button> ShopPopup::FreeGiftButton() const {
  const auto cards = RowOf(ShopGroup::FreeGift).ItemViews<FreeGiftCard>();
  return cards.empty() ? nullptr : cards.front()->ClaimButton();
}

void ShopPopup::SetScrollEnabled(bool isEnabled) {
  scrollRect->SetAxes(isEnabled, false);
}

void ShopPopup::ShowCoins() {
  coinsAmount->SetText(
      ui::LocalizationUtilities::CurrencyAmountToNumericString(Services::Inventory().GetCoinsRealBalance()));
}

void ShopPopup::ShowView(ViewType newView) {
  RowOf(ShopGroup::CoinPacks).Owner().SetActive(false);
  view = newView;
  stateRoot->SetState(base::TextOf(view));
  shownGroups.clear();
  for (const ShopGroup group : base::ValuesOf<ShopGroup>()) {
    const std::vector<ShopCard> cards = CardsToShow(group);
    RowOf(group).Owner().SetActive(!cards.empty());
    RowOf(group).SetDataSource(cards);
    navigationButtons[IndexOf(group)]->Owner().SetActive(!cards.empty());
    if (!cards.empty()) shownGroups.push_back(group);
  }
  engine::LayoutGroup::RebuildBelow(scrollRect->Owner());
  scrolling.Kill();
  scrollRect->SetHorizontalPosition(0);
  if (!shownGroups.empty()) SelectTab(shownGroups.front());
}

std::vector<ShopCard> ShopPopup::CardsToShow(ShopGroup group) const {
  if (group == ShopGroup::FreeGift && !showFreeGift) return {};
  if (group == ShopGroup::Featured && !CardsOf(ShopGroup::SpecialOffer, view).empty()) return {};
  return CardsOf(group, view);
}

ui::ListView& ShopPopup::RowOf(ShopGroup group) const {
  return group == ShopGroup::CoinPacks && view == ViewType::NormalView ? *fewCoinPacks : *rows[IndexOf(group)];
}

void ShopPopup::OnSeeMoreButtonClicked() {
  TrackTap(GuiElement::ShowButton);
  ShowView(view == ViewType::NormalView ? ViewType::ExpandedView : ViewType::NormalView);
}

void ShopPopup::ScrollTo(ShopGroup group) {
  SelectTab(group);
  const UiTransform& shelf = scrollRect->Content();
  const float scale = shelf.LocalScale().x;
  const float way = shelf.Size().x * scale - scrollRect->Viewport().Size().x;
  if (way <= 0) return;
  const float goal = engine::Clamp01((LeftEdgeOf(RowOf(group), shelf) * scale - scrollMargin) / way);
  scrolling.Kill();
  scrolling = Tweens::Value(scrollRect->Position().x, goal, scrollSeconds, [this](float position) {
                scrollRect->SetHorizontalPosition(position);
              }).Bind(&scrollRect->Content());
}

void ShopPopup::SelectTab(ShopGroup group) {
  for (const ShopGroup each : base::ValuesOf<ShopGroup>()) {
    navigationButtons[IndexOf(each)]->Owner().Get<ui::StateRoot>()->SetState(each == group ? "Selected" : "Plain");
  }
}

// The point that counts moves along with the shelf, so that the first and the last group get their turn too.
void ShopPopup::FollowTheShelf(float position) {
  if (!scrollRect->IsDragged() && scrollRect->Velocity().x == 0) return;
  const UiTransform& shelf = scrollRect->Content();
  for (const ShopGroup group : shownGroups) {
    if (group == shownGroups.front() || LeftEdgeOf(RowOf(group), shelf) <= position * shelf.Size().x) SelectTab(group);
  }
}

void ShopPopup::StepAside() {
  framework::Log::Info("ShopPopup: OnAddPurchasedProductsStart");
  isSteppedAside = true;
  CoverTheHomeScreen(false);
  fade.Kill();
  fade = Tweens::Fade(*canvasGroup, 0, fadeOutSeconds);
}

void ShopPopup::ComeBack() {
  framework::Log::Info("ShopPopup: OnAddPurchasedProductsEnd");
  isSteppedAside = false;
  ShowCoins();
  fade.Kill();
  fade = Tweens::Fade(*canvasGroup, 1, fadeInSeconds).Then([this] { CoverTheHomeScreen(true); });
}

void ShopPopup::SignalShowCompletion() {
  OstrelPopupController::SignalShowCompletion();
  CoverTheHomeScreen(!isSteppedAside);
}

// However it is closed, the home screen is drawn again.
void ShopPopup::SignalHideInitiation() {
  OstrelPopupController::SignalHideInitiation();
  fade.Kill();
  CoverTheHomeScreen(false);
}

void ShopPopup::CoverTheHomeScreen(bool covers) {
  if (const auto home = kit::HomeScreen::Current()) home->CanvasesEnabled(!covers || HideInitiation().IsDone());
}

void ShopPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  TrackTap(GuiElement::CloseButton);
}

void ShopPopup::TrackTap(GuiElement element) const {
  const std::string details = ShopDetails().Add("expand", TrueOrFalse(view == ViewType::ExpandedView)).ToString();
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::ShopPopup, element, details);
}

}  // namespace shop
