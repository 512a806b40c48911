// Special cards that are taught together with the hold slot: the conveyor, the squatter, the gate and the shifter.

#include "board/mat/mat_events.h"
#include "contracts/session/control_events.h"
#include "rules/cards/clearing_rule.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_card.h"
#include "rules/special/shifter/shifter_card.h"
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

// Takes the player's moves in hand for the whole level, and answers a tap that doesn't help with a hint.
class ConveyorUpIntroductionTutorial final : public CoreTutorial {
  enum class TutorialState { ClearSequence1, DrawCard1, SaveForLaterUse, DrawCard2, UseCardInHoldSlot, ClearSequence2 };
  using enum TutorialState;

  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    Locks().LockUndo(true);
    MoveOnTo(ClearSequence1);
    Listen<CardDrawnEvent>([this] { OnManagingCardDrawn(); });
    Listen<CardHeldEvent>([this] { MoveOnTo(DrawCard2); });
    Listen<CardUnHeldEvent>([this] { MoveOnTo(tutorialState == UseCardInHoldSlot ? ClearSequence2 : tutorialState); });

    rules::Cards introduced = CardsThatFit(LastDiscardedCard());
    std::erase_if(introduced, [](rules::CardRef card) { return card->Type() != rules::CardType::ConveyorCard; });
    if (introduced.size() > 2) introduced.resize(2);
    if (!introduced.empty()) {
      co_yield Say("Tutorials.Gameplay.ConveyorUp", Left).WithConfirm().At(Cards(introduced)).UntilTap();
    }
    while (true) {
      co_yield base::nextFrame;
      SetAllowedPlayerActions();
      const auto cleared = std::make_shared<WaitForEvent<CardClearedEvent>>();
      co_yield WaitForAny(cleared, WaitForEvent<board::CardClickInputBlockedEvent>(),
                          WaitForEvent<session::UIInputBlockedEvent>(), WaitForEvent<board::CardInDeckClickedEvent>());
      if (!cleared->Message) co_yield ReactToPlayerAction();
    }
  }

  void GetClearableCards() {
    hasClearableCards =
        !CardsThatFit(LastDiscardedCard()).empty() || !CardsThatFit(Simulator().HoldSlot().CurrentlyHeldCard()).empty();
  }

  void SetAllowedPlayerActions() {
    GetClearableCards();
    MoveOnTo(tutorialState == ClearSequence1 && !hasClearableCards ? DrawCard1 : tutorialState);
  }

  void MoveOnTo(TutorialState state) {
    tutorialState = state;
    Locks().OpenOnly(OpenLocations());
  }

  std::vector<Location> OpenLocations() const {
    if (tutorialState == DrawCard1 || tutorialState == DrawCard2) return {Location::StockPile};
    if (tutorialState == SaveForLaterUse) return {Location::DiscardPile, Location::HoldSpot};
    if (tutorialState == UseCardInHoldSlot) return {Location::Tableau, Location::HoldSpot};
    if (tutorialState == ClearSequence2 && !HasClearableCards()) return {Location::Tableau, Location::StockPile};
    return {Location::Tableau};
  }

  void OnManagingCardDrawn() {
    if (tutorialState == DrawCard1) return MoveOnTo(SaveForLaterUse);
    if (tutorialState != DrawCard2) return;
    MoveOnTo(UseCardInHoldSlot);
    GetClearableCards();
  }

  Routine ReactToPlayerAction() {
    const bool isHolding = !Simulator().HoldSlot().IsEmpty();
    if (hasClearableCards && !isHolding) return Say("Tutorials.Gameplay.HoldSlot.02MatchingCard", Left).UntilTap();
    if (hasClearableCards && tutorialState == UseCardInHoldSlot) {
      return Say("Tutorials.Gameplay.HoldSlot.UseConveyor", Left).Until<CardUnHeldEvent>();
    }
    if (tutorialState == SaveForLaterUse && CardInDiscardPileHasRank(rules::CardRank::A)) {
      return Say("Tutorials.Gameplay.HoldSlot.SaveConveyor", NextToHost).Until<CardHeldEvent>();
    }
    if (tutorialState == DrawCard1 || tutorialState == DrawCard2) {
      return Say("Tutorials.Gameplay.HoldSlot.NoMatches", NextToHost).UntilTap();
    }
    return {};
  }

  TutorialState tutorialState = ClearSequence1;
  // As of before the player's last action.
  bool hasClearableCards = false;
};

class HoldSlotSquatterIntroductionTutorial final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    co_yield WaitForHssCardToTrigger();
    co_yield Say("Tutorials.Gameplay.HoldSlotSquatter", NextToHost).WithConfirm().At(HoldSlot()).UntilTap();
  }

  Routine WaitForHssCardToTrigger() {
    const rules::Tableau& tableau = Simulator().Tableau();
    const auto squatters = tableau.GetCardsOfType<rules::HoldSlotSquatterCard>();
    if (squatters.empty()) return {};
    const std::vector<int>& above = tableau.GetSlot(squatters.front())->Above;
    if (above.size() != 1) return {};
    return WaitForTheClearOf(tableau.GetCardAt(above.front()), squatters.front());
  }

  // Nobody has to play in the dark: once the player has moved on, the light waits until the cover can be played.
  Routine WaitForTheClearOf(rules::CardPtr cover, rules::CardPtr squatter) {
    const int movesBefore = Simulator().ActionsCountIncludingUndo();
    const std::function<bool()> isGone = [this, cover] { return !Simulator().Tableau().Contains(cover); };
    const std::function<bool()> isInReach = [this, cover, isGone] { return isGone() || TakesATap(cover); };
    const std::function<bool()> isLeftAlone = [this, movesBefore, isGone, isInReach] {
      return isGone() || (!isInReach() && Simulator().ActionsCountIncludingUndo() != movesBefore);
    };
    while (!isGone()) {
      co_yield Point().At(Cards(cover, squatter)).Until(isLeftAlone);
      co_yield base::Until(isInReach);
    }
  }
};

class HoldSlotGateTutorial final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    const rules::CardPtr gate = Simulator().Tableau().Find(&rules::Is<rules::HoldSlotGateCard>);
    Locks().LockUndo(true);
    co_yield Say("Tutorials.Gameplay.HoldSlotGate1", Left).WithConfirm().At(GateAndItsCards(gate)).UntilTap();

    Locks().LockHolding(true);
    // The tap that ends the text may be the one that draws.
    co_yield engine_support::WaitForAll(Say("Tutorials.Gameplay.HoldSlotGate2", Left).WithConfirm().UntilTap(),
                                        DrawMatchingCard());

    Locks().LockHolding(false);
    co_yield engine_support::WaitForAll(
        Say("Tutorials.Tooltips.HoldSlotGate.Description", Left).WithConfirm().At(DiscardPileAndHoldSlot()).UntilTap(),
        WaitForAClearAfterReading());
  }

  Spot GateAndItsCards(const rules::CardPtr& gate) const {
    rules::Cards cards(1, gate);
    const rules::Tableau& tableau = Simulator().Tableau();
    for (const int below : gate ? tableau.GetSlot(gate)->Below : std::vector<int>()) {
      if (tableau.GetCardAt(below)) cards.push_back(tableau.GetCardAt(below));
    }
    return Cards(cards);
  }

  Routine DrawMatchingCard() {
    const auto isRed = [this] {
      const auto top = rules::Cast<rules::IRegularCard>(LastDiscardedCard());
      return top && top->Color() == rules::SuitColor::Red;
    };
    do {
      co_yield WaitForNextUserAction();
    } while (!isRed());
    Locks().Lock(Location::StockPile);
  }

  // The text is read to its end even if no clear is in reach.
  Routine WaitForAClearAfterReading() {
    const auto cleared = std::make_shared<WaitForEvent<CardClearedEvent>>();
    co_yield WaitForAny(cleared, base::Until([this] { return !IsLeading() && !Locks().LeaveAClear(); }));
    Locks().LiftAll();
  }
};

class ShifterTutorial final : public CoreTutorial {
  Routine Flow() override {
    const rules::CardPtr shifter = FirstOnTop<rules::ShifterCard>();
    if (!shifter) co_return;
    co_yield WaitForTheGameToStart();
    Locks().LockHolding(true);
    co_yield Say("Tutorials.Gameplay.Peel1", NextToHost).WithConfirm().At(Card(shifter)).UntilBlockedTap();
    co_yield DrawMatchingCard(shifter);
    Locks().LockUndo(true);
    co_yield WaitForCardCleared();

    const rules::CardPtr next = FirstOnTop<rules::ShifterCard>();
    if (!next) co_return;
    co_yield DrawOnce();
    co_yield Say("Tutorials.Gameplay.Peel2", NextToHost)
        .WithConfirm()
        .At(Cards(next, LastDiscardedCard()))
        .UntilBlockedTap();
    Locks().LockHolding(false);
    co_yield Say("Tutorials.Gameplay.Peel3", NextToHost).At(DiscardPileAndHoldSlot()).Until<CardHeldEvent>();
    Locks().LockHolding(true);
    Locks().Open(Location::StockPile);
    co_yield DrawOnce();
    co_yield WaitForCardCleared();
  }

  Routine DrawMatchingCard(rules::CardPtr shifter) {
    do {
      co_yield WaitForEvent<CardDrawnEvent>();
      if (!Simulator().Tableau().Contains(shifter)) co_yield End();
    } while (!rules::Fits(shifter, LastDiscardedCard()));
    Locks().Lock(Location::StockPile);
  }

  Routine DrawOnce() {
    co_yield WaitForEvent<CardDrawnEvent>();
    Locks().Lock(Location::StockPile);
  }

  Routine WaitForCardCleared() {
    co_yield WaitForAClear();
    Locks().Open(Location::StockPile);
  }
};

const Lesson<ConveyorUpIntroductionTutorial> conveyor;
const Lesson<HoldSlotSquatterIntroductionTutorial> squatter;
const Lesson<HoldSlotGateTutorial> gate;
const Lesson<ShifterTutorial> shifter;

}  // namespace
}  // namespace tutorials
