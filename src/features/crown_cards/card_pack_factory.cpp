/*
 * Draws packs of cards from the player's record and the economy settings. A level's pack is a
 * weighted draw over the open normal sets; an item's pack draws commons and at most one rare card
 * with equal weights, and may then have some slots replaced by special cards; a predefined pack is
 * decoded from a list of numbers. CardAt decides for all of them whether a card is new, and packs
 * are sorted before they are handed out. An empty optional means that no pack could be made.
 */
#include "features/crown_cards/card_pack_factory.h"

#include <algorithm>

#include "base/numbers.h"
#include "economy/settings/economy_settings.h"
#include "framework/logging.h"

namespace crown_cards {
namespace {

using Factory = CollectionsCardPackFactory;
using framework::Log;

// Cards below this rarity go to the commons, those from it upwards to the rares.
constexpr int32_t starsOfARareCard = 2;

template <class List>
int32_t CountOf(const List& list) {
  return static_cast<int32_t>(list.size());
}

// Returns the first candidate at which the running sum of weights reaches a random goal. With
// weights 3, 5 and 2 and a goal of 7 the sums are 3 and 8, so it is the second. The search leaves
// out the last candidate and falls back on it, so rounding can't lead to end(). The pool must not
// be empty.
template <class Pool>
auto PickByWeight(Pool& pool, base::IRandom& random) {
  float total = 0;
  for (const auto& candidate : pool) total += candidate.weight;
  const double goal = random.NextDouble() * total;
  float sum = 0;
  return std::find_if(pool.begin(), pool.end() - 1, [&](const auto& candidate) {
    sum += candidate.weight;
    return goal <= sum;
  });
}

}  // namespace

CollectionsCardsData Factory::CardAt(int32_t set, int32_t position) const {
  const CollectionsSetsData* saved = player.record().Set(set);
  const CollectionsCardsData* owned = saved ? saved->CardAt(position) : nullptr;
  // An owned card keeps the rarity saved with it; one that is missing from the record takes it
  // from the settings and is new.
  return {set, position, owned ? owned->rarity : economy.GetCollectionCardRarity(set, position), owned == nullptr};
}

Factory::Pool Factory::CardsOfNormalSets() const {
  Pool pool;
  for (int32_t set = 0; set < player.record().SetCount(); ++set) {
    // A set with a special event id is left out even while its event is off.
    if (!player.hasUnlocked(set) || economy.GetCollectionSpecialEventId(set) != 0) continue;
    const int32_t size = player.record().Set(set)->totalCardsInCollection;
    for (int32_t position = 0; position < size; ++position) pool.push_back({CardAt(set, position)});
  }
  return pool;
}

// A new card of rarity 2, with a nonCollectedWeight of 3 and a rarityWeight of {2, 5}, weighs 3 +
// 5 * 2 = 13. A rarity outside the table gets no bonus.
float Factory::WeightOf(const CollectionsCardsData& card) const {
  const economy::CollectionsSettings& settings = economy.collectionsSettings;
  const bool hasBonus = card.rarity >= 1 && card.rarity <= CountOf(settings.rarityWeight);
  const int32_t bonus = hasBonus ? settings.rarityWeight[card.rarity - 1] * card.rarity : 0;
  return (card.isNew ? settings.nonCollectedWeight : settings.collectedWeight) + static_cast<float>(bonus);
}

// Takes the pool by value because it erases each picked card, which is what keeps a card from
// coming twice. If the pool runs out, the pack stays shorter.
void Factory::Draw(Pool pool, int32_t count, CollectionsCardPack& pack) const {
  for (; count > 0; --count) {
    if (pool.empty()) return Log::Warning("CollectionsCardPackFactory.GetCardFromCardPool: empty list");
    const auto picked = PickByWeight(pool, random);
    pack.Add(picked->card);
    pool.erase(picked);
  }
}

Factory::Pack Factory::GetPack() const {
  Pool pool = CardsOfNormalSets();
  if (pool.empty()) {
    Log::Warning("CollectionsCardPackFactory.GetPack: empty card pool");
    return {};
  }
  for (CardToChooseData& candidate : pool) candidate.weight = WeightOf(candidate.card);
  const economy::CollectionsSettings& settings = economy.collectionsSettings;
  CollectionsCardPack pack;
  // The upper bound of Next is exclusive, hence the + 1: sizes 3 to 5 need Next(3, 6).
  Draw(std::move(pool), random.Next(settings.PackSizeMin(), settings.PackSizeMax() + 1), pack);
  pack.Sort();
  return pack;
}

Factory::Pack Factory::GetPack(int32_t numberOfCards) const {
  Pack pack = GetPackWithNormalCards(numberOfCards);
  // An empty pack is left alone: it has no slot to replace, and it doesn't count as a pack without
  // a new special card.
  if (specialEvent.enabled && pack && pack->HasCards()) MixInSpecialCards(*pack);
  return pack;
}

Factory::Pack Factory::GetPackWithNormalCards(int32_t numberOfCards) const {
  const std::vector<int32_t>& rareChances = economy.collectionsSettings.percentagesOfRareCards;
  const Pool all = CardsOfNormalSets();
  if (numberOfCards >= CountOf(rareChances) || all.empty()) return {};
  Pool commons;
  Pool rares;
  for (const CardToChooseData& each : all) (each.card.rarity < starsOfARareCard ? commons : rares).push_back(each);

  // A pack of three reads the entry at index 2. As Next(100) gives 0 to 99, a chance of 0 never
  // adds a rare card and 100 always does. The max keeps a count of 0 from reading index -1.
  const int32_t rareCount = random.Next(100) < rareChances.at(std::max(numberOfCards - 1, 0)) ? 1 : 0;
  CollectionsCardPack pack;
  // The two draws don't make up for each other: if there are no rares, the pack is one card short.
  Draw(std::move(commons), numberOfCards - rareCount, pack);
  Draw(std::move(rares), rareCount, pack);
  pack.Sort();
  return pack;
}

void Factory::MixInSpecialCards(CollectionsCardPack& pack) const {
  std::vector<int32_t> slots;
  for (int32_t slot = 0; slot < CountOf(pack.cardsPack); ++slot) {
    if (random.NextDouble() < specialEvent.specialCardChance) slots.push_back(slot);
  }
  // Must be asked before the count below goes up, or the guarantee would come one pack early.
  const bool isNewCardDue = MustIncludeNewCard();
  int32_t& packsWithoutNews = player.record().packsWithoutNewSpecialCard;
  // A new record's count wraps here, and so begins at 0.
  packsWithoutNews = std::max(base::WrapAdd(packsWithoutNews, 1), 0);
  if (isNewCardDue && slots.empty()) slots.push_back(random.Next(CountOf(pack.cardsPack)));

  const std::vector<CollectionsCardsData> specials = DrawSpecialCards(slots.size(), isNewCardDue);
  // Runs over the cards, not the slots: there may be fewer specials than slots, and the slots left
  // over keep their normal cards.
  for (size_t index = 0; index < specials.size(); ++index) {
    pack.cardsPack[slots[index]] = specials[index];
    pack.rarity = std::max(pack.rarity, specials[index].rarity);
    if (specials[index].isNew) packsWithoutNews = 0;
  }
  pack.Sort();
}

bool Factory::MustIncludeNewCard() const {
  CollectionsUserData& record = player.record();
  for (int32_t set = 0; set < record.SetCount(); ++set) {
    // A complete special set has no new card left to promise.
    if (player.isSpecialSetActive(set) && record.Set(set)->IsComplete()) return false;
  }
  return record.packsWithoutNewSpecialCard >= specialEvent.packsUntilGuaranteedNewSpecialCard;
}

std::vector<CollectionsCardsData> Factory::DrawSpecialCards(size_t count, bool isNewCardDue) const {
  int32_t set = 0;
  while (set < player.record().SetCount() && !player.isSpecialSetActive(set)) ++set;
  // If no special set is active, the index equals the set count, Set returns null and nothing is
  // drawn.
  const CollectionsSetsData* special = player.record().Set(set);
  std::vector<CollectionsCardsData> left;
  for (int32_t position = 0; special && position < special->totalCardsInCollection; ++position) {
    left.push_back(CardAt(set, position));
  }

  std::vector<CollectionsCardsData> drawn;
  while (drawn.size() < count && !left.empty()) {
    std::vector<CollectionsCardsData> candidates = left;
    // The exchange limits only the first draw to new cards; the later ones choose from all that
    // are left. If none is new, the first does so too.
    if (std::exchange(isNewCardDue, false) && std::ranges::any_of(left, &CollectionsCardsData::isNew)) {
      std::erase_if(candidates, [](const CollectionsCardsData& card) { return !card.isNew; });
    }
    drawn.push_back(candidates[random.Next(CountOf(candidates))]);
    std::erase(left, drawn.back());
  }
  return drawn;
}

bool Factory::IsInPredefinedPhase() const {
  return player.record().predefinedPackIndex < economy.collectionsSettings.GetLastCardCollectionLevel();
}

Factory::Pack Factory::GetPredefinedPack() const {
  return IsInPredefinedPhase() ? GetPredefinedPack(player.record().predefinedPackIndex) : GetPack();
}

Factory::Pack Factory::GetPredefinedPack(int32_t predefinedPackIndex) const {
  CollectionsCardPack pack;
  // 214 is the fourteenth card of the second set.
  for (const int32_t definition : economy.GetCardCollectionByPredefinedPackIndex(predefinedPackIndex)) {
    // For 214 the set is 214 / 100 - 1 = 1 and the position 214 - 100 - 101 = 13, both counted
    // from 0. The max turns a number that is too low, such as 100, into 0.
    const int32_t set = std::max(definition / 100 - 1, 0);
    const int32_t position = std::max(definition - set * 100 - 101, 0);
    pack.Add({set, position, economy.GetCollectionCardRarity(set, position), CardAt(set, position).isNew});
  }
  pack.Sort();
  return pack.HasCards() ? Pack(pack) : std::nullopt;
}

void Factory::UpdateNews(CollectionsCardPack& pack) const {
  for (CollectionsCardsData& card : pack.cardsPack) card.isNew = CardAt(card.setIndex, card.positionIndex).isNew;
  // New cards come first, so a changed flag can change the order.
  pack.Sort();
}

}  // namespace crown_cards
