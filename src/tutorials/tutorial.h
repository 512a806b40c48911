#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine_support/coroutines/coroutine_runner.h"
#include "framework/disposables.h"
#include "levels/ftue_service.h"
#include "tutorials/guided_step.h"
#include "tutorials/things_in_front.h"

namespace tutorials {

// The base of every lesson. An object runs once. Its flow yields guided steps, routines, the waits of
// engine_support/coroutines/waits.h and base::nextFrame, but not engine::Wait.
class Tutorial : public virtual base::Object {
 public:
  // The lesson's whole life, for any stepper. However that ends, the lesson is disposed once.
  static base::Routine Run(std::shared_ptr<Tutorial> lesson);

  // The name of its class.
  virtual std::string TutorialId() const;
  // Takes away whatever it shows, and disposes it. Its own flow may be the caller.
  void Stop();

 protected:
  using ScreenPos = ui::TextHint::ScreenPos;
  using enum ui::TextHintScreenPos;

  virtual void OnTutorialStarted() {}
  virtual base::Routine Flow() = 0;
  virtual void Dispose() {}
  // Asked before each frame's step.
  virtual bool CanGoOn() { return true; }
  // What no text should cover.
  virtual std::vector<engine_support::UiRect> ThingsAlwaysInSight() const { return {}; }
  // What a text without a light should not cover either.
  virtual std::vector<engine_support::UiRect> ThingsInPlay() const { return {}; }
  // Of all the rest it hides as little as possible.
  virtual std::vector<engine_support::UiRect> ThingsAround() const { return ThingsInFront(); }
  virtual int MovesSoFar() const { return 0; }

  GuidedStep Say(std::string_view key, ScreenPos place);
  GuidedStep Say(const framework::LocalizedString& text, ScreenPos place);
  // A highlight without words.
  GuidedStep Point();
  static base::Routine Pause(float seconds);
  static base::Routine BlockInputFor(float seconds);
  // Ends the lesson from any depth: co_yield End();
  base::Routine End();

  void MarkAsCompleted();
  static levels::FtueServiceFlags& FtueFlags() { return Services::Ftue().Flags(); }
  // With `amountIsMax`, who has that many gets none.
  static void AddBoosterAmount(rules::ItemType item, int32_t amount, bool amountIsMax = false);
  // The gift comes with the mark or not at all, wherever the game is killed.
  static void AddBoosterAmount(rules::ItemType item, int32_t amount, const std::function<void()>& mark);

  // For what a lesson switches off and must give back, however it ends. The scene may be gone by then.
  void AtTheEnd(std::function<void()> action) { belongings += std::move(action); }
  // Until the lesson ends.
  template <class Event, class Handler>
  void Listen(Handler handler) {
    belongings += Services::EventBus().Listen<Event>(std::move(handler));
  }

  // A step is shown that the player gets past without a move of their own choice.
  bool IsLeading() const { return leadingSteps > 0; }

 private:
  friend class GuidedStep;

  base::Subscription Lead();

  std::unique_ptr<engine_support::CoroutineRunner> steps;
  framework::CompositeDisposable belongings;
  int leadingSteps = 0;
  bool isOver = false;
  bool isDisposed = false;
};

}  // namespace tutorials
