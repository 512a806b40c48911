/*
 * Plays the bubblegum event from joining a team to the last reward, with a simulated player, a
 * clock that tests move and a server whose answers they choose. Hours count from `monday`; the
 * event lasts 72 of them and returns every 168. Rewards are measured as a difference: a test keeps
 * OwnedBoosters() and later passes it to Since(), so the starting stock doesn't matter. Faults and
 * records must be injected before the action that makes the call. Parameterised fixtures repeat
 * one story with other gum, faults or dates, and the last two tests work on the saved record
 * alone.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/testing/feature_hooks.h"
#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/features/feature_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/widgets/button.h"
#include "features/bubblegum/bubblegum_settings.h"
#include "features/bubblegum/testing/gum_player.h"
#include "features/teams/team_service.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/server_call.h"
#include "kit/views/milestone_bar.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/rewards_popup.h"
#include "scenes/scene_manager.h"
#include "sdk/host/ystra_device_info_service.h"
#include "sdk/testing/sdk_fixture.h"
#include "tutorials/testing/hint_log.h"
#include "ui/controls/state_root.h"
#include "ui/popups/generic_popups.h"

namespace bubblegum {
namespace {

using rules::ItemType;
using testing::ElementsAre;

constexpr char getRecords[] = "OstrelBubbleGumApi.getBubbleGumDataByGuildId";
constexpr char setEvent[] = "OstrelBubbleGumApi.setBubbleGumEvent";
constexpr char getTeam[] = "guilds.request_my_guild";
constexpr char save[] = "OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls";
// Delays are injected in frames, so a delay of 5 seconds becomes 300.
constexpr int framesASecond = 60;

// Every chest and gift has its own number of undos and wildcards.
using Boosters = std::pair<int64_t, int64_t>;

class Bubblegum : public testing::Test, public GumPlayer {
 public:
  using GumPlayer::Run;

  // In hours.
  static constexpr int week = 7 * 24;

  // Quits first, so that errors logged while the game shuts down also fail the test.
  ~Bubblegum() override {
    Quit();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }

  // The expected totals add up from these pairs of undos and wildcards: (1, 0), (2, 0) and (1, 1)
  // for the three chests, and (0, 1), (2, 0) and (1, 0) for the ranks one to three. When a total
  // is off, the difference tells which reward is missing or came twice.
  static Boosters OwnedBoosters() { return {Owned(ItemType::Undo), Owned(ItemType::WildCard)}; }
  static Boosters Since(Boosters before) {
    return {Owned(ItemType::Undo) - before.first, Owned(ItemType::WildCard) - before.second};
  }

  // Makes the event fetch its state again by announcing that the player joined the team they are
  // already in. It needs a current team, and the short run gives the answer time to arrive.
  static void Refresh() {
    const base::Id team = Services::Teams().CurrentPlayerTeam()->Id;
    Services::EventBus().Publish(teams::TeamMembershipChangedEvent{team, teams::TeamChangeType::Joined});
    Run(0.5f);
  }

  // From now on the server says so of the player and one mate.
  void Serve(int32_t player, int32_t mate, double hours) {
    // Both records carry Monday's start in seconds as their event id, whatever `hours` is, so they
    // belong to this week's event even when the server's clock is past its end.
    const auto recordOf = [](base::Id id, int32_t score) {
      return fmt::format(R"({{"coreUserId":{},"eventId":{},"guildId":1,"score":{},"lastActive":{}}})", id.Value,
                         monday.ToUnixMilliseconds() / 1000, score, monday.ToUnixMilliseconds());
    };
    // The first member has to be the mate: if it were the player, both records would have the same
    // id.
    const base::Id other = Services::Teams().CurrentPlayerTeam()->Members.front().Id;
    answer = fmt::format(R"({{"teamMembersEvents":[{},{}],"serverTime":{}}})", recordOf(other, mate),
                         recordOf(Services::Teams().CurrentPlayer().Id, player),
                         monday.AddHours(hours).ToUnixMilliseconds());
    sdk::Control().Inject(getRecords, {.result = answer.c_str()});
    Refresh();
  }
  // The server keeps only a pointer to it.
  std::string answer;

  static void ClaimAChest() {
    OpenTheEvent();
    Tap("BubblegumEventPopup/ClaimButton");
    TakeTheRewards();
    Tap("BubblegumEventPopup/CloseButton");
    WaitForNoPopup();
  }

  // Works for a finish with a celebration, with rewards, with both or with neither. The
  // celebration has to be closed first, since the rewards popup comes after it.
  static void TapTheFinishAway() {
    WaitForTheButton();
    Run(1);
    if (SeesPopup<kit::CelebrationPopup>()) {
      Tap("CloseButton");
      Run(1);
    }
    if (SeesPopup<rewards::RewardsPopup>()) TakeTheRewards();
  }

  // Ends at another feature's popup, behind which the finish waits.
  void LookInAt(double hours) {
    // The popup is queued through LeaveBoot, before home is reached, so that it is there ahead of
    // the finish.
    const auto makeFlow = [] {
      return std::make_shared<kit::PopupFlow>([] { return ui::ShowGenericInfoPopup("Hello!", "", "OK", false); });
    };
    Leave();
    PassTimeUntil(monday.AddHours(hours));
    BeginLaunch();
    LeaveBoot([makeFlow] { kit::QueueAtHome("DailyLogin", makeFlow); });
    WaitForPopup<ui::GenericButtonPopup>();
    WaitForTheButton();
  }

  // Loads home again within the running game, for tests in which a restart would hide what they
  // check.
  void ComeHomeAgain() {
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
  }

  void WinALevel() {
    PlayTheNextLevel();
    PlayToTheWin();
    CollectTheRewards();
    WaitForTheButton();
  }
};

// The chests are claimed at hours 20 and 48 for (1, 0) and then (3, 0) in total. The last gum at
// hour 71.5 fills the third chest, which ends the event before its time and pays that chest and
// the gift for rank 3 together: (1, 1) + (1, 0) makes (5, 1).
TEST_F(Bubblegum, AWeekBringsThreeChestsAndARankAndTheNextStartsFromNothing) {
  StartInATeam();
  const int64_t firstEvent = Event().EventId();
  WinALevel();
  EXPECT_GT(Event().PlayerBubblegumCount(), 0);
  const Boosters before = OwnedBoosters();

  ComeBackAt(20);
  ClaimAChest();
  EXPECT_EQ(Since(before), Boosters(1, 0));
  ComeBackAt(48);
  ClaimAChest();
  EXPECT_EQ(Since(before), Boosters(3, 0));

  ComeBackAt(71.5);
  EXPECT_FALSE(Event().AllMilestonesReached());
  // Tops the player up to exactly 40, however much gum the level brought, so that the rank is
  // known.
  Event().AddBubblegum(40 - Event().PlayerBubblegumCount());
  EXPECT_EQ(Event().GetCurrentPlayerRank(), 3);
  Tap("BubblegumButton/Dish");
  WaitForPopup<kit::CelebrationPopup>();
  Tap("CloseButton");
  WaitToSee("You are number 3");
  Tap("ClaimAll");
  TakeTheRewards();
  WaitForNoPopup();
  EXPECT_EQ(Since(before), Boosters(5, 1));
  EXPECT_FALSE(Button()->IsShown());
  teams::TeamPlayer::OpenTheFeed();
  EXPECT_TRUE(Sees("we reached goal 3!"));
  const auto ends = app::TrackedGenericEvents("bubble_gum", "event_end");
  ASSERT_EQ(ends.size(), 1u);
  // The slice starts at the rank: rank 3, three milestones, three reached, three claimed, then the
  // two flags. A new value before them in TrackEventEnded would shift it.
  EXPECT_THAT(std::vector(ends[0].begin() + 4, ends[0].begin() + 10), ElementsAre("3", "3", "3", "3", "yes", "yes"));

  ComeBackAt(7 * 24);
  // Event ids are start times in seconds, so the next week's is 604,800 higher.
  EXPECT_EQ(Event().EventId(), firstEvent + 7 * 24 * 3600);
  EXPECT_EQ(Event().TeamBubblegumCount(), 0);
  EXPECT_FALSE(Event().IsMilestoneClaimed(0));
  EXPECT_EQ(Since(before), Boosters(5, 1));
}

// Serve gives both players 40, and the tie goes to the player. After 10 more the team has 50 + 40
// = 90, since the player's own count replaces the 40 that the server knows. The progress fits
// goals of 60 and 200: 90 / 60 = 1.5, and once the first chest is claimed, (90 - 60) / (200 - 60).
TEST_F(Bubblegum, TheOwnCountStandsInForTheUploadedOneAndWinsATie) {
  StartInATeam();
  Event().AddBubblegum(40);
  Serve(40, 40, 2);
  EXPECT_EQ(Event().GetCurrentPlayerRank(), 1);
  Event().AddBubblegum(10);
  EXPECT_EQ(Event().TeamBubblegumCount(), 90);
  EXPECT_FLOAT_EQ(GetMilestoneProgress(), 1.5f);
  Event().ClaimReward(0);
  EXPECT_FLOAT_EQ(GetMilestoneProgress(), 30.0f / 140);
  // The largest int on top of 50 must neither overflow nor pass the cap of 450.
  Event().AddBubblegum(INT32_MAX);
  EXPECT_EQ(Event().PlayerBubblegumCount(), 450);
}

// One reminder is planned at a time: none without a team, the end at day 3 while the event is on,
// the next start at day 7 once it is over, and none when the feature is off.
TEST_F(Bubblegum, ItsEndIsAnnouncedToThoseWhoTakePartAndItsStartToAll) {
  StartWithoutATeam();
  app::ExpectReminders(device::ReminderOrder::Bubblegum, {});
  Join(teams::cupcakeCrew);
  Await("the event to start", [] { return Event().CanTakePart(); });
  app::ExpectReminders(device::ReminderOrder::Bubblegum, {{"Events.BubblegumBuddiesEnding", monday.AddDays(3)}});
  ComeBackAt(80);
  app::ExpectReminders(device::ReminderOrder::Bubblegum, {{"Events.BubblegumBuddiesReady", monday.AddDays(7)}});
  Settings::BubblegumEventSettings().featureEnabled = false;
  app::ExpectReminders(device::ReminderOrder::Bubblegum, {});
}

TEST_F(Bubblegum, OfflineAChestKeepsItsContentsToItself) {
  StartInATeam();
  OpenTheEvent();
  Services::GetService<sdk::YstraDeviceInfoService>().ForceOffline();
  Run(1);
  const auto bar = WaitForPopup<BubblegumEventPopup>()->Owner().FirstBelow<kit::MilestoneBar>();
  // Without this check the text awaited below could have been there before the tap.
  EXPECT_FALSE(Sees("Offline"));
  bar->StopNode(2)->FirstBelow<kit::RewardView>()->Owner().FirstBelow<engine::Button>()->Click();
  WaitToSee("Offline");
}

// The chest stays unearned at hour 30, and the end at hour 72 pays nothing, because the player has
// added no gum. The event id still goes back to 0, so the event is closed without a reward.
TEST_F(Bubblegum, WithoutGumThereIsNoChest) {
  StartInATeam();
  const Boosters before = OwnedBoosters();
  ComeBackAt(30);
  OpenTheEvent();
  const auto bar = WaitForPopup<BubblegumEventPopup>()->Owner().FirstBelow<kit::MilestoneBar>();
  EXPECT_EQ(bar->StopNode(0)->Get<ui::StateRoot>()->State(), "Unearned");
  Tap("BubblegumEventPopup/ClaimButton");
  WaitToSee("Win a level first");
  ComeBackAt(80);
  TapTheFinishAway();
  EXPECT_EQ(Event().EventId(), 0);
  EXPECT_EQ(Since(before), Boosters(0, 0));
}

// The gum of one who came first, in the middle and last, and of one who did nothing.
class BubblegumsEnd : public Bubblegum, public testing::WithParamInterface<std::pair<int32_t, const char*>> {};

TEST_P(BubblegumsEnd, SaysHowItWent) {
  const auto& [gum, words] = GetParam();
  StartInATeam();
  Event().AddBubblegum(gum);
  PassTimeUntil(monday.AddDays(3));
  if (gum > 0) WaitToSee(words);
  // Without gum there is no text to wait for, so the extra time lets an unwanted popup show itself
  // before the check.
  Run(5);
  EXPECT_EQ(ui::PopupManager::Instance().HasActivePopups(), gum > 0);
}

INSTANTIATE_TEST_SUITE_P(All, BubblegumsEnd,
                         testing::Values(std::pair(450, "Your team has won every last gumball!"),
                                         std::pair(20, "Well chewed!"), std::pair(1, "Well chewed!"),
                                         std::pair(0, "")));

// The event stays tied to the team it was started in. A win in another team adds no gum and the
// button shows its lock, but going back to the first team makes the player eligible again.
TEST_F(Bubblegum, AfterChangingTeamsNothingIsCollectedUntilThePlayerReturns) {
  StartInATeam();
  EXPECT_TRUE(teams::isBubblegumEventOngoing());
  Finish(Services::Teams().LeaveTeam(teams::cupcakeCrew));
  Join(teams::teamOfThree);
  WinALevel();
  EXPECT_EQ(Event().PlayerBubblegumCount(), 0);
  EXPECT_TRUE(Button()->IsLockBadgeActive());
  Tap("BubblegumButton/Dish");
  WaitToSee("can't take part");

  Finish(Services::Teams().LeaveTeam(teams::teamOfThree));
  Join(teams::cupcakeCrew);
  EXPECT_TRUE(Event().IsPlayerEligibleForEvent());
}

// The team first has 7 + 60 = 67, enough for the goal of 50, and that chest is claimed. Later it
// has 7 + 113 = 120, which passes 100 but not 150. The finish therefore pays the second chest and
// the gift for rank 2, two undos each.
TEST_F(Bubblegum, AReturnAfterTheWindowPaysTheChestAndTheRankInOnePopup) {
  StartInATeam();
  Settings::BubblegumEventSettings().milestones = {50, 100, 150};
  Event().AddBubblegum(7);
  Serve(7, 60, 30);
  ClaimAChest();
  const Boosters before = OwnedBoosters();
  Serve(7, 113, 100);
  WaitForPopup<rewards::RewardsPopup>();
  EXPECT_EQ(Since(before), Boosters(2 + 2, 0));
  TakeTheRewards();
  // Another fetch of the same finished record must not pay again.
  Refresh();
  EXPECT_FALSE(SeesPopup<rewards::RewardsPopup>());
  EXPECT_FALSE(Button()->IsShown());
}

// At three visits in the next week another popup covers the finish, so nothing is paid and nothing
// may be lost. The fourth pays two chests and the first rank's gift, (3, 1). The new week's event
// must still be open afterwards and pay the same again, which makes (6, 2).
TEST_F(Bubblegum, BriefVisitsBeforeTheLastFinishIsPaidLeaveThisWeeksEvent) {
  StartInATeam(teams::teamOfThree);
  const Boosters before = OwnedBoosters();
  Event().AddBubblegum(200);
  for (const int hours : {1, 20, 44}) LookInAt(week + hours);
  EXPECT_EQ(Since(before), Boosters(0, 0));
  ComeBackAt(week + 45);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(3, 1));

  WinALevel();
  EXPECT_GT(Event().PlayerBubblegumCount(), 0);
  Event().AddBubblegum(200);
  ClaimAChest();
  ComeBackAt(week + 80);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(6, 2));
}

// The first chest is claimed before the count begins, so the finish owes the second chest and the
// first rank's gift: (2, 0) + (0, 1). The check first taps away whatever is left after the
// restart, then expects that sum whether the kill came before or after the payment was saved.
TEST_F(Bubblegum, AFinishIsPaidOnceWhereverTheGameIsKilled) {
  StartInATeam(teams::teamOfThree);
  Event().AddBubblegum(200);
  ClaimAChest();
  const Boosters before = OwnedBoosters();
  Run(6);
  PassTimeUntil(monday.AddDays(4));
  const auto finish = [] {
    Refresh();
    TapTheFinishAway();
  };
  const auto check = [before] {
    TapTheFinishAway();
    EXPECT_EQ(Since(before), Boosters(2, 1));
  };
  // A result above 1 is asked for so that the test can't pass with hardly a write to be killed at.
  EXPECT_GT(KillAtEveryWrite(finish, check), 1);
}

// The player's gum goes from 60 to 450, which fills the last chest and brings the celebration at
// once. Still owed are two chests and the first rank's gift: (2, 0) + (1, 1) + (0, 1) makes (3,
// 2). The chest claimed earlier would show as one undo more.
TEST_F(Bubblegum, AKillDuringTheCelebrationPaysNoChestAgain) {
  StartInATeam();
  Event().AddBubblegum(60);
  ClaimAChest();
  const Boosters before = OwnedBoosters();
  Event().AddBubblegum(390);
  Run(6);
  const auto finish = [] {
    Refresh();
    WaitForPopup<kit::CelebrationPopup>();
    TapTheFinishAway();
  };
  const auto check = [before] {
    TapTheFinishAway();
    EXPECT_EQ(Since(before), Boosters(3, 2));
    EXPECT_EQ(Event().EventId(), 0);
  };
  EXPECT_GT(KillAtEveryWrite(finish, check), 1);
}

// The remaining time has to fall by 3 hours when the clock moves by 3, with no refresh by the
// test. At day 3 the rewards must then open at home without a restart or another visit.
TEST_F(Bubblegum, ItsClockGoesOnBetweenTwoFetchesAndItsEndComesToOneWhoWaitsAtHome) {
  StartInATeam();
  Event().AddBubblegum(5);
  const base::TimeSpan left = Event().RemainingTime();
  PassTime(base::TimeSpan::FromHours(3));
  EXPECT_NEAR((left - Event().RemainingTime()).TotalHours(), 3, 0.01);
  const Boosters before = OwnedBoosters();
  PassTimeUntil(monday.AddDays(3));
  WaitForPopup<rewards::RewardsPopup>();
  EXPECT_NE(Since(before), Boosters(0, 0));
}

// A call, and by how many seconds its answers are late; 0 if it fails once.
class BubblegumInTrouble : public Bubblegum, public testing::WithParamInterface<std::tuple<const char*, int>> {
 public:
  // A failure is limited to one call, while lateness has no such limit. Tests call this again
  // before the part they want disturbed, because a single failure may already be used up.
  static void MakeTrouble() {
    const auto& [call, seconds] = GetParam();
    const bool fails = seconds == 0;
    sdk::Control().Inject(call, {.slowFrames = seconds * framesASecond, .fails = fails, .times = fails ? 1 : -1});
  }

  // A few visits, and no restart.
  void ComeHomeUntil(const std::function<bool()>& isRight) {
    // Asks before each visit, so nothing is done once the state is right. A visit waits 15
    // seconds, which is less than the longest delay of 20, so a late answer may need a second one.
    for (int visit = 0; visit < 4 && !isRight(); ++visit) {
      Run(15);
      if (SeesPopup<rewards::RewardsPopup>()) TakeTheRewards();
      ComeHomeAgain();
    }
    EXPECT_TRUE(isRight());
  }
};

// With 59 gum the team is one short of the first goal, and a win brings at least the missing one.
// The level starts at hour 71.9 and is won at 72.9, after the end, but its gum must still count.
// The player is alone in the new team, so the first chest and the first rank's gift make (1, 1).
TEST_P(BubblegumInTrouble, ItStartsWithinTheNextVisitsAndAWinAcrossItsEndBringsGumChestAndRank) {
  StartWithoutATeam();
  MakeTrouble();
  kit::IgnoreFailure(Services::Teams().CreateTeam({"Sugar Rush", "", 1}));
  ComeHomeUntil([] { return Event().IsPlayerEligibleForEvent(); });
  Event().AddBubblegum(59);
  PassTimeUntil(monday.AddHours(71.9));
  PlayTheNextLevel();
  PassTime(base::TimeSpan::FromHours(1));
  MakeTrouble();
  PlayToTheWin();
  // Taken before the win is collected, since the finish can be paid at any point after that.
  const Boosters before = OwnedBoosters();
  CollectTheRewards();
  ComeHomeUntil([before] { return Since(before) == Boosters(1, 1); });
}

INSTANTIATE_TEST_SUITE_P(All, BubblegumInTrouble,
                         testing::Combine(testing::Values(getTeam, getRecords, setEvent, save),
                                          testing::Values(0, 1, 5, 20)));

// A failed start leaves the event id at 0, and the next refresh starts the event. Later a failed
// call and an empty answer are each injected for one fetch: the button locks, the following fetch
// unlocks it, and the 5 gum are still there.
TEST_F(Bubblegum, AServerThatFailsOrTalksNonsenseOnlyDelaysTheEvent) {
  StartWithoutATeam();
  sdk::Control().Inject(setEvent, {.fails = true, .times = 1});
  Join(teams::cupcakeCrew);
  Run(1);
  EXPECT_EQ(Event().EventId(), 0);
  Refresh();
  Event().AddBubblegum(5);
  EXPECT_TRUE(Event().CanTakePart());

  for (const native::Fault& fault :
       {native::Fault{.fails = true, .times = 1}, native::Fault{.result = "{}", .times = 1}}) {
    sdk::Control().Inject(getRecords, fault);
    Refresh();
    EXPECT_TRUE(Button()->IsLockBadgeActive());
    Refresh();
    EXPECT_FALSE(Button()->IsLockBadgeActive());
    EXPECT_EQ(Event().PlayerBubblegumCount(), 5);
  }
}

TEST_F(Bubblegum, TheLessonAsksForATeamAndThenShowsTheEvent) {
  StartWithoutATeam({"BubblegumEventTutorial", "BubblegumEventNoTeamNotification"});
  WaitToSee("Join a team to collect");
  FollowTheLesson();
  Join(teams::cupcakeCrew);
  Await("the event to start", [] { return Event().CanTakePart(); });
  PlayTheNextLevel();
  PlayToTheWin();
  // Made after the first lesson, so that it holds the hints of the second one alone.
  const tutorials::HintLog log;
  // A lesson that waits for the server would keep everything else back.
  sdk::Control().Inject(getTeam, {.slowFrames = 8 * framesASecond, .times = 1});
  CollectTheRewards();
  EXPECT_FALSE(Services::Tutorials().IsAnyTutorialRunning());
  Await("the lesson", SeesAHint);
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.TeamEvent.Text1", "Tutorials.Meta.TeamEvent.Text2"}));
  EXPECT_TRUE(SeesPopup<BubblegumEventPopup>());
}

// Without local data the event id is 0. The server's record has no gum, but it names the running
// event, and that must be enough to take part again.
TEST_F(Bubblegum, ANewInstallationGoesOnWithAnEventThatHadNoGumYet) {
  StartInATeam();
  Services::GetService<player_data::PlayerDataService>().ForceDeleteLocalData<BubblegumEventUserData>();
  EXPECT_EQ(Event().EventId(), 0);
  Serve(0, 10, 2);
  EXPECT_TRUE(Event().IsPlayerEligibleForEvent());
}

// At hour 73 the event is over, yet the player stays eligible because a level begun in time is
// still on. The stake icon is already gone, so no further level promises gum.
TEST_F(Bubblegum, AfterItsEndOnlyTheLevelThatIsOnBringsGum) {
  StartInATeam();
  PlayTheNextLevel();
  EXPECT_EQ(app::StakeIconAt(rewards::StakeIconOrder::Bubblegum), economy::RewardType::Bubblegum);
  PassTimeUntil(monday.AddHours(73));
  EXPECT_TRUE(Event().IsPlayerEligibleForEvent());
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::Bubblegum));
}

// Switching the feature off hides the event at once, shown by the id of 0, but the finish is still
// owed. It pays three chests and the first rank's gift: (4, 1) + (0, 1).
TEST_F(Bubblegum, AnEventThatIsSwitchedOffStillPaysItsFinish) {
  StartInATeam();
  Event().AddBubblegum(60);
  Run(6);
  const Boosters before = OwnedBoosters();
  Settings::BubblegumEventSettings().featureEnabled = false;
  Refresh();
  EXPECT_EQ(Event().EventId(), 0);
  PassTimeUntil(monday.AddDays(4));
  ComeHomeAgain();
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(4, 2));
}

// By how many days the date is wrong on a Tuesday, and the player's gum by then. The last gum fills the last chest, and
// is too little for a gift.
class BubblegumOnAWrongDate : public Bubblegum, public testing::WithParamInterface<std::pair<int, int>> {};

// The wrong date is set at hour 31. Seven days back is hour 31 of the week before, when that event
// is on; 2 and 30 days back both fall on hour 151 of an earlier week, outside it. One day ahead is
// hour 55 of the same event, and 2 days ahead is hour 79, just after its end.
TEST_P(BubblegumOnAWrongDate, PaysEveryChestOnce) {
  constexpr int gumInTheEnd = 31;
  const auto [days, gum] = GetParam();
  StartInATeam();
  const Boosters before = OwnedBoosters();
  const int64_t coins = Coins();
  ComeBackAt(30);
  Event().AddBubblegum(gum);
  if (gum > 0) ClaimAChest();
  Quit();
  PassTimeUntil(monday.AddHours(31).AddDays(days));
  Launch();
  WaitForTheButton();
  TapTheFinishAway();
  const bool isAnOlderOneOn = days < 0 && Event().EventId() > 0;
  // One gum makes the player a contributor to the older event; without gum it would pay nothing.
  if (isAnOlderOneOn) Event().AddBubblegum(1);

  ComeBackAt(32);
  TapTheFinishAway();
  EXPECT_EQ(Event().PlayerBubblegumCount(), gum);
  Event().AddBubblegum(gumInTheEnd - gum);
  // The second visit would show a finish that is paid twice.
  for (const int hours : {80, 100}) {
    ComeBackAt(hours);
    TapTheFinishAway();
  }
  // The older one pays what its team has reached.
  EXPECT_EQ(Since(before), isAnOlderOneOn ? Boosters(7, 1) : Boosters(4, 1));
  // The older event adds its first two chests: (3, 0) and 270 coins.
  EXPECT_EQ(Coins(), coins + (isAnOlderOneOn ? 900 : 630));
}

INSTANTIATE_TEST_SUITE_P(All, BubblegumOnAWrongDate,
                         testing::Values(std::pair(0, 10), std::pair(-2, 10), std::pair(-7, 10), std::pair(-7, 0),
                                         std::pair(-30, 10), std::pair(1, 10), std::pair(2, 10), std::pair(2, 0),
                                         std::pair(7, 10), std::pair(30, 10)));

// By how many days the date is wrong on a Thursday: the week's event is on again, or an older one.
class BubblegumOfThePast : public Bubblegum, public testing::WithParamInterface<int> {};

// The player joins at hour 80, after the end. One day back is hour 57 and 3 days back is hour 9 of
// the same week; 30 days back is hour 33 of an older one, so an event is on each time. Two chests
// make (3, 0), and the later visit must not add to them.
TEST_P(BubblegumOfThePast, PaysWhatItsTeamHasReachedOnce) {
  StartWithoutATeam();
  ComeBackAt(80);
  Join(teams::cupcakeCrew);
  const Boosters before = OwnedBoosters();
  ComeBackAt(81 - 24 * GetParam());
  Await("the event to start", [] { return Event().CanTakePart(); });
  Event().AddBubblegum(5);
  for (const int hours : {82, 100}) {
    ComeBackAt(hours);
    TapTheFinishAway();
  }
  EXPECT_EQ(Since(before), Boosters(3, 0));
}

INSTANTIATE_TEST_SUITE_P(All, BubblegumOfThePast, testing::Values(1, 3, 30), testing::PrintToStringParamName());

// The visits at hours 100, 268 and 170 show the end of next week's event before its beginning.
// That event must still open at hour 170 and pay its two chests and the first rank's gift.
TEST_F(Bubblegum, ALookAtNextFridaysDateTakesNothingFromTheEventBetween) {
  constexpr int friday = 100;
  StartInATeam(teams::teamOfThree);
  const Boosters before = OwnedBoosters();
  for (const int hours : {friday, week + friday, week + 2}) ComeBackAt(hours);
  Event().AddBubblegum(200);
  ComeBackAt(week + friday);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(3, 1));
}

// The early finish pays two chests and the gift, (3, 1). Back at hour 30 the event goes on, and
// 350 more gum fill the third chest for (1, 1). A second gift would make the total (4, 3) instead
// of (4, 2).
TEST_F(Bubblegum, AGiftThatAWrongDateBringsEarlyComesOnceAndTheMissingChestsFollow) {
  StartInATeam(teams::teamOfThree);
  const Boosters before = OwnedBoosters();
  Event().AddBubblegum(100);
  ComeBackAt(80);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(3, 1));
  ComeBackAt(30);
  Event().AddBubblegum(350);
  ComeBackAt(80);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(4, 2));
  ComeBackAt(31);
  TapTheFinishAway();
  EXPECT_EQ(Since(before), Boosters(4, 2));
}

class LongBubblegum : public app::RegularPlayer {};

TEST_F(LongBubblegum, TheRegularPlayerFollowsTheLessonClaimsAndGetsPastTheFinish) {
  StartAtHome(
      40, {.features = {"bubblegum"}, .lessons = {"BubblegumEventTutorial"}, .date = monday.AddDays(1), .coins = 6000});
  GumPlayer::Join(teams::cupcakeCrew);
  // A player found without a team after a win quits and comes back, since gum is collected only in
  // a team.
  const auto winAndStayOnline = [this] {
    WinTheNextLevel();
    if (!Services::Teams().IsCurrentPlayerInTeam()) TakeABreak(Break::Quit);
  };
  for (int win = 0; win < 3; ++win) winAndStayOnline();
  EXPECT_TRUE(GumPlayer::Event().IsMilestoneClaimed(0));
  GumPlayer::Event().AddBubblegum(450);
  winAndStayOnline();
  WaitUntilHomeIsFree();
  EXPECT_EQ(GumPlayer::Event().EventId(), 0);
}

// The claim noted before ClearEvent comes back for the same event id 7, and the server's list adds
// index 2, while 99 is out of range and ignored. Restoring event 8 starts with no claims, as the
// noted ones belong to 7.
TEST(BubblegumRecord, ARestoredEventKeepsWhatEitherSideHasClaimed) {
  BubblegumEventUserData data{.currentEventId = 7, .claimedMilestones = {true, false, false}};
  data.NotePendingClaim();
  data.ClearEvent();
  data.Restore({.eventId = 7, .score = 9, .claimedMilestones = std::vector{2, 99}});
  data.NotePendingClaim();
  EXPECT_THAT(data.claimedMilestones, ElementsAre(true, false, true));
  EXPECT_THAT(data.pendingClaimMilestonesClaimed, ElementsAre(true, false, true));
  data.Restore({.eventId = 8});
  EXPECT_THAT(data.claimedMilestones, ElementsAre(false, false, false));
}

// The single id 7 is moved into the list and its field set to 0. Zero, -4 and the repeated 9 add
// nothing, and 20 makes six ids, so the lowest, 3, is dropped. The list ends up sorted.
TEST(BubblegumRecord, TheLatestFiveFinishesAreKept) {
  BubblegumEventUserData data{.finishRewardsClaimedEventIds = {3, 15, 9, 11}, .finishRewardsClaimedEventId = 7};
  for (const int64_t id : {0, -4, 9, 20}) data.AddFinishRewardsClaimed(id);
  EXPECT_THAT(data.finishRewardsClaimedEventIds, ElementsAre(7, 9, 11, 15, 20));
  EXPECT_EQ(data.finishRewardsClaimedEventId, 0);
}

}  // namespace
}  // namespace bubblegum
