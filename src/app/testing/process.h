#pragma once
// What the system knows of this process, for figures.

namespace app {

double ResidentMegabytes();
double PeakResidentMegabytes();
// To a hundredth of a second, and with the loading of the program.
double SecondsSinceProcessStart();

}  // namespace app
