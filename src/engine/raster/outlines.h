#pragma once
// The rasteriser takes a thousand steps over a line of no length, and closes an outline with one if it has come back to
// its start by itself. All round shapes do, and with these half of the time goes that a picture takes.

#include <map>
#include <string>
#include <string_view>

namespace engine {

// A path's data, with closing lines that have a length, too short to be seen.
std::string WithQuickClosings(std::string_view path);

// The same for a circle, an ellipse or a rectangle with round corners, as a path's data. Empty for all else.
std::string RoundOutline(std::string_view element, const std::map<std::string_view, std::string_view>& attributes);

}  // namespace engine
