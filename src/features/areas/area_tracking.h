#pragma once
// Finished tasks and areas track themselves, from their events.

#include <cstdint>

namespace areas {

class AreaProgressionService;

void TrackAreaViewed(int32_t viewedIndex);
void TrackTasksViewed();
// Energy spent and held must equal the levels won. It only reports, and repairs nothing.
void TrackEnergyMismatch(const AreaProgressionService& areas);

}  // namespace areas
