/*
 * Keeps a list of faces and the position of the one now shown. A trigger steps forward and an undo
 * steps back, without dropping any face. At least one face always lies beyond the current one, so
 * that the preview can be read.
 */
#include "rules/special/shifter/shifter_card.h"

#include "rules/level/additional_data.h"
#include "rules/special/shifter/shifter_module.h"

namespace rules {

ShifterCard::ShifterCard(CardId id, RankAndSuit face, Deck& deck, int additionalData, SimulatorLog logger)
    : RegularCardWithBlocker(id, CardType::ShifterCard, face), deck(deck), logger(logger), faces{face} {
  for (const int part : {0, 1, 2}) {
    const int rank = AdditionalDataUtils::Decode(additionalData, part);
    // A rank of 0 adds no face. The suit depends on the last face in the list, so colours
    // alternate: after a red start come black, red and black.
    if (rank > 0) faces.push_back(deck.Fresh(static_cast<CardRankDefinition>(rank), SuitOfNextFace()));
  }
  EnsurePreview();
}

void ShifterCard::Trigger() {
  SetFace(faces[++current]);
  EnsurePreview();
}

void ShifterCard::UndoTrigger() {
  if (current == 0)
    return logger.Error(
        fmt::format("ShifterCard({}) SetPrevRankAndSuit has no previous Rank and Suit", Id().ToString()));
  SetFace(faces[--current]);
}

void ShifterCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<ShifterModule>();
  isTicking = simulator.Tableau().IsOnTop(*this);
}

void ShifterCard::EnsurePreview() {
  // Draws only when the last known face is showing, so after an undo the stored faces are used
  // first.
  if (current + 1 == faces.size()) faces.push_back(deck.Take(CardRankDefinition::Random, SuitOfNextFace()));
}

}  // namespace rules
