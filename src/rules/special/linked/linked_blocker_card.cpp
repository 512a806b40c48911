/*
 * Lets linked cards answer questions about their pair by asking the shared module, which they know
 * only after Init. The pairing itself lives in that module; a card keeps just its link id.
 */
#include "rules/special/linked/linked_blocker_card.h"

#include <fmt/core.h>

#include "rules/special/linked/linked_cards_module.h"

namespace rules {

bool LinkedBlockerCard::IsFirstCardInLink() const {
  return dynamic_cast<const LinkedCardAddon*>(Addon().get()) != nullptr;
}

std::shared_ptr<LinkedBlockerCard> LinkedBlockerCard::GetConnectedCard(bool alsoLookInClearedCards) const {
  const auto links = module.lock();
  return links ? links->GetLinkedCard(*this, alsoLookInClearedCards) : nullptr;
}

bool LinkedBlockerCard::IsConnectedCardOnTop() const {
  const auto links = module.lock();
  return links && links->IsOnTop(GetConnectedCard(false));
}

bool LinkedBlockerCard::IsBlockerActive() const {
  const auto links = module.lock();
  // Without a module, as before Init, the card counts as blocked.
  return !links || links->IsBlocked(linkId);
}

void LinkedBlockerCard::Init(DuvedodozSimulator& simulator) {
  module = simulator.GetOrAddModule<LinkedCardsModule>();
}

std::string StrictColorLinkedBlockerCard::ToString() const {
  return fmt::format("StrictColorLinkedCard({}; {} of {})", Id().ToString(), base::TextOf(Rank()),
                     base::TextOf(Color()));
}

// Both cards are held weakly, because the first card owns this addon and a strong pointer back
// would keep the two alive for ever.
LinkedCardAddon::LinkedCardAddon(const std::shared_ptr<LinkedBlockerCard>& currentCard,
                                 const std::shared_ptr<LinkedBlockerCard>& connectedCard)
    : currentCard(currentCard), connectedCard(connectedCard) {
  if (!Is<StrictColorLinkedBlockerCard>(currentCard)) return;
  // Only the current card's colour chooses the chain, and a plain linked pair has already left
  // with the default type.
  type = currentCard->Color() == SuitColor::Black ? AddonType::StrictColorBlackLinkedCard
                                                  : AddonType::StrictColorRedLinkedCard;
}

}  // namespace rules
