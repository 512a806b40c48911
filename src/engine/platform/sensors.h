#pragma once
// What is read from the machine each time that it is asked for.

namespace engine {

// From 0 to 1; -1 without a battery.
float ReadBatteryLevel();
// Of the first display, in hertz; 0 without one.
double ReadRefreshRate();

}  // namespace engine
