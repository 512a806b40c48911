#pragma once

#include <functional>
#include <list>
#include <memory>
#include <vector>

#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "liveops/liveops_model.h"

namespace liveops {

class IActivityService;
class ILiveopsPersister;
class LiveopsLoader;
struct LiveopsSettings;

// The events that run now, from LiveopsActivatedEvent until just before LiveopsDestroyedEvent. A model that is
// completed stays among them for as long as its Mutex is held.
class ILiveopsService : public virtual base::Object {
 public:
  template <class Model>
  using Predicate = std::function<bool(const Model&)>;

  // In the order of their starts.
  virtual const std::vector<std::shared_ptr<ILiveopsModel>>& Models() const = 0;

  template <class Model = ILiveopsModel>
  std::vector<std::shared_ptr<Model>> GetModels(const Predicate<Model>& predicate = {}) const {
    std::vector<std::shared_ptr<Model>> found;
    for (const auto& each : Models()) {
      const auto model = std::dynamic_pointer_cast<Model>(each);
      if (model && (!predicate || predicate(*model))) found.push_back(model);
    }
    return found;
  }
  // Null when none runs.
  template <class Model>
  std::shared_ptr<Model> GetModel(const Predicate<Model>& predicate = {}) const {
    const auto found = GetModels<Model>(predicate);
    return found.empty() ? nullptr : found.front();
  }
};

// Turns each listed activity into a model, and sees that through to its end. Whatever fails on the way is logged, and
// tried again with the next catalog. It never holds up the game's start.
class LiveopsService final : public ILiveopsService,
                             public framework::StartingService,
                             public framework::ITickable,
                             public virtual base::IDisposable {
 public:
  struct Collaborators {
    framework::IContext& context;
    const LiveopsSettings& settings;
    IActivityService& activities;
    ILiveopsPersister& persister;
    LiveopsLoader& loader;
  };

  explicit LiveopsService(Collaborators with) : with(with) {}
  ~LiveopsService() override { life.Cancel(); }

  const std::vector<std::shared_ptr<ILiveopsModel>>& Models() const override { return models; }

  void Tick() override;
  void Dispose() override;

 private:
  base::Routine Start() override;
  void Update();
  bool SelectContent(Activity& activity) const;
  void Process(const Activity& activity);
  bool MayStart(const Activity& activity) const;
  bool HasDoppelganger(const Activity& queued) const;
  base::Task<> Enqueue(Activity activity);
  base::Task<bool> LoadAndRun(const Activity& queued);
  base::Task<engine::Ref<LiveopsConfig>> LoadContent(const Activity& queued);
  std::shared_ptr<ILiveopsModel> CreateModel(const Activity& activity, const engine::Ref<LiveopsConfig>& config);
  base::Task<> Run(std::shared_ptr<ILiveopsModel> model);

  Collaborators with;
  std::vector<std::shared_ptr<ILiveopsModel>> models;
  // Those on their way to a model, each as it was last listed.
  std::list<Activity> queue;
  // Kept for a frame, since a model may be destroyed from inside one of its own methods.
  std::vector<std::shared_ptr<ILiveopsModel>> retired;
  base::Subscription catalogUpdates;
  base::CancelSource life;
};

}  // namespace liveops

SERVICE_GETTER(Liveops, liveops::ILiveopsService)
