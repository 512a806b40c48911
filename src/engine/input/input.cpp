#include "engine/input/input.h"

#include <deque>
#include <set>

#include "base/text.h"
#include "engine/core/loop.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"

namespace engine {
namespace {

// What a touch sets off runs smoothly, whoever moves it.
constexpr float secondsAwakeAfterInput = 2;
constexpr size_t mostPresses = 32;
constexpr char32_t firstWithoutKey = 0x3400;

using Keys = std::set<std::string, std::less<>>;

struct FrameInput {
  bool wentDown = false;
  bool wentUp = false;
  Vec2 wheel{};
  Keys keysPressed;
  std::vector<RawEvent> typed;
  std::vector<Touch> touches;
};

struct State {
  std::deque<RawEvent> queue;
  Vec2 position{-1};
  bool isDown = false;
  Keys keysDown;
  std::vector<Press> presses;
  FrameInput frame;
};

State state;

void Remember(const Press& press) {
  if (state.presses.size() == mostPresses) {
    state.presses.erase(state.presses.begin());
  }
  state.presses.push_back(press);
}

bool IsModifierDown(const std::string& name) {
  return Input::IsKeyDown("Left " + name) || Input::IsKeyDown("Right " + name);
}

// The key of a shortcut may type its letter, too. What an input method writes meanwhile is longer, or on no keyboard.
bool IsOfShortcut(std::string_view text) {
  const std::vector<RawEvent>& typed = state.frame.typed;
  const bool followsShortcut = !typed.empty() && typed.back().withControl && typed.back().text.size() == 1;
  return followsShortcut && base::TakeCharacter(text) < firstWithoutKey && text.empty();
}

void Take(const RawEvent& event) {
  FrameInput& frame = state.frame;
  switch (event.kind) {
    case RawEvent::Down:
      frame.wentDown = !std::exchange(state.isDown, true);
      state.position = event.position;
      break;
    case RawEvent::Up:
      frame.wentUp = std::exchange(state.isDown, false);
      state.position = event.position;
      break;
    case RawEvent::Move:
      state.position = event.position;
      break;
    case RawEvent::Wheel:
      frame.wheel += event.wheel;
      break;
    case RawEvent::KeyDown:
      if (state.keysDown.insert(event.text).second) {
        frame.keysPressed.insert(event.text);
      }
      frame.typed.push_back(event);
      frame.typed.back().withControl = IsModifierDown("Ctrl") && !IsModifierDown("Alt");
      break;
    case RawEvent::KeyUp:
      state.keysDown.erase(event.text);
      break;
    case RawEvent::Text:
      if (!IsOfShortcut(event.text)) frame.typed.push_back(event);
      break;
  }
}

Touch::Phase PhaseSince(Vec2 previousPosition) {
  if (state.frame.wentDown) {
    return Touch::Began;
  }
  if (state.frame.wentUp) {
    return Touch::Ended;
  }
  return state.position == previousPosition ? Touch::Stationary : Touch::Moved;
}

void BeginFrame() {
  const Vec2 previousPosition = state.position;
  state.frame = {};
  if (state.isDown || !state.queue.empty()) Rest::Disturb(secondsAwakeAfterInput);
  while (!state.queue.empty() && !state.frame.wentDown && !state.frame.wentUp) {
    Take(state.queue.front());
    state.queue.pop_front();
  }
  if (state.frame.wentDown) {
    Remember({state.position});
  }
  if (state.isDown || state.frame.wentUp) {
    state.presses.back().time = Time::ExactSeenNow();
    state.frame.touches.push_back({PhaseSince(previousPosition), 0, state.position});
  }
}

const PhaseHook readInput(Phase::Input, &BeginFrame);
const ResetHook resetInput([] { state = {}; });

}  // namespace

bool Input::WentDown() {
  return state.frame.wentDown;
}

bool Input::IsDown() {
  return state.isDown;
}

bool Input::WentUp() {
  return state.frame.wentUp;
}

Vec2 Input::Position() {
  return state.position;
}

Vec2 Input::Wheel() {
  return state.frame.wheel;
}

std::span<const Touch> Input::Touches() {
  return state.frame.touches;
}

std::span<const Press> Input::LatestPresses() {
  return state.presses;
}

bool Input::KeyWentDown(std::string_view key) {
  return state.frame.keysPressed.contains(key);
}

bool Input::IsKeyDown(std::string_view key) {
  return state.keysDown.contains(key);
}

std::span<const RawEvent> Input::Typed() {
  return state.frame.typed;
}

void Input::Feed(RawEvent event) {
  state.queue.push_back(std::move(event));
}

}  // namespace engine
