/*
 * Filters input once a frame, finds the card under a tap and tells the rest of the board about it.
 * OnUpdate passes a press or release to RaycastMat, which guards Tap. Tap asks CardAt for the card
 * and ends in an event or in the stock pile's TakeTap. The lock sets name what is refused, so
 * empty sets refuse nothing. lockAllInput is checked in OnUpdate alone, so a direct call of
 * RaycastMat passes it by.
 */
#include "board/mat/mat_cursor_controller.h"

#include <array>
#include <limits>

#include "board/mat/mat_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/input/box_collider.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "framework/logging.h"
#include "player_data/settings/gameplay_settings.h"
#include "rules/cards/lollipop_card.h"
#include "rules/events/simulator_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/popups/popup_manager.h"

namespace board {
namespace {

using namespace engine;

// A long stock lies almost on one spot.
constexpr size_t maxCardRaycastAmount = 128;

// Locks are not counted: one unlock undoes any number of locks on the same value.
template <class Value>
void SetLocked(std::set<Value>& locked, Value value, bool isLocked) {
  if (isLocked) {
    locked.insert(value);
  } else {
    locked.erase(value);
  }
}

// Without exceptions the set holds all that ValuesOf lists, which is how LockAllCardLocations
// works.
template <class Value>
std::set<Value> AllExcept(const std::vector<Value>& exceptions) {
  const std::vector<Value> values = base::ValuesOf<Value>();
  std::set<Value> rest(values.begin(), values.end());
  for (const Value exception : exceptions) rest.erase(exception);
  return rest;
}

// Cards on their way to the stock may not lie there yet, or not in their order.
bool IsWhereTheStocksTopLies(const MatController& mat, Vec2 screenPoint) {
  const float height = mat.StockPile().GetTopPositionInStockpile().y;
  const engine::Ray ray = mat.MatCamera().Through(screenPoint);
  // Solves the ray for the height of the stock's top. From height 10 with a slope of -0.5, height
  // 1 is reached at (1 - 10) / -0.5 = 18. The ray must not run level.
  return mat.StockPile().IsOnTheTopPlace(ray.At((height - ray.origin.y) / ray.direction.y));
}

}  // namespace

COMPONENT(MatCursorController);

void MatCursorController::OnCreated() {
  // Read once, so a later change of the setting does not reach this cursor.
  cardInteractionOnTapDown = Settings::Gameplay().CardInteractionOnTapDown;
  Own(EventBus().Listen<rules::SimulatorStateChangedEvent>([this](const rules::SimulatorStateChangedEvent& event) {
    if (event.NewState == rules::SimulatorState::Won) lockAllInput = true;
  }));
  Own(EventBus().Listen<rules::SimulatorStartedEvent>([this] { hasGameStarted = true; }));
  Own(EventBus().Listen<scenes::SceneLoadingStartedEvent>([this] { lockAllInput = true; }));
}

// Locks and forwarding outlast this call; only the state of the frame and of the start is renewed.
void MatCursorController::Init() {
  isFirstFrame = true;
  hasGameStarted = false;
}

void MatCursorController::OnUpdate(float /*seconds*/) {
  // The exchange stands first so that the flag is used up even on a frame that is refused for
  // another reason.
  if (std::exchange(isFirstFrame, false) || lockAllInput || !UiEvents::IsOn()) return;
  // The second half of a double click that has closed a popup is no move.
  if (UiEvents::HasStrayed()) return;
  if (cardInteractionOnTapDown ? Input::WentDown() : Input::WentUp()) RaycastMat(true, Input::Position());
}

// An exception from a listener or a pile is logged and answered as no card, so it does not escape
// into the frame's update.
Ref<CardController> MatCursorController::RaycastMat(bool mouseDown, Vec2 mousePosition) {
  try {
    return Tap(mouseDown, mousePosition);
  } catch (const std::exception& error) {
    framework::Log::Error(std::string("[MatCursorController.RaycastMat] ") + error.what(), this);
    return {};
  }
}

Ref<CardController> MatCursorController::Tap(bool mouseDown, Vec2 position) {
  const bool isOverUi = UiEvents::IsOver(position);
  // Over the HUD, a press target or an active popup swallows the tap. Any other spot of the HUD
  // lets it through as a tap that hit no card.
  if (isOverUi && (UiEvents::PressTargetAt(position) || ui::PopupManager::Instance().HasActivePopups())) return {};

  const Ref<CardController> card = isOverUi ? nullptr : CardAt(position);
  // A card from elsewhere that lies over the stock wins. A stock card or an empty hit still has to
  // pass the test of the top's place.
  const bool isOnTheStock = !isOverUi && (!card || card->MatLocation() == CardMatLocation::StockPile) &&
                            IsWhereTheStocksTopLies(Mat(), position);
  const Ref<CardController> top = isOnTheStock ? Mat().StockPile().TopCardController() : nullptr;
  // If the top is absent, locked or to be forwarded, the tap takes the common path below, which
  // announces or refuses the card that was hit.
  if (top && !forwardRaycastTarget && !IsLocationLocked(CardMatLocation::StockPile) && !IsLocked(*top)) {
    Mat().StockPile().TakeTap(top);
    return top;
  }
  if (!card) {
    EventBus().Publish(MatClickedEvent{mouseDown});
    return {};
  }
  // The board may have yet to hear that a booster has come or gone, or that this card has left its place.
  const CardMatLocation location = card->MatLocation();
  if (MayBecomeAMove(*card)) Mat().Stalling().FastForwardStallingEvent();
  // Fast-forwarding can run listeners that move or destroy the card. If it was in the tableau and
  // now lies on the discard pile, the tap is dropped instead of being reported for the wrong
  // place.
  if (!card || !card->Card() || card->MatLocation() != location) return {};
  if (forwardRaycastTarget) {
    EventBus().Publish(RaycastTargetReceivedEvent{card});
    return {};
  }
  HandleRaycastTarget(mouseDown, card);
  return card;
}

// A tap that is refused ends no show.
bool MatCursorController::MayBecomeAMove(const CardController& tapped) const {
  if (!hasGameStarted || (IsLocked(tapped) && !forwardRaycastTarget)) return false;
  // Outside the tableau any unlocked card counts; within it the rules are asked, so a tap on a
  // card that cannot be played leaves the waiting events alone.
  if (tapped.MatLocation() != CardMatLocation::Tableau) return true;
  const rules::DuvedodozSimulator& game = Simulator();
  const bool isHammerWaiting = rules::Is<rules::LollipopCard>(game.DiscardPile().TopCard());
  return isHammerWaiting ? game.Tableau().IsOnTop(tapped.Card()) : game.TakesATap(tapped.Card());
}

Ref<CardController> MatCursorController::CardAt(Vec2 screenPoint) const {
  std::array<Hit, maxCardRaycastAmount> hits;
  const size_t count = Pick(Mat().MatCamera().Through(screenPoint), LayerMask::Of({"Card"}), hits);
  Ref<CardController> top;
  float nearest = std::numeric_limits<float>::max();
  for (const Hit& hit : std::span(hits).first(count)) {
    const Ref<CardController> card = hit.box->Owner().Above<CardController>();
    // The hits are not taken to be sorted: distances 5, 3, 4 leave the card at 3. Cards that do
    // not cover are skipped, so the tap reaches what lies beneath them.
    if (hit.distance > nearest || !card || !card->Card() || !card->Card()->IsCovering()) continue;
    top = card;
    nearest = hit.distance;
  }
  return top;
}

std::optional<Vec2> MatCursorController::PointOn(const CardController& card) const {
  const CardView& view = card.View();
  // Tries nine points, the middle first. On a side of length 2 the outer ones lie 0.8 from the
  // middle. CardAt judges each, so the answer agrees with what a real tap would hit.
  for (const float across : {0.0f, 0.4f, -0.4f}) {
    for (const float along : {0.0f, 0.4f, -0.4f}) {
      const Vec3 onCard = view.ColliderTransform().ToWorld(view.GetCardColliderSize() * Vec3(across, 0, along));
      const Vec2 point(Mat().MatCamera().WorldToScreen(onCard));
      if (CardAt(point).Get() == &card) return point;
    }
  }
  return std::nullopt;
}

// One matching lock is enough. A card that is no IRegularCard has no rank to match, so rank locks
// pass it by. The controller must have a card.
bool MatCursorController::IsLocked(const CardController& controller) const {
  const auto* regular = rules::As<rules::IRegularCard>(controller.Card());
  return IsLocationLocked(controller.MatLocation()) || IsCardTypeLocked(controller.Card()->Type()) ||
         (regular && IsCardRankLocked(regular->Rank()));
}

void MatCursorController::HandleRaycastTarget(bool mouseDown, const Ref<CardController>& controller) {
  framework::IEventBus& bus = EventBus();
  if (IsLocked(*controller)) return bus.Publish(CardClickInputBlockedEvent{controller, controller->MatLocation()});
  switch (controller->MatLocation()) {
    case CardMatLocation::Tableau:
      return bus.Publish(CardInTableauClickedEvent{mouseDown, controller});
    case CardMatLocation::StockPile:
      return Mat().StockPile().TakeTap(controller);
    case CardMatLocation::DiscardPile:
      return bus.Publish(CardInDiscardPileClickedEvent{mouseDown});
    case CardMatLocation::HoldSpot:
      return bus.Publish(CardInHoldClickedEvent{mouseDown});
    case CardMatLocation::WildcardSpot:
      return bus.Publish(CardInWildcardSpotClickedEvent{mouseDown, controller});
    case CardMatLocation::LollipopSpot:
      return bus.Publish(CardInLollipopSpotClickedEvent{mouseDown, controller});
    case CardMatLocation::Nowhere:
      return;
  }
}

void MatCursorController::LockCardLocationInput(CardMatLocation location, bool value) {
  SetLocked(lockedLocations, location, value);
}

// Replaces the set instead of adding to it: a tableau locked before is open again after a call
// that excepts the tableau.
void MatCursorController::LockAllCardLocationsExcept(const std::vector<CardMatLocation>& unlockedLocations) {
  lockedLocations = AllExcept(unlockedLocations);
}

void MatCursorController::LockCardTypeInput(rules::CardType type, bool value) {
  SetLocked(lockedCardTypes, type, value);
}

void MatCursorController::LockAllCardsExceptType(rules::CardType targetType) {
  lockedCardTypes = AllExcept<rules::CardType>({targetType});
}

void MatCursorController::LockAllCardsExceptRank(rules::CardRank targetRank) {
  lockedCardRanks = AllExcept<rules::CardRank>({targetRank});
}

}  // namespace board
