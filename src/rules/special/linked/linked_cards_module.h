#pragma once

#include <map>

#include "base/ordered_map.h"
#include "rules/simulator/simulator_part.h"
#include "rules/special/linked/linked_blocker_card.h"

namespace rules {

// Knows the pairs, clears a played card's partner, and announces a link that comes free.
class LinkedCardsModule final : public SimulatorModule {
 public:
  explicit LinkedCardsModule(DuvedodozSimulator& simulator);

  void Start() override;
  // One of its cards is covered, or the link has left the game.
  bool IsBlocked(int linkId) const;
  std::shared_ptr<LinkedBlockerCard> GetLinkedCard(const LinkedBlockerCard& card, bool alsoLookInClearedCards) const;
  bool IsOnTop(CardRef card) const { return tableau.IsOnTop(card); }

 private:
  using Link = std::vector<std::shared_ptr<LinkedBlockerCard>>;
  enum class FreedBy { AnyCard, BothCards };

  void TriggerFreedLinks(FreedBy freedBy);
  void ClearRestOfLink(const CardPtr& card);
  void ClearPartner(const RegularCardPtr& partner);
  void RetireLinkOf(CardRef card);
  void RestoreLinkOf(CardRef card);
  void RecordBlockedAndGiveAddons();

  base::OrderedMap<int, Link> links;
  std::map<int, Link> clearedLinks;
  std::map<int, bool> wasBlocked;
};

}  // namespace rules
