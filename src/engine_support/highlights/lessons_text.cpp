#include "engine_support/highlights/lessons_text.h"

#include "engine_support/highlights/overlay_views.h"

namespace engine_support {

namespace {

// A second one may come before the first has closed.
int popupsInFront = 0;

void ShowTheLessonsText(bool isShown) {
  for (const auto& text : engine::SceneObject::FindAll<TutorialTextView>(engine::Which::All)) {
    text->Owner().SetActive(isShown);
  }
}

}  // namespace

void HideTheLessonsTextBehind(engine::SceneObject& popup) {
  ++popupsInFront;
  ShowTheLessonsText(false);
  popup.OnDestroy([] {
    if (--popupsInFront == 0) ShowTheLessonsText(true);
  });
}

}  // namespace engine_support
