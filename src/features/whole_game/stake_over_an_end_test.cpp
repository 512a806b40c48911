// An event may end under the open play popup, say while the machine sleeps. Nobody pays for what no longer comes.
#include "app/testing/regular_player.h"
#include "features/stake/betup_play_widget.h"
#include "rewards/play/play_popup_controller.h"

namespace whole_game {
namespace {

using base::DateTime;
using rewards::PlayPopupController;

struct LastEvening {
  std::string feature;
  int32_t level;
  DateTime minuteBeforeTheEnd;
};

void PrintTo(const LastEvening& evening, std::ostream* out) {
  *out << evening.feature;
}

class Sleeper : public app::RegularPlayer {
 protected:
  void Sleep() {
    Run(1);
    PassTime(base::TimeSpan::FromHours(8));
    Run(1);
  }
};

class StakeOverAnEnd : public Sleeper, public testing::WithParamInterface<LastEvening> {};

TEST_P(StakeOverAnEnd, ClosesThePlayPopupAndTakesNothing) {
  const auto& [feature, level, date] = GetParam();
  StartAtHome(level, {.features = {feature, "stake"}, .date = date});
  WaitUntilHomeIsFree();
  OpenThePlayPopup();
  const int64_t coins = Coins();
  Sleep();
  EXPECT_FALSE(SeesPopup<PlayPopupController>());
  EXPECT_EQ(Coins(), coins);
  WaitUntilHomeIsFree();
  PlayTheNextLevel();
}

INSTANTIATE_TEST_SUITE_P(, StakeOverAnEnd,
                         testing::Values(LastEvening{"hi_lo", 75, DateTime::Utc(2026, 1, 6, 23, 59)},
                                         LastEvening{"on_fire", 75, DateTime::Utc(2026, 1, 11, 23, 59)},
                                         LastEvening{"end_of_content", Sleeper::LastLevel() + 1,
                                                     DateTime::Utc(2026, 1, 12, 6, 58)}),
                         [](const auto& info) { return info.param.feature; });

using RetryOverAnEnd = Sleeper;

TEST_F(RetryOverAnEnd, LeadsHomeOnceThePlayerHasReadTheRules) {
  StartInLevel(75, {.features = {"hi_lo", "stake"}, .date = DateTime::Utc(2026, 1, 6, 23, 59)});
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  Tap("BetupWidgetX8/InfoButton");
  const int64_t coins = Coins();
  Sleep();
  EXPECT_TRUE(IsInLevel());
  Tap("BetupInfoPopup/DoneButton");
  WaitForHome();
  EXPECT_GE(Coins(), coins);
}

}  // namespace
}  // namespace whole_game
