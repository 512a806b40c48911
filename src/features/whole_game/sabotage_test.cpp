// Whoever fails at a level's start or end keeps nobody else from their part, and costs only what is their own.
#include <gmock/gmock.h>

#include <regex>
#include <set>

#include "app/testing/statement.h"
#include "engine/platform/files.h"
#include "features/whole_game/testing/eager_player.h"
#include "features/whole_game/testing/saboteur.h"
#include "ui/popups/error_popup.h"

namespace whole_game {
namespace {

using Names = std::set<std::string>;
// What a level has changed: the sum of each item, and the text of each save.
using Outcome = std::map<std::string, std::string>;

constexpr int shares = 3;

// What belongs to one feature, and so may be missing together.
const std::vector<Names> belongings{{"Stars", "LeaguesTournamentUserData", "LocalLeaderboardUserData"},
                                    {"PiggyBankUserData", "PaymentsData"},
                                    {"CollectionsUserData", "PaymentsData"},
                                    {"AchievementPercentagesData", "GooglePlayGamesAchievementsData"}};

bool AreOfOneFeature(const Names& names) {
  const auto holdsAll = [&names](const Names& each) { return std::ranges::includes(each, names); };
  return names.size() < 2 || std::ranges::any_of(belongings, holdsAll);
}

Names Differences(const Outcome& one, const Outcome& other) {
  std::vector<Outcome::value_type> entries;
  std::ranges::set_symmetric_difference(one, other, std::back_inserter(entries));
  Names names;
  for (const auto& [name, value] : entries) names.insert(name);
  return names;
}

// The tile of a missing reward takes no time, so all that comes later comes a little earlier.
std::string WithoutMoments(const std::string& save) {
  static const std::regex moment(R"(\d{10,18})");
  return std::regex_replace(save, moment, "...");
}

class LongSabotage : public EagerPlayer, public testing::WithParamInterface<std::tuple<int, int>> {
 protected:
  void BeginOn(int day) {
    StartOn(base::DateTime::Utc(2026, 1, day, 12));
    for (const kit::HomePlace place : PlacesToLookInto()) LookInto(place);
    KeepTheBeginning();
  }

  Outcome WinWithoutThePartOf(int victim) {
    ReturnToTheBeginning();
    whims = base::Random(1);
    base::SharedRandom() = base::Random(1);
    StartAndSettle();
    // A developer's build would cover the board with the errors.
    if (auto* watcher = Services::TryGetService<ui::ErrorPopupWatcherService>()) watcher->Deactivate();
    const Saboteur saboteur(victim);
    const int64_t before = app::TransactionsAfter(0).back().number;
    PlayTheNextLevel();
    PlayToTheWin();
    SettleAtHome();
    participants = saboteur.Participants();
    // What that visit had no room for comes in the next.
    RestartInPlace();
    SettleAtHome();
    Outcome outcome = ChangesAfter(before);
    PlayTheNextLevel();
    outcome["next deal"] = fmt::format("Level {}, {} cards", LevelOrdinal(), Rules().StockPile().Count());
    return outcome;
  }

  std::vector<std::string> participants;

 private:
  static Outcome ChangesAfter(int64_t transaction) {
    std::map<rules::ItemType, int64_t> changes;
    for (const app::Transaction& each : app::TransactionsAfter(transaction)) changes[each.item] += each.change;
    Outcome outcome;
    for (const auto& [item, change] : changes) outcome[base::TextOf(item)] = std::to_string(change);
    for (const std::filesystem::path& save : engine::Files::List(engine::Files::Data() / "PlayerData")) {
      outcome[save.stem()] = WithoutMoments(engine::Files::Read(save).value());
    }
    // Who has nothing to show leaves their turn in a visit to the next, such as this request.
    outcome.erase("RateUsUserData");
    return outcome;
  }
};

TEST_P(LongSabotage, CostsOnlyWhatIsTheVictimsOwn) {
  const auto [day, share] = GetParam();
  BeginOn(day);
  const Outcome usual = WinWithoutThePartOf(Saboteur::nobody);
  const std::vector<std::string> victims = participants;
  for (int victim = share; victim < std::ssize(victims); victim += shares) {
    SCOPED_TRACE(victims[victim]);
    const Names missing = Differences(usual, WinWithoutThePartOf(victim));
    EXPECT_TRUE(AreOfOneFeature(missing)) << testing::PrintToString(missing);
    EXPECT_FALSE(missing.contains("Coins") || missing.contains("next deal"));
    EXPECT_THAT(TakeErrors(), AllOf(Not(testing::IsEmpty()), testing::Each(testing::HasSubstr(Saboteur::message))));
  }
}

// Each event of a week is on at one of these days.
INSTANTIATE_TEST_SUITE_P(, LongSabotage, testing::Combine(testing::Values(5, 8, 10), testing::Range(0, shares)));

}  // namespace
}  // namespace whole_game
