#pragma once

namespace devtools {

// A live solver is present in the level's scene.
struct LiveSolverStartedEvent {};

// Switches its suggestions on, or flips them.
struct LiveSolverActivateEvent {
  bool Toggle = false;
};

// Lets it play one move.
struct LiveSolverStepEvent {};

}  // namespace devtools
