#pragma once

#include "base/json_value.h"

namespace devtools {

// Plays a written-down game and answers it with what happened filled in; docs/rules.md has the form.
// It makes a global context of its own, so there must be no other.
base::JsonValue PlayCase(const base::JsonValue& game);

}  // namespace devtools
