/*
 * Queues events while the block count is above zero and passes them straight on otherwise. The
 * release that brings the count to zero replays the queue through the decorated bus. The derived
 * bus can also drop all blocks at once, and then keeps a second count of the releases still owed
 * for them.
 */
#include "framework/events/stalling_event_bus.h"

#include "base/errors.h"
#include "framework/logging.h"

namespace framework {

StallingEventBus::StallingEventBus(MaybeOwned<IEventBus> eventBus) : EventBusDecorator(std::move(eventBus)) {}

void StallingEventBus::Deliver(AnyEvent event) {
  if (IsBlocking()) {
    // The message is copied because the entry has to outlive the event, which only points at it.
    queuedPublishActions.push_back({&event.type, event.type.Copy(event.message), event.isForAll});
  } else {
    EventBusDecorator::Deliver(event);
  }
}

bool StallingEventBus::UnBlockOnce() {
  if (!IsBlocking()) throw base::InvalidOperationError("Blocking/Unblocking count miss-match");
  if (--blockingSemaphoreCount > 0) return false;
  PublishAll();
  return true;
}

std::vector<AnyEvent> StallingEventBus::HeldEvents() const {
  std::vector<AnyEvent> events;
  for (const HeldEvent& held : queuedPublishActions) events.push_back({*held.type, held.message.get()});
  return events;
}

void StallingEventBus::PublishAll() {
  // A subscriber may end the level, and this bus with it.
  const std::weak_ptr<IEventBus> self = Life();
  while (!self.expired() && !queuedPublishActions.empty() && !IsBlocking()) {
    // Taken off the queue before delivery, so a subscriber that blocks and releases, and so starts
    // a nested replay, doesn't get this event twice.
    const HeldEvent held = std::move(queuedPublishActions.front());
    queuedPublishActions.pop_front();
    try {
      EventBusDecorator::Deliver({*held.type, held.message.get(), held.isForAll});
    } catch (...) {
      Log::Error(std::current_exception());
    }
  }
}

void StallingEventBusWithUnBlockAll::UnBlockAll() {
  // With two blocks held, two releases become owed; if nobody blocks anew, the next two
  // UnBlockOnce calls use them up without a replay.
  unBlockAllCount += std::exchange(blockingSemaphoreCount, 0);
  PublishAll();
}

bool StallingEventBusWithUnBlockAll::UnBlockOnce() {
  if (IsBlocking() || unBlockAllCount == 0) return StallingEventBus::UnBlockOnce();
  --unBlockAllCount;
  return true;
}

std::shared_ptr<LambdaDisposable> StallingEventBusWithUnBlockAll::BlockOnceWithHandle(
    std::function<void()> disposeAction) {
  BlockOnce();
  return std::make_shared<LambdaDisposable>([this, self = Life(), disposeAction = std::move(disposeAction)] {
    if (disposeAction) disposeAction();
    // Checked after the action, which runs while the block still holds and may destroy the bus.
    if (!self.expired()) UnBlockOnce();
  });
}

std::shared_ptr<StallingEventBusWithUnBlockAll> WithEventsStallingWithUnBlockAll(MaybeOwned<IEventBus> eventBus) {
  return std::make_shared<StallingEventBusWithUnBlockAll>(std::move(eventBus));
}

}  // namespace framework
