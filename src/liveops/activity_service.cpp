/*
 * Keeps a saved list of activities in step with the game server. Requests come from a periodic
 * loop, from the updater's event handlers and from other callers; Fetch decides whether to load
 * now, later or after the current load. Load allows one request at a time, AskTheServer polls for
 * the answer, and Store parses it, saves a changed list and announces it. The updater keeps no
 * list and acts through IActivityService.
 */
#include "liveops/activity_service.h"

#include <algorithm>

#include "base/json.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/application_events.h"
#include "engine/core/frames.h"
#include "engine/platform/app.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/api/config_apis.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/ystra_service.h"

namespace liveops {
namespace {

using engine::App;
using engine::Frames;
using framework::ConsoleLog;
using player_data::PluginConfigDto;
using player_data::PluginConfigParameterDto;

constexpr base::TimeSpan Timeout{5 * base::ticksPerMinute};
constexpr base::TimeSpan Period{10 * base::ticksPerMinute};

base::Task<> Wait(base::TimeSpan span, base::CancelToken token) {
  return Frames::Delay(static_cast<float>(span.TotalSeconds()), token);
}

// Absent for a configuration that is no activity, or a broken one.
std::optional<Activity> ActivityIn(const PluginConfigDto& config) {
  const std::string name = config.name.value_or("");
  if (!name.starts_with("content_tle_") || !config.parameters) return std::nullopt;
  const auto payload = std::ranges::find_if(*config.parameters,
                                            [](const PluginConfigParameterDto& each) { return each.key == "payload"; });
  if (payload == config.parameters->end()) return std::nullopt;
  // Caught for one configuration at a time, so a broken entry doesn't cost the rest of the answer.
  try {
    return Activity::Parse(payload->value.value_or(""));
  } catch (const base::Error& error) {
    ConsoleLog::Warning("[ActivityService] " + name + " is left out: " + error.what());
    return std::nullopt;
  }
}

}  // namespace

// The server lists by the level in the player's record, so the first fetch comes after that has been sent.
base::Routine ActivityService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService, sdk::IDeviceInfoService,
                                           player_data::PlayerDataSyncService>();
  FetchPeriodically().Forget();
}

base::Task<> ActivityService::FetchPeriodically() {
  while (true) {
    Fetch(false);
    const base::DateTime asked = Services::TimeProvider().UtcNow();
    // Also as soon as the date has been set back, since another list goes with it.
    const auto isAnotherDue = [asked] {
      const base::TimeSpan age = Services::TimeProvider().UtcNow() - asked;
      // Asked at 12:00, the next is due at 12:10. If the date is set to 11:50, the age is -10
      // minutes and the loop goes on at once.
      return age < base::TimeSpan::Zero() || age >= Period;
    };
    co_await Frames::Until(isAnotherDue, life.Token());
  }
}

void ActivityService::Fetch(bool force) {
  const base::DateTime now = Services::TimeProvider().UtcNow();
  // After the date is set back, a load time in the future would give a negative age, which can't
  // exceed Timeout; dropping it allows an immediate load.
  if (lastLoad && *lastLoad > now) lastLoad.reset();
  if (force && isLoading) {
    // Load picks this up when it ends and calls Fetch(true) again.
    isAnotherLoadDue = true;
  } else if (force || !lastLoad || now - *lastLoad > Timeout) {
    Load().Forget();
  } else if (!delayedLoad) {
    LoadAfter(now - *lastLoad + Timeout).Forget();
  }
}

base::Task<> ActivityService::LoadAfter(base::TimeSpan delay) {
  delayedLoad = base::CancelSource::Linked({life.Token()});
  co_await Wait(delay, delayedLoad->Token());
  // Emptied before Load, which may return early: a leftover value would make Fetch take a delayed
  // load for pending.
  delayedLoad.reset();
  co_await Load();
}

base::Task<> ActivityService::Load() {
  // These exits come before any state changes, so an attempt without internet doesn't count as the
  // last load.
  if (life.IsCancelled() || isLoading || !Services::DeviceInfoService().GetHasInternetAccess()) co_return;
  isLoading = true;
  // Taken at the start, so a failed request also holds off unforced ones.
  lastLoad = Services::TimeProvider().UtcNow();
  try {
    co_await AskTheServer();
  } catch (const base::CancelledError&) {
    // Skips the lines below, which could start another load.
    throw;
  } catch (...) {
    ConsoleLog::Exception(std::current_exception());
  }
  isLoading = false;
  // A load has just ended, so one that is still waiting is dropped.
  if (const auto needless = std::exchange(delayedLoad, std::nullopt)) needless->Cancel();
  // isLoading must be false by now, or Fetch would only set the flag again and nothing would load.
  if (std::exchange(isAnotherLoadDue, false)) Fetch(true);
}

base::Task<> ActivityService::AskTheServer() {
  const auto& ystra = Services::GetService<sdk::IYstraService>();
  const player_data::ClientInfoDto client{Services::DeviceInfoService().GetCountryCode(), App::Version(),
                                          App::Platform()};
  const player_data::Answer<std::vector<PluginConfigDto>> answer;
  player_data::OstrelGamePluginApi(ystra.Sdk().JsonRpc(), ystra.ServerUrl())
      .GetContentPluginConfigs(client, answer.Accept(), answer.Refuse());
  co_await Frames::Until([&answer] { return answer.IsDone(); }, life.Token());
  // A refusal is only logged, and the saved list goes on serving.
  if (answer.IsSuccess()) co_return Store(answer.Result());
  const sdk::ErrorResult& error = answer.Refusal();
  ConsoleLog::Warning("[ActivityService] Loading Failure: " + base::TextOf(error.ErrorType) + " - " + error.Message +
                      "\n" + error.Data);
}

void ActivityService::Store(const std::vector<PluginConfigDto>& configs) {
  ActivityCatalog fresh;
  for (const PluginConfigDto& config : configs) {
    if (auto activity = ActivityIn(config)) fresh.activitiesTLE.push_back(std::move(*activity));
  }
  ConsoleLog::Info("[ActivityService] Loading Success: " + base::ToJson(fresh.activitiesTLE, base::levelJson));
  // An equal list isn't written again, but the event below goes out either way.
  if (!base::Equal(fresh, Catalog())) catalog.Update(std::move(fresh));
  Services::EventBus().Publish(ActivityCatalogUpdatedEvent{});
}

base::Routine ActivityServiceUpdater::Start() {
  co_yield engine_support::WaitForServices<IActivityService>();
  subscriptions += bus.Listen<scenes::ApplicationFocusEvent>([this](const scenes::ApplicationFocusEvent& event) {
    if (event.Focus) FetchIfTheFocusStays().Forget();
  });
  subscriptions +=
      bus.Listen<levels::LevelProgressionUpdatedEvent>([this](const auto&) { FetchOnceTheLevelIsSent().Forget(); });
}

void ActivityServiceUpdater::Dispose() {
  // Listening ends first, so no event starts a task once life is cancelled.
  subscriptions.Dispose();
  life.Cancel();
}

base::Task<> ActivityServiceUpdater::FetchIfTheFocusStays() {
  // The wait of one frame filters out focus that is lost again straight away.
  co_await Frames::Next(life.Token());
  if (App::HasFocus()) activities.Fetch(false);
}

base::Task<> ActivityServiceUpdater::FetchOnceTheLevelIsSent() {
  // Several level changes during one wait share a single fetch.
  if (std::exchange(isWaitingForTheLevel, true)) co_return;
  co_await Frames::Until([] { return !Services::PlayerDataSync().IsDirty("LevelProgressionData"); }, life.Token());
  // Cleared before the fetch, so a later change starts a new wait.
  isWaitingForTheLevel = false;
  activities.Fetch(true);
}

}  // namespace liveops
