/*
 * Holds one play of a level. The constructor deals the level into a simulator, draws the coins
 * that a win pays, and subscribes to the requests that can end the play. A request goes through
 * Finish, which checks it, builds the end data and hands it to OnGameFinished; the play is over
 * only when the receiver calls TryEnd. Deal has to come first, since the coins are drawn from the
 * simulator's own generator and the listeners ask for its state.
 */
#include "session/duvedodoz_logic.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "levels/dynamic_difficulty.h"
#include "levels/level_converter.h"
#include "player_data/settings/simulator_settings.h"
#include "rules/events/booster_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/level_feature.h"
#include "session/level_outcome.h"

namespace session {
namespace {

using rules::DuvedodozSimulator;

// A simulator with what it only refers to, so that the last of its holders may be anybody.
struct EquippedSimulator {
  std::shared_ptr<board::EventStalling> stalling;
  std::unique_ptr<economy::TransactionContextProvider> contexts;
  // Must stay the last member. Members are destroyed in reverse order, so the simulator goes while
  // the stalling and the contexts that it refers to still exist.
  std::optional<DuvedodozSimulator> simulator;
};

rules::StickerPacks StickerPacksOf(const levels::StartingGameOptions& options) {
  rules::StickerPacks packs;
  // Having no sticker rewards is no error; the simulator then gets an empty list.
  if (!options.StickerRewards) return packs;
  for (const economy::SingleReward& reward : *options.StickerRewards) {
    packs.emplace_back(economy::ToItemType(reward.type), reward.amount);
  }
  return packs;
}

void AnnounceReadyWildcard() {
  if (!Services::Tutorials().IsWildcardLessonDue()) audio::AudioEvents::WildcardReadyToBePlayedEvent.Trigger();
}

}  // namespace

DuvedodozLogic::DuvedodozLogic(std::shared_ptr<levels::LevelData> levelToPlay, int32_t levelOrdinal,
                               int64_t gameRoundId)
    : level(std::move(levelToPlay)), gameRoundId(gameRoundId), startingTime(base::Clock::Now()) {
  framework::IEventBus& bus = Services::EventBus();
  bus.PublishToAll(GameRoundIdCreatedEvent{gameRoundId});
  try {
    Deal(levelOrdinal);
  } catch (const std::exception& error) {
    throw base::InvalidDataError(
        fmt::format("Level {} ({}) cannot be dealt: {}", levelOrdinal, level->assetName, error.what()));
  }
  levelRewardCoins = CalculateLevelWonCoins();

  subscriptions += bus.Listen<rules::SimulatorStartedEvent>([this] { isPaused = false; });
  subscriptions += bus.Listen<rules::WildcardReadyToBePlayedEvent>([] { AnnounceReadyWildcard(); });
  ListenForTheEnd();
}

DuvedodozLogic::~DuvedodozLogic() {
  // Disposed of explicitly, because others may share the simulator through the game data and keep
  // it alive after the logic.
  game.simulator->Dispose();
}

void DuvedodozLogic::Deal(int32_t levelOrdinal) {
  const auto equipped = std::make_shared<EquippedSimulator>();
  // The simulator publishes to this object's bus instead of the shared one, which lets the mat
  // hold events back.
  equipped->stalling = std::make_shared<board::EventStalling>(Services::EventBus());
  equipped->contexts = std::make_unique<economy::TransactionContextProvider>(gameRoundId);

  const auto settings = Services::DynamicDifficulty().ApplyDynamicDifficultySettings(Settings::Simulator().Shared());
  // The setup refers to the stalling and the contexts, so both must exist before it, and at an
  // address that stays put; hence the shared allocation.
  const rules::SimulatorSetup setup{.eventBus = equipped->stalling->SimulatorBus(),
                                    .cache = Services::Cache(),
                                    .inventory = Services::Inventory(),
                                    .transactionContextProvider = *equipped->contexts,
                                    .levelOrdinal = levelOrdinal,
                                    .logWriter = Services::TryGetService<framework::ILogWriter>(),
                                    .clock = &Services::TimeProvider(),
                                    .stickers = StickerPacksOf(*level->StartingGameOptions),
                                    .isACollectionsCardPackOffered = LevelFeature::Any(&LevelFeature::OffersCardPack)};
  equipped->simulator.emplace(levels::LevelConverter::Convert(*level, settings, levelOrdinal), setup);

  game.stalling = equipped->stalling;
  // An aliasing pointer: it points at the simulator but owns the whole EquippedSimulator, so any
  // holder keeps the stalling and the contexts alive too.
  game.simulator = {equipped, &*equipped->simulator};
  game.difficulty = level->Difficulty;
}

// The draw comes from the stream that deals, so a seed always pays the same, and deals the same cards after it.
int32_t DuvedodozLogic::CalculateLevelWonCoins() {
  const economy::EconomySettings& economy = Settings::Economy();
  // Meant for one call per play. Another would move the random stream on, and with it the cards
  // that are dealt later.
  const float factor = Simulator().CardGenerator().GenerateRandomNumber(economy.levelWonCoinsRewardFactorLow,
                                                                        economy.levelWonCoinsRewardFactorHigh);
  const auto entryFee = static_cast<float>(economy.GetGameStartCost().Amount());
  // The fraction is cut off before multiplying. With a fee of 100, a factor of 1.257 and a
  // multiplier of 3, 125.7 becomes 125 and the level pays 375, not 377.
  return Simulator().LevelData().Multiplier * static_cast<int32_t>(factor * entryFee);
}

void DuvedodozLogic::ListenForTheEnd() {
  using enum FinishedGameReasonType;
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<EndGameRequestedEvent>([this] { Finish(Quit); });
  subscriptions += bus.Listen<CheatLoseGameEvent>([this] { Finish(Quit); });
  subscriptions += bus.Listen<RetryLevelRequestedEvent>([this] { Finish(Retry); });
  // The one request that finishes as a win. The cheat below just sets the simulator's state to Won
  // and does not call Finish.
  subscriptions += bus.Listen<ExitControllerDelayedWonEvent>(
      [this](const ExitControllerDelayedWonEvent& event) { Finish(Win, event.CausedByCheat); });
  subscriptions += bus.Listen<CheatWinGameEvent>([this] {
    if (!hasEnded && !IsWon()) Simulator().SetSimulatorState(rules::SimulatorState::Won, true);
  });
}

bool DuvedodozLogic::IsGameRunning() const {
  // The flag falls when SimulatorStartedEvent arrives here, while HasStarted asks the simulator
  // itself; both must agree.
  return !isPaused && Simulator().HasStarted();
}

bool DuvedodozLogic::IsWon() const {
  return Simulator().State() == rules::SimulatorState::Won;
}

bool DuvedodozLogic::CanEnd(FinishedGameReasonType reason) const {
  // The two sides must match: a quit after the win compares true with false and is refused, and so
  // is a win reported before the simulator is in its Won state.
  return !hasEnded && IsWon() == (reason == FinishedGameReasonType::Win);
}

bool DuvedodozLogic::TryEnd(FinishedGameReasonType reason) {
  // Asked again here, because the level may have been won between the report by Finish and the
  // player's answer.
  if (!CanEnd(reason)) return false;
  hasEnded = true;
  return true;
}

void DuvedodozLogic::Finish(FinishedGameReasonType reason, bool wasCheating) {
  // Leaves hasEnded alone, as the receiver may merely ask the player. One play can therefore
  // report several wishes to quit.
  if (!CanEnd(reason) || !OnGameFinished) return;
  OnGameFinished(IsWon() ? WinData(wasCheating) : BuildEndgameData(reason, wasCheating));
}

std::shared_ptr<EndGameData> DuvedodozLogic::WinData(bool wasCheating) {
  // The cheat flag counts at the first call; later callers get the data built then, whatever they
  // pass.
  if (!winData) winData = BuildEndgameData(FinishedGameReasonType::Win, wasCheating);
  return winData;
}

std::shared_ptr<EndGameData> DuvedodozLogic::BuildEndgameData(FinishedGameReasonType endReason,
                                                              bool wasCheating) const {
  levels::ILevelProgressionService& progression = Services::CurrentLevelProgression();
  auto data = std::make_shared<EndGameData>();
  data->Reason = endReason;
  data->Cheated = wasCheating;
  data->GameRoundId = gameRoundId;
  data->MatchDuration = base::Clock::Now() - startingTime;
  data->LevelData = level;
  // Read from the progression at the time of the call, not from the ordinal given to the
  // constructor. Data built after the progression has moved on would name another level.
  data->LevelIndex = progression.LevelIndex();
  data->LevelOrdinal = progression.LevelOrdinal();
  data->UserFacingLevelDifficulty = progression.UserFacingLevelDifficulty();
  FillInStatistics(*data, Simulator());
  // The coins were fixed in the constructor, so each snapshot of one play starts from the same
  // sum, while the statistics follow the simulator.
  FillInRewards(*data, Simulator(), levelRewardCoins);
  return data;
}

}  // namespace session
