#pragma once

#include <cstdint>

#include "base/describe_fwd.h"
#include "contracts/levels/level_progression_service.h"
#include "rules/cards/card_type.h"

namespace levels {

// A set of card types, a bit each, stored as two words.
struct CardTypeMask {
  static void Describe(base::Describing<CardTypeMask>& type);

  static constexpr uint64_t ToFlag(rules::CardType type) { return uint64_t{1} << (static_cast<uint32_t>(type) % 64); }

  uint64_t ValueAsLong() const { return static_cast<uint64_t>(higherBits) << 32 | static_cast<uint32_t>(lowerBits); }
  bool Contains(rules::CardType type) const { return (ValueAsLong() & ToFlag(type)) != 0; }
  bool Overlaps(CardTypeMask other) const { return (ValueAsLong() & other.ValueAsLong()) != 0; }
  void Add(rules::CardType type) {
    lowerBits |= static_cast<int32_t>(ToFlag(type));
    higherBits |= static_cast<int32_t>(ToFlag(type) >> 32);
  }
  bool operator==(const CardTypeMask&) const = default;

  int32_t lowerBits = 0;
  int32_t higherBits = 0;
};

// What can be known of a level without loading it.
struct LevelLightweightInfo {
  static void Describe(base::Describing<LevelLightweightInfo>& type);
  static LevelLightweightInfo Of(const LevelData& level);

  bool CardTypesOverlap(const LevelLightweightInfo& other) const { return cardTypesUsed.Overlaps(other.cardTypesUsed); }
  bool IsUsingCardType(rules::CardType type) const { return cardTypesUsed.Contains(type); }
  bool operator==(const LevelLightweightInfo&) const = default;

  LevelDifficulty difficulty = LevelDifficulty::Tutorial;
  // The special cards of its tableau.
  CardTypeMask cardTypesUsed{};
};

}  // namespace levels
