#include <fmt/core.h>
#include <gmock/gmock.h>

#include <array>
#include <set>

#include "app/testing/regular_player.h"
#include "base/text.h"
#include "board/testing/rest_check.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/loop.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "engine/widgets/control.h"
#include "engine/widgets/text_field.h"
#include "rewards/play/play_popup_controller.h"
#include "scenes/scene_manager.h"
#include "sdk/sheet_door.h"
#include "ui/tooltips/tooltip_view.h"

namespace whole_game {
namespace {

using engine::Finger;
using engine::Screen;
using engine::Vec2;
using rules::ItemType;

// Holds the game to one fee, one start and at most one end a round.
class Doorkeeper {
 public:
  Doorkeeper() {
    framework::IEventBus& bus = Services::EventBus();
    subscriptions += bus.Listen<&Doorkeeper::OnItemUpdated>(this);
    subscriptions += bus.Listen<&Doorkeeper::OnStart>(this);
    subscriptions += bus.Listen<session::GameEndEvent>(
        [this] { EXPECT_TRUE(std::exchange(isRoundOpen, false)) << "A level ended twice"; });
  }

  bool OwesARound() const { return paidRound.has_value(); }

 private:
  void OnItemUpdated(const economy::InventoryItemUpdatedEvent& change) {
    if (!change.TrackingData || change.TrackingData->Feature != static_cast<int32_t>(economy::GameFeature::LevelCost)) {
      return;
    }
    if (change.Delta > 0) return paidRound.reset();
    // A free entry pays for one stake only, and coins for the rest.
    const bool isTheRest = paidRound == change.TrackingData->GameRoundId && paidWith != change.ItemType;
    EXPECT_TRUE(!paidRound || isTheRest) << "A level was paid for twice";
    paidWith = change.ItemType;
    paidRound = change.TrackingData->GameRoundId;
  }

  void OnStart(const session::GameStartEvent& start) {
    EXPECT_FALSE(std::exchange(isRoundOpen, true)) << "A level was started over another";
    if (start.Admittance == levels::Admittance::EntryFee) {
      EXPECT_EQ(paidRound, start.GameRoundId) << "A level was not paid for";
    }
    paidRound.reset();
  }

  std::optional<int64_t> paidRound;
  ItemType paidWith{};
  bool isRoundOpen = false;
  framework::CompositeDisposable subscriptions;
};

struct Outing {
  int32_t level;
  // Of the server's four weeks. Without one, no feature runs.
  std::optional<int> day = {};
  // The popups and scenes that it is there for, and must get into.
  std::vector<std::string> sights = {};
};

// Taps anything at any moment, and pulls at the window. Afterwards a sane player takes over.
class Monkey : public app::RegularPlayer {
 protected:
  void Rampage(int seed, const Outing& outing, int rounds) {
    whims = base::Random(seed + 1000 * GTEST_FLAG_GET(random_seed));
    hasFeatures = outing.day.has_value();
    isASpender = hasFeatures && seed % 2 == 1;
    StartAtHome(std::min(outing.level, LastLevel() + 1), BeginningOf(outing, seed));
    doorkeeper.emplace();
    const int roundsOnTheFirstDay = rounds / 2;
    for (int round = 0, roundsLeft = rounds; roundsLeft > 0 && !HasFailure(); ++round, --roundsLeft) {
      SCOPED_TRACE(fmt::format("Round {}", round));
      if (hasFeatures) FindTokens();
      if (hasFeatures && !mayStayAway && round >= roundsOnTheFirstDay) {
        // The events move on only when it has been into them.
        mayStayAway = std::ranges::all_of(outing.sights, [this](const auto& sight) { return sights.contains(sight); });
        isSearching = !mayStayAway;
        if (isSearching && round < 4 * rounds) ++roundsLeft;
      }
      PlayPranks();
      if (whims.Next(4) == 0) PullThePlug();
      TidyUp();
      EXPECT_FALSE(doorkeeper->OwesARound());
      ASSERT_THAT(TakeErrors(), testing::IsEmpty());
      LeadOn();
    }
    RecordProperty("sights", base::Join(std::vector(sights.begin(), sights.end()), " "));
    if (HasFailure()) return;
    EXPECT_THAT(sights, testing::IsSupersetOf(outing.sights));
  }

 private:
  static app::Beginning BeginningOf(const Outing& outing, int seed) {
    app::Beginning beginning{.lessons = {app::all}, .coins = seed % 2 == 0 ? 600u : 30'000u};
    if (!outing.day) return beginning;
    beginning.features = beginning.activities = {app::all};
    beginning.date = base::DateTime::Utc(2026, 1, 5, 6).AddDays(*outing.day - 1);
    // A lesson a visit would keep all of them from roaming.
    if (seed % 3 == 2) beginning.lessons.clear();
    return beginning;
  }

  // It wins too few levels to get far in the small games, or to finish a postcard.
  void FindTokens() {
    if (!IsAtHome() || whims.Next(3) != 0) return;
    for (const ItemType token :
         {ItemType::Dices, ItemType::VuDaZuzuroTokens, ItemType::DiggingSpoon, ItemType::ZuradiZorodJigsawToken,
          ItemType::DeredIrUravediTicket, ItemType::Lightning}) {
      if (whims.Next(2) == 0) Give(token, whims.Next(30));
    }
  }

  void PlayPranks() {
    const int most = whims.Next(2) == 0 ? 12 : 80;
    const bool isRoaming = hasFeatures && !IsInLevel();
    for (int pranks = whims.Next(most) + (isRoaming ? 120 : 0); pranks > 0; --pranks) {
      PlayAPrank();
      // In a level there is less to find.
      if (isRoaming && IsInLevel() && pranks > most) pranks = most;
    }
  }

  // It keeps its account, and so it only ever pays or backs out.
  bool LeaveASheet() {
    if (!sdk::Sheets().FrontSheet()) return false;
    if (isASpender && whims.Next(2) == 0) TapIfThere("Sheet/Buy");
    BackOutOfASheet();
    return true;
  }

  void PlayAPrank() {
    if (LeaveASheet()) return Step();
    NoteTheSights();
    const int roll = whims.Next(100);
    if (roll < 3) {
      ResizeTheWindow();
    } else if (roll < 5) {
      LookAway();
    } else if (roll < 7) {
      PressAndLinger();
    } else if (roll < 10) {
      const Vec2 from = PointOnAnyControl();
      Finger::Drag(from, AnyPoint(), 3);
    } else if (roll < 25 && IsInLevel()) {
      TapAPlayableCard();
    } else {
      const Vec2 point = roll < (hasFeatures && !IsInLevel() ? 25 : 55) ? AnyPoint() : PointOnAnyControl();
      for (int taps = whims.Next(3) == 0 ? 2 : 1; taps > 0; --taps) Finger::Tap(point);
      TypeIfAsked();
    }
    Step(whims.Next(4) == 0 ? whims.Next(45) : whims.Next(4));
  }

  void NoteTheSights() {
    if (!ShowsAScene()) return;
    sights.insert(base::TextOf(scenes::OSceneManager::GetCurrentScene()));
    for (const auto& popup : ui::PopupManager::Instance().ActivePopups()) {
      const engine::Component& root = *popup;
      sights.insert(base::NameOf(typeid(root)));
    }
  }

  void TypeIfAsked() {
    constexpr std::array words{"Bobo", "a", " ", "<b>{0}", "\u00C4ffchen", "bananas bananas bananas bananas bananas"};
    const auto selected = engine::UiEvents::Selected();
    if (selected && selected->Get<engine::TextField>()) Finger::Type(words[whims.Next(words.size())]);
  }

  // The window is put away for a while, and the frame that brings it back is a long one.
  void LookAway() {
    const int mostMinutes = !hasFeatures ? 90 : mayStayAway && whims.Next(3) == 0 ? 4 * 24 * 60 : 5;
    engine::App::SetFocus(false);
    engine::App::SetPaused(true);
    Step(whims.Next(3));
    base::Clock::Advance(base::TimeSpan::FromMinutes(whims.Next(mostMinutes)));
    engine::App::SetPaused(false);
    engine::App::SetFocus(true);
    engine::Loop::Step(base::NextFloat(whims, 0.1f, 3));
  }

  // What was pressed may be gone when the finger lifts.
  void PressAndLinger() {
    Finger::Press(PointOnAnyControl());
    Step(whims.Next(120));
    Finger::Release();
  }

  void PullThePlug() {
    doorkeeper.reset();
    const auto how = static_cast<Break>(whims.Next(3));
    if (how == Break::RestartInPlace) {
      RestartInPlace();
    } else {
      how == Break::Quit ? Quit() : Kill();
      Launch();
    }
    doorkeeper.emplace();
  }

  void ResizeTheWindow() {
    constexpr std::array<std::pair<int, int>, 5> sizes{
        {{1024, 768}, {1280, 720}, {2520, 1080}, {640, 360}, {700, 900}}};
    const auto [width, height] = sizes[whims.Next(sizes.size())];
    Screen::SetSize(width, height);
  }

  void TapAPlayableCard() {
    const rules::Cards cards = Rules().GetAllCardsThatCanBeActivated();
    const rules::CardPtr card = cards.empty() ? Rules().StockPile().TopCard() : cards.front();
    if (card) TapCard(card);
  }

  Vec2 AnyPoint() {
    const float x = base::NextFloat(whims, 0, 1);
    return Vec2(x, base::NextFloat(whims, 0, 1)) * Screen::Size();
  }

  // Also one that is still arriving, or already leaving. It is curious: the more often it has chosen a control, the
  // less it cares for it, which leads it past the close buttons and into the corners.
  Vec2 PointOnAnyControl() {
    Vec2 choice = AnyPoint();
    int* timesOfTheChoice = nullptr;
    float leastBoredom = std::numeric_limits<float>::max();
    for (const auto& control : engine::SceneObject::FindAll<engine::Control>()) {
      const Vec2 point = Finger::PointOn(control->Owner());
      if (!engine::Rect::Between(Vec2(0), Screen::Size()).Contains(point)) continue;
      const auto pressed = engine::UiEvents::PressTargetAt(point);
      if (!pressed || !pressed->IsBelow(control->Owner())) continue;
      int& times = timesChosen[control->Owner().Path()];
      const float boredom = static_cast<float>(times + 1) * base::NextFloat(whims, 0.2f, 1);
      if (boredom >= leastBoredom) continue;
      leastBoredom = boredom;
      choice = point;
      timesOfTheChoice = &times;
    }
    if (timesOfTheChoice) ++*timesOfTheChoice;
    return choice;
  }

  static bool IsPlaying() {
    return IsInLevel() && !HasWon() && (CanTap("Menu/More") || CanTap("Menu/Settings")) && Mat().IsAtRest();
  }

  static bool IsFree() {
    if (!ShowsAScene() || ui::PopupManager::Instance().HasActivePopups()) return false;
    return IsAtHome() ? CanTap("Play/PlayButton") && CanTap("SettingsButton") : IsPlaying();
  }

  // One may lie on the close button, and goes with a tap anywhere else.
  static bool TapBesideATooltip() {
    if (!engine::SceneObject::FindFirst<ui::TooltipView>()) return false;
    Finger::Tap(Vec2(1));
    return true;
  }

  // The features' habits know the ways that a regular player goes. Out of everywhere else the monkey backs.
  void GetOnOrBackOutUntil(const std::string& what, const std::function<bool()>& condition) {
    constexpr int mostWaysOut = 200;
    constexpr int framesForTheHabits = 60;
    for (int waysOut = 0; waysOut < mostWaysOut; ++waysOut) {
      bool isThere = false;
      int frames = 0;
      engine::Ref<engine::SceneObject> inFront;
      const int64_t dice = Owned(ItemType::Dices);
      GetOnUntil(what, [&] {
        if (LeaveASheet()) return false;
        isThere = condition();
        // Dice that roll by themselves take their time.
        if (Owned(ItemType::Dices) < dice) return true;
        const auto before = std::exchange(inFront, ui::PopupManager::Instance().BottomMostPopupRoot());
        frames = inFront == before && ShowsAScene() ? frames + 1 : 0;
        return isThere || (frames > framesForTheHabits && (BackOut() || TapBesideATooltip()));
      });
      if (isThere) return;
    }
    throw base::Error(fmt::format("Backed out for ever {}: {}", what, base::Join(TextsOnScreen(), " | ")));
  }

  static std::string WhatIsInTheWay() {
    const auto touched = engine::UiEvents::PressTargetAt(Screen::Size() / 2.0f);
    std::string findings = fmt::format("\nIn the middle: {}. Touches count: {}. A lesson runs: {}.",
                                       touched ? touched->Path() : "no control", engine::UiEvents::IsOn(),
                                       Services::Tutorials().IsAnyTutorialRunning());
    if (IsInLevel()) findings += fmt::format(" Won: {}. {}", HasWon(), base::Join(board::CheckAtRest(Mat()), ". "));
    return findings;
  }

  // Closes what stands open, until the player is free at home or in a level that goes on.
  void TidyUp() {
    constexpr int calmFrames = 60;
    Screen::SetSize(machine.screenWidth, machine.screenHeight);
    int calm = 0;
    try {
      GetOnOrBackOutUntil("for the game to be playable", [&calm] {
        calm = IsFree() ? calm + 1 : 0;
        return calm >= calmFrames;
      });
    } catch (const base::Error& error) {
      throw base::Error(error.what() + WhatIsInTheWay());
    }
    if (IsAtHome()) return ExpectTheBooksToBeRight();
    // A lesson locks the stock for reasons of its own.
    if (IsHeldByALesson()) return;
    EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());
  }

  // Proves that the game answers, and leaves the monkey where much is about to happen.
  void LeadOn() {
    isInAHurry = true;
    if (IsAtHome()) {
      if (isSearching || whims.Next(2) == 0) return;
      EnterTheLevel();
    }
    if (whims.Next(4) == 0) return;
    if (!PlayOn()) {
      ChooseFromTheMenu(whims.Next(2) == 0 ? "Retry" : "EndGame");
    } else if (whims.Next(2) == 0) {
      Tap("CollectButton");
    }
    Step(whims.Next(240));
  }

  void EnterTheLevel() {
    GetOnUntil("for the play popup", [] {
      if ((SeesPopup<rewards::PlayPopupController>() && CanTap("StartButton") && !SeesAHint()) || IsInLevel())
        return true;
      TapIfThere("Play/PlayButton");
      return false;
    });
    if (!IsInLevel()) PayTheEntry();
    WaitForTheDeal();
  }

  bool hasFeatures = false;
  bool isASpender = false;
  // For sights that it has missed so far.
  bool isSearching = false;
  bool mayStayAway = false;
  std::optional<Doorkeeper> doorkeeper;
  std::map<std::string, int> timesChosen;
  std::set<std::string> sights;
};

TEST_F(Monkey, LeavesAGameThatCanBePlayedOn) {
  Rampage(1, {.level = 28}, 5);
}

TEST_F(Monkey, DoesSoWithEverythingOn) {
  Rampage(5, {.level = 75, .day = 10}, 2);
}

constexpr int32_t pastTheLast = INT32_MAX;

// Day 1 is a Monday. Between them they meet every event, every scene, and the rounds after the last level.
const Outing outings[] = {
    {4, 1, {"TreatTrailPopup"}},
    {12, 2, {"QuestsPopup", "ShopPopup"}},
    {24, 3, {"PlayerProfilePopup"}},
    {30, 16, {"AlbumsPopup", "VuDaZuzuro"}},
    {35, 5, {"StickerCollectionMainPopup", "FriendOMeterPopup"}},
    {44, 3, {"EpisodeRacePopup", "SeasonPassPopup"}},
    {47, 2, {"DiceRoll", "EpisodeChasePopup"}},
    {52, 8, {"DeredIrUravedi", "VuDaZuzuro"}},
    {57, 6, {"TugOfWarPopup", "DiggingEventPopup", "CascadingOfferPopup"}},
    {62, 1, {"RavUriroTournamentMainPopup", "DailyTasksPopup"}},
    {75, 1, {"EpisodeChasePopup", "VuDaZuzuro"}},
    {75, 3, {"DiceRoll", "ZuradiZorodJigsawPopup"}},
    {75, 4, {"GlobeTrottingPopupBase", "EpisodeRacePopup"}},
    {75, 5, {"DiggingEventPopup", "ZuradiZorodJigsawPopup"}},
    {75, 6, {"TugOfWarPopup", "GlobeTrottingPopupBase"}},
    {75, 7, {"DiggingEventPopup", "TugOfWarPopup"}},
    {75, 9, {"DiceRoll", "VuDaZuzuro", "DeredIrUravedi"}},
    {75, 10, {"DeredIrUravedi", "DiceRoll"}},
    {75, 12, {"DeredIrUravedi", "CatalogOfferPopup"}},
    {75, 13, {"TugOfWarPopup", "DeredIrUravedi"}},
    {90, 21, {"AlbumsPopup", "StickerCollectionMainPopup"}},
    {119, 14, {"DeredIrUravedi"}},
    {pastTheLast, 2, {"EndOfContentLeaderboardPopupController", "DiceRoll"}},
    {pastTheLast, 27, {"EndOfContentLeaderboardPopupController", "TugOfWarPopup"}},
};

class LongMonkey : public Monkey, public testing::WithParamInterface<int> {};

TEST_P(LongMonkey, LeavesAGameThatCanBePlayedOn) {
  const int seed = GetParam();
  Rampage(seed, {.level = 2 + seed * 37 % 90}, 20);
}

TEST_P(LongMonkey, DoesSoWithEverythingOn) {
  const int seed = GetParam();
  Rampage(seed, outings[seed % std::size(outings)], 24);
}

INSTANTIATE_TEST_SUITE_P(, LongMonkey, testing::Range(0, 32), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
