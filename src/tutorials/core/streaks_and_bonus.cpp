// The streak meter, plus cards, the bonus level, and locks with their keys.

#include "board/mat/mat_events.h"
#include "board/piles/stock_pile_controller.h"
#include "hud/streak/streak_view.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using engine_support::WaitForAny;
using engine_support::WaitForEvent;
using rules::CardType;
namespace FunnelSteps = telemetry::FunnelSteps;

// Teaches while a level is being played: a lesson can wait for its moment, such as a run of
// cleared cards, an uncovered plus card or a tap on a lock, then shows a text and lets the player
// go on to the win. The streak lessons share the counting, the meter and the wait for prizes
// through StreakTutorial. Steps are tracked around the texts, and a lesson that shuts the stock or
// the cards for a text has to open them again before play goes on.
class StreakTutorial : public CoreTutorial {
 protected:
  static Routine WaitForCardsToBeClearedInARow(int count) {
    for (int inARow = 0; inARow < count;) {
      // Made anew each round and shared, so that Message can be read after the wait and tells of
      // this round only.
      const auto cleared = std::make_shared<WaitForEvent<rules::RegularCardClearedEvent>>();
      co_yield WaitForAny(cleared, WaitForEvent<rules::CardDrawnEvent>(),
                          WaitForEvent<rules::UndoActionExecutedEvent>());
      // A draw or an undo starts the count again: with count 3, clear, clear, draw, clear, clear,
      // clear counts 1, 2, 0, 1, 2, 3.
      inARow = cleared->Message ? inARow + 1 : 0;
    }
  }

  static engine::Ref<hud::CoreUIStreakView> Meter() {
    return engine::SceneObject::FindFirst<hud::CoreUIStreakView>(engine::Which::All);
  }

  // A full row pays stars, and coins or cards.
  Routine WaitUntilThePrizeHasLanded() {
    // The meter is looked up once, and a missing one counts as idle, so the wait then depends on
    // the stock's intro alone.
    return base::Until([this, meter = Meter()] {
      return !(meter && meter->IsPresentingAPrize()) && !Mat().StockPile().IsPlayingIntro();
    });
  }

  GuidedStep AtTheMeter(std::string_view key) {
    constexpr float scaleX = 1.3f;
    constexpr float scaleY = 2.6f;
    const auto meter = Meter();
    return Say(key, NextToHost).WithConfirm().At(meter ? engine::Ref(&meter->Container()) : nullptr, scaleX, scaleY);
  }

  Routine PlayOn() { return WaitForAny(KeepStockShutWhileACardFits(), WaitForTheWinWithUndoContextualChecks()); }
};

class Level5CoreStreakTutorial final : public StreakTutorial {
  void OnTutorialStarted() override { FtueFlags().HideFreeEGPCards = true; }

  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level5GameStarted.Track();
    co_yield WaitForCardsToBeClearedInARow(2);
    co_yield ExplainStreaks("Tutorials.Gameplay.Streaks01");
    // Counts from zero again: the two cards before the first text do not help towards these three.
    co_yield WaitForCardsToBeClearedInARow(3);
    co_yield ExplainStreaks("Tutorials.Gameplay.Streaks02");
    co_yield PlayOn();
  }

  Routine ExplainStreaks(std::string_view key) {
    co_yield WaitUntilThePrizeHasLanded();
    FunnelSteps::Level5StreaksExplanationShown.Track();
    co_yield AtTheMeter(key).UntilLongBlockedTap();
    FunnelSteps::Level5StreaksExplanationHidden.Track();
  }

  // Tracked here and not after PlayOn, so it does not depend on Flow reaching its end.
  void Dispose() override { FunnelSteps::Level5GameEnded.Track(); }
};

class Level6CoreStreakTutorial_part2 final : public StreakTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level6GameStarted.Track();
    // The stock rule lasts no longer than the count. A draw after four clears still puts the count
    // back to zero.
    co_yield WaitForAny(KeepStockShutWhileACardFits(/*switchesTheHint=*/false), WaitForCardsToBeClearedInARow(5));
    co_yield WaitUntilThePrizeHasLanded();
    FunnelSteps::Level6StreaksExplanationShown.Track();
    co_yield AtTheMeter("Tutorials.Gameplay.ColorStreaks").UntilBlockedTap();
    FunnelSteps::Level6StreaksExplanationHidden.Track();
    co_yield PlayOn();
  }

  void Dispose() override { FunnelSteps::Level6GameEnded.Track(); }
};

class Level9CoreBonusLevelTutorial final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level9GameStarted.Track();
    // Covers the time the text is up; without the matching call with false below, the stock would
    // stay shut when play goes on.
    Locks().ShutStock(true);
    FunnelSteps::Level9BonusExplanationShown.Track();
    co_yield Say("Tutorials.Gameplay.BonusLevel", NextToHost).WithConfirm().Dimmed().UntilBlockedTap();
    FunnelSteps::Level9BonusExplanationHidden.Track();
    Locks().ShutStock(false);
    co_yield WaitForTheWin();
  }

  void Dispose() override { FunnelSteps::Level9GameEnded.Track(); }
};

// Plus cards. They come in level 4 by now.
class Level14CoreTutorial final : public CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level14GameStarted.Track();
    // Waits before it looks, so a plus card that is free at the start is explained only after the
    // player's first action.
    do {
      co_yield WaitForNextUserAction();
    } while (!UncoveredPlusCard());
    FunnelSteps::Level14PlusCardExplanationShown.Track();
    // Nothing waits between the loop's last check and this lookup, so the card is still there.
    // Both the tap on it and the reading of the text are needed to go on.
    co_yield engine_support::WaitForAll(Point().At(Card(UncoveredPlusCard())).UntilTap(),
                                        Say("Tutorials.Gameplay.PlusCards", Left).UntilRead());
    FunnelSteps::Level14PlusCardExplanationHidden.Track();
    co_yield WaitForTheWinWithUndoContextualChecks();
  }

  rules::CardPtr UncoveredPlusCard() const {
    return Simulator().Tableau().FindOnTop([](rules::CardRef card) { return card->Type() == CardType::PlusCard; });
  }

  void Dispose() override { FunnelSteps::Level14GameEnded.Track(); }
};

class Level22CoreLockKeyTutorial final : public CoreTutorial {
  Routine Flow() override {
    Listen<board::CardInTableauClickedEvent>([this](const board::CardInTableauClickedEvent& event) {
      if (event.FoundCard && rules::Is<rules::LockCard>(event.FoundCard->Card())) lockCardClicked = true;
    });
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level22GameStarted.Track();
    while (!Simulator().Tableau().GetCardsOfType<rules::LockCard>().empty()) {
      co_yield base::Until([this] { return lockCardClicked || KeyToExplain(); });
      FunnelSteps::Level22LockHintShown.Track();
      // A key goes before a tapped lock: if both are true, the key text is shown.
      if (const rules::CardPtr key = KeyToExplain()) {
        co_yield ExplainTheKey(key);
      } else {
        co_yield Say("Tutorials.Gameplay.LockKey01", Left).WithConfirm().UntilRead();
      }
      // Also drops taps made on a lock while the hint was up, so they do not bring up another one.
      lockCardClicked = false;
    }
    co_yield WaitForTheWinWithUndoContextualChecks();
  }

  // Null once the key text has been shown, so from then on only a tap on a lock brings a hint.
  rules::CardPtr KeyToExplain() const { return hasLockKeyTutorialPlayed ? nullptr : FirstOnTop<rules::KeyCard>(); }

  Routine ExplainTheKey(rules::CardPtr key) {
    // Leaves only key cards open during the text, so LiftAll must follow or the other cards stay
    // shut.
    Locks().OpenOnly(CardType::KeyCard);
    // An undo may cover it again.
    const std::function<bool()> isGone = [this, key] { return !Simulator().Tableau().IsOnTop(key); };
    co_yield Say("Tutorials.Gameplay.LockKey02", Bottom).At(Card(key)).Until(isGone);
    FunnelSteps::Level22LockHintHidden.Track();
    Locks().LiftAll();
    hasLockKeyTutorialPlayed = true;
  }

  void Dispose() override { FunnelSteps::Level22GameEnded.Track(); }

  bool lockCardClicked = false;
  bool hasLockKeyTutorialPlayed = false;
};

const Lesson<Level5CoreStreakTutorial> streaks;
const Lesson<Level6CoreStreakTutorial_part2> colorStreaks;
const Lesson<Level9CoreBonusLevelTutorial> bonusLevel;
const Lesson<Level14CoreTutorial> plusCards;
const Lesson<Level22CoreLockKeyTutorial> lockAndKey;

}  // namespace
}  // namespace tutorials
