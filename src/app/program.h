#pragma once

namespace app {

// Loads the boot scene. From there on the game runs by itself, a step with each frame of the engine's loop.
void StartProgram();
// Takes the scenes, the services and the SDK down, in that order, and leaves the engine as new.
void EndProgram();

}  // namespace app
