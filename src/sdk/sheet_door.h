#pragma once

#include "native/sheets.h"

namespace sdk {

// The sheets and banners that the library wants shown. `Sheets().FrontSheet()` says whether one stands just now.
native::ISheetDoor& Sheets();

}  // namespace sdk
