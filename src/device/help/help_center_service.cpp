// Where the settings' help and account buttons lead.

#include <map>

#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/settings.h"
#include "engine/platform/app.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/host/ystra_identity_provider.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/help_center.h"

namespace device {

struct HelpCenterSettings : virtual base::Object {
  static void Describe(base::Describing<HelpCenterSettings>& type) { type.FIELD(communityAddress); }

  // The forum's. Without one the settings have no button for it.
  std::string communityAddress;
};
SETTINGS_SECTION(HelpCenterSettings);

namespace {

using sdk::HelpCenterPage;

// Opens the help center's pages with some of the player's progress attached, and keeps a page's
// native allocations until it closes or the service is disposed of. Show does the work for both
// pages.
class YstraHelpCenterService final : public hud::IHelpPages,
                                     public framework::StartingService,
                                     public virtual base::IDisposable {
 public:
  void ShowMainPage(std::function<void()> onClosed) override {
    Show(HelpCenterPage::YSTRA_HELP_CENTER_PAGE_MAIN, onClosed);
  }
  // The deletion flag is up from before the page opens until it closes. It is lowered before
  // onClosed runs, so the caller's code already sees it down.
  void TriggerRTBF(std::function<void()> onClosed) override {
    auto& identity = Services::GetService<sdk::YstraIdentityProvider>();
    identity.SetDeletionPageOpen(true);
    Show(HelpCenterPage::YSTRA_HELP_CENTER_PAGE_DELETE_ACCOUNT, [&identity, onClosed] {
      identity.SetDeletionPageOpen(false);
      if (onClosed) onClosed();
    });
  }
  bool HasCommunity() const override { return !Settings::Get<HelpCenterSettings>().communityAddress.empty(); }
  void ShowCommunity() override { engine::App::OpenAddress(Settings::Get<HelpCenterSettings>().communityAddress); }

  void Dispose() override {
    for (auto& [page, handler] : handlers) handler.Dispose();
  }

 private:
  base::Routine Start() override { co_yield engine_support::WaitForServices<sdk::IYstraService>(); }

  void Show(HelpCenterPage page, const std::function<void()>& onClosed) {
    sdk::HelpCenterOptionalParams player;
    // One below the ordinal: 12 is sent as 11.
    player.LastLevel = std::to_string(Services::LevelProgression().LevelOrdinal() - 1);
    // The balance is unsigned and the field signed, so it is capped first: 3000000000 becomes
    // 2147483647 and not a negative number.
    player.GoldBalance =
        static_cast<int32_t>(std::min<uint32_t>(Services::Inventory().GetCoinsRealBalance(), INT32_MAX));
    // Holds copies of page and onClosed, since it may run after Show has returned, when the
    // caller's function object may be gone.
    const auto closed = [this, page, onClosed] {
      if (onClosed) onClosed();
      // Comes last, so the allocations are released after the caller's code has run.
      handlers[page].Dispose();
    };
    // The map adds a page's handler at its first use. References to entries of a std::map survive
    // later insertions, so opening the other page doesn't move this one.
    Services::GetService<sdk::IYstraService>().Sdk().HelpCenter()->Show(page, player, closed, handlers[page]);
  }

  // The settings open one view of a page at a time.
  std::map<HelpCenterPage, sdk::NativeAllocationsHandler> handlers;
};

// Looks its services up at each call and holds none, so creating it doesn't need them.
struct AccountEntrance final : hud::IAccountEntrance {
  bool IsAnythingDirty() const override {
    return Services::GetService<player_data::PlayerDataSyncService>().IsAnythingDirty();
  }
  bool IsStrongAccount() const override { return Services::Identity().IsStrongAccount(); }
  void ShowAccount() override { Services::GetService<sdk::YstraIdentityProvider>().ShowVastholdAccount(); }
};

const framework::ServiceGroup services("device/help_center", [](framework::Registration& game) {
  game.Add<hud::IHelpPages, YstraHelpCenterService>();
  game.Add<hud::IAccountEntrance, AccountEntrance>();
});

}  // namespace
}  // namespace device
