/*
 * Plays levels at random and works out from the rules which pictures and texts a card should
 * carry, then compares them with what the scene shows. PlayLevel hands CheckLooks to PlayAtRandom
 * as the check to run. CheckLooks asks DueOn for the expected names, which passes cards on the
 * tableau to a helper for their kind, and sets them against SeenOn. It also tallies locks and link
 * strings over the whole mat, which finds leftovers that belong to no card. Differences are
 * gathered as readable text instead of stopping at the first one.
 */
#include <fmt/core.h>
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "board/cards/card_faces.h"
#include "engine/drawing/renderer.h"
#include "rules/special/all_cards.h"
#include "special_cards/linked/link_string.h"
#include "special_cards/testing/kind_in_levels.h"

namespace special_cards {
namespace {

using namespace engine;
using namespace rules;
using Names = std::vector<std::string>;

// Plays the shipped levels that have a kind of card, and compares what is drawn on the cards with the rules.
class BlockersInLevels : public KindInLevels {
 private:
  Problems PlayLevel(int ordinal, int seed) override {
    Play(ordinal, seed);
    // The random seed is fixed by level and round, so a failure can be played again: level 7 in
    // round 2 gives 2007. Pairs stay distinct while ordinals are below 1000.
    return PlayAtRandom(1000 * seed + ordinal, 70, [this] { return CheckLooks(); });
  }

  Problems CheckLooks() {
    // Animations get half a second to settle first, because a half-finished one would differ from
    // the rules without being wrong.
    Run(0.5f);
    Problems problems;
    int locks = 0;
    int linkedCards = 0;
    for (const Ref<board::CardController>& view : Mat().GetAllCardControllers()) {
      const CardPtr& card = view->Card();
      const std::optional<Names> due = DueOn(card);
      // No value means that the kind is not checked, while an empty list means that nothing may be
      // seen on the card. Cards that are face down or not in effect are passed over.
      if (due && view->IsEffective() && card->IsFacingUp() && SeenOn(card) != *due)
        problems.push_back(fmt::format("{} shows {}, not {}", card->ToString(), SeenOn(card), *due));
      if (Is<LinkedBlockerCard>(card) && HasPartnerOnTableau(*As<LinkedBlockerCard>(card))) ++linkedCards;
      if (!Is<MovingLockBlockerCard>(card) || !HasActiveBlocker(card)) continue;
      ++locks;
      if (!HasLockOn(*view)) problems.push_back(card->ToString() + " has no lock");
    }
    // HasLockOn finds a lock that is missing or out of place, but not one too many. With two
    // blocked cards and three locks in sight, only this count tells.
    if (std::ssize(Seen(*Mat().Owner().Find("MovingLocks"))) != locks) problems.emplace_back("A lock is left over");
    const auto strings =
        std::ranges::count_if(Mat().Owner().Below<LinkString>(), [](const auto& each) { return each->IsEffective(); });
    // One string joins two cards, so three strings need six linked cards. A card whose partner has
    // left the tableau was not counted above and must have no string.
    if (2 * strings != linkedCards) problems.push_back(fmt::format("{} strings join {} cards", strings, linkedCards));
    return problems;
  }

  bool HasPartnerOnTableau(const LinkedBlockerCard& card) const {
    return Rules().Tableau().Contains(card) && Rules().Tableau().Contains(card.GetConnectedCard(true));
  }

  bool HasLockOn(const board::CardController& view) const {
    // An inactive lock does not count, and an active one must lie less than one unit from the
    // card. Which lock it is does not matter here.
    return std::ranges::any_of(Mat().Owner().Find("MovingLocks")->Children(), [&](const Ref<SceneObject>& lock) {
      return lock->IsActive() && glm::distance(lock->Place().Position(), view.Place().Position()) < 1;
    });
  }

  // Nothing for the kinds that this test doesn't know.
  std::optional<Names> DueOn(const CardPtr& card) const {
    using enum CardType;
    // SuitCard is among the tested kinds but not in this set, so its levels are checked only
    // through the other cards in them and the tallies. LocationCard is the reverse: it has no run
    // of its own and is checked where it turns up.
    constexpr CardTypes known{BombCard,       ChocolateCard, ConveyorCard, FlyingCard,
                              LocationCard,   LiquoriceCard, LinkedCard,   StrictColorLinkedCard,
                              MovingLockCard, ShifterCard,   ShyCard,      MysteryCard};
    if (!known.Has(card->Type())) return std::nullopt;
    // A known card away from the tableau must have shed its decoration, hence the empty list.
    return Rules().Tableau().Contains(card) ? DueOnTableau(card, Rules().Tableau().IsOnTop(card)) : Names{};
  }

  // The order of the cases matters. Bombs, conveyors and shifters have a look of their own whether
  // or not they are blocked, so they come before isBlocked decides. A dispelled shy card and an
  // inactive pedestal fall through to the later cases.
  static Names DueOnTableau(const CardPtr& card, bool isUncovered) {
    const bool isBlocked = HasActiveBlocker(card);
    if (const auto* bomb = As<BombCard>(card)) return DueOnBomb(*bomb);
    if (const auto* conveyor = As<ConveyorBlockerCard>(card)) return DueOnConveyor(*conveyor);
    if (const auto* shifter = As<ShifterCard>(card))
      return isUncovered ? DueOnShifter(*shifter) : Names{"shifter-down"};
    if (const auto* shy = As<ShyBlockerCard>(card); shy && !shy->IsDispelled())
      return {isBlocked || !isUncovered ? "shy-closed" : "shy-open"};
    // The remainder picks one of five pedestal pictures by card id: id 12 in group 1 gives
    // "moving-lock-pedestal-1-2".
    if (const auto* pedestal = As<MovingLockBlockerCard>(card); pedestal && pedestal->IsPedestalActive())
      return {fmt::format("moving-lock-pedestal-{}-{}", pedestal->GroupId(), card->Id().value % 5)};
    if (Is<LinkedBlockerCard>(card)) return {isBlocked ? "linked-blocked" : "linked-free"};
    if (Is<FlyingLocationCard>(card)) return {"flying-place"};
    return isBlocked ? DueOnBlocker(card) : Names{};
  }

  static Names DueOnBlocker(const CardPtr& card) {
    if (const auto* liquorice = As<LiquoriceBlockerCard>(card))
      return {fmt::format("liquorice-{}", liquorice->RemainingLevels())};
    if (const auto* flying = As<FlyingBlockerCard>(card)) {
      // Wings are drawn in sizes up to 3, so a health of 5 shows size 3 and a health of 2 shows
      // size 2.
      const int size = std::min(flying->BlockerHealth(), 3);
      return {fmt::format("flying-wing-left-{}", size), fmt::format("flying-wing-right-{}", size)};
    }
    if (const auto* chocolate = As<ChocolateBlockerCard>(card)) {
      const Names bars{"chocolate-heart", "chocolate-diamond", "chocolate-spade", "chocolate-club"};
      // The distance from AnyHeart is used as the index, so the enum must list heart, diamond,
      // spade and club in a row, as the names do. A condition outside these four makes at() throw.
      return {bars.at(static_cast<int>(chocolate->ActivationCondition()) -
                      static_cast<int>(ActivationCondition::AnyHeart))};
    }
    return {"mystery-mark"};
  }

  static Names DueOnBomb(const BombCard& bomb) {
    // The index is the timer, capped at 4: 0 and 1 give "bomb-now", 2 and 3 "bomb-soon", and 7
    // becomes 4 and gives "bomb-slow". The bounds must agree with StateName in the bomb's
    // controller.
    const Names byTimer{"bomb-now", "bomb-now", "bomb-soon", "bomb-soon", "bomb-slow"};
    return {bomb.IsTicking() ? byTimer.at(std::min(bomb.Timer(), 4)) : "bomb-sleep", std::to_string(bomb.Timer())};
  }

  static Names DueOnConveyor(const ConveyorBlockerCard& card) {
    const std::string arrow = fmt::format("conveyor-{}-{}", card.ConveyorType() == ConveyorType::RankUp ? "up" : "down",
                                          IsRed(card.Suit()) ? "red" : "black");
    return {"conveyor-belt", arrow, arrow, arrow};
  }

  static Names DueOnShifter(const ShifterCard& card) {
    const RankAndSuit next = card.PreviewRankAndSuit();
    return {IsRed(next.Suit) ? "shifter-preview-red" : "shifter-preview-black",
            board::CardFaces::SuitSign(next.Suit)->Name(), board::CardFaces::RankText(next.Rank)};
  }
};

using LongBlockers = BlockersInLevels;

TEST_P(BlockersInLevels, AgreeWithTheRulesWheneverTheBoardRests) {
  PlayLevels(1, 1);
}

// LongBlockers is the same fixture under a second suite name, so the long run can be selected or
// left out by a test filter.
TEST_P(LongBlockers, AgreeWithTheRulesInEveryLevel) {
  PlayLevels(SIZE_MAX, 3);
}

const auto kinds = testing::Values(CardType::BombCard, CardType::ChocolateCard, CardType::ConveyorCard,
                                   CardType::FlyingCard, CardType::LiquoriceCard, CardType::MysteryCard,
                                   CardType::LinkedCard, CardType::StrictColorLinkedCard, CardType::MovingLockCard,
                                   CardType::ShifterCard, CardType::ShyCard, CardType::SuitCard);
INSTANTIATE_TEST_SUITE_P(, BlockersInLevels, kinds, KindInLevels::NameOfKind);
INSTANTIATE_TEST_SUITE_P(, LongBlockers, kinds, KindInLevels::NameOfKind);

}  // namespace
}  // namespace special_cards
