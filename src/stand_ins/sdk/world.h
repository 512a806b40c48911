#pragma once

#include <chrono>
#include <exception>
#include <filesystem>
#include <memory>
#include <string>

#include "base/handlers.h"
#include "stand_ins/sdk/account.h"
#include "stand_ins/sdk/task_queue.h"
#include "stand_ins/server/server.h"
#include "stand_ins/storage/database.h"

namespace stand_ins {

// Empty until the root directory provider has been made.
struct Folders {
  std::filesystem::path cache;
  std::filesystem::path synced;
  std::filesystem::path nonSynced;
  std::filesystem::path gameAssets;
};

// Who is signed in. The identity module writes it.
struct Session {
  bool IsValid() const { return !key.empty(); }

  int64_t coreUserId = 0;
  std::string key;
  // Raised inside the call that changed the session: a handler answers the game with `Later`.
  base::Handlers<> changed;
  // For the account's screens; the identity module does it.
  base::Handlers<int64_t> signInWanted;
  base::Handlers<> signUpWanted;
};

// What the modules of the library share. It comes with the first module and goes with the last.
class World {
 public:
  static std::shared_ptr<World> Join();
  ~World() { SynchronizeAccount(); }

  // The library's own data on this device.
  Database& Db();
  Server& GameServer();
  // For the signed-in player: see `Server::Call`.
  std::string CallServer(const std::string& method, const std::string& params);
  Account& DeviceAccount();
  // For the column `user` of what a player owns.
  int64_t Owner() { return DeviceAccount().Owner(); }
  // Once a frame, before a call to the server, and at the end.
  void SynchronizeAccount();
  // The signed-in player, as the server sees them just now.
  Caller Calling() const { return {session.coreUserId, NowMs(), session.key}; }
  // Beside the databases.
  std::filesystem::path DataFile(std::string_view name) const;
  int64_t NowMs() const;
  base::DateTime Now() const { return base::DateTime::FromUnixMilliseconds(NowMs()); }
  bool IsOffline() const;

  TaskQueue tasks;
  Folders folders;
  Session session;

 private:
  std::unique_ptr<Database> database;
  std::unique_ptr<Server> server;
  // Why it could not be opened, and until when nobody tries again.
  std::exception_ptr serverError;
  std::chrono::steady_clock::time_point nextAttempt;
  std::unique_ptr<Account> account;
};

}  // namespace stand_ins
