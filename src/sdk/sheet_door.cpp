/*
 * Looks up the library's sheet door on first use and returns the same one afterwards.
 */
#include "sdk/sheet_door.h"

#include "sdk/bridge/native_library.h"

namespace sdk {

native::ISheetDoor& Sheets() {
  static native::ISheetDoor* door =
      reinterpret_cast<native::ISheetDoor* (*)()>(NativeLibrary::Sdk().EntryPoint(native::sheetDoorEntryPoint))();
  return *door;
}

}  // namespace sdk
