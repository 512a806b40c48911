/*
 * Tests the platform layer against the real file system, environment and loopback network. Several
 * tests change state of the whole process, such as the environment, a resource limit or the data
 * folder, and put it back before they end. Loop::Reset stands for a restart: it drops what is held
 * in memory, so that later reads must come from the disk. The web test plays the server by hand on
 * the main thread while the request runs on a worker, then steps frames until the task has its
 * answer.
 */
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <pwd.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/library.h"
#include "engine/platform/preferences.h"
#include "engine/platform/web_request.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::SizeIs;
using Platform = EngineTest;

// Takes the place of the process's own until it goes.
class Environment {
 public:
  // The members are set up before this body runs, so `usual` has already kept the old pointer when
  // `environ` changes.
  explicit Environment(std::string variable) : variable(std::move(variable)) { environ = variables; }
  ~Environment() { environ = usual; }

 private:
  std::string variable;
  // Points into the string above, which must therefore be declared first and stay unchanged while
  // the object lives.
  char* variables[2] = {variable.data(), nullptr};
  char** usual = environ;
};

TEST_F(Platform, AReplacementThatFailsHalfWayLeavesTheOldFileAndNoDraft) {
  const Files::Path file = Files::Data() / "deep/save.json";
  Files::Replace(file, "old");

  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  // Lowers the soft limit to 100 bytes and keeps the hard one, since a process without privileges
  // could not raise that again.
  const rlimit tiny{100, usual.rlim_max};
  // Going over the limit raises SIGXFSZ, which would end the process. Ignored, it turns into a
  // failed write that Replace can report.
  const auto handler = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &tiny);
  EXPECT_THROW(Files::Replace(file, std::string(1000, 'x')), base::IoError);
  setrlimit(RLIMIT_FSIZE, &usual);
  std::signal(SIGXFSZ, handler);

  EXPECT_EQ(Files::Read(file), "old");
  // A draft left behind would be listed here as a second file.
  EXPECT_THAT(Files::List(Files::Data(), true), ElementsAre(file));
  EXPECT_EQ(Files::Read(Files::Data() / "none"), std::nullopt);
}

TEST_F(Platform, TheCommandLineMovesTheDataFolderButNotOutOfItself) {
  const Environment environment("XDG_DATA_HOME=" + Folder().string());
  Files::SetData({});
  App::SetArguments({"-customDataFolder", "second player"});
  EXPECT_EQ(Files::Data(), Folder() / "ostrel/second player");
  // The last one goes down one folder and up two, so it ends outside although it doesn't begin
  // with dots.
  for (const std::string outside : {"/tmp/elsewhere", "..", "a/../../b"}) {
    App::SetArguments({"-customDataFolder", outside});
    EXPECT_THROW(Files::Data(), base::ArgumentError) << outside;
  }
  Files::SetData(Folder());
}

TEST_F(Platform, TheDataFolderIsItsOwnersAloneAndIsFoundWithoutAnEnvironment) {
  const auto rights = [] { return std::filesystem::status(Files::Data()).permissions(); };
  EXPECT_EQ(rights(), std::filesystem::perms::owner_all);
  // The rights are widened behind the back of Files. The lambda calls Data again, and that call
  // has to narrow them.
  std::filesystem::permissions(Files::Data(), static_cast<std::filesystem::perms>(0755));
  EXPECT_EQ(rights(), std::filesystem::perms::owner_all);

  const Environment empty("");
  Files::SetData({});
  // The expected home comes from the password entry of the effective user, not from HOME.
  EXPECT_EQ(Files::DataPath(), Files::Path(getpwuid(geteuid())->pw_dir) / ".local/share/ostrel");
  Files::SetData(Folder());
}

TEST_F(Platform, PreferencesSurviveARestartAndABrokenLineCostsOnlyItself) {
  const std::string odd = "a \"b\" \\n\n# c";
  Preferences::Set("count", -3);
  Preferences::Set("volume", 0.1f);
  Preferences::Set(odd, odd);
  Preferences::Set("gone", 1);
  Preferences::Delete("gone");
  Files::Append(Files::Data() / "preferences.txt", "\"cut\" text \"of\n\"last\" int 1");
  Loop::Reset();

  EXPECT_EQ(Preferences::Int("count"), -3);
  EXPECT_EQ(Preferences::Float("volume"), 0.1f);
  EXPECT_EQ(Preferences::Text(odd), odd);
  EXPECT_EQ(Preferences::Text("count"), "");
  EXPECT_TRUE(Preferences::Has("last") && !Preferences::Has("gone"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("preferences.txt:4")));
}

TEST_F(Platform, APreferenceThatTheDiskRefusesIsStoredLater) {
  const Files::Path file = Files::Data() / "preferences.txt";
  Preferences::Set("count", 1);
  Files::Delete(file);
  // A folder that isn't empty now stands at the file's path, so no file can take its place.
  std::filesystem::create_directories(file / "obstacle");
  Preferences::Set("count", 2);
  EXPECT_THAT(TakeErrors(), SizeIs(1));

  // This attempt fails as well, but quietly: the one error was taken above.
  Preferences::TryAgain();
  EXPECT_TRUE(Preferences::IsAnyRefused());
  std::filesystem::remove_all(file);
  Preferences::TryAgain();
  // Forgets the values in memory, so the 2 below can come from the disk alone.
  Loop::Reset();
  EXPECT_EQ(Preferences::Int("count"), 2);
}

TEST_F(Platform, OnlyEveryLineListenersHearOtherThreads) {
  int every = 0;
  int main = 0;
  const auto first = Console::OnEveryLine([&](const LogLine&) { ++every; });
  const auto second = Console::OnMainThreadLine([&](const LogLine&) {
    ++main;
    // A line written from inside a listener must reach neither of them. Otherwise `every` would
    // pass 2, and this listener would call itself again.
    Console::Write(Console::Plain, "an echo");
  });
  Console::Write(Console::Plain, "here");
  std::thread([] { Console::Write(Console::Plain, "there"); }).join();
  EXPECT_EQ(every, 2);
  EXPECT_EQ(main, 1);
}

TEST_F(Platform, OnlyWebAndStoreAddressesAreOpened) {
  EXPECT_FALSE(App::OpenAddress("file:///etc/passwd"));
  EXPECT_TRUE(App::OpenAddress("https://example.org"));
  EXPECT_THAT(App::OpenedAddresses(), ElementsAre("https://example.org"));
}

TEST_F(Platform, AMissingLibrarySaysSoAndFindsNothing) {
  const Library library("nothing_like_this");
  EXPECT_THAT(library.Error(), HasSubstr("libnothing_like_this.so"));
  // The process itself has a malloc, so this would find one if the null handle were passed on to
  // dlsym.
  EXPECT_EQ(library.Find("malloc"), nullptr);
}

// Listens on a free port of this machine, and answers one request when told to.
class LocalServer {
 public:
  LocalServer() {
    // The port stays 0, which lets the system choose a free one; getsockname then tells which.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), length), 0);
    // From here on the kernel takes connections by itself, so a client can connect and send before
    // Answer accepts.
    listen(listener, 1);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    // Keeps libcurl from sending these requests through a proxy that the environment may name.
    setenv("no_proxy", "127.0.0.1", 1);
  }
  ~LocalServer() { close(listener); }

  std::string Answer(std::string_view lastWords, std::string_view response) const {
    const int connection = accept(listener, nullptr, nullptr);
    std::string request;
    // The client keeps its connection open while it waits, so reading to the end of the stream
    // would hang. The last words of the request mark where to stop.
    for (char letter = 0; !request.ends_with(lastWords) && read(connection, &letter, 1) == 1;) request += letter;
    EXPECT_GT(write(connection, response.data(), response.size()), 0);
    close(connection);
    return request;
  }

  std::string url;

 private:
  int listener = socket(AF_INET, SOCK_STREAM, 0);
};

WebAnswer Await(const base::Task<WebAnswer>& task) {
  // The worker needs real time and the waiting task needs frames, so each turn gives a millisecond
  // and one step. After 20,000 turns, at least 20 seconds, it waits no longer.
  for (int i = 0; i < 20'000 && !task.IsDone(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    TestWorld::Step();
  }
  return task.Result();
}

TEST_F(Platform, AWebRequestTellsStatusFromSilenceAndReadsNoFiles) {
  Network::Replace(nullptr);
  const LocalServer server;
  const auto posted = WebRequest{"POST", server.url + "/x", {{"Flavour", "mint"}}, "order"}.Send();
  // The worker sends without any frame passing, so the main thread can block here. The body
  // "order" is sent last and ends the reading.
  EXPECT_THAT(server.Answer("order", "HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone"),
              ::testing::AllOf(HasSubstr("POST /x"), HasSubstr("Flavour: mint")));
  const WebAnswer answer = Await(posted);
  EXPECT_TRUE(answer.result == WebAnswer::ProtocolError && answer.status == 404 && answer.body == "gone");

  // Nobody accepts this one: the connection is made, but silence follows until the limit of 50 ms.
  EXPECT_EQ(Await(WebRequest{.address = server.url, .timeLimitSeconds = 0.05f}.Send()).result,
            WebAnswer::ConnectionError);
  EXPECT_EQ(Await(WebRequest{.address = "file:///etc/passwd"}.Send()).result, WebAnswer::ConnectionError);
}

}  // namespace
}  // namespace engine
