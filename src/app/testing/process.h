#pragma once
// What the system knows of this process, for figures.

namespace app {

// What the program has allocated and not freed, whatever the allocator keeps in reserve.
double AllocatedMegabytes();
double PeakResidentMegabytes();
// To a hundredth of a second, and with the loading of the program.
double SecondsSinceProcessStart();

}  // namespace app
