#pragma once

#include "contracts/economy/reward_type.h"

namespace stickers {

// For the console. All but OpenPack, ResetEvent and AddTokens do nothing without a collection.
struct StickerCollectionCheats {
  static void ShowDebug();
  static void OpenPack(economy::RewardType pack);
  // The first one that isn't claimed yet.
  static void CompleteSet();
  static void CompleteCollection();
  static void ClearCollection();
  static void ResetEvent();
  static void AddTokens();
  static void DeactivateModel();
};

}  // namespace stickers
