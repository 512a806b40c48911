#pragma once

#include <string>
#include <vector>

namespace board {

class MatController;

// Compares a board that has come to rest with its rules, and answers what is wrong, a sentence each: every card's view
// has the place, face and side that the rules say, no view is left over, nothing moves and no event is held back.
std::vector<std::string> CheckAtRest(const MatController& mat);

}  // namespace board
