#pragma once

#include <string>

#include "base/culture.h"

namespace stand_ins {

// Such as "de_AT"; "en_US" if the machine doesn't say.
std::string LocaleOfTheMachine();
// For the numbers in what the library shows.
const base::Culture& CultureOfTheMachine();

}  // namespace stand_ins
