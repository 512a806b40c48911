#pragma once

#include <optional>

#include "framework/events/event_bus.h"
#include "rules/cards/card.h"

namespace rules {

class CardGenerator;
class DifficultyManagementModule;

// A stock card that settles its rank and suit when it is first drawn. Without a value it reads as the ace of hearts.
class RiggedRegularCard final : public IRegularCard {
 public:
  static constexpr CardTypes types{CardType::RegularCard};

  RiggedRegularCard(CardId id, std::optional<RankAndSuit> value, bool isDifficultyManaged)
      : IRegularCard(id, CardType::RegularCard, value.value_or(RankAndSuit{})),
        hasValue(value.has_value()),
        isDifficultyManaged(isDifficultyManaged) {}

  // A card that is not managed is always rigged.
  bool IsDifficultyManaged() const { return isDifficultyManaged; }
  // For every draw of the card; only the first can change it.
  void DoRigging(CardGenerator& cardGenerator, framework::IEventBus& eventBus);

  void Init(DuvedodozSimulator& simulator) override;
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override;
  std::string ToString() const override;

 private:
  bool hasValue;
  bool isDifficultyManaged;
  bool wasRevealed = false;
  DifficultyManagementModule* module = nullptr;
};

}  // namespace rules
