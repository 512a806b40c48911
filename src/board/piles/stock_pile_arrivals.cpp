// How cards join the stock: dealt, won, bought or brought back.

#include <algorithm>

#include "board/mat/hud_views.h"
#include "board/mat/mat_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/drawing/camera.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
using enum CardAnimationId;

// The height from which cards dealt with CardIntroFaceDown come down.
constexpr float cardOutOfCameraHeight = 100;
// The deal's last sound comes with the fourth card from the top.
constexpr int cardsBeforeEndCue = 4;

Vec3 GetInitialCardPosition(int relativeIndex, CardAnimationId id, Vec3 target) {
  // At least as low as -30, and lower if the target is. With a card height of 3, a target z of -10
  // gives -30 and one of -40 gives -46. Each further card of the batch starts 5 lower, so the
  // third starts at -40 in the first case.
  const float belowTheScreen = std::min(-30.0f, target.z - 2 * CardView::size.y);
  if (id == Idle || id == CantMoveFlipped)
    return {target.x, target.y, belowTheScreen - 5 * static_cast<float>(relativeIndex)};
  if (id == CardIntroFaceDown) return {target.x, cardOutOfCameraHeight, target.z};
  return target;
}

}  // namespace

void StockPileController::PlayIntro() {
  const rules::StockPile& pile = Simulator().StockPile();
  InstantiateCardsWithIntroAnimation({pile.begin(), pile.end()}, CardIntroFaceDown);
}

void StockPileController::InstantiateCardsWithIntroAnimation(const Cards& cards, CardAnimationId cardAnimId,
                                                             std::function<void()> onAnimationFinished) {
  Arrival arrival{.cards = {}, .onFinished = std::move(onAnimationFinished)};
  const bool isIntro = cardAnimId == CardIntro || cardAnimId == CardIntroFaceDown || cardAnimId == CantMoveFlipped;
  // Streak cards fly only during play. Before the start or after the end sequence has begun, they
  // are placed at their target at once.
  const bool isWon = cardAnimId == CardRewardedFromStreak && !endGameSequenceStarted && Simulator().HasStarted();
  for (const CardPtr& card : cards) {
    // Counts within this batch, from 0. It is not the card's index in the stock.
    const auto relativeIndex = static_cast<int>(arrival.cards.size());
    Arrival::Card arriving{InstantiateNewCard(card, relativeIndex, cardAnimId), {}};
    if (isWon) arriving.flight = FlyInFromStreakMeter(arriving.controller, relativeIndex);
    if (isIntro) arriving.flight = RunIntroAnimation(arriving.controller, relativeIndex, cardAnimId);
    arrival.cards.push_back(std::move(arriving));
  }
  arrivals.push_back(std::move(arrival));
  // An empty batch has no card to wait for, so its callback runs within this call.
  if (cards.empty()) FinishArrivals();
}

void StockPileController::InstantiateCardsNoIntro(const Cards& cards) {
  int relativeIndex = 0;
  // No arrival is recorded, so these cards have no flight to stop and no callback to wait for.
  // Idle places them below the screen, one under another.
  for (const CardPtr& card : cards) InstantiateNewCard(card, relativeIndex++, Idle);
}

// The rules may have drawn the card since, and turned it.
Ref<CardController> StockPileController::InstantiateNewCard(const CardPtr& card, int relativeIndex,
                                                            CardAnimationId id) {
  const Ref<CardController> controller = Mat().InstantiateNewCard(card, CardMatLocation::StockPile);
  controller->FlipCard(false, false);
  controller->Place().SetPosition(GetInitialCardPosition(relativeIndex, id, GetPositionInStockpile(card)));
  SetTopCardLayer(*controller);
  return controller;
}

// It rests over the tableau on its way, and must not catch the taps that are meant for the cards there.
Tween StockPileController::FlyInFromStreakMeter(const Ref<CardController>& controller, int relativeIndex) {
  constexpr float overTheCards = 8;
  const Vec3 target = GetLandingPosition(controller->Card());
  const Ref<IStreakMeterView> meter = SceneObject::FindFirst<IStreakMeterView>();
  // Without a meter the card starts 8 above its landing place and simply comes down.
  const Vec3 start = meter ? Mat().ToBoardSpace(meter->CardRewardStartWorldPosition(), overTheCards)
                           : target + Vec3(0, overTheCards, 0);
  // Undone by land when the flight is over.
  controller->View().SetIsClickable(false);
  const auto land = [landed = controller.Get()] { landed->View().SetIsClickable(true); };
  // The start is a point of the board already.
  const Ref<Camera> camera(&Mat().MatCamera());
  return ui::StreakRewardCardsAnimator::AnimateCard(controller, relativeIndex, target, land, start,
                                                    {.ui = camera, .world = camera})
      .Bind(controller);
}

Tween StockPileController::RunIntroAnimation(const Ref<CardController>& controller, int relativeIndex,
                                             CardAnimationId id) {
  // The place in the whole stock decides the target and the sounds, while relativeIndex only sets
  // the delay. The two differ when a batch joins cards that are already there.
  const int index = IndexOf(controller->Card());
  CardController* card = controller.Get();
  // With 20 cards the cue falls to index 16. With 3 cards the difference is -1, so it is raised to
  // 0 and the cue still sounds.
  const auto land = [card, hasEndCue = index == std::max(Simulator().StockPile().Count() - cardsBeforeEndCue, 0)] {
    card->NotifyIntroAnimationFinished();
    if (hasEndCue) audio::AudioEvents::CardEntryAnimationFinished.Trigger();
  };
  const auto setOut = [this, card, index, id, land] {
    if (index == 0) audio::AudioEvents::FirstCardEntryAnimationStartedEvent.Trigger();
    card->NotifyIntroAnimationStarts();
    // The position is asked for when the card sets out and not when the delay begins, though the
    // index is the one found at the start.
    card->View().PlayAnimation(id, {.to = GetLocalPositionInStockPile(index), .then = land});
  };
  return Tweens::After(cardCreationDelay * static_cast<float>(relativeIndex), setOut).Bind(controller);
}

// The card is wanted elsewhere.
void StockPileController::StopFlight(const Ref<CardController>& controller) {
  StopShifting(controller->Owner());
  for (Arrival& arrival : arrivals) {
    const auto found = std::ranges::find(arrival.cards, controller, &Arrival::Card::controller);
    if (found == arrival.cards.end()) continue;
    // Copied first, because erasing the entry ends its own copy. The entry is gone before Kill, so
    // nothing set off by it finds the card still listed. An arrival left without cards stays until
    // FinishArrivals, which counts it as done.
    const Tween flight = found->flight;
    arrival.cards.erase(found);
    return flight.Kill(true);
  }
}

bool StockPileController::Arrival::Card::IsOnItsWay() const {
  // The flight covers the delay or the way from the meter, and the pending animation covers the
  // intro that starts after the delay. A card that has been destroyed is not on its way and holds
  // nobody up.
  return controller && (flight.IsPlaying() || controller->HasAnimationPending());
}

bool StockPileController::IsArriving(const CardController& controller) const {
  const auto isThatCard = [&](const Arrival::Card& card) {
    return card.controller.Get() == &controller && card.IsOnItsWay();
  };
  return std::ranges::any_of(arrivals,
                             [&](const Arrival& arrival) { return std::ranges::any_of(arrival.cards, isThatCard); });
}

void StockPileController::FinishArrivals() {
  // Callbacks are gathered and run only after the list has been cleaned up, since one of them may
  // add an arrival, which must not happen while the list is being erased from. It also means that
  // a finished batch is already gone and cannot report twice.
  std::vector<std::function<void()>> callbacks;
  std::erase_if(arrivals, [&](const Arrival& arrival) {
    // One card on its way keeps its whole batch. If one batch still has a card flying and another
    // has none, only the second is removed and reported.
    if (std::ranges::any_of(arrival.cards, &Arrival::Card::IsOnItsWay)) return false;
    if (arrival.onFinished) callbacks.push_back(arrival.onFinished);
    return true;
  });
  for (const auto& onFinished : callbacks) onFinished();
}

}  // namespace board
