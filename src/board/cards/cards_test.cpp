#include <gmock/gmock.h>

#include "base/errors.h"
#include "board/cards/card_collect_vfx.h"
#include "board/cards/card_faces.h"
#include "board/cards/card_utils.h"
#include "board/cards/cards_animation_queue.h"
#include "engine/testing/engine_fixture.h"
#include "rules/cards/regular_card.h"
#include "rules/special/plus/plus_card.h"
#include "rules/special/ufo/ufo_cards.h"

namespace board {
namespace {

using namespace rules;
using testing::ElementsAre;

using CardHashTest = engine::EngineTest;

TEST_F(CardHashTest, NamesEveryFace) {
  EXPECT_EQ(CardUtils::GetCardHash(RegularCard({1}, {CardRank::K, CardSuit::Diamonds})), 1036);
  EXPECT_EQ(CardUtils::GetCardHash(CardType::StrictColorCard, SuitColor::Black, CardRank::K), 4377);
  EXPECT_EQ(CardUtils::GetCardHash(PlusCard({2}, 3)), 2306);
  UfoRepairCard repair({3}, {CardRank::A, CardSuit::Hearts});
  EXPECT_EQ(CardUtils::GetCardHash(repair), 256);
  repair.FaceUp();
  EXPECT_EQ(CardUtils::GetCardHash(repair), 3584);
  EXPECT_THROW(CardUtils::GetCardTypeOffset(CardType::BombCard), base::ArgumentOutOfRangeError);

  EXPECT_EQ(CardUtils::CardNames().size(), 106u);
  EXPECT_EQ(CardUtils::GetCardName(4352), "Ace of Red Suit");
  EXPECT_EQ(CardUtils::GetCardName(2817), "Unknown");
  EXPECT_EQ(CardUtils::WithUnicodeSuitSymbol(CardUtils::GetCardName(780)), "King of ♠Spades");
  EXPECT_EQ(CardUtils::WithUnicodeSuitSymbol("Ace of Red Suit"), "Ace of Red Suit");
  for (const auto& [hash, name] : CardUtils::CardNames()) EXPECT_TRUE(CardFaces::OfHash(hash)) << name;
}

TEST(CardCollectVfxTest, GrowsWithTheRunAndFollowsUndo) {
  CardCollectVfx run;
  EXPECT_FALSE(run.Clear());
  EXPECT_EQ(run.Clear(), "vfx_card_collect_3");
  run.Draw();
  EXPECT_FALSE(run.Clear());
  run.UndoClear();
  run.UndoDraw();
  EXPECT_EQ(run.Clear(), "vfx_card_collect_4");
  for (int more = 0; more < 20; ++more) run.Clear();
  EXPECT_EQ(run.Clear(), "vfx_card_collect_10");
}

class AnimationQueueTest : public engine::EngineTest {
 protected:
  base::Routine Play(std::string name) {
    story.push_back(name + " starts");
    co_yield engine::Wait::Seconds(1);
    story.push_back(name + " ran out");
  }

  void Enqueue(const std::string& name, int batch) {
    const auto end = [this, name] { story.push_back(name + " ends"); };
    queue.Enqueue(std::make_shared<CardControllerAnimation>(*card, Play(name), end, batch));
  }

  engine::Ref<engine::Component> card = engine::SceneObject::Create("Card")->Add<engine::Component>();
  CardsAnimationQueue queue{*card};
  std::vector<std::string> story;
};

TEST_F(AnimationQueueTest, PlaysThoseOfOneMoveInTurn) {
  Enqueue("a", 1);
  Enqueue("b", 1);
  EXPECT_THAT(story, ElementsAre("a starts"));
  Run(3);
  EXPECT_THAT(story, ElementsAre("a starts", "a ran out", "a ends", "b starts", "b ran out", "b ends"));
  EXPECT_FALSE(queue.IsBusy());
}

TEST_F(AnimationQueueTest, ANewerMoveFinishesTheOlderAtOnce) {
  Enqueue("a", 1);
  Enqueue("b", 1);
  Enqueue("c", 2);
  EXPECT_THAT(std::exchange(story, {}), ElementsAre("a starts", "a ends", "b ends", "c starts"));
  Run(3);
  EXPECT_THAT(story, ElementsAre("c ran out", "c ends"));
}

TEST_F(AnimationQueueTest, DropsWhatAHiddenCardGetsAndWorksAgainWhenItIsShown) {
  Enqueue("a", 1);
  card->Owner().SetActive(false);
  Enqueue("b", 1);
  card->Owner().SetActive(true);
  Enqueue("c", 2);
  Run(2);
  EXPECT_THAT(story, ElementsAre("a starts", "a ends", "c starts", "c ran out", "c ends"));
}

}  // namespace
}  // namespace board
