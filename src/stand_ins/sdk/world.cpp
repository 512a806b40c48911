#include "stand_ins/sdk/world.h"

#include "stand_ins/sdk/control.h"

namespace stand_ins {

std::shared_ptr<World> World::Join() {
  static std::weak_ptr<World> current;
  std::shared_ptr<World> world = current.lock();
  if (!world) current = world = std::make_shared<World>();
  return world;
}

Database& World::Db() {
  if (!database) database = std::make_unique<Database>(DataFile("sdk.sqlite"));
  return *database;
}

// An attempt on a locked database waits, and many calls come one after the other: they would stop the game.
Server& World::GameServer() {
  if (server) return *server;
  const auto now = std::chrono::steady_clock::now();
  if (serverError && now < nextAttempt) std::rethrow_exception(serverError);
  try {
    server = std::make_unique<Server>(DataFile("server.sqlite"), folders.gameAssets / "server");
  } catch (const base::IoError&) {
    serverError = std::current_exception();
    nextAttempt = now + std::chrono::seconds(30);
    throw;
  }
  return *server;
}

std::string World::CallServer(const std::string& method, const std::string& params) {
  return Control::Instance().Filtered(method, GameServer().Call(method, params, Calling()));
}

Account& World::DeviceAccount() {
  if (!account) account = std::make_unique<Account>(*this);
  return *account;
}

void World::SynchronizeAccount() {
  if (account) account->Synchronize();
}

int64_t World::NowMs() const {
  return Control::Instance().NowMs();
}

bool World::IsOffline() const {
  return Control::Instance().IsOffline();
}

std::filesystem::path World::DataFile(std::string_view name) const {
  if (folders.nonSynced.empty()) throw base::InvalidOperationError("The SDK library has not been given its folders.");
  return folders.nonSynced / name;
}

}  // namespace stand_ins
