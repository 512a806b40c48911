/*
 * Puts the game into a prepared state of the cup. The clock offset and the player's name go
 * straight into the saved data, while the seen and collected flags wait for the event that brings
 * an initialized model, because they are marked on that model's record. The JSON at the end is a
 * complete cup that the settings can carry to the mocked API.
 */
#include "features/cup/testing/cup_play_mode.h"

#include <cstdlib>

#include "contracts/devtools/cup_play_mode.h"
#include "features/cup/cup_model.h"
#include "framework/calendar/time_provider_with_offset.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/player_data_service.h"

namespace cup {
namespace {

// An unset or empty USER gives "Tester". The name is cut at its first dot, so "pip.tester" becomes
// "pip"; without a dot, find gives npos and substr keeps it whole.
std::string DeviceUserName() {
  const char* user = std::getenv("USER");
  const std::string name = user && *user ? user : "Tester";
  return name.substr(0, name.find('.'));
}

// Flags are only set here, not cleared: a false flag in the settings leaves the record as it is.
void CopyFlags(const std::vector<RavUriroTournamentStageRecord>& stages, RavUriroTournamentRecord& record) {
  for (const RavUriroTournamentStageRecord& stage : stages) {
    if (stage.hasSeenStageIntroPopup) record.MarkStageIntroPopupSeen(stage.id);
    if (stage.hasCollectedReward) record.MarkStageRewardCollected(stage.id, stage.paidRank);
  }
  // A player with any stage record must have been past the invitation, so it counts as seen.
  if (!stages.empty()) record.MarkTournamentBeginsPopupSeen();
}

}  // namespace

base::Subscription InitializePlayMode(const RavUriroTournamentTestSettings& settings, base::TimeSpan timeOffset) {
  if (!devtools::UseRavUriroTournamentCustomPlayMode) return {};
  player_data::PlayerDataService& saves = Services::PlayerData();
  saves.GetPersistedData<framework::TimeProviderWithOffsetUserData>().Modify(
      [&](auto& data) { data.offset = timeOffset; });
  // The name is written in both cases, so one saved by an earlier run does not linger.
  saves.GetPersistedData<player_data::PlayerCustomizationData>().Modify(
      [&](auto& data) { data.Name = settings.ravUriroUserNameSet ? DeviceUserName() : ""; });
  // The listener holds its own copy of the stage records, since it runs after this function has
  // returned and the settings may be gone by then.
  return Services::EventBus().Listen<RavUriroTournamentModelInitializedEvent>(
      [stages = settings.stageRecords](const RavUriroTournamentModelInitializedEvent& event) {
        CopyFlags(stages, event.Model->Record());
      });
}

// Transitions find their target by StageName, so renaming a stage means changing each "To" that
// points at it. A second chance overlaps the next main stage: SecondChance1 runs until day 5,
// 12:00, while QualificationRound2 begins on day 5 at 3:00.
std::string TestCupJson() {
  return R"({"stages": [
  {"Id": 1, "StageName": "QualificationRound1", "StartDay": 1, "StartHour": 3, "EndDay": 4, "EndHour": 9,
   "IsEntryPoint": true,
   "Transitions": [{"FromRank": "1", "ToRank": "10", "To": "QualificationRound2"},
                   {"FromRank": "11", "ToRank": "20", "To": "SecondChance1"}]},
  {"Id": 2, "StageName": "SecondChance1", "StartDay": 4, "StartHour": 12, "EndDay": 5, "EndHour": 12,
   "Transitions": [{"FromRank": "1", "ToRank": "6", "To": "QualificationRound2"}]},
  {"Id": 3, "StageName": "QualificationRound2", "StartDay": 5, "StartHour": 3, "EndDay": 8, "EndHour": 9,
   "IsEntryPoint": true,
   "Transitions": [{"FromRank": "1", "ToRank": "10", "To": "KnockOut1"},
                   {"FromRank": "11", "ToRank": "20", "To": "SecondChance2"}]},
  {"Id": 4, "StageName": "SecondChance2", "StartDay": 8, "StartHour": 12, "EndDay": 9, "EndHour": 12,
   "Transitions": [{"FromRank": "1", "ToRank": "2", "To": "KnockOut1"}]},
  {"Id": 5, "StageName": "KnockOut1", "StartDay": 9, "StartHour": 3, "EndDay": 12, "EndHour": 9,
   "Transitions": [{"FromRank": "1", "ToRank": "10", "To": "KnockOut2"},
                   {"FromRank": "11", "ToRank": "20", "To": "SecondChance3"}]},
  {"Id": 6, "StageName": "SecondChance3", "StartDay": 12, "StartHour": 12, "EndDay": 13, "EndHour": 12,
   "Transitions": [{"FromRank": "1", "ToRank": "1", "To": "KnockOut2"}]},
  {"Id": 7, "StageName": "KnockOut2", "StartDay": 13, "StartHour": 3, "EndDay": 16, "EndHour": 9,
   "Transitions": [{"FromRank": "1", "ToRank": "6", "To": "QuarterFinals"},
                   {"FromRank": "7", "ToRank": "20", "To": "SecondChance4"}]},
  {"Id": 8, "StageName": "SecondChance4", "StartDay": 16, "StartHour": 12, "EndDay": 17, "EndHour": 12,
   "Transitions": [{"FromRank": "1", "ToRank": "1", "To": "QuarterFinals"}]},
  {"Id": 9, "StageName": "QuarterFinals", "StartDay": 17, "StartHour": 3, "EndDay": 20, "EndHour": 9,
   "Transitions": [{"FromRank": "1", "ToRank": "1", "To": "SemiFinals"}]},
  {"Id": 10, "StageName": "SemiFinals", "StartDay": 21, "StartHour": 3, "EndDay": 24, "EndHour": 9,
   "Transitions": [{"FromRank": "1", "ToRank": "1", "To": "Finals"}]},
  {"Id": 11, "StageName": "Finals", "StartDay": 25, "StartHour": 3, "EndDay": 26, "EndHour": 9,
   "IsTournamentFinal": true}]})";
}

}  // namespace cup
