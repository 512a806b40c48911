#pragma once

// A popup or a flow that wants the screen for itself begins, and ends: the home screen hides its controls meanwhile.

namespace hud {

struct HideUIEvent {};
struct ShowUIEvent {};

}  // namespace hud
