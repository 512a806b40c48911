/*
 * Plays the sticker collection through a scripted player and compares album, tokens, coins and
 * tracked events with what each story should leave behind. A story begins with MeetTheCollection,
 * which stops at the intro, or BeginCollecting, which goes on to an empty album; Album() waits for
 * a running model, so it comes after one of them. Stickers then arrive by Stick, which writes to
 * the record directly, or by packs that are given, won or bought. TapOnUntil carries the player
 * through the popups, and the stories about kills and dates check that prizes and tokens are
 * neither lost nor doubled.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "base/json.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "features/achievements/local_platform.h"
#include "features/stickers/drop_simulation.h"
#include "features/stickers/screens/album_popups.h"
#include "features/stickers/screens/occasion_popups.h"
#include "features/stickers/screens/pack_opening.h"
#include "features/stickers/sticker_cheats.h"
#include "features/stickers/sticker_flows.h"
#include "features/stickers/testing/collector.h"
#include "kit/home/home_screen.h"
#include "liveops/activity_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "rules/events/view_events.h"
#include "ui/formatting/item_format.h"

namespace stickers {
namespace {

using economy::RewardType;
using economy::SingleReward;
using rewards::RewardsPopup;
using rules::ItemType;
using testing::ElementsAre;
using Cheats = StickerCollectionCheats;

// The helpers are static where they can be, so that plain lambdas and KillAtEveryWrite can use
// them without the fixture's this.
class StickerStory : public app::RegularPlayer {
 protected:
  static int64_t Tokens() { return Owned(ItemType::StickerToken); }
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("LiveopsEvent", trigger); }
  static bool IsOpeningAPack() { return engine::SceneObject::FindFirst<StickerPackView>() != nullptr; }

  // Counts copies, not kinds: a sticker held three times adds 3. Album().Progress().stickers is
  // therefore no substitute once there are duplicates.
  static int32_t StickersDrawn() {
    int32_t sum = 0;
    for (const StickerRecord& each : Album().Record().stickers) sum += each.amount;
    return sum;
  }

  // An idle home alone isn't enough, because a claim or the outro may still be due and come up a
  // moment later.
  static void TapOnUntilAllIsQuiet() {
    TapOnUntil("quiet", [] {
      return kit::IsIdleAtHome() && !StickerCollectionClaimFlow::IsDue() && !StickerCollectionOutroFlow::IsDue();
    });
  }

  static std::vector<SingleReward> PacksInSight() {
    std::vector<SingleReward> packs;
    for (const auto& view : engine::SceneObject::FindAll<StickerCollectionStickerPackView>()) {
      packs.push_back(view->Data());
    }
    return packs;
  }
};

TEST_F(StickerStory, TheFirstIntroGivesItsPackAndExplainsTheRules) {
  // Naming the lesson keeps the preparation in collector.cpp from marking it as finished, so the
  // rules are explained here.
  MeetTheCollection(*this, {.lessons = {StickerCollectionIntroFlow::tutorialId}});
  Tap("ClaimButton");
  TapOnUntil("the rules", SeesPopup<StickerCollectionInfoPopup>);
  Tap("DoneButton");
  WaitToSee("4/24");
  Tap("StickerAlbum/CloseButton");
  // After a restart neither the intro nor its gift may come again. Three seconds leave a popup
  // time to show itself, and the count must still be 4.
  RestartInPlace();
  WaitForHome();
  Run(3);
  EXPECT_TRUE(kit::IsIdleAtHome());
  EXPECT_EQ(StickersDrawn(), 4);
}

TEST_F(StickerStory, ALevelsPacksShowAllTheWayAndAreOpenedOnce) {
  BeginCollecting(*this, {.features = {"stake"}});
  OpenThePlayPopup();
  EXPECT_THAT(PacksInSight(), ElementsAre(SingleReward(RewardType::StickerPack01, 1)));
  // The popup is already open, so the pack in sight has to change with the tier, from
  // StickerPack01 to StickerPack02.
  WaitForPopup<rewards::PlayPopupController>()->SetTier({2});
  EXPECT_THAT(PacksInSight(), ElementsAre(SingleReward(RewardType::StickerPack02, 1)));

  std::vector<SingleReward> onTheAwning;
  // The look is put off by a tween of no length instead of being taken inside the event's own
  // dispatch. The list is declared before the listener, which writes to it by reference.
  const auto looking = Services::EventBus().Listen<rules::StickerPackShownEvent>(
      [&] { engine::Tweens::After(0, [&] { onTheAwning = PacksInSight(); }); });
  Tap("StartButton");
  WaitForTheDeal();
  PlayToTheWin();
  Await("the pack on the awning", [&] { return !onTheAwning.empty(); });
  EXPECT_THAT(onTheAwning, ElementsAre(SingleReward(RewardType::StickerPack02, 1)));

  Tap("CollectButton");
  Await("the opening", IsOpeningAPack);
  WaitForHome();
  // Waits for either outcome, so that a wrong second popup ends the wait too and is then caught by
  // the idle check below.
  Await("a second popup, or none", [] { return kit::IsIdleAtHome() || SeesPopup<RewardsPopup>(); });
  Run(2);
  EXPECT_TRUE(kit::IsIdleAtHome());
  // One StickerPack02 holds three different stickers, and the album was empty, so a second opening
  // would show in this number or in the tracked one.
  EXPECT_EQ(Album().Progress().stickers, 3);
  EXPECT_EQ(Tracked("sticker_pack_open").size(), 1u);
  ExpectTheBooksToBeRight();
}

TEST_F(StickerStory, AWinThatFillsASetCelebratesItBeforeHomeComesBack) {
  BeginCollecting(*this);
  PlayTheNextLevel();
  // Six stickers are a whole set. They are put in during the level, so the set is already full
  // when the win is collected.
  Stick({6});
  PlayToTheWin();
  Tap("CollectButton");
  TapOnUntil("the celebration", SeesPopup<StickerCollectionCelebrationPopup>);
  // The celebration has to come while home is still on its way back, not after it has become idle.
  EXPECT_FALSE(kit::HomeScreen::Current()->IsInIdleState());
  TapOnUntilAllIsQuiet();
  Run(1);
  // The number on the screen must have caught up with the real balance once the prize has been
  // paid.
  EXPECT_TRUE(Sees(ui::LocalizationUtilities::CurrencyAmountToNumericString(Coins())));
  EXPECT_TRUE(CanTap("StickerButton/Dish"));
}

TEST_F(StickerStory, DuplicatesBuyAChestButNotOneTokenShort) {
  BeginCollecting(*this, {.features = {"crown_cards"}});
  // With all 24 stickers owned, whatever the pack holds is a duplicate and turns into tokens.
  Stick({6, 6, 6, 6});
  Give(ItemType::StickerPack01, 1);
  const OpenedPack pack = Album().OpenPack(RewardType::StickerPack01).value();
  int64_t worth = 0;
  // The worth doubles with each rarity: 1 for the lowest, then 2, then 4. A pack with rarities 0
  // and 2 is worth 1 + 4 = 5 tokens.
  for (const Sticker* each : pack.AllStickers()) worth += 1 << static_cast<int>(each->rarity);
  EXPECT_EQ(Tokens(), worth);
  const auto opening = Tracked("sticker_pack_open").at(0);
  // The end of the slice is exclusive, so these are the six fields 8 to 13.
  EXPECT_THAT(std::vector(opening.begin() + 8, opening.begin() + 14),
              ElementsAre("0", "2", std::to_string(worth), std::to_string(worth), "0", "[126,126,126,126]"));

  Cheats::ClearCollection();
  // Chest 0 costs 40, so this is one token short. The refusal must leave the balance as it was.
  Give(ItemType::StickerToken, 39);
  Tap("StickerButton/Dish");
  Tap("ChestsButton");
  Tap("Chest0/PriceButton");
  WaitToSee("Not enough tokens");
  EXPECT_FALSE(SeesPopup<RewardsPopup>());
  EXPECT_EQ(Tokens(), 39);

  engine::Finger::Tap(engine::Vec2(20));
  // Give brings the balance to this number and doesn't add to it: 39 + 40 would leave 39 after the
  // purchase, not the 0 expected below.
  Give(ItemType::StickerToken, 40);
  Tap("Chest0/PriceButton");
  EXPECT_EQ(Tokens(), 0);
  TapOnUntil("the chests again", [] { return !SeesPopup<RewardsPopup>(); });
  // The collection was cleared before, so the three stickers of the chest's StickerPack02 are all
  // there is.
  EXPECT_TRUE(Sees("3/24"));
  EXPECT_EQ(Tracked("sticker_token_chest").at(0).at(8), R"(["StickerPack02:1","CollectionsCardPack2Stars:1"])");
}

TEST_F(StickerStory, TheCarouselGoesRoundAndSeesWhatIsNew) {
  BeginCollecting(*this);
  // The second set stays empty and so has nothing new to look at. The first, third and fourth each
  // have something new until they are opened.
  Stick({1, 0, 2, 3});
  Tap("StickerButton/Dish");
  Tap("SetButton");
  WaitToSee("Cool Lolly");
  // One step back from the first set leads round to the fourth.
  Tap("PrevButton");
  WaitToSee("Camera");
  // The third set hasn't been visited yet, and its two stickers are still new.
  EXPECT_TRUE(Album().HasNewStickers());
  Tap("PrevButton");
  WaitToSee("Pineapple");
  EXPECT_FALSE(Album().HasNewStickers());
  const engine::Vec2 middle = engine::Screen::Size() / 2.0f;
  // Dragging to the left goes forward, from the third set to the fourth again.
  engine::Finger::Drag(middle, middle - engine::Vec2(300, 0));
  WaitToSee("Camera");
}

TEST_F(StickerStory, AFlickThatBeginsOnAStickerShowsOneOfTheNextSet) {
  BeginCollecting(*this);
  Tap("StickerButton/Dish");
  Tap("SetButton");
  WaitToSee("Cool Lolly");
  // The point lies on a sticker's button, so the drag begins on something that can be tapped
  // itself. It is worked out once and used for all three flicks.
  const engine::Vec2 sticker =
      engine::Finger::PointOn(engine::SceneObject::FindNamed("CurrSetView")->FirstBelow<engine::Button>()->Owner());
  for (const char* first : {"Warm Mitten", "Pineapple", "Camera"}) {
    engine::Finger::Drag(sticker, sticker - engine::Vec2(100, 0), 4);
    // A fifth of a second and no further waiting: the next set must be in sight soon after the
    // flick.
    Run(0.2f);
    EXPECT_TRUE(Sees(first));
  }
}

TEST_F(StickerStory, ThreeFullAlbumsEndItAndTheNextPeriodStartsAfresh) {
  BeginCollecting(*this, {.features = {"achievements"}});
  const auto achieved = [] {
    return Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::SerialSticker);
  };
  EXPECT_EQ(achieved(), 0);
  Cheats::AddTokens();
  int celebratedSets = 0;
  const auto counting = Services::EventBus().Listen<StickerCollectionSetCompletedEvent>([&] { ++celebratedSets; });
  for (int round = 1; round <= 3; ++round) {
    // Worked out before the claims, from the coins at hand, the capstone that is next and the four
    // sets. Afterwards the album is empty again and the next capstone may pay another amount.
    int64_t due = Coins() + Album().GetCapstoneReward()->amount;
    for (const StickerSet& set : Album().Collection()) due += Album().GetSetReward(set).amount;
    Cheats::CompleteCollection();
    TapOnUntil("the capstone", SeesPopup<RewardsPopup>);
    EXPECT_EQ(Coins(), due);
    // Each round celebrates its four sets once, which makes 4, 8 and 12.
    EXPECT_EQ(celebratedSets, 4 * round);
    EXPECT_EQ(Album().Progress().stickers, 0);
    // The 1000 tokens from the cheat outlast a finished album. They go only with the end of the
    // collection, after the third round.
    EXPECT_EQ(Tokens(), 1000);
    TapOnUntil("its end", [] { return !SeesPopup<RewardsPopup>(); });
  }
  WaitToSee("The suitcases are packed. Thanks for travelling with us!");
  EXPECT_EQ(achieved(), 100);
  TapOnUntilAllIsQuiet();
  EXPECT_EQ(Tokens(), 0);
  EXPECT_THAT(Tracked("event_end").at(0), testing::Contains("Success"));
  ExpectTheBooksToBeRight();

  // The date alone isn't relied on: the activities are fetched again, and then the new period has
  // to greet the player with its intro and no capstones.
  PassTimeUntil(nextCollectingDay);
  Services::Activities().Fetch(true);
  WaitForPopup<StickerCollectionIntroPopup>();
  EXPECT_EQ(Album().Progress().capstones, 0);
}

TEST_F(StickerStory, BetweenTwoCollectionsAPackIsItsReplacement) {
  BeginCollecting(*this);
  const SingleReward packs(RewardType::StickerPack02, 3);
  // While a collection runs, a pack is shown as itself. The same call has another answer once the
  // collection has ended.
  EXPECT_EQ(Services::Rewards().ResolveToDisplay(packs), packs);
  Cheats::AddTokens();
  PassTimeUntil(restingDay);
  WaitForPopup<StickerCollectionOutroPopup>();
  // Killed with the outro on the screen, the game has to show it again at the next launch.
  Kill();
  Launch();
  WaitForPopup<StickerCollectionOutroPopup>();
  TapOnUntilAllIsQuiet();
  EXPECT_EQ(Tokens(), 0);
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::Stickers));

  const SingleReward coins = Services::Rewards().ResolveToDisplay(SingleReward(RewardType::ScaledCoins, 600));
  // Three packs stand for the same as 600 ScaledCoins, which is 200 for each.
  EXPECT_EQ(Services::Rewards().ResolveToDisplay(packs), coins);
  const int64_t before = Coins();
  // A pack granted now must arrive as coins in the balance and leave no pack in the inventory that
  // nothing could open.
  economy::Grant({.Rewards = {economy::ToItem(packs)}}, economy::TransactionContext::CreateCheatsContext(),
                 economy::noMark);
  EXPECT_EQ(Coins(), before + coins.amount);
  EXPECT_EQ(Owned(ItemType::StickerPack02), 0);
}

TEST_F(StickerStory, AnEndThatAWrongDateHasBroughtAboutGivesTheTokensBack) {
  BeginCollecting(*this);
  Give(ItemType::StickerToken, 30);
  // To the running collection this looks like its end, so the outro comes and the tokens are
  // taken.
  PassTimeUntil(nextCollectingDay);
  TapOnUntil("the outro", SeesPopup<StickerCollectionOutroPopup>);
  EXPECT_EQ(Tokens(), 0);
  WaitUntilHomeIsFree();
  // The difference is negative, 28 days back from 3 February to 6 January, into the collection
  // that was taken for ended.
  PassTime(collectingDay - nextCollectingDay);
  Services::Activities().Fetch(true);
  Await("the tokens", [] { return Tokens() == 30; });
  // The tokens may come back once only. A second return at the next start would show as more than
  // 30, and Album() makes sure that the collection is there before they are counted.
  RestartInPlace();
  WaitForHome();
  Album();
  EXPECT_EQ(Tokens(), 30);
}

TEST_F(StickerStory, TokensStayWithTheirCollectionWhateverTheDateSaysForAMoment) {
  BeginCollecting(*this);
  Give(ItemType::StickerToken, 12);
  // Moves the clock, fetches the activities for the new date, and clears away whatever intro or
  // outro that brings up.
  const auto goOnAfter = [this](int days) {
    PassTime(base::TimeSpan::FromDays(days));
    Services::Activities().Fetch(true);
    Run(2);
    WaitUntilHomeIsFree();
  };
  // From 6 January to 3 February, into the next collection. The 12 tokens belong to the one before
  // it, the 30 to this one.
  goOnAfter(28);
  Give(ItemType::StickerToken, 30);
  // Each trip returns to 3 February, for instance by 14 days back and 14 forward. The balance must
  // then be 30 again, neither the 12 of the other collection nor a sum of both.
  for (const int days : {-14, -56, 14, 28}) {
    goOnAfter(days);
    goOnAfter(-days);
    EXPECT_EQ(Tokens(), 30) << days;
  }
}

TEST_F(StickerStory, ACollectionThatAWrongDateHasEndedInALevelGoesOnAtHome) {
  BeginCollecting(*this);
  Give(ItemType::StickerToken, 30);
  PlayTheNextLevel();
  // The clock goes 30 days on and back again within the level, so the date is right once more by
  // the time the player gives up.
  for (const int days : {30, -30}) {
    PassTime(base::TimeSpan::FromDays(days));
    Run(2);
  }
  GiveUp();
  Run(2);
  EXPECT_FALSE(SeesPopup<StickerCollectionOutroPopup>());
  WaitUntilHomeIsFree();
  EXPECT_TRUE(StickerCollectionModel::Running());
  EXPECT_EQ(Tokens(), 30);
}

TEST_F(StickerStory, ACollectionThatEndsInALevelStillOpensItsPackButLeavesNoTokens) {
  BeginCollecting(*this);
  // Twenty stickers and no full set, so the pack won below can be counted exactly.
  Stick({5, 5, 5, 5});
  PlayTheNextLevel();
  PassTimeUntil(restingDay);
  PlayToTheWin();
  Tap("CollectButton");
  TapOnUntil("the outro", SeesPopup<StickerCollectionOutroPopup>);
  // The 20 from before and the two of the level's StickerPack01, which is opened although the
  // collection's time is over.
  EXPECT_EQ(StickersDrawn(), 22);
  TapOnUntilAllIsQuiet();
  EXPECT_EQ(Tokens(), 0);
  Await("the collection to go", [] { return !StickerCollectionModel::Current(); });
}

TEST_F(StickerStory, AKillInTheIntroLosesNoGift) {
  MeetTheCollection(*this);
  Kill();
  Launch();
  WaitForPopup<StickerCollectionIntroPopup>();
  // The first function is the step in which kills fall, the second the check afterwards. The check
  // has to finish what is left over from any point of the step.
  KillAtEveryWrite(
      [] {
        Tap("ClaimButton");
        TapOnUntil("the album", SeesPopup<StickerCollectionMainPopup>);
      },
      [] {
        Album();
        TapOnUntil("the stickers", [] {
          // Depending on where the kill fell, the intro may still be waiting for its claim or
          // already be over, so the button is tapped only if it is there.
          TapIfThere("ClaimButton");
          return !StickerCollectionIntroFlow::IsDue() && !StickerCollectionClaimFlow::IsDue();
        });
        EXPECT_EQ(StickersDrawn(), 4);
      });
}

TEST_F(StickerStory, AKillInAnOpeningLeavesEachPackClosedOrInTheAlbum) {
  BeginCollecting(*this);
  Stick({5, 5, 5, 5});
  Give(ItemType::StickerPack01, 2);
  // The packs were put straight into the inventory. Starting again makes the game find and open
  // them.
  RestartInPlace();
  WaitForPopup<RewardsPopup>();
  KillAtEveryWrite(TapOnUntilAllIsQuiet, [] {
    Album();
    TapOnUntilAllIsQuiet();
    int64_t worthOfDuplicates = 0;
    for (const Sticker* each : Album().Config().GetStickers()) {
      // The first copy is no duplicate, so three copies leave two to exchange. The lower bound
      // keeps a sticker that is missing from counting as minus one.
      const int32_t duplicates = std::max(Album().Record().GetStickerAmount(each->reference) - 1, 0);
      worthOfDuplicates += duplicates * Album().Config().GetExchangeTokens(each->rarity);
    }
    // Twenty from before and two packs of two. A lost pack gives fewer, one opened twice gives
    // more, and the tokens must match the duplicates in the same record.
    EXPECT_EQ(StickersDrawn(), 24);
    EXPECT_EQ(Tokens(), worthOfDuplicates);
  });
}

TEST_F(StickerStory, AKillInAClaimPaysEachPrizeOnce) {
  BeginCollecting(*this);
  // All the prizes of the album are added up before the first of them is claimed, so the final
  // balance shows both a missing and a repeated payment.
  int64_t due = Coins() + Album().GetCapstoneReward()->amount;
  for (const StickerSet& set : Album().Collection()) due += Album().GetSetReward(set).amount;
  Stick({6, 6, 6, 6});
  // Three sets are claimed ahead, which leaves the fourth and the capstone for the step with the
  // kills.
  for (size_t set = 0; set < 3; ++set) Album().ClaimSet(Album().Collection()[set]);
  Run(0.1f);
  KillAtEveryWrite(
      [] {
        ClaimRewards(StickerCollectionModel::Current());
        TapOnUntilAllIsQuiet();
      },
      [due] {
        Album();
        TapOnUntilAllIsQuiet();
        EXPECT_EQ(Coins(), due);
        EXPECT_EQ(Album().Progress().capstones, 1);
      });
}

TEST_F(StickerStory, AKillInACelebrationOnlyPutsItOff) {
  BeginCollecting(*this);
  const int64_t due = Coins() + Album().GetSetReward(Album().Collection().front()).amount;
  Stick({6});
  RestartInPlace();
  WaitForPopup<StickerCollectionCelebrationPopup>();
  Kill();
  Launch();
  // Counting begins after the relaunch, so the one event expected belongs to the celebration that
  // is shown again.
  int celebratedSets = 0;
  const auto counting = Services::EventBus().Listen<StickerCollectionSetCompletedEvent>([&] { ++celebratedSets; });
  TapOnUntil("the celebration", SeesPopup<StickerCollectionCelebrationPopup>);
  TapOnUntilAllIsQuiet();
  EXPECT_EQ(celebratedSets, 1);
  EXPECT_EQ(Coins(), due);
}

TEST_F(StickerStory, AKillAtAChestLeavesTheTokensOrThePacks) {
  BeginCollecting(*this);
  Give(ItemType::StickerToken, 40);
  Run(0.1f);
  // The chest's worth must be in exactly one place. Unbought, 40 / 40 gives 1; bought, the one
  // StickerPack02 gives 1; opened, its 3 stickers / 3 give 1. Two at once would make 2, a loss 0.
  KillAtEveryWrite([] { Album().BuyChest(0); },
                   [] { EXPECT_EQ(Tokens() / 40 + Owned(ItemType::StickerPack02) + StickersDrawn() / 3, 1); });
}

TEST_F(StickerStory, TheShippedPacksKeepTheirPromises) {
  BeginCollecting(*this);
  const StickerCollectionConfig& config = Album().Config();
  // Only the sixth sticker of the fourth set is missing.
  Stick({6, 6, 6, 5});
  std::map<RewardType, int32_t> mostTokens;
  for (size_t index = 0; index < packTypes.size(); ++index) {
    for (int draw = 0; draw < 500; ++draw) {
      const Stickers drawn = Album().DropStickers(packTypes[index]);
      // The set drops repeated stickers, so this asks for the right number and for no repeats
      // within a pack: 2 in the first type, 6 in the fifth.
      ASSERT_EQ(std::set(drawn.begin(), drawn.end()).size(), index + 2);
      int32_t tokens = 0;
      for (const Sticker* each : drawn) tokens += config.GetExchangeTokens(each->rarity);
      mostTokens[packTypes[index]] = std::max(mostTokens[packTypes[index]], tokens);
      if (packTypes[index] == RewardType::StickerPack05) {
        ASSERT_THAT(drawn, testing::Contains(config.GetStickers().back()));
      }
    }
  }
  // Even if everything in a chest is a duplicate at the highest worth drawn above, it must return
  // less than it costs, or chests would pay for each other without end. A pack that isn't a
  // sticker pack has no entry and counts as 0.
  for (const TokenChest& chest : config.Chests()) {
    int32_t back = 0;
    for (const SingleReward& pack : chest.packs) back += pack.amount * mostTokens[pack.type];
    EXPECT_LT(back, chest.tokenCost);
  }
  // A capstone has to be worth more than the four set prizes together.
  int32_t fourSuitcases = 0;
  for (int32_t set = 1; set <= 4; ++set) fourSuitcases += config.GetSetReward(set).amount;
  for (const Capstone& capstone : config.Capstones()) EXPECT_GT(capstone.reward.amount, fourSuitcases);
  for (const int32_t stake : {1, 2, 4, 8}) {
    for (const auto difficulty : base::ValuesOf<levels::LevelDifficulty>()) {
      EXPECT_TRUE(config.GetLevelRewards(stake, difficulty)) << stake << " " << base::TextOf(difficulty);
    }
  }
}

TEST_F(StickerStory, APayloadRetunesThePrizesUnlessItLacksASet) {
  BeginCollecting(*this);
  const std::string set = R"({"Reward": {"type": "Coins", "amount": 1234, "unit": 100}})";
  const auto firstPrizeWith = [](const std::string& sets) {
    // The payload goes into a copy, so the album's own config keeps the shipped prizes to compare
    // with.
    const auto config = Album().Config().Copy().As<StickerCollectionConfig>();
    const std::string payload = R"({"Collection": [)" + sets + "]}";
    config->Set(config->ParsePayload(payload), payload);
    EXPECT_EQ(config->GetStickers().size(), 24u);
    return ResolveReward(config->GetSetReward(1));
  };
  // The amount is rounded up to the next multiple of its unit: 1234 with a unit of 100 becomes
  // 1300.
  EXPECT_EQ(firstPrizeWith(set + "," + set + "," + set + "," + set), SingleReward(RewardType::Coins, 1300));
  // A payload with one set instead of four leaves the shipped prize in place.
  EXPECT_EQ(firstPrizeWith(set), Album().GetSetReward(Album().Collection()[0]));
  // A unit of 0 means no rounding.
  EXPECT_EQ(ResolveReward({RewardType::Coins, 1234, 0}).amount, 1234);
}

TEST_F(StickerStory, TheServerKeepsTheAlbum) {
  BeginCollecting(*this);
  Stick({6, 1});
  Album().ObserveStickers(Album().Collection()[0]);
  Album().ClaimSet(Album().Collection()[0]);
  auto& saves = dynamic_cast<player_data::PlayerDataService&>(Services::GetService<player_data::IPlayerDataService>());
  // Compared as JSON text, so a difference in any described field shows.
  const auto saved = [&] { return base::ToJson(saves.GetPersistedData<StickerCollectionData>().Value()); };
  const std::string before = saved();
  const player_data::ServerSection& section = *player_data::ServerSection::Find("StickerCollectionData");
  player_data::AllPlayerDataDto sent;
  section.send(saves, sent);
  // The first set was looked at above, so its first sticker carries both marks in one string.
  EXPECT_EQ(sent.stickerCollectionDataDto->records->at(0).stickers->at(0).status, "Obtained, Observed");
  // Emptied first, so that what is compared below can only have come from the section.
  Cheats::ClearCollection();
  section.apply(sent, saves);
  EXPECT_EQ(saved(), before);
}

TEST_F(StickerStory, TheSimulationSpendsItsTokensOnTheLastChest) {
  BeginCollecting(*this);
  const DropStats stats = SimulateDrops(Album(), {.packs = {{RewardType::StickerPack03, 40}}, .convert = true});
  // Whole chests only: tokens that don't reach the price of another one stay unspent.
  const int32_t chests = stats.tokens / Album().Config().Chests().back().tokenCost;
  EXPECT_GT(chests, 0);
  EXPECT_EQ(std::ssize(stats.packsBought), 2 * chests);
  // Each of the 40 packs holds 4 stickers, and the two packs of a last chest hold 11 together.
  // Three chests would make 160 + 33 = 193.
  EXPECT_EQ(stats.totalCount, 40 * 4 + chests * 11);
  // The simulation must leave the player's own album and tokens untouched. Neither number can be
  // negative, so a sum of 0 means that both are 0.
  EXPECT_EQ(Tokens() + StickersDrawn(), 0);
}

TEST_F(StickerStory, TheResetCheatBeginsTheCollectionAnew) {
  BeginCollecting(*this);
  Stick({3});
  Cheats::ResetEvent();
  WaitForPopup<StickerCollectionIntroPopup>();
  EXPECT_EQ(StickersDrawn(), 0);
}

TEST_F(StickerStory, WhoHurriesThePacksWithClicksOnThePriceBuysNoSecondChest) {
  constexpr float secondsOfAllPacks = 10;
  BeginCollecting(*this);
  Tap("StickerButton/Dish");
  Tap("ChestsButton");
  size_t bought = 0;
  for (const float pause : {0.1f, 0.2f, 0.3f, 0.4f}) {
    SCOPED_TRACE(pause);
    Give(ItemType::StickerToken, 500);
    Tap("Chest1/PriceButton");
    // Goes on tapping where the price button was tapped, about 100 times at the shortest pause and
    // 25 at the longest, while the packs open one after another.
    for (float passed = 0; passed < secondsOfAllPacks; passed += pause) {
      Run(pause);
      engine::Finger::Tap(engine::Input::Position());
    }
    // The tracked events add up over the rounds, so the expected number grows by one with each
    // pause.
    EXPECT_EQ(Tracked("sticker_token_chest").size(), ++bought);
    EXPECT_FALSE(IsOpeningAPack());
  }
}

TEST_F(StickerStory, TheRegularPlayerCollectsAndTrades) {
  MeetTheCollection(*this, {.features = {"crown_cards"}, .lessons = {StickerCollectionIntroFlow::tutorialId}});
  WaitUntilHomeIsFree();
  Give(ItemType::StickerToken, 200);
  Tap("StickerButton/Dish");
  Tap("ChestsButton");
  // No chest is tapped here: the habit in collector.cpp does the buying while the player waits.
  // What it buys may vary, hence the lower bounds at the end.
  WaitUntilHomeIsFree();
  WinTheNextLevel();
  EXPECT_GE(Tracked("sticker_token_chest").size(), 1u);
  EXPECT_GE(Tracked("sticker_pack_open").size(), 4u);
}

}  // namespace
}  // namespace stickers
