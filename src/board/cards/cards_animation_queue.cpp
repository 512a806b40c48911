#include "board/cards/cards_animation_queue.h"

#include "base/errors.h"

namespace board {

using enum CardControllerAnimationState;

CardControllerAnimation::CardControllerAnimation(engine::Component& parent, std::optional<base::Routine> flow,
                                                 std::function<void()> fastForward, int userActionOrdinal)
    : parent(parent), flow(std::move(flow)), fastForward(std::move(fastForward)), batchId(userActionOrdinal) {}

void CardControllerAnimation::Start() {
  if (state != Queued) return;
  state = InProgress;
  if (!flow) return Finish();
  const auto self = shared_from_this();
  coroutine = parent.Start(Run(self, *std::exchange(flow, std::nullopt)));
  // Its own first step may have flushed the queue.
  if (state == Finished) coroutine.Stop();
}

base::Routine CardControllerAnimation::Run(std::shared_ptr<CardControllerAnimation> animation, base::Routine flow) {
  co_yield std::move(flow);
  animation->Finish();
}

void CardControllerAnimation::Finish() {
  if (state == Finished) return;
  state = Finished;
  const auto self = shared_from_this();
  if (fastForward) fastForward();
  std::exchange(coroutine, {}).Stop();
}

void CardsAnimationQueue::Enqueue(std::shared_ptr<ICardControllerAnimation> animation) {
  if (!animation) throw base::ArgumentNullError("animation");
  if (activeAnimation && activeAnimation->BatchId() != animation->BatchId()) FlushQueue();
  if (!parent.IsEffective()) return;

  if (activeAnimation) {
    queuedAnimations.push_back(std::move(animation));
  } else {
    activeAnimation = animation;
    animation->Start();
  }
  if (!schedulerCoroutine.IsRunning() && parent.IsEffective()) schedulerCoroutine = parent.Start(Schedule());
}

// A fast-forward action may queue more, which is then left to play.
void CardsAnimationQueue::FlushQueue() {
  if (!activeAnimation) return;
  auto old = std::exchange(queuedAnimations, {});
  old.push_front(std::exchange(activeAnimation, nullptr));
  for (const auto& animation : old) animation->Finish();
}

void CardsAnimationQueue::Stop() {
  if (const auto animation = std::exchange(activeAnimation, nullptr)) animation->Finish();
  std::exchange(schedulerCoroutine, {}).Stop();
}

bool CardsAnimationQueue::IsBusy() const {
  return activeAnimation && schedulerCoroutine.IsRunning();
}

base::Routine CardsAnimationQueue::Schedule() {
  while (true) {
    while (activeAnimation && activeAnimation->State() == InProgress) co_yield base::nextFrame;
    if (queuedAnimations.empty()) break;
    const auto next = queuedAnimations.front();
    queuedAnimations.pop_front();
    activeAnimation = next;
    next->Start();
  }
  activeAnimation = nullptr;
}

}  // namespace board
