#include "engine_support/highlights/lesson_behind.h"

#include "engine/canvas/canvas.h"

namespace engine_support {

namespace {

// A second one may come before the first has closed.
int popupsInFront = 0;
std::vector<engine::Ref<engine::Canvas>> hidden;

// Its text, its shade, its hand and what blocks the touches beside them.
bool BelongsToALesson(const engine::Canvas& canvas) {
  constexpr int lowestOrder = 800;
  constexpr int highestOrder = 900;
  return canvas.Order() >= lowestOrder && canvas.Order() <= highestOrder;
}

void ShowTheLesson() {
  for (const auto& canvas : std::exchange(hidden, {})) {
    if (canvas) canvas->SetEnabled(true);
  }
}

}  // namespace

void HideTheLessonBehind(engine::SceneObject& popup) {
  ++popupsInFront;
  for (const auto& canvas : engine::Canvas::All()) {
    if (!BelongsToALesson(*canvas)) continue;
    canvas->SetEnabled(false);
    hidden.push_back(canvas);
  }
  popup.OnDestroy([] {
    if (--popupsInFront == 0) ShowTheLesson();
  });
}

}  // namespace engine_support
