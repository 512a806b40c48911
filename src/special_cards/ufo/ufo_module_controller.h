#pragma once

#include <string>

#include "board/mat/mat_part.h"
#include "rules/events/special_card_events.h"

namespace special_cards {

class UfoFlight;

// Sends a saucer off for every activation, from a booster card or from the crash site.
// Fields: activationVfxPath, ufoEmitVfxPath.
class UfoModuleController final : public board::MatPart {
 public:
  static void Describe(base::Describing<UfoModuleController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  // For the latest saucer, if it is still there.
  void FastForwardUfoActivating();
  void UndoUfoActivating();

 private:
  void OnUfoActivating(const rules::UfoActivatingEvent& event);

  std::string activationVfxPath;
  std::string ufoEmitVfxPath;
  engine::Ref<UfoFlight> flight;
};

}  // namespace special_cards
