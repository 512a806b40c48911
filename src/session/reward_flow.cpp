/*
 * Plays the show after a booked win as one routine. The win popup opens first, and the stock
 * pile's end sequence and the popup's first animation run side by side. Only when cards and level
 * views have come to rest does the completed level appear. The routine then waits for the player
 * to collect and starts loading the home screen. Each step reads its figures from the booked win's
 * data, and nothing here changes a balance.
 */
#include "session/reward_flow.h"

#include <algorithm>

#include "board/piles/stock_payout.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "levels/data/level_data.h"
#include "rewards/win/level_win_popup_controller.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_tracking.h"

namespace session {
namespace {

using engine::Ref;
using telemetry::GuiPlace;

constexpr float bonusLevelPause = 1;

board::StockPayout PayoutOf(const BookedWin& win) {
  const std::shared_ptr<EndGameData>& data = win.data;
  // The lambda copies the shared pointer, so the data lives for as long as the payout may still
  // call it.
  const auto announceDeposit = [data] {
    Services::EventBus().PublishToAll(UnusedCardsCoinsRewarded{rules::Coins{data->CoinsEarnedFromStockpile}, data});
  };
  // The stock's own coins stay out of coinsEarnedBefore: 50 of the bonus level, 120 from cards and
  // 30 from streaks make 200.
  return {.coinsEarnedFromStockpile = data->CoinsEarnedFromStockpile,
          .coinsEarnedBefore = data->BonusLevelCoins() + data->CoinsEarnedFromCards + data->CoinsEarnedFromStreaks,
          .isSuperSugarRush = data->IsSuperSugarRush(),
          .announceDeposit = announceDeposit,
          .gameStartCost = win.gameStartCost};
}

base::Routine WaitForAllAnimationsToFinish(std::vector<Ref<board::CardController>> cards,
                                           std::vector<Ref<ILevelView>> views) {
  const auto isPresenting = [](const Ref<ILevelView>& view) { return view && view->IsPresentingRewards(); };
  while (true) {
    // A card is dropped for good once it is idle or gone, while the views are asked anew in each
    // frame.
    std::erase_if(cards, [](const auto& card) { return !card || !card->HasAnimationPending(); });
    if (cards.empty() && std::ranges::none_of(views, isPresenting)) co_return;
    co_yield base::nextFrame;
  }
}

}  // namespace

base::Routine RewardFlow(BookedWin win, Ref<board::MatController> mat, std::vector<Ref<ILevelView>> views) {
  const std::shared_ptr<EndGameData> data = win.data;
  const auto popup = rewards::LevelWinPopupController::Show(data, win.ofFeatures);
  // Kept and awaited only after the popup's first part has been called, so that the two can
  // overlap.
  const framework::IAsync<> cashingIn = mat->StockPile().PlayEndGameSequence(PayoutOf(win));
  popup->PlayAnimationPart1(data->CoinsEarnedFromStockpile, mat->StockPile().GetUiWorldSpaceCenterPosition());
  co_yield cashingIn;
  co_yield WaitForAllAnimationsToFinish(mat->GetAllCardControllers(), views);
  if (data->LevelData->Type == rules::LevelType::Bonus) co_yield engine::Wait::Seconds(bonusLevelPause);

  Services::EventBus().PublishToAll(RewardFlowStartedEvent{});
  telemetry::TrackCoreGuiShown(Services::Tracking(), GuiPlace::LevelWin);
  popup->TriggerPopupShownOrHiddenAudioEvent(true);
  audio::AudioEvents::ConfettiStart.Trigger();
  co_yield popup->ShowCompletedInfo();
  co_yield popup->Collect();

  audio::AudioEvents::ConfettiStop.Trigger();
  telemetry::TrackCoreGuiInteraction(Services::Tracking(), GuiPlace::LevelWin,
                                     telemetry::GuiElement::CollectRewardsButton);
  // This routine goes with the level scene; the popup stays.
  scenes::OSceneManager::LoadMetaAsync(data).Finally([popup](const auto&) {
    // Loading may end after the popup has gone, hence the check.
    if (popup) popup->TriggerPopupShownOrHiddenAudioEvent(false);
  });
}

}  // namespace session
