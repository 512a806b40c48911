#include "engine_support/highlights/lesson_behind.h"

#include <utility>
#include <vector>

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

void HideTheLesson() {
  for (const auto& canvas : engine::Canvas::All()) {
    if (!BelongsToALesson(*canvas)) continue;
    canvas->SetEnabled(false);
    hidden.push_back(canvas);
  }
}

void ShowTheLesson() {
  for (const auto& canvas : std::exchange(hidden, {})) {
    if (canvas) canvas->SetEnabled(true);
  }
}

class PopupInFront final : public engine::Component {
 protected:
  void OnCreated() override {
    ++popupsInFront;
    HideTheLesson();
  }
  // The level goes on, and may bring the lesson's next text.
  void OnLateUpdate(float /*seconds*/) override { HideTheLesson(); }
  void OnDestroyed() override {
    if (--popupsInFront == 0) ShowTheLesson();
  }
};

}  // namespace

void HideTheLessonBehind(engine::SceneObject& popup) {
  popup.Add<PopupInFront>();
}

bool IsTheLessonHidden() {
  return popupsInFront > 0;
}

}  // namespace engine_support
