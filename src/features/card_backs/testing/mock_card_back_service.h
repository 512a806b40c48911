/*
 * Stands in for the card back service with plain containers that a test fills directly, while
 * Equip changes just the equipped back. The status is worked out from them on each call.
 */
#pragma once

#include <map>
#include <set>

#include "features/card_backs/card_back_service.h"

namespace card_backs {

// All in memory, for tests that need no running game.
class MockCardBackService final : public ICardBackService {
 public:
  bool Unlocked() const override { return true; }
  int32_t UnlockedAtLevel() const override { return 1; }
  CardBackType EquippedCardBack() const override { return equipped; }
  void Equip(CardBackType cardBack) override { equipped = cardBack; }

  CardBackStatus Status(CardBackType cardBack) const override {
    // The equipped back wins even if it is not in owned, as Equip does not check for that; then
    // ownership counts before parts.
    if (cardBack == equipped) return CardBackStatus::Equipped;
    if (owned.contains(cardBack)) return CardBackStatus::Unlocked;
    return CardBackPartsCollected(cardBack) > 0 ? CardBackStatus::InProgress : CardBackStatus::Locked;
  }
  uint32_t CardBackPartsCollected(CardBackType type) const override {
    // The count is kept under the back, so a part is first turned into its back. One without an
    // entry counts as 0.
    const auto found = parts.find(CardBackFromPart(type));
    return found == parts.end() ? 0 : found->second;
  }

  const CardBackSettings& Settings() const override { return settings; }
  economy::SingleReward CardBackReplacementReward() const override { return {economy::RewardType::FreeEntry, 10}; }
  economy::SingleReward CardBackPartReplacementReward() const override { return {economy::RewardType::FreeEntry, 3}; }

  CardBackSettings settings;
  std::set<CardBackType> owned;
  // By back.
  std::map<CardBackType, uint32_t> parts;

 private:
  CardBackType equipped = CardBackUserData::DefaultCardBack;
};

}  // namespace card_backs
