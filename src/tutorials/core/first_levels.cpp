// Levels 1 to 3: clearing a card, and drawing one.

#include "board/mat/mat_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/control_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "rules/events/view_events.h"
#include "telemetry/details.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using engine_support::WaitForAny;
using engine_support::WaitForEvent;
using session::SettingsPopupEnabledEvent;
namespace FunnelSteps = telemetry::FunnelSteps;

constexpr float firstHintDelay = 1;

// What the three lessons share: two listeners that keep flags up to date, and waits built upon
// them. A class that overrides OnTutorialStarted has to call this one, or the flags stay false.
class FirstLevelTutorial : public CoreTutorial {
 protected:
  void OnTutorialStarted() override {
    FtueFlags().HideFreeEGPCards = true;
    Listen<SettingsPopupEnabledEvent>(
        [this](const SettingsPopupEnabledEvent& event) { areSettingsOpen = event.Enabled; });
    Listen<board::LockedStockPileClickedEvent>([this] { wasLockedStockTapped = true; });
  }

  void HideQuitAndRetry() {
    Services::EventBus().Publish(rules::AllowQuitOrRetryLevelEvent{false});
    AtTheEnd([this, board = engine::Ref(&Mat())] {
      // The board is checked first, so IsGameRunning is not asked once it is gone. Quitting is
      // allowed again only while the game still runs.
      if (board && IsGameRunning()) Services::EventBus().Publish(rules::AllowQuitOrRetryLevelEvent{true});
    });
  }

  // Ends with the next move, or when the player has hesitated for that long.
  Routine WaitForPlayerProgress(float seconds) {
    // Cleared first, so that a wait cut short from outside, as in GiveHints, leaves no old
    // hesitation behind.
    hasHesitated = false;
    const auto move = std::make_shared<WaitForEvent<rules::SimulatorActionExecutedEvent>>();
    co_yield WaitForAny(move, Pause(seconds));
    // Without a message the pause ran out first. A move that arrives together with its end still
    // counts as a move.
    hasHesitated = !move->Message;
  }

  Routine SayUntilTheNextMove(std::string_view key) {
    // The settings popup ends the text as well as a move does.
    return Say(key, Left).Or(WaitForEvent<SettingsPopupEnabledEvent>()).Until(WaitForNextUserAction());
  }

  bool IsStockPileHintDue() const { return wasLockedStockTapped && !stockPileHintShown; }

  Routine ShowStockPileHint() {
    // Set before the text appears, so the hint is due only once in a lesson, however often the
    // stock is tapped.
    stockPileHintShown = true;
    return SayUntilTheNextMove("Tutorials.Gameplay.StockpileLocked");
  }

  bool hasHesitated = false;
  bool areSettingsOpen = false;

 private:
  bool wasLockedStockTapped = false;
  bool stockPileHintShown = false;
};

// Shows a hint whenever the player hesitates: the first after one second, later ones after two.
// The stock stays locked, so the level is about clearing cards only.
class Level1CoreTutorial final : public FirstLevelTutorial {
  static constexpr int32_t freeExtraCards = 3;
  static constexpr float laterHintDelay = 2;

  void OnTutorialStarted() override {
    FirstLevelTutorial::OnTutorialStarted();
    FtueFlags().ShouldWaitToStartGame = true;
    HideQuitAndRetry();
    FunnelSteps::Level1Started.Track();
    AddBoosterAmount(rules::ItemType::ExtraCards, freeExtraCards);
  }

  Routine Flow() override {
    SeedCoins();
    Locks().Lock(Location::StockPile);
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level1GameStarted.Track();
    float delay = firstHintDelay;
    std::string_view key = "Tutorials.Gameplay.CoreGameplay01";
    while (IsGameRunning()) {
      co_yield WaitForPlayerProgress(delay);
      if (!hasHesitated) continue;
      // Set even when open settings suppress the hint, so the shorter delay holds only up to the
      // first hesitation.
      delay = laterHintDelay;
      if (areSettingsOpen) continue;
      FunnelSteps::Level1HintShown.Track();
      co_yield Say(key, GetScreenPos()).Or(WaitForNextUserAction()).UntilTapDuringPlay();
      // Only the first hint has the opening text; each one after it uses this key.
      key = "Tutorials.Gameplay.CoreGameplay02";
      FunnelSteps::Level1HintHidden.Track();
    }
  }

  void Dispose() override {
    // A level that is opened without a visit to the home screen would never be dealt.
    FtueFlags().ShouldWaitToStartGame = false;
    FunnelSteps::Level1GameEnded.Track();
  }

  static void SeedCoins() {
    const rules::Coins startingBalance{Settings::Economy().startingBalance};
    // Raises a balance but never lowers one: with a start of 500, a player with 200 is set to 500,
    // and one with 600 is left alone. Running it again therefore adds nothing.
    if (Services::Inventory().GetCoinsRealBalance() >= startingBalance.Amount) return;
    Services::Inventory().SetBalance(startingBalance,
                                     economy::TransactionContext::For(economy::GameFeature::FreeCoinWidget)
                                         .FeatureDetails("SeededCoins")
                                         .GameRoundId(telemetry::GetGameRoundId())
                                         .Build());
  }

  // Away from the first card that can be played.
  ScreenPos GetScreenPos() const {
    const rules::Cards playable = Simulator().GetAllCardsThatCanBeActivated();
    if (playable.empty()) return Right;
    const float x = Card(playable.front()).things().at(0).Center().x;
    // Picks the half without the card: on a width of 1000, x = 500 gives Left and x = 499 gives
    // Right.
    return x >= engine_support::ScreenInfo::Width() / 2 ? Left : Right;
  }
};

class Level2CoreStockpileTutorial final : public FirstLevelTutorial {
  static constexpr float laterHintDelay = 5;

  void OnTutorialStarted() override {
    FirstLevelTutorial::OnTutorialStarted();
    HideQuitAndRetry();
  }

  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level2GameStarted.Track();
    // Both run side by side, and the lesson's flow is over as soon as one of them ends. GiveHints
    // does so when the game stops.
    co_yield WaitForAny(KeepStockShutWhileACardFits(), GiveHints());
  }

  Routine GiveHints() {
    for (float delay = firstHintDelay; IsGameRunning();) {
      // A tap on the locked stock ends the wait at once, without a move or a full pause.
      co_yield WaitForAny(WaitForPlayerProgress(delay), base::Until([this] { return IsStockPileHintDue(); }));
      // Checked before the hesitation, so a due answer to the player's own tap comes first.
      if (IsStockPileHintDue()) {
        co_yield ShowStockPileHint();
      } else if (hasHesitated && !HasClearableCards() && !Simulator().StockPile().IsEmpty() && !areSettingsOpen) {
        // Reached only when no card can be cleared and the stock still has some. Until then the
        // delay stays at one second; from here on it is five.
        delay = laterHintDelay;
        FunnelSteps::Level2HintShown.Track();
        co_yield SayUntilTheNextMove("Tutorials.Gameplay.Stockpile");
        FunnelSteps::Level2HintHidden.Track();
      }
    }
  }

  void Dispose() override { FunnelSteps::Level2GameEnded.Track(); }
};

// Has no hint for hesitation. The only text of its own explains the locked stock, and only after a
// tap on it.
class Level3CoreTutorial final : public FirstLevelTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level3GameStarted.Track();
    co_yield WaitForAny(KeepStockShutWhileACardFits(), ExplainTheLock(), WaitForTheWinWithUndoContextualChecks());
  }

  Routine ExplainTheLock() {
    co_yield base::Until([this] { return IsStockPileHintDue(); });
    co_yield ShowStockPileHint();
    // Keeps this routine alive after the hint. If it ended here, WaitForAny in Flow would end too,
    // and with it the stock's lock and the undo checks.
    co_yield WaitForTheWin();
  }

  void Dispose() override { FunnelSteps::Level3GameEnded.Track(); }
};

const Lesson<Level1CoreTutorial> level1;
const Lesson<Level2CoreStockpileTutorial> level2;
const Lesson<Level3CoreTutorial> level3;

}  // namespace
}  // namespace tutorials
