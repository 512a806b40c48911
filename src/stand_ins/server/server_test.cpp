#include "stand_ins/server/server.h"

#include <gtest/gtest.h>

namespace stand_ins {
namespace {

SERVER_METHOD("Test.swapName") {
  const std::string before = request.database.Get("name").value_or("");
  request.database.Set("name", request.params[0].AsText());
  if (request.params[1].AsBool()) throw RpcError(9, "Changed my mind");
  return before;
}

std::string Answer(Server& server, const std::string& method, const std::string& params) {
  try {
    return server.Call(method, params, 1, 0);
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
  EXPECT_EQ(Answer(server, "Test.swapName", R"(["", false])"), R"("O'Hara")");
}

}  // namespace
}  // namespace stand_ins
