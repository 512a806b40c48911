#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "rules/addons/addon.h"
#include "rules/level/slot_definition.h"

namespace levels {

using rules::AddonType;

struct AddonDefinition {
  static void Describe(base::Describing<AddonDefinition>& type);

  // A NotImplementedError for all but bombs and locks.
  std::shared_ptr<const rules::IAddon> Instantiate() const;

  AddonType type = AddonType::Bomb;
  int32_t penaltyCardsAmount = 0;
  int32_t turnsToExplode = 0;
};

// What a level's author put into one slot.
struct CardDefinition {
  using Requisites = std::vector<rules::MultiLockRequisiteType>;

  static void Describe(base::Describing<CardDefinition>& type);

  static CardDefinition CreateRegular(rules::CardSuitDefinition suit, rules::CardRankDefinition rank, bool forceFaceUp);
  static CardDefinition CreateSuit(rules::SuitColor color, bool forceFaceUp);
  static CardDefinition CreateLock() { return FaceUp(rules::CardType::LockCard); }
  static CardDefinition CreateKey() { return FaceUp(rules::CardType::KeyCard); }
  static CardDefinition CreatePlusCard(int32_t amount) { return FaceUp(rules::CardType::PlusCard, amount); }
  static CardDefinition CreateCoinsCard(int32_t amount) { return FaceUp(rules::CardType::CurrencyRewardCard, amount); }
  static CardDefinition CreateMystery() { return FaceUp(rules::CardType::MysteryCard); }
  static CardDefinition CreateWildCard() { return FaceUp(rules::CardType::WildCard); }
  static CardDefinition CreateMultiLockCard(bool forceFaceUp, Requisites requiredCards);
  static CardDefinition CreateMultiLockCardWithBomb(bool forceFaceUp, int32_t turns, int32_t penaltyAmount,
                                                    Requisites requiredCards);

  rules::SlotDefinition ToSlotDefinition() const;
  std::string ToString() const;

  void FlipForceFaceUp() { forceFaceUp = !forceFaceUp; }
  void InitializeCardBombDataToDefault();
  // Replaces part 0, 1 or 2 of the additional data, or else all of it. Answers what it was.
  int32_t UpdateCardDefinitionWithAdditionalData(int32_t value, int32_t index);

  rules::CardType type = rules::CardType::RegularCard;
  rules::CardSuitDefinition suit = rules::CardSuitDefinition::Random;
  rules::CardRankDefinition rank = rules::CardRankDefinition::Random;
  // Only the first counts.
  std::vector<AddonDefinition> addons{};
  bool forceFaceUp = false;
  int32_t additionalData = 0;
  int32_t cardBombMoves = 0;
  int32_t cardBombPenaltyAmount = 0;
  Requisites multiLockRequiredCards{};
  std::vector<rules::ActivationCondition> activationConditions{};

 private:
  static CardDefinition FaceUp(rules::CardType type, int32_t additionalData = 0) {
    return {.type = type, .forceFaceUp = true, .additionalData = additionalData};
  }
};

// What would deal this card. An ArgumentOutOfRangeError for most special cards.
CardDefinition ToCardDefinition(const rules::ICard& card);

// The board is the plane of x and z.
struct BoardPoint {
  static void Describe(base::Describing<BoardPoint>& type);

  float x = 0;
  float y = 0;
  float z = 0;
};

// One card of a level's tableau.
struct CardData {
  static void Describe(base::Describing<CardData>& type);

  // mirrorX flips it over the line z = offsetX, mirrorY over the line x = offsetY.
  void Mirror(bool mirrorX, bool mirrorY, float offsetX, float offsetY);

  BoardPoint Position{};
  // In degrees, clockwise.
  float Rotation = 0;
  CardDefinition Definition{};
  // Higher lies on top.
  int32_t Layer = 0;
  int32_t Id = 0;
};

}  // namespace levels
