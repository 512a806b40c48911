/*
 * Tests the calls to the game server over real HTTP on the loopback address and against the
 * embedded server, which an empty URL selects. PostScore makes one call, pumps the SDK until a
 * continuation has spoken, and returns what was told. The tests expect exactly one entry in that
 * list, so silence fails them as much as a second continuation does.
 */
#include "sdk/json_rpc_api_base.h"

#include <fmt/core.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <future>
#include <thread>

#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

// Serves both as a parameter and as a result. The server's style of JSON writes Points as
// "points".
struct Score {
  static void Describe(base::Describing<Score>& type) { type.FIELD(Points); }
  int32_t Points = 0;
};

// A web server on this machine that answers one request.
class OneAnswerServer {
 public:
  // The address starts with port 0, which lets the system choose a free port; getsockname writes
  // the choice back for Url().
  explicit OneAnswerServer(const std::string& body) {
    auto* name = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(listener, name, size) | listen(listener, 1) | getsockname(listener, name, &size), 0);
    // Runs on its own thread, since the test's thread is busy pumping the SDK. It is started in
    // the constructor's body, when the listener and the address, declared further down, are
    // already initialized.
    request = std::async(std::launch::async, [this, body] { return Serve(body); });
  }

  std::string Url() const { return fmt::format("http://127.0.0.1:{}/rpc", ntohs(address.sin_port)); }
  std::future<std::string> request;

 private:
  std::string Serve(const std::string& body) const {
    pollfd waiting{listener, POLLIN};
    // Without a connection within ten seconds this gives -1. Reading then fails at once and the
    // received text stays empty, so the test fails instead of hanging.
    const int connection = poll(&waiting, 1, 10'000) > 0 ? accept(listener, nullptr, nullptr) : -1;
    std::string received;
    // Stops at the end of the parameters and the request object. Waiting for the end of the stream
    // could block, as the client may keep the connection open for the answer.
    for (char letter = 0; !received.ends_with("]}") && read(connection, &letter, 1) == 1;) received += letter;
    const std::string answer = fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", body.size(), body);
    // MSG_NOSIGNAL turns a connection closed by the client into an error instead of a signal that
    // would end the test process.
    send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
    close(connection);
    close(listener);
    return received;
  }

  int listener = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
};

class JsonRpcApiTest : public SdkTest {
 protected:
  JsonRpcApiTest() {
    // Keeps a proxy set in the environment from catching the requests to the local server.
    setenv("no_proxy", "127.0.0.1", 1);
    StartSdk();
  }

  // Answers what the continuations were told.
  std::vector<std::string> PostScore(IJsonRpc* jsonRpc, const std::string& url) {
    std::vector<std::string> told;
    const size_t handlersBefore = NativeAllocationsManager::HandlerCount();
    const auto onScore = [&](const Score& score) { told.push_back(std::to_string(score.Points)); };
    const auto onError = [&](const ErrorResult& error) {
      told.push_back(fmt::format("{} {} {} [{}]", base::TextOf(error.ErrorType), error.JsonRpcErrorCode, error.Message,
                                 error.Data));
    };
    JsonRpcApiBase(jsonRpc, url).Invoke<Score>("Scores.post", onScore, onError, std::string("cup"), Score{3});
    // Allows at least ten seconds in steps of a millisecond. Without a module the error is told
    // during Invoke, and the loop is not entered.
    for (int waited = 0; told.empty() && waited < 10'000; ++waited) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Pump();
    }
    // The handler that Send creates must be released by the time a continuation has been told.
    EXPECT_EQ(NativeAllocationsManager::HandlerCount(), handlersBefore);
    return told;
  }

  // The text that onError produces above for a plain module error: type, code 0, message and empty
  // data.
  const std::string noTransport = "YSTRA_ERROR 0 YSTRA JsonRpc module result was YSTRA_JSON_RPC_RESULT_ERROR []";
};

TEST_F(JsonRpcApiTest, EveryAnswerOfANamedServerReachesOneContinuation) {
  // In order: a result, an error from the server, a result of the wrong type, and a body that is
  // no JSON.
  const std::pair<std::string, std::string> toldOfAnswer[] = {
      {R"({"result":{"points":12}})", "12"},
      {R"({"error":{"code":7,"message":"Too late","data":"cup"}})", "RPC_ERROR 7 Too late [cup]"},
      {R"({"result":{"points":"many"}})", "YSTRA_ERROR 0 The server's answer could not be decoded: "},
      {"<html>Bad gateway</html>", noTransport},
  };
  for (const auto& [answer, told] : toldOfAnswer) {
    OneAnswerServer server(answer);
    // Compares only the beginning, because the decoder's own words follow the message in the third
    // case.
    EXPECT_THAT(PostScore(ystra->JsonRpc(), server.Url()), ElementsAre(StartsWith(told)));
    EXPECT_THAT(server.request.get(), EndsWith(R"("method":"Scores.post","params":["cup",{"points":3}]})"));
  }
}

TEST_F(JsonRpcApiTest, CallsFailWithoutAMethodANetworkOrAModule) {
  // The embedded server doesn't know this method; -32601 is the JSON-RPC code for that.
  EXPECT_THAT(PostScore(ystra->JsonRpc(), ""), ElementsAre("RPC_ERROR -32601 Method not found: Scores.post []"));
  EXPECT_THAT(PostScore(ystra->JsonRpc(), "file:///etc/hostname"), ElementsAre(noTransport));
  // Fails one call only, so the next failure comes from being offline.
  Control().Inject("Scores.post", {.fails = true, .times = 1});
  EXPECT_THAT(PostScore(ystra->JsonRpc(), ""), ElementsAre(noTransport));
  Control().SetOffline(true);
  EXPECT_THAT(PostScore(ystra->JsonRpc(), ""), ElementsAre(noTransport));

  // The empty recording shows that a call without a module doesn't reach the SDK.
  Control().StartRecording();
  EXPECT_THAT(PostScore(nullptr, ""), ElementsAre(noTransport));
  EXPECT_THAT(Control().Calls(), testing::IsEmpty());
}

TEST(ErrorResult, NamesWhatTheTransportSaid) {
  // 7 has no name and is printed as a number. The error passed along is ignored, as it counts only
  // for RPC_ERROR.
  EXPECT_EQ(ErrorResult::From(JsonRpcResult{7}, JsonRpcError{1, "unused"}).Message,
            "YSTRA JsonRpc module result was 7");
  EXPECT_EQ(ErrorResult::From(JsonRpcResult::YSTRA_JSON_RPC_RESULT_BACKOFF_ACTIVE).ErrorType,
            ErrorType::BACKOFF_ACTIVE);
}

}  // namespace
}  // namespace sdk
