/*
 * Plays in frames of the greatest length, and finds controls by the beginnings of their names
 * instead of knowing any feature. GetHome is the centre: it steps frame by frame and lets
 * TryToGetOn answer, win, tap or wait until the home screen has been free for a few frames in a
 * row. WinALevel and LookInto start from a free home screen, wander off and come back through
 * GetHome, which throws when it is stuck.
 */
#include "features/whole_game/testing/hasty_player.h"

#include <set>

#include "app/testing/habit.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_session.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "engine/widgets/control.h"
#include "kit/home/home_screen.h"
#include "rewards/play/play_popup_controller.h"
#include "sdk/sheet_door.h"

namespace whole_game {
namespace {

using engine::Finger;
using engine::Ref;
using engine::SceneObject;
using kit::HomePlace;
using Names = std::initializer_list<std::string_view>;

// GetHome gives up after 1500 attempts, grows more lenient and taps less often after 300, and
// tries something unusual at each twelfth.
constexpr int mostAttempts = 1500;
constexpr int attemptsOfALongWait = 300;
constexpr int attemptsOfPatience = 12;
constexpr int mostTapsInAVisit = 8;

const Names waysOut{"Close", "Collect", "Continue", "Exit", "Home", "Back", "Cancel", "Later"};
// Some of these cannot be taken back, and the others lead into a level.
const Names leftAlone{"Leave", "Kick", "Admin", "Play", "Start"};

void Hurry(int frames = 1) {
  for (int frame = 0; frame < frames; ++frame) engine::Loop::Step(engine::Time::longestDelta);
}

// The condition is asked before each frame and again at the end, so one that already holds costs
// no frame. It may be asked twice in a row, and so must change nothing.
bool HurryUntil(const std::function<bool()>& condition, int mostFrames) {
  for (int frame = 0; frame < mostFrames && !condition(); ++frame) Hurry();
  return condition();
}

bool IsOneOf(const Names& names, const SceneObject& control) {
  return std::ranges::any_of(names, [&](std::string_view name) { return control.Name().starts_with(name); });
}

// The first that fits and can be reached, from the front: finding out the second is what takes time.
Ref<SceneObject> FindControl(const std::function<bool(const SceneObject&)>& fits) {
  const auto controls = SceneObject::FindAll<engine::Control>();
  const auto popups = ui::PopupManager::Instance().ActivePopups();
  for (const Ref<engine::Control>& control : controls) {
    const SceneObject& owner = control->Owner();
    const auto holdsIt = [&owner](const auto& popup) { return owner.IsBelow(popup->Owner()); };
    if ((!popups.empty() && std::ranges::none_of(popups, holdsIt)) || !fits(owner) || !control->IsUsable()) continue;
    // A control can be usable and yet covered. The press has to land within it, or something else
    // would take the tap.
    const Ref<SceneObject> pressed = engine::UiEvents::PressTargetAt(Finger::PointOn(owner));
    if (pressed && pressed->IsBelow(owner)) return &control->Owner();
  }
  return {};
}

bool TapOneThat(const std::function<bool(const SceneObject&)>& fits) {
  const Ref<SceneObject> control = FindControl(fits);
  if (control) Finger::Tap(*control);
  return control != nullptr;
}

// With its main button: they buy what they are offered.
bool AnswerASheet() {
  const auto* sheet = sdk::Sheets().FrontSheet();
  if (!sheet || sheet->content.buttons.empty()) return false;
  sdk::Sheets().Answer(sheet->id, {sheet->content.buttons.back().name});
  return true;
}

bool HasPopups() {
  return ui::PopupManager::Instance().HasActivePopups();
}

// A lesson may silently wait for the play button, which only those know who have waited long for it to go on.
bool IsHomeFree(bool hasWaitedLong) {
  if (!HastyPlayer::IsAtHome() || HastyPlayer::IsLeavingHome() || HasPopups()) return false;
  return (kit::IsIdleAtHome() || (hasWaitedLong && !HastyPlayer::SeesAHint())) &&
         HastyPlayer::CanTap("Play/PlayButton");
}

bool IsPlaying() {
  // A level already won doesn't count, so the cheat is not sent again while the win is shown.
  return HastyPlayer::IsInLevel() && Services::LevelSession().RunningLevel()->IsGameRunning() && !HastyPlayer::HasWon();
}

}  // namespace

void HastyPlayer::GetHome() {
  // What the home screen has queued comes a little after its controls.
  constexpr int calmFrames = 3;
  // Frames in a row on which home was free. One that isn't sets it back to 0: after free, free,
  // popup it takes three more.
  int calm = 0;
  for (int attempt = 0; calm < calmFrames; ++attempt) {
    if (attempt == mostAttempts) throw base::Error("Stuck. The screen says: " + base::Join(TextsOnScreen(), " | "));
    Hurry();
    calm = IsHomeFree(attempt > attemptsOfALongWait) ? calm + 1 : 0;
    // Whoever taps on and on can't press what comes up under their finger, such as the next screen's close button.
    if (calm == 0 && attempt > attemptsOfALongWait) Hurry(2);
    if (calm == 0 && ShowsAScene()) TryToGetOn(attempt);
  }
}

// Goes from the most pressing to the vaguest: a sheet, a level to win, a named way out, and at
// last a tap in the middle of a popup that has none.
void HastyPlayer::TryToGetOn(int attempt) {
  if (AnswerASheet()) return;
  if (IsPlaying() && !HasPopups()) return Services::EventBus().Publish(session::CheatWinGameEvent{});
  // True for attempts 11, 23, 35 and so on, and asked before the usual ways out, which might
  // otherwise go round in circles. LookInto passes 0 and so never takes this turn.
  if (attempt % attemptsOfPatience == attemptsOfPatience - 1) return TrySomethingElse();
  if (IsAtHome() && !HasPopups()) return;
  if (TapOneThat([](const SceneObject& control) { return IsOneOf(waysOut, control); })) return;
  if (HasPopups()) Finger::Tap(engine::Screen::Size() / 2.0f);
}

// A way out may only lead to a question, and that one's way out back again.
void HastyPlayer::TrySomethingElse() {
  const auto answers = [this](const app::Habit* habit) { return habit->ways.answer && habit->ways.answer(*this); };
  if (FollowAHint() || std::ranges::any_of(app::Habit::All(), answers)) return;
  // A coin is tossed for each control, so that the foremost isn't picked time after time. If all
  // are passed over, the tap at the left edge follows.
  if (HasPopups() && TapOneThat([this](const SceneObject&) { return whims.Next(2) == 0; })) return;
  Finger::Tap(engine::Vec2(2, engine::Screen::Size().y / 2));
}

// Needs a free home screen. A popup, or the start of leaving, within 12 frames is proof enough.
void HastyPlayer::ExpectHomeToTakeTaps() {
  TapIfThere("Play/PlayButton");
  if (HurryUntil([] { return HasPopups() || IsLeavingHome(); }, attemptsOfPatience)) return;
  throw base::Error("The play button does nothing. The screen says: " + base::Join(TextsOnScreen(), " | "));
}

void HastyPlayer::WinALevel() {
  ExpectHomeToTakeTaps();
  if (!HurryUntil([] { return CanTap("StartButton"); }, attemptsOfPatience)) return GetHome();
  TapIfThere("UfoBooster/Plate");
  TapIfThere("StartButton");
  if (HurryUntil(IsPlaying, 4 * attemptsOfPatience)) {
    // Three moves at most, since GetHome wins the rest by the cheat. Without a playable card the
    // top of the stock pile is tapped, if there is one.
    for (int move = 0; move < 3 && IsPlaying(); ++move) {
      HurryUntil([] { return Mat().IsAtRest(); }, attemptsOfPatience);
      const rules::Cards cards = Rules().GetAllCardsThatCanBeActivated();
      if (const rules::CardPtr card = cards.empty() ? Rules().StockPile().TopCard() : cards.front()) TapCard(card);
    }
  }
  GetHome();
}

void HastyPlayer::IdleUntil(const std::function<bool()>& condition) {
  if (!condition() && HurryUntil(condition, attemptsOfALongWait)) GetHome();
}

int HastyPlayer::LookInto(HomePlace place) {
  if (!kit::HomeScreen::Current()->ButtonAt(place)) return 0;
  engine::Guarded([place] { kit::HomeScreen::Current()->Press(place); });
  std::set<std::string> tapped;
  const auto isNew = [&tapped](const SceneObject& control) {
    return !tapped.contains(control.Path()) && !IsOneOf(waysOut, control) && !IsOneOf(leftAlone, control);
  };
  // Four rounds in a row with nothing new to tap end the visit, and so do eight taps. A sheet
  // counts as neither.
  for (int misses = 0; misses < 4 && tapped.size() < mostTapsInAVisit;) {
    Hurry(2);
    if (AnswerASheet()) continue;
    // Home without a popup is outside, or the visit would go on to the home screen's other
    // buttons.
    const bool isInside = ShowsAScene() && !IsInLevel() && (HasPopups() || !IsAtHome());
    const Ref<SceneObject> control = isInside ? FindControl(isNew) : nullptr;
    misses = control ? 0 : misses + 1;
    if (control) {
      tapped.insert(control->Path());
      Finger::Tap(*control);
    } else if (ui::PopupManager::Instance().ActivePopups().size() > (IsAtHome() ? 1 : 0)) {
      // Nothing new here, so back out by one. At home the last popup is left for GetHome, while on
      // another screen even the last is closed, to get at what lies beneath.
      TryToGetOn(0);
    }
  }
  GetHome();
  return static_cast<int>(tapped.size());
}

std::vector<HomePlace> HastyPlayer::PlacesToLookInto() {
  std::vector<HomePlace> places;
  for (const HomePlace place : base::ValuesOf<HomePlace>()) {
    if (place != HomePlace::Console && kit::HomeScreen::Current()->ButtonAt(place)) places.push_back(place);
  }
  return places;
}

}  // namespace whole_game
