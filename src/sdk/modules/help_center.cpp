/*
 * Opens the support pages through the native library. The class hidden here forwards its one
 * method to the library, and MakeHelpCenter hands it out as IHelpCenter, so callers depend on the
 * interface alone.
 */
#include "sdk/modules/help_center.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct HelpCenter final : Wrapper<IHelpCenter, HelpCenterApi> {
  using Wrapper::Wrapper;

  int64_t Show(HelpCenterPage page, const HelpCenterOptionalParams& optionalParams,
               HelpCenterCloseViewCallback callback, NativeAllocationsHandler& handler,
               IThreadDispatcher* dispatcher) override {
    // The callback is passed last, after the page and its parameters, and the id from Request goes
    // straight back to the caller.
    return Request(Api::show, handler, dispatcher, page, optionalParams, Route<0>("ShowCallback", callback));
  }
};

}  // namespace

std::unique_ptr<IHelpCenter> MakeHelpCenter(const Needs& needs, const Text& appVersion, int32_t appId,
                                            const Text& deleteAccountArticle, const Text& deleteAccountSection,
                                            const Text& adaHandler) {
  return std::make_unique<HelpCenter>(needs, appVersion, appId, deleteAccountArticle, deleteAccountSection, adaHandler);
}

}  // namespace sdk
