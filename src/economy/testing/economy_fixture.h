#pragma once

#include <gmock/gmock.h>

#include "contracts/economy/inventory_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "economy/prerequisites.h"
#include "engine_support/testing/game_fixture.h"
#include "levels/data/starting_game_options.h"
#include "levels/testing/mock_services.h"
#include "sdk/startup/lifecycle_driver.h"
#include "sdk/testing/sdk_fixture.h"
#include "telemetry/testing/test_tracking.h"

namespace economy {

// All of the economy's services over the real SDK library, for a player on the home screen.
class EconomyTest : public sdk::SdkTest {
 public:
  EconomyTest();
  ~EconomyTest() override;

  // Runs until the services are ready. A second call is a restart on the same data.
  void Launch();
  // Also waits for the catalog and the store's prices.
  void LaunchAndOpenShop();
  void Enter(scenes::OstrelScene scene, std::any data = {});
  void GoHome() { Enter(scenes::OstrelScene::Meta); }

  static uint32_t Balance(rules::ItemType type = rules::ItemType::Coins) {
    return Services::Inventory().Item(type).RealBalance();
  }
  // Puts the shipped catalog on the server, with one piece of its text replaced.
  void PublishCatalogWith(std::string_view piece, std::string_view replacement);
  void PublishCatalog(const std::string& text);

  base::ScopedClock clock{base::DateTime::Utc(2025, 6, 4, 12)};
  framework::TestSaves saves;
  std::optional<engine_support::EngineContext> context;
  levels::MockLevelProgressionService* progression = nullptr;
  telemetry::TestTracking* tracking = nullptr;
  levels::Admittance admittance = levels::Admittance::EntryFee;

 private:
  void ShutDown();
  void AddSurroundings();
  void AddEconomy(const Prerequisites& needs);

  engine::Ref<sdk::YstraLifecycle> lifecycle;
};

}  // namespace economy
