/*
 * Answers questions that telemetry and the error popup ask through their interfaces. Neither class
 * keeps state: a call goes straight to the service, scene manager or session function that knows
 * the answer, so it reflects the moment of the call. The methods that go through Services
 * therefore need those services registered.
 */
#include "app/game_facts.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/progression/area_content.h"
#include "economy/payments/payments.h"
#include "scenes/scene_manager.h"
#include "scenes/scene_names.h"
#include "sdk/host/identity_provider.h"
#include "session/level_session_service.h"
#include "session/replay.h"
#include "telemetry/feature_facts.h"

namespace app {

using scenes::OSceneManager;
using telemetry::FeatureFacts;

int32_t TrackingFacts::LevelOrdinal() const {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

int64_t TrackingFacts::GameRoundId() const {
  return session::CurrentGameRoundId();
}

bool TrackingFacts::IsInMetaScene() const {
  return OSceneManager::IsInMeta();
}

// Asks the payments code, not the inventory service.
int64_t TrackingFacts::RealBalance(rules::ItemType item) const {
  return economy::BalanceAfterPayments(item);
}

// 0 as long as NoAreas is the registered IAreaContent.
int32_t TrackingFacts::AreaIndex() const {
  return Services::GetService<progression::IAreaContent>().AreaIndex();
}

std::string TrackingFacts::AreaName(int32_t index) const {
  return FeatureFacts::Get().areaName(index);
}

int32_t TrackingFacts::StakeMultiplier() const {
  return FeatureFacts::Get().stakeMultiplier();
}

void TrackingFacts::AppendCatchTheTrollDetails(base::JsonObjectBuilder& details) const {
  FeatureFacts::Get().appendCatchTheTrollDetails(details);
}

// Empty when no booster is active. The remaining time is read per kind at this moment, so the
// result is a snapshot.
std::vector<TrackingFacts::ActiveBooster> TrackingFacts::ActiveBoosters() const {
  const economy::ITimeLimitedBoostersService& boosters = Services::TimeLimitedBoostersService();
  std::vector<ActiveBooster> active;
  for (const auto kind : boosters.GetActivatedTimeLimitedBoosters())
    active.push_back({kind, boosters.GetRemainingTime(kind)});
  return active;
}

// GetDuration counts in minutes: 15 becomes a quarter of an hour.
base::TimeSpan TrackingFacts::BoosterDuration(rules::ItemType item) const {
  return base::TimeSpan::FromMinutes(Services::TimeLimitedBoostersService().GetDuration(item));
}

std::string ErrorReportSource::SceneName() const {
  return scenes::GetSceneName(OSceneManager::GetCurrentScene());
}

int64_t ErrorReportSource::CoreUserId() const {
  return Services::Identity().GetCoreUserId();
}

bool ErrorReportSource::IsLoadingSceneInProgress() const {
  return OSceneManager::IsLoadingSceneInProgress();
}

std::optional<std::string> ErrorReportSource::JsonReplayOfCurrentGame() const {
  const std::optional<session::ReplayData> replay = session::ReplayUtilities::TryGetReplayForCurrentGame();
  // The string is wrapped in an optional because the two branches need a common type; without a
  // replay the caller gets nullopt, not an empty text.
  return replay ? std::optional(session::ReplayDataSerializer::Serialize(*replay)) : std::nullopt;
}

void ErrorReportSource::ReplayGame(std::string_view json) {
  session::ReplayUtilities::ReplayGame(session::ReplayDataSerializer::Deserialize(json));
}

}  // namespace app
