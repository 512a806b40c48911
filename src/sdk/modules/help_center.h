/*
 * Declares how the game opens a support page and hears that its view was closed, with a factory
 * that keeps the implementing class out of sight.
 */
#pragma once

#include "native/modules/help_center.h"
#include "sdk/ystra_module.h"

namespace sdk {

using HelpCenterCloseViewCallback = std::function<void()>;

// The support pages.
struct IHelpCenter : public virtual IYstraModule {
  // The null default for dispatcher belongs to this declaration; the override has none.
  virtual int64_t Show(HelpCenterPage page, const HelpCenterOptionalParams& optionalParams,
                       HelpCenterCloseViewCallback callback, NativeAllocationsHandler& handler,
                       IThreadDispatcher* dispatcher = nullptr) = 0;
};

std::unique_ptr<IHelpCenter> MakeHelpCenter(const Needs& needs, const Text& appVersion, int32_t appId,
                                            const Text& deleteAccountArticle, const Text& deleteAccountSection,
                                            const Text& adaHandler);

}  // namespace sdk
