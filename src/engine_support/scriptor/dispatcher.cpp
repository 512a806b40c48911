/*
 * Passes actions from any thread to the main thread. Invoke puts them into a locked inbox, and the
 * one registered Dispatcher empties it on each update. The inbox is separate from the component,
 * so work can be queued before a dispatcher exists and refused after it has been destroyed.
 */
#include "engine_support/scriptor/dispatcher.h"

#include <deque>
#include <mutex>
#include <optional>

#include "engine/core/loop.h"

namespace engine_support {
namespace {

// Apart from the component, which other threads must not touch.
class Inbox {
 public:
  using Action = std::function<void()>;

  bool Add(Action action) {
    const std::lock_guard guard(lock);
    if (isOpen) actions.push_back(std::move(action));
    return isOpen;
  }

  // Hands the action out so that it runs without the lock; an action that calls Invoke would
  // otherwise lock the same mutex again.
  std::optional<Action> Take() {
    const std::lock_guard guard(lock);
    if (actions.empty()) return std::nullopt;
    Action next = std::move(actions.front());
    actions.pop_front();
    return next;
  }

  void SetOpen(bool open) {
    // Declared before the guard, so the dropped actions are destroyed after the mutex is released.
    std::deque<Action> dropped;
    const std::lock_guard guard(lock);
    isOpen = open;
    if (!open) dropped.swap(actions);
  }

 private:
  std::mutex lock;
  std::deque<Action> actions;
  bool isOpen = true;
};

Inbox inbox;
engine::Ref<Dispatcher> dispatcher;

const engine::ResetHook startAfresh([] {
  inbox.SetOpen(false);
  inbox.SetOpen(true);
});

}  // namespace

engine::Ref<Dispatcher> Dispatcher::Instance() {
  return dispatcher ? dispatcher : engine::SceneObject::Create("Dispatcher")->Add<Dispatcher>();
}

void Dispatcher::Invoke(std::function<void()> action) {
  // From another thread the action just waits in the inbox until the main thread has a dispatcher.
  // A closed inbox refuses it and makes no new one.
  if (inbox.Add(std::move(action)) && engine::Loop::IsMainThread()) Initialize();
}

void Dispatcher::OnCreated() {
  // A second dispatcher removes itself and leaves the registered one in place.
  if (dispatcher) return Owner().Destroy();
  dispatcher = this;
  inbox.SetOpen(true);
  Owner().SurviveSceneLoads();
}

void Dispatcher::OnUpdate(float) {
  while (const auto action = inbox.Take()) engine::Guarded(*action);
}

void Dispatcher::OnDestroyed() {
  // A surplus dispatcher must not close the inbox that the registered one still serves.
  if (dispatcher.Identity() == static_cast<engine::Object*>(this)) inbox.SetOpen(false);
  engine::Console::Write(engine::Console::Plain, "Destroying Dispatcher");
}

}  // namespace engine_support
