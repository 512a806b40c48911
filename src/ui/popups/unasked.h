#pragma once

namespace engine {
class SceneObject;
}

namespace ui {

// For what the game has to say unasked: that the disk is full, say. Only the player closes such a popup.
void MarkAsUnasked(engine::SceneObject& popup);
// As the player would close them.
void CloseWhatThePlayerHasOpened();

}  // namespace ui
