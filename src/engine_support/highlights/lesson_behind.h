#pragma once

namespace engine {
class SceneObject;
}

namespace engine_support {

// A lesson lies above all popups. For one that may come in the middle of a lesson: it waits until that has gone.
void HideTheLessonBehind(engine::SceneObject& popup);
bool IsTheLessonHidden();

}  // namespace engine_support
