/*
 * Runs a lesson's flow frame by frame and makes sure that it is cleaned up once, whichever way it
 * ends. Run starts the lesson and ticks its flow until that is done, CanGoOn refuses, or isOver is
 * set by Stop or End. The helpers below build the steps and waits that a flow yields, or hand out
 * gifts and marks.
 */
#include "tutorials/tutorial.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "engine_support/highlights/highlight_steps.h"
#include "tutorials/lessons_under_way.h"
#include "ui/localization/localization.h"

namespace tutorials {

using base::Routine;

static int lessonsUnderWay = 0;

bool IsAnyLessonUnderWay() {
  return lessonsUnderWay > 0;
}

Routine Tutorial::Run(std::shared_ptr<Tutorial> lesson) {
  ++lessonsUnderWay;
  // Declared before the guard that stops the lesson and so released after it: the lesson still
  // counts as under way while it is being disposed.
  const base::Subscription count([] { --lessonsUnderWay; });
  const base::Subscription stop([lesson] { lesson->Stop(); });
  lesson->OnTutorialStarted();
  lesson->steps = std::make_unique<engine_support::CoroutineRunner>(lesson->Flow());
  while (!lesson->isOver && lesson->CanGoOn()) {
    lesson->steps->Tick();
    // Looks again right after the tick, so that a lesson that has just ended doesn't hold on for
    // another frame.
    if (lesson->isOver || lesson->steps->IsDone()) break;
    co_yield base::nextFrame;
  }
}

std::string Tutorial::TutorialId() const {
  return base::NameOf(typeid(*this));
}

void Tutorial::Stop() {
  isOver = true;
  // Run's guard calls this again after an earlier Stop, and Dispose may lead back here. Only the
  // first call gets past this line.
  if (std::exchange(isDisposed, true)) return;
  if (steps) steps->Dispose();
  // A guard, so the belongings are given back after Dispose, even if that throws.
  const base::Subscription giveBack([this] { belongings.Dispose(); });
  Dispose();
}

GuidedStep Tutorial::Say(std::string_view key, ScreenPos place) {
  return Say(ui::Localization::Get(key), place);
}

GuidedStep Tutorial::Say(const framework::LocalizedString& text, ScreenPos place) {
  return {*this, text.Value, place};
}

GuidedStep Tutorial::Point() {
  return {*this, std::nullopt, Top};
}

Routine Tutorial::Pause(float seconds) {
  co_yield engine_support::WaitForTime(seconds);
}

Routine Tutorial::BlockInputFor(float seconds) {
  co_yield engine_support::WaitForAny(engine_support::InputBlockerCoroutine(), Pause(seconds));
}

Routine Tutorial::End() {
  // Must not return, or the flow that yielded it would go on. Run sees isOver after this tick and
  // leaves.
  isOver = true;
  while (true) co_yield base::nextFrame;
}

void Tutorial::MarkAsCompleted() {
  Services::Tutorials().MarkTutorialAsFinished(TutorialId());
}

void Tutorial::AddBoosterAmount(rules::ItemType item, int32_t amount, bool amountIsMax) {
  // Who has 3 of 3 gets nothing. Who has 2 gets the full 3, not the missing one.
  if (amountIsMax && std::cmp_greater_equal(Services::Inventory().Item(item).RealBalance(), amount)) return;
  AddBoosterAmount(item, amount, economy::noMark);
}

void Tutorial::AddBoosterAmount(rules::ItemType item, int32_t amount, const std::function<void()>& mark) {
  const auto gift = economy::RewardBundle::CreateSingleItemBundle({item, amount});
  economy::Grant(gift, economy::TransactionContext::CreateContext(economy::GameFeature::BoosterPurchase, "Tutorial"),
                 mark);
}

base::Subscription Tutorial::Lead() {
  // A count and not a flag, so that one step can end while another still leads. The subscription
  // must not outlive the lesson.
  ++leadingSteps;
  return base::Subscription([this] { --leadingSteps; });
}

}  // namespace tutorials
