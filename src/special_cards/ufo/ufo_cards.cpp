#include "special_cards/ufo/ufo_cards.h"

#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {

using namespace engine;

DESCRIBE(UfoCrashSiteCardController) {
  type.From<board::CardController>().FIELD(wreck).FIELD(smoke).FIELD(lampSprites);
}
COMPONENT(UfoCrashSiteCardController);

// Only the card of the deal waits for the crash.
void UfoCrashSiteCardController::OnActivate() {
  if (!Simulator().HasStarted()) return;
  ShowWreck(static_cast<int>(Simulator().Tableau().GetCardsOfType<rules::UfoRepairCard>().size()));
}

void UfoCrashSiteCardController::ShowWreck(int repairCardsLeft) {
  const int lamps = std::max(static_cast<int>(lampSprites.size()) - 1 - repairCardsLeft, 0);
  wreck->Owner().SetActive(true);
  wreck->SetSprite(lampSprites.at(lamps));
  smoke->SetActive(lamps == 0);
  // It grows restless as it recovers.
  Animator& animator = *wreck->Get<Animator>();
  animator.SetSpeed(1 + static_cast<float>(lamps) / 2);
  animator.Play("Jolt");
}

void UfoCrashSiteCardController::HideWreck() {
  wreck->Owner().SetActive(false);
}

void UfoCrashSiteCardController::TriggerCannotPlayACard() {
  ShowToolTip();
  audio::AudioEvents::UfoTapped.Trigger();
}

class UfoRepairCardController final : public board::CardControllerOf<rules::UfoRepairCard> {
 public:
  static void Describe(base::Describing<UfoRepairCardController>& type);

  // Before the crash it keeps its secret.
  void TriggerCannotPlayACard() override {}
};

DESCRIBE(UfoRepairCardController) {
  type.From<board::CardController>();
}
COMPONENT(UfoRepairCardController);

}  // namespace special_cards
