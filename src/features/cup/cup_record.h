#pragma once
// What the game keeps of a cup: which popups were seen, and which rewards were paid. The server has all the rest.

#include "base/id.h"
#include "liveops/liveops_record.h"

namespace cup {

struct RavUriroTournamentStageRecord {
  static void Describe(base::Describing<RavUriroTournamentStageRecord>& type);

  base::SerializableId id{};
  bool hasSeenTeaserPopup = false;
  bool hasSeenStageIntroPopup = false;
  bool hasSeenCooldownPopup = false;
  bool hasCollectedReward = false;
  // That of the collected reward. The server doesn't keep it.
  int32_t paidRank = 0;
};

class RavUriroTournamentRecord final : public liveops::LiveopsRecord {
 public:
  using StageRecord = RavUriroTournamentStageRecord;

  static void Describe(base::Describing<RavUriroTournamentRecord>& type);
  using LiveopsRecord::LiveopsRecord;

  // Only carried to and from the server.
  const std::string& TournamentId() const { return tournamentId; }

  bool HasSeenTournamentBeginsPopup() const { return hasSeenTournamentBeginsPopup; }
  bool HasSeenGrandWinnersPopup() const { return hasSeenGrandWinnersPopup; }
  bool HasSeenKnockedOutPopup() const { return hasSeenKnockedOutPopup; }
  void MarkTournamentBeginsPopupSeen() { Set(hasSeenTournamentBeginsPopup, true); }
  void MarkGrandWinnersPopupSeen() { Set(hasSeenGrandWinnersPopup, true); }
  void MarkKnockedOutPopupSeen() { Set(hasSeenKnockedOutPopup, true); }

  // In the order in which the player has met the stages. A stage gets its record with its first mark.
  const std::vector<StageRecord>& StageRecords() const { return stageRecords; }
  void SetStageRecords(std::vector<StageRecord> records);
  // All is false in a stage without a record.
  StageRecord OfStage(base::Id stageId) const;
  void MarkStageTeaserPopupSeen(base::Id stageId, bool isSeen) {
    Mark(stageId, &StageRecord::hasSeenTeaserPopup, isSeen);
  }
  void MarkStageIntroPopupSeen(base::Id stageId) { Mark(stageId, &StageRecord::hasSeenStageIntroPopup, true); }
  void MarkStageCooldownPopupSeen(base::Id stageId) { Mark(stageId, &StageRecord::hasSeenCooldownPopup, true); }
  void MarkStageRewardCollected(base::Id stageId, int32_t rank);

 private:
  void Mark(base::Id stageId, bool StageRecord::* flag, bool value);

  std::string tournamentId;
  bool hasSeenTournamentBeginsPopup = false;
  bool hasSeenGrandWinnersPopup = false;
  bool hasSeenKnockedOutPopup = false;
  std::vector<StageRecord> stageRecords;
};

class RavUriroTournamentData final : public liveops::LiveopsData<RavUriroTournamentRecord> {
 public:
  static void Describe(base::Describing<RavUriroTournamentData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

}  // namespace cup
