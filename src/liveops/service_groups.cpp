/*
 * Registers the live-ops services in two groups, one for the catalog of activities and one for the
 * events that are built on it. Within a group, a service is added before those that take a
 * reference to it.
 */
#include "content/service/addressable_service.h"
#include "content/service/addressable_tracking_manager.h"
#include "framework/cache/cache_service.h"
#include "framework/context/registration.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_loader.h"
#include "liveops/liveops_persister.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_settings.h"
#include "player_data/saves/player_data_service.h"

namespace liveops {
namespace {

const framework::ServiceGroup activities("liveops/activities", [](framework::Registration& game) {
  auto& service = game.Add<IActivityService, ActivityService>(game.Saved<ActivityCatalog>());
  game.Add<ActivityServiceUpdater>(game.bus, service);
});

const framework::ServiceGroup events("liveops", [](framework::Registration& game) {
  // LiveopsService holds references to both the persister and the loader, so they are added first
  // and must live as long as it does.
  auto& persister = game.Add<ILiveopsPersister, LiveopsPersister>(Services::PlayerData().Persister());
  auto& loader = game.Add<LiveopsLoader>(Settings::Liveops(), game.Get<framework::CacheService>(),
                                         game.Get<content::IAddressableService>(),
                                         game.Get<content::IAddressableTrackingManager>());
  game.Add<ILiveopsService, LiveopsService>(LiveopsService::Collaborators{
      game.context, Settings::Liveops(), game.Get<IActivityService>(), persister, loader});
});

}  // namespace
}  // namespace liveops
