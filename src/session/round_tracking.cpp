// What is tracked of a round, from its start to its end.

#include <fmt/core.h>

#include "base/numbers.h"
#include "board/mat/mat_events.h"
#include "contracts/economy/level_economy.h"
#include "contracts/economy/streak_reward_type.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "contracts/settings.h"
#include "levels/data/level_data.h"
#include "levels/dynamic_difficulty.h"
#include "rules/cards/card.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/simulator_events.h"
#include "session/win_booking.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_builder.h"
#include "telemetry/tracking_event_forwarder.h"
#include "telemetry/tracking_facts.h"
#include "telemetry/tracking_rows.h"

namespace session {
namespace {

using namespace telemetry;
using rules::CardType;

// Links the two ends of a round: TrackGameStart saves the balance under this key, and TrackGameEnd
// reads it back to work out the coins earned.
constexpr std::string_view coinsAtStartKey = "NumCoinsAtGameStart";

TrackingEventForwarder& Round() {
  return Services::GetService<TrackingEventForwarder>();
}

// Reads the balance at the moment of the call, so the same function gives the starting coins in
// TrackGameStart and the final ones in TrackGameEnd.
int64_t Coins() {
  return Services::TrackingFacts().RealBalance(rules::ItemType::Coins);
}

// Of the level the player stands on now. Once a win is booked that is already the next one, so
// events about a finished game take the ordinal from its EndGameData.
int32_t LevelOrdinal() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

bool IsPastTheMainLevels() {
  return Services::CurrentLevelProgression().ProgressionType() != levels::LevelProgressionType::Main;
}

// How often each kind occurs, in the order of first appearance.
template <class Kind>
struct Tally {
  // Looks each value up among the kinds found so far. For {Coins, Cards, Coins} it ends with kinds
  // {Coins, Cards} and counts {2, 1}. An empty input leaves both lists empty.
  explicit Tally(const std::vector<Kind>& all) {
    for (const Kind kind : all) {
      // For a kind not seen before, find returns the end, so place equals the size. After the two
      // push_backs the same index points at the new entry, and the increment below serves both
      // cases.
      const auto place = static_cast<size_t>(std::ranges::find(kinds, kind) - kinds.begin());
      if (place == kinds.size()) {
        kinds.push_back(kind);
        counts.push_back(0);
      }
      ++counts[place];
    }
  }

  // Parallel to counts: the same index means the same kind, so both lists must grow together.
  std::vector<Kind> kinds;
  std::vector<int32_t> counts;
};

// Whatever is neither booster nor blocker, so TrackLevelInfo can split a level's cards into three
// lists without leaving a card out.
bool IsOrdinary(CardType type) {
  return !rules::IsBooster(type) && !rules::IsBlocker(type);
}

// Filters the level's cards by type, tallies them, and writes one group for each type. Two cards
// of type A and one of type B give "(A, 2)" and "(B, 1)", in the order in which the level first
// names them.
std::string CardCounts(const levels::LevelData& level, bool (*isWanted)(CardType)) {
  std::vector<CardType> types;
  for (const levels::CardData& card : level.Cards()) {
    if (isWanted(card.Definition.type)) types.push_back(card.Definition.type);
  }
  const Tally tally(types);
  std::vector<std::string> groups;
  for (size_t i = 0; i < tally.kinds.size(); ++i) {
    groups.push_back(fmt::format("({}, {})", base::TextOf(tally.kinds[i]), tally.counts[i]));
  }
  return Listed(groups);
}

// Pairs each running booster with its remaining time in whole seconds, so 89.6 seconds are
// reported as 90.
std::string RunningPregameBoosters() {
  const auto& boosters = Services::TimeLimitedBoostersService();
  std::vector<std::string> running;
  for (const economy::TimeLimitedBooster booster : boosters.GetActiveTimeLimitedBoosters()) {
    // The coin reward shares the service with the boosters but is left out of this list.
    if (booster == economy::TimeLimitedBooster::CoinReward) continue;
    const int32_t seconds = base::RoundToInt(boosters.GetRemainingTime(booster).TotalSeconds());
    running.push_back(fmt::format("({}, {})", base::TextOf(booster), seconds));
  }
  return Listed(running);
}

void TrackGameStart(const GameStartEvent& start) {
  // Must happen at the start of the round, before the player can spend or earn, because
  // TrackGameEnd subtracts this amount. It is stored as text and parsed again there.
  SaveTrackingData(coinsAtStartKey, base::TextOf(Coins()));
  auto& progression = Services::CurrentLevelProgression();
  const auto& prices = Settings::Get<economy::ILevelEconomy>();
  const auto& facts = Services::TrackingFacts();
  const auto level = progression.LevelData();
  // The level's cost is reported only if this round was entered by paying the fee; with any other
  // admittance it is 0, even where the level has a price.
  const bool hasPaid = start.Admittance == levels::Admittance::EntryFee;
  Services::Tracking().TrackEvent(AutoCompletingBuilder::PellarDuvedodozGameStart3({
      .clientTimestamp = Services::TimeProvider().GetUnixTimeInMilliseconds(),
      .levelId = level->LevelId(),
      .levelOrdinal = LevelOrdinal(),
      .gameRoundId = start.GameRoundId,
      .gameSeed = start.Seed,
      .levelCost = hasPaid ? static_cast<int32_t>(progression.LevelEntryFee().Amount()) : 0,
      .startingCoins = static_cast<int32_t>(Coins()),
      .undoCost = static_cast<int32_t>(prices.GetUndoCost(1).Amount()),
      .wildcardCost = static_cast<int32_t>(prices.GetWildCardCost(1).Amount()),
      .p5Cost = static_cast<int32_t>(prices.GetEGPCost(1).Amount()),
      .gameType = base::TextOf(LevelTypeToTrackingLevelType(level->Type)),
      .currentPostcard = facts.AreaName(facts.AreaIndex()),
      .preGameBoosters = Listed(start.PregameBoosters),
      .cardsInStockpile = start.CardsInStockPile,
      .cardsInTableau = start.CardsInTableau,
      .lollipopHammerCost = static_cast<int32_t>(prices.GetLollipopCost(1).Amount()),
      .hardLevelLabel = GetHardLevelLabelForTracking(progression.UserFacingLevelDifficulty()),
      .isLiveOps = IsPastTheMainLevels(),
  }));
}

// Builds the event from groups of values whose order gives them their meaning. Inserting a value
// in the middle would shift those that follow it.
void TrackLevelInfo(const GameStartEvent& start) {
  auto& progression = Services::CurrentLevelProgression();
  const auto level = progression.LevelData();
  Generic info("game_start", "game_level_info");
  info.With({level->LevelId(), LevelOrdinal(), Round().GameRoundId()});
  info.With({GetHardLevelLabelForTracking(progression.UserFacingLevelDifficulty())});
  info.With(
      {CardCounts(*level, IsOrdinary), CardCounts(*level, rules::IsBlocker), CardCounts(*level, rules::IsBooster)});
  info.With({RunningPregameBoosters(), start.Multiplier});
  // These values bring their own positions, so they are placed with At instead of being appended,
  // and the order of the loop doesn't matter.
  for (const LevelInfoValue* value : LevelInfoValue::All()) info.At(value->position, value->text());
  info.Track(Services::Tracking());
}

// The counters live in the forwarder and outlast a round, so they are cleared here first;
// otherwise the last round's draws and streaks would count in this one.
void OnGameStart(const GameStartEvent& start) {
  Round().longestNoLuckDrawCounter = {};
  Round().mostStreaksInARowCounter = {};
  TrackGameStart(start);
  TrackLevelInfo(start);
}

// The streak counts are listed without their kinds, in the order in which each kind first occurred
// in the game.
void TrackOutOfCards(const OutOfCardsEvent& event) {
  const EndGameData& game = *event.Data;
  // The data holds the total and the face-up part, so the face-down part is the difference: 10
  // cards left with 4 face up give {4, 6}.
  const std::array faceUpAndDown{game.CardsLeftFaceUpOnTableau,
                                 game.CardsLeftOnTableau - game.CardsLeftFaceUpOnTableau};
  Generic("end_game", "empty_deck", 2)
      .With({game.GameRoundId, game.LevelOrdinal, Round().CountOutOfCards(), Coins()})
      .With({Round().longestNoLuckDrawCounter.LongestNoLuckDrawCount(), Listed(Tally(game.Streaks).counts)})
      .With({game.TimesWildcardPlayed, game.TimesUndoPlayed, game.TimesUsedBuyButton, Joined(game.PregameBoostersUsed)})
      .With({game.CardsLeftOnTableau, game.Stars(), game.NumberOfHoldSlotMisses, game.NumberOfTableauCardMisses})
      .With({Listed(faceUpAndDown)})
      .Track(Services::Tracking());
}

// After a win, BookWin has already raised the level and paid the rewards when it publishes this
// event. That is why ordinal and difficulty come from the game's data and not from the current
// progression, and why the balance is compared with the saved one.
void TrackGameEnd(const GameEndTrackingEvent& event) {
  const EndGameData& game = *event.Data;
  // Tallied once for two fields: streakTypes and numberStreaks match entry by entry.
  const Tally streaks(game.Streaks);
  // With 500 coins saved and 620 now, 120 were earned; a player who spent more than the round
  // brought gets a negative number. If no number can be read back, 0 stands in for the start.
  const int64_t coinsAtStart = base::ParseInt64(GetSavedTrackingData(coinsAtStartKey)).value_or(0);
  Services::Tracking().TrackEvent(AutoCompletingBuilder::PellarDuvedodozGameEnd4({
      .clientTimestamp = Services::TimeProvider().GetUnixTimeInMilliseconds(),
      .levelId = game.LevelData->LevelId(),
      .levelOrdinal = game.LevelOrdinal,
      .gameRoundId = game.GameRoundId,
      .gameEndReason = static_cast<int32_t>(game.ToGameEndReason()),
      .coinsEarned = static_cast<int32_t>(Coins() - coinsAtStart),
      .wildcardsPlayed = game.TimesWildcardPlayed,
      .undoPlayed = game.TimesUndoPlayed,
      .p5Played = game.TimesUsedBuyButton,
      .holdPlayed = game.TimesHoldPlayed,
      .levelDuration = WholeSeconds(game.MatchDuration),
      .cardsLeftOnTable = game.CardsLeftOnTableau,
      .cardsLeftInDeck = game.CardsLeftInStockpile,
      .streakTypes = Listed(streaks.kinds),
      .numberStreaks = Listed(streaks.counts),
      .coinsEarnedStreaks = game.CoinsEarnedFromStreaks,
      .rewardStars = game.Stars(),
      .rewardEnergy = 1,
      .longestNoLuckDraw = Round().longestNoLuckDrawCounter.LongestNoLuckDrawCount(),
      .mostStreakInRow = Round().mostStreaksInARowCounter.GetMostStreaksInARowCount(),
      .preGameBoostersUsed = Listed(game.PregameBoostersUsed),
      .riggedCards = game.RiggedCards,
      .holdslotHints = game.NumberOfHoldSlotMisses,
      .tableauhints = game.NumberOfTableauCardMisses,
      .lollipopHammersUsed = game.TimesLollipopHammerUsed,
      .hardLevelLabel = GetHardLevelLabelForTracking(game.UserFacingLevelDifficulty),
      .isLiveOps = IsPastTheMainLevels(),
  }));
}

// Coins give their amount, and the other kinds give the number of matching cards. A Cards reward
// that holds two regular cards and one wild card counts as 2, because each case looks for one card
// type only.
int64_t StreakAmount(const rules::StreakReward& reward) {
  const auto cardsOf = [&reward](CardType type) {
    return std::ranges::count_if(reward.CardsReward, [type](const auto& card) { return card->Type() == type; });
  };
  switch (reward.RewardType) {
    case rules::StreakRewardType::Coins:
      return reward.CoinsReward.Amount();
    case rules::StreakRewardType::Cards:
      return cardsOf(CardType::RegularCard);
    case rules::StreakRewardType::Wildcard:
      return cardsOf(CardType::WildCard);
    case rules::StreakRewardType::Colorbomb:
      return cardsOf(CardType::ColorBombCard);
  }
  // Reached only with a reward type that has no case above, so a new type needs its own case
  // before it can be tracked.
  throw base::ArgumentOutOfRangeError("RewardType", base::TextOf(reward.RewardType));
}

// Together with the reset in OnCardDrawn this measures streaks completed between two drawn cards:
// three streaks, a draw and one more streak make runs of 3 and 1.
void OnStreakCompleted(const rules::StreakCompletedEvent& streak) {
  Round().mostStreaksInARowCounter.IncreaseCount();
  Generic("streak_rewards", "streak_rewards")
      .With({"1", Round().GameRoundId(), LevelOrdinal()})
      .With({economy::ToRewardType(streak.Reward.RewardType), StreakAmount(streak.Reward)})
      .With({streak.StreakType, streak.CompletedStreaks})
      .Track(Services::Tracking());
}

// TrackGameEnd reads counters that the handlers in this file change. The events a show still holds
// back, such as a completed streak, are therefore handed over before the win is booked, or the end
// of the round would be tracked without them.
void OnLastCallToCount(const LastCallToCountEvent& call) {
  Round().TrackAhead(call.HeldBack);
}

// Sends the values together with a legend that maps each name to its position. The eight names
// must keep the order of the eight values in the two With calls, five in the first and three in
// the second.
void TrackDynamicDifficulty(const levels::DynamicDifficultyAppliedEvent& event) {
  TrackingBuilder legend;
  int32_t position = 0;
  for (const char* name : {"ordinal", "gameRoundId", "loss_number", "days_away", "hll", "applied_rigging",
                           "egp_applied", "reason_applied"}) {
    // Incremented before use, so positions begin at 1: "ordinal" gets 1 and "reason_applied" gets
    // 8.
    legend.WithProperty(name, ++position);
  }
  Generic("dynamic_difficulty", "dd_applied")
      .With({LevelOrdinal(), Round().GameRoundId(), event.Failures, event.Days, event.Difficulty})
      .With({Listed(event.RiggingChances), event.EgpRigging, event.Reason})
      .At(15, legend.ToString())
      .Track(Services::Tracking());
}

// A draw lengthens the run of draws without luck and ends the run of streaks.
void OnCardDrawn(const rules::CardDrawnEvent&) {
  Round().longestNoLuckDrawCounter.IncreaseCount();
  Round().mostStreaksInARowCounter.ResetCount();
}

void OnUndo(const rules::UndoActionExecutedEvent&) {
  Round().longestNoLuckDrawCounter.DecreaseCount();
}

// One body for two events: a chance to play that was missed and a click on a tableau card both
// close the current run of draws.
template <class Event>
void OnLuckyDraw(const Event&) {
  Round().longestNoLuckDrawCounter.CalculateLongestNoLuckDraw();
}

// A row holds no event name, only the handler, whose parameter type tells which event it takes.
// OnLuckyDraw therefore appears once for each of its two events. A handler without a row here
// would not be called, as nothing else in this file calls one.
const TrackingRow rows[] = {
    {&OnGameStart, 0},
    {&TrackOutOfCards, 0},
    {&TrackGameEnd, 0},
    {&OnStreakCompleted, 0},
    {&OnLastCallToCount, 0},
    {&TrackDynamicDifficulty, 0},
    {&OnCardDrawn, 0},
    {&OnUndo, 0},
    {&OnLuckyDraw<rules::MissedOpportunityToPlayCardEvent>, 0},
    {&OnLuckyDraw<board::CardInTableauClickedEvent>, 0},
};

}  // namespace
}  // namespace session
