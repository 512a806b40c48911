#include "hud/hints/idle_hints.h"

#include "board/cards/card_highlight.h"
#include "board/mat/mat_controller.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "hud/buttons/hold_button.h"
#include "levels/ftue_service.h"
#include "player_data/settings/gameplay_settings.h"
#include "rules/cards/clearing_rule.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace hud {

using namespace engine;
using namespace rules;
using base::nextFrame;
using base::Routine;

DESCRIBE(IdleHint) {
  type.FIELD(firstEpisodeHintDelay).FIELD(defaultHintDelay);
}

void IdleHint::Init(DuvedodozSimulator& /*simulator*/) {
  watching.Stop();
  Listen<SimulatorActionExecutedEvent>([this] { ++moves; });
  Listen<UndoCountChangedEvent>([this] { ++moves; });
  Listen<SimulatorStateChangedEvent>([this](const SimulatorStateChangedEvent& event) {
    watching.Stop();
    if (event.NewState != SimulatorState::Started) return;
    const auto* ftue = Services::TryGetService<levels::FtueService>();
    watching = Start(Watch(ftue && ftue->ShouldUseShortHintDelays() ? firstEpisodeHintDelay : defaultHintDelay));
  });
}

Routine IdleHint::WaitForHesitation(float delay, std::function<bool()> isOver) {
  const int before = moves;
  do {
    co_yield nextFrame;
    delay -= Time::Delta();
  } while (moves == before && !(isOver && isOver()) && (delay > 0 || Mat().Stalling().IsEventStallingActivated()));
}

Routine IdleHint::PointAt(Cards cards, bool floating, std::function<bool()> isOver) {
  std::vector<Ref<board::CardController>> views;
  for (const CardPtr& card : cards) views.push_back(Mat().TryGetCardController(card));
  board::CardHighlight highlight(std::move(views));
  highlight.Highlight(floating);
  for (const int before = moves; moves == before && Active() && !(isOver && isOver());) co_yield nextFrame;
}

bool IdleHint::IsLollipopActive() const {
  const CardPtr top = Simulator().DiscardPile().TopCard();
  return top && top->Type() == CardType::LollipopCard;
}

bool IdleHint::IsLocked(board::CardMatLocation location) const {
  return Mat().Cursor().IsLocationLocked(location);
}

COMPONENT(TableauClearableCardsHint);

Routine TableauClearableCardsHint::Watch(float delay) {
  const DuvedodozSimulator& game = Simulator();
  while (true) {
    while (!Active()) co_yield nextFrame;
    const int before = moves;
    co_yield WaitForHesitation(delay, [this] { return IgnoreDelay; });
    if (moves != before || !Active() || game.HoldSlot().ShouldBePlayed() || IsLollipopActive()) continue;
    const std::function<bool()> isSkipped = [this, shown = skips] { return skips != shown; };
    co_yield PointAt(game.Tableau().GetClearableCards(game.HoldSlot(), game.DiscardPile().TopCard()), false, isSkipped);
  }
}

COMPONENT(SpecialCardsHint);

Routine SpecialCardsHint::Watch(float delay) {
  while (true) {
    co_yield WaitForHesitation(delay);
    if (!Active() || IsLollipopActive()) continue;
    Cards cards = Simulator().GetAllCardsThatCanBeActivated();
    std::erase_if(cards, [](const CardPtr& card) { return !ShouldFloatWhenClearable(card); });
    co_yield PointAt(std::move(cards), true);
  }
}

COMPONENT(StockPileHint);

void StockPileHint::SetActive(bool active) {
  IdleHint::SetActive(active);
  forceCheck = true;
}

bool StockPileHint::IsWanted() const {
  const DuvedodozSimulator& game = Simulator();
  if (!Active() || game.DiscardPile().IsEmpty() || game.StockPile().IsEmpty()) return false;
  if (Mat().StockPile().IsLocked() || IsLollipopActive()) return false;
  return game.GetAllCardsThatCanBeActivated().empty() && !game.HoldSlot().ShouldBePlayed();
}

Routine StockPileHint::Watch(float delay) {
  while (true) {
    forceCheck = false;
    const int before = moves;
    if (IsWanted()) co_yield WaitForHesitation(delay);
    // A lesson may want the hold slot emptied first.
    while (moves == before && !forceCheck && IsLocked(board::CardMatLocation::StockPile)) co_yield nextFrame;
    if (moves == before && IsWanted()) co_yield PointAt(Cards(1, Simulator().StockPile().TopCard()), false);
    while (moves == before && !forceCheck) co_yield nextFrame;
  }
}

COMPONENT(HoldSpotHint);

Routine HoldSpotHint::Watch(float delay) {
  const auto button = SceneObject::FindFirst<CoreUIHoldCardButtonView>(Which::All);
  // The button goes with the pile from which it holds.
  const auto isLocked = [this] { return IsLocked(board::CardMatLocation::DiscardPile); };
  while (button && isActive) {
    const int before = moves;
    co_yield WaitForHesitation(delay, isLocked);
    if (moves == before && !isLocked() && Simulator().HoldSlot().ShouldBePlayed()) {
      button->PlayAnimation(HoldSpotButtonAnimation::UseMe);
    } else {
      button->StopAnimation(HoldSpotButtonAnimation::UseMe);
    }
  }
}

COMPONENT(HintModuleController);

void HintModuleController::OnInitialized() {
  const bool hasHints = Services::LevelProgression().LevelOrdinal() <= Settings::Gameplay().HintsDisabledAtOrdinal;
  for (const Ref<IdleHint>& hint : Owner().Below<IdleHint>(Which::All)) hint->Enabled = hasHints;
}

}  // namespace hud
