/*
 * Adds console commands that show the chase's status, shift its start or end it at a chosen rank,
 * and a play mode switch for forced joining. The commands edit the saved chase data rather than
 * any result: the saved seed gives the bots, and the start time and start level decide how far
 * everyone has come.
 */
#include "features/chase/chase_cheats.h"

#include <cmath>

#include "contracts/devtools/play_mode.h"
#include "features/chase/chase.h"
#include "features/chase/chase_bots.h"
#include "features/chase/chase_popups.h"
#include "features/chase/chase_records.h"
#include "framework/console/command_set.h"
#include "player_data/saves/player_data_service.h"

namespace chase {
namespace {

using base::TimeSpan;

framework::Persisted<EpisodeChaseUserData> SavedChase() {
  return Services::PlayerData().GetPersistedData<EpisodeChaseUserData>();
}

// In whole minutes. If fewer ever finish, the time of the last.
TimeSpan TimeUntilBotsHaveFinished(int32_t count) {
  const EpisodeChaseSettings& settings = Settings::EpisodeChase();
  // The 0 stands for no finisher at all. It makes count 0 give no time and keeps size() - 1 from
  // wrapping around.
  std::vector<int32_t> finishes{0};
  for (const auto& entry : GenerateEntries(settings, SavedChase().Value().randomSeed.seed)) {
    // Finishing values lie above the level count, as GenerateEntries has added the bonus.
    if (entry.data >= settings.chaseLevelsCount) finishes.push_back(entry.realSecond);
  }
  std::ranges::sort(finishes);
  // With finishes at 0, 250 and 700, count 1 gives 250 seconds, rounded up to 5 minutes, and count
  // 5 falls back to 700 seconds, 12 minutes.
  const size_t index = std::min(static_cast<size_t>(std::max(count, 0)), finishes.size() - 1);
  return TimeSpan::FromMinutes(std::ceil(finishes[index] / 60.0));
}

const framework::CommandSet cheats(
    "EpisodeChaseCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
      add.Group("Chase");
      add.Label("Status", [] { return base::TextOf(Services::EpisodeChase().Status()); });
      add.Button("Give The Bots An Hour",
                 [] { EpisodeChaseCheats::DecreaseTournamentStartTime(TimeSpan::FromHours(1)); });
      add.Button("Restart Chase", [] { EpisodeChaseCheats::ResetTournamentData(); });
      add.Button("Finish First", [] { EpisodeChaseCheats::FinishChase(1); });
      add.Button("Finish Second", [] { EpisodeChaseCheats::FinishChase(2); });
      add.Button("Finish Last", [] { EpisodeChaseCheats::FinishChase(Settings::EpisodeChase().numPlayers); });
    });

const devtools::PlayModeSwitch preset(190, [](const devtools::CustomPlayModeSettings& settings) {
  Services::EpisodeChase().SettingForceJoinEnabled = !settings.disableEpisodeChaseAutoJoin;
});

}  // namespace

void EpisodeChaseCheats::DecreaseTournamentStartTime(TimeSpan span) {
  SavedChase().Modify([span](EpisodeChaseUserData& data) {
    data.joinedTournamentStartDate = data.joinedTournamentStartDate.Value() - span;
  });
}

void EpisodeChaseCheats::ResetTournamentData() {
  SavedChase().Modify([](EpisodeChaseUserData& data) {
    data.joinedTournamentStartDate = Services::TimeProvider().UtcNow();
    data.startLevelOrdinal = LevelDisplayOrdinal(data.joinedTournamentProgressionType);
  });
}

void EpisodeChaseCheats::FinishChase(int32_t playerRank) {
  if (!Services::EpisodeChase().HasJoinedChase()) return;
  ui::PopupManager::Instance().Close<EpisodeChasePopup>();
  // Comes before the two shifts, since it overwrites both the start time and the start level. For
  // rank 2 the clock then moves until one bot is through, and the start level drops by a whole
  // chase: from 50 to 40 with 10 levels, so all 10 count as won.
  ResetTournamentData();
  DecreaseTournamentStartTime(TimeUntilBotsHaveFinished(playerRank - 1));
  SavedChase().Modify(
      [](EpisodeChaseUserData& data) { data.startLevelOrdinal -= Settings::EpisodeChase().chaseLevelsCount; });
}

}  // namespace chase
