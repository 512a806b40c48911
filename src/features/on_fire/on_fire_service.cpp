#include "features/on_fire/on_fire_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/type.h"
#include "contracts/scenes/application_events.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "features/stake/betup_settings.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "kit/home/next_level.h"
#include "kit/waits.h"
#include "levels/data/level_data.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/boosters/booster_levels.h"

namespace on_fire {
namespace {

const player_data::ServerSectionOf<OnFireUserData> section(&player_data::AllPlayerDataDto::onFireUserDataDto);

}  // namespace

DESCRIBE(OnFireUserData) {
  type.FIELD(Stage).FIELD(EventId);
}

bool IsNextLevelABonusOrALesson() {
  const auto level = kit::TryGetNextLevel();
  if (!level) return false;
  return level->Type == rules::LevelType::Bonus || rewards::HasCoreTutorial(*level);
}

OnFireStanding IOnFireService::Standing() const {
  return {.eventId = EventId(),
          .remaining = Remaining(),
          .requiredMultiplier = Settings::OnFire().requiredBetupMultiplier,
          .stages = Settings::OnFire().numberOfStages,
          .stage = Stage()};
}

OnFireService::OnFireService(framework::Persisted<OnFireUserData> data, OnFireSettings& settings,
                             const base::ITimeProvider& time)
    : ServiceWithPersistedData(data), settings(settings), schedule(settings.schedule, time), past(data) {}

base::Routine OnFireService::Start() {
  co_yield kit::WaitForThePlayer();
  CheckTheRequiredMultiplier();
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<&OnFireService::OnGameStart>(this);
  subscriptions += bus.Listen<&OnFireService::OnGameEnd>(this);
  subscriptions += bus.Listen<scenes::ApplicationQuitEvent>([this] { OnApplicationQuit(); });
}

void OnFireService::CheckTheRequiredMultiplier() {
  const stake::BetupSettings& stakes = Settings::Betup();
  if (stakes.tiers.empty() || stakes.IsMultiplierInTiers(settings.requiredBetupMultiplier)) return;
  framework::Log::Info(
      fmt::format("OnFirePrePlayLevelPopupWidget: Required Betup Multiplier {} is not in Betup Settings tiers. "
                  "Using max tier instead.",
                  settings.requiredBetupMultiplier));
  settings.requiredBetupMultiplier = stakes.tiers.back().multiplier;
}

std::vector<rules::InventoryItem> OnFireService::Boosters() const {
  if (phase != Phase::Unlocked) return {};
  return settings.GetBoostersForStage(Stage());
}

void OnFireService::SetStage(int32_t stage) {
  Data().EventId = EventId();
  SaveStage(stage);
}

void OnFireService::SaveStage(int32_t stage) {
  Data().Stage = std::max(0, std::min(stage, settings.numberOfStages));
  SavePersistedData();
}

void OnFireService::Tick() {
  if (!IsInitialized() || !kit::IsAtHome()) return;
  // A game that slept from one weekend to the next has seen no weekday in between.
  if (!schedule.IsActiveNow() || (Unlocked() && Data().EventId != EventId())) phase = Phase::Disabled;
  if (phase == Phase::Disabled) {
    EndOldEvent();
    if (schedule.IsActiveNow()) phase = Phase::Locked;
  }
  if (phase == Phase::Locked && MayUnlock()) Unlock();
}

// It owes nothing, so the streak may always come back if the date was wrong.
void OnFireService::EndOldEvent() {
  const int64_t oldId = Data().EventId;
  if (oldId == 0 || !(schedule.HasRunOut(oldId) || schedule.IsFromAWrongDate(oldId))) return;
  past.PutAside(oldId);
  UpdatePersistedData(OnFireUserData{});
  Services::EventBus().PublishToAll(OnFireEndedEvent{oldId});
}

bool OnFireService::MayUnlock() const {
  if (Services::LevelProgression().LevelOrdinal() < settings.availableFromLevel) return false;
  return isForcedByTutorial || Services::Tutorials().HasFinishedTutorial(onFireTutorialId);
}

void OnFireService::Unlock() {
  phase = IsNextLevelABonusOrALesson() ? Phase::Paused : Phase::Unlocked;
  if (Data().EventId == EventId() || past.GoOn(EventId())) return;
  SetStage(0);
  Services::EventBus().PublishToAll(OnFireStartedEvent{EventId()});
  // An arrival at home looks for a lesson by itself.
  if (kit::IsIdleAtHome()) Services::Tutorials().TryEnterTutorialState();
}

void OnFireService::OnGameStart(const session::GameStartEvent& event) {
  if (phase != Phase::Unlocked) return;
  gameIsStarted = true;
  betupMultiplier = event.Multiplier;
  if (betupMultiplier < settings.requiredBetupMultiplier && Stage() > 0) LoseTheStreak(OnFireLostReason::BetTier);
}

void OnFireService::OnGameEnd(const session::GameEndEvent& event) {
  if (std::exchange(gameIsStarted, false)) {
    const bool isWon = event.Data->Reason == session::FinishedGameReasonType::Win;
    if (isWon && betupMultiplier >= settings.requiredBetupMultiplier) {
      SaveStage(Stage() + 1);
    } else if (Stage() > 0) {
      LoseTheStreak(OnFireLostReason::Lose);
    }
  }
  if (Unlocked()) phase = IsNextLevelABonusOrALesson() ? Phase::Paused : Phase::Unlocked;
}

void OnFireService::OnApplicationQuit() {
  if (gameIsStarted) LoseTheStreak(OnFireLostReason::AppQuit);
}

void OnFireService::LoseTheStreak(OnFireLostReason reason) {
  Services::EventBus().PublishToAll(
      OnFireLostEvent{EventId(), settings.requiredBetupMultiplier, Stage(), betupMultiplier, reason});
  SaveStage(0);
}

}  // namespace on_fire
