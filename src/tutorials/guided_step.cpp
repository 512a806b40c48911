#include "tutorials/guided_step.h"

#include <algorithm>
#include <iterator>

#include "engine/canvas/canvas.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "engine_support/highlights/highlight_steps.h"
#include "engine_support/highlights/lesson_behind.h"
#include "engine_support/screen/ui_rects.h"
#include "player_data/settings/ftue_settings.h"
#include "tutorials/tutorial.h"

namespace tutorials {
namespace {

using base::nextFrame;
using base::Routine;
using engine::Ref;
using engine_support::UiRect;

// A widget may be switched on a little after the lesson has begun, and a button be covered by a show for a while.
constexpr float secondsToAppear = 1;
constexpr float longestCoveredSeconds = 6;
constexpr float secondsToRead = 3;
// Of its canvas, which has a hole where the lesson points.
constexpr int orderOfWhatBlocksTouches = 900;
// In the units of the canvas. The box swells a little as it pops in.
constexpr float besideTheLight = 40;
// Until a popup or a meter has sprung into place. Later no text moves away from what merely passes below it.
constexpr float secondsToSettle = 1;

// What hides the lesson takes its taps too.
bool IsTapped() {
  return engine_support::DuvedodozInput::GetMouseButtonDown(0) && !engine_support::IsTheLessonHidden();
}

// Says in `counts` while it waits for the tap.
Routine GuardedTap(float guardSeconds, GuidedStep::Blocks blocks, std::shared_ptr<bool> counts) {
  base::Subscription blocker;
  if (blocks != GuidedStep::Blocks::Nothing) blocker = engine_support::BlockInputInALesson();
  // The tap that ended the step before lasts for this whole frame.
  co_yield nextFrame;
  co_yield engine_support::WaitForTime(guardSeconds);
  if (blocks == GuidedStep::Blocks::TheGuardTime) blocker.Dispose();
  *counts = true;
  co_yield base::Until(&IsTapped);
  *counts = false;
  if (blocks == GuidedStep::Blocks::TheTapToo) co_yield nextFrame;
}

// What stands in front of the lesson goes by itself or by the player's hand: a question, a show, a wait for the server.
bool IsTheLessonCoveredAt(engine::Vec2 point) {
  const std::vector<Ref<engine::SceneObject>> hits = engine::UiEvents::HitsAt(point);
  const auto canvas = hits.empty() ? nullptr : hits.front()->Above<engine::Canvas>();
  return engine_support::IsTheLessonHidden() || (canvas && canvas->Root()->Order() >= orderOfWhatBlocksTouches);
}

bool CanBePressed(const Ref<engine::Button>& button, engine::Vec2 point) {
  const auto pressed = engine::UiEvents::PressTargetAt(point);
  return button->IsUsable() && pressed && pressed->IsBelow(button->Owner());
}

// By what the lesson itself keeps the player from removing.
Routine UntilOutOfReach(Ref<engine::Button> button) {
  for (float seconds = 0; button && seconds < longestCoveredSeconds;) {
    const engine::Vec2 middle = engine_support::GetUiRect(&engine::UiTransform::Of(*button)).Center();
    const engine::Vec2 point = engine_support::ScreenPosition(middle.x, middle.y).ToEnginePoint();
    if (!IsTheLessonCoveredAt(point)) seconds = CanBePressed(button, point) ? 0 : seconds + engine::Time::Delta();
    co_yield nextFrame;
  }
}

}  // namespace

GuidedStep& GuidedStep::WithConfirm() {
  showsConfirm = true;
  return *this;
}

GuidedStep& GuidedStep::Reskinned() {
  isReskinned = true;
  return *this;
}

GuidedStep& GuidedStep::At(Spot newSpot) {
  spot = std::move(newSpot);
  return *this;
}

GuidedStep& GuidedStep::Naming(Ref<engine::SceneObject> thing) {
  named.push_back(std::move(thing));
  return *this;
}

GuidedStep& GuidedStep::Dimmed() {
  return At({.things = [] { return std::vector<UiRect>(1); }, .blocksTheRest = true});
}

GuidedStep& GuidedStep::Or(Routine otherEnd) {
  otherEnds.push_back(std::move(otherEnd));
  return *this;
}

Routine GuidedStep::UntilClick() const {
  return UntilClick(spot && spot->widget ? spot->widget->FirstBelow<engine::Button>(engine::Which::All) : nullptr);
}

Routine GuidedStep::UntilClick(Ref<engine::Button> button) const {
  if (!button) return lesson->End();
  return Show(*this, Ending::Click, engine_support::WaitForButtonClick(button), button);
}

Routine GuidedStep::UntilTap() const {
  return UntilTap(Settings::Ftue().MinTimeToWaitForTapInTextTutorialMessages, Blocks::TheGuardTime);
}

Routine GuidedStep::UntilLongGuardedTap() const {
  return UntilTap(Settings::Ftue().LongMinTimeToWaitForTapInTextTutorialMessages, Blocks::TheGuardTime);
}

Routine GuidedStep::UntilBlockedTap() const {
  return UntilTap(Settings::Ftue().MinTimeToWaitForTapInTextTutorialMessages, Blocks::TheTapToo);
}

Routine GuidedStep::UntilLongBlockedTap() const {
  return UntilTap(Settings::Ftue().LongMinTimeToWaitForTapInTextTutorialMessages, Blocks::TheTapToo);
}

Routine GuidedStep::UntilUnguardedTap() const {
  return UntilTap(0, Blocks::TheGuardTime);
}

Routine GuidedStep::UntilTapDuringPlay() const {
  return UntilTap(Settings::Ftue().MinTimeToWaitForTapInTextTutorialMessages, Blocks::Nothing);
}

Routine GuidedStep::UntilRead() const {
  const auto tapCounts = std::make_shared<bool>(false);
  return Show(*this, Ending::Tap, TapAndTimeToRead(*lesson, tapCounts), {}, tapCounts);
}

Routine GuidedStep::TapAndTimeToRead(const Tutorial& lesson, std::shared_ptr<bool> tapCounts) {
  const float readAt = engine::Time::Now() + secondsToRead;
  const int movesBefore = lesson.MovesSoFar();
  co_yield GuardedTap(Settings::Ftue().MinTimeToWaitForTapInTextTutorialMessages, Blocks::TheGuardTime, tapCounts);
  // The board may wait for the finger to go up.
  co_yield base::Until([] { return !engine::Input::IsDown(); });
  co_yield nextFrame;
  if (lesson.MovesSoFar() == movesBefore) co_return;
  co_yield base::Until([readAt] { return engine::Time::Now() >= readAt; });
}

Routine GuidedStep::UntilTap(float guardSeconds, Blocks blocks) const {
  const auto tapCounts = std::make_shared<bool>(false);
  return Show(*this, Ending::Tap, GuardedTap(guardSeconds, blocks, tapCounts), {}, tapCounts);
}

Routine GuidedStep::Until(Routine end) const {
  return Show(*this, Ending::Other, std::move(end), {});
}

Routine GuidedStep::Until(std::function<bool()> condition) const {
  return Until(engine_support::WaitUntil(std::move(condition)));
}

void GuidedStep::StepAside(ui::TextHint& hint, const Spotlight* light, bool isSettling) const {
  std::vector<UiRect> spokenOf = lesson->ThingsAlwaysInSight();
  for (const Ref<engine::SceneObject>& thing : named) {
    if (thing) spokenOf.push_back(engine_support::GetUiRect(&engine::UiTransform::Of(*thing)));
  }
  const std::vector<UiRect> around = isSettling ? lesson->ThingsAround() : std::vector<UiRect>();
  std::vector<UiRect> keptClear = spokenOf;
  if (light) {
    keptClear.push_back(light->Lit());
  } else if (isSettling) {
    std::ranges::copy(lesson->ThingsInPlay(), std::back_inserter(keptClear));
  }
  if (hint.KeepClearOf(keptClear, besideTheLight, around)) return;
  // The light around things that lie far apart may leave no room beside it.
  if (light) std::ranges::copy(spot->things(), std::back_inserter(spokenOf));
  hint.KeepClearOf(spokenOf, besideTheLight, around);
}

Routine GuidedStep::Show(GuidedStep step, Ending ending, Routine end, Ref<engine::Button> button,
                         std::shared_ptr<bool> tapCounts) {
  const auto findThings = [&step] { return step.spot ? step.spot->things() : std::vector<UiRect>(); };
  const auto isMissing = [&] { return step.spot && findThings().empty(); };
  step.otherEnds.push_back(end);
  engine_support::WaitForAny anyEnd(step.otherEnds);

  for (float seconds = 0; isMissing(); seconds += engine::Time::Delta()) {
    if (!anyEnd.MoveNext()) co_return;
    if (seconds >= secondsToAppear) co_yield step.lesson->End();
    co_yield nextFrame;
  }

  // A dimmed screen has none.
  const bool hasALight = step.spot && findThings().front() != UiRect{};
  std::optional<Spotlight> shade;
  if (step.spot) shade.emplace(*step.spot, hasALight && ending != Ending::Tap);
  std::optional<ui::TextHint> hint;
  if (step.text) hint.emplace(*step.text, step.place).Show(step.showsConfirm, step.isReskinned);
  float secondsSeen = 0;
  const bool needsNoMove = ending == Ending::Tap || (step.spot && step.spot->blocksTheRest);
  const base::Subscription leading = needsNoMove ? step.lesson->Lead() : base::Subscription();
  const Routine outOfReach = button ? UntilOutOfReach(button) : Routine();

  while (anyEnd.MoveNext()) {
    if (isMissing() || (outOfReach && !outOfReach.MoveNext())) co_yield step.lesson->End();
    const std::vector<UiRect> things = findThings();
    if (shade) shade->Follow(things);
    if (hint && !engine_support::IsTheLessonHidden()) {
      step.StepAside(*hint, hasALight ? &*shade : nullptr, secondsSeen < secondsToSettle);
      secondsSeen += engine::Time::Delta();
    }
    if (hint && tapCounts) hint->ShowThatATapCounts(*tapCounts);
    co_yield nextFrame;
  }
}

}  // namespace tutorials
