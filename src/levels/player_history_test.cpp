/*
 * Tests what the game concludes from a player's past: the journal of rounds, the help after
 * failures or days away, and the first-time experience. The fixture's journal is fed by events or
 * directly through Fail, and the difficulty service reads that journal. Time passes only when a
 * test moves the clock.
 */
#include <gmock/gmock.h>

#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "engine_support/testing/game_fixture.h"
#include "levels/data/level_data.h"
#include "levels/dynamic_difficulty.h"
#include "levels/ftue_service.h"
#include "levels/testing/mock_services.h"
#include "player_data/settings/simulator_settings.h"
#include "rules/events/events.h"

namespace levels {
namespace {

using base::TimeSpan;
using testing::ElementsAre;
using Reason = FinishedGameReasonType;

constexpr int32_t levelId = 7;

struct OneLevel : MockLevelProgressionService {
  std::shared_ptr<levels::LevelData> LevelData() override {
    return std::make_shared<levels::LevelData>(levels::LevelData::CreateNew("", levelId));
  }
};

struct PlayerHistoryTest : engine_support::GameTest {
  // A new round id each time, since a repeated one would overwrite its entry instead of adding a
  // failure.
  void Fail(int times) {
    for (int i = 0; i < times; ++i) journal.OnGameEnded(++roundId, levelId, Reason::Retry);
  }

  OneLevel progression;
  LevelJournalService journal{context.saves.Handle<LevelJournal>(), Services::TimeProvider()};
  int64_t roundId = 0;
};

// Start and win share round -1 and the same level, so they make one entry, which first counts as a
// failure and then no longer does. Fail numbers its rounds from 1 and can't hit it.
TEST_F(PlayerHistoryTest, TheJournalKeepsOneEntryForEachOfTheLastRounds) {
  EXPECT_EQ(journal.GetDaysSinceLastLevelPlayed(), INT32_MAX);
  context.Publish(session::GameStartEvent{.LevelID = levelId, .GameRoundId = -1});
  EXPECT_EQ(journal.GetFailuresForLevelId(levelId), 1);
  const auto win = std::make_shared<session::EndGameData>();
  win->Reason = Reason::Win;
  win->GameRoundId = -1;
  win->LevelData = progression.LevelData();
  context.Publish(session::GameEndEvent{win});
  EXPECT_EQ(journal.GetFailuresForLevelId(levelId), 0);

  base::Clock::Advance(TimeSpan::FromHours(13));
  // Thirteen hours are one day here because they pass midnight.
  EXPECT_EQ(journal.GetDaysSinceLastLevelPlayed(), 1);
  EXPECT_EQ(journal.Count(TimeSpan::FromHours(13)), 1);
  EXPECT_EQ(journal.Count(TimeSpan::FromHours(12)), 0);
  // These make 101 entries, so the win drops out. It is still within the day asked for, so the
  // limit alone explains the zero.
  Fail(100);
  EXPECT_EQ(journal.Count(TimeSpan::FromDays(1), [](Reason reason) { return reason == Reason::Win; }), 0);
}

TEST_F(PlayerHistoryTest, HelpGrowsWithFailuresAndAComebackComesFirst) {
  DynamicDifficultySettings settings;
  settings.featureEnabled = true;
  settings.riggingSettingsAfterDaysAway = {.Days = 3, .RiggingChances = {99}};
  settings.riggingSettingsByLevel = {
      {100, {}, 0, 0, {1}, {1}}, {50, {}, 0, 0, {2}, {2}}, {50, LevelDifficulty::SuperEasy, 3, 4, {10, 10}, {50, 15}}};
  // Index 48 is level 49, the one asked about below.
  progression.levelIndex = 48;
  const DynamicDifficultyService service(settings, progression, journal);
  const auto shipped = Settings::Simulator().Shared();
  const auto chances = [&] {
    return service.ApplyDynamicDifficultySettings(shipped)->GetRegularCardsRiggingChances(49);
  };
  std::vector<RiggingReason> reasons;
  const auto listening =
      context.Listen<DynamicDifficultyAppliedEvent>([&](const auto& event) { reasons.push_back(event.Reason); });

  Fail(2);
  // With too few failures the very same settings object comes back, and no event is published:
  // reasons ends up with three entries for the three calls of chances.
  EXPECT_EQ(service.ApplyDynamicDifficultySettings(shipped), shipped);
  Fail(3);
  // Five failures give the middle between the two lists: 30 between 10 and 50, and 12.5 between 10
  // and 15, cut to 12. Nine failures reach the upper list.
  EXPECT_THAT(chances(), ElementsAre(30, 12));
  Fail(4);
  EXPECT_THAT(chances(), ElementsAre(50, 15));
  // The failures are still in the journal, but three days away take precedence over them.
  base::Clock::Advance(TimeSpan::FromDays(3));
  EXPECT_THAT(chances(), ElementsAre(99));
  EXPECT_THAT(reasons, ElementsAre(RiggingReason::Failures, RiggingReason::Failures, RiggingReason::DaysAway));
}

// Derives from the history fixture so that progression exists before the service that refers to
// it.
struct FtueTest : PlayerHistoryTest {
  FtueService ftue{context.saves.Handle<PlayerFtueData>(), context.saves.Handle<player_data::PlayerApplicationData>(),
                   context, progression};
};

// Index 24 is level 25, where the second selection still holds. At index 25 both are past, and the
// emptied list must also have reached the save.
TEST_F(FtueTest, AForcedBoosterIsForgottenAfterItsLevel) {
  ftue.SetForcedBoosterSelection(rules::ItemType::UfoPreGameBooster, 3);
  ftue.SetForcedBoosterSelection(rules::ItemType::UfoPreGameBooster, 25);
  progression.levelIndex = 24;
  EXPECT_TRUE(ftue.ShouldForceSelectBooster(rules::ItemType::UfoPreGameBooster));
  progression.levelIndex = 25;
  EXPECT_FALSE(ftue.ShouldForceSelectBooster(rules::ItemType::UfoPreGameBooster));
  EXPECT_TRUE(context.saves.Written<PlayerFtueData>()->ForcedBoosterSelections.empty());
}

TEST_F(FtueTest, AFirstPurchaseThatIsUndoneNeverHappened) {
  // No prerequisites were passed, so a single step is taken before the events are published.
  ftue.Initialize().MoveNext();
  const rules::CardsBoughtEvent bought{};
  context.Publish(bought);
  EXPECT_TRUE(ftue.HasEgpEverBeenUsed());
  // The undo carries the original event, and the flag returns to false as it was before the
  // purchase.
  context.Publish(rules::Undo<rules::CardsBoughtEvent>{bought});
  EXPECT_FALSE(ftue.HasEgpEverBeenUsed());
}

}  // namespace
}  // namespace levels
