/*
 * Finds the control entry point in the SDK library by name and calls it anew on each use.
 */
#include "sdk/control.h"

#include "sdk/bridge/native_library.h"

namespace sdk {

native::IControl& Control() {
  return *reinterpret_cast<native::IControl* (*)()>(NativeLibrary::Sdk().EntryPoint(native::controlEntryPoint))();
}

}  // namespace sdk
