#include "features/cup/cup_record.h"

#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace cup {
namespace {

using player_data::RavuriroTournamentRecordDto;
using player_data::RavuriroTournamentUserDataDto;
using player_data::UnixTimestampDto;

RavuriroTournamentRecordDto RecordToDto(const RavUriroTournamentRecord& record) {
  RavuriroTournamentRecordDto dto{
      .tournamentId = record.TournamentId(),
      .liveOpsRecord =
          player_data::LiveOpsRecordDto{record.ID(), UnixTimestampDto{record.ActivatedTimestamp().Seconds()},
                                        UnixTimestampDto{record.CompletedTimestamp().Seconds()},
                                        static_cast<int32_t>(record.Status())},
      .hasSeenTournamentBeginsPopup = record.HasSeenTournamentBeginsPopup(),
      .hasSeenGrandWinnersPopup = record.HasSeenGrandWinnersPopup(),
      .hasSeenKnockedOutPopup = record.HasSeenKnockedOutPopup()};
  for (const RavUriroTournamentStageRecord& stage : record.StageRecords()) {
    dto.stages->push_back({.stageId = stage.id.Value,
                           .hasSeenTeaserPopup = stage.hasSeenTeaserPopup,
                           .hasSeenStageIntroPopup = stage.hasSeenStageIntroPopup,
                           .hasCollectedReward = stage.hasCollectedReward,
                           .hasSeenCooldownPopup = stage.hasSeenCooldownPopup});
  }
  return dto;
}

std::vector<RavUriroTournamentStageRecord> StagesFromDto(const RavuriroTournamentRecordDto& dto) {
  std::vector<RavUriroTournamentStageRecord> stages;
  if (!dto.stages) return stages;
  for (const player_data::RavuriroTournamentStageDto& stage : *dto.stages) {
    stages.push_back({.id = {stage.stageId},
                      .hasSeenTeaserPopup = stage.hasSeenTeaserPopup,
                      .hasSeenStageIntroPopup = stage.hasSeenStageIntroPopup,
                      .hasSeenCooldownPopup = stage.hasSeenCooldownPopup,
                      .hasCollectedReward = stage.hasCollectedReward});
  }
  return stages;
}

std::shared_ptr<RavUriroTournamentRecord> RecordFromDto(const RavuriroTournamentRecordDto& dto) {
  const auto timeOf = [](const std::optional<UnixTimestampDto>& time) {
    return base::UnixTimestamp{time ? time->seconds : 0};
  };
  const player_data::LiveOpsRecordDto& life = dto.liveOpsRecord.value();
  const auto record = std::make_shared<RavUriroTournamentRecord>(life.id.value_or(""), timeOf(life.activatedTimestamp),
                                                                 timeOf(life.completedTimestamp),
                                                                 static_cast<liveops::LiveopsStatus>(life.status));
  record->SetTournamentId(dto.tournamentId.value_or(""));
  if (dto.hasSeenTournamentBeginsPopup) record->MarkTournamentBeginsPopupSeen();
  if (dto.hasSeenGrandWinnersPopup) record->MarkGrandWinnersPopupSeen();
  if (dto.hasSeenKnockedOutPopup) record->MarkKnockedOutPopupSeen();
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
