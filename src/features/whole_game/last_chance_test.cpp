/*
 * Fills the piggy bank of a player at level 75 on one of fourteen evenings, quits for the night,
 * and checks that the last-chance popup comes with the next level won and not before.
 */
#include "app/testing/regular_player.h"
#include "features/piggy_bank/piggy_bank_popups.h"
#include "player_data/saves/player_data_service.h"

namespace whole_game {
namespace {

// A full piggy bank's last chance ends with the next level, however much else a day brings.
class LongLastChance : public app::RegularPlayer, public testing::WithParamInterface<int> {
 protected:
  // Once true it stays true, so the popup may be gone again by the time the test asks.
  void LookAround() override { isSeen = isSeen || SeesPopup<piggy_bank::PiggyBankPopupLastChance>(); }

  bool isSeen = false;
};

TEST_P(LongLastChance, IsSeenAfterANightAway) {
  // Parameter 1 gives 4 January and 14, the last, gives 17 January.
  const base::DateTime evening = base::DateTime::Utc(2026, 1, 4, 20).AddDays(GetParam() - 1);
  StartAtHome(75, {.features = {app::all}, .activities = {app::all}, .date = evening});
  WaitUntilHomeIsFree();
  Services::PlayerData().GetPersistedData<piggy_bank::PiggyBankUserData>().Update(
      {.currentCoins = 1000, .offeredCoins = 1000, .capReachedInLevel = 76 - 3});
  StayAway(base::TimeSpan::FromHours(12), Break::Quit);
  EXPECT_FALSE(isSeen);
  WinTheNextLevel();
  EXPECT_TRUE(isSeen);
}

INSTANTIATE_TEST_SUITE_P(, LongLastChance, testing::Range(1, 15), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
