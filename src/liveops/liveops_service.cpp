/*
 * Takes the activities listed in the catalog and turns those that may run into models, whose end
 * it then awaits. Update filters a copy of the list and hands what passes to Process, which
 * refreshes an activity that is already queued or running and otherwise starts Enqueue. From there
 * coroutines load the content, ask again whether the activity may start, apply the payload and
 * leave the model to Run, which announces its stages and unloads at the end. An activity is in
 * queue first and in models afterwards, and the waits for loading end with the token of life.
 */
#include "liveops/liveops_service.h"

#include <fmt/core.h>

#include <ranges>

#include "content/ostrel_addressable_service.h"
#include "content/store/load_paths.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"
#include "engine_support/coroutines/waits.h"
#include "framework/cache/cache_service.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_loader.h"
#include "liveops/liveops_log.h"
#include "liveops/liveops_persister.h"
#include "liveops/liveops_settings.h"
#include "liveops/liveops_type.h"
#include "player_data/sync/player_data_sync_service.h"

namespace liveops {
namespace {

using base::TextOf;
using engine::Frames;

bool HaveTheSameContent(const Activity& a, const Activity& b) {
  return a.type == b.type && a.content == b.content && a.ContentGeneration == b.ContentGeneration &&
         a.ContentVersion == b.ContentVersion;
}

// Answers whether the activity can run with it. Throws if it is no JSON.
bool ApplyPayload(const Activity& activity, LiveopsConfig& config) {
  if (activity.payload.empty()) return true;
  const LiveopsLog log(activity);
  // With payload version 2 and config version 1 the answer is false, so the activity doesn't run
  // at all, rather than run without its override.
  if (activity.payloadVersion != config.version) {
    log.Error(fmt::format("Loading failure: Could not apply Config Override! Version mismatch: {0} vs {1}!",
                          activity.payloadVersion, config.version));
    return false;
  }
  log.Info("Applying Config Payload Override!\n" + activity.payload);
  const engine::Ref<LiveopsConfig> parsed = config.ParsePayload(activity.payload);
  if (!parsed) {
    log.Warning("Failed to deserialize payload to " + base::NameOf(typeid(config)) +
                ", falling back to bundled config.");
  }
  config.Set(parsed, activity.payload);
  return true;
}

// Only a wrong date can have ended it before its time.
bool MayGoOn(const LiveopsRecord& record, const Activity& activity) {
  return record.Status() == LiveopsStatus::Timeout && !activity.schedule.IsOver();
}

template <class Event>
void Announce(framework::IEventBus& bus, const std::shared_ptr<ILiveopsModel>& model) {
  bus.PublishToAll(Event{{.Model = model}});
}

}  // namespace

// The synchronization's fetch replaces the records.
base::Routine LiveopsService::Start() {
  co_yield engine_support::WaitForServices<content::IOstrelAddressableService, IActivityService,
                                           framework::CacheService, player_data::PlayerDataSyncService>();
  catalogUpdates = with.context.Listen<ActivityCatalogUpdatedEvent>([this](const auto&) { Update(); });
  // Update can begin a load, so the token has to stand for the chosen root first.
  content::AddressableToolkit::Remap(LiveopsSettings::CDNToken, with.settings.CDN());
  Update();
}

// GetModels returns a vector of its own, so a model that ends in its Tick can leave models without
// disturbing the loop.
void LiveopsService::Tick() {
  retired.clear();
  for (const auto& model : GetModels<framework::ITickable>()) engine::Guarded([&model] { model->Tick(); });
}

// Goes from the newest model to the oldest over a copy, since Run erases a model from the member
// when it ends. Cancelling life comes next and reaches what still loads, gets ready or is held.
// The save is last, so it includes what the models changed on the way. A second call returns at
// once.
void LiveopsService::Dispose() {
  if (life.IsCancelled()) return;
  catalogUpdates.Dispose();
  const auto running = models;
  for (const auto& model : running | std::views::reverse) model->Disable();
  life.Cancel();
  retired.clear();
  with.persister.Save();
}

void LiveopsService::Update() {
  if (!with.settings.enabled) return;
  // A copy, because SelectContent writes the chosen generation and version into the activity, and
  // the catalog keeps its entries as they came.
  std::vector<Activity> listed = with.activities.Catalog().activitiesTLE;
  for (Activity& activity : listed) {
    if (SelectContent(activity)) Process(activity);
  }
}

bool LiveopsService::SelectContent(Activity& activity) const {
  const int32_t generation = with.settings.GetGeneration(activity.type);
  std::string obstacle;
  if (generation == -1) {
    obstacle = activity.type + " is not supported";
  } else if (!content::IsPlainName(activity.type) || !content::IsPlainName(activity.content)) {
    // They become folders that are written and deleted.
    obstacle = "Type and content must be plain names";
  } else if (!activity.SelectGeneration(generation)) {
    obstacle = fmt::format("{0} generation {1} is not found", activity.type, generation);
  }
  if (!obstacle.empty()) LiveopsLog(activity).Warning("Skipped! " + obstacle + "!");
  return obstacle.empty();
}

// The ID decides between three cases. A queued activity is overwritten in place, which LoadAndRun
// sees through its reference; if its content or version differs, the queued one stays as it was. A
// running model gets the new listing by Refresh. Only an ID found in neither place is checked and
// enqueued, so one activity isn't loaded twice at once.
void LiveopsService::Process(const Activity& activity) {
  const std::string id = activity.ID();
  if (const auto queued = std::ranges::find(queue, id, &Activity::ID); queued != queue.end()) {
    if (HaveTheSameContent(*queued, activity)) *queued = activity;
  } else if (const auto running = std::ranges::find(models, id, &ILiveopsModel::ID); running != models.end()) {
    (*running)->Refresh(activity);
  } else if (MayStart(activity)) {
    Enqueue(activity).Forget();
  }
}

bool LiveopsService::MayStart(const Activity& activity) const {
  const LiveopsLog log(activity);
  if (activity.status == ActivityStatus::Hidden || activity.status == ActivityStatus::Halted) {
    log.Warning("Skipped! Activity is " + TextOf(activity.status) + "!");
    return false;
  }
  // The saved catalog may be from a date that was ahead.
  if (activity.schedule.IsStillToCome()) {
    log.Info("Skipped! Activity is still to come!");
    return false;
  }
  const auto data = with.persister.Fetch(activity.type + "Data");
  if (!data) {
    log.Warning("Skipped! Persistence for " + activity.type + " is not supported!");
    return false;
  }
  const auto record = data->Get(activity.ID());
  // A record that ended by Timeout may go on if the schedule isn't over. One that ended in another
  // way stays closed, whatever the date.
  if (record && record->IsCompleted() && !MayGoOn(*record, activity)) {
    log.Info("Skipped! Activity is Complete!");
    return false;
  }
  if (!record && activity.status == ActivityStatus::Paused) {
    log.Info("Skipped! Activity is Paused for new players!");
    return false;
  }
  return true;
}

// One content serves one activity at a time, in the order of the listing.
bool LiveopsService::HasDoppelganger(const Activity& queued) const {
  // The argument must be an element of queue itself and not a copy: it is compared by address, and
  // the search is sure to find something because the argument is in there. If A and B are queued
  // with one content, A is first, so B waits until A has left both queue and models.
  const Activity& firstInLine = *std::ranges::find(queue, queued.content, &Activity::content);
  return &firstInLine != &queued || std::ranges::count(models, queued.content, &ILiveopsModel::Content) > 0;
}

// The activity is taken by value, as the caller's copy is gone long before the waits are over. A
// list keeps the iterator valid while others come and go. Errors are logged here, since nobody
// awaits this task.
base::Task<> LiveopsService::Enqueue(Activity activity) {
  const auto queued = queue.insert(queue.end(), activity);
  bool runs = false;
  try {
    runs = co_await LoadAndRun(*queued);
  } catch (const base::CancelledError&) {
    LiveopsLog(activity).Info("Loading Cancelled!");
  } catch (...) {
    LiveopsLog(activity).Error("Loading failure: " + base::FullText(std::current_exception()));
  }
  // Once a model runs, Run does the unloading. Every other outcome has to give the content back
  // here.
  if (!runs) with.loader.Unload(activity.ID());
  queue.erase(queued);
}

base::Task<bool> LiveopsService::LoadAndRun(const Activity& queued) {
  const engine::Ref<LiveopsConfig> config = co_await LoadContent(queued);
  if (!config) co_return false;
  // So that a model may count on every service.
  co_await Frames::Until([this] { return with.context.IsInitialized(); }, life.Token());
  // The waits above may have taken many frames, and Process may have overwritten queued meanwhile,
  // so the check is repeated before the payload changes the config.
  if (!MayStart(queued) || !ApplyPayload(queued, *config)) co_return false;

  const std::shared_ptr<ILiveopsModel> model = CreateModel(queued, config);
  // While it gets ready the model isn't in models, where Dispose would find it. This subscription
  // disables it if life is cancelled.
  const base::Subscription stopWithTheGame = life.Token().OnCancel([model] { model->Disable(); });
  const bool canRun = co_await model->Initialize();
  if (!canRun) {
    LiveopsLog(queued).Warning("Initialization failure: UNLOAD!");
    co_return false;
  }
  // Not awaited, since Run goes on until the model is destroyed. The activity has to leave the
  // queue now, or Process would keep updating the queued entry instead of the model.
  Run(model).Forget();
  // It may have been listed anew while the model got ready.
  model->Refresh(queued);
  co_return true;
}

base::Task<engine::Ref<LiveopsConfig>> LiveopsService::LoadContent(const Activity& queued) {
  const LiveopsLog log(queued);
  co_await Frames::Until([this, &queued] { return !HasDoppelganger(queued); }, life.Token());
  co_await Frames::End(life.Token());

  log.Info("Loading Started!");
  const bool isLoaded = co_await with.loader.Load(queued, life.Token());
  if (!isLoaded) {
    log.Warning("Loading failure: Locator is NULL!");
    co_return nullptr;
  }
  const engine::Ref<LiveopsConfig> config = co_await with.loader.LoadConfig(queued, life.Token());
  if (!config) {
    log.Warning("Loading failure: Liveops Config is NULL!");
    co_return nullptr;
  }
  log.Info("Loading Complete!");
  co_return config;
}

std::shared_ptr<ILiveopsModel> LiveopsService::CreateModel(const Activity& activity,
                                                           const engine::Ref<LiveopsConfig>& config) {
  const LiveopsType& type = *LiveopsType::Find(activity.type);
  const auto data = with.persister.Fetch(type.DataName());
  // Add keeps a record that is already there under this ID, so progress from an earlier session
  // survives, and Get returns the one to use.
  data->Add(type.CreateRecord(activity.ID()));
  const std::shared_ptr<LiveopsRecord> record = data->Get(activity.ID());
  if (record->IsCompleted()) record->GoOn();
  return type.CreateModel(activity, config, record);
}

base::Task<> LiveopsService::Run(std::shared_ptr<ILiveopsModel> model) {
  const LiveopsLog log(*model);
  models.push_back(model);
  log.Info("Initiated with status: " + TextOf(model->Status()) + "!");
  Announce<LiveopsActivatedEvent>(with.context, model);

  const bool wasDisabled = co_await base::WasCancelled(model->Completion());
  if (!wasDisabled) {
    log.Info("Completed with status: " + TextOf(model->Status()) + "!");
    Announce<LiveopsCompletedEvent>(with.context, model);
  }

  // The model remains in models during this wait, so the next activity of its content stays back.
  // It is erased before LiveopsDestroyedEvent goes out, so listeners no longer find it.
  co_await model->Destroy(life.Token());
  std::erase(models, model);
  retired.push_back(model);
  with.loader.Unload(*model);
  log.Info("DESTROYED!");
  Announce<LiveopsDestroyedEvent>(with.context, model);
  // The date may have been put right while it showed its end. Then it goes on at once.
  if (model->Status() == LiveopsStatus::Timeout && !model->Schedule().IsOver() && !life.IsCancelled()) Update();
}

}  // namespace liveops
