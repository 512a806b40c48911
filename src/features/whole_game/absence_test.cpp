/*
 * Plays a game on a chosen day of a repeating event calendar, quits, passes forty days and checks
 * which rewards and popups meet the player on return. Day tells which events run, Due turns the
 * days of departure and arrival into expected lists, and PopupLog gathers the real ones at the end
 * of a frame. Absence joins them: it prepares the game, launches it again under a new log, makes
 * further visits while something is held back, restarts and compares. The log is reached through a
 * static pointer, so two must not live at once.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "app/testing/regular_player.h"
#include "base/text.h"
#include "contracts/economy/game_feature.h"
#include "contracts/session/control_events.h"
#include "engine/core/loop.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/chase/chase.h"
#include "features/chase/chase_records.h"
#include "features/daily_tasks/daily_tasks_service.h"
#include "features/on_fire/on_fire_service.h"
#include "features/race/testing/racing.h"
#include "features/season_pass/season_pass_service.h"
#include "features/tower/testing/climber.h"
#include "features/troll_hunt/testing/hunter.h"
#include "features/tug_of_war/tug_of_war.h"
#include "rewards/popup/rewards_popup.h"
#include "rewards/win/level_win_popup_controller.h"
#include "scenes/scene_manager.h"

namespace whole_game {
namespace {

using rules::ItemType;
using Names = std::vector<std::string>;

// Longer than the longest window in Day, the 21 days of the stickers, so whatever ran at the
// departure has closed by the arrival. It moves the player on by 5 days of the week and by 12 of
// the fortnight.
constexpr int daysAway = 40;

// A day of the shipped calendar. Day 1 is a Monday, and the first of the server's fortnight and of its four weeks.
struct Day {
  base::DateTime Noon() const { return base::DateTime::Utc(2026, 1, 5, 12).AddDays(number - 1); }
  bool IsWithin(int first, int last, int ofDays) const {
    // Folds the number into a cycle that counts from 1. Day 46 is day 4 of a week, since 45 % 7 +
    // 1 = 4, day 4 of a fortnight and day 18 of four weeks. Both ends of the window are included.
    const int day = (number - 1) % ofDays + 1;
    return first <= day && day <= last;
  }

  bool HasChase() const { return IsWithin(1, 2, 7); }
  bool HasHiLo() const { return IsWithin(1, 2, 7); }
  bool HasTeamEvent() const { return IsWithin(1, 3, 7); }
  bool HasDice() const { return IsWithin(2, 4, 7); }
  bool HasRace() const { return IsWithin(3, 4, 7); }
  bool HasTroll() const { return IsWithin(3, 6, 7); }
  bool HasGlobeTrotting() const { return IsWithin(4, 6, 7); }
  bool HasDigging() const { return IsWithin(5, 7, 7); }
  bool HasOnFire() const { return IsWithin(5, 7, 7); }
  bool HasTugOfWar() const { return IsWithin(6, 7, 7); }
  bool HasFriendMeter() const { return IsWithin(1, 12, 14); }
  bool HasJigsaw() const { return IsWithin(3, 7, 14); }
  bool HasTower() const { return IsWithin(8, 14, 14); }
  bool HasCascadingOffer() const { return IsWithin(5, 7, 14); }
  bool HasCalendarOffer() const { return IsWithin(12, 14, 14); }
  bool HasStickers() const { return IsWithin(1, 21, 28); }
  // A stage of the cup that anybody may enter.
  bool HasQualification() const { return IsWithin(1, 2, 14) || IsWithin(4, 4, 14); }

  int number;
};

// Notes each popup that opens while it exists. A rewards popup goes by the feature that pays.
class PopupLog {
 public:
  // Registers the log for the hook below. The destructor clears the pointer without restoring an
  // earlier log, so a second one must wait until the first is gone.
  PopupLog() { current = this; }
  PopupLog(const PopupLog&) = delete;
  ~PopupLog() { current = nullptr; }

  static void Look() {
    if (current && app::RunningGame::ShowsAScene()) current->NoteWhatStands();
  }

  Names rewards;
  Names others;
  int64_t coinsShown = 0;
  // "Below/Above"
  std::set<std::string> overlaps;

 private:
  static std::string NameOf(const engine::Ref<engine::Component>& popup) {
    if (const auto shown = popup.As<rewards::RewardsPopup>()) return base::TextOf(shown->GameFeature());
    const engine::Component& root = *popup;
    const std::string& name = base::NameOf(typeid(root));
    // These three names are folded into one, so a test can expect an offer without knowing which
    // of them comes up.
    const bool rotates = name == "GenericOfferPopup" || name == "MultiOfferPopup" || name == "Offer1PlusXPopup";
    return rotates ? "RotatingOffer" : name;
  }

  void NoteWhatStands() {
    Names standing;
    for (const auto& popup : ui::PopupManager::Instance().ActivePopups()) {
      const auto life = popup.As<ui::IUILifecycle>();
      // A popup that has begun to hide no longer counts as overlapping the next one, though it is
      // still noted if this is its first frame in the list.
      if (!life || !life->HideInitiation().IsDone()) standing.push_back(NameOf(popup));
      if (std::ranges::find(seen, popup) == seen.end()) NoteNew(popup);
    }
    if (standing.size() > 1) overlaps.insert(base::Join(standing, "/"));
  }

  void NoteNew(const engine::Ref<engine::Component>& popup) {
    // The hook meets the same popup frame after frame. Remembering it here makes it count once,
    // while a second popup of the same name still counts as another.
    seen.push_back(popup);
    const auto shown = popup.As<rewards::RewardsPopup>();
    (shown ? rewards : others).push_back(NameOf(popup));
    if (!shown) return;
    for (const rules::InventoryItem& item : shown->RewardsBundle().Rewards) {
      if (item.Type == ItemType::Coins) coinsShown += item.Amount;
    }
  }

  static inline PopupLog* current = nullptr;
  std::vector<engine::Ref<engine::Component>> seen;
};

const engine::PhaseHook lookAtPopups(engine::Phase::EndOfFrame, &PopupLog::Look);

// What waits for one who left on that day with all that there was to leave, and came back forty days later.
struct Due {
  Due(Day departure, bool wasAskedToRate) {
    const Day arrival{departure.number + daysAway};
    // The rewards form a list with repeats, not a set. A departure on day 6 arrives on day 46, and
    // the jigsaw runs on both, so ZuradiZorod is expected twice: for the leftover tokens and for
    // the new gift.
    Add(true, {"DailyTasks"});
    Add(true, {"DailyLoginCalendar"}, {"DailyLoginPopup"});
    Add(true, {"Tournament"}, {"LeaguesTournamentEndedPopup"});
    Add(true, {"SeasonPass"}, {"SeasonPassIntroPopup"});
    Add(departure.HasChase(), {"EpisodeChase"});
    Add(departure.HasTroll(), {"CatchTheTroll"});
    Add(departure.HasGlobeTrotting(), {"GlobeTrotting"});
    Add(departure.HasTugOfWar(), {"TugOfWar", "TugOfWar"}, {"TugOfWarFinishedPopup"});
    Add(departure.HasTeamEvent(), {"BubblegumEvent"});
    Add(departure.HasFriendMeter(), {"FriendOMeter"});
    Add(departure.HasStickers(), {}, {"StickerCollectionOutroPopup"});
    Add(departure.HasQualification(), {"RavUriroTournament"});
    // Leftover tokens.
    Add(departure.HasHiLo(), {"VuDaZuzuro"});
    Add(departure.HasDice(), {"DiceRoll"});
    Add(departure.HasDigging(), {"DiggingEvent"});
    Add(departure.HasJigsaw(), {"ZuradiZorod"});
    // The gifts that new events begin with.
    Add(arrival.HasJigsaw(), {"ZuradiZorod"}, {"ZuradiZorodEventBeginsPopup"});
    Add(arrival.HasStickers(), {"StickerCollection"}, {"StickerCollectionIntroPopup"});
    // What the limit of a visit holds back.
    Add(arrival.HasCascadingOffer(), {}, {"CascadingOfferPopup"});
    Add(true, {}, {"ConversionPopup", "RotatingOffer"});
    Add(!wasAskedToRate, {}, {"RateUsPopup"});
    popups["CatalogOfferPopup"] = arrival.HasCalendarOffer() ? 2 : 1;
    // A race, a fire and a climb that were left standing have simply lapsed.
  }

  void Add(bool isDue, const Names& itsRewards, const Names& itsPopups = {}) {
    // Popups get an entry even when they are not due, with a count of 0, so the test also proves
    // their absence. Rewards need no such entry, because their whole list is compared. A later
    // call for the same popup replaces its count.
    if (isDue) rewards.insert(rewards.end(), itsRewards.begin(), itsRewards.end());
    for (const std::string& popup : itsPopups) popups[popup] = isDue ? 1 : 0;
  }

  Names rewards;
  std::map<std::string, int> popups;
};

class Absence : public tower::TowerVisit<app::RegularPlayer> {
 protected:
  void LeaveAndComeBack(Day departure) {
    TakePartInEverything(departure);
    // A failed expectation in the preparation ends the story here, since what is due could not be
    // worked out from a state that was not reached.
    ASSERT_FALSE(HasFailure());
    Quit();
    PassTime(base::TimeSpan::FromDays(daysAway));

    // Made before the launch, so that popups of the first frames are noted too. The log of the
    // preparation has ended with its method.
    const PopupLog log;
    BeginLaunch();
    // The start itself pays for the duplicates in a pack of crown cards that was never opened.
    int64_t coins = 0;
    LeaveBoot([&coins] { coins = Coins(); });
    WaitForHome();
    const Due due(departure, wasAskedToRate);
    bool isSomethingHeldBack = LookAtAllThatComes();
    // The rewards must be complete after the first visit, whatever the queue has held back. The
    // same list is compared again after the further visits and the restart, which shows that
    // nothing is paid twice.
    EXPECT_THAT(log.rewards, testing::UnorderedElementsAreArray(due.rewards));
    for (; isSomethingHeldBack && laterVisits < mostVisits; ++laterVisits) isSomethingHeldBack = VisitHomeAgain();
    EXPECT_FALSE(isSomethingHeldBack);
    RestartInPlace();
    LookAtAllThatComes();

    SCOPED_TRACE(base::Join(log.others, ", "));
    EXPECT_THAT(log.rewards, testing::UnorderedElementsAreArray(due.rewards)) << "After further visits and a restart";
    // Popups that Due does not name are let pass here; the trace above lists them if something
    // fails.
    for (const auto& [popup, times] : due.popups) EXPECT_EQ(std::ranges::count(log.others, popup), times) << popup;
    EXPECT_THAT(log.overlaps, testing::ElementsAre("DailyLoginPopup/DailyLoginCalendar"));
    // The balance may grow only by the coins that the rewards popups have shown, so a payment
    // without a popup, or a popup without its payment, fails.
    EXPECT_EQ(Coins() - coins, log.coinsShown);
    ExpectTheBooksToBeRight();
    PlayTheNextLevel();
  }

  // They take what they are given, and turn down the invitations to play. Whether the queue has held something back.
  bool LookAtAllThatComes() {
    constexpr int calmFrames = 120;
    int calm = 0;
    GetOnUntil("for the play button", [&calm] {
      const bool hasPopups = ui::PopupManager::Instance().HasActivePopups();
      for (const char* popup : {"HiLoStartPopup", "TowerIntroPopup", "JigsawPuzzle", "SeasonIntroPopup"}) {
        if (hasPopups) TapIfThere(std::string(popup) + "/CloseButton");
      }
      // Counts frames in a row at home without popups, and starts again from 0 when one appears.
      // The play button is tried only when the count is a multiple of 10, so a blocked button is
      // noticed within ten frames. The wait ends at 121.
      calm = IsAtHome() && !hasPopups && (calm % 10 != 0 || CanTap("Play/PlayButton")) ? calm + 1 : 0;
      return calm > calmFrames;
    });
    return std::ranges::any_of(TakeWarnings(),
                               [](const std::string& line) { return line.find("execution limit") != line.npos; });
  }

  bool VisitHomeAgain() {
    // Some requests come only after a level.
    JumpIntoLevel(LevelOrdinal(), {.coins = static_cast<uint32_t>(Coins())});
    GiveUp();
    return LookAtAllThatComes();
  }

  void ReturnHome() {
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
  }

  int laterVisits = 0;

 private:
  static constexpr int mostVisits = 10;
  // The game starts this many levels below 75, at 73, and the two calls of Win in the preparation
  // bring it to 75.
  static constexpr int32_t lastWins = 2;
  static constexpr int32_t plenty = 100'000;
  static constexpr float secondsToUpload = 6;

  void TakePartInEverything(Day day) {
    const PopupLog log;
    StartAtHome(75 - lastWins, {.features = {app::all}, .activities = {app::all}, .date = day.Noon()});
    // An event may have to wait for its turn to begin.
    for (int visit = 0; visit < mostVisits && LookAtAllThatComes(); ++visit) ReturnHome();
    for (const char* button : {"TeamButton/Dish", "EpisodeRaceButton/Dish", "TugOfWarButton/Dish", "CupButton/Dish"}) {
      // Which buttons exist depends on the day, so a missing one is passed over.
      if (!TapIfThere(button)) continue;
      Run(1);
      LookAtAllThatComes();
    }
    if (day.HasTower()) LeaveAClimbStanding();
    troll_hunt::LureTheTroll(4);
    Win();
    Tap("CollectButton");
    LookAtAllThatComes();
    DoWellEverywhere();
    // The last win is never collected, so that what it has decided is still to be shown.
    Win();
    Run(secondsToUpload);
    wasAskedToRate = std::ranges::count(log.others, "RateUsPopup") > 0;

    // Proves that the preparation has reached what the calendar promises for this day, and also
    // that events outside their windows have not run.
    EXPECT_EQ(LevelOrdinal(), 75);
    EXPECT_EQ(Services::EpisodeChase().PlayerFinishedChase(), day.HasChase());
    EXPECT_EQ(race::Race().IsTournamentStarted(), day.HasRace());
    EXPECT_EQ(Services::OnFire().Stage() > 0, day.HasOnFire());
    EXPECT_EQ(Services::TugOfWar().IsBattleOngoing(), day.HasTugOfWar());
  }

  void LeaveAClimbStanding() {
    Tap("TowerButton/Dish");
    Enter();
    Find({economy::RewardType::Coins, 100});
    // The restart comes in the middle of the climb, so the climb is left in the save without
    // having been ended.
    RestartInPlace();
    LookAtAllThatComes();
  }

  void Win() {
    // Plays with the multiplier that the fire asks for, so that the win can count towards its
    // stage.
    JumpIntoLevel(LevelOrdinal(), {.multiplier = Settings::OnFire().requiredBetupMultiplier});
    Services::EventBus().Publish(session::CheatWinGameEvent{});
    WaitForPopup<rewards::LevelWinPopupController>();
  }

  static void DoWellEverywhere() {
    Services::TugOfWar().AddPlayerScore(plenty);
    Services::SeasonPass().AddPoints(5);
    Give(ItemType::Stars, plenty);
    // The chase and the hunt each lack one win.
    Services::PlayerData().GetPersistedData<chase::EpisodeChaseUserData>().Modify([](auto& record) {
      // Puts the start at level 60. The first win has brought the player to 74, which is 14 levels
      // on, and the last one makes it 15. A record without a start is left alone, so no chase is
      // invented on a day that has none.
      if (record.startLevelOrdinal > 0) record.startLevelOrdinal = 75 - 15;
    });
    Services::PlayerData().GetPersistedData<troll_hunt::CatchTheTrollUserData>().Modify([](auto& record) {
      if (record.currentHuntUserData) record.currentHuntUserData->targetDistanceLeft = 1;
    });
    daily_tasks::DailyTasksService& tasks = Services::DailyTasks();
    // Goes through a copy of the decks, so that changes made by TrackProgress cannot disturb the
    // loop. It needs an active cycle.
    for (const auto& deck : std::vector(tasks.ActiveCycle().value().decks)) tasks.TrackProgress(deck.variant, plenty);
  }

  bool wasAskedToRate = false;
};

TEST_F(Absence, AllThatIsDueComesOnceAndInTurn) {
  // Day 6 is a Saturday with the troll, the globe, the digging, the fire and the tug of war all
  // open, enough for the queue to reach its limit.
  LeaveAndComeBack({6});
  EXPECT_GT(laterVisits, 0) << "The limit has held nothing back";
}

TEST_F(Absence, OffersLeaveTheFirstVisitOfADayToWhatIsDue) {
  StartAtHome(75, {.features = {app::all}, .activities = {app::all}, .date = Day{3}.Noon()});
  LookAtAllThatComes();
  Quit();
  PassTime(base::TimeSpan::FromDays(1));

  const auto isAnOffer = [](const std::string& popup) { return popup.find("Offer") != popup.npos; };
  // Begun after the first day has been quit, so it holds only the popups of day 4.
  const PopupLog log;
  BeginLaunch();
  WaitForHome();
  EXPECT_TRUE(LookAtAllThatComes()) << "Nothing has been held back";
  EXPECT_THAT(log.others, testing::Contains("DailyLoginPopup"));
  EXPECT_EQ(std::ranges::count_if(log.others, isAnOffer), 0) << base::Join(log.others, ", ");
  VisitHomeAgain();
  EXPECT_GT(std::ranges::count_if(log.others, isAnOffer), 0);
}

class LongAbsence : public Absence, public testing::WithParamInterface<int> {};

TEST_P(LongAbsence, AllThatIsDueComesOnceAndInTurn) {
  LeaveAndComeBack({GetParam()});
}

// Runs days 1 to 28, as the end of the range is left out. Weeks and fortnights both fit into 28
// days, so each combination of events that the calendar can produce at a departure is met once.
INSTANTIATE_TEST_SUITE_P(, LongAbsence, testing::Range(1, 29), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
