// The main function of every FOLDER_bench program: measures the figures named and prints a line for each.
#include <fmt/core.h>

#include <span>

#include "base/figure.h"

int main(int count, char** arguments) {
  for (const char* name : std::span(arguments + 1, count - 1)) {
    const auto figure = base::Figures().find(name);
    if (figure == base::Figures().end()) {
      fmt::print(stderr, "There is no figure called {}.\n", name);
      return 1;
    }
    const double value = figure->second();
    fmt::print("{} {:.{}f}\n", name, value, value < 1000 ? 3 : 0);
  }
}
