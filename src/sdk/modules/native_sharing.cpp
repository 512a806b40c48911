/*
 * Shares text through the system's share sheet by forwarding to the native library, and reports
 * the outcome to a callback.
 */
#include "sdk/modules/native_sharing.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct NativeSharing final : Wrapper<INativeSharing, NativeSharingApi> {
  using Wrapper::Wrapper;

  bool IsSupported() override { return Call(Api::is_supported); }

  int64_t ShareText(const std::string& text, NativeSharingResultCallback callback,
                    std::optional<NativeSharingOptionalShareTextParams>& optionalParams,
                    NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    // The callback stands between the text and the parameters because the library receives the
    // arguments in this order, as the module test's recorded call shows.
    return Request(Api::share_text, handler, dispatcher, text, Route<0>("ShareTextCallback", callback), optionalParams);
  }
};

}  // namespace

std::unique_ptr<INativeSharing> MakeNativeSharing(const Needs& needs) {
  return std::make_unique<NativeSharing>(needs);
}

}  // namespace sdk
