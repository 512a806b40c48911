#include "engine_support/highlights/lessons_text.h"

#include "engine_support/highlights/overlay_views.h"

namespace engine_support {

void HideTheLessonsTextBehind(engine::SceneObject& popup) {
  for (const auto& text : engine::SceneObject::FindAll<TutorialTextView>()) {
    text->Owner().SetActive(false);
    popup.OnDestroy([text] {
      if (text) text->Owner().SetActive(true);
    });
  }
}

}  // namespace engine_support
