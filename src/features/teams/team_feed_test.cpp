// What the feed shows and pays.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/testing/tracked_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "economy/settings/economy_settings.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_feed_entries.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/testing/team_story.h"

namespace teams {
namespace {

using base::TimeSpan;
using testing::ElementsAre;

constexpr char getRequests[] = "OstrelGroupRequestApi.getRequests";

// Plays the feed against the simulated server. The amounts are read from the services rather than
// written out, so the tests hold when the settings change.
class TeamFeedStory : public TeamStory {
 protected:
  static ITeamResourceRequestService& Requests() { return Services::TeamResourceRequests(); }
  static int64_t PerHelp() { return Requests().CoinRequestCompleteRewardCoins().Amount; }
  static int64_t ThankYou() { return Requests().CoinRequestAppreciationCoins().Amount; }
  // Throws std::bad_variant_access for an activity that is no coin request, so it must be given a
  // plea.
  static TeamResourceRequest RequestOf(const TeamFeedActivity& plea) {
    return std::get<TeamFeedActivityCoinRequest>(plea.Kind).Request;
  }

  void StartIn(base::Id team, int32_t level = 30) {
    StartWithAName(level);
    Join(team);
  }

  // Fetches first, because the request is sent under the id of the current team. The time that
  // then passes is what lets other members help.
  void AskAndWait(TimeSpan time) {
    Finish(Requests().SendCoinRequest(Fetch()->Id));
    PassTime(time);
  }

  static void CloseTheFeed() {
    Tap("TeamFeedPopup/CloseButton");
    WaitForNoPopup();
  }
};

// Follows one running total through a help, a gift, a full request and a rejoin. Each expectation
// adds its own payment to the total, so a payment made twice shows up at the next check.
TEST_F(TeamFeedStory, AHelpAGiftAndAFullRequestEachPayOnceAlsoAfterLeavingAndJoiningAgain) {
  StartIn(cupcakeCrew);
  const TeamFeedActivity gift = PassTimeUntilTheFeedHas(IsAGift);
  const TeamFeedActivity plea = PassTimeUntilTheFeedHas(IsAPlea);
  int64_t expected = Coins();
  OpenTheFeed();
  TapInTheFeed(plea, "HelpButton");
  WaitForTheServer();
  EXPECT_EQ(Coins(), expected += ThankYou());
  EXPECT_FALSE(CanTap(fmt::format("Activity{}/HelpButton", plea.FeedActivityId.Value)));
  // The popup cannot be closed while the coins are still flying.
  EXPECT_FALSE(CanTap("TeamFeedPopup/CloseButton"));
  TapInTheFeed(gift, "ClaimButton");
  // Claims the same gift again past the button. The first claim has marked it, so the total grows
  // by one gift and not by two.
  Services::TeamPayouts().ClaimGift(cupcakeCrew, gift);
  EXPECT_EQ(Coins(), expected += Services::Teams().TeamFeedSeasonPassGift().Amount);

  Tap("RequestButton");
  WaitToSee("Pip needs coins");
  WaitToSee("Next in");
  EXPECT_FALSE(CanTap("RequestButton"));
  CloseTheFeed();
  // Two hours are enough for all five helps to come in, hence five times the reward for one help
  // below.
  PassTime(TimeSpan::FromHours(2));
  Tap("TeamButton/Dish");
  TakeTheRewards();
  EXPECT_EQ(Coins(), expected += 5 * PerHelp());
  CloseTheFeed();

  Finish(Services::Teams().LeaveTeam(cupcakeCrew));
  Join(cupcakeCrew);
  // Joining resets the saved data of the team, and with it the marks of claimed gifts. The old
  // gift must therefore be gone from the feed, or it could be claimed anew.
  EXPECT_FALSE(Fetch()->TeamFeed.Activity(gift.FeedActivityId));
  // The first help was paid and struck off, so this counts as a first try: the server's refusal
  // strikes the id again and reaches the caller, and nothing is paid.
  EXPECT_THROW(Finish(Services::TeamPayouts().Help(RequestOf(plea))), RequestRefusedError);
  OpenTheFeed();
  EXPECT_EQ(Coins(), expected);
  CloseTheFeed();
  // The shown balance has caught up with the real one, so no coins were left hanging in flight.
  EXPECT_EQ(Services::Inventory().Item(rules::CurrencyType::Coins).VisualizedBalance(), expected);
  // The event names the player who was helped, not the one who helps.
  EXPECT_EQ(app::TrackedGenericEvents("coin_sharing", "help_given").at(0)[6], base::TextOf(plea.UserId));
}

// A request that is not full pays once the next one may be made. It is sent at 23:09 and looked at
// from 23:57, three minutes before midnight UTC; the next wait of four minutes crosses into the
// new day.
TEST_F(TeamFeedStory, ARequestWithTwoHelpsPaysFromTheNextDayWhenThePlayerMayAskAgain) {
  StartWithAName(30, {.features = {"teams"}, .date = base::DateTime::Utc(2026, 1, 7, 22, 10)});
  Join(cupcakeCrew);
  PassTimeUntil(base::DateTime::Utc(2026, 1, 7, 23, 9));
  AskAndWait(TimeSpan::FromMinutes(48));
  const int64_t before = Coins();
  OpenTheFeed();
  EXPECT_TRUE(Sees("2/5"));
  // Two helps of five are in, but opening the feed before midnight pays nothing for them.
  EXPECT_EQ(Coins(), before);
  // The tolerance of 0.2 minutes allows for the time that the steps of the test take themselves.
  EXPECT_NEAR(Requests().TimeUntilNextCoinRequest().TotalMinutes(), 3, 0.2);
  CloseTheFeed();

  PassTime(TimeSpan::FromMinutes(4));
  // The claim must also work from a fresh start, with nothing left in memory from the day before.
  RestartInPlace();
  WaitToSee("Your coins are waiting");
  Tap("TeamButton/Dish");
  TakeTheRewards();
  EXPECT_EQ(Coins(), before + 2 * PerHelp());
  EXPECT_TRUE(CanTap("RequestButton"));
}

// The payment hangs on the server's acceptance, not on the fetch that follows. The test spoils
// that fetch in two ways: for the help it answers with no requests, for the claim it fails.
TEST_F(TeamFeedStory, WhatTheServerHasAcceptedIsPaidThoughTheFetchAfterItFails) {
  StartIn(cupcakeCrew);
  const TeamFeedActivity plea = PassTimeUntilTheFeedHas(IsAPlea);
  int64_t expected = Coins();
  OpenTheFeed();
  sdk::Control().FilterAnswers([](const std::string& method, const std::string& result) {
    const bool isAccepted = method.ends_with("fulfillRequest") || method.ends_with("claim");
    // Strips the accepted answers down to their result code, so no request can be read from them.
    // Here 0 is the code for success, whereas the poll of the feed uses 1.
    return isAccepted ? R"({"resultCode": 0})" : result;
  });
  sdk::Control().Inject(getRequests, {.result = R"({"requests":[]})", .times = 1});
  TapInTheFeed(plea, "HelpButton");
  CloseTheFeed();
  EXPECT_EQ(Coins(), expected += ThankYou());

  AskAndWait(TimeSpan::FromHours(2));
  // Brings in the helps that arrived meanwhile; without them the request would not be listed as
  // ready to claim.
  Fetch();
  const TeamResourceRequest own =
      Requests().RequestsMadeByUserIdReadyToClaim(Services::Teams().CurrentPlayer().Id).at(0);
  sdk::Control().Inject(getRequests, {.fails = true, .times = 1});
  Finish(Services::TeamPayouts().Claim(own));
  // Checked before the popup is dismissed: the coins are in the inventory by then, and the popup
  // merely shows them.
  EXPECT_EQ(Coins(), expected += 5 * PerHelp());
  TakeTheRewards();
  // Opening the feed fetches properly this time, which must not pay for the same help or claim
  // again.
  OpenTheFeed();
  EXPECT_EQ(Coins(), expected);
}

TEST_F(TeamFeedStory, HelpCountsThoughTheAnswerHoldsNoReadableRequest) {
  StartIn(cupcakeCrew);
  const TeamResourceRequest request = RequestOf(PassTimeUntilTheFeedHas(IsAPlea));
  sdk::Control().FilterAnswers([](const std::string& method, const std::string& result) {
    // The answer does hold a request, but one with nothing except an id. The help must be recorded
    // on the request that is already known.
    return method.ends_with("fulfillRequest") ? R"({"resultCode": 0, "groupRequestDto": {"id": 1}})" : result;
  });
  Finish(Services::TeamPayouts().Help(request));
  EXPECT_TRUE(Requests().RequestById(request.RequestId)->HasFulfilled(Services::Teams().CurrentPlayer().Id));
}

// A suite name of its own lets a test filter pick this long test or leave it out.
class LongTeamPayouts : public TeamFeedStory {};

// Interrupts the payouts at one write after another. However far a run got, the next one has to
// bring the coins to the same total, neither short nor paid twice.
TEST_F(LongTeamPayouts, AClaimAHelpAndAGiftArePaidOnceWhereverTheGameIsKilled) {
  StartIn(cupcakeCrew);
  const TeamFeedActivity gift = PassTimeUntilTheFeedHas(IsAGift);
  AskAndWait(TimeSpan::FromHours(2));
  const TeamFeedActivity plea = PassTimeUntilTheFeedHas(IsAPlea);
  // Worked out before anything is paid: five helps received, one thank-you for the help given, and
  // one gift.
  const int64_t expected = Coins() + 5 * PerHelp() + ThankYou() + Services::Teams().TeamFeedSeasonPassGift().Amount;
  // Has to be repeatable from any half-finished state, so each step first finds out, or leaves it
  // to the payouts to find out, whether it is still to be done.
  const auto takeAllThatIsLeft = [&] {
    TeamPayouts& payouts = Services::TeamPayouts();
    const base::Id player = Services::Teams().CurrentPlayer().Id;
    // The fetch must come first: PayWhatIsPending passes over requests that the request service
    // does not know.
    Fetch();
    payouts.PayWhatIsPending();
    // A claim that the server had accepted before the kill is no longer ready, so it is left to
    // PayWhatIsPending above.
    for (const auto& ready : Requests().RequestsMadeByUserIdReadyToClaim(player)) Finish(payouts.Claim(ready));
    // Helping twice would be refused and would throw, hence the check. The gift below needs none,
    // because ClaimGift returns at once for one that is marked.
    if (!Requests().RequestById(RequestOf(plea).RequestId)->HasFulfilled(player)) Finish(payouts.Help(RequestOf(plea)));
    payouts.ClaimGift(cupcakeCrew, gift);
  };
  const int kills = KillAtEveryWrite(takeAllThatIsLeft, [&] {
    takeAllThatIsLeft();
    EXPECT_EQ(Coins(), expected);
  });
  // Guards the test itself: with hardly any writes to interrupt it would pass without proving
  // much.
  EXPECT_GE(kills, 8);
}

TEST_F(TeamFeedStory, AGiftOfLessThanACoinIsClaimedWithoutABurst) {
  StartIn(cupcakeCrew);
  const TeamFeedActivity gift = PassTimeUntilTheFeedHas(IsAGift);
  // An amount below one coin takes the short way through the payout: the gift is marked as
  // claimed, but there is no deposit and no event that would start the coins flying.
  Settings::Economy().teamFeedSeasonPassGiftReward.amount = 0;
  OpenTheFeed();
  TapInTheFeed(gift, "ClaimButton");
  EXPECT_TRUE(Services::Teams().CurrentTeamPersistedData().IsTeamFeedActivityClaimed(gift.FeedActivityId));
  // With no coins in flight, nothing holds the popup open.
  EXPECT_TRUE(CanTap("TeamFeedPopup/CloseButton"));
}

// Feeds in a message for each operation and reads back the rows on screen. Operations without an
// entry must vanish without disturbing their neighbours.
TEST_F(TeamFeedStory, OfAllOperationsItShowsThoseThatHaveAnEntry) {
  StartWithAName(30, {.features = {"teams", "quests"}});
  ui::PopupManager::Instance().CloseAll();
  Join(cupcakeCrew);
  const TeamFeedActivity plea = PassTimeUntilTheFeedHas(IsAPlea);
  const std::string feed = FeedOfAllOperations(plea.UserId, RequestOf(plea).RequestId);
  // Set without a count, unlike the single answers injected elsewhere in these tests.
  sdk::Control().Inject("OstrelExtendedTeamsApi.pollTeamActivityFeed", {.result = feed.c_str()});
  OpenTheFeed();

  std::vector<std::string> rows;
  for (const auto& entry : StandingPopup<TeamFeedPopup>()->Entries()) {
    // The ids in this feed are 900 plus the operation number, so 914 gives row 14.
    std::string row = std::to_string(entry->Activity().FeedActivityId.Value - 900);
    for (const auto& label : entry->Owner().Below<engine::Label>()) {
      // The name of the member who asks is swapped for X, so the expected rows do not depend on
      // who that is.
      if (label->Name() == "Words" || label->Name() == "Plea")
        row += " " + base::ReplaceAll(label->Text(), plea.UserName, "X");
    }
    // Adds the picture to the row, since a wrong emblem beside the right words would otherwise go
    // unseen.
    for (const auto& image : entry->Owner().Below<engine::Image>()) {
      if (image->Name() == "Emblem" || image->Name() == "CardBack") row += " / " + image->GetSprite()->Name();
    }
    rows.push_back(row);
  }
  // Numbers 2, 6, 7, 10, 12, 13 and 20 are missing because they have no entry. The patterns leave
  // open the names that are filled in from elsewhere.
  EXPECT_THAT(
      rows,
      ElementsAre("1 X left the team", "3 X left the team", "4 X joined the team", "5 X leads the team now",
                  "8 X reached level 100!", "9 X sent the team a gift / teams-pass-gift", "11 X needs coins",
                  testing::MatchesRegex("14 I finished a postcard: .+ / crown-hub-postcards"),
                  testing::MatchesRegex("15 I have a new card back: .+ / card-back-blueberry"),
                  testing::MatchesRegex("16 I finished a quest: .+ / home-quests"), "17 I won race 2! / home-race",
                  "18 I finished #3 in the chase! / home-chase", "19 I dug through all the chocolate! / home-digging",
                  testing::MatchesRegex("21 .+: we reached goal 5! / home-bubblegum"),
                  "22 I rolled my way to the last prize! / home-dice",
                  "23 I travelled around the world! / home-globe-trotting",
                  "24 I have collected every sticker! / home-stickers",
                  "25 My suitcase is full of stickers: Teams / home-stickers",
                  "26 I dug through the white chocolate too! / home-digging",
                  "27 I travelled all the way into space! / home-globe-trotting"));
}

// The feed must name the level that the player has now reached, 100, and not the one just won, 99.
TEST_F(TeamFeedStory, WinningLevel99TellsTheTeamOfLevel100) {
  StartIn(cupcakeCrew, 99);
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  OpenTheFeed();
  EXPECT_TRUE(Sees("Pip reached level 100!"));
}

// Publishes the events of other features and checks which of them the team is told of, and with
// which numbers. Several come in pairs, where the first must stay silent and the second must be
// told.
TEST_F(TeamFeedStory, ThePlayersAchievementsReachTheFeed) {
  StartWithAName();
  // In a newly founded team the player is the only member, so the messages of others do not mix
  // with those expected.
  Found("Sugar Rush");
  framework::IEventBus& bus = Services::EventBus();
  // Using up a ticket is no purchase. Of this change by -1 and the next by +1, just the second
  // makes a gift.
  bus.Publish(economy::InventoryItemUpdatedEvent{rules::ItemType::SeasonPassPremiumTicket, -1});
  bus.Publish(economy::InventoryItemUpdatedEvent{rules::ItemType::SeasonPassPremiumTicket, 1});
  bus.Publish(end_of_content::EndOfContentTournamentStartedEvent{});
  bus.Publish(areas::AreaCompletedEvent{2});
  bus.Publish(card_backs::CardBackUnlockedEvent{rules::ItemType::CardBack3});
  // Milestone 1 of 3 is not the last, as they count from 0. Quest 8 follows with milestone 2 of 3,
  // which completes it and is told as "16 8 0".
  bus.Publish(quests::QuestMilestoneCompletedEvent{7, 1, 3});
  bus.Publish(quests::QuestMilestoneCompletedEvent{8, 2, 3});
  // Finishing second in race 1 is not told, but finishing first in race 3 is, as "17 3 0".
  bus.Publish(race::EpisodeRaceTournamentFinishedEvent{2, 1});
  bus.Publish(race::EpisodeRaceTournamentFinishedEvent{1, 3});
  bus.Publish(chase::EpisodeChaseTournamentFinishedEvent{2});
  // The milestone counts from 0 here and from 1 in the feed, so it is told as the 1 in "21 4 1".
  bus.Publish(bubblegum::BubblegumEventMilestoneCompletedEvent{0});
  bus.Publish(dice::DiceRollCompletedEvent{});
  bus.Publish(stickers::StickerCollectionCapstoneEvent{});
  bus.Publish(stickers::StickerCollectionSetCompletedEvent{"Shore"});
  // The normal round gives operations 19 and 23, the hard one 26 and 27, in the order in which
  // they are published.
  for (const bool isHard : {false, true}) {
    bus.Publish(economy::DiggingEventLastStageCompletedEvent{isHard});
    bus.Publish(globe_trotting::GlobeTrottingCompletedEvent{isHard});
  }

  std::vector<std::string> told;
  const TeamPtr team = Fetch();
  for (const TeamFeedActivity& activity : team->TeamFeed.Activities) {
    if (IsAGift(activity)) told.emplace_back("gift");
    if (const auto* event = std::get_if<TeamFeedActivityMetaEvent>(&activity.Kind)) {
      told.push_back(
          fmt::format("{} {} {}{}", static_cast<int>(event->OperationType), event->Arg0, event->Arg1, event->Arg2));
    }
  }
  EXPECT_THAT(told, ElementsAre("gift", "14 2 0", "15 110039 0", "16 8 0", "17 3 0", "18 2 0", "21 4 1", "22 0 0",
                                "24 0 0", "25 0 0Shore", "19 0 0", "23 0 0", "26 0 0", "27 0 0"));
  // The end of the content has no entry in the feed, so the list above cannot show it. The
  // recorded call proves that it was posted all the same.
  EXPECT_THAT(
      sdk::CallsTo("json_rpc.invoke"),
      testing::Contains(testing::Field(&sdk::RecordedCall::arguments,
                                       testing::Contains("OstrelExtendedTeamsApi.postPlayerReachesEndOfContent"))));

  OpenTheFeed();
  EXPECT_FALSE(CanTap("ClaimButton")) << "The gift is the player's own.";
}

}  // namespace
}  // namespace teams
