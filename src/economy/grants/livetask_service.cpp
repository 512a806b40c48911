/*
 * Switches the Livetask module on in the background, so that Initialize ends without waiting for
 * the login, and off again on disposal.
 */
#include "economy/grants/livetask_service.h"

#include "sdk/modules/lifecycle.h"
#include "sdk/ystra.h"

namespace economy {

base::Routine LivetaskService::Initialize() {
  co_yield needs.SdkReady();
  for (const framework::IGameService* receiver : receivers) co_yield Ready(*receiver);
  isInitialized = true;
  enabling = RunInBackground(EnableAfterLogin());
}

base::Routine LivetaskService::EnableAfterLogin() {
  co_yield base::Until(needs.isLoggedIn);
  sdk::ILivetask& livetask = Required(needs.sdk()->Livetask(), "Livetask");
  isEnabled = true;
  livetask.SetEnabled(true);
  livetask.FetchLivetaskMessages();
}

void LivetaskService::Dispose() {
  enabling.Dispose();
  // Clearing the flag makes a second call do nothing, and the SDK is left alone if the login never
  // came.
  sdk::Ystra* ystra = std::exchange(isEnabled, false) ? needs.sdk() : nullptr;
  if (ystra && sdk::IsUsable(ystra->Livetask())) ystra->Livetask()->SetEnabled(false);
}

}  // namespace economy
