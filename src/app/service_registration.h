#pragma once

namespace framework {
class GameContext;
class IDataPersister;
}  // namespace framework

namespace app {

// Makes every service of the game. The order is behaviour: a service is handed only those above it, and services
// start, tick and are disposed in this order.
void RegisterServices(framework::GameContext& context);

// The player's save files.
framework::IDataPersister& SavesOf(const framework::GameContext& context);

}  // namespace app
