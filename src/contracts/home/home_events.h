#pragma once

namespace home {

// A play button publishes both, in this order: popups over the home screen close on the first, and the home screen
// starts the level on the second.
struct PlayButtonClicking {};
struct PlayButtonClicked {};

}  // namespace home
