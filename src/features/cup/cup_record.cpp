/*
 * Converts the cup's records to and from the section of player data that the server keeps, and
 * edits the stage records in them. On the way in, the server's list decides which records and
 * stages there are, and local data fills in what the server leaves out. Edits to stages go through
 * Mark or SetStageRecords, which also flag the record as changed.
 */
#include "features/cup/cup_record.h"

#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace cup {
namespace {

using player_data::Each;
using player_data::RavuriroTournamentRecordDto;
using player_data::RavuriroTournamentStageDto;
using player_data::RavuriroTournamentUserDataDto;
using player_data::SameMembers;

RavuriroTournamentStageDto StageToDto(const RavUriroTournamentStageRecord& stage) {
  auto sent = SameMembers<RavuriroTournamentStageDto>(stage);
  // The two names differ, id and stageId, so SameMembers can't carry this one over.
  sent.stageId = stage.id.Value;
  return sent;
}

RavuriroTournamentRecordDto RecordToDto(const std::shared_ptr<RavUriroTournamentRecord>& record) {
  auto sent = SameMembers<RavuriroTournamentRecordDto>(*record);
  sent.liveOpsRecord = SameMembers<player_data::LiveOpsRecordDto>(*record);
  sent.stages = Each(record->StageRecords(), StageToDto);
  return sent;
}

std::shared_ptr<RavUriroTournamentRecord> RecordFromDto(const RavuriroTournamentRecordDto& sent,
                                                        const RavUriroTournamentData& local) {
  // The liveops part is the base on which the cup's own members are then laid. Only the finished
  // record has the ID by which the local one is found.
  const auto life = SameMembers<RavUriroTournamentRecord>(sent.liveOpsRecord.value());
  auto record = std::make_shared<RavUriroTournamentRecord>(SameMembers(sent, life));
  const auto known = std::static_pointer_cast<RavUriroTournamentRecord>(local.Get(record->ID()));
  record->SetStageRecords(Each(sent.stages, [&](const RavuriroTournamentStageDto& stage) {
    const base::Id id{stage.stageId};
    // paidRank survives here: a stage paid at rank 12 stays at 12, though the server sends no such
    // rank. Without a local record the stage starts from one with just its id.
    return SameMembers(stage, known ? known->OfStage(id) : RavUriroTournamentStageRecord{.id = id});
  }));
  return record;
}

std::optional<RavuriroTournamentUserDataDto> ToDto(const RavUriroTournamentData& data) {
  return RavuriroTournamentUserDataDto{Each(data.Records(), RecordToDto)};
}

RavUriroTournamentData FromDto(const RavuriroTournamentUserDataDto& section, RavUriroTournamentData local) {
  return RavUriroTournamentData(Each(section.records, [&](const auto& sent) { return RecordFromDto(sent, local); }));
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::ravuriroTournamentUserDataDto, &ToDto,
                                           &FromDto);

}  // namespace

DESCRIBE(RavUriroTournamentStageRecord) {
  type.FIELD(id).FIELD(hasSeenTeaserPopup).FIELD(hasSeenStageIntroPopup).FIELD(hasSeenCooldownPopup);
  type.FIELD(hasCollectedReward).FIELD(paidRank);
}

DESCRIBE(RavUriroTournamentRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(tournamentId).FIELD(hasSeenTournamentBeginsPopup);
  type.FIELD(hasSeenGrandWinnersPopup).FIELD(hasSeenKnockedOutPopup).FIELD(stageRecords);
}

DESCRIBE(RavUriroTournamentData) {
  DescribeRecords(type);
}

void RavUriroTournamentRecord::SetStageRecords(std::vector<StageRecord> records) {
  stageRecords = std::move(records);
  SetDirty();
}

// Answers a copy and adds nothing, so asking about an unknown stage doesn't change the record.
RavUriroTournamentStageRecord RavUriroTournamentRecord::OfStage(base::Id stageId) const {
  const auto found = std::ranges::find(stageRecords, stageId, &StageRecord::id);
  return found == stageRecords.end() ? StageRecord{.id = stageId} : *found;
}

void RavUriroTournamentRecord::MarkStageRewardCollected(base::Id stageId, int32_t rank) {
  Mark(stageId, &StageRecord::hasCollectedReward, true);
  // Mark has just made sure that the stage has a record, so this search can't come back empty.
  Set(std::ranges::find(stageRecords, stageId, &StageRecord::id)->paidRank, rank);
}

void RavUriroTournamentRecord::Mark(base::Id stageId, bool StageRecord::* flag, bool value) {
  auto found = std::ranges::find(stageRecords, stageId, &StageRecord::id);
  if (found == stageRecords.end()) {
    // A new stage goes to the end, which keeps the order of meeting. The insertion can move the
    // vector's storage, so the iterator is taken anew. The change is flagged here because the
    // value set below may equal the default, as when a teaser is marked unseen.
    found = stageRecords.insert(found, {.id = stageId});
    SetDirty();
  }
  Set((*found).*flag, value);
}

}  // namespace cup
