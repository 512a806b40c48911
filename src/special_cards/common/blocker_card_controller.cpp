/*
 * Carries the triggers of blockers, and their undos, from the events of the rules to the views. A
 * module on the mat listens, finds the blocker's controller and calls it; the controller then
 * queues a flow, which is empty here and is filled in by subclasses. The controller also decides
 * how a card answers a tap when it can't be played.
 */
#include "special_cards/common/blocker_card_controller.h"

#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "framework/logging.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {
namespace {

using namespace rules;
using engine::Ref;

// Passes the triggers of all blockers on to their cards. Every game has it.
class BlockerModuleController final : public board::ModuleController {
 public:
  void OnInitialized() override {
    Listen<BlockerTriggeredEvent>([this](const BlockerTriggeredEvent& event) {
      if (const auto blocker = ControllerOf(event.Blocker)) blocker->TriggerBlockerOnce(event.TriggerCard);
    });
    Listen<Undo<BlockerTriggeredEvent>>([this](const Undo<BlockerTriggeredEvent>& undo) {
      if (const auto blocker = ControllerOf(undo.Event.Blocker)) blocker->UndoTriggerBlockerOnce();
    });
  }

 private:
  // Answers an empty reference when the card has no controller, and the listeners then skip the
  // event. A controller of another type throws instead, since the card could not show its blocker
  // at all.
  Ref<BlockerCardController> ControllerOf(const CardPtr& card) const {
    if (const auto controller = Mat().TryGetCardController(card)) {
      if (const auto blocker = controller.As<BlockerCardController>()) return blocker;
      throw base::InvalidCastError("The wrong template shows " + TextOf(card));
    }
    // A card that the rules still have on the tableau ought to have a view, so a missing one is an
    // error. Once it has left the tableau, its view may be gone before the event arrives, and a
    // warning is enough.
    if (Simulator().Tableau().Contains(card)) {
      framework::Log::Error("Could not find controller for card: " + TextOf(card));
    } else {
      framework::Log::Warning("Could not find controller for destroyed card: " + TextOf(card) + ". ");
    }
    return {};
  }
};

const board::MatModuleHook blockerModule(0,
                                         [](board::MatController& mat) { mat.AddModule<BlockerModuleController>(); });

}  // namespace

DESCRIBE(BlockerCardController) {
  type.From<SpecialCardController>();
}

void BlockerCardController::TriggerBlockerOnce(const CardPtr& /*triggerCard*/) {
  EnqueueAnimation(TriggerBlockerFlow());
}

void BlockerCardController::UndoTriggerBlockerOnce() {
  EnqueueAnimation(UndoTriggerBlockerFlow());
}

bool BlockerCardController::IsBlockerActive() const {
  // Checked first, so that HasActiveBlocker is asked about blocker cards only.
  if (!Is<IBlockerCard>(Card())) throw base::InvalidCastError("Not a blocker card: " + TextOf(Card()));
  return HasActiveBlocker(Card());
}

void BlockerCardController::TriggerCannotPlayACard() {
  // With no active blocker the card answers as a plain one does. With an active one that is not of
  // a special type, nothing happens at all.
  if (!IsBlockerActive()) return CardController::TriggerCannotPlayACard();
  if (IsSpecialCard(Card()->Type())) ShowToolTip();
}

}  // namespace special_cards
