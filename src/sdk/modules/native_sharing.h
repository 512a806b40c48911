#pragma once

#include "native/modules/native_sharing.h"
#include "sdk/ystra_module.h"

namespace sdk {

using NativeSharingResultCallback = std::function<void(const NativeSharingResult&)>;

// The system's share sheet.
struct INativeSharing : public virtual IYstraModule {
  virtual bool IsSupported() = 0;
  // The parameters come back as the library left them.
  virtual int64_t ShareText(const std::string& text, NativeSharingResultCallback callback,
                            std::optional<NativeSharingOptionalShareTextParams>& optionalParams,
                            NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
};

std::unique_ptr<INativeSharing> MakeNativeSharing(const Needs& needs);

}  // namespace sdk
