#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/player_data/card_back_settings.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"

namespace card_backs {

using player_data::CardBackCategory;
using player_data::CardBackSetting;
using player_data::CardBackSettings;
using player_data::CardBackType;

ENUM(CardBackStatus, Locked = 0, Unlocked = 1, InProgress = 2, Equipped = 3);

// Which backs the player has, and which one their cards wear. Backs and their parts are items of the inventory.
class ICardBackService : public virtual base::Object {
 public:
  virtual bool Unlocked() const = 0;
  virtual int32_t UnlockedAtLevel() const = 0;

  // Always one that has a setting.
  virtual CardBackType EquippedCardBack() const = 0;
  virtual void Equip(CardBackType cardBack) = 0;

  // One without a setting is locked.
  virtual CardBackStatus Status(CardBackType cardBack) const = 0;
  // Of a back or its part; never more than it needs.
  virtual uint32_t CardBackPartsCollected(CardBackType type) const = 0;
  virtual const CardBackSettings& Settings() const = 0;

  // What a whole back that the player has already is exchanged for, and what a surplus part is.
  virtual economy::SingleReward CardBackReplacementReward() const = 0;
  virtual economy::SingleReward CardBackPartReplacementReward() const = 0;

  // A back answers itself, and so does whatever has no setting.
  CardBackType CardBackFromPart(CardBackType type) const;
  uint32_t PartsNeeded(CardBackType type) const;
  // Some are only given whole.
  bool ComesInParts(CardBackType type) const;
  bool HasAllParts(CardBackType type) const { return CardBackPartsCollected(type) >= PartsNeeded(type); }
  // Unlocked or equipped.
  bool Owns(CardBackType cardBack) const;
  // In the order of the settings.
  std::vector<CardBackType> OwnedCardBacks() const;
};

struct CardBackUserData {
  static void Describe(base::Describing<CardBackUserData>& type);
  static constexpr CardBackType DefaultCardBack = CardBackType::CardBack1;

  void ResetCardBack() { EquippedCardBack = DefaultCardBack; }

  CardBackType EquippedCardBack = DefaultCardBack;
};

struct CardBackPopupUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<CardBackPopupUserData>& type);

  std::vector<CardBackType> SeenCardBacks{};
};

// How many more backs the player owns than they had when they last looked. Negative if they have lost some.
int32_t NewCardBacksCount();
inline bool HasNewCardBacks() {
  return NewCardBacksCount() > 0;
}
void MarkCardBacksAsSeen();

class CardBackService final : public ICardBackService,
                              public framework::StartingService,
                              private framework::ServiceWithPersistedData<CardBackUserData> {
 public:
  CardBackService(framework::Persisted<CardBackUserData> data, const CardBackSettings& settings)
      : ServiceWithPersistedData(data), settings(settings) {}

  bool Unlocked() const override;
  int32_t UnlockedAtLevel() const override { return settings.unlockLevel; }
  CardBackType EquippedCardBack() const override;
  void Equip(CardBackType cardBack) override;
  CardBackStatus Status(CardBackType cardBack) const override;
  uint32_t CardBackPartsCollected(CardBackType type) const override;
  const CardBackSettings& Settings() const override { return settings; }
  economy::SingleReward CardBackReplacementReward() const override;
  economy::SingleReward CardBackPartReplacementReward() const override;

 private:
  base::Routine Start() override;
  bool IsUnlocked(CardBackType cardBack) const;
  void ConvertCompletedParts() const;

  const CardBackSettings& settings;
};

}  // namespace card_backs

SERVICE_GETTER(CardBacks, card_backs::ICardBackService)
