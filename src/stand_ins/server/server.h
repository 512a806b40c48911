#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/errors.h"
#include "base/json_value.h"
#include "base/time.h"
#include "stand_ins/server/server_files.h"
#include "stand_ins/storage/database.h"

// Adds a method to the embedded game server, from any file of this folder:
//
//     SERVER_METHOD("OstrelNotesApi.getNote") {
//       return request.database.Get(request.params[0].AsText()).value_or("");
//     }
//
// The body answers the result as a `base::JsonValue`, or throws an `RpcError`. It runs in one transaction.
#define SERVER_METHOD(name) SERVER_METHOD_NUMBERED(name, __COUNTER__)
#define SERVER_METHOD_NUMBERED(name, number) SERVER_METHOD_AT(name, number)
#define SERVER_METHOD_AT(name, number)                                                                      \
  static base::JsonValue Method##number(const stand_ins::Request& request);                                 \
  [[maybe_unused]] static const bool isAdded##number = stand_ins::Server::AddMethod(name, &Method##number); \
  static base::JsonValue Method##number(const stand_ins::Request& request)

namespace stand_ins {

// Who calls, and when.
struct Caller {
  int64_t coreUserId = 0;  // 0 before the first sign-in.
  int64_t nowMs = 0;
  std::string sessionKey = {};  // Never to be logged or stored.
};

struct Request : Caller {
  base::DateTime Now() const { return base::DateTime::FromUnixMilliseconds(nowMs); }
  // The level that the caller plays next, counted from 1, as far as their game has sent it.
  int32_t SavedLevel() const;

  base::JsonValue params;  // An array.
  Database& database;      // The server's own, apart from the library's.
  const ServerFiles& files;
};

// The server's "no", which reaches the game with its code and message.
struct RpcError : base::Error {
  static constexpr int32_t methodNotFound = -32601;
  static constexpr int32_t invalidParams = -32602;
  static constexpr int32_t internalError = -32603;
  static constexpr int32_t unknownPlayer = -32001;

  RpcError(int32_t code, std::string message) : Error(std::move(message)), code(code) {}
  int32_t code;
};

// The game server that lives inside the SDK library.
class Server {
 public:
  using Method = base::JsonValue (*)(const Request&);
  static bool AddMethod(std::string_view name, Method method);
  static std::vector<std::string> MethodNames();

  // Its own files lie in server/ beside the database.
  explicit Server(const std::filesystem::path& file, const std::filesystem::path& shippedFolder = {})
      : database(file), files{shippedFolder, file.parent_path() / "server"} {}

  // Answers the result's JSON. Every failure is an `RpcError`.
  std::string Call(const std::string& method, const std::string& params, const Caller& caller);

  Database& Db() { return database; }
  const ServerFiles& Files() const { return files; }

 private:
  Database database;
  ServerFiles files;
};

}  // namespace stand_ins
