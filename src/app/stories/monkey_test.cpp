/*
 * Throws random taps, drags, window changes and restarts at the game and then shows that a
 * sensible player can still go on. A round is a run of pranks, perhaps a restart, a tidy-up until
 * the game is calm, checks for errors and unused fees, and a few sensible moves that lead into the
 * next round. A listener on the event bus watches entry fees, starts and ends meanwhile. The whims
 * come from one seeded generator, so the order of draws from it shapes the whole run.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <array>
#include <set>

#include "app/testing/regular_player.h"
#include "board/testing/rest_check.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/loop.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "engine/widgets/control.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/sheet_door.h"

namespace app {
namespace {

using engine::Finger;
using engine::Screen;
using engine::Vec2;

// Holds the game to one fee, one start and at most one end a round.
class Doorkeeper {
 public:
  Doorkeeper() {
    framework::IEventBus& bus = Services::EventBus();
    subscriptions += bus.Listen<&Doorkeeper::OnItemUpdated>(this);
    subscriptions += bus.Listen<&Doorkeeper::OnStart>(this);
    // The exchange closes the round as it reads it, so a second end finds it closed and fails, and
    // so does an end without a start.
    subscriptions += bus.Listen<session::GameEndEvent>(
        [this] { EXPECT_TRUE(std::exchange(isRoundOpen, false)) << "A level ended twice"; });
  }

  bool OwesARound() const { return paidRound.has_value(); }

 private:
  void OnItemUpdated(const economy::InventoryItemUpdatedEvent& change) {
    if (!change.TrackingData || change.TrackingData->Feature != static_cast<int32_t>(economy::GameFeature::LevelCost)) {
      return;
    }
    EXPECT_FALSE(paidRound) << "A level was paid for twice";
    paidRound = change.TrackingData->GameRoundId;
  }

  // Any start clears the payment, but one by entry fee must carry the paid round's number. An
  // empty payment equals no number and fails too.
  void OnStart(const session::GameStartEvent& start) {
    EXPECT_FALSE(std::exchange(isRoundOpen, true)) << "A level was started over another";
    if (start.Admittance == levels::Admittance::EntryFee) {
      EXPECT_EQ(paidRound, start.GameRoundId) << "A level was not paid for";
    }
    paidRound.reset();
  }

  std::optional<int64_t> paidRound;
  bool isRoundOpen = false;
  framework::CompositeDisposable subscriptions;
};

// Taps anything at any moment, and pulls at the window. Afterwards a sane player takes over.
class Monkey : public RegularPlayer {
 protected:
  void Rampage(int seed, int32_t level, uint32_t coins, int rounds) {
    // The seeds used here stay below 32, so they do not collide between values of the flag: seed 7
    // with flag 3 gives 3007.
    whims = base::Random(seed + 1000 * GTEST_FLAG_GET(random_seed));
    StartAtHome(level, {.lessons = {all}, .coins = coins});
    std::optional<Doorkeeper> doorkeeper(std::in_place);
    for (int round = 0; round < rounds && !HasFailure(); ++round) {
      SCOPED_TRACE(fmt::format("Round {}", round));
      // Half of the rounds are short with up to 11 pranks, the others have up to 79; none at all
      // is possible in both.
      for (int pranks = whims.Next(whims.Next(2) == 0 ? 12 : 80); pranks > 0; --pranks) PlayAPrank();
      if (whims.Next(4) == 0) {
        // Its subscriptions belong to the bus of the running game, so it goes before the restart
        // and is made anew after it, with no round open.
        doorkeeper.reset();
        PullThePlug();
        doorkeeper.emplace();
      }
      TidyUp();
      EXPECT_FALSE(doorkeeper->OwesARound());
      ASSERT_THAT(TakeErrors(), testing::IsEmpty());
      LeadOn();
    }
  }

 private:
  // It keeps its account, and so it only ever backs out of a sheet.
  static bool LeaveASheet() {
    if (!sdk::Sheets().FrontSheet()) return false;
    for (const char* button : {"Sheet/Cancel", "Sheet/Close", "Sheet/Back", "Sheet/Ok"}) TapIfThere(button);
    // True even if no button could be tapped, so callers treat the sheet as still in the way and
    // try again later.
    return true;
  }

  void PlayAPrank() {
    if (LeaveASheet()) return Step();
    // One roll shares out the pranks: 3 in 100 resize, 2 look away, 2 linger, 3 drag. Rolls 10 to
    // 24 tap a playable card in a level, and elsewhere fall through to a tap anywhere.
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
      const Vec2 point = roll < 55 ? AnyPoint() : PointOnAnyControl();
      for (int taps = whims.Next(3) == 0 ? 2 : 1; taps > 0; --taps) Finger::Tap(point);
    }
    // The pause may be zero frames, which lands the next prank in the same frame.
    Step(whims.Next(4) == 0 ? whims.Next(45) : whims.Next(4));
  }

  // The window is put away for a while, and the frame that brings it back is a long one.
  void LookAway() {
    engine::App::SetFocus(false);
    engine::App::SetPaused(true);
    Step(whims.Next(3));
    base::Clock::Advance(base::TimeSpan::FromMinutes(whims.Next(90)));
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
    if (whims.Next(3) != 0) return RestartInPlace();
    Quit();
    Launch();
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
    // Drawn in a statement of its own because the order in which arguments are evaluated is
    // unspecified, and a seed must give the same point everywhere.
    const float x = base::NextFloat(whims, 0, 1);
    return Vec2(x, base::NextFloat(whims, 0, 1)) * Screen::Size();
  }

  // Also one that is still arriving, or already leaving.
  Vec2 PointOnAnyControl() {
    std::vector<Vec2> points;
    for (const auto& control : engine::SceneObject::FindAll<engine::Control>()) {
      const Vec2 point = Finger::PointOn(control->Owner());
      const auto pressed = engine::UiEvents::PressTargetAt(point);
      // A control covered by something else is left out, since a press there would hit the cover.
      if (pressed && pressed->IsBelow(control->Owner())) points.push_back(point);
    }
    return points.empty() ? AnyPoint() : points[whims.Next(static_cast<int>(points.size()))];
  }

  static bool IsPlaying() {
    return IsInLevel() && !HasWon() && (CanTap("Menu/More") || CanTap("Menu/Settings")) && Mat().IsAtRest();
  }

  // Closes what stands open, until the player is free at home or in a level that goes on.
  void TidyUp() {
    // The game has to stay free for 60 checks in a row; a popup seen after 59 starts the count
    // again.
    constexpr int calmFrames = 60;
    Screen::SetSize(machine.screenWidth, machine.screenHeight);
    int calm = 0;
    AwaitOnScreen("for the game to be playable", [this, &calm] {
      if (LeaveASheet()) return false;
      FollowAHint();
      if (SeesPopup<rewards::RewardsPopup>()) Finger::Tap(Screen::Size() / 2.0f);
      for (const char* button : {"CloseButton", "CollectButton", "CollectGift"}) TapIfThere(button);
      const bool isFree = IsAtHome() ? CanTap("Play/PlayButton") && CanTap("SettingsButton") : IsPlaying();
      calm = isFree && !ui::PopupManager::Instance().HasActivePopups() ? calm + 1 : 0;
      return calm >= calmFrames;
    });
    if (IsAtHome()) return ExpectTheBooksToBeRight();
    // A lesson locks the stock for reasons of its own.
    if (IsHeldByALesson()) return;
    EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());
  }

  // Proves that the game answers, and leaves the monkey where much is about to happen.
  void LeadOn() {
    isInAHurry = true;
    if (IsAtHome()) {
      if (whims.Next(2) == 0) return;
      OpenThePlayPopup();
      if (!IsLeavingHome()) PayTheEntry();
      WaitForTheDeal();
    }
    if (whims.Next(4) == 0) return;
    if (!PlayOn()) {
      ChooseFromTheMenu(whims.Next(2) == 0 ? "Retry" : "EndGame");
    } else if (whims.Next(2) == 0) {
      Tap("CollectButton");
    }
    Step(whims.Next(240));
  }
};

TEST_F(Monkey, LeavesAGameThatCanBePlayedOn) {
  Rampage(1, 28, 3'000, 5);
}

class LongMonkey : public Monkey, public testing::WithParamInterface<int> {};

TEST_P(LongMonkey, LeavesAGameThatCanBePlayedOn) {
  const int seed = GetParam();
  // The product comes before the remainder: seed 5 gives 185 % 90 = 5 and so level 7. Levels lie
  // between 2 and 91, and as 37 and 90 share no factor, no two of the 32 seeds meet on one.
  Rampage(seed, 2 + seed * 37 % 90, seed % 2 == 0 ? 600 : 30'000, 20);
}

INSTANTIATE_TEST_SUITE_P(, LongMonkey, testing::Range(0, 32), testing::PrintToStringParamName());

}  // namespace
}  // namespace app
