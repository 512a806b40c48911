/*
 * Sorts waiting flows into numbered groups and runs them one at a time, each in a run object of
 * its own that other flows may join. On a change of scene, Suspend empties the queue, Prepare lets
 * flows in again and sets the limit, and the Execute without arguments starts the loop in
 * RunQueue. After that, LateTick restarts the loop when flows have reached an idle queue.
 * Completing or cancelling a task can resume its waiter inside that very call, so the order of
 * steps around such calls matters.
 */
#include "framework/flows/action_queue.h"

#include <fmt/core.h>

#include <vector>

#include "framework/context/global_context.h"
#include "framework/flows/game_scope_holder.h"
#include "framework/utilities/strings.h"

namespace framework {
namespace {

const IGameScopeHolder& ScopeHolder() {
  return GlobalContext::GetService<IGameScopeHolder>();
}

std::string CurrentScope() {
  return ScopeHolder().CurrScope.value_or("");
}

void Info(std::string_view text) {
  ConsoleLog::Info(fmt::format("[ActionQueue] {}", text));
}

void Warn(std::string_view text) {
  ConsoleLog::Warning(fmt::format("[ActionQueue] {}", text));
}

// Suspending the flow cancels its two tasks, so whoever awaits a refused flow isn't left waiting.
void Refuse(ActionFlow& flow, std::string_view reason) {
  Warn(fmt::format("Enqueue: {} is SUSPENDED {}", flow.ToString(), reason));
  flow.Suspend();
}

}  // namespace

// One run: a flow and all that join it. It lasts as long as the longest of them.
class ActionQueueExecutor : public std::enable_shared_from_this<ActionQueueExecutor> {
 public:
  void Execute(std::shared_ptr<ActionFlow> flow) { Internal(shared_from_this(), std::move(flow)).Forget(); }
  void Cancel() const { cancellation.Cancel(); }
  // Whether every flow succeeded.
  base::Task<bool> Completion() const { return completion.GetTask(); }

 private:
  // Static, with both pointers taken by value: the coroutine's frame then keeps the run and the
  // flow alive even after the queue has let go of them.
  static base::Task<> Internal(std::shared_ptr<ActionQueueExecutor> run, std::shared_ptr<ActionFlow> flow) {
    run->flows.push_back(flow);
    try {
      co_await flow->Run(run->cancellation.Token());
    } catch (...) {
      run->NoteFailure(*flow, std::current_exception());
    }
    run->Release(flow);
  }

  void NoteFailure(const ActionFlow& flow, const std::exception_ptr& error) {
    // One failed or cancelled flow makes the whole run unsuccessful, whatever the others do. The
    // failing flow is still in the list here, so the error below names it among the running ones.
    failed = true;
    if (base::Is<base::CancelledError>(error)) return Warn(flow.ToString() + " is CANCELLED!");
    const auto name = [](const std::weak_ptr<ActionFlow>& running) {
      return running.expired() ? std::string() : running.lock()->ToString();
    };
    ConsoleLog::Error(
        fmt::format("[ActionQueue] Executor exception: {}\n{}", flow.ToString(), JoinToString(flows, name, "\n - ")));
    ConsoleLog::Exception(error);
  }

  void Release(const std::shared_ptr<ActionFlow>& flow) {
    try {
      // An error from the clean-up is only logged. If it escaped, the flow would stay in the list,
      // the run would never complete and RunQueue would wait forever.
      flow->Dispose();
    } catch (...) {
      ConsoleLog::Exception(std::current_exception());
    }
    std::erase_if(flows, [&flow](const auto& running) { return running.expired() || running.lock() == flow; });
    if (flows.empty()) completion.TrySetResult(!failed);
  }

  std::vector<std::weak_ptr<ActionFlow>> flows;
  base::CancelSource cancellation;
  base::TaskSource<bool> completion;
  bool failed = false;
};

// Both arguments are kept by reference and have to outlive the queue.
ActionQueue::ActionQueue(const ActionPrioritySettings& settings, IEngineProxy& engine)
    : settings(settings), engine(engine) {}

ActionQueue::~ActionQueue() = default;

void ActionQueue::Enqueue(std::string_view priority, std::shared_ptr<ActionFlow> flow) {
  if (!engine.IsMainThread()) return RepeatOnMainThread("Enqueue", &ActionQueue::Enqueue, std::string(priority), flow);
  Info("Enqueue " + flow->ToString());
  if (executionBlock) return Refuse(*flow, "due to execution block!");
  const ActionPriorityGroup* group = settings.GetPriorityGroup(CurrentScope(), priority);
  if (!group) return Refuse(*flow, "- priority group is NOT found!");
  // Never null here, since the group was found by its holding this priority.
  const ActionPriority& record = *group->GetPriority(priority);
  const auto queued = collection.try_emplace(group->Priority, ActionFlowGroup{group->ID, group->Limitless}).first;
  // A multimap puts an equal key behind those already there, which keeps flows of one priority in
  // order of arrival.
  queued->second.flows.emplace(record.Value, QueuedFlow{record, std::move(flow)});
}

// A flow that joins the current run skips the priority lookup and the limit, and isn't counted.
// While the scene isn't ready, a run may be left over from the scene before, so the flow is queued
// instead of joining it.
void ActionQueue::Execute(std::string_view priority, std::shared_ptr<ActionFlow> flow) {
  if (!engine.IsMainThread()) return RepeatOnMainThread("Execute", &ActionQueue::Execute, std::string(priority), flow);
  if (executionBlock) {
    flow->Suspend();
  } else if (executor && !executionQueue) {
    executor->Execute(std::move(flow));
  } else {
    Enqueue(priority, std::move(flow));
  }
}

void ActionQueue::RepeatOnMainThread(std::string operation, Submit submit, std::string priority,
                                     std::shared_ptr<ActionFlow> flow) {
  // The lambda owns its text and flow, as the caller's may be gone when it runs. It holds the
  // queue weakly and drops the call if the queue has been destroyed or disposed of since.
  engine.Post([queue = std::weak_ptr(life), operation, submit, priority, flow] {
    ConsoleLog::Error(fmt::format("[ActionQueue] {} {} is called out of the MainThread!", operation, flow->ToString()));
    if (const auto alive = queue.lock()) ((*alive)->*submit)(priority, flow);
  });
}

std::optional<ActionQueue::QueuedFlow> ActionQueue::Dequeue() {
  while (!collection.empty()) {
    ActionFlowGroup& group = collection.begin()->second;
    // Read before the group may be erased below. At 3 of 3, flows of ordinary groups are suspended
    // one by one, countable or not, until a limitless group comes up or nothing is left.
    const bool mayRun = group.limitless || executionCount < executionLimit;
    const QueuedFlow next = group.flows.extract(group.flows.begin()).mapped();
    if (group.flows.empty()) collection.erase(collection.begin());
    if (mayRun) return next;
    Warn(fmt::format("Dequeue: {} is SKIPPED due to execution limit!", next.flow->ToString()));
    next.flow->Suspend();
  }
  return std::nullopt;
}

void ActionQueue::Execute() {
  if (executor) {
    // A second loop would run beside the first, so the one in progress is told to carry on with
    // the new scene's flows.
    startsAfterRun = true;
  } else {
    RunQueue().Forget();
  }
}

base::Task<> ActionQueue::RunQueue() {
  const std::weak_ptr queue = life;
  executionQueue = false;
  Info(fmt::format("Execute at {}. Queue:\n{}", CurrentScope(), ToString()));
  while (const std::optional<QueuedFlow> next = Dequeue()) {
    executor = std::make_shared<ActionQueueExecutor>();
    // Fetched before the flow starts, because the flow may finish, or even destroy the queue,
    // inside the next call.
    const base::Task<bool> completion = executor->Completion();
    executor->Execute(next->flow);
    const bool succeeded = co_await completion;
    // The queue may be gone after the wait, so no member can be touched before this check. Dispose
    // ends the loop here too.
    if (queue.expired()) co_return;
    if (!succeeded) CancelRun();
    executor = nullptr;
    if (succeeded && next->priority.Countable) ++executionCount;
    if (std::exchange(startsAfterRun, false)) executionQueue = false;
    Info(fmt::format("{} executed - {}/{}. Queue:\n{}", next->flow->ToString(), executionCount, executionLimit,
                     ToString()));
  }
  Info(fmt::format("Execute at {} is COMPLETE - {}/{}!", CurrentScope(), executionCount, executionLimit));
}

// The flags come first, so that a flow submitted from OnSuspend is refused. The queue is emptied
// before the run is cancelled, because the cancelled run can resume RunQueue at once, which would
// then start the next waiting flow.
void ActionQueue::Suspend() {
  Info("Suspend at " + CurrentScope());
  executionBlock = true;
  executionQueue = true;
  startsAfterRun = false;
  std::vector<std::shared_ptr<ActionFlow>> dropped;
  for (const auto& group : std::exchange(collection, {})) {
    for (const auto& queued : group.second.flows) dropped.push_back(queued.second.flow);
  }
  if (!dropped.empty()) Warn(fmt::format("Suspend: clear {} flow(s) from queue!", dropped.size()));
  for (const auto& flow : dropped) flow->Suspend();
  CancelRun();
}

void ActionQueue::Prepare() {
  Info("Prepare at " + CurrentScope());
  executionCount = 0;
  executionBlock = false;
  // No previous scene means this is the first one, which gets the startup limit. The scope holder
  // therefore has to be up to date before Prepare is called.
  executionLimit = settings.GetLimit(!ScopeHolder().PrevScope);
}

void ActionQueue::LateTick() {
  if (!executionQueue && !executor && !collection.empty()) Execute();
}

base::Routine ActionQueue::Initialize() {
  if (!std::exchange(initialized, true)) Info("Initialize!");
  co_return;
}

void ActionQueue::Dispose() {
  // The context is going: what still waits must not be started by the end of the cancelled run.
  life = std::make_shared<ActionQueue*>(this);
  // Has to follow the replacement of the life pointer: RunQueue may resume inside this call and
  // must already find its weak pointer expired.
  CancelRun();
}

void ActionQueue::CancelRun() {
  // The local copy keeps the run alive while it is being cancelled, since RunQueue may resume
  // meanwhile and clear the member.
  if (const auto run = executor) run->Cancel();
}

std::string ActionQueue::ToString() const {
  if (collection.empty()) return "EMPTY!";
  const auto line = [](const auto& queued) {
    return fmt::format(" - [{}] {}", queued.second.priority.ID, queued.second.flow->ToString());
  };
  const auto lines = [&line](const auto& group) {
    return JoinToString(group.second.flows, line, "\n", "[Group] " + group.second.id + "\n");
  };
  return JoinToString(collection, lines, "\n");
}

}  // namespace framework
