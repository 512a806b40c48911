#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/cancellation.h"
#include "base/task.h"

namespace framework {

// Something that shows itself to the player outside a level. The action queue runs such flows one after the other.
class ActionFlow : public virtual base::Object {
 public:
  // Succeeds when the flow starts. Both are cancelled if the queue drops the flow.
  base::Task<> Initiation() const { return initiationSource.GetTask(); }
  // Ends as the flow's work does.
  base::Task<> Completion() const { return completionSource.GetTask(); }
  // The class's name.
  virtual std::string ToString() const;

  // For the queue, which keeps the flow alive while it runs.
  base::Task<> Run(base::CancelToken token);
  void Suspend();
  void Dispose() { OnDispose(); }

 protected:
  // The token is cancelled when the scene is left.
  virtual base::Task<> Execute(base::CancelToken token) = 0;
  // Dropped instead of run.
  virtual void OnSuspend() {}
  // After the work, however it ended.
  virtual void OnDispose() {}

 private:
  base::TaskSource<> initiationSource;
  base::TaskSource<> completionSource;
};

// The priority is an identifier of the ActionPrioritySettings; a flow with an unknown one is dropped. For any thread.
class IActionQueue : public virtual base::Object {
 public:
  virtual void Enqueue(std::string_view priority, std::shared_ptr<ActionFlow> flow) = 0;
  // Runs the flow at once beside the one that is running; when none is, queues it.
  virtual void Execute(std::string_view priority, std::shared_ptr<ActionFlow> flow) = 0;
};

// The scene manager's side of the queue: Suspend on leaving, Prepare when the new scene stands, Execute when it's
// ready.
class IActionQueueExecutor : public virtual base::Object {
 public:
  virtual void Prepare() = 0;
  virtual void Execute() = 0;
  virtual void Suspend() = 0;
};

}  // namespace framework
