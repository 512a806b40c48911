#include "features/cup/cup_record.h"

#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace cup {
namespace {

using player_data::RavuriroTournamentRecordDto;
using player_data::RavuriroTournamentUserDataDto;
using player_data::SameMembers;

RavuriroTournamentRecordDto RecordToDto(const RavUriroTournamentRecord& record) {
  auto dto = SameMembers<RavuriroTournamentRecordDto>(record);
  dto.liveOpsRecord = SameMembers<player_data::LiveOpsRecordDto>(record);
  for (const RavUriroTournamentStageRecord& stage : record.StageRecords()) {
    auto& sent = dto.stages->emplace_back(SameMembers<player_data::RavuriroTournamentStageDto>(stage));
    sent.stageId = stage.id.Value;
  }
  return dto;
}

std::vector<RavUriroTournamentStageRecord> StagesFromDto(const RavuriroTournamentRecordDto& dto) {
  std::vector<RavUriroTournamentStageRecord> stages;
  if (!dto.stages) return stages;
  for (const player_data::RavuriroTournamentStageDto& sent : *dto.stages) {
    stages.push_back(SameMembers<RavUriroTournamentStageRecord>(sent));
    stages.back().id = {sent.stageId};
  }
  return stages;
}

std::shared_ptr<RavUriroTournamentRecord> RecordFromDto(const RavuriroTournamentRecordDto& dto) {
  const auto life = SameMembers<RavUriroTournamentRecord>(dto.liveOpsRecord.value());
  auto record = std::make_shared<RavUriroTournamentRecord>(SameMembers(dto, life));
  record->SetStageRecords(StagesFromDto(dto));
  return record;
}

std::optional<RavuriroTournamentUserDataDto> ToDto(const RavUriroTournamentData& data) {
  RavuriroTournamentUserDataDto section;
  for (const auto& record : data.Records()) section.records->push_back(RecordToDto(*record));
  return section;
}

RavUriroTournamentData FromDto(const RavuriroTournamentUserDataDto& section, RavUriroTournamentData /*local*/) {
  if (!section.records) return {};
  RavUriroTournamentData::RecordList records;
  for (const RavuriroTournamentRecordDto& dto : *section.records) records.push_back(RecordFromDto(dto));
  return RavUriroTournamentData(std::move(records));
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::ravuriroTournamentUserDataDto, &ToDto,
                                           &FromDto);

}  // namespace

DESCRIBE(RavUriroTournamentStageRecord) {
  type.FIELD(id).FIELD(hasSeenTeaserPopup).FIELD(hasSeenStageIntroPopup).FIELD(hasSeenCooldownPopup);
  type.FIELD(hasCollectedReward);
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

RavUriroTournamentStageRecord RavUriroTournamentRecord::OfStage(base::Id stageId) const {
  const auto found = std::ranges::find(stageRecords, stageId, &StageRecord::id);
  return found == stageRecords.end() ? StageRecord{.id = stageId} : *found;
}

void RavUriroTournamentRecord::Mark(base::Id stageId, bool StageRecord::* flag, bool value) {
  auto found = std::ranges::find(stageRecords, stageId, &StageRecord::id);
  if (found == stageRecords.end()) {
    found = stageRecords.insert(found, {.id = stageId});
    SetDirty();
  }
  Set((*found).*flag, value);
}

}  // namespace cup
