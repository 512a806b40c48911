#pragma once

#include "economy/grants/grant_services.h"
#include "economy/grants/unshown_gift.h"
#include "economy/prerequisites.h"
#include "framework/disposables.h"

namespace economy {

// What the services share that fetch the server's grants: when they ask, and how the player hears of the result.
class ServerGrantsService : public virtual framework::IGameService, public virtual base::IDisposable {
 public:
  bool IsInitialized() const override { return isInitialized; }
  // Ready before the player is logged in; from then on it syncs, and again whenever the home screen comes up.
  base::Routine Initialize() override;
  void Dispose() override { subscriptions.Dispose(); }

 protected:
  ServerGrantsService(std::string name, std::string syncName, ui::GenericGrantedRewardsPopupType popupType,
                      Prerequisites needs, framework::IEventBus& bus)
      : needs(std::move(needs)),
        bus(bus),
        unshown{.popupType = popupType},
        name(std::move(name)),
        syncName(std::move(syncName)) {}

  // Takes the SDK's module and listens to it.
  virtual base::Routine Connect() = 0;
  virtual void AskServer() = 0;

  void Sync();
  // Before the server is told to forget them.
  void NoteUnshown();
  // A toast now, and the popup as soon as the player is on the home screen.
  void AnnounceGrants() const;
  void Note(const std::string& operation, const std::string& text) const;

  Prerequisites needs;
  framework::IEventBus& bus;
  // What the answer that is being worked on has brought.
  UnshownGift unshown;
  framework::CompositeDisposable subscriptions;

 private:
  base::Routine SyncFromLoginOn();

  // Of the service and of its sync, for the log.
  std::string name;
  std::string syncName;
  bool isInitialized = false;
};

}  // namespace economy
