// The hold slot, taught on two cards that both fit the discard pile: clear one, hold it, clear the other, take it back.
// Each lesson leads through that once, and then lets the player repeat it with help.

#include "board/mat/mat_events.h"
#include "contracts/session/control_events.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using engine_support::WaitForAny;
using engine_support::WaitForEvent;
using rules::CardClearedEvent;
using rules::CardDrawnEvent;
using rules::CardHeldEvent;
using rules::CardUnHeldEvent;

class PairTutorial : public CoreTutorial {
 protected:
  struct Line {
    std::string_view key;
    ScreenPos place;
  };
  // The answers to what the player tries while repeating the lesson.
  struct Reactions {
    Line bothCleared;
    Line oneCleared;
    Line hold;
    Line clearTheOther;
    Line clearOne;
    Line draw;
    Line takeItBack;
  };

  // With fewer than two cards that fit, the pair stays as it is.
  void GetNextPair() {
    const rules::Cards fitting = CardsThatFit(LastDiscardedCard());
    if (fitting.size() < 2) return;
    first = fitting[0];
    second = fitting[1];
  }

  // Any other card counts as the second.
  void CountClear(const CardClearedEvent& event) {
    (rules::AreSameCard(event.Card, first) ? first : second) = nullptr;
    wasCardCleared = true;
  }

  bool IsOneGone() const { return !first != !second; }
  rules::CardPtr CardLeft() const { return first ? first : second; }

  // Until the player has drawn a card after the pair, or has been told to.
  Routine ManageActions(Reactions reactions, bool waitsForAnActionAfterTheDraw) {
    framework::CompositeDisposable handlers;
    framework::IEventBus& bus = Services::EventBus();
    handlers += bus.Listen<&PairTutorial::CountClear>(this);
    handlers += bus.Listen<CardHeldEvent>([this] { OnManagingCardHeld(); });
    handlers += bus.Listen<CardUnHeldEvent>([this] { OnManagingCardUnHeld(); });
    handlers += bus.Listen<CardDrawnEvent>([this] { OnManagingCardDrawn(); });
    isManagingActions = true;
    wasCardCleared = false;
    GetNextPair();
    const std::function<bool()> hasNews = [this, waitsForAnActionAfterTheDraw] {
      return wasCardCleared || (!isManagingActions && !waitsForAnActionAfterTheDraw);
    };
    while (isManagingActions) {
      co_yield WaitForAny(WaitForEvent<board::CardClickInputBlockedEvent>(),
                          WaitForEvent<session::UIInputBlockedEvent>(), base::Until(hasNews));
      if (isManagingActions) co_yield ReactToPlayerAction(reactions);
    }
  }

  rules::CardPtr first;
  rules::CardPtr second;
  bool wasCardCleared = false;
  bool endedOnADraw = false;

 private:
  GuidedStep Tell(const Line& line) { return Say(line.key, line.place); }

  Routine ReactToPlayerAction(const Reactions& say) {
    const bool areBothGone = !first && !second;
    const bool isHolding = !Simulator().HoldSlot().IsEmpty();
    if (std::exchange(wasCardCleared, false)) {
      Locks().LockHolding(false);
      opensStockAfterUnHold = areBothGone;
      return Tell(areBothGone ? say.bothCleared : say.oneCleared).UntilTap();
    }
    if (first && second) return Tell(say.clearOne).WithConfirm().At(Cards(first, second)).UntilLongBlockedTap();
    if (IsOneGone() && isHolding) {
      return Tell(say.clearTheOther).WithConfirm().At(Card(CardLeft())).UntilLongBlockedTap();
    }
    if (IsOneGone()) {
      Locks().LockHolding(false);
      return Tell(say.hold).At(DiscardPileAndHoldSlot()).Until<CardHeldEvent>();
    }
    if (isHolding) {
      Locks().LockHolding(false);
      return Tell(say.takeItBack).At(HoldSlot()).Until<CardUnHeldEvent>();
    }
    isManagingActions = false;
    Locks().Open(Location::StockPile);
    return Tell(say.draw).At(StockPile()).Until<CardDrawnEvent>();
  }

  void OnManagingCardHeld() {
    if (isManagingActions) Locks().LockHolding(true);
  }

  void OnManagingCardUnHeld() {
    if (!isManagingActions) return;
    Locks().LockHolding(true);
    if (std::exchange(opensStockAfterUnHold, false)) Locks().Open(Location::StockPile);
  }

  void OnManagingCardDrawn() {
    if (!std::exchange(isManagingActions, false)) return;
    GetNextPair();
    endedOnADraw = true;
  }

  bool isManagingActions = false;
  bool opensStockAfterUnHold = false;
};

// On two Kings.
class HoldSlotDoublesIntroductionTutorial final : public PairTutorial {
  static constexpr Reactions reactions{.bothCleared = {"Tutorials.Gameplay.HoldSlot.01EmptyHoldSlot", NextToHost},
                                       .oneCleared = {"Tutorials.Gameplay.HoldSlot.01Move5", Left},
                                       .hold = {"Tutorials.Gameplay.HoldSlot.01Move5", NextToHost},
                                       .clearTheOther = {"Tutorials.Gameplay.HoldSlot.01ClearCardsBoard", Bottom},
                                       .clearOne = {"Tutorials.Gameplay.HoldSlot.01ClearCardsBoard", NextToHost},
                                       .draw = {"Tutorials.Gameplay.HoldSlot.NoMatches", NextToHost},
                                       .takeItBack = {"Tutorials.Gameplay.HoldSlotClearSlot", NextToHost}};

  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    co_yield ForcedSequence();
    OnlyOpen(Location::Tableau);
    co_yield ManageActions(reactions, /*waitsForAnActionAfterTheDraw=*/false);
    Locks().LiftAll();
    if (!endedOnADraw) GetNextPair();
    while (IsGameRunning()) co_yield RemindAfterHalfAPair();
  }

  void OnlyOpen(Location location) { Locks().OpenOnly({location}); }
  void OnlyOpenHolding() { Locks().OpenOnly({Location::DiscardPile, Location::HoldSpot}); }

  Routine ForcedSequence() {
    rules::Cards kings = Simulator().Tableau().GetRemainingCards();
    std::erase_if(kings, [](rules::CardRef card) {
      return !rules::Is<rules::IRegularCard>(card) || !IsAKing(*rules::As<rules::IRegularCard>(card));
    });
    if (kings.size() < 2) co_yield End();

    Locks().LockUndo(true);
    OnlyOpen(Location::Nowhere);
    co_yield Say("Tutorials.Gameplay.HoldSlot.01Unlocked", Top).WithConfirm().At(HoldSlot()).UntilBlockedTap();
    OnlyOpenHolding();
    co_yield Say("Tutorials.Gameplay.HoldSlot.01TapHold", NextToHost)
        .At(DiscardPileAndHoldSlot())
        .Until<CardHeldEvent>();
    co_yield Say("Tutorials.Gameplay.HoldSlot.01TapUnhold", NextToHost).At(HoldSlot()).Until<CardUnHeldEvent>();
    OnlyOpen(Location::Tableau);
    co_yield Say("Tutorials.Gameplay.HoldSlotClearUndo", Top).At(Cards(kings[0], kings[1])).Until(WaitForAClear());
    OnlyOpenHolding();
    co_yield Say("Tutorials.Gameplay.HoldSlot.01HoldKing", NextToHost)
        .At(DiscardPileAndHoldSlot())
        .Until<CardHeldEvent>();
    OnlyOpen(Location::Tableau);
    const rules::CardPtr otherKing = FirstOnTop<rules::IRegularCard>(&IsAKing);
    co_yield Say("Tutorials.Gameplay.HoldSlot.01ClearKing", Top).At(Card(otherKing)).Until(WaitForAClear());
    OnlyOpenHolding();
    co_yield Say("Tutorials.Gameplay.HoldSlotClearSlot", NextToHost).At(HoldSlot()).Until<CardUnHeldEvent>();
    OnlyOpen(Location::StockPile);
    co_yield Say("Tutorials.Gameplay.HoldSlot.NoMatches", NextToHost).At(StockPile()).Until<CardDrawnEvent>();
  }

  static bool IsAKing(const rules::IRegularCard& card) { return card.Rank() == rules::CardRank::K; }

  Routine RemindAfterHalfAPair() {
    const auto cleared = std::make_shared<WaitForEvent<CardClearedEvent>>();
    co_yield WaitForAny(WaitForEvent<CardDrawnEvent>(), cleared);
    if (!cleared->Message) {
      GetNextPair();
      co_return;
    }
    CountClear(*cleared->Message);
    if (IsOneGone() && Simulator().HoldSlot().IsEmpty()) {
      co_yield Say("Tutorials.Gameplay.HoldSlot.Remaining", NextToHost).UntilRead();
    }
  }
};

// On two cards that fit the discard pile, but not each other.
class HoldSlotProxyPairTutorial final : public PairTutorial {
  static constexpr Reactions reactions{.bothCleared = {"Tutorials.Gameplay.HoldSlot.01EmptyHoldSlot", Right},
                                       .oneCleared = {"Tutorials.Gameplay.HoldSlot.02MoreCards", Right},
                                       .hold = {"Tutorials.Gameplay.HoldSlot.02MoreCards", Right},
                                       .clearTheOther = {"Tutorials.Gameplay.HoldSlot.02MatchingCard", Right},
                                       .clearOne = {"Tutorials.Gameplay.HoldSlot.02RanksAway", Right},
                                       .draw = {"Tutorials.Gameplay.HoldSlot.NoMatches", Left},
                                       .takeItBack = {"Tutorials.Gameplay.HoldSlot.RememberEmptyHoldSlot", Right}};

  Routine Flow() override {
    Locks().OpenOnly({Location::LollipopSpot});
    Locks().LockUndo(true);
    co_yield WaitForTheGameToStart();
    co_yield ForcedSequence();
    Locks().Lock(Location::StockPile);
    co_yield ManageActions(reactions, /*waitsForAnActionAfterTheDraw=*/true);
    Locks().LiftAll();
    if (!endedOnADraw) co_yield WaitForNextCardClear();
    co_yield Say("Tutorials.Gameplay.HoldSlot.Remaining", Left).UntilRead();
  }

  Routine ForcedSequence() {
    GetNextPair();
    if (!first) co_yield End();

    co_yield Say("Tutorials.Gameplay.HoldSlot.02UseHold", Right).WithConfirm().At(DiscardPileAndHoldSlot()).UntilTap();
    Locks().Open(Location::Tableau);
    const base::Subscription counting =
        Services::EventBus().Listen<CardClearedEvent>([this](const CardClearedEvent& event) {
          if (first && second) CountClear(event);
        });
    co_yield Say("Tutorials.Gameplay.HoldSlot.02RanksAway", Top).At(Cards(first, second)).Until(WaitForAClear());
    Locks().LockHolding(false);
    co_yield Say("Tutorials.Gameplay.HoldSlot.02MoveHold", Right).At(DiscardPileAndHoldSlot()).Until<CardHeldEvent>();
    co_yield Say("Tutorials.Gameplay.HoldSlot.02Remaining", Top).At(Card(CardLeft())).Until(WaitForAClear());
    const std::function<bool()> isTakenBack = [this] { return Simulator().HoldSlot().IsEmpty(); };
    co_yield Say("Tutorials.Gameplay.HoldSlot.RememberEmptyHoldSlot", Right).At(HoldSlot()).Until(isTakenBack);
    Locks().Open(Location::StockPile);
    Locks().LockHolding(true);
    co_yield Say("Tutorials.Gameplay.HoldSlot.NoMatches", Left).At(StockPile()).Until<CardDrawnEvent>();
  }

  Routine WaitForNextCardClear() {
    GetNextPair();
    if (!first && !second) return End();
    return WaitForEvent<CardClearedEvent>([this](const CardClearedEvent& event) {
      return rules::AreSameCard(event.Card, first) || rules::AreSameCard(event.Card, second);
    });
  }
};

class HoldSlotProxyPairReinforcementTutorial final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    co_yield Say("Tutorials.Gameplay.HoldSlot.DontForget", Left).WithConfirm().UntilRead();
  }
};

const Lesson<HoldSlotDoublesIntroductionTutorial> doubles;
const Lesson<HoldSlotProxyPairTutorial> proxyPair;
const Lesson<HoldSlotProxyPairReinforcementTutorial> reminder;

}  // namespace
}  // namespace tutorials
