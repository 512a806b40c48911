/*
 * Reads memory and age of the process from /proc, the allocator and the boot clock.
 */
#include "app/testing/process.h"

#include <malloc.h>
#include <unistd.h>

#include <ctime>
#include <fstream>
#include <string>

namespace app {
namespace {

double MegabytesInStatus(std::string_view label) {
  // The value after the label is in kilobytes: 204800 gives 200. A missing label gives 0.
  std::ifstream status("/proc/self/status");
  std::string word;
  while (status >> word && word != label) continue;
  double kilobytes = 0;
  status >> kilobytes;
  return kilobytes / 1024;
}

double StartInSecondsSinceBoot() {
  constexpr int startTimeField = 22;
  std::ifstream fields("/proc/self/stat");
  std::string field;
  // Field 22 counts clock ticks since boot: 12345 at 100 per second are 123.45 seconds.
  for (int number = 1; number <= startTimeField; ++number) fields >> field;
  return std::stod(field) / static_cast<double>(sysconf(_SC_CLK_TCK));
}

}  // namespace

double AllocatedMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  // Blocks mapped on their own are counted apart from the rest.
  return static_cast<double>(heap.uordblks + heap.hblkhd) / (1024 * 1024);
}

double PeakResidentMegabytes() {
  return MegabytesInStatus("VmHWM:");
}

double SecondsSinceProcessStart() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9 - StartInSecondsSinceBoot();
}

}  // namespace app
