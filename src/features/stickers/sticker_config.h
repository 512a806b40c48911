#pragma once

#include "contracts/economy/reward_bundle.h"
#include "contracts/levels/level_difficulty.h"
#include "features/stickers/sticker.h"
#include "liveops/liveops_config.h"

namespace stickers {

// The packs that a level hides at one stake.
struct LevelReward {
  static void Describe(base::Describing<LevelReward>& type);

  int32_t multiplier = 0;
  levels::LevelDifficulty difficulty{};
  std::vector<economy::SingleReward> rewards{};
};

struct TokenChest {
  static void Describe(base::Describing<TokenChest>& type);

  // The packs, then the rest.
  std::vector<economy::SingleReward> Contents() const;

  int32_t tokenCost = 0;
  std::vector<economy::SingleReward> packs{};
  std::vector<economy::SingleReward> rewards{};
};

// The tokens for one duplicate.
struct TokenExchange {
  static void Describe(base::Describing<TokenExchange>& type);

  StickerRarity rarity{};
  int32_t amount = 0;
};

// The prize for filling all sets once more.
struct Capstone {
  static void Describe(base::Describing<Capstone>& type);

  economy::RoundedReward reward{};
};

// Two keys of texts, then templates.
struct UIConfig {
  static void Describe(base::Describing<UIConfig>& type);

  std::string titleKey;
  std::string collectionFeedLocalizationKey;
  std::string playWidget;
  std::string introPopup;
  std::string outroPopup;
  std::string mainPopup;
  std::string setPopup;
  std::string infoPopup;
  std::string tokenPopup;
  std::string debugPopup;
  std::string rewardPopup;
  std::string burstEffect;
};

// A payload may retune all that is drawn and paid. The sets, their stickers and the looks are always the shipped ones.
// Sets and capstones are numbered from 1.
class StickerCollectionConfig final : public liveops::LiveopsConfigOf<StickerCollectionConfig> {
 public:
  static void Describe(base::Describing<StickerCollectionConfig>& type);

  const std::vector<StickerSet>& Collection() const { return collection; }
  Stickers GetStickers() const;
  const UIConfig& UI() const { return ui; }
  // Null for a pack that it doesn't list, as is the next.
  const StickerPack* GetPackView(economy::RewardType type) const;

  const StickerPack* GetPackData(economy::RewardType type) const { return Get().GetPackView(type); }
  const std::vector<TokenChest>& Chests() const { return Get().chests; }
  const std::vector<Capstone>& Capstones() const { return Get().capstones; }
  const economy::SingleReward& IntroReward() const { return Get().introReward; }
  const economy::RoundedReward& GetSetReward(int32_t setId) const;
  std::optional<std::vector<economy::SingleReward>> GetLevelRewards(int32_t multiplier,
                                                                    levels::LevelDifficulty difficulty) const;
  int32_t GetExchangeTokens(StickerRarity rarity) const;

  // A payload that lacks a set's reward is ignored.
  void Set(engine::Ref<liveops::LiveopsConfig> config, const std::string& payload) override;

 private:
  std::vector<StickerSet> collection;
  std::vector<StickerPack> packs;
  std::vector<LevelReward> rewards;
  std::vector<TokenChest> chests;
  std::vector<TokenExchange> exchanges;
  std::vector<Capstone> capstones;
  economy::SingleReward introReward;
  UIConfig ui;
};

}  // namespace stickers
