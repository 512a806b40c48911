#pragma once

#include <functional>
#include <optional>

#include "base/random.h"
#include "features/crown_cards/collections_data.h"

namespace economy {
class EconomySettings;
}

namespace crown_cards {

// The only place where cards are drawn. Of the record it changes the count of packs without a new special card, and it
// never saves. No random pack holds a card twice; where the candidates run out, it is shorter.
class CollectionsCardPackFactory {
 public:
  using Pack = std::optional<CollectionsCardPack>;

  // What it asks of the player.
  struct Player {
    std::function<CollectionsUserData&()> record;
    std::function<bool(int32_t set)> hasUnlocked;
    std::function<bool(int32_t set)> isSpecialSetActive;
  };

  CollectionsCardPackFactory(Player player, const economy::EconomySettings& economy,
                             const DaradEvezsSpecialEventSettings& specialEvent, base::IRandom& random)
      : player(std::move(player)), economy(economy), specialEvent(specialEvent), random(random) {}

  // For a level: of random size, from the normal sets, and leaning towards missing cards.
  Pack GetPack() const;
  // For an item: with at most one rare card, and with special ones during their event.
  Pack GetPack(int32_t numberOfCards) const;

  // It lasts while the record's index is below the last level that has a predefined pack.
  bool IsInPredefinedPhase() const;
  // That of the record's index, or after the phase a random one.
  Pack GetPredefinedPack() const;
  Pack GetPredefinedPack(int32_t predefinedPackIndex) const;

  // For a pack that was drawn a while ago: which of its cards are new by now.
  void UpdateNews(CollectionsCardPack& pack) const;

 private:
  struct CardToChooseData {
    CollectionsCardsData card;
    float weight = 1;
  };
  using Pool = std::vector<CardToChooseData>;

  CollectionsCardsData CardAt(int32_t set, int32_t position) const;
  Pool CardsOfNormalSets() const;
  float WeightOf(const CollectionsCardsData& card) const;
  void Draw(Pool pool, int32_t count, CollectionsCardPack& pack) const;
  Pack GetPackWithNormalCards(int32_t numberOfCards) const;
  void MixInSpecialCards(CollectionsCardPack& pack) const;
  bool MustIncludeNewCard() const;
  std::vector<CollectionsCardsData> DrawSpecialCards(size_t count, bool isNewCardDue) const;

  Player player;
  const economy::EconomySettings& economy;
  const DaradEvezsSpecialEventSettings& specialEvent;
  base::IRandom& random;
};

}  // namespace crown_cards
