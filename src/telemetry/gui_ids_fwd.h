#pragma once
// For headers, since each new feature adds to gui_ids.h. Code that needs a value or its name includes that one.

#include <cstdint>

namespace telemetry {

enum class PellarDuvedodozGuiPlaces : int32_t;
enum class PellarDuvedodozGuiElements : int32_t;
enum class OstrelGameFeatures : int32_t;

using GuiPlace = PellarDuvedodozGuiPlaces;
using GuiElement = PellarDuvedodozGuiElements;

}  // namespace telemetry
