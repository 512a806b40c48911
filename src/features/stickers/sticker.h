#pragma once
// What a collection is made of. A collection's content lists them in its config.

#include <array>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "contracts/economy/single_reward.h"

namespace stickers {

ENUM(StickerRarity, Star1 = 0, Star2 = 1, Star3 = 2, Star4 = 3, Star5 = 4)

// A sticker has one of the first pair and one of the second. As a filter it names all that it lets pass.
FLAGS(StickerStatus, UnObtained = 1, Obtained = 2, UnObserved = 4, Observed = 8)

inline constexpr StickerStatus neverDrawn = StickerStatus::UnObtained | StickerStatus::UnObserved;
inline constexpr StickerStatus anyStatus = StickerStatus::UnObtained | StickerStatus::Obtained;

// Whether the two share any bit.
constexpr bool HasFlagFast(StickerStatus status, StickerStatus flag) {
  return (status & flag) != StickerStatus{};
}

inline constexpr std::array packTypes{economy::RewardType::StickerPack01, economy::RewardType::StickerPack02,
                                      economy::RewardType::StickerPack03, economy::RewardType::StickerPack04,
                                      economy::RewardType::StickerPack05};

// The name by which saves and the server know a sticker.
using StickerReference = std::string;

struct Sticker {
  static void Describe(base::Describing<Sticker>& type);

  StickerReference reference{};
  StickerRarity rarity{};
  // Its outline is the picture of this name with "-missing".
  std::string sprite{};
  std::string nameKey{};
};

using Stickers = std::vector<const Sticker*>;

struct StickerSet {
  static void Describe(base::Describing<StickerSet>& type);

  bool Holds(const Sticker* sticker) const;

  std::string titleKey{};
  std::string faceSprite{};
  std::string sideSprite{};
  economy::RoundedReward reward{};
  std::vector<Sticker> stickers{};
};

struct StickerPackDrop {
  static void Describe(base::Describing<StickerPackDrop>& type);

  StickerStatus filter = anyStatus;
  StickerRarity rarity{};
  int32_t weight = 0;
};

// So many stickers of a pack, each drawn by the same table.
struct StickerPackContent {
  static void Describe(base::Describing<StickerPackContent>& type);

  int32_t quantity = 0;
  std::vector<StickerPackDrop> droptable{};
};

struct StickerPack {
  static void Describe(base::Describing<StickerPack>& type);

  economy::RewardType type{};
  // The templates in which it is found in a level, and in which it is opened.
  std::string reference{};
  std::string referenceUI{};
  std::vector<StickerPackContent> contents{};
};

}  // namespace stickers
