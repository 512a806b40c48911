#include "base/numbers.h"
#include "base/type.h"
#include "contracts/features/feature_events.h"
#include "contracts/progression/area_content.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/achievements/local_platform.h"
#include "framework/context/registration.h"
#include "kit/home/home_feature.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rules/events/booster_events.h"
#include "rules/events/reward_events.h"

namespace achievements {

struct GooglePlayGamesAchievementsData {
  static void Describe(base::Describing<GooglePlayGamesAchievementsData>& type);

  int32_t ConsecutiveWins = 0;
  int32_t TotalDiceRolled = 0;
};

DESCRIBE(GooglePlayGamesAchievementsData) {
  type.FIELD(ConsecutiveWins).FIELD(TotalDiceRolled);
}

namespace {

using namespace kit::GooglePlayGamesAchievements;
using enum kit::Achievement;
using Counters = GooglePlayGamesAchievementsData;

constexpr int32_t winsOfAHotStreak = 5;
constexpr int32_t diceToRoll = 50;

// Of the road: the rounds after its last level have numbers above a million.
int32_t LevelsWon() {
  return Services::LevelProgression().LevelOrdinal() - 1;
}

// Saves may hold these two for such a round.
void TakeBackWhatNoLevelHasReached() {
  auto& platform = Services::GetService<LocalPlatform>();
  for (const auto& [achievement, levels] : {std::pair(OneThousand, 1000), std::pair(TwoThousand, 2000)}) {
    if (LevelsWon() < levels && platform.BestOf(achievement) >= 100) platform.TakeBack(achievement);
  }
}

void ReportLevelsWon() {
  const int32_t levels = LevelsWon();
  ReportProgress(APerfect10, levels, 10);
  ReportProgress(AnEven100, levels, 100);
  ReportProgress(OneThousand, levels, 1000);
  ReportProgress(TwoThousand, levels, 2000);
}

void ReportPostcardsCompleted(int32_t postcards) {
  if (postcards > 0) Unlock(JustNeedsAStamp);
  ReportProgress(PostmanAlwaysRingsTwice, postcards, 2);
  ReportProgress(PostalInspector, postcards, 10);
}

class AchievementsService final : public virtual base::Object, private kit::HomeFeature {
 public:
  AchievementsService(framework::Persisted<Counters> saved, framework::IEventBus& bus);

 private:
  void OnHomeShown(Home home) override;
  void OnGameEnd(const session::GameEndEvent& event);
  void OnDiceRolled(const dice::DiceRolledEvent& event);

  framework::Persisted<Counters> saved;
  std::vector<base::Subscription> subscriptions;
  bool hasCaughtUp = false;
};

AchievementsService::AchievementsService(framework::Persisted<Counters> saved, framework::IEventBus& bus)
    : saved(saved) {
  subscriptions.push_back(bus.Listen<&AchievementsService::OnGameEnd>(this));
  subscriptions.push_back(bus.Listen<&AchievementsService::OnDiceRolled>(this));
  subscriptions.push_back(bus.Listen<rules::StreakCompletedEvent>([] { Unlock(WinningStreak); }));
  subscriptions.push_back(bus.Listen<rules::LollipopCardUsedEvent>([] { Unlock(HammerTime); }));
  subscriptions.push_back(bus.Listen<rules::TriggerSwedishFishEvent>([] { Unlock(SomethingFishy); }));
  subscriptions.push_back(bus.Listen<session::GameStartEvent>([](const auto& start) {
    if (start.Multiplier > 1) Unlock(HighStakes);
  }));
  subscriptions.push_back(
      bus.Listen<areas::AreaCompletedEvent>([](const auto& area) { ReportPostcardsCompleted(area.AreaIndex + 1); }));
}

void AchievementsService::OnGameEnd(const session::GameEndEvent& event) {
  const bool isWon = event.Data->Reason == levels::FinishedGameReasonType::Win;
  int32_t& wins = saved.Value().ConsecutiveWins;
  wins = isWon ? base::WrapAdd(wins, 1) : 0;
  saved.Save();
  if (!isWon) return;
  ReportLevelsWon();
  if (wins >= winsOfAHotStreak) Unlock(HotStreak);
  Unlock(BabysFirstGame);
}

void AchievementsService::OnDiceRolled(const dice::DiceRolledEvent&) {
  int32_t& rolled = saved.Value().TotalDiceRolled;
  rolled = base::WrapAdd(rolled, 1);
  saved.Save();
  ReportProgress(RollThemBones, rolled, diceToRoll);
}

void AchievementsService::OnHomeShown(Home) {
  if (std::exchange(hasCaughtUp, true)) return;
  Unlock(BabysFirstGame);
  TakeBackWhatNoLevelHasReached();
  ReportPostcardsCompleted(Services::GetService<progression::IAreaContent>().CompletedAreaCount());
  ReportLevelsWon();
  ReportProgress(RollThemBones, saved.Value().TotalDiceRolled, diceToRoll);
  for (const kit::EarnedAchievements* earned : kit::EarnedAchievements::All()) earned->report();
}

const framework::ServiceGroup services("achievements", [](framework::Registration& game) {
  game.Add<kit::IAchievementPlatform, LocalPlatform>(game.Saved<AchievementPercentagesData>());
  game.Add<AchievementsService>(game.Saved<Counters>(), game.bus);
});

const player_data::ServerSectionOf<Counters> section(
    &player_data::AllPlayerDataDto::googlePlayGamesAchievementsDataDto);

}  // namespace
}  // namespace achievements
