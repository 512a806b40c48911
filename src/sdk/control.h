#pragma once

#include "native/control.h"

namespace sdk {

// The back door of our SDK library, for tests and the play mode: its clock, faults, the record of calls, commands.
native::IControl& Control();

}  // namespace sdk
