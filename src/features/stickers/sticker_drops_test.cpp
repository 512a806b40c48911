/*
 * Checks how packs are drawn and how drawn stickers are laid out. The pack tests share a fixture
 * with two stickers of one rarity and one of another, and a random source with a fixed seed, so a
 * run can be repeated. The record and the random source carry over between draws within a test.
 */
#include "features/stickers/sticker_drops.h"

#include <gmock/gmock.h>

#include "engine_support/testing/game_fixture.h"
#include "features/stickers/screens/pack_opening.h"
#include "features/stickers/sticker_record.h"

namespace stickers {
namespace {

using enum StickerRarity;
using enum StickerStatus;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class StickerDrops : public engine_support::GameTest {
 protected:
  std::vector<std::string> Draw(std::vector<StickerPackContent> contents) {
    const StickerPack pack{.type = economy::RewardType::StickerPack02, .contents = std::move(contents)};
    std::vector<std::string> names;
    for (const Sticker* each : DropStickers(pack, {&a, &b, &rare}, record, random)) names.push_back(each->reference);
    return names;
  }

  const Sticker a{"a", Star1};
  const Sticker b{"b", Star1};
  const Sticker rare{"rare", Star2};
  StickerCollectionRecord record;
  base::Random random{1};
};

TEST_F(StickerDrops, APackFallsShortRatherThanRepeatASticker) {
  // The first slot asks for 0 stickers and just shifts the index. The second asks for 3 of a
  // rarity that has 2, so its third draw fails: slot 1, draw 3 gives "#1-3".
  EXPECT_THAT(Draw({{0, {{.rarity = Star2, .weight = 1}}}, {3, {{.rarity = Star1, .weight = 1}}}}),
              UnorderedElementsAre("a", "b"));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Drop pool is empty! Pack: StickerPack02#1-3")));
}

TEST_F(StickerDrops, FiltersAreDroppedOnlyWhenNoDropHasACandidate) {
  const StickerPackContent onlyNew{1, {{UnObtained, Star1, 1000}, {UnObtained, Star2, 1}}};
  record.AddSticker("a");
  record.AddSticker("b");
  // The drop of weight 1000 has no unobtained sticker left, so the one of weight 1 wins.
  EXPECT_THAT(Draw({onlyNew}), ElementsAre("rare"));
  record.AddSticker("rare");
  EXPECT_THAT(Draw({onlyNew}), ElementsAre(testing::AnyOf("a", "b")));
}

TEST_F(StickerDrops, DropsComeByTheirWeightsAndTheLastWithoutAny) {
  int rares = 0;
  for (int draw = 0; draw < 1000; ++draw)
    rares += Draw({{1, {{anyStatus, Star1, 1}, {anyStatus, Star2, 3}}}})[0] == "rare";
  // Weights 1 and 3 give the rare one 3/4 of 1000 draws, or 750. The standard deviation is about
  // 14, so 40 leaves nearly three of them.
  EXPECT_NEAR(rares, 750, 40);
  EXPECT_THAT(Draw({{1, {{.rarity = Star1}, {.rarity = Star2}}}}), ElementsAre("rare"));
}

TEST(StickerGrid, HasTwoRowsAndStaysInsideItsRectangle) {
  using engine::Vec2;
  EXPECT_THAT(GetGridAnchoredPositions(1, Vec2(1000)), ElementsAre(Vec2(0, 165)));
  EXPECT_THAT(GetGridAnchoredPositions(3, Vec2(1000)), ElementsAre(Vec2(-175, 165), Vec2(175, 165), Vec2(-175, -165)));
  // Four columns at the spacing of 350 seen above would put the last one at 525, outside the half
  // width of 500. They move closer instead.
  EXPECT_EQ(GetGridAnchoredPositions(8, Vec2(1000)).back(), Vec2(468, -165));
}

}  // namespace
}  // namespace stickers
