#include "special_cards/ufo/ufo_module_controller.h"

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "rules/events/undo.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/ufo/ufo_cards.h"
#include "special_cards/ufo/ufo_flight.h"

namespace special_cards {

using namespace engine;
using namespace rules;

DESCRIBE(UfoModuleController) {
  type.FIELD(activationVfxPath).FIELD(ufoEmitVfxPath);
}
COMPONENT(UfoModuleController);

void UfoModuleController::Init(DuvedodozSimulator& /*simulator*/) {
  if (flight) flight->Owner().DestroyNow();
  Listen<&UfoModuleController::OnUfoActivating>(this);
  Listen<Undo<UfoActivatingEvent>>([this] { UndoUfoActivating(); });
  Listen<Undo<CardDestroyedEvent>>([](const Undo<CardDestroyedEvent>& undo) {
    if (Is<UfoCrashCard>(undo.Event.Card)) audio::AudioEvents::UfoReappears.Trigger();
  });
}

void UfoModuleController::OnUfoActivating(const UfoActivatingEvent& event) {
  constexpr float iconFadeSeconds = 1.0f / 3;
  FastForwardUfoActivating();
  const Ref<board::CardController> card = Mat().GetCardController(event.UfoCard);
  flight = StartShowOn(*card, activationVfxPath)->Get<UfoFlight>();
  flight->TakeOff(event);
  if (const auto crashSite = card.As<UfoCrashSiteCardController>()) {
    crashSite->HideWreck();
    ShowEffectOn(*card, ufoEmitVfxPath);
  } else {
    FadeIconOut(*card, flight->PopTime(), iconFadeSeconds);
  }
}

void UfoModuleController::FastForwardUfoActivating() {
  if (const Ref<UfoFlight> latest = flight) latest->FastForward();
}

void UfoModuleController::UndoUfoActivating() {
  if (const Ref<UfoFlight> latest = std::exchange(flight, {})) latest->Undo();
}

}  // namespace special_cards
