#pragma once
// An event while it runs. The LiveopsService makes one model for each activity, and lets go of it at the end:
//
//   OnInitialize -> OnActivate (the first time only) -> ... -> OnComplete (once) -> Mutex is 0 -> OnDestroy
//
// A model that is disabled, because its activity is hidden or the game ends, goes without OnComplete.

#include <memory>
#include <string>

#include "base/clock.h"
#include "base/task.h"
#include "framework/events/event.h"
#include "liveops/activity.h"
#include "liveops/liveops_config.h"
#include "liveops/liveops_record.h"

namespace liveops {

class ILiveopsModel : public virtual base::Object {
 public:
  virtual const std::string& ID() const = 0;
  virtual const std::string& Type() const = 0;
  virtual const std::string& Content() const = 0;
  virtual int32_t Generation() const = 0;
  virtual int32_t Version() const = 0;
  virtual LiveopsStatus Status() const = 0;
  virtual const liveops::Schedule& Schedule() const = 0;
  // Never negative.
  virtual base::TimeSpan Countdown() const = 0;
  virtual bool IsActivated() const = 0;
  virtual bool IsCompleted() const = 0;
  virtual bool IsPreserved() const = 0;
  virtual bool IsDestroyed() const = 0;
  // Both are cancelled when the model is disabled.
  virtual base::Task<> Initiation() const = 0;
  virtual base::Task<> Completion() const = 0;

  // Answers whether the event can run.
  virtual base::Task<bool> Initialize() = 0;
  // Takes a later listing of its activity.
  virtual void Refresh(const Activity& newer) = 0;
  // Stops it without completing it: it resumes when it is listed again.
  virtual void Disable() = 0;
  // Waits until the Mutex is 0, or the game ends.
  virtual base::Task<> Destroy(base::CancelToken gameEnds = {}) = 0;

  // "ID (g1v2)"
  std::string ToString() const;

  // While this is above 0 the model is not destroyed, and its content stays: for a last popup, say.
  int32_t Mutex = 0;
};

struct LiveopsEvent : framework::IEvent {
  std::shared_ptr<ILiveopsModel> Model;
};
// At every start of the game too.
struct LiveopsActivatedEvent : LiveopsEvent {};
struct LiveopsCompletedEvent : LiveopsEvent {};
struct LiveopsDestroyedEvent : LiveopsEvent {};

// All of LiveopsModel that is the same for every event.
class LiveopsModelBase : public virtual ILiveopsModel, public std::enable_shared_from_this<LiveopsModelBase> {
 public:
  ~LiveopsModelBase() override;

  const std::string& ID() const override { return record->ID(); }
  const std::string& Type() const override { return activity.type; }
  const std::string& Content() const override { return activity.content; }
  int32_t Generation() const override { return activity.ContentGeneration; }
  int32_t Version() const override { return activity.ContentVersion; }
  LiveopsStatus Status() const override { return record->Status(); }
  const liveops::Schedule& Schedule() const override { return activity.schedule; }
  base::TimeSpan Countdown() const override;
  bool IsActivated() const override { return record->IsActivated(); }
  bool IsCompleted() const override { return record->IsCompleted(); }
  bool IsPreserved() const override { return config->preserve; }
  bool IsDestroyed() const override { return isDestroyed; }
  base::Task<> Initiation() const override { return initiation.GetTask(); }
  base::Task<> Completion() const override { return completion.GetTask(); }
  // It is completed with Timeout within a second of this.
  bool IsExpired() const { return activity.schedule.IsOver(); }

  base::Task<bool> Initialize() override;
  void Refresh(const Activity& newer) override;
  void Disable() override { cancellation.Cancel(); }
  base::Task<> Destroy(base::CancelToken gameEnds = {}) override;

 protected:
  LiveopsModelBase(Activity activity, engine::Ref<LiveopsConfig> config, std::shared_ptr<LiveopsRecord> record);

  // Every service is ready. After a "no" the model is dropped without OnDestroy, and tried again with the next catalog.
  virtual base::Task<bool> OnInitialize(base::CancelToken) { return base::FromResult(true); }
  // Asked when its time is over. After a "no" it is put away, and tried again with the next catalog.
  virtual bool MayTimeOut() const { return true; }
  // These two are marks: what they save, pay or owe counts together with the record's new status, or not at all.
  virtual void OnActivate() {}
  virtual void OnComplete(LiveopsStatus) {}
  virtual void OnDestroy() {}
  // "event_start" or "event_end"
  virtual void Track(const std::string& eventName) = 0;

  // Only the first call counts. Unless its Mutex is held, the model is destroyed inside it, and freed a frame later.
  void Complete(LiveopsStatus status);
  // For all that the model awaits: cancelled when it is disabled or destroyed.
  base::CancelToken Token() const { return cancellation.Token(); }

  const base::ITimeProvider& TimeProvider;

 private:
  template <class, class>
  friend class LiveopsModel;

  base::Task<> Observe();

  liveops::Activity activity;
  engine::Ref<LiveopsConfig> config;
  std::shared_ptr<LiveopsRecord> record;
  base::Subscription useOfRecord;
  base::TaskSource<> initiation;
  base::TaskSource<> completion;
  base::CancelSource cancellation;
  base::Subscription cancelSignals;
  bool isDestroyed = false;
};

// The base of an event's model. One that is also a framework::ITickable is ticked while it runs.
template <class TConfig, class TRecord>
class LiveopsModel : public LiveopsModelBase {
 public:
  using ConfigType = TConfig;
  using RecordType = TRecord;

  LiveopsModel(liveops::Activity activity, engine::Ref<TConfig> config, std::shared_ptr<TRecord> record)
      : LiveopsModelBase(std::move(activity), std::move(config), std::move(record)) {}

  const TConfig& Config() const { return static_cast<const TConfig&>(*config); }
  TRecord& Record() const { return static_cast<TRecord&>(*record); }
};

}  // namespace liveops
