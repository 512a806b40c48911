#pragma once

#include <string>

#include "contracts/scenes/ostrel_scene.h"

namespace scenes {

std::string GetSceneName(OstrelScene scene);
// Whether downloaded content may replace the scene.
bool IsDownloadable(OstrelScene scene);
// The asset key of a downloadable scene; an error for the others.
std::string GetScenePath(OstrelScene scene);

}  // namespace scenes
