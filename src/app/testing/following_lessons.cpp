// The part of the scripted player that does as it is told. It knows no lesson, only what each shows and locks.

#include <algorithm>
#include <glm/geometric.hpp>

#include "app/testing/scripted_player.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "engine_support/highlights/overlay_views.h"
#include "kit/home/home_screen.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "rules/cards/clearing_rule.h"
#include "rules/cards/wildcard.h"
#include "tutorials/lessons_under_way.h"
#include "ui/controls/ostrel_button.h"

namespace app {
namespace {

using board::CardMatLocation;
using engine::Finger;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;

// Longer than any guard against a hasty tap.
constexpr int tapsAtAHint = 20;
constexpr float secondsBetweenTaps = 0.2f;
// Longer than any pause between two steps.
constexpr float secondsOfSilence = 3;

// What a lesson shows at one moment. Either part may be null, and two hints are equal if both
// parts are, which is how a change on the screen is noticed.
struct Hint {
  static Hint OnScreen() {
    const auto text = SceneObject::FindFirst<engine_support::TutorialTextView>();
    return {text ? &text->Owner() : nullptr, SceneObject::FindNamed("Fingertip")};
  }

  explicit operator bool() const { return text || hand; }
  bool operator==(const Hint&) const = default;

  Ref<SceneObject> text;
  Ref<SceneObject> hand;
};

// Where touches get through, if they do so in one place only.
Ref<SceneObject> FindHole() {
  // A blocker whose centre has no width lets nothing through, so the search goes on to the next.
  // Null means that no blocker has a hole.
  for (const auto& blocker : SceneObject::FindAll<engine_support::InputBlockView>()) {
    const Ref<SceneObject> hole = blocker->Owner().Find("CenterImage");
    if (engine::UiTransform::Of(*hole).Size().x > 0) return hole;
  }
  return {};
}

bool HasPopups() {
  return ui::PopupManager::Instance().HasActivePopups();
}

// The hint must not be empty: without a hand, its text is used unchecked. A hand wins over a hole,
// and a hole counts only while the text shows no Confirm button. On a screen of 1000 by 2000 the
// last resort is the point (500, 1990).
Vec2 WhereToTap(const Hint& hint) {
  if (hint.hand) return Finger::PointOn(*hint.hand);
  const Ref<SceneObject> hole = FindHole();
  if (hole && !hint.text->Find("Confirm")->IsActive()) return Finger::PointOn(*hole);
  // Nothing lies in the middle of the upper edge but a popup's background.
  return HasPopups() ? Finger::PointOn(*hint.text->Find("Bubble")) : engine::Screen::Size() * Vec2(0.5f, 0.995f);
}

// A person waits for a pale button to light up.
bool IsPale(Vec2 point) {
  const Ref<SceneObject> pressed = engine::UiEvents::PressTargetAt(point);
  const auto button = pressed ? pressed->Get<ui::OstrelButton>() : nullptr;
  // Where the press would hit no such button, nothing is pale, and the tap goes ahead.
  return button && ui::StrayTapGuard::IsGuarding(*button);
}

// For a hand that points at a whole board of buttons.
std::vector<Vec2> ButtonsInReach() {
  std::vector<Vec2> points;
  for (const auto& button : SceneObject::FindAll<engine::Button>()) {
    if (button->Owner().Above<engine_support::InputBlockView>() || !button->IsUsable()) continue;
    const Vec2 point = Finger::PointOn(button->Owner());
    // A button under something else would not get the press, so it is left out.
    if (engine::UiEvents::PressTargetAt(point).Get() == &button->Owner()) points.push_back(point);
  }
  return points;
}

bool IsOpen(CardMatLocation location) {
  return !ScriptedPlayer::Mat().Cursor().IsLocationLocked(location);
}

rules::Cards OpenCardsThatFit() {
  if (!IsOpen(CardMatLocation::Tableau)) return {};
  const rules::DuvedodozSimulator& game = ScriptedPlayer::Rules();
  rules::Cards cards = game.GetAllCardsThatCanBeActivated();
  // While a wildcard is held, a card must fit the top of the discard pile by itself to stay in the
  // list.
  if (rules::Is<rules::Wildcard>(game.HoldSlot().CurrentlyHeldCard())) {
    std::erase_if(cards, [&game](rules::CardRef card) { return !rules::Fits(card, game.DiscardPile().TopCard()); });
  }
  return cards;
}

bool IsALessonRunning() {
  return Services::Tutorials().IsAnyTutorialRunning() || tutorials::IsAnyLessonUnderWay();
}

}  // namespace

bool ScriptedPlayer::SeesAHint() {
  return static_cast<bool>(Hint::OnScreen());
}

// Taps until the hint changes or, in a level, a move is made, and says whether that happened. It
// fails at once without a hint or a scene.
bool ScriptedPlayer::FollowAHint() {
  const Hint hint = Hint::OnScreen();
  if (!hint || !ShowsAScene()) return false;
  // The kept references can turn null when their objects go. The kept hint then equals an empty
  // screen, and the second half alone tells that it is gone.
  const auto isGone = [&hint] { return Hint::OnScreen() != hint || (!hint.text && !hint.hand); };
  const int movesBefore = IsInLevel() ? Rules().ActionsCountIncludingUndo() : 0;
  const auto hasHelped = [&] {
    return isGone() || (IsInLevel() && Rules().ActionsCountIncludingUndo() != movesBefore);
  };

  // The wait comes before the tap, so a tap that has helped is not followed by another. Twenty
  // rounds of 0.2 seconds give a hint about four seconds.
  for (int taps = 0; taps < tapsAtAHint; ++taps) {
    if (RunUntil(hasHelped, secondsBetweenTaps)) return true;
    if (!IsPale(WhereToTap(hint))) Finger::Tap(WhereToTap(hint));
  }
  // Tapping where the hand points has not helped, so each button that can be reached gets one tap.
  // The points are gathered once, before the first of these taps.
  const bool pointsIntoAHole = hint.hand && FindHole();
  for (const Vec2 point : pointsIntoAHole ? ButtonsInReach() : std::vector<Vec2>()) {
    if (RunUntil(hasHelped, secondsBetweenTaps)) return true;
    Finger::Tap(point);
  }
  // The last tap has had no wait of its own yet.
  return RunUntil(hasHelped, secondsBetweenTaps);
}

// Alternates between waiting for a hint and following it, until the lesson ends, a level opens, or
// the player is left free with nothing to close. Throws after sixty rounds.
void ScriptedPlayer::FollowTheLesson() {
  const auto isOver = [] { return !IsALessonRunning() || IsInLevel(); };
  // A button may be covered by a show for a while, after which the lesson gives up by itself.
  constexpr int mostSteps = 60;
  for (int steps = 0; steps < mostSteps; ++steps) {
    RunUntil([&isOver] { return SeesAHint() || isOver(); }, secondsOfSilence);
    if (IsInLevel()) return;
    if (SeesAHint()) {
      // A hint that could not be followed may have failed without a frame going by, so one is run
      // here.
      if (!FollowAHint()) Step();
    } else if (isOver() || (ShowsAScene() && !CloseThePopupOfALesson())) {
      return;
    }
  }
  throw base::Error("The lesson goes on for ever. The screen says: " + base::Join(TextsOnScreen(), " | "));
}

bool ScriptedPlayer::CloseThePopupOfALesson() {
  // This popup is tapped in the middle, not closed by a button.
  if (SeesPopup<rewards::RewardsPopup>()) {
    Finger::Tap(engine::Screen::Size() / 2.0f);
    return true;
  }
  const Ref<SceneObject> newest = ui::PopupManager::Instance().BottomMostPopupRoot();
  // The play popup stays open and counts as nothing to close.
  return newest && !newest->Get<rewards::PlayPopupController>() && TapIfThere("CloseButton");
}

bool ScriptedPlayer::IsLeavingHome() {
  // The screen is asked only at home, where there is a current one.
  return !IsAtHome() || !kit::HomeScreen::Current()->IsInIdleState();
}

bool ScriptedPlayer::IsHeldByALesson() {
  // A locked stock is no sign of a lesson while a wildcard tops the discard pile.
  const bool isStockShut = Mat().StockPile().IsLocked() && !rules::Is<rules::Wildcard>(Rules().DiscardPile().TopCard());
  return isStockShut || !std::ranges::all_of(base::ValuesOf<CardMatLocation>(), IsOpen);
}

// Tries to clear a card first, then to hold, to take back the held card, and to draw. A card is
// held only if the slot asks for it or no draw is possible. With no move open it waits up to three
// seconds, and returns false if neither a release nor a hint comes.
bool ScriptedPlayer::MakeAnOpenMove() {
  const rules::DuvedodozSimulator& game = Rules();
  const rules::Cards playable = OpenCardsThatFit();
  const bool canDraw =
      IsOpen(CardMatLocation::StockPile) && !Mat().StockPile().IsLocked() && !game.StockPile().IsEmpty();
  const bool canHold = IsOpen(CardMatLocation::DiscardPile) && game.LevelData().IsHoldAllowed();
  if (!playable.empty()) {
    Clear(playable.front());
  } else if (canHold && game.HoldSlot().IsEmpty() && (game.HoldSlot().ShouldBePlayed() || !canDraw)) {
    Hold();
  } else if (!game.HoldSlot().IsEmpty() && IsOpen(CardMatLocation::HoldSpot)) {
    UnHold();
  } else if (canDraw) {
    Draw();
  } else {
    return RunUntil([] { return !IsHeldByALesson() || SeesAHint(); }, secondsOfSilence);
  }
  return true;
}

}  // namespace app
