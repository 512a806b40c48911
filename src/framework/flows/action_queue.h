#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/async/engine_proxy.h"
#include "framework/context/game_service.h"
#include "framework/flows/action_flow.h"
#include "framework/flows/action_priorities.h"

namespace framework {

class ActionQueueExecutor;

// Runs flows one after the other: by group, then by priority, then in the order of arrival, choosing afresh each time.
// Flows beyond a scene's limit are dropped, and none survives a change of scene.
// The scene's name comes from the global context's IGameScopeHolder.
class ActionQueue final : public IActionQueue,
                          public IActionQueueExecutor,
                          public IGameService,
                          public ILateTickable,
                          public virtual base::IDisposable {
 public:
  ActionQueue(const ActionPrioritySettings& settings, IEngineProxy& engine);
  ~ActionQueue() override;

  void Enqueue(std::string_view priority, std::shared_ptr<ActionFlow> flow) override;
  void Execute(std::string_view priority, std::shared_ptr<ActionFlow> flow) override;

  void Prepare() override;
  void Execute() override;
  void Suspend() override;

  bool IsInitialized() const override { return initialized; }
  base::Routine Initialize() override;
  void LateTick() override;
  void Dispose() override;

  // What is waiting, for the log.
  std::string ToString() const;

 private:
  struct QueuedFlow {
    ActionPriority priority;
    std::shared_ptr<ActionFlow> flow;
  };
  struct ActionFlowGroup {
    std::string id;
    bool limitless = false;
    std::multimap<int32_t, QueuedFlow> flows = {};
  };
  using Submit = void (ActionQueue::*)(std::string_view, std::shared_ptr<ActionFlow>);

  void RepeatOnMainThread(std::string operation, Submit submit, std::string priority, std::shared_ptr<ActionFlow> flow);
  std::optional<QueuedFlow> Dequeue();
  base::Task<> RunQueue();
  void CancelRun();

  const ActionPrioritySettings& settings;
  IEngineProxy& engine;
  // By the group's number. A group is here only while it holds a flow.
  std::map<int32_t, ActionFlowGroup> collection;
  std::shared_ptr<ActionQueueExecutor> executor;
  int32_t executionCount = 0;
  int32_t executionLimit = 0;
  // Between leaving a scene and preparing the next: every flow is dropped.
  bool executionBlock = true;
  // Until the scene is ready: flows are only collected.
  bool executionQueue = true;
  // The scene became ready while a flow of the one before was still running.
  bool startsAfterRun = false;
  bool initialized = false;
  std::shared_ptr<ActionQueue*> life = std::make_shared<ActionQueue*>(this);
};

}  // namespace framework
