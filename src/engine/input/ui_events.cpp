#include "engine/input/ui_events.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/input/box_collider.h"
#include "engine/input/input.h"
#include "engine/widgets/scroll_view.h"

namespace engine {
namespace {

// Of the screen's height.
constexpr float dragThreshold = 0.013f;
constexpr size_t mostBoxes = 64;
constexpr double secondsKeptSelected = 0.5;
// Of a series of taps: half a second, and the frames in which a tap begins and ends.
constexpr double longestPause = 0.55;
// Whoever taps on something new for that long means it.
constexpr double secondsToMeanIt = 1;
// Of the screen's height.
constexpr float spotRadius = 0.03f;

struct Target {
  Ref<SceneObject> object;
  Ref<Camera> camera;
};

struct Press {
  PointerEvent event;
  Ref<SceneObject> pressed;
  Ref<SceneObject> dragged;
  bool hasLeft = false;
  bool hasMovedFar = false;
};

// Taps on one spot with short pauses, such as a double click.
struct Series {
  int taps = 0;
  Vec2 spot{};
  double latest = 0;
  // Such a series only keeps from what comes up unasked.
  bool isUnanswered = false;
  // By its latest tap that counted.
  Ref<SceneObject> meant;
  // What has come up meanwhile, and since when it has been tapped on.
  Ref<SceneObject> newcomer;
  double newcomerSince = 0;
  // Both of its latest tap.
  bool hasHitNothing = false;
  bool hasStrayed = false;
};

bool isOn = true;
std::optional<Series> series;
Ref<SceneObject> selected;
// By the program, and not by a press.
double selectedAt = -secondsKeptSelected;
std::optional<Press> press;

std::vector<Ref<IPointerHandler>> HandlersOn(const Ref<SceneObject>& object, std::optional<Vec2> drag) {
  auto handlers = object ? object->GetAll<IPointerHandler>() : std::vector<Ref<IPointerHandler>>();
  std::erase_if(handlers, [&](const Ref<IPointerHandler>& handler) {
    return !handler.As<Component>()->IsEffective() || !(drag ? handler->TakesDrags(*drag) : handler->TakesPresses());
  });
  return handlers;
}

Ref<SceneObject> TakerAbove(Ref<SceneObject> object, std::optional<Vec2> drag = std::nullopt) {
  while (object && HandlersOn(object, drag).empty()) {
    object = object->Parent();
  }
  return object;
}

void Send(const Ref<SceneObject>& object, PointerEvent::Kind kind, PointerEvent event) {
  const bool isDrag = kind >= PointerEvent::DragBegin && kind <= PointerEvent::Wheel;
  event.kind = kind;
  for (const Ref<IPointerHandler>& handler : HandlersOn(object, isDrag ? std::optional(Vec2(0)) : std::nullopt)) {
    if (handler) {
      Guarded([&] { handler->OnPointer(event); }, object.Get());
    }
  }
}

// How far beside its node's rectangle it was touched.
float DistanceTo(const Touched& touched) {
  const UiTransform* place = UiTransform::TryOf(touched.visual->Owner());
  if (place == nullptr) return 0;
  const Rect box = place->Box();
  return glm::distance(touched.point, glm::clamp(touched.point, box.Min(), box.Max()));
}

// The topmost that was touched within its rectangle.
auto FirstExact(const std::vector<Touched>& touched) {
  return std::ranges::find(touched, 0.0f, &DistanceTo);
}

bool Covers(const SceneObject& ground, const SceneObject& button) {
  const UiTransform* place = UiTransform::TryOf(ground);
  return place != nullptr && place->ScreenBox().Contains(UiTransform::Of(button).ScreenBox().Center());
}

// A button reaches beyond its rectangle, but not into that of its neighbour. Between two, the nearer one is meant.
const Touched& Foremost(const std::vector<Touched>& touched) {
  const auto exact = FirstExact(touched);
  const auto nearest = std::ranges::min_element(touched.begin(), exact, {}, &DistanceTo);
  if (exact == touched.begin() || exact == touched.end()) {
    return *nearest;
  }
  const Ref<SceneObject> other = TakerAbove(&exact->visual->Owner());
  const bool isNeighbour = other && !Covers(*other, nearest->visual->Owner());
  return isNeighbour ? *exact : *nearest;
}

Target BoxAt(Vec2 point) {
  const std::vector<Camera*> cameras = Camera::All();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    std::array<Hit, mostBoxes> buffer;
    const std::span hits(buffer.data(),
                         (*camera)->Target() ? 0 : Pick((*camera)->Through(point), (*camera)->Layers(), buffer));
    std::ranges::stable_sort(hits, {}, &Hit::distance);
    for (const Hit& hit : hits) {
      if (TakerAbove(&hit.box->Owner())) {
        return {&hit.box->Owner(), *camera};
      }
    }
  }
  return {};
}

Target TargetAmong(const std::vector<Touched>& touched, Vec2 point) {
  if (touched.empty()) {
    return BoxAt(point);
  }
  const Touched& foremost = Foremost(touched);
  return {&foremost.visual->Owner(), foremost.camera};
}

Target TargetAt(Vec2 point) {
  return TargetAmong(Stage().Under(point), point);
}

PointerEvent EventHere() {
  const Target target = TargetAt(Input::Position());
  return {.position = Input::Position(), .pressed = Input::Position(), .camera = target.camera, .hit = target.object};
}

// True if the press was only meant to catch one of them. A list may lie in another.
bool StopTheListsAbove(Ref<SceneObject> object) {
  bool isCatch = false;
  for (; object; object = object->Parent()) {
    const Ref<ScrollView> list = object->Get<ScrollView>();
    isCatch |= list && list->StandStill();
  }
  return isCatch;
}

Ref<TapArea> AreaOn(const Ref<SceneObject>& taker) {
  return taker ? taker->Get<TapArea>() : nullptr;
}

bool IsClear(const Ref<SceneObject>& taker) {
  const Ref<TapArea> area = AreaOn(taker);
  return area && area->IsClear();
}

bool WaitsForARestedFinger(const Ref<SceneObject>& taker) {
  return taker && taker->Above<ForARestedFinger>();
}

bool ComesUpUnasked(const Ref<SceneObject>& taker) {
  const Ref<ForARestedFinger> mark = taker ? taker->Above<ForARestedFinger>() : nullptr;
  return mark && mark->IsUnasked();
}

// What somebody who taps there means, though it may be blocked just now. Nobody means a price through a show.
Ref<SceneObject> MeantAt(Vec2 point) {
  std::vector<Touched> touched = Stage().Under(point);
  const auto isClear = [](const Touched& each) { return IsClear(TakerAbove(&each.visual->Owner())); };
  const bool isBlocked = !touched.empty() && isClear(touched.front());
  std::erase_if(touched, isClear);
  const Ref<SceneObject> seen = TakerAbove(TargetAmong(touched, point).object);
  return isBlocked && WaitsForARestedFinger(seen) ? nullptr : seen;
}

bool GoesOnAt(Vec2 point) {
  return series && Time::ExactSeenNow() - series->latest < longestPause &&
         glm::distance(point, series->spot) < spotRadius * Screen::Size().y;
}

bool IsMeantByNow(const Ref<SceneObject>& taker) {
  return taker && taker == series->newcomer && Time::ExactSeenNow() - series->newcomerSince >= secondsToMeanIt &&
         !WaitsForARestedFinger(taker);
}

// Once something else has come up on its spot, a series presses nothing until that is meant.
bool WouldStray(const Ref<SceneObject>& taker, Vec2 point) {
  if (!GoesOnAt(point) || MeantAt(series->spot).Identity() == series->meant.Identity()) {
    return false;
  }
  if (series->isUnanswered) {
    return ComesUpUnasked(taker);
  }
  if (const Ref<TapArea> area = AreaOn(taker)) {
    const bool isDoubleClick = series->taps == 1;
    return isDoubleClick || !area->IsEnabled();
  }
  return !IsMeantByNow(taker);
}

void NoteNewcomer(const Ref<SceneObject>& taker, bool isStray) {
  if (taker != series->newcomer) {
    series->newcomer = isStray ? taker : nullptr;
    series->newcomerSince = Time::ExactSeenNow();
  }
}

// Answers whether the press counts.
bool TakeIntoSeries(const Ref<SceneObject>& taker, Vec2 point) {
  const bool isStray = WouldStray(taker, point);
  if (!GoesOnAt(point) || (series->isUnanswered && !isStray)) {
    const Ref<TapArea> area = AreaOn(taker);
    const bool isAnswered = taker && (!area || area->IsEnabled());
    series = Series{.isUnanswered = !isAnswered, .meant = MeantAt(point)};
  } else if (taker && !isStray && !IsClear(taker)) {
    // Whoever hurries a show still means what they began with.
    series->meant = MeantAt(point);
  }
  NoteNewcomer(taker, isStray);
  // Only one tap on the table is lost.
  series->hasStrayed = isStray && (taker || !series->hasHitNothing);
  series->hasHitNothing = !taker;
  series->spot = point;
  series->latest = Time::ExactSeenNow();
  ++series->taps;
  return !isStray;
}

void BeginPress() {
  const PointerEvent event = EventHere();
  const Ref<SceneObject> taker = StopTheListsAbove(event.hit) ? nullptr : TakerAbove(event.hit);
  if (!TakeIntoSeries(taker, event.position)) {
    press = Press{event, {}, {}};
    return;
  }
  if (!selected || Time::ExactSeenNow() - selectedAt >= secondsKeptSelected) {
    selected = taker;
  }
  press = Press{event, taker, {}};
  Send(taker, PointerEvent::Down, event);
}

// What begins beside a button, and isn't for it, is for what lies there.
Ref<SceneObject> DragTaker(const PointerEvent& event, Vec2 drag) {
  if (const Ref<SceneObject> taker = TakerAbove(event.hit, drag)) {
    return taker;
  }
  const std::vector<Touched> touched = Stage().Under(event.pressed);
  const auto exact = FirstExact(touched);
  return exact != touched.end() ? TakerAbove(&exact->visual->Owner(), drag) : nullptr;
}

void BeginDrag(Press& now) {
  now.hasMovedFar = true;
  now.dragged = DragTaker(now.event, now.event.position - now.event.pressed);
  if (now.dragged) {
    series.reset();
  }
  if (now.dragged && now.dragged != now.pressed) {
    Send(std::exchange(now.pressed, nullptr), PointerEvent::Up, now.event);
  }
  Send(now.dragged, PointerEvent::DragBegin, now.event);
}

void Move(Press& now) {
  now.event.delta = Input::Position() - now.event.position;
  now.event.position = Input::Position();
  if (now.event.delta == Vec2(0)) {
    return;
  }
  if (!now.hasMovedFar && glm::distance(now.event.position, now.event.pressed) > dragThreshold * Screen::Size().y) {
    BeginDrag(now);
  }
  Send(now.dragged, PointerEvent::Drag, now.event);
  if (now.pressed && now.hasMovedFar && now.hasLeft == (UiEvents::PressTargetAt(now.event.position) == now.pressed)) {
    now.hasLeft = !now.hasLeft;
    Send(now.pressed, now.hasLeft ? PointerEvent::Exit : PointerEvent::Enter, now.event);
  }
}

void EndPress() {
  const Press ended = *std::exchange(press, std::nullopt);
  const bool clicks =
      Input::WentUp() && ended.pressed && UiEvents::PressTargetAt(ended.event.position) == ended.pressed;
  Send(ended.pressed, PointerEvent::Up, ended.event);
  if (clicks) {
    Send(ended.pressed, PointerEvent::Click, ended.event);
  }
  Send(ended.dragged, PointerEvent::DragEnd, ended.event);
}

void TurnWheel() {
  PointerEvent event = EventHere();
  event.delta = Input::Wheel();
  Send(DragTaker(event, Vec2(0)), PointerEvent::Wheel, event);
}

void SendEvents() {
  if (press && series) {
    series->latest = Time::ExactSeenNow();
  }
  if (press && isOn) {
    Move(*press);
  }
  if (press && (!isOn || !Input::IsDown())) {
    EndPress();
  }
  if (isOn && Input::WentDown()) {
    BeginPress();
  }
  if (isOn && Input::Wheel() != Vec2(0)) {
    TurnWheel();
  }
}

const PhaseHook sendEvents(Phase::UiEvents, &SendEvents);
const ResetHook resetEvents([] {
  isOn = true;
  selected = nullptr;
  selectedAt = -secondsKeptSelected;
  press.reset();
  series.reset();
});

}  // namespace

DESCRIBE(TapArea) {
  type.FIELD(clear);
}
COMPONENT(TapArea);

DESCRIBE(ForARestedFinger) {
  type.FIELD(unasked);
}
COMPONENT(ForARestedFinger);

bool UiEvents::IsOn() {
  return isOn;
}

void UiEvents::SetOn(bool on) {
  isOn = on;
}

Ref<SceneObject> UiEvents::Selected() {
  return selected;
}

void UiEvents::Select(Ref<SceneObject> object) {
  if (selected != object) {
    selected = std::move(object);
    selectedAt = Time::ExactSeenNow();
  }
}

bool UiEvents::HasStrayed() {
  return series && series->hasStrayed;
}

void UiEvents::GoOnWith(const Ref<SceneObject>& object) {
  if (series && !series->newcomer) {
    series->meant = object;
  }
}

void UiEvents::NoteAnAnswer() {
  if (series) {
    series->isUnanswered = false;
  }
}

void UiEvents::BeginAnew() {
  if (series && !series->isUnanswered) {
    series = Series{.taps = 1, .spot = series->spot, .latest = series->latest};
  }
}

bool UiEvents::IsOver(Vec2 screenPoint) {
  return !HitsAt(screenPoint).empty();
}

std::vector<Ref<SceneObject>> UiEvents::HitsAt(Vec2 screenPoint, const Canvas* only) {
  std::vector<Ref<SceneObject>> hits;
  if (!isOn) {
    return hits;
  }
  for (const Touched& touched : Stage().Under(screenPoint)) {
    const Ref<SceneObject> object = &touched.visual->Owner();
    if ((only == nullptr || touched.canvas == only) && (hits.empty() || hits.back() != object)) {
      hits.push_back(object);
    }
  }
  return hits;
}

Ref<SceneObject> UiEvents::PressTargetAt(Vec2 screenPoint) {
  const Ref<SceneObject> taker = isOn ? TakerAbove(TargetAt(screenPoint).object) : nullptr;
  return taker && !WouldStray(taker, screenPoint) ? taker : nullptr;
}

}  // namespace engine
