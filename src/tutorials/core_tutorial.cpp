/*
 * Gives a lesson on the card board its tools: rectangles on the screen that a step can point at,
 * questions about the simulator, and routines that a script yields until something happens in the
 * game. The board is looked up once, at construction, and CanGoOn answers false if there was none.
 * Spots hold functions instead of finished rectangles, so a step that asks in each frame follows
 * cards as they move. The two contextual hints run beside the wait for the win, and both may hand
 * out the same gift of undos.
 */
#include "tutorials/core_tutorial.h"

#include <algorithm>
#include <iterator>

#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine_support/screen/screen_position.h"
#include "engine_support/screen/ui_rects.h"
#include "hud/buttons/undo_button.h"
#include "hud/hints/idle_hints.h"
#include "hud/spots/booster_spot.h"
#include "hud/streak/streak_view.h"
#include "levels/progression/level_progression_settings.h"
#include "rules/cards/clearing_rule.h"
#include "rules/cards/lollipop_card.h"
#include "session/core_scene_root.h"
#include "ui/popups/popup_manager.h"

namespace tutorials {
namespace {

using base::nextFrame;
using base::Routine;
using engine::Ref;
using engine_support::UiRect;
using engine_support::WaitForAny;
using engine_support::WaitForEvent;

// Enough for an ellipse to hold a card's corners.
constexpr engine::Vec2 aroundACard{1.9f, 1.6f};
constexpr engine::Vec2 aroundTwoPiles{1.5f, 1.7f};
// The script gets this long to answer a move with other locks.
constexpr float longestStandstillSeconds = 0.5f;

Ref<board::MatController> FindMat() {
  const auto root = scenes::OSceneManager::GetCurrentSceneRoot().As<session::CoreSceneRoot>();
  return root ? &root->Mat() : nullptr;
}

// The size lies flat in the local axes of `middle`: (2, 0, 3) gives corners at x -1 or 1 and z
// -1.5 or 1.5. All four are projected, because with a turned card or a slanted camera any of them
// can be the outermost.
UiRect RectOf(const board::MatController& mat, const engine::Transform& middle, engine::Vec3 size) {
  engine_support::UiRectCalculator bounds;
  for (const float across : {-0.5f, 0.5f}) {
    for (const float along : {-0.5f, 0.5f}) {
      const engine::Vec3 corner = middle.ToWorld(size * engine::Vec3(across, 0, along));
      bounds.Encapsulate(engine_support::ScreenPosition::FromEnginePoint(mat.MatCamera().WorldToScreen(corner)));
    }
  }
  return bounds.ToRect();
}

UiRect RectOf(const board::MatController& mat, board::CardMatLocation location) {
  const engine::Vec3 size(board::CardView::size.x, 0, board::CardView::size.y);
  return RectOf(mat, mat.GetSubController(location).ContentRoot(), size);
}

// The piles, the boosters that are offered, and the undo button.
std::vector<UiRect> PlacesOnTheCounter(const board::MatController& mat) {
  std::vector<UiRect> places{RectOf(mat, board::CardMatLocation::StockPile),
                             RectOf(mat, board::CardMatLocation::DiscardPile)};
  if (mat.Simulator().HoldSlot().IsEnabled()) places.push_back(RectOf(mat, board::CardMatLocation::HoldSpot));
  for (const auto& spot : engine::SceneObject::FindAll<hud::BoosterSpot>()) {
    if (spot->CurrentCard()) places.push_back(RectOf(mat, spot->Location()));
  }
  if (const auto undo = engine::SceneObject::FindFirst<hud::CoreUIUndoButtonView>()) {
    places.push_back(engine_support::GetUiRect(&engine::UiTransform::Of(*undo)));
  }
  return places;
}

}  // namespace

CoreTutorial::CoreTutorial() : mat(FindMat()), locks(mat) {
  // The callback holds a copy of the locks and not `this`, so it needs nothing of the lesson when
  // it runs. The copy is made before a script can set a lock, so this relies on copies of
  // BoardLocks sharing what they have set.
  AtTheEnd([toLift = locks]() mutable { toLift.LiftAll(); });
}

bool CoreTutorial::CanGoOn() {
  if (!mat) return false;
  // Time counts only if the locks are to blame. A step that leads asks for no move, and while
  // events are stalled the script may not yet have heard of the move that it answers.
  const bool standsStill = IsGameRunning() && !IsLeading() && !mat->Stalling().IsEventStallingActivated() &&
                           locks.AreAnySet() && !locks.LeaveAMove();
  // One call adds one frame's time, and a single call with a move left starts again from zero.
  // With frames of 0.2 seconds the sum goes 0.2, 0.4, 0.6, and the third call answers false.
  secondsWithoutAMove = standsStill ? secondsWithoutAMove + engine::Time::Delta() : 0;
  return secondsWithoutAMove < longestStandstillSeconds;
}

std::vector<UiRect> CoreTutorial::ThingsAlwaysInSight() const {
  const auto meter = engine::SceneObject::FindFirst<hud::CoreUIStreakView>();
  if (!meter) return {};
  const engine::SceneObject& row = meter->Container();
  return {engine_support::GetUiRect(&engine::UiTransform::Of(row)),
          engine_support::GetUiRect(&engine::UiTransform::Of(*row.Find("Name")))};
}

std::vector<UiRect> CoreTutorial::ThingsInPlay() const {
  rules::Cards cards = Simulator().Tableau().GetCardsOnTop();
  std::ranges::copy(Simulator().StockPile(), std::back_inserter(cards));
  std::vector<UiRect> things = Cards(std::move(cards)).things();
  std::ranges::copy(PlacesOnTheCounter(*mat), std::back_inserter(things));
  return things;
}

std::vector<UiRect> CoreTutorial::ThingsAround() const {
  std::vector<UiRect> things = ThingsInFront();
  std::ranges::copy(Cards(Simulator().Tableau().GetRemainingCards()).things(), std::back_inserter(things));
  std::ranges::copy(PlacesOnTheCounter(*mat), std::back_inserter(things));
  return things;
}

bool CoreTutorial::IsGameRunning() const {
  return mat->HasGame() && Simulator().State() == rules::SimulatorState::Started;
}

bool CoreTutorial::CardInDiscardPileHasRank(rules::CardRank rank) const {
  const auto top = rules::Cast<rules::IRegularCard>(LastDiscardedCard());
  return top && top->Rank() == rank;
}

rules::Cards CoreTutorial::CardsThatFit(rules::CardRef discarded) const {
  rules::Cards cards = Simulator().Tableau().GetCardsOnTop();
  std::erase_if(cards, [discarded](const rules::CardPtr& card) { return !discarded || !rules::Fits(card, discarded); });
  return cards;
}

bool CoreTutorial::TakesATap(rules::CardRef card) const {
  const rules::DuvedodozSimulator& game = Simulator();
  return !game.Tableau().Contains(card) || rules::Is<rules::LollipopCard>(game.DiscardPile().TopCard()) ||
         game.TakesATap(card);
}

// The rectangles are measured anew at each call. One card that is null or has no controller
// empties the whole list, which GuidedStep takes for a missing target: it ends the lesson, after a
// second's grace if the step has just begun. The first card alone decides whether a tap is taken.
Spot CoreTutorial::Cards(rules::Cards cards) const {
  const auto things = [mat = mat, cards] {
    std::vector<UiRect> rects;
    for (const rules::CardPtr& card : cards) {
      const auto controller = mat && card ? mat->TryGetCardController(card) : nullptr;
      if (!controller) return std::vector<UiRect>();
      const board::CardView& view = controller->View();
      rects.push_back(RectOf(*mat, view.ColliderTransform(), view.GetCardColliderSize()));
    }
    return rects;
  };
  const auto takesATap = [this, cards] { return cards.empty() || TakesATap(cards.front()); };
  return {.things = things, .scale = aroundACard, .isRound = cards.size() == 1, .takesATap = takesATap};
}

Spot CoreTutorial::Place(Location location) const {
  return {.things = [this, location] { return std::vector{RectOf(*mat, location)}; }, .scale = aroundACard};
}

Spot CoreTutorial::DiscardPileAndHoldSlot() const {
  const auto things = [this] {
    return std::vector{RectOf(*mat, Location::DiscardPile), RectOf(*mat, Location::HoldSpot)};
  };
  return {.things = things, .scale = aroundTwoPiles};
}

Spot CoreTutorial::StockPile() const {
  // The choice is made once, here. The spot stays with that card even after it has left the pile.
  return Simulator().StockPile().IsEmpty() ? Place(Location::StockPile) : Card(Simulator().StockPile().TopCard());
}

Spot CoreTutorial::Only(Location location) const {
  Spot spot = Place(location);
  // This also makes the step lead, so CanGoOn doesn't count the time in which the locks leave no
  // move.
  spot.blocksTheRest = true;
  return spot;
}

// The shop or the settings may have been opened during the deal.
Routine CoreTutorial::WaitForTheGameToStart() const {
  return base::Until([this] { return IsGameRunning() && !ui::PopupManager::Instance().HasActivePopups(); });
}

Routine CoreTutorial::WaitForNextUserAction() {
  return WaitForEvent<rules::SimulatorActionExecutedEvent>();
}

Routine CoreTutorial::WaitForTheWin() const {
  return base::Until([this] { return Simulator().State() == rules::SimulatorState::Won; });
}

Routine CoreTutorial::WaitForTheWinWithUndoContextualChecks() {
  // The win is among the things to wait for, so that hints that have been read don't end the
  // routine early. The second wait for the win, below, cuts off a hint that never came or is still
  // on show.
  engine_support::WaitForAll hints(WaitForTheWin());
  if (Simulator().LevelData().IsUndoAllowed()) {
    if (Services::Tutorials().ShowUndoTutorial()) hints.Add(WaitUntilUndoOpportunity());
    if (Services::Tutorials().ShowMissedHoldSlotTutorial()) hints.Add(WaitForHoldSlotOpportunity());
  }
  return WaitForAny(std::move(hints), WaitForTheWin());
}

// What is missed while the other reminder shows doesn't count.
template <class Missed>
Routine CoreTutorial::WaitForAMissed() const {
  do {
    co_yield WaitForEvent<Missed>();
  } while (IsLeading());
}

Routine CoreTutorial::WaitUntilUndoOpportunity() {
  co_yield WaitForAMissed<rules::MissedOpportunityToPlayCardEvent>();
  // Read before the gift, whose callback sets this very flag. Read after it, the first hint could
  // get the reminder's text.
  const bool isFirst = !Services::Ftue().HasSeenUndoContextualTutorial();
  GiveFreeUndos();
  const std::string_view key = isFirst ? "Tutorials.Gameplay.Undo" : "Tutorials.Gameplay.UndoReminder";
  co_yield Say(key, NextToHostRight).WithConfirm().UntilRead();
  Services::Tutorials().IncreaseUndoTutorialShownCount();
}

Routine CoreTutorial::WaitForHoldSlotOpportunity() {
  co_yield WaitForAMissed<rules::MissedOpportunityToUseHoldSlotEvent>();
  const bool teachesUndo = Settings::Get<levels::LevelProgressionSettings>().IsAlternativeProgression() &&
                           !Services::Ftue().HasSeenUndoContextualTutorial();
  if (teachesUndo) GiveFreeUndos();
  const std::string_view key = teachesUndo ? "Tutorials.Gameplay.MissedHoldSlot2" : "Tutorials.Gameplay.MissedHoldSlot";
  co_yield Say(key, NextToHostRight).WithConfirm().UntilRead();
  Services::Tutorials().IncreaseMissedHoldSlotShownCount();
}

void CoreTutorial::GiveFreeUndos() {
  levels::FtueService& ftue = Services::Ftue();
  // The undo hint calls this for a reminder too, so the test keeps the gift from coming twice.
  if (ftue.HasSeenUndoContextualTutorial()) return;
  AddBoosterAmount(rules::ItemType::Undo, ftue.GetFreeUndosForTutorial(),
                   [&ftue] { ftue.SetHasSeenUndoContextualTutorial(); });
}

Routine CoreTutorial::WaitForAClear() {
  WaitForEvent<rules::CardClearedEvent> cleared;
  // Stepped by hand so that the locks can be checked in each frame of waiting. The event comes
  // first: a clear that has arrived ends the wait even if the locks now allow no other.
  while (cleared.MoveNext()) {
    // The news of a clear may be held back.
    if (!mat->Stalling().IsEventStallingActivated() && !locks.LeaveAClear()) co_yield End();
    co_yield nextFrame;
  }
}

Routine CoreTutorial::KeepStockShutWhileACardFits(bool switchesTheHint) {
  const auto hint = switchesTheHint ? mat->Find<hud::StockPileHint>() : nullptr;
  // Empty at first, so the first pass sets the hint whatever the board looks like. Later passes
  // touch it only on a change: shut, shut, open switches it off once and then on once.
  for (std::optional<bool> wasShut;;) {
    const bool isShut = HasClearableCards();
    locks.ShutStock(isShut);
    if (hint && wasShut != isShut) hint->SetActive(!isShut);
    wasShut = isShut;
    co_yield nextFrame;
  }
}

}  // namespace tutorials
