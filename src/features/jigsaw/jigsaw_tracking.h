/*
 * Declares the usage reports of the jigsaw feature as free functions, where most take the model as
 * a const reference and so cannot change it through that.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "telemetry/gui_ids.h"

namespace jigsaw {
// Naming the class is enough for references, so includers don't pull in the model's header.
class ZuradiZorodModel;
}

namespace jigsaw::tracking {

// "event_start" or "event_end"
void StartOrEnd(const ZuradiZorodModel& model, std::string_view trigger);
void PuzzleCompleted(const ZuradiZorodModel& model, int32_t puzzle);
void PieceUncovered(const ZuradiZorodModel& model, int32_t puzzle, int32_t piece);

void AllPuzzlesScreenShown(const ZuradiZorodModel& model);
void InfoPopupShown(const ZuradiZorodModel& model);
void PuzzleScreenShown(const ZuradiZorodModel& model, int32_t puzzle);
void RewardPopupShown(int32_t puzzle, bool isPuzzleFinished);
void FreebiScreenShown(const ZuradiZorodModel& model);
void TutorialScreenShown(const ZuradiZorodModel& model);
void Tapped(telemetry::GuiPlace place, telemetry::GuiElement element);

}  // namespace jigsaw::tracking
