#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/testing/scripted_player.h"
#include "base/json.h"
#include "base/json_value.h"
#include "base/text.h"
#include "base/type.h"
#include "device/crashes/crash_reporter.h"
#include "engine/core/routines.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "sdk/host/ystra_service.h"

namespace app {
namespace {

using base::JsonValue;
using device::CrashReportDto;
using device::CrashReporter;
using engine::Files;
using testing::Contains;
using testing::EndsWith;
using testing::HasSubstr;
using testing::SizeIs;

class Crashes : public Story {
 protected:
  static device::LocalCrashDataProvider& Provider() { return CrashReporter::Current()->Provider(); }
  static std::vector<Files::Path> CrashFiles() { return device::CrashFilesIn(Files::Data() / "crashReporter/reports"); }
  static std::vector<JsonValue> LinesOf(const Files::Path& file) {
    std::vector<JsonValue> lines;
    for (const std::string& line : base::Split(Files::Read(Files::Data() / file).value_or(""), '\n')) {
      if (!line.empty()) lines.push_back(JsonValue::Parse(line));
    }
    return lines;
  }
  static size_t ReportsSent() {
    for (const Files::Path& file : Files::List(Files::Data(), true)) {
      if (file.filename() == "crash_reports.jsonl") return LinesOf(file).size();
    }
    return 0;
  }

  void Throw(std::string message) {
    engine::StartRoutine([](std::string text) -> base::Routine {
      co_yield base::nextFrame;
      throw base::Error(text);
    }(std::move(message)));
    Step(3);
    EXPECT_THAT(TakeErrors(), SizeIs(1));
  }
  // Answers how the process ended.
  static int InAChildProcess(const std::function<void()>& action) {
    const pid_t child = fork();
    if (child == 0) {
      close(STDERR_FILENO);
      action();
      _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status;
  }
};

TEST_F(Crashes, EachKindLeavesAFileAndEachStartSendsOne) {
  StartAtHome(5);
  Provider().LogBreadcrumb("a\ttab, a \"quote\"\r");
  EXPECT_NE(InAChildProcess([] { *static_cast<volatile int*>(reinterpret_cast<void*>(8)) = 1; }), 0);
  InAChildProcess([] { engine::Console::WriteException(std::make_exception_ptr(base::Error("Oops"))); });
  ASSERT_THAT(CrashFiles(), SizeIs(2));
  std::set<std::string> messages;
  for (const Files::Path& file : CrashFiles()) {
    const auto report = base::FromJson<CrashReportDto>(*Files::Read(file));
    EXPECT_THAT(report.Breadcrumbs, Contains(EndsWith("): a\ttab, a \"quote\"\r")));
    EXPECT_EQ(report.NativeStackTrace.empty(), report.Message != "Signal 11");
    messages.insert(report.Message);
  }
  EXPECT_THAT(messages, testing::ElementsAre(HasSubstr("Oops"), "Signal 11"));

  Quit();
  Launch({"-simulateOffline"});
  EXPECT_THAT(CrashFiles(), SizeIs(2));
  for (size_t start = 1; start <= 2; ++start) {
    Quit();
    Launch();
    EXPECT_THAT(CrashFiles(), SizeIs(2 - start));
    EXPECT_EQ(ReportsSent(), start);
  }
}

TEST_F(Crashes, SendingFailsOnceTheSdksModuleIsDisposed) {
  StartAtHome(5);
  Services::GetService<sdk::IYstraService>().Sdk().EarlyDispose(sdk::ModuleId::CrashReporter);
  std::optional<bool> succeeded;
  CrashReporter::Current()->SendCrashes([&](bool answer) { succeeded = answer; }, 1);
  EXPECT_THAT(succeeded, testing::Optional(false));
}

TEST_F(Crashes, WithoutZombieReportingAnExceptionEndsTheGameAlsoAfterARestart) {
  StartAtHome(5);
  RestartInPlace();
  Provider().EnableZombieReporting = false;
  Throw("Exception will not crash");
  EXPECT_FALSE(engine::App::ExitCode());
  Throw("Oops");
  EXPECT_EQ(engine::App::ExitCode(), 1);
  Throw("Once more");
  EXPECT_THAT(CrashFiles(), SizeIs(1));
  EXPECT_THAT(LinesOf("fellmark/database/reports.jsonl"), SizeIs(2));
}

TEST_F(Crashes, AnExceptionInALevelReachesBothClientsAndTheGameGoesOn) {
  StartInLevel(14, {.coins = 4321, .seed = 77});
  Throw("Oops");
  // A developer's build shows the error.
  ui::PopupManager::Instance().CloseAll();
  Draw();
  Throw(std::string(300'000, 'x'));
  for (const char* file : {"wardel/events.jsonl", "fellmark/database/reports.jsonl"}) {
    const auto reports = LinesOf(file);
    ASSERT_THAT(reports, SizeIs(2));
    const JsonValue& first = reports[0]["attributes"];
    EXPECT_THAT(reports[0]["message"].AsText(), HasSubstr("Oops"));
    EXPECT_EQ(first["corvel.LevelOrdinal"].AsText(), "14");
    EXPECT_EQ(first["corvel.LevelSeed"].AsText(), std::to_string(Rules().LevelData().Seed));
    EXPECT_EQ(first["corvel.CoinsAmount"].AsText(), "4321");
    EXPECT_EQ(first["corvel.TierDetectedName"].AsText(), "None");
    EXPECT_FALSE(first["corvel.coreUserId"].IsNull());
    EXPECT_EQ(base::ToLower(first["corvel.IsZombie"].AsText()), "false");
    EXPECT_EQ(base::ToLower(reports[1]["attributes"]["corvel.IsZombie"].AsText()), "true");
  }
}

TEST_F(Crashes, OnlyTheNewestFiftyFilesAndBreadcrumbsThatFitAreKept) {
  StartAtHome(5);
  for (int i = 0; i < 3000; ++i) Provider().LogBreadcrumb(std::string(60, 'b') + std::to_string(i));
  const auto crash = [](int number) { Provider().HandleLog({engine::Console::Exception, std::to_string(number)}); };
  for (int i = 0; i < 51; ++i) crash(i);
  PassTime(base::TimeSpan::FromMinutes(1));
  crash(99);
  EXPECT_THAT(CrashFiles(), SizeIs(50));
  const CrashReportDto newest = Provider().GetLastCrashReportDto()->report;
  EXPECT_EQ(newest.Message, "99");
  EXPECT_THAT(newest.Breadcrumbs, Contains(EndsWith("b2999")));
}

TEST(SkipRules, TheFirstThatMatchesHoldsAndABadOneMatchesNothing) {
  const device::SkipReportUtil rules({{"(unclosed", true}, {"", true}, {"(?i)KNOWN.*end", false}, {"known", true}});
  EXPECT_EQ(rules.GetSkipConfig("(unclosed"), nullptr);
  EXPECT_FALSE(rules.IsNotReported("known" + std::string(1'000'000, 'x') + "end"));
  EXPECT_TRUE(rules.IsNotReported("a known one"));
}

}  // namespace
}  // namespace app
