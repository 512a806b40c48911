/*
 * Checks that payments, rewards and the records that go with them are saved as one, whatever
 * moment the game is killed at. Several tests hand an action to KillAtEveryWrite along with a
 * check that must hold after the kills, so the expected numbers are those of a whole step and not
 * of half of one. Small counting records serve as marks: they are raised along with a payment or a
 * win and must agree with the coins. Features and a reward provider made up here join the game by
 * being constructed, and then replace, count or fail.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "app/testing/scripted_player.h"
#include "board/mat/event_stalling.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/cache_service.h"
#include "economy/payments/payments.h"
#include "engine/platform/files.h"
#include "framework/persistence/save_together.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"

namespace app {
namespace {

using economy::RewardBundle;
using economy::RewardType;
using rules::ItemType;
using testing::ElementsAre;

struct FirstMark : framework::IClientOnlyData {
  static void Describe(base::Describing<FirstMark>& type) { type.FIELD(count); }
  int32_t count = 0;
};

struct SecondMark : framework::IClientOnlyData {
  static void Describe(base::Describing<SecondMark>& type) { type.FIELD(count); }
  int32_t count = 0;
};

template <class Record>
framework::Persisted<Record> Saved() {
  return Services::PlayerData().GetPersistedData<Record>();
}

// Raises the count through the record's Modify. The exchange test changes Value() for its second
// mark instead, which leaves the saving to the store.
template <class Record>
void Raise(int32_t by = 1) {
  Saved<Record>().Modify([by](Record& record) { record.count += by; });
}

template <class Record>
int32_t Count() {
  return Saved<Record>().Value().count;
}

// Registers itself for as long as it lives, so a test keeps it as a local. Dice become one undo
// whatever their number: 3 dice still give 1.
struct UndosForDice final : economy::IRewardProvider {
  UndosForDice() { Services::Rewards().AddProvider(*this); }
  ~UndosForDice() override { Services::Rewards().RemoveProvider(*this); }
  bool CanReplaceReward(RewardType type) const override { return type == RewardType::Dices; }
  economy::SingleReward ReplaceReward(const economy::SingleReward&) override { return {RewardType::Undo, 1}; }
};

class Paying : public Story {
 protected:
  static int64_t Shown(ItemType item) { return Services::Inventory().Item(item).VisualizedBalance(); }
  static void Win() { Services::EventBus().Publish(session::CheatWinGameEvent{}); }

  const rules::ItemTransactionContext context = rules::ItemTransactionContext::Empty();
  const RewardBundle prize{.Rewards = {{ItemType::Coins, 500}, {ItemType::FreeEntryTLB1, 1}, {ItemType::Undo, 2}}};
};

TEST_F(Paying, TheBooksSayWhatAnItemWasGivenInPlaceOf) {
  StartAtHome(43, {.coins = 0});
  UndosForDice replacing;
  std::map<ItemType, std::string> booked;
  const auto listening = Services::EventBus().Listen<economy::InventoryItemUpdatedEvent>(
      [&](const auto& change) { booked[change.ItemType] = change.TrackingData.value().Details.value_or(""); });
  const RewardBundle diceAndCoins{.Rewards = {{ItemType::Dices, 3}, {ItemType::Coins, 50}}};
  const auto grantWith = [&](const std::string& details, const economy::Mark& mark) {
    economy::Grant(diceAndCoins, rules::ItemTransactionContext::Builder().Details(details).Build(), mark);
  };

  // The mark runs as part of the grant, so when it throws nothing may be booked or left to pay.
  EXPECT_THROW(grantWith("", [] { throw base::Error("The mark fails."); }), base::Error);
  EXPECT_EQ(economy::BalanceAfterPayments(ItemType::Undo), Owned(ItemType::Undo));
  EXPECT_TRUE(booked.empty());

  grantWith(R"({"stage": 2})", [] { Raise<FirstMark>(); });
  EXPECT_EQ(booked[ItemType::Coins], R"({"stage": 2})");
  // The details are a JSON object, so the replacement is written into it: 3 dice were meant and an
  // undo came. Coins were not replaced and keep their text.
  EXPECT_EQ(booked[ItemType::Undo],
            R"({"stage": 2,"replacements": [{"intended_item": "110132", "intended_amount": "3"}]})");
  EXPECT_EQ(Count<FirstMark>(), 1);

  grantWith("Gift", economy::noMark);
  // Plain text has no place for the replacement and stays as it is.
  EXPECT_EQ(booked[ItemType::Undo], "Gift");
  // Two grants of 50; the failed one added nothing.
  EXPECT_EQ(Coins(), 100);
}

TEST_F(Paying, AnExchangeAndAllItsMarksCountWholeFromTheFirstWriteOn) {
  StartAtHome(43, {.coins = 100, .items = {{ItemType::Dices, 7}}});
  const auto exchange = [this] {
    // As a live-ops record is: changed in memory, and saved by its store.
    const auto store = framework::JoinEverySave([] { Saved<SecondMark>().Save(); });
    // The prize is granted inside the mark of the payment, so five dice, the prize and both counts
    // stand or fall together.
    EXPECT_TRUE(economy::Spend({{ItemType::Dices, 5}}, context, [this] {
      economy::GrantToShow(prize, context, [] { Raise<FirstMark>(); });
      Saved<SecondMark>().Value().count = 1;
    }));
  };
  const int kills = KillAtEveryWrite(exchange, [] {
    // 100 + 500 coins, 2 undos, and 7 - 5 dice.
    EXPECT_THAT((std::vector{Coins(), Owned(ItemType::Undo), Owned(ItemType::Dices)}), ElementsAre(600, 2, 2));
    EXPECT_EQ(Shown(ItemType::Coins), 600);
    EXPECT_THAT((std::vector{Count<FirstMark>(), Count<SecondMark>()}), ElementsAre(1, 1));
    const auto& boosters = Services::TimeLimitedBoostersService();
    // Time runs on between the grant and the check, hence two minutes of slack.
    EXPECT_NEAR(boosters.GetRemainingTime(economy::TimeLimitedBooster::FreeEntry).TotalMinutes(),
                boosters.GetDuration(ItemType::FreeEntryTLB1), 2);
  });
  // Guards against a run with too few writes to prove anything.
  EXPECT_GT(kills, 10);
}

TEST_F(Paying, WhoGivesUpALevelHasItsCoinsAsSoonAsItsEndIsBooked) {
  StartInLevel(14);
  const auto purse = [] { return Services::Cache().GetCache(rules::CurrencyType::Coins).Amount(); };
  while (purse() == 0) ASSERT_TRUE(PlayAMove());
  // Coins found in the level sit in the cache until the end and are not owned yet, so both numbers
  // are taken now.
  const int64_t before = Coins();
  const int64_t found = purse();
  const auto ends = Services::EventBus().Listen<session::GameEndEvent>([] { Raise<FirstMark>(); });
  ChooseFromTheMenu("EndGame");
  WaitForPopup<rewards::LosePopupController>();
  int booked = 0;
  const auto giveUp = [before] {
    Tap("ContinueButton");
    Await("the coins", [before] { return Coins() > before; });
  };
  KillAtEveryWrite(giveUp, [&] {
    booked += Count<FirstMark>();
    // The count is 0 or 1 and switches the coins with it. With 1000 before and 40 found, 1000 and
    // 1040 are right and nothing between.
    EXPECT_EQ(Coins(), before + found * Count<FirstMark>());
    EXPECT_EQ(Shown(ItemType::Coins), Coins());
  });
  EXPECT_GT(booked, 2);
}

TEST_F(Paying, ADamagedStepCostsOnlyItself) {
  StartAtHome(3);
  Raise<FirstMark>();
  Quit();
  const auto step = player_data::PlayerDataService::SaveFilesRootFolderPath() / "unfinished.step";
  // A step cut off in the middle of a key, as a crash while writing would leave it.
  engine::Files::Replace(step, R"({"files": [{"name": "FirstMark.json", "cont)");
  Launch();
  EXPECT_EQ(Count<FirstMark>(), 1);
  EXPECT_FALSE(engine::Files::Exists(step));
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("unfinished.step")));
}

TEST_F(Paying, AnOwedRewardWaitsWithItsDetailsAndIsPaidOnce) {
  StartAtHome(43, {.coins = 100});
  const auto oweAndPay = [this] {
    economy::Grant(economy::Owe({"Race", prize, context, "rank 2"}, [] { Raise<FirstMark>(); }));
  };
  int paidLate = 0;
  KillAtEveryWrite(oweAndPay, [&paidLate] {
    // A kill after the owing but before the payment leaves the reward here. It is granted now, and
    // a second grant of the same one must refuse without running its mark.
    if (const auto owed = economy::FindOwed("Race")) {
      ++paidLate;
      EXPECT_EQ(owed->details, "rank 2");
      EXPECT_TRUE(economy::Grant(*owed));
      EXPECT_FALSE(economy::Grant(*owed, [] { ADD_FAILURE() << "Marked twice"; }));
    }
    EXPECT_EQ(Count<FirstMark>(), 1);
    EXPECT_THAT((std::vector{Coins(), Owned(ItemType::Undo)}), ElementsAre(600, 2));
  });
  EXPECT_GT(paidLate, 0);
}

TEST_F(Paying, NothingChangesHandsForAShortPurseOrAFailedMark) {
  StartAtHome(3, {.coins = 100});
  const economy::Mark never = [] { ADD_FAILURE() << "Marked"; };
  // Each 60 alone could be paid out of 100, but the two are summed to 120 and refused.
  EXPECT_FALSE(economy::Spend({{ItemType::Coins, 60}, {ItemType::Coins, 60}}, context, never));
  EXPECT_FALSE(economy::Spend({{ItemType::Coins, -1}}, context, never));
  EXPECT_ANY_THROW(economy::Grant(prize, context, [] { throw base::Error("No mark"); }));
  EXPECT_TRUE(economy::Spend({{ItemType::Coins, 60}}, context, [&] {
    // Inside the mark the payment already counts, 100 - 60 = 40, so a further 60 is refused
    // although the mark has not returned.
    EXPECT_EQ(economy::BalanceAfterPayments(ItemType::Coins), 40);
    EXPECT_FALSE(economy::Spend({{ItemType::Coins, 60}}, context, never));
  }));
  RestartInPlace();
  EXPECT_EQ(Coins(), 40);
}

// Counts the wins that it hears of, and the points that it is handed.
struct Points final : rewards::WinFeature {
  Points() : WinFeature(rewards::WinPlace::SeasonPass) {}

  std::optional<rewards::WinReward> RewardOf(const session::EndGameData&) override {
    Raise<FirstMark>();
    return rewards::WinReward{{RewardType::SeasonPassPoints, 3}};
  }
  // Features are handed each other's rewards too, so the type has to be checked.
  void Take(const economy::SingleReward& reward) override {
    if (reward.type == RewardType::SeasonPassPoints) Raise<SecondMark>(reward.amount);
  }
};

TEST_F(Paying, AWinCountsWholeFromTheFirstWriteAfterTheWinningMove) {
  const Points points;
  StartInLevel(3, {.coins = 100});
  int64_t coins = 0;
  const auto winAndCollect = [&] {
    Win();
    Step();
    // Read before collecting: the win pays its coins at once, while the points are taken later.
    coins = Coins();
    EXPECT_EQ(Count<SecondMark>(), 0);
    CollectTheRewards();
    Await("the points", [] { return Count<SecondMark>() > 0; });
  };
  KillAtEveryWrite(winAndCollect, [&coins] {
    EXPECT_EQ(LevelOrdinal(), 4);
    EXPECT_THAT((std::vector{Coins(), Shown(ItemType::Coins), Owned(ItemType::Lightning)}),
                ElementsAre(coins, coins, 1));
    EXPECT_THAT((std::vector{Count<FirstMark>(), Count<SecondMark>()}), ElementsAre(1, 3));
  });
  EXPECT_GT(coins, 100);
}

TEST_F(Paying, AWinCountsOnceThoughAShowHoldsItsEventBack) {
  const Points points;
  StartInLevel(3, {.coins = 100});
  const auto winDuringAShow = [] {
    base::Subscription show = Mat().Stalling().StartStallingSimulatorEvents();
    Win();
    Run(1);
    show.Dispose();
    Step();
  };
  std::set<int64_t> purses;
  KillAtEveryWrite(winDuringAShow, [&purses] {
    EXPECT_EQ(LevelOrdinal(), 4);
    EXPECT_EQ(Owned(ItemType::Lightning), 1);
    EXPECT_THAT((std::vector{Count<FirstMark>(), Count<SecondMark>()}), ElementsAre(1, 3));
    purses.insert(Coins());
  });
  // A single entry means that every kill led to the same purse, with more in it than the 100 at
  // the start.
  EXPECT_THAT(purses, ElementsAre(testing::Gt(100)));
}

// Fails wherever it can. A lollipop has no flight.
struct Failing final : rewards::WinFeature {
  explicit Failing(bool hasTile) : WinFeature(rewards::WinPlace::CardPack), hasTile(hasTile) {}

  void OnOpened(Popup) override { throw base::Error("opened"); }
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData&) override {
    if (!hasTile) throw base::Error("asked");
    return rewards::WinReward{{RewardType::Lollipops, 1}};
  }
  void Take(const economy::SingleReward& reward) override {
    // Noted before the throw, so the test can see what was handed over.
    taken.push_back(reward.type);
    throw base::Error("taken");
  }

  bool hasTile;
  std::vector<RewardType> taken;
};

TEST_F(Paying, AFeatureThatFailsStopsNeitherCollectNorTheOthers) {
  const Failing withoutTile(false);
  const Failing withTile(true);
  const Points points;
  StartInLevel(3);
  Win();
  CollectTheRewards();
  Await("the popup to go", [] { return !SeesPopup<rewards::LevelWinPopupController>(); });
  // A feature that throws is still given the next reward. The order is left open.
  EXPECT_THAT(withTile.taken, testing::UnorderedElementsAre(RewardType::Lollipops, RewardType::SeasonPassPoints));
  EXPECT_EQ(Count<SecondMark>(), 3);
  EXPECT_EQ(TakeErrors().size(), 8u);
}

}  // namespace
}  // namespace app
