/*
 * Describes the jigsaw's content and saved records, and converts the records to and from the
 * server's section. A record finds its puzzles by their index and creates an entry only when
 * something is written, so a puzzle without an entry reads as covered and unclaimed. The content
 * is checked by FindFault, whose checks build on each other.
 */
#include "features/jigsaw/jigsaw_data.h"

#include <algorithm>

#include "base/lists.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace jigsaw {
namespace {

using player_data::Each;
using player_data::SameMembers;
using player_data::ZuradiZorodDataDto;
using player_data::ZuradiZorodJigsawPuzzleRecordDto;
using player_data::ZuradiZorodRecordDto;
using PuzzleRecord = ZuradiZorodJigsawPuzzleRecord;

// In ascending order of pieces, 6, 9, 12, 16, 20 and 24, which GetSizeOrClosest needs to settle
// ties.
constexpr ZuradiZorodJigsawGrid grids[] = {{3, 2}, {3, 3}, {4, 3}, {4, 4}, {5, 4}, {6, 4}};

// Members of the same name are copied together. The timestamps and the puzzle records have other
// types on the two sides and are converted one by one.
ZuradiZorodRecordDto RecordToDto(const std::shared_ptr<ZuradiZorodRecord>& record) {
  auto sent = SameMembers<ZuradiZorodRecordDto>(*record);
  sent.activatedTimestamp = record->ActivatedTimestamp().Seconds();
  sent.completedTimestamp = record->CompletedTimestamp().Seconds();
  sent.records = Each(record->JigsawPuzzleRecords(),
                      [](const PuzzleRecord& puzzle) { return SameMembers<ZuradiZorodJigsawPuzzleRecordDto>(puzzle); });
  return sent;
}

// An absent id becomes an empty one. The constructor takes the id, times and status; the rest is
// set afterwards.
std::shared_ptr<ZuradiZorodRecord> RecordFromDto(const ZuradiZorodRecordDto& sent) {
  auto record = std::make_shared<ZuradiZorodRecord>(sent.id.value_or(""), base::UnixTimestamp{sent.activatedTimestamp},
                                                    base::UnixTimestamp{sent.completedTimestamp},
                                                    static_cast<liveops::LiveopsStatus>(sent.status));
  record->SetHasSeenEventBeginsPopup(sent.hasSeenEventBeginsPopup);
  record->SetJigsawPuzzleRecords(Each(
      sent.records, [](const ZuradiZorodJigsawPuzzleRecordDto& puzzle) { return SameMembers<PuzzleRecord>(puzzle); }));
  return record;
}

std::optional<ZuradiZorodDataDto> ToDto(const ZuradiZorodData& data) {
  return ZuradiZorodDataDto{Each(data.Records(), RecordToDto)};
}

// The server's records replace the local ones entirely; nothing is merged.
ZuradiZorodData FromDto(const ZuradiZorodDataDto& section, ZuradiZorodData /*local*/) {
  return ZuradiZorodData(Each(section.records, RecordFromDto));
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::zuradiZorodDataDto, &ToDto, &FromDto);

}  // namespace

// Of equal distances the first in the list wins. For 14 pieces both 12 and 16 are 2 away, so 4 by
// 3 is chosen. Counts outside the list end at its edges: 1 gives 6 pieces and 100 gives 24.
ZuradiZorodJigsawGrid ZuradiZorodJigsawGrid::GetSizeOrClosest(int32_t pieceCount) {
  return std::ranges::min(grids, {}, [pieceCount](auto grid) { return std::abs(grid.PieceCount() - pieceCount); });
}

std::string ZuradiZorodJigsawGrid::ValidPieceCounts() {
  std::vector<std::string> counts;
  for (const auto grid : grids) counts.push_back(std::to_string(grid.PieceCount()));
  return base::Join(counts, ", ");
}

DESCRIBE(JigsawPuzzleSpec) {
  type.FIELD(pieceCount).FIELD(pieceCosts).FIELD(rewardProductName).FIELD(assetName);
}

DESCRIBE(UIConfig) {
  type.FIELD(mainPopup).FIELD(jigsawPopup).FIELD(eventBeginsPopup).FIELD(infoPopup).FIELD(grandPrizeTransitionDelay);
}

DESCRIBE(ZuradiZorodConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(initialTokens, {.key = "initialTokens"}).FIELD(tokensPerLevel, {.key = "tokensPerLevel"});
  type.FIELD(jigsawPuzzles, {.key = "jigsawPuzzles"}).FIELD(ui);
}

// Returns the first fault found, or nothing if the content can be played.
std::optional<std::string> ZuradiZorodConfig::FindFault() const {
  if (JigsawPuzzles().empty()) return "It has no puzzle.";
  if (InitialTokens() < 0 || TokensPerLevel() < 0) return "It gives a negative number of tokens.";
  for (const JigsawPuzzleSpec& puzzle : JigsawPuzzles()) {
    if (puzzle.pieceCount < 1) return "A puzzle has no piece.";
    // Further prices are allowed. Together with the check above, this ensures at least one price,
    // which the search for the smallest below needs, as it is undefined for an empty list.
    if (std::ssize(puzzle.pieceCosts) < puzzle.pieceCount) return "A puzzle has fewer prices than pieces.";
    if (std::ranges::min(puzzle.pieceCosts) < 0) return "A piece has a negative price.";
    // The name must be a plain one: separators, a colon and two dots in a row are all refused, so
    // it cannot lead to another folder.
    if (puzzle.assetName.find_first_of("/\\:") != std::string::npos ||
        puzzle.assetName.find("..") != std::string::npos) {
      return "A picture's name is a path.";
    }
  }
  return {};
}

DESCRIBE(ZuradiZorodJigsawPuzzleRecord) {
  type.FIELD(puzzleIndex).FIELD(unlockedPieces).FIELD(hasClaimedReward);
}

DESCRIBE(ZuradiZorodRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(hasSeenEventBeginsPopup).FIELD(jigsawPuzzleRecords);
}

// A puzzle without a record and a piece beyond the end of the list both count as covered. The
// piece must not be negative.
bool ZuradiZorodRecord::IsPieceUnlocked(int32_t puzzle, int32_t piece) const {
  const PuzzleRecord* record = base::FindBy(jigsawPuzzleRecords, &PuzzleRecord::puzzleIndex, puzzle);
  return record && piece < std::ssize(record->unlockedPieces) && record->unlockedPieces[piece];
}

// The list grows only as far as needed, and the pieces skipped are covered: unlocking piece 4
// first gives five entries, of which only the last is true.
void ZuradiZorodRecord::UnlockPiece(int32_t puzzle, int32_t piece) {
  std::vector<bool>& pieces = GetOrCreatePuzzleRecord(puzzle).unlockedPieces;
  if (piece >= std::ssize(pieces)) pieces.resize(piece + 1);
  pieces[piece] = true;
  // An element of a vector of bool is a proxy and not a bool, so the change is reported here and
  // not made through Set.
  SetDirty();
}

// Asking creates no record, so a puzzle that was never touched stays out of the saved data.
bool ZuradiZorodRecord::HasClaimedReward(int32_t puzzle) const {
  const PuzzleRecord* record = base::FindBy(jigsawPuzzleRecords, &PuzzleRecord::puzzleIndex, puzzle);
  return record && record->hasClaimedReward;
}

void ZuradiZorodRecord::MarkRewardClaimed(int32_t puzzle) {
  Set(GetOrCreatePuzzleRecord(puzzle).hasClaimedReward, true);
}

// The reference is into a vector, and adding another puzzle may move its elements. Use it at once
// and do not keep it.
PuzzleRecord& ZuradiZorodRecord::GetOrCreatePuzzleRecord(int32_t puzzle) {
  PuzzleRecord* record = base::FindBy(jigsawPuzzleRecords, &PuzzleRecord::puzzleIndex, puzzle);
  return record ? *record : jigsawPuzzleRecords.emplace_back(PuzzleRecord{puzzle});
}

DESCRIBE(ZuradiZorodData) {
  DescribeRecords(type);
}

}  // namespace jigsaw
