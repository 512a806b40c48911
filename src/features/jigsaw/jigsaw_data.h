#pragma once
// What the jigsaw's content says, and what is saved of an occurrence.

#include <optional>
#include <string>
#include <vector>

#include "liveops/liveops_config.h"
#include "liveops/liveops_record.h"

namespace jigsaw {

// Pieces are numbered row by row.
struct ZuradiZorodJigsawGrid {
  // Of two that are equally close, the smaller.
  static ZuradiZorodJigsawGrid GetSizeOrClosest(int32_t pieceCount);
  // "6, 9, 12..."
  static std::string ValidPieceCounts();

  int32_t PieceCount() const { return columns * rows; }
  int32_t RowOf(int32_t piece) const { return piece / columns; }
  int32_t ColumnOf(int32_t piece) const { return piece % columns; }

  int32_t columns = 0;
  int32_t rows = 0;
};

struct JigsawPuzzleSpec {
  static void Describe(base::Describing<JigsawPuzzleSpec>& type);

  ZuradiZorodJigsawGrid Grid() const { return ZuradiZorodJigsawGrid::GetSizeOrClosest(pieceCount); }

  int32_t pieceCount = 0;
  // In tokens.
  std::vector<int32_t> pieceCosts{};
  // In the catalog's ZuradiZorodProductGroup.
  std::string rewardProductName{};
  // Of its picture.
  std::string assetName{};
};

struct UIConfig {
  static void Describe(base::Describing<UIConfig>& type);

  std::string mainPopup;
  std::string jigsawPopup;
  std::string eventBeginsPopup;
  std::string infoPopup;
  // In seconds.
  float grandPrizeTransitionDelay = 2;
};

class ZuradiZorodConfig final : public liveops::LiveopsConfigOf<ZuradiZorodConfig> {
 public:
  static void Describe(base::Describing<ZuradiZorodConfig>& type);

  int32_t InitialTokens() const { return Get().initialTokens; }
  // Before the stake.
  int32_t TokensPerLevel() const { return Get().tokensPerLevel; }
  const std::vector<JigsawPuzzleSpec>& JigsawPuzzles() const { return Get().jigsawPuzzles; }
  const UIConfig& UI() const { return ui; }

  // Why it cannot be played, if so. A payload comes from outside.
  std::optional<std::string> FindFault() const;

 private:
  int32_t initialTokens = 3;
  int32_t tokensPerLevel = 1;
  std::vector<JigsawPuzzleSpec> jigsawPuzzles;
  UIConfig ui;
};

struct ZuradiZorodJigsawPuzzleRecord {
  static void Describe(base::Describing<ZuradiZorodJigsawPuzzleRecord>& type);

  int32_t puzzleIndex = 0;
  // The pieces beyond its end are covered.
  std::vector<bool> unlockedPieces{};
  bool hasClaimedReward = false;
};

class ZuradiZorodRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<ZuradiZorodRecord>& type);
  using LiveopsRecord::LiveopsRecord;
  using Puzzles = std::vector<ZuradiZorodJigsawPuzzleRecord>;

  // The free gift has been taken.
  bool HasSeenEventBeginsPopup() const { return hasSeenEventBeginsPopup; }
  void SetHasSeenEventBeginsPopup(bool hasSeen) { Set(hasSeenEventBeginsPopup, hasSeen); }

  const Puzzles& JigsawPuzzleRecords() const { return jigsawPuzzleRecords; }
  void SetJigsawPuzzleRecords(Puzzles puzzles) { jigsawPuzzleRecords = std::move(puzzles); }

  bool IsPieceUnlocked(int32_t puzzle, int32_t piece) const;
  void UnlockPiece(int32_t puzzle, int32_t piece);
  bool HasClaimedReward(int32_t puzzle) const;
  void MarkRewardClaimed(int32_t puzzle);

 private:
  ZuradiZorodJigsawPuzzleRecord& GetOrCreatePuzzleRecord(int32_t puzzle);

  bool hasSeenEventBeginsPopup = false;
  Puzzles jigsawPuzzleRecords;
};

class ZuradiZorodData final : public liveops::LiveopsData<ZuradiZorodRecord> {
 public:
  static void Describe(base::Describing<ZuradiZorodData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

}  // namespace jigsaw
