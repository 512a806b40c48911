/*
 * Drives callbacks from the library to the game by invoking an unknown JSON-RPC method under
 * injected faults. Ask starts a call, Pump lets answers arrive, and the tests check what runs,
 * what is dropped and which errors are logged. The fixture's handler names the callbacks of the
 * latest call.
 */
#include "sdk/native_allocations.h"

#include <gmock/gmock.h>

#include <thread>

#include "base/errors.h"
#include "sdk/modules/json_rpc.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Holds actions until a test runs them by hand, which opens a gap between the arrival of an answer
// and its callback.
struct QueueingDispatcher : IThreadDispatcher {
  void Enqueue(std::function<void()> action) override { actions.push_back(std::move(action)); }
  std::vector<std::function<void()>> actions;
};

class CallbackTest : public SdkTest {
 protected:
  CallbackTest() { StartSdk(); }
  // The exit handler is process-wide and may refer to locals of a finished test.
  ~CallbackTest() override { NativeAllocationsManager::SetCallbackExceptionExitHandler(nullptr); }

  void Ask(const Fault& fault, JsonRpcResponseCallback callback, IThreadDispatcher* dispatcher = nullptr) {
    Control().Inject("json_rpc.invoke", fault);
    ystra->JsonRpc()->Invoke("", "Nobody.home", "[]", {}, std::move(callback), handler, dispatcher);
  }

  JsonRpcResponseCallback Counting() {
    return [this](const JsonRpcResponse&) { ++answers; };
  }

  void ExpectDropped() {
    EXPECT_THAT(TakeErrors(),
                ElementsAre(StartsWith("No handler with request Id "), StartsWith("---->  Handler has Invalid Id -1")));
  }

  NativeAllocationsHandler handler;
  int answers = 0;
};

TEST_F(CallbackTest, AnAnswerForAReleasedHandlerCallsNothing) {
  Ask({}, Counting());
  // Disposed before the answer arrives, so Deliver finds no callback. The second half disposes
  // while the action is queued, so Run does the dropping.
  handler.Dispose();
  Pump();
  ExpectDropped();

  QueueingDispatcher dispatcher;
  Ask({}, Counting(), &dispatcher);
  Pump();
  handler.Dispose();
  dispatcher.actions.at(0)();
  ExpectDropped();
  EXPECT_EQ(answers, 0);
}

TEST_F(CallbackTest, ACallbackMayReleaseItselfAndGoOnUsingWhatItHolds) {
  std::string seen;
  for (const Fault& fault :
       {Fault{.twice = true}, Fault{.twice = true, .otherThread = true}, Fault{.twice = true, .atOnce = true}}) {
    seen.clear();
    // The captured string is still read after Dispose, so the callback object must survive its own
    // removal. The second answer is the one dropped.
    Ask(fault, [&, held = std::make_shared<std::string>(40, 'x')](const JsonRpcResponse& response) {
      handler.Dispose();
      seen += *held + *response.Error->Message;
    });
    Pump();
    EXPECT_EQ(seen, std::string(40, 'x') + "Method not found: Nobody.home");
    ExpectDropped();
  }
}

TEST_F(CallbackTest, ACallbackMayShutTheSdkDown) {
  Ask({.twice = true}, [this](const JsonRpcResponse&) {
    ++answers;
    ystra->Destroy();
  });
  Pump();
  EXPECT_EQ(answers, 1);
}

TEST_F(CallbackTest, ADispatcherGetsACopyThatOutlivesTheNativeAnswer) {
  QueueingDispatcher dispatcher;
  Text message;
  Ask({}, [&](const JsonRpcResponse& response) { message = response.Error->Message; }, &dispatcher);
  Pump();
  // Still unset, since the answer has only been queued.
  EXPECT_EQ(message, std::nullopt);
  dispatcher.actions.at(0)();
  EXPECT_EQ(message, "Method not found: Nobody.home");
}

TEST_F(CallbackTest, AnswersComeWhenAndWhereATestWantsThem) {
  // Each row holds the count right after Ask, then after one, two and three frames. With
  // slowFrames at 2 the answer comes in the third frame.
  const std::pair<Fault, std::vector<int>> answersAfterEachFrame[] = {
      {{}, {0, 1, 1, 1}},
      {{.slowFrames = 2}, {0, 0, 0, 1}},
      {{.twice = true}, {0, 2, 2, 2}},
      {{.atOnce = true}, {1, 1, 1, 1}},
      {{.silent = true}, {0, 0, 0, 0}},
  };
  for (const auto& [fault, expected] : answersAfterEachFrame) {
    answers = 0;
    Ask(fault, Counting());
    for (int count : expected) {
      EXPECT_EQ(answers, count);
      Pump();
    }
  }

  // Starts as the test's own thread, so the check below also fails if the callback never runs.
  std::thread::id thread = std::this_thread::get_id();
  Ask({.otherThread = true}, [&](const JsonRpcResponse&) { thread = std::this_thread::get_id(); });
  Pump();
  EXPECT_NE(thread, std::this_thread::get_id());
}

TEST_F(CallbackTest, AFailingCallbackEndsTheProcessUnlessAnExitHandlerTakesIt) {
  Ask({}, [](const JsonRpcResponse&) { throw base::Error("broken"); });
  // The death test pumps in a child process. In this process the answer is still waiting, and the
  // Pump below delivers it to the exit handler.
  EXPECT_EXIT(Pump(), testing::KilledBySignal(SIGABRT), "");

  std::string told;
  NativeAllocationsManager::SetCallbackExceptionExitHandler(
      [&](const std::exception_ptr& error, const std::string& name) { told = name + ": " + base::MessageOf(error); });
  Pump();
  EXPECT_EQ(told, "JsonRpc.YstraJsonRpcApiInvokeResponseCallback: broken");
}

TEST_F(CallbackTest, TheFirstCallbackUnderAnIdStays) {
  Ask({}, Counting());
  // The invoke above already holds id 0, so this empty registration is refused and Counting still
  // gets the answer.
  NativeAllocationsManager::RegisterCallback(handler, 0, {});
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("There is a callback for that id already registered: 0")));
  Pump();
  EXPECT_EQ(answers, 1);
}

}  // namespace
}  // namespace sdk
