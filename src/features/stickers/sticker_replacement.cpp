/*
 * Swaps sticker packs for other rewards while no collection runs, by a table from the settings.
 * CanReplaceReward decides and ReplaceReward then does the swap, both through GetReplacement.
 */
#include "features/stickers/sticker_replacement.h"

#include "base/type.h"
#include "features/stickers/sticker_model.h"

namespace stickers {

using economy::RewardType;
using economy::SingleReward;

SETTINGS_SECTION(StickerReplacementSettings);

DESCRIBE(StickerReplacement) {
  type.FIELD(stickerType).FIELD(replacement);
}

DESCRIBE(StickerReplacementSettings) {
  type.FIELD(replacements);
}

// The first matching row wins, so a second row for the same type has no effect.
std::optional<SingleReward> StickerReplacementSettings::GetReplacement(RewardType stickerType) const {
  const auto row = std::ranges::find(replacements, stickerType, &StickerReplacement::stickerType);
  return row == replacements.end() ? std::nullopt : std::optional(row->replacement);
}

bool StickerCollectionRewardProvider::CanReplaceReward(RewardType type) const {
  return economy::IsStickerPack(type) && !StickerCollectionModel::Running() &&
         Settings::Get<StickerReplacementSettings>().GetReplacement(type);
}

SingleReward StickerCollectionRewardProvider::ReplaceReward(const SingleReward& reward) {
  const auto each = Settings::Get<StickerReplacementSettings>().GetReplacement(reward.type);
  // The amounts multiply: 3 packs with a replacement of 50 give 150. Without a row the reward
  // comes back unchanged.
  return each ? SingleReward(each->type, each->amount * reward.amount) : reward;
}

}  // namespace stickers
