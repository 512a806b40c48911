#pragma once

#include "base/describe_fwd.h"
#include "engine/core/object.h"
#include "engine/math/vectors.h"
#include "rules/cards/rank_and_suit.h"

namespace engine {
class Sprite;
struct TextStyle;
}  // namespace engine

namespace board {

// What a face shows below its rank, in card units: 200 by 280, from the upper left corner.
struct FaceLayout {
  static void Describe(base::Describing<FaceLayout>& type);
  bool operator==(const FaceLayout&) const = default;

  engine::Vec2 suitAt{100, 188};
  // 0 leaves the lower half empty.
  float suitWidth = 122;
  // Jack, queen and king show their portrait in place of the big suit.
  bool court = true;
};

// The fronts of the cards, each one picture that turns and flies in one piece.
struct CardFaces {
  static engine::Ref<engine::Sprite> Of(rules::RankAndSuit face, const FaceLayout& layout = {});
  // Absent for a hash that has no face.
  static engine::Ref<engine::Sprite> OfHash(int cardHash);

  static engine::Ref<engine::Sprite> SuitSign(rules::CardSuit suit);
  // "A", "2" ... "K", and the letters in which a suit writes it.
  static std::string RankText(rules::CardRank rank);
  static engine::TextStyle RankStyle(rules::CardSuit suit, float size);
};

}  // namespace board
