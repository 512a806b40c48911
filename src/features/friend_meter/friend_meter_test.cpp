/*
 * Plays the friend meter through the running game, mostly by taps, and checks what the player
 * sees, owns and what is tracked. The fixture starts in a known season, moves the clock, restarts
 * the game and can write a season in the server's place. Undos serve as the measure of what was
 * paid, so many tests note the number owned first and compare later. Time matters throughout:
 * after a change the game has to run for a moment before its effect can be checked.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "features/areas/area_events.h"
#include "features/areas/testing/progress.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "features/friend_meter/native_invite.h"
#include "framework/flows/action_priorities.h"
#include "hud/menu/settings_popup.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/rewards_popup.h"
#include "rewards/widgets/progress_bars.h"
#include "ui/controls/state_root.h"

namespace friend_meter {
namespace {

using base::TimeSpan;
using rules::ItemType;

constexpr char link[] = "ostrel://go/FriendshipSeason";

class FriendMeter : public app::Story {
 public:
  static FriendOMeterService& Meter() { return Services::FriendOMeterService(); }
  static int64_t Undos() { return Owned(ItemType::Undo); }

  // On the third day of a season.
  void Arrive(const std::vector<std::string>& lessons = {}) {
    StartAtHome(31, {.features = {"friend_meter"}, .lessons = lessons, .date = base::DateTime::Utc(2026, 1, 7, 12)});
    Run(0.5f);
  }

  // PassTime only moves the clock, and the run after it lets the game react.
  void Wait(TimeSpan span) {
    PassTime(span);
    Run(1);
  }

  // In place of the server's own seasons. Each stage gives one undo.
  static void WriteSeason(int32_t id, const std::vector<int>& targets, int invites) {
    std::string stages;
    for (const int target : targets) {
      stages += stages.empty() ? "" : ",";
      stages += R"({"value":)" + std::to_string(target) + R"(,"rewards":[{"type":"Undo","amount":1}]})";
    }
    std::filesystem::create_directories(ServerFolder() / "rules");
    std::ofstream(ServerFolder() / "rules/friend_meter.json")
        << R"([{"configurations":["config_friendometer"],"settings":{"FriendOMeterSettings":{"id":)" << id
        << R"(,"unixEndTimeSeconds":"4000000000","numberOfInvites":)" << invites << R"(,"stages":[)" << stages
        << "]}}}]";
  }

  static void TapThePopupsAway() {
    Run(1);
    // Taps near the corner until no rewards popup is left. The tap comes before the look, so there
    // is at least one even when nothing is open.
    Await("the popups to go", [] {
      engine::Finger::Tap(engine::Vec2(40, 40));
      return !SeesPopup<rewards::RewardsPopup>();
    });
    Run(1);
  }

  // A negative number sets the clock back. The game is shut meanwhile, so it meets the new date at
  // launch.
  void ComeBackAfter(int days) {
    Quit();
    PassTime(TimeSpan::FromDays(days));
    Launch();
    Run(2);
    TapThePopupsAway();
  }

  void ServeSeason(int32_t id, const std::vector<int>& targets, int invites) {
    WriteSeason(id, targets, invites);
    // Gives the running game time to notice the new file. Whatever the replaced season still paid
    // is then tapped away, so that callers start with a clear screen.
    Wait(TimeSpan::FromMinutes(2));
    TapThePopupsAway();
  }

  static void Invite(const std::string& answer = "Sheet/Copy") {
    Tap("InviteButton");
    Tap(answer);
    Run(1);
  }
};

TEST_F(FriendMeter, AnInvitationBringsAFriendAndTheFirstStagePaysOnce) {
  Arrive();
  Tap("FriendOMeterButton/Dish");
  Invite("Sheet/Cancel");
  Invite();
  EXPECT_THAT(engine::App::Clipboard(),
              testing::AllOf(testing::StartsWith("Come and play"), testing::EndsWith(std::string(" ") + link)));
  Wait(TimeSpan::FromMinutes(3));
  // A friend takes between three and six minutes to come. Two sheets were opened but one was
  // cancelled, so the count goes to 1 and not 2.
  EXPECT_EQ(Meter().NumberOfInvites(), 0);
  Wait(TimeSpan::FromMinutes(3));
  EXPECT_EQ(Meter().NumberOfInvites(), 1);
  EXPECT_EQ(app::TrackedGenericEvents("friendometer", "stage_achieved").size(), 1u);

  const int64_t before = Undos();
  const auto claim = [] {
    Tap("ClaimButton");
    Run(0.5f);
  };
  // The claim is cut short at one write after another. Wherever that happens, the check claims
  // twice more and must still find exactly one undo added: a lost claim can be repeated, a saved
  // one isn't paid again.
  KillAtEveryWrite(claim, [before] {
    EXPECT_EQ(Meter().NumberOfInvites(), 1);
    Meter().ClaimStage(0);
    Meter().ClaimStage(0);
    EXPECT_EQ(Undos(), before + 1);
  });
}

TEST_F(FriendMeter, TwoFriendsComeADayAndASeasonsEndPaysTheRestAndTheNextCountsFromNothing) {
  Arrive();
  const int32_t season = Meter().PersistedEventId();
  const int64_t before = Undos();
  Tap("FriendOMeterButton/Dish");
  // Three shares on one day bring two friends. The third isn't made up for later: one more
  // invitation the next day takes the count to 3, not 4.
  for (int share = 0; share < 3; ++share) Invite();
  Wait(TimeSpan::FromDays(1));
  EXPECT_EQ(Meter().NumberOfInvites(), 2);
  Invite();
  Tap("FriendOMeterPopup/CloseButton");
  Wait(TimeSpan::FromMinutes(6));
  EXPECT_EQ(Meter().NumberOfInvites(), 3);

  // Carries the clock past the season's end. Nothing was claimed by hand, so both undos come from
  // the payment made there.
  Wait(TimeSpan::FromDays(9));
  WaitForPopup<kit::CelebrationPopup>();
  Tap("CloseButton");
  WaitForPopup<rewards::RewardsPopup>();
  TapThePopupsAway();
  EXPECT_EQ(Undos(), before + 2);
  EXPECT_FALSE(CanTap("FriendOMeterButton/Dish"));

  Quit();
  Launch();
  Run(2);
  // The restart must not track the end a second time.
  EXPECT_EQ(app::TrackedGenericEvents("friendometer", "event_end").size(), 1u);

  Wait(TimeSpan::FromDays(2));
  EXPECT_GT(Meter().PersistedEventId(), season);
  EXPECT_EQ(Meter().NumberOfInvites(), 0);
  EXPECT_EQ(Undos(), before + 2);
}

// The parameter is the number of friends, from none to enough for the last target.
class FriendMetersEnd : public FriendMeter, public testing::WithParamInterface<int> {};

TEST_P(FriendMetersEnd, IsTrueWithAndWithoutFriends) {
  Arrive();
  Settings::FriendOMeterSettings().numberOfInvites = GetParam();
  // Ten friends reach the last target, which finishes the meter at once. With fewer, the finish
  // has to wait for the season's end.
  if (GetParam() < 10) PassTime(TimeSpan::FromDays(10));
  WaitToSee("To friendship!");
  EXPECT_TRUE(Sees("Here are all the prizes that were left."));
  Tap("CloseButton");
  WaitToSee("Sweets for friends!");
}

INSTANTIATE_TEST_SUITE_P(All, FriendMetersEnd, testing::Values(0, 4, 10));

TEST_F(FriendMeter, AStageOfASeasonThatHasNotBegunHereHasNoTick) {
  Arrive();
  // The settings name a new season while the unlock level keeps it from starting here, so the
  // saved data still belongs to the old one. One friend reaches the first stage, yet nothing is
  // recorded as paid.
  Settings::FriendOMeterSettings().id += 1;
  Settings::FriendOMeterSettings().numberOfInvites = 1;
  Settings::FriendOMeterSettings().unlockLevel = 99;
  const auto popup = FriendOMeterPopup::Open();
  Run(1);
  // Rows run from the last stage to the first, so back() is the stage with the lowest target.
  EXPECT_EQ(popup->Rows().back()->Get<ui::StateRoot>()->State(), "Reached");
}

TEST_F(FriendMeter, TheInvitationIsInThePlayersLanguageAndLeavesOutWhatHasNoText) {
  // Holds a copy of the locale taken before the next line changes it, and puts it back when the
  // test is left, even through a failure.
  const base::Subscription english([locale = machine.locale] { machine.locale = locale; });
  machine.locale = "de-DE";
  Arrive();
  Tap("FriendOMeterButton/Dish");
  Invite();
  EXPECT_EQ(engine::App::Clipboard(), std::string("Komm und spiel Ostrel mit mir! ") + link);
  // A blank message must leave the link alone, without a space in front.
  Settings::FriendOMeterSettings().defaultData.message = " ";
  Invite();
  EXPECT_EQ(engine::App::Clipboard(), link);
}

TEST_F(FriendMeter, RowGaugeAndRingShowTheCount) {
  Arrive();
  ServeSeason(Meter().PersistedEventId() + 1, {10, 50, 100}, 60);
  // The ring moves to its value over time and has to arrive before it is read.
  Run(1.5f);
  const auto& dish = kit::HomeScreen::Current()->ButtonAt(kit::HomePlace::FriendOMeter)->Owner();
  // 60 friends of the last target's 100 give 0.6.
  EXPECT_NEAR(dish.FirstBelow<rewards::RadialProgressBar>()->GetValue(), 0.6f, 0.001f);
  Tap("FriendOMeterButton/Dish");
  const auto popup = WaitForPopup<FriendOMeterPopup>();
  Run(1);
  ASSERT_EQ(popup->Rows().size(), 3u);
  // The front row is the stage from 50 to 100. 60 friends are 10 into its 50, hence 0.2, while the
  // gauge measures the whole way and shows 0.6.
  EXPECT_FLOAT_EQ(popup->Rows().front()->Share(), 0.2f);
  EXPECT_NEAR(popup->GaugeFill(), 0.6f, 0.001f);
}

TEST_F(FriendMeter, FiveStagesFollowedByThreeAreAllPaidOnceWhereverTheGameIsKilled) {
  Arrive();
  const int32_t longSeason = Meter().PersistedEventId() + 1;
  ServeSeason(longSeason, {1, 2, 3, 4, 5}, 1);
  Meter().ClaimStage(0);
  TapThePopupsAway();
  const int64_t before = Undos();
  // Written outside of the change that is killed and repeated, so the next season is waiting from
  // the start.
  WriteSeason(longSeason + 1, {1, 2, 3}, 0);
  const auto change = [this] {
    Wait(TimeSpan::FromMinutes(2));
    TapThePopupsAway();
  };
  // A relaunch may still have a payment to show, so popups are cleared before counting. Five
  // stages less the one claimed leave four undos, paid though only one friend came. The new
  // season's first stage must not inherit the claimed mark of the old one.
  const auto check = [=] {
    TapThePopupsAway();
    EXPECT_EQ(Undos(), before + 4);
    EXPECT_EQ(Meter().PersistedEventId(), longSeason + 1);
    EXPECT_FALSE(Meter().IsStageRewardClaimed(0));
  };
  EXPECT_GT(KillAtEveryWrite(change, check), 1);
}

TEST_F(FriendMeter, TheLinkOpensTheMeterOnceAndABrokenOneNothing) {
  Arrive();
  Quit();
  Launch({"-openLink", link});
  WaitForPopup<FriendOMeterPopup>();
  Tap("FriendOMeterPopup/CloseButton");
  WaitForNoPopup();
  // The link has been used by now, so another start must not open the meter again.
  RestartInPlace();
  Run(2);
  EXPECT_FALSE(SeesPopup<FriendOMeterPopup>());

  // A wrong scheme, a path that goes on after the known name, and a name of 100,000 letters. A
  // dish that can be tapped shows that the game started and no popup covers the home screen.
  for (const std::string& broken : {std::string("http://go/FriendshipSeason"), link + std::string("/../x"),
                                    "ostrel://go/" + std::string(100'000, 'a')}) {
    Quit();
    Launch({"-openLink", broken});
    Run(2);
    EXPECT_TRUE(CanTap("FriendOMeterButton/Dish"));
  }
}

// Without the server's settings the game can't tell that a season is over, so nothing may be
// celebrated or paid.
TEST_F(FriendMeter, AStartWithoutTheServerEndsNoSeason) {
  Arrive();
  const int64_t before = Undos();
  Quit();
  Launch({"-simulateOffline"});
  Wait(TimeSpan::FromMinutes(2));
  EXPECT_FALSE(SeesPopup<kit::CelebrationPopup>());
  EXPECT_EQ(Undos(), before);
}

TEST_F(FriendMeter, ASeasonFromAWrongDateGivesWayToTodays) {
  Arrive();
  const int32_t season = Meter().PersistedEventId();
  ComeBackAfter(365);
  // Marks the reminder of a season a year ahead. The real next season has a lower id than that one
  // and must still get its own reminder, which the last checks confirm.
  Meter().MarkTutorialReminderViewed();
  ComeBackAfter(-365);
  EXPECT_EQ(Meter().PersistedEventId(), season);

  ComeBackAfter(14);
  EXPECT_GT(Meter().PersistedEventId(), season);
  EXPECT_TRUE(Meter().IsNewEventIntroReminderNotViewed());
  EXPECT_FALSE(Meter().IsStageRewardClaimed(0));
}

// By so many days the date is wrong, and again.
class FriendMeterOnAWrongDate : public FriendMeter, public testing::WithParamInterface<int> {};

TEST_P(FriendMeterOnAWrongDate, PaysEachStageOfASeasonOnce) {
  Arrive();
  const int32_t season = Meter().PersistedEventId();
  const int64_t before = Undos();
  Settings::FriendOMeterSettings().numberOfInvites = 1;
  Meter().ClaimStage(0);
  TapThePopupsAway();
  // Goes to the wrong date and back twice. Each return must find the same season again, with its
  // claims intact.
  for (int time = 0; time < 2; ++time) {
    ComeBackAfter(GetParam());
    ComeBackAfter(-GetParam());
    EXPECT_EQ(Meter().PersistedEventId(), season);
  }
  const bool wasItsEndReached = GetParam() > 0;
  // One undo came from the claim. A date ahead passes the season's end and pays the other, while a
  // date behind leaves it unpaid.
  EXPECT_EQ(Undos(), before + (wasItsEndReached ? 2 : 1));
  // Now the season ends on the right date. The total is 2 in either case, so what a wrong date
  // paid isn't paid again.
  ComeBackAfter(10);
  EXPECT_EQ(Undos(), before + 2);

  // The next one is left unpaid until the third, which a wrong date may have brought before.
  ComeBackAfter(8);
  ComeBackAfter(14);
  // Two undos from the first season and two from the next make 4.
  EXPECT_EQ(Undos(), before + 4);
}

INSTANTIATE_TEST_SUITE_P(All, FriendMeterOnAWrongDate, testing::Values(14, 30, -14, -30));

TEST_F(FriendMeter, AFinishedAreaBringsAnInvitationThatCountsNothing) {
  Arrive();
  Give(ItemType::Lightning, 2);
  // Jumping to the area's last task is no finish.
  Settings::NativeInvite().enabled = false;
  areas::SetProgress(0, 5);
  Settings::NativeInvite().enabled = true;
  Tap("TasksButton");
  Tap("Surfer/Build");
  WaitForPopup<rewards::RewardsPopup>();
  TapThePopupsAway();
  WaitForPopup<NativeInvitePopup>();
  Invite();
  EXPECT_THAT(engine::App::Clipboard(), testing::EndsWith(link));
  Tap("NativeInvitePopup/CloseButton");
  // Well beyond the six minutes in which a friend comes to the meter, so the 0 below shows that
  // this invitation isn't counted.
  Wait(TimeSpan::FromMinutes(10));
  Run(2);
  EXPECT_FALSE(SeesPopup<NativeInvitePopup>());
  EXPECT_EQ(Meter().NumberOfInvites(), 0);
}

TEST_F(FriendMeter, AnInvitationThatABusyVisitHasNoRoomForComesOnceAtALaterOne) {
  const auto comeHomeWithRoomFor = [this](int32_t popups) {
    // The limit is set before the level, so it holds when the player comes home. With 0 there is
    // no room for a popup.
    Settings::Get<framework::ActionPrioritySettings>().RuntimeLimit = popups;
    PlayTheNextLevel();
    GiveUp();
    Run(3);
  };
  Arrive();
  comeHomeWithRoomFor(0);
  // Two areas are finished while there is no room, yet a single invitation may follow.
  for (int area = 0; area < 2; ++area) Services::EventBus().Publish(areas::AreaCompletedAnimationDoneEvent{});
  Run(2);
  ASSERT_FALSE(SeesPopup<NativeInvitePopup>());

  comeHomeWithRoomFor(3);
  WaitForPopup<NativeInvitePopup>();
  Tap("NativeInvitePopup/CloseButton");
  Run(2);
  EXPECT_FALSE(SeesPopup<NativeInvitePopup>());
}

TEST_F(FriendMeter, TheLessonLeadsToTheRules) {
  Arrive({"FriendOMeterMetaButtonTutorial", "FriendOMeterIntroReminder"});
  Await("the lesson", SeesAHint);
  FollowAHint();
  WaitToSee("1, 3, 6 and 10");
  // The lesson opened the meter itself, and opening it marks the reminder as viewed. The second
  // lesson therefore has nothing left to do.
  EXPECT_FALSE(Meter().IsNewEventIntroReminderNotViewed());
}

class LongFriendMeter : public app::RegularPlayer {};

TEST_F(LongFriendMeter, TheRegularPlayerMeetsItInvitesAndClaims) {
  StartAtHome(26, {.features = {"friend_meter"},
                   .lessons = {"FriendOMeterMetaButtonTutorial", "FriendOMeterIntroReminder"},
                   .date = base::DateTime::Utc(2026, 1, 7, 12)});
  // Nothing here claims directly; the regular player's own habits must do it between levels. The
  // loop gives up at level 60, so a player who doesn't claim fails the check instead of playing on
  // for ever.
  const auto hasClaimed = [] {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    return meter.IsStageReached(0) && meter.IsStageRewardClaimed(0);
  };
  while (!hasClaimed() && LevelOrdinal() < 60) WinTheNextLevel();
  EXPECT_TRUE(hasClaimed());
}

TEST_F(FriendMeter, TheSettingsWithTheInvitationFitEveryWindow) {
  StartAtHome(31, {.features = {"friend_meter", "profile"}});
  const auto checkAllWindows = [] {
    for (const auto& [width, height] : {std::pair(640, 360), {1024, 768}, {1224, 565}, {1920, 1080}, {2560, 1080}}) {
      // The layout needs a moment to follow the new size.
      engine::Screen::SetSize(width, height);
      Run(1);
      for (const char* part :
           {"Ribbon", "CloseButton", "PlayerNameButton", "MusicToggle", "ForwardButton", "HapticsToggle",
            "FeatureButtons/Caption", "HelpButton", "AccountButton", "Done", "RtbfButton"}) {
        SCOPED_TRACE(testing::Message() << part << " at " << width << "x" << height);
        // Looked up afresh for each part, since the second round has another settings popup,
        // opened from a level's menu.
        const auto node = engine::SceneObject::FindFirst<hud::SettingsPopup>()->Owner().Find(part);
        const engine::Rect box = engine::UiTransform::Of(*node).ScreenBox();
        EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.Max().x <= width && box.Max().y <= height);
        // Parts without a button, such as captions, only have to lie inside the window.
        EXPECT_TRUE(!node->Get<engine::Button>() || CanTap(part));
      }
      EXPECT_TRUE(CanTap("InviteFriends"));
    }
  };
  Tap("SettingsButton");
  checkAllWindows();
  Tap("Done");
  Run(1);
  PlayTheNextLevel();
  ChooseFromTheMenu("Settings");
  checkAllWindows();
}

}  // namespace
}  // namespace friend_meter
