/*
 * Links the squatter of the rules to its view in the hold slot. State events go to a SquatterSpot,
 * which is made on first use and then kept. When a replacement card turns out to be the squatter,
 * the module takes an event hold, waits and then tells the simulator to clear the card. The wait
 * can end by time, by fast-forward or by undo, and all three pass through EndDelay, so the hold is
 * released each time.
 */
#include "board/mat/hold_slot_view.h"
#include "board/mat/mat_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "contracts/session/control_events.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_module.h"
#include "special_cards/common/event_hold.h"
#include "special_cards/common/skippable_clear.h"
#include "special_cards/hold_slot_squatter/squatter_spot.h"
#include "ui/tooltips/tooltip.h"

namespace special_cards {

using namespace engine;
using namespace rules;

// Puts the squatter into the hold slot and follows its states. One that comes out of a mystery card is seen for a
// moment before it moves in.
class HoldSlotSquatterModuleController final : public board::ModuleController, public ISkippableClear {
 public:
  static void Describe(base::Describing<HoldSlotSquatterModuleController>& type);

  void OnInitialized() override {
    StopAll();
    skipDelayedClear = false;
    // A spot left from an earlier initialization is kept and only set back to its start.
    if (spot) spot->Enter(HoldSlotSquatterState::Inactive);
    // The deal has asked for the view before the mat listened.
    if (Simulator().HasModule<HoldSlotSquatterModule>()) Spot();
    Listen<HoldSlotSquatterLoadViewEvent>([this] { Spot(); });
    Listen<HoldSlotSquatterStateEvent>([this](const HoldSlotSquatterStateEvent& event) { Enter(event.SquatterState); });
    Listen<HoldSlotSquatterDestroyEvent>([this] { Spot().KnockOut(); });
    Listen<Undo<HoldSlotSquatterDestroyEvent>>([this] { Spot().UndoKnockOut(); });
    Listen<session::UIHoldSlotSquatterOnClickEvent>([this] { Explain(); });
    Listen<&HoldSlotSquatterModuleController::OnCardReplaced>(this);
  }

  void SetSkipDelayedClear() override { skipDelayedClear = true; }

 private:
  static constexpr float secondsBeforeClear = 0.4f;

  // Makes the spot on the first call and hands it to the hold slot view, if there is one. The load
  // event calls it for that effect alone.
  SquatterSpot& Spot() {
    if (spot) return *spot;
    SceneObject& holdPlace = Mat().HoldCard().ContentRoot().Owner();
    spot = engine_support::Resource<Template>(holdSlotSquatterSpotPath)->Instantiate<SquatterSpot>(&holdPlace);
    const auto holdSlot = SceneObject::FindFirst<board::IHoldSlotView>(Which::All);
    if (holdSlot) holdSlot->ChangeHoldSpot(spot->Owner());
    return *spot;
  }

  void Enter(HoldSlotSquatterState state) {
    // Only the latest state may wait for the spot. An older one that is still waiting would
    // otherwise enter after it.
    stateChange.Stop();
    stateChange = Start(EnterWhenShown(state));
  }

  base::Routine EnterWhenShown(HoldSlotSquatterState state) {
    while (!Spot().IsEffective()) co_yield base::nextFrame;
    // Spot() in the loop condition has made the spot by now, so the pointer can be used directly.
    spot->Enter(state);
  }

  void Explain() {
    // Asks the field and not Spot(), so a click does not make a view.
    if (!spot || !spot->IsSquatterActive()) return;
    ui::TooltipShowEvent::CreateBuilder(spot->Place().Position() + tooltipOffset)
        .AsInfo()
        .InWorldSpace()
        .WithClickSource("HoldCardButton")
        .WithTitle("Tutorials.Tooltips.HSSinHS.Title")
        .WithDescription("Tutorials.Tooltips.HSSinHS.Description")
        .WithOrientation(ui::ToolTipOrientation::Vertical)
        .Show();
    spot->Laugh();
  }

  void OnCardReplaced(const CardReplacedEvent& event) {
    if (event.ReplacementCard->Type() != CardType::HoldSlotSquatterCard) return;
    holdSlotSquatterCard = event.ReplacementCard;
    // The exchange uses the request up: one replacement is cleared at once, and the next waits its
    // 0.4 seconds again.
    if (std::exchange(skipDelayedClear, false)) return Clear();
    // A fast-forward does the clearing early, while an undo only ends the wait and leaves the
    // rules alone.
    hold.Take(Mat().Stalling(), {.fastForward = [this] { Clear(); }, .undo = [this] { EndDelay(); }});
    delayedClear.Stop();
    delayedClear = Start(DelayedClear());
  }

  base::Routine DelayedClear() {
    co_yield Wait::Seconds(secondsBeforeClear);
    Clear();
  }

  // The rules may be ahead: the reveal is undone already, or a later move has brought the squatter in.
  void Clear() {
    // Only a squatter that is still on the tableau is cleared. The delay ends either way, or the
    // events would stay held after a reveal that was undone.
    if (Simulator().Tableau().Contains(holdSlotSquatterCard)) Simulator().ClearHoldSlotSquatter(holdSlotSquatterCard);
    EndDelay();
  }

  void EndDelay() {
    delayedClear.Stop();
    hold.Release();
  }

  std::string holdSlotSquatterSpotPath;
  Vec3 tooltipOffset{};

  Ref<SquatterSpot> spot;
  RoutineHandle stateChange;
  bool skipDelayedClear = false;
  CardPtr holdSlotSquatterCard;
  RoutineHandle delayedClear;
  EventHold hold{*this};
};

DESCRIBE(HoldSlotSquatterModuleController) {
  type.FIELD(holdSlotSquatterSpotPath).FIELD(tooltipOffset);
}
COMPONENT(HoldSlotSquatterModuleController);

}  // namespace special_cards
