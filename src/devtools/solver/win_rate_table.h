#pragma once

#include <string>
#include <vector>

#include "devtools/solver/multi_levels_solver.h"

namespace devtools {

// A line for each level and variation, and then the range of win rates for each difficulty. Bonus levels and those with
// a fixed seed stay out of the ranges.
std::string WinRateTable(const MultiLevelsSolver& batch);

// A sentence for each level that had a game fail or was never won without a purchase.
std::vector<std::string> UnsoundLevels(const MultiLevelsSolver& batch);

}  // namespace devtools
