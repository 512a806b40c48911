/*
 * Turns gestures into raw events and feeds them singly, stepping the world one frame after each,
 * so that a press has been handled before its release arrives. Tap and Drag are made of Press,
 * MoveTo and Release.
 */
#include "engine/testing/finger.h"

#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/input/input.h"
#include "engine/testing/test_world.h"

namespace engine {
namespace {

void Act(RawEvent event) {
  Input::Feed(std::move(event));
  TestWorld::Step();
}

}  // namespace

Vec2 Finger::PointOn(const SceneObject& object) {
  if (const UiTransform* place = UiTransform::TryOf(object)) {
    return place->ScreenBox().Center();
  }
  return Camera::Main()->WorldToScreen(object.Place().Position());
}

void Finger::Press(Vec2 screenPoint) {
  Act({RawEvent::Down, screenPoint});
}

void Finger::MoveTo(Vec2 screenPoint) {
  Act({RawEvent::Move, screenPoint});
}

void Finger::Release() {
  Act({RawEvent::Up, Input::Position()});
}

void Finger::Tap(Vec2 screenPoint) {
  Press(screenPoint);
  Release();
}

void Finger::Drag(Vec2 from, Vec2 to, int frames) {
  Press(from);
  for (int frame = 1; frame <= frames; ++frame) {
    // Counting from 1 puts the last move exactly on `to`: from 0 to 100 in 10 frames goes to 10,
    // 20 and on to 100.
    MoveTo(Lerp(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
  }
  Release();
}

void Finger::Type(std::string_view text) {
  Act({.kind = RawEvent::Text, .text = std::string(text)});
}

void Finger::HitKey(std::string_view key) {
  Act({.kind = RawEvent::KeyDown, .text = std::string(key)});
  Act({.kind = RawEvent::KeyUp, .text = std::string(key)});
}

}  // namespace engine
