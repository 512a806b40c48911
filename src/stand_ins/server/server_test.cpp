/*
 * Checks how calls are undone and how player data is merged, by sending JSON text through
 * `Server::Call`. `Answer` turns an RpcError into its bare code, so one comparison covers both
 * results and refusals.
 */
#include "stand_ins/server/server.h"

#include <gtest/gtest.h>

#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

SERVER_METHOD("Test.swapName") {
  const std::string before = request.database.Get("name").value_or("");
  request.database.Set("name", request.params[0].AsText());
  // Thrown after the write, so that there is something to undo.
  if (request.params[1].AsBool()) throw RpcError(9, "Changed my mind");
  return before;
}

std::string Answer(Server& server, const std::string& method, const std::string& params) {
  try {
    return server.Call(method, params, {.coreUserId = 1});
  } catch (const RpcError& error) {
    return std::to_string(error.code);
  }
}

TEST(Server, ACallThatFailsChangesNothing) {
  Server server("");
  EXPECT_EQ(Answer(server, "Test.swapName", R"(["O'Hara", false])"), R"("")");
  EXPECT_EQ(Answer(server, "Test.swapName", R"(["refused", true])"), "9");
  EXPECT_EQ(Answer(server, "Test.swapName", R"(["too few"])"), "-32602");
  EXPECT_EQ(Answer(server, "Test.unknown", "[]"), "-32601");
  // The name is still the first one, so neither "refused" nor "too few" outlived its failed call.
  EXPECT_EQ(Answer(server, "Test.swapName", R"(["", false])"), R"("O'Hara")");
}

TEST(Server, KeepsWhatASendLeavesOutAndRefusesPlayersThatItDoesNotKnow) {
  Server server("");
  const std::string send = "OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls";
  const std::string fetch = "OstrelAllPlayerDataApi.getAllPlayerData";
  EXPECT_EQ(Answer(server, send, R"([{"a":{}}])"), "-32001");
  EXPECT_EQ(Answer(server, fetch, "[]"), "-32001");

  Players(server.Db()).Create(1);
  EXPECT_EQ(Answer(server, fetch, "[]"), "{}");
  Answer(server, send, R"([{"a":{"x":1},"b":{"x":1},"c":{"x":1},"list":[5]}])");
  // "a" is replaced whole and loses its x, while the null "b", the absent "c" and the empty list
  // keep what they had.
  Answer(server, send, R"([{"a":{"y":2},"b":null,"list":[]}])");
  // Creating a player a second time must leave their data alone.
  Players(server.Db()).Create(1);
  EXPECT_EQ(Answer(server, fetch, "[]"), R"({"a":{"y":2},"b":{"x":1},"c":{"x":1},"list":[5]})");
}

}  // namespace
}  // namespace stand_ins
