/*
 * Bus subscriptions keep a running token count for the level in play, and a game start sets it
 * back to zero. At the end of a level the reason decides what is added to that count, and the
 * multiplier of the level's starting options scales the sum. The callback hears of wins alone,
 * while the public calculation answers for other endings too.
 */
#include "features/cup/cup_tokens.h"

#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "kit/counting.h"
#include "levels/data/level_data.h"
#include "rules/cards/card.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"

namespace cup {

using levels::FinishedGameReasonType;

RavUriroTournamentTokenCollection::RavUriroTournamentTokenCollection(framework::IEventBus& bus,
                                                                     RavUriroTournamentTokenCollectionSettings amounts)
    : settings(std::move(amounts)) {
  subscriptions += bus.Listen<session::GameStartEvent>([this] {
    cardClearedCounter = 0;
    tokensDuringLevel = 0;
  });
  subscriptions +=
      kit::ListenToCount<rules::StreakCompletedEvent>(bus, [this](const rules::StreakCompletedEvent& event) {
        tokensDuringLevel += settings.TokensForStreakType(event.StreakType);
      });
  // The counter goes up before the lookup, so the first card cleared asks for ordinal 1 and the
  // second for ordinal 2.
  subscriptions += kit::ListenToCount<rules::CardClearedEvent>(
      bus, [this] { tokensDuringLevel += settings.TokensForCardOrdinalRemovedFromTableau(++cardClearedCounter); });
  subscriptions += bus.Listen<&RavUriroTournamentTokenCollection::OnGameEnd>(this);
}

int32_t RavUriroTournamentTokenCollection::GameRoundTokensCalculation(const session::EndGameData& data) const {
  return TokensBeforeTheStake(data) * data.LevelData->StartingGameOptions->Multiplier;
}

// With 5 tokens counted on the way, Quit and Retry give 5. A win adds the amount for its
// difficulty and one for each stock card, so 2 and 1 make 8, or 16 at a multiplier of 2. Other
// reasons give 0.
int32_t RavUriroTournamentTokenCollection::TokensBeforeTheStake(const session::EndGameData& data) const {
  if (data.Reason == FinishedGameReasonType::Quit || data.Reason == FinishedGameReasonType::Retry) {
    return tokensDuringLevel;
  }
  if (data.Reason != FinishedGameReasonType::Win) return 0;
  int32_t tokens = tokensDuringLevel + settings.TokensForLevelWin(data.UserFacingLevelDifficulty);
  for (const auto& card : data.StockPile) tokens += settings.TokensForCardLeftInStockPile(card->Type());
  return tokens;
}

void RavUriroTournamentTokenCollection::OnGameEnd(const session::GameEndEvent& event) {
  // Calling an empty std::function throws, so a win with no listener set ends here.
  if (event.Data->Reason != FinishedGameReasonType::Win || !OnLevelTokensCounted) return;
  OnLevelTokensCounted(GameRoundTokensCalculation(*event.Data));
}

}  // namespace cup
