/*
 * Maps the collection's settings to their payload keys and looks things up in them. Lookups that
 * go through Get() use the tuned values, while those that read a member directly answer from the
 * object they are called on. Set is the gate for a payload: it compares the number of sets before
 * handing the payload on, and GetSetReward relies on that.
 */
#include "features/stickers/sticker_config.h"

#include "base/lists.h"
#include "base/type.h"
#include "framework/logging.h"

namespace stickers {

using economy::SingleReward;

DESCRIBE(LevelReward) {
  type.FIELD(multiplier, {.key = "Multiplier"}).FIELD(difficulty, {.key = "Difficulty"});
  type.FIELD(rewards, {.key = "Rewards"});
}

DESCRIBE(TokenChest) {
  type.FIELD(tokenCost, {.key = "TokenCost"}).FIELD(packs, {.key = "Packs"}).FIELD(rewards, {.key = "Rewards"});
}

std::vector<SingleReward> TokenChest::Contents() const {
  std::vector<SingleReward> all = packs;
  all.insert(all.end(), rewards.begin(), rewards.end());
  return all;
}

DESCRIBE(TokenExchange) {
  type.FIELD(rarity, {.key = "Rarity"}).FIELD(amount, {.key = "Amount"});
}

DESCRIBE(Capstone) {
  type.FIELD(reward, {.key = "Reward"});
}

DESCRIBE(UIConfig) {
  type.FIELD(titleKey).FIELD(collectionFeedLocalizationKey).FIELD(playWidget).FIELD(introPopup).FIELD(outroPopup);
  type.FIELD(mainPopup).FIELD(setPopup).FIELD(infoPopup).FIELD(tokenPopup).FIELD(debugPopup).FIELD(rewardPopup);
  type.FIELD(burstEffect);
}

DESCRIBE(StickerCollectionConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(collection, {.key = "Collection"}).FIELD(packs, {.key = "Packs"}).FIELD(rewards, {.key = "Rewards"});
  type.FIELD(chests, {.key = "Chests"}).FIELD(exchanges, {.key = "Exchanges"}).FIELD(capstones, {.key = "Capstones"});
  type.FIELD(introReward, {.key = "IntroReward"}).FIELD(ui);
}

// The pointers lead into this object's own `collection`, so they are good only while the config
// lives and that vector stays unchanged.
Stickers StickerCollectionConfig::GetStickers() const {
  Stickers all;
  for (const StickerSet& set : collection) {
    for (const Sticker& sticker : set.stickers) all.push_back(&sticker);
  }
  return all;
}

const StickerPack* StickerCollectionConfig::GetPackView(economy::RewardType type) const {
  return base::FindBy(packs, &StickerPack::type, type);
}

const economy::RoundedReward& StickerCollectionConfig::GetSetReward(int32_t setId) const {
  // Id 1 reads index 0. An id of 0 or one past the last set makes at() throw.
  return Get().collection.at(static_cast<size_t>(setId - 1)).reward;
}

std::optional<std::vector<SingleReward>> StickerCollectionConfig::GetLevelRewards(
    int32_t multiplier, levels::LevelDifficulty difficulty) const {
  // The first row that matches both values wins. No match gives an absent result, which differs
  // from a row whose list is empty.
  for (const LevelReward& row : Get().rewards) {
    if (row.multiplier == multiplier && row.difficulty == difficulty) return row.rewards;
  }
  return {};
}

int32_t StickerCollectionConfig::GetExchangeTokens(StickerRarity rarity) const {
  const TokenExchange* exchange = base::FindBy(Get().exchanges, &TokenExchange::rarity, rarity);
  // A rarity without a row pays 0 tokens.
  return exchange ? exchange->amount : 0;
}

void StickerCollectionConfig::Set(engine::Ref<liveops::LiveopsConfig> config, const std::string& payload) {
  const auto remote = config.As<StickerCollectionConfig>();
  // Ids come from the shipped sets: with 9 of them, a payload of 8 would make GetSetReward(9)
  // throw. Extra sets do no harm, as no id reaches them.
  if (remote && remote->collection.size() < collection.size()) {
    return framework::Log::Warning("[StickerCollection] The payload has too few sets, and is ignored.");
  }
  LiveopsConfigOf::Set(std::move(config), payload);
}

}  // namespace stickers
