#pragma once

#include <memory>
#include <optional>

#include "economy/payments/payments.h"
#include "features/jigsaw/jigsaw_data.h"
#include "liveops/liveops_model.h"

namespace jigsaw {

// Also the states of a puzzle's icon.
ENUM(JigsawIconState, Locked = 0, InProgress = 1, Completed = 2)

inline constexpr char ZuradiZorodTutorialId[] = "ZuradiZorodTutorial";

// What outlasts an occurrence, as kinds of owed rewards: the prize of a puzzle that was finished but not claimed, and a
// note that the tokens are to be exchanged. Its details are the occurrence that they are left of, if that is known.
inline constexpr char owedPrize[] = "JigsawPrize";
inline constexpr char owedExchange[] = "JigsawLeftovers";

int32_t GetTokenBalance();

// The rules of one occurrence. Puzzles and pieces count from 0.
class ZuradiZorodModel final : public liveops::LiveopsModel<ZuradiZorodConfig, ZuradiZorodRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // Null unless one runs: not after its end, even while its screens are still open.
  static std::shared_ptr<ZuradiZorodModel> CurrentModel();
  // One runs, and has something left to win.
  static bool AreTokensSpendable();

  int32_t PuzzleCount() const { return static_cast<int32_t>(Config().JigsawPuzzles().size()); }
  const JigsawPuzzleSpec& Puzzle(int32_t puzzle) const { return Config().JigsawPuzzles().at(puzzle); }
  bool IsLast(int32_t puzzle) const { return puzzle == PuzzleCount() - 1; }
  int32_t CountUnlockedPieces(int32_t puzzle) const;
  bool IsComplete(int32_t puzzle) const { return CountUnlockedPieces(puzzle) == Puzzle(puzzle).pieceCount; }
  int32_t CountCompletePuzzles() const;
  // The first that isn't complete, else the last.
  int32_t GetCurrentPuzzleIndex() const;
  JigsawIconState GetJigsawState(int32_t puzzle) const;
  // The first that is complete, with its prize still to be claimed.
  std::optional<int32_t> FindUnpaidPuzzle() const;
  // All puzzles are complete and paid.
  bool IsZuradiZorodCompleted() const { return CountCompletePuzzles() == PuzzleCount() && !FindUnpaidPuzzle(); }
  bool CanAffordAPiece() const;
  bool IsTutorialPending() const;

  // Empty if the catalog has none.
  economy::RewardBundle RewardsForPuzzle(int32_t puzzle) const;
  economy::RewardBundle GrandPrizeRewards() const { return RewardsForPuzzle(PuzzleCount() - 1); }
  rules::ItemTransactionContext ContextOfPrize(int32_t puzzle) const;
  // The mark of a puzzle's prize.
  void MarkRewardClaimed(int32_t puzzle);

  // False, with nothing changed, if it is uncovered already or the player is short.
  bool BuyPiece(int32_t puzzle, int32_t piece);

  // The lesson's: the next puzzle opens with the rules above it, and a tap on the button doesn't wait in the queue.
  bool ShowInfoWhenOpeningPopup = false;
  bool IsTutorialFlowActive = false;
  // The free gift has been shown in this run, so the button is there to take it later.
  bool IsFreebieRevealed = false;

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnActivate() override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void Track(const std::string& eventName) override;

  void VerifyRewards() const;
  void KeepTheTokens() const;
  void OweUnpaidPrizes();
};

}  // namespace jigsaw
