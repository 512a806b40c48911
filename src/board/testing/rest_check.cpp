/*
 * Walks the simulator's piles one after another, compares each card with the view that the mat
 * holds for it, and gathers a sentence for each mismatch instead of stopping at the first. The
 * pass over a pile builds an Expected and hands it to Check, which also notes the card's id in
 * `known`. The search for leftovers relies on those notes and so must come last: run earlier, it
 * would report views of cards that are still to be checked.
 */
#include "board/testing/rest_check.h"

#include <fmt/core.h>

#include <set>

#include "board/cards/card_utils.h"
#include "board/mat/mat_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/piles/tableau_controller.h"
#include "engine/drawing/renderer.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;

// Bounds the distance from the due position and also the deviation of the scale from 1. A card
// scaled to 1.05 on one axis passes, but 1.05 on all three gives a length of about 0.087 and is
// reported.
constexpr float placeTolerance = 0.06f;
constexpr float degreesTolerance = 1;

// The defaults describe an unturned, visible card that lies face up, so a caller names only what
// departs from that. For the held card, location and position are enough.
struct Expected {
  CardMatLocation location;
  Vec3 position;
  Quat rotation = noRotation;
  bool isFacingUp = true;
  bool isShown = true;
};

// Good for a single Run, since `known` and `problems` only grow and are not cleared in between.
class RestCheck {
 public:
  explicit RestCheck(const MatController& mat) : mat(mat), simulator(mat.Simulator()) {}

  std::vector<std::string> Run() {
    if (mat.Stalling().IsEventStallingActivated()) problems.emplace_back("Events are held back");
    CheckTableau();
    CheckStock();
    CheckDiscardPile();
    const CardPtr& held = simulator.HoldSlot().CurrentlyHeldCard();
    // An empty hold slot is in order and checks nothing.
    if (held) Check(held, {CardMatLocation::HoldSpot, mat.HoldCard().GetContainerPosition()});
    CheckLeftovers();
    return problems;
  }

 private:
  void CheckTableau() {
    for (const CardPtr& card : simulator.Tableau().GetRemainingCards()) {
      // The slot is followed without a test, so each remaining card must have one.
      const TableauSlot& slot = *simulator.Tableau().GetSlot(card);
      const Ref<CardController> view = Check(card, {CardMatLocation::Tableau, TableauController::GetPosition(slot),
                                                    mat.Tableau().GetRotation(slot), card->IsFacingUp()});
      // Without a view Check has already reported the card, and these two tests are skipped. The
      // shade is tested one way only: a covered card that is not shaded goes unreported.
      if (view && simulator.Tableau().IsOnTop(card) && view->View().Shading() != CardShade::TopLevelShade())
        Report(card, "is shaded though nothing covers it");
      if (view && view->MatLayer() != slot.Layer)
        Report(card, fmt::format("lies on layer {}, not {}", view->MatLayer(), slot.Layer));
    }
  }

  // A won game has cashed the stock in.
  void CheckStock() {
    const StockPileController& stock = mat.StockPile();
    const CardPtr top = simulator.DiscardPile().TopCard();
    // A wild card or lollipop card on top of the discard pile excuses a locked stock. With an
    // empty pile `top` is null, so a lock is reported. The reverse, an open stock under such a
    // card, is accepted.
    const bool isBoosterWaiting = top && (top->Type() == CardType::WildCard || top->Type() == CardType::LollipopCard);
    if (stock.IsLocked() && !isBoosterWaiting) problems.emplace_back("The stock is locked though no booster waits");
    for (const CardPtr& card : simulator.StockPile()) {
      if (simulator.State() == SimulatorState::Won) {
        // After a win the simulator may still list stock cards. Noting their ids keeps
        // CheckLeftovers from reporting views that remain, while no place or face is demanded of
        // them.
        known.insert(card->Id());
      } else {
        // The position depends on the card, the rotation is the same for the whole stock.
        // Flippable cards are due face down, all others face up.
        Check(card, {CardMatLocation::StockPile, stock.GetPositionInStockpile(card), stock.GetCardRotation(),
                     !Is<IFlippableCard>(card)});
      }
    }
  }

  void CheckDiscardPile() {
    for (const CardPtr& card : simulator.DiscardPile()) {
      // The whole pile shares one position and only its top card may be active. With five cards,
      // four must be hidden, yet all five must lie at the container's position.
      Check(card, {.location = CardMatLocation::DiscardPile,
                   .position = mat.DiscardPile().GetContainerPosition(),
                   .isShown = card == simulator.DiscardPile().TopCard()});
    }
  }

  // The rules keep the cards of the two booster spots to themselves, and a used flying location only hides.
  void CheckLeftovers() {
    for (const Ref<CardController>& view : mat.GetAllCardControllers()) {
      const CardMatLocation location = view->MatLocation();
      if (location == CardMatLocation::WildcardSpot || location == CardMatLocation::LollipopSpot) continue;
      // A view without a card passes both this test and the next, and is not reported.
      if (view->Card() && view->Card()->Type() == CardType::LocationCard) continue;
      if (view->Card() && !known.contains(view->Card()->Id()))
        Report(view->Card(), "is left over in " + base::TextOf(location));
    }
  }

  // Answers the view for further tests, or an empty reference once its absence is reported. Later
  // tests do not depend on each other, so one card can yield several problems.
  Ref<CardController> Check(const CardPtr& card, const Expected& expected) {
    known.insert(card->Id());
    const Ref<CardController> controller = mat.TryGetCardController(card);
    if (!controller) {
      Report(card, "has no view in " + base::TextOf(expected.location));
      return {};
    }
    if (controller->HasAnimationPending()) Report(card, "still moves");
    if (controller->Owner().IsActiveInTree() != expected.isShown)
      Report(card, expected.isShown ? "is hidden" : "is shown");
    if (!controller->View().IsClickable() && card->Type() != CardType::LocationCard) Report(card, "takes no taps");
    CheckPlace(card, *controller, expected);
    // One that lies under others gets its face when it is seen again.
    if (expected.isShown) CheckLook(card, controller->View(), expected);
    return controller;
  }

  void CheckPlace(const CardPtr& card, const CardController& controller, const Expected& expected) {
    if (controller.MatLocation() != expected.location) {
      Report(card, fmt::format("is in {}, not in {}", base::TextOf(controller.MatLocation()),
                               base::TextOf(expected.location)));
    }
    const Vec3 at = controller.Place().Position();
    const Vec3 due = expected.position;
    // Measures the straight distance, not each axis: 0.05 aside and 0.05 up make about 0.071 and
    // are reported, though either alone would pass.
    if (glm::length(at - due) > placeTolerance) {
      Report(card, fmt::format("is at {:.2f},{:.2f},{:.2f}, not at {:.2f},{:.2f},{:.2f}", at.x, at.y, at.z, due.x,
                               due.y, due.z));
    }
    // Position and scale come from the controller's own transform, but the turn is read from the
    // view's separate rotation transform.
    if (AngleBetween(controller.View().RotationTransform().Rotation(), expected.rotation) > degreesTolerance)
      Report(card, "is askew");
    if (glm::length(controller.Place().LocalScale() - Vec3(1)) > placeTolerance) Report(card, "has the wrong size");
  }

  void CheckLook(const CardPtr& card, const CardView& view, const Expected& expected) {
    // Turns the mesh's local up axis into world space. Unturned it stays (0, 1, 0) and counts as
    // the front; half a turn about x or z gives y = -1, the back.
    const bool showsFront = (view.Mesh().Place().Rotation() * Vec3(0, 1, 0)).y > 0;
    // A disabled mesh shows no side, so only the hash below is still compared.
    if (view.Mesh().IsEnabled() && showsFront != expected.isFacingUp)
      Report(card, showsFront ? "shows its face" : "shows its back");
    // The hash may be absent, and it counts only while the front is up: a card lying on its face
    // is not asked which picture it carries.
    const std::optional<int> shown = view.ShownHash();
    if (showsFront && shown && *shown != CardUtils::GetCardHash(*card))
      Report(card, "shows " + CardUtils::GetCardName(*shown));
  }

  void Report(const CardPtr& card, std::string_view problem) {
    problems.push_back(fmt::format("{} {}", card->ToString(), problem));
  }

  const MatController& mat;
  const DuvedodozSimulator& simulator;
  // Ids of the cards that the rules account for, whether or not a view was found.
  std::set<CardId> known;
  std::vector<std::string> problems;
};

}  // namespace

// Builds a new checker for each call, so no findings carry over from an earlier one.
std::vector<std::string> CheckAtRest(const MatController& mat) {
  return RestCheck(mat).Run();
}

}  // namespace board
