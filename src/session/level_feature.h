#pragma once

#include "base/routine.h"
#include "contracts/session/end_game_data.h"
#include "rewards/feature_hook.h"

namespace session {

struct CoreSceneLevelData;

// A feature's say in the start and the end of a level. One takes part for as long as it exists, so make it a member of
// the feature's service. For what only wants to know, there are the events of level_events.h.
class LevelFeature : public rewards::FeatureHook<LevelFeature, int> {
 public:
  // Lower numbers are asked first, and their tokens come first among the rewards.
  explicit LevelFeature(int order) : FeatureHook(order) {}

  // Before anything is dealt.
  virtual void OnLevelOpening(const CoreSceneLevelData& level) {}
  // Whether a pack of collection cards is to be hidden in the level.
  virtual bool OffersCardPack() const { return false; }

  // A show between the winning move and the win popup, which waits for it. The win is booked before its second frame.
  virtual base::Routine PlayBeforeTheWin() { co_return; }
  // A win, before the level number rises; or the wish to quit or retry, which the player may yet take back.
  virtual void OnGameFinished(const EndGameData& data) {}

  // A win pays stars only while something collects them.
  virtual bool CollectsStars() const { return false; }
  // What goes into the piggy bank for so many coins.
  virtual int32_t PiggyBankCoinsFor(int32_t coins, FinishedGameReasonType reason) const { return 0; }
  // Before the multiplier. A win with crowns pays no energy.
  virtual int32_t WinCrowns(FinishedGameReasonType reason) const { return 0; }
  virtual int32_t EndOfContentRound() const { return 0; }
  // Adds to LevelWonRewards. All else in the data is filled in.
  virtual void AddWinTokens(EndGameData& data, int32_t multiplier) const {}

  // Whether any of them says yes.
  static bool Any(bool (LevelFeature::*question)() const) {
    bool answer = false;
    TellEach([&](const LevelFeature& feature) { answer = answer || (feature.*question)(); });
    return answer;
  }
};

}  // namespace session
