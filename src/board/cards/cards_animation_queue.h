#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>

#include "base/enum.h"
#include "base/routine.h"
#include "engine/core/component.h"

namespace board {

ENUM(CardControllerAnimationState, Queued = 0, InProgress = 1, Finished = 2);

class ICardControllerAnimation : public virtual base::Object {
 public:
  virtual CardControllerAnimationState State() const = 0;
  // The animations that one move causes share it.
  virtual int BatchId() const = 0;
  virtual void Start() = 0;
  virtual void Finish() = 0;
};

// A routine, and what puts the card into its end state. That runs exactly once, however the animation ends.
class CardControllerAnimation final : public ICardControllerAnimation,
                                      public std::enable_shared_from_this<CardControllerAnimation> {
 public:
  CardControllerAnimation(engine::Component& parent, std::optional<base::Routine> flow,
                          std::function<void()> fastForward, int userActionOrdinal);

  CardControllerAnimationState State() const override { return state; }
  int BatchId() const override { return batchId; }
  void Start() override;
  void Finish() override;

 private:
  static base::Routine Run(std::shared_ptr<CardControllerAnimation> animation, base::Routine flow);

  engine::Component& parent;
  std::optional<base::Routine> flow;
  std::function<void()> fastForward;
  int batchId;
  CardControllerAnimationState state = CardControllerAnimationState::Queued;
  engine::RoutineHandle coroutine;
};

// Plays a card's animations one after the other. One of a newer move finishes all older ones at once.
class CardsAnimationQueue {
 public:
  explicit CardsAnimationQueue(engine::Component& parent) : parent(parent) {}

  // Dropped, and never fast-forwarded, while the parent is switched off.
  void Enqueue(std::shared_ptr<ICardControllerAnimation> animation);
  void FlushQueue();
  // Finishes the running animation and starts no other.
  void Stop();
  bool IsBusy() const;

 private:
  base::Routine Schedule();

  engine::Component& parent;
  std::deque<std::shared_ptr<ICardControllerAnimation>> queuedAnimations;
  std::shared_ptr<ICardControllerAnimation> activeAnimation;
  engine::RoutineHandle schedulerCoroutine;
};

}  // namespace board
