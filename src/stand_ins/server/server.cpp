/*
 * Holds the table of named methods and runs one of them for each call. SERVER_METHOD fills the
 * table through AddMethod before main starts, and Call looks the name up, parses the parameters
 * and runs the method in a transaction.
 */
#include "stand_ins/server/server.h"

#include <map>

#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

std::map<std::string, Server::Method, std::less<>>& Methods() {
  // Made at first use, because other files add their methods while globals are still being set up,
  // in no fixed order.
  static std::map<std::string, Server::Method, std::less<>> methods;
  return methods;
}

}  // namespace

int32_t Request::SavedLevel() const {
  return Players(database).LevelOf(coreUserId);
}

bool Server::AddMethod(std::string_view name, Method method) {
  // Two methods can't share a name, and the second is refused at startup instead of hiding one of
  // them.
  if (!Methods().emplace(name, method).second) throw base::DuplicateKeyError(std::string(name));
  return true;
}

std::vector<std::string> Server::MethodNames() {
  std::vector<std::string> names;
  for (const auto& entry : Methods()) names.push_back(entry.first);
  return names;
}

std::string Server::Call(const std::string& method, const std::string& params, const Caller& caller) {
  const auto found = Methods().find(method);
  if (found == Methods().end()) throw RpcError(RpcError::methodNotFound, "Method not found: " + method);
  try {
    const Request request{caller, base::JsonValue::Parse(params), database, files};
    std::string result;
    // The result becomes text inside the transaction too, so a failure there also counts as a
    // failure of the call.
    database.Transaction([&] { result = found->second(request).ToString(); });
    return result;
  } catch (const RpcError&) {
    // Caught first, so that its own code isn't replaced by a broader one below.
    throw;
  } catch (const base::JsonError& error) {
    throw RpcError(RpcError::invalidParams, error.what());
  } catch (const std::exception& error) {
    throw RpcError(RpcError::internalError, error.what());
  }
}

}  // namespace stand_ins
