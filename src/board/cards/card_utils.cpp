/*
 * Packs what a card shows into one integer, and turns such integers into names. GetCardHash for a
 * card decides whether suit and rank, strict colour or type and variant identify it, and the other
 * overloads do the arithmetic. CardFaces::OfHash reads the same numbers backwards, so the offsets,
 * the variants and the name table must change together. CardComparer is separate and sorts cards
 * by their class.
 */
#include "board/cards/card_utils.h"

#include <fmt/core.h>

#include <algorithm>
#include <limits>

#include "base/errors.h"
#include "rules/cards/clearing_rule.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"
#include "rules/special/plus/plus_card.h"
#include "rules/special/ufo/ufo_cards.h"

namespace board {
namespace {

using namespace rules;

constexpr std::string_view beforeSuit = " of ";

// The keys are written out as offset times 256 plus variant: 1793 is 7 * 256 + 1, the blue lock.
// They don't follow the table in GetCardTypeOffset by themselves.
const std::map<int, std::string> specialCardNames{
    {1536, "Wildcard"},
    {1792, "Lock"},
    {1793, "Lock Blue"},
    {1794, "Lock Green"},
    {1795, "Lock Red"},
    {2048, "Key"},
    {2049, "Key Blue"},
    {2050, "Key Green"},
    {2051, "Key Red"},
    {2304, "+1"},
    {2305, "+2"},
    {2306, "+3"},
    {2560, "Coins Reward"},
    {2816, "MultiLock"},
    {3072, "MultiLock With Bomb"},
    {3328, "ColorBomb card"},
    {3584, "Ufo repair card"},
    {3840, "Suit Card Red"},
    {3841, "Suit Card Black"},
    {4096, "Mystery Card"},
    {4864, "Moving Lock Card"},
    {5120, "Flying Card"},
    {5376, "Location Card"},
    {5632, "Lollipop Card"},
    {5888, "Shy Card"},
    {6144, "Sticky Hand Card"},
    {6400, "Soda Cannon Card"},
    {6656, "Hold Slot Gate Card"},
};

std::map<int, std::string> MakeCardNames() {
  std::map<int, std::string> names = specialCardNames;
  for (const CardRank rank : base::ValuesOf<CardRank>()) {
    for (const CardSuit suit : base::ValuesOf<CardSuit>()) {
      names[CardUtils::GetCardHash(suit, rank)] = fmt::format("{} of {}", ToStringPretty(rank), base::TextOf(suit));
    }
    for (const SuitColor color : base::ValuesOf<SuitColor>()) {
      const int hash = CardUtils::GetCardHash(CardType::StrictColorCard, color, rank);
      names[hash] = fmt::format("{} of {} Suit", ToStringPretty(rank), base::TextOf(color));
    }
  }
  return names;
}

// What tells the cards of one type apart.
int VariantOf(const ICard& card) {
  // Counted from 0, so the card that adds one card has the hash 2304, as in the names above.
  if (const auto* plus = As<PlusCard>(card)) return plus->NumberOfCardsToAdd() - 1;
  // The number of the colour also selects the picture in CardFaces, so the order of the colours
  // there has to match the enum.
  if (const auto* lock = As<LockCard>(card)) return static_cast<int>(lock->Color());
  if (const auto* key = As<KeyCard>(card)) return static_cast<int>(key->Color());
  if (card.Type() == CardType::SuitCard) return static_cast<int>(*ColorOf(card));
  const bool isMultiLock = card.Type() == CardType::MultiLockCard || card.Type() == CardType::MultiLockCardWithBomb;
  return isMultiLock ? 1 : 0;
}

}  // namespace

int CardUtils::GetCardHash(const ICard& card) {
  if (const auto* regular = As<IRegularCard>(card)) {
    // Strict cards are regular cards too. They have to be told apart here, or they would get the
    // hash of an ordinary suit and rank.
    const bool isStrict = card.Type() == CardType::StrictColorCard || card.Type() == CardType::StrictColorLinkedCard;
    if (isStrict) return GetCardHash(card.Type(), regular->Color(), regular->Rank());
    return GetCardHash(regular->Suit(), regular->Rank());
  }
  const auto* repair = As<UfoRepairCard>(card);
  // Until it faces up, a repair card goes by its suit and rank; after that it goes by its type.
  if (repair && !repair->IsFacingUp()) return GetCardHash(repair->Suit(), repair->Rank());
  return GetCardHash(card.Type(), VariantOf(card));
}

int CardUtils::GetCardHash(CardSuit suit, CardRank rank) {
  return static_cast<int>(rank) + static_cast<int>(suit) * hashStep;
}

int CardUtils::GetCardHash(CardType type, SuitColor color, CardRank rank) {
  // The rank is below rankCount, so dividing by rankCount separates the two again.
  return GetCardHash(type, static_cast<int>(rank) + static_cast<int>(color) * rankCount);
}

int CardUtils::GetCardHash(CardType type, int amount) {
  // The amount must stay below 256, or it runs into the next type: a lock with 256 would come to
  // 2048, which is the first key.
  return amount + GetCardTypeOffset(type) * hashStep;
}

int CardUtils::GetCardTypeOffset(CardType type) {
  using enum CardType;
  // Types with the same number share their hashes, and with them their names and faces. Numbers 1
  // to 4 would collide with the suits.
  static const std::map<CardType, int> offsets{
      {WildCard, 6},
      {LockCard, 7},
      {KeyCard, 8},
      {PlusCard, 9},
      {CurrencyRewardCard, 10},
      {MultiLockCard, 11},
      {MultiLockCardWithBomb, 12},
      {ColorBombCard, 13},
      {UfoCard, 14},
      {UfoRepairCard, 14},
      {UfoCrashedCard, 14},
      {SuitCard, 15},
      {MysteryCard, 16},
      {StrictColorCard, 17},
      {StrictColorLinkedCard, 17},
      {HoldSlotSquatterCard, 18},
      {MovingLockCard, 19},
      {FlyingCard, 20},
      {LocationCard, 21},
      {LollipopCard, 22},
      {ShyCard, 23},
      {StickyHandCard, 24},
      {SodaCannonCard, 25},
      {HoldSlotGateCard, 26},
  };
  const auto found = offsets.find(type);
  if (found == offsets.end()) throw base::ArgumentOutOfRangeError("type: " + base::TextOf(type));
  return found->second;
}

const std::map<int, std::string>& CardUtils::CardNames() {
  // Built at the first call and kept from then on, so the returned reference stays valid.
  static const std::map<int, std::string> names = MakeCardNames();
  return names;
}

std::string CardUtils::GetCardName(int cardHash) {
  const auto found = CardNames().find(cardHash);
  return found != CardNames().end() ? found->second : "Unknown";
}

// The symbol goes in front of the suit's name, which stays: "Queen of Hearts" becomes "Queen of
// ♡Hearts". A label without " of ", or with something other than a suit after it, comes back
// unchanged.
std::string CardUtils::WithUnicodeSuitSymbol(std::string_view cardLabel) {
  static const std::map<std::string_view, std::string_view> symbols{
      {"Spades", "♠"}, {"Hearts", "♡"}, {"Diamonds", "♢"}, {"Clubs", "♣"}};
  std::string label(cardLabel);
  const size_t cut = cardLabel.find(beforeSuit);
  if (cut == std::string_view::npos) return label;
  const size_t suitStart = cut + beforeSuit.size();
  const auto symbol = symbols.find(cardLabel.substr(suitStart));
  return symbol != symbols.end() ? label.insert(suitStart, symbol->second) : label;
}

Cards CardComparer::OrderBy(Cards cards, const std::map<std::type_index, int>& cardTypes) {
  std::ranges::stable_sort(cards, {}, [&](const CardPtr& card) {
    if (!card) throw base::ArgumentNullError("card");
    const ICard& object = *card;
    // The lookup uses the object's dynamic type, so an entry for a base class doesn't cover the
    // classes derived from it.
    const auto found = cardTypes.find(typeid(object));
    return found != cardTypes.end() ? found->second : std::numeric_limits<int>::max();
  });
  return cards;
}

}  // namespace board
