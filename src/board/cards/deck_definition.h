#pragma once

#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "board/cards/card_animation.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "rules/cards/card_type.h"

namespace board {

struct CardViewDefinition {
  static void Describe(base::Describing<CardViewDefinition>& type);

  // The card's hash.
  int32_t id = 0;
  std::string name{};
  framework::AssetPath spritePath{};
};

// One look of the playing cards.
struct DeckDefinitionDataSheet {
  static void Describe(base::Describing<DeckDefinitionDataSheet>& type);

  // With an entry for every named face.
  DeckDefinitionDataSheet();

  // Empty for a face without a picture of its own.
  framework::AssetPath GetCardSpritePath(int32_t cardHash) const;
  framework::AssetPath GetCardSpritePath(rules::CardType type) const;
  // Adds the faces that were named since, and brings all names up to date.
  void AddMissing();

  std::string deckName = "Default";
  framework::AssetPath frontMaterialPath;
  framework::AssetPath backMaterialPath;
  base::OrderedMap<CardAnimationId, framework::AssetPath> cardAnimationClipPathsByAnimationId;
  base::OrderedMap<CardAnimationId, float> cardSpeedMultiplierByAnimationId;
  // A card lies at BaseCardHeight, and so much higher for each layer.
  float HeightPerLayer = 0.1f;
  float BaseCardHeight = 0.05f;
  std::vector<CardViewDefinition> cards;
};

struct DeckCollectionSettings : virtual base::Object {
  static void Describe(base::Describing<DeckCollectionSettings>& type);

  DeckDefinitionDataSheet selectedDeck;
  std::vector<DeckDefinitionDataSheet> decks;
  // For the card backs of the boosters' intro.
  bool useAlternativeBackMaterial = false;
  framework::AssetPath altBackTransparentMaterial;
  framework::AssetPath altBackSolidMaterial;
};

}  // namespace board

SETTINGS_GETTER(DeckCollections, board::DeckCollectionSettings)
