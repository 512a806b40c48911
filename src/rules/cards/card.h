#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <typeinfo>

#include "base/handlers.h"
#include "base/object.h"
#include "rules/cards/card_fwd.h"
#include "rules/cards/card_type.h"
#include "rules/cards/rank_and_suit.h"

namespace rules {

// Any card or none, for the length of a call. It is made from a card, a pointer or a shared pointer of any card class.
class CardRef {
 public:
  CardRef(const ICard* card = nullptr) : card(card) {}
  CardRef(const ICard& card) : card(&card) {}
  template <std::derived_from<ICard> T>
  CardRef(const std::shared_ptr<T>& card) : card(card.get()) {}

  explicit operator bool() const { return card != nullptr; }
  const ICard* operator->() const { return card; }
  const ICard& operator*() const { return *card; }

 private:
  const ICard* card;
};

// The root of all cards. Each class below it lists in `types` the types that it and its subclasses have, for Is and As.
class ICard : public base::Object, public std::enable_shared_from_this<ICard> {
 public:
  ICard(const ICard&) = delete;
  ICard& operator=(const ICard&) = delete;

  CardId Id() const { return id; }
  CardType Type() const { return type; }
  virtual bool IsFacingUp() const { return true; }
  // Whether it covers the cards that lie under it.
  virtual bool IsCovering() const { return true; }
  // Whether a tap would do something, were `lastDiscardedCard` on top of the discard pile.
  virtual bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const;
  // Called when the card has joined a level. A special card brings in its module here.
  virtual void Init(DuvedodozSimulator& simulator) {}
  virtual std::string ToString() const;
  bool operator==(const ICard& other) const { return id == other.id; }

  // Makes the card turn face up at the next face-up pass, even if it is covered.
  bool ForceFaceUpOnce() const { return forceFaceUpOnce; }
  virtual void SetForceFaceUpOnce(bool value) { forceFaceUpOnce = value; }
  const std::shared_ptr<IAddon>& Addon() const { return addon; }
  void SetAddon(std::shared_ptr<IAddon> value) { addon = std::move(value); }

 protected:
  ICard(CardId id, CardType type) : id(id), type(type) {}

 private:
  CardId id;
  CardType type;
  bool forceFaceUpOnce = false;
  std::shared_ptr<IAddon> addon;
};

// The cards that have a rank and a suit and are played by them.
inline constexpr CardTypes rankedCardTypes{
    CardType::RegularCard, CardType::LiquoriceCard,   CardType::ChocolateCard,  CardType::ConveyorCard,
    CardType::LinkedCard,  CardType::StrictColorCard, CardType::MovingLockCard, CardType::FlyingCard,
    CardType::BombCard,    CardType::ShyCard,         CardType::StickyHandCard, CardType::StrictColorLinkedCard,
    CardType::ShifterCard};

// A card that lies face down while it is covered.
class IFlippableCard : public ICard {
 public:
  static constexpr CardTypes types =
      rankedCardTypes | CardTypes{CardType::SuitCard, CardType::MultiLockCard, CardType::MultiLockCardWithBomb,
                                  CardType::UfoCard, CardType::SodaCannonCard};

  bool IsFacingUp() const final { return isFacingUp; }
  // Raises CardFlipped even when nothing changes.
  void SetIsFacingUp(bool newValue) {
    isFacingUp = newValue;
    CardFlipped();
  }

  base::Handlers<> CardFlipped;

 protected:
  using ICard::ICard;

 private:
  bool isFacingUp = false;
};

class IRegularCard : public IFlippableCard {
 public:
  static constexpr CardTypes types = rankedCardTypes;

  CardRank Rank() const { return face.Rank; }
  CardSuit Suit() const { return face.Suit; }
  SuitColor Color() const { return GetColor(face.Suit); }
  RankAndSuit GetRankAndSuit() const { return face; }

 protected:
  IRegularCard(CardId id, CardType type, RankAndSuit face) : IFlippableCard(id, type), face(face) {}
  void SetFace(RankAndSuit value) { face = value; }
  // "Id=3; Q of Hearts"
  std::string IdAndFace(std::string_view beforeFace = "") const;

 private:
  RankAndSuit face;
};

// A card that something must be done to. Only TriggerBlockerSimulatorAction triggers it, and takes that back.
class IBlockerCard {
 public:
  static constexpr CardTypes types{CardType::LiquoriceCard,   CardType::ChocolateCard,  CardType::ConveyorCard,
                                   CardType::LinkedCard,      CardType::MovingLockCard, CardType::FlyingCard,
                                   CardType::BombCard,        CardType::ShyCard,        CardType::StrictColorLinkedCard,
                                   CardType::ShifterCard,     CardType::MysteryCard,    CardType::SodaCannonCard,
                                   CardType::HoldSlotGateCard};

  virtual bool IsBlockerActive() const = 0;
  virtual void Trigger() {}
  virtual void UndoTrigger() {}

 protected:
  ~IBlockerCard() = default;
};

// Whether there is a card and it is of the class T or of a subclass: Is<BombCard>(card).
template <class T>
bool Is(CardRef card) {
  if (!card || !T::types.Has(card->Type())) return false;
  if constexpr (T::types.Has(CardType::RegularCard) && !std::is_base_of_v<T, IRegularCard>) {
    // The one type that two classes share: RegularCard and RiggedRegularCard.
    const ICard& object = *card;
    return object.Type() != CardType::RegularCard || typeid(object) == typeid(T);
  }
  return true;
}

// The card as a T, or null.
template <class T>
const T* As(CardRef card) {
  if (!Is<T>(card)) return nullptr;
  if constexpr (std::is_base_of_v<ICard, T>) {
    return static_cast<const T*>(&*card);
  } else {
    return dynamic_cast<const T*>(&*card);
  }
}
template <class T, class From>
T* As(const std::shared_ptr<From>& card) {
  return const_cast<T*>(As<T>(CardRef(card)));
}

// The same, for keeping.
template <class T, class From>
std::shared_ptr<T> Cast(const std::shared_ptr<From>& card) {
  T* object = As<T>(card);
  return object ? std::shared_ptr<T>(card, object) : nullptr;
}

inline bool AreSameCard(CardRef a, CardRef b) {
  return a && b && *a == *b;
}
// False for a card that has no blocker.
bool HasActiveBlocker(CardRef card);
// Nothing for no card.
std::string TextOf(CardRef card);

// Joined by ", ".
template <class T>
std::string TextOf(const std::vector<std::shared_ptr<T>>& cards) {
  std::string text;
  for (const auto& card : cards) text += (text.empty() ? "" : ", ") + TextOf(CardRef(card));
  return text;
}

}  // namespace rules
