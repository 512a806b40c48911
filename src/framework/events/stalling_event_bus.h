#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "framework/disposables.h"
#include "framework/events/bus_decorators.h"

namespace framework {

// Holds events back while anyone blocks it, and replays them in order when the last block is released.
// A subscriber that fails during a replay is logged; one that blocks again stops the replay after its event.
class StallingEventBus : public EventBusDecorator {
 public:
  explicit StallingEventBus(MaybeOwned<IEventBus> eventBus);

  bool IsBlocking() const { return blockingSemaphoreCount > 0; }
  void BlockOnce() { ++blockingSemaphoreCount; }
  // True when this release was the last one.
  virtual bool UnBlockOnce();
  // In their order. Good until the next release.
  std::vector<AnyEvent> HeldEvents() const;

  void Deliver(AnyEvent event) override;

 protected:
  void PublishAll();

  int32_t blockingSemaphoreCount = 0;

 private:
  struct HeldEvent {
    const EventType* type;
    std::shared_ptr<const void> message;
    bool isForAll;
  };
  std::deque<HeldEvent> queuedPublishActions;
};

class StallingEventBusWithUnBlockAll final : public StallingEventBus {
 public:
  using StallingEventBus::StallingEventBus;

  // Cancels every block. The releases that their holders still owe are absorbed.
  void UnBlockAll();
  bool UnBlockOnce() override;
  // The handle's first disposal runs the action and releases the block. Dropping the handle does neither.
  std::shared_ptr<LambdaDisposable> BlockOnceWithHandle(std::function<void()> disposeAction = {});

 private:
  int32_t unBlockAllCount = 0;
};

std::shared_ptr<StallingEventBusWithUnBlockAll> WithEventsStallingWithUnBlockAll(MaybeOwned<IEventBus> eventBus);

}  // namespace framework
