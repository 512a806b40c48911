#pragma once

// Something that fills the screen has begun, and has ended: the home screen's popups and controls hide meanwhile.
namespace ui {

struct HideUIEvent {};
struct ShowUIEvent {};

}  // namespace ui
