#include "board/cards/deck_definition.h"

#include <fmt/core.h>

#include "base/lists.h"
#include "base/type.h"
#include "board/cards/card_utils.h"

namespace board {

SETTINGS_SECTION(DeckCollectionSettings);

DESCRIBE(CardViewDefinition) {
  type.FIELD(id).FIELD(name).FIELD(spritePath);
}

DESCRIBE(DeckDefinitionDataSheet) {
  type.FIELD(deckName).FIELD(frontMaterialPath).FIELD(backMaterialPath);
  type.FIELD(cardAnimationClipPathsByAnimationId).FIELD(cardSpeedMultiplierByAnimationId);
  type.FIELD(HeightPerLayer).FIELD(BaseCardHeight).FIELD(cards);
}

DESCRIBE(DeckCollectionSettings) {
  type.FIELD(selectedDeck).FIELD(decks);
  type.FIELD(useAlternativeBackMaterial).FIELD(altBackTransparentMaterial).FIELD(altBackSolidMaterial);
}

DeckDefinitionDataSheet::DeckDefinitionDataSheet() {
  for (const auto& [hash, name] : CardUtils::CardNames()) cards.push_back({hash, name});
}

framework::AssetPath DeckDefinitionDataSheet::GetCardSpritePath(int32_t cardHash) const {
  const CardViewDefinition* card = base::FindBy(cards, &CardViewDefinition::id, cardHash);
  return card ? card->spritePath : framework::AssetPath();
}

framework::AssetPath DeckDefinitionDataSheet::GetCardSpritePath(rules::CardType type) const {
  return GetCardSpritePath(CardUtils::GetCardHash(type));
}

void DeckDefinitionDataSheet::AddMissing() {
  const auto& names = CardUtils::CardNames();
  for (const auto& [hash, name] : names) {
    if (base::FindBy(cards, &CardViewDefinition::id, hash)) continue;
    cards.push_back({hash});
    framework::Log::Info(fmt::format("Adding card {} -> {}", name, hash));
  }
  for (CardViewDefinition& card : cards) card.name = names.contains(card.id) ? names.at(card.id) : "";
}

}  // namespace board
