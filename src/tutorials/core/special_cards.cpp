// One special card each: it is lit, a text says what it does, and a tap ends that. Without its card, a lesson shows
// nothing.

#include "rules/cards/wildcard.h"
#include "rules/events/special_card_events.h"
#include "rules/special/all_cards.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using namespace rules;
using base::Routine;

// Runs a short lesson on a card with a special rule once the game has started. The base class
// fixes the order in Flow, and a subclass supplies ExplainBlockerCard, which looks for its card on
// the tableau and turns it into a Routine. A lookup that finds nothing gives null, and null
// becomes an empty Routine, so Flow needs no test for a missing card. Lessons that wait or show
// several texts are coroutines; the others look once, at the call.
class CardIntroduction : public CoreTutorial {
 protected:
  virtual Routine ExplainBlockerCard() = 0;

  Routine Explain(const CardPtr& card, std::string_view key, ScreenPos place) {
    return card ? Say(key, place).WithConfirm().At(Card(card)).UntilTap() : Routine();
  }

  template <class Linked>
  Routine ExplainLink(std::string_view key, ScreenPos place) {
    // Asking for the first card of the link gives the pair one fixed starting end. Both ends must
    // be there: a first card whose partner is null gives an empty Routine, just like no card at
    // all.
    const auto card = FirstOnTop<Linked>(&Linked::IsFirstCardInLink);
    const CardPtr partner = card ? card->GetConnectedCard(false) : nullptr;
    return partner ? Say(key, place).WithConfirm().At(Cards(card, partner)).UntilTap() : Routine();
  }

  template <class Blocker>
  CardPtr FirstWithBlocker(bool isActive) const {
    return FirstOnTop<Blocker>([isActive](const Blocker& card) { return card.IsBlockerActive() == isActive; });
  }

 private:
  Routine Flow() final {
    co_yield WaitForTheGameToStart();
    co_yield ExplainBlockerCard();
  }
};

class BombBlockerCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<BombCard>(&BombCard::IsTicking), "Tutorials.Gameplay.BombBlockerCard", NextToHost);
  }
};

class FlyingBlockerCardIntroductionTutorial final : public CardIntroduction {
  static constexpr float secondsToLand = 1;

  // When no active card is on top, the first text is left out, but the flying event must still
  // come before the second stage.
  Routine ExplainBlockerCard() override {
    // The tap that ends the first text may be the one that sends the card flying.
    co_yield engine_support::WaitForAll(
        engine_support::WaitForEvent<FlyingCardTriggeredEvent>(),
        Explain(FirstWithBlocker<FlyingBlockerCard>(true), "Tutorials.Gameplay.FlyingBlockerCard1", NextToHostRight));
    // Searched anew by state after the flight, so this is an inactive card on top, not a pointer
    // kept from the first text.
    const CardPtr landed = FirstWithBlocker<FlyingBlockerCard>(false);
    if (!landed) co_return;
    co_yield Pause(secondsToLand);
    // The card may have left the tableau during the pause, and the text needs one that is still
    // there.
    if (!Simulator().Tableau().Contains(landed)) co_return;
    co_yield Explain(landed, "Tutorials.Gameplay.FlyingBlockerCard2", NextToHostRight);
  }
};

class Level100SuitCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<SuitCard>(), "Tutorials.Gameplay.SuitCard", NextToHost);
  }
};

class Level140TableauWildcardCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<Wildcard>(), "Tutorials.Gameplay.TableauFish", NextToHost);
  }
};

class Level160MysteryCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<MysteryCard>(), "Tutorials.Gameplay.MysteryCard", NextToHostRight);
  }
};

class Level190TableauColorBombCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(Simulator().Tableau().Find(&Is<ColorBombCard>), "Tutorials.Gameplay.TableauCB", NextToHost);
  }
};

class Level41ConveyorDownIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<ConveyorBlockerCard>(), "Tutorials.Gameplay.ConveyorDown", Bottom);
  }
};

class Level60LinkedCardsIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return ExplainLink<LinkedBlockerCard>("Tutorials.Gameplay.LinkedCards", NextToHost);
  }
};

class StrictLinkedCardIntroTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return ExplainLink<StrictColorLinkedBlockerCard>("Tutorials.Tooltips.StrictLinkedCards.Description",
                                                     NextToHostRight);
  }
};

class Level80ChocolateCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<ChocolateBlockerCard>(), "Tutorials.Gameplay.Chocolate", Top);
  }
};

class LiquoriceCardIntroductionTutorial final : public CardIntroduction {
 public:
  // One belt picks the single text and any other number the double one, so 2 gives
  // DoubleLiquorice.
  explicit LiquoriceCardIntroductionTutorial(int32_t belts)
      : tutorialText(belts == 1 ? "Tutorials.Gameplay.Liquorice" : "Tutorials.Gameplay.DoubleLiquorice") {}

 private:
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<LiquoriceBlockerCard>(), tutorialText, NextToHostRight);
  }

  // A view is enough here, because both keys are string literals and live as long as the program.
  std::string_view tutorialText;
};

class MovingLockBlockerCardIntroductionTutorial final : public CardIntroduction {
  // Each lookup runs only when the text before it has ended, so the three stages follow the lock
  // as it changes: on, off, on. The card may differ from stage to stage.
  Routine ExplainBlockerCard() override {
    co_yield ExplainOne(/*isLocked=*/true, "Tutorials.Gameplay.MovingLockBlockerCard1");
    co_yield ExplainOne(/*isLocked=*/false, "Tutorials.Gameplay.MovingLockBlockerCard2");
    co_yield ExplainOne(/*isLocked=*/true, "Tutorials.Gameplay.MovingLockBlockerCard3");
  }

  Routine ExplainOne(bool isLocked, std::string_view key) {
    const CardPtr card = FirstWithBlocker<MovingLockBlockerCard>(isLocked);
    // Returns End() here, not the empty Routine that Explain gives for null. The test also
    // protects the slot lookup below, which needs a card.
    if (!card) return End();
    // The side depends on where the card lies: X = 120 gives NextToHost, while X = -120 and X = 0
    // give NextToHostRight.
    const bool liesRight = Simulator().Tableau().GetSlot(card)->Position.X > 0;
    return Explain(card, key, liesRight ? NextToHost : NextToHostRight);
  }
};

class MovingLockBlockerMultiLockTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    rules::Cards locked = Simulator().Tableau().GetCardsOnTop();
    // A card that fails either test is dropped. With three moving locks on top, one of them
    // already open, two stay and are lit together.
    std::erase_if(locked, [](CardRef card) { return !Is<MovingLockBlockerCard>(card) || !HasActiveBlocker(card); });
    if (locked.empty()) return {};
    return Say("Tutorials.Gameplay.SourBearGang", Bottom).WithConfirm().At(Cards(locked)).UntilTap();
  }
};

class ShyBlockerCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    // Goes from the left and takes the first card that is on top: if the leftmost is covered and
    // the next two are free, the second is explained.
    for (const CardPtr card : Simulator().Tableau().GetCardsOfTypeFromTheLeft<ShyBlockerCard>()) {
      if (Simulator().Tableau().IsOnTop(card)) return Explain(card, "Tutorials.Gameplay.ShyBlockerCard", Top);
    }
    return {};
  }
};

class SodaCannonCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    const CardPtr cannon = FirstWithBlocker<SodaCannonCard>(true);
    if (!cannon) return {};
    // Built by hand because Explain ends on UntilTap, and this text ends on UntilBlockedTap.
    return Say("Tutorials.Gameplay.SodaCannon", Top).WithConfirm().At(Card(cannon)).UntilBlockedTap();
  }
};

class StickyHandBlockerCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<StickyHandCard>(), "Tutorials.Gameplay.StickyHandBlockerCard", NextToHostRight);
  }
};

class StrictColorCardIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    return Explain(FirstOnTop<StrictColorCard>(), "Tutorials.Gameplay.StrictColorCard", NextToHost);
  }
};

class TableauUfoIntroductionTutorial final : public CardIntroduction {
  Routine ExplainBlockerCard() override {
    // The card is picked once and then watched frame by frame until it faces up. A null card skips
    // the loop, and Explain returns an empty Routine.
    const CardPtr card = FirstOnTop<UfoRepairCard>();
    while (card && !card->IsFacingUp()) co_yield base::nextFrame;
    co_yield Explain(card, "Tutorials.Gameplay.TableauUFO", NextToHost);
  }
};

// The classes above sit in an unnamed namespace, so these objects are their only use. A new lesson
// needs its own line here.
const Lesson<BombBlockerCardIntroductionTutorial> bomb;
const Lesson<FlyingBlockerCardIntroductionTutorial> flying;
const Lesson<Level100SuitCardIntroductionTutorial> suit;
const Lesson<Level140TableauWildcardCardIntroductionTutorial> tableauWildcard;
const Lesson<Level160MysteryCardIntroductionTutorial> mystery;
const Lesson<Level190TableauColorBombCardIntroductionTutorial> colorBomb;
const Lesson<Level41ConveyorDownIntroductionTutorial> conveyorDown;
const Lesson<Level60LinkedCardsIntroductionTutorial> linked;
const Lesson<StrictLinkedCardIntroTutorial> strictLinked;
const Lesson<Level80ChocolateCardIntroductionTutorial> chocolate;
const Lesson<LiquoriceCardIntroductionTutorial> liquorice;
const Lesson<MovingLockBlockerCardIntroductionTutorial> movingLock;
const Lesson<MovingLockBlockerMultiLockTutorial> movingLocks;
const Lesson<ShyBlockerCardIntroductionTutorial> shy;
const Lesson<SodaCannonCardIntroductionTutorial> sodaCannon;
const Lesson<StickyHandBlockerCardIntroductionTutorial> stickyHand;
const Lesson<StrictColorCardIntroductionTutorial> strictColor;
const Lesson<TableauUfoIntroductionTutorial> ufo;

}  // namespace
}  // namespace tutorials
