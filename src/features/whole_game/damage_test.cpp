// Each save, each shipped settings file and each answer of the server is damaged in turn: see README.md.

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/time.h>
#include <unistd.h>

#include <csignal>

#include "app/start_up/start_failure.h"
#include "engine/assets/assets.h"
#include "engine/drawing/sprite.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/templates/template.h"
#include "features/whole_game/testing/damage_cases.h"
#include "player_data/sync/server_sections.h"
#include "sdk/control.h"

namespace whole_game {
namespace {

namespace fs = std::filesystem;
using engine::Files;

constexpr int shares = 8;
constexpr long mostProcessorSeconds = 60;
constexpr long mostKilobytes = 2'000'000;

// The game has no call of the first two, and the library throws the answer of the third away.
const std::set<std::string> answersThatNobodyReads{"Guilds.joinAny", "Guilds.update", "AccountApi.erase"};

// Ends this process when it loops or allocates without end, by a signal at which the sanitizer prints the stack.
void SetAWatchdog() {
  std::signal(SIGPROF, [](int) {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    if (used.ru_utime.tv_sec > mostProcessorSeconds || used.ru_maxrss > mostKilobytes) std::raise(SIGBUS);
  });
  const itimerval often{{0, 200'000}, {0, 200'000}};
  setitimer(ITIMER_PROF, &often, nullptr);
}

// Each case is a process of its own, forked from this one.
class LongSanitizedDamage : public Life, public testing::WithParamInterface<int> {
 protected:
  // What need not be done again for each case.
  void WarmUp() {
    Prepare({.features = {app::all}, .activities = {app::all}});
    Launch();
    Quit();
    Preload<engine::Template>();
    Preload<engine::Sprite>();
  }

  [[noreturn]] void RunAndExit(const DamageCase& chosen) {
    SetAWatchdog();
    each = chosen;
    try {
      ReturnTo(*each.moment);
      each.source == Source::Answer ? DamageTheAnswer() : DamageTheFile();
      if (GetsPastTheStart()) PlayWithIt();
      if (!HasMetIt()) throw base::Error("The game never met it.");
    } catch (const std::exception& error) {
      fmt::print(stderr, "{}\nLogged: {}\n", error.what(),
                 base::Join({Errors().begin(), Errors().end()}, "\nLogged: "));
      _exit(EXIT_FAILURE);
    }
    _exit(EXIT_SUCCESS);
  }

 private:
  template <class Asset>
  void Preload() {
    for (const std::string& path : engine::Assets::List({}, engine::AssetType::Of<Asset>())) {
      preloaded.push_back(engine::Assets::Get<Asset>(path));
    }
  }

  void DamageTheAnswer() {
    sdk::Control().FilterAnswers([this](const std::string& method, const std::string& result) {
      const std::string answer = method == each.target ? Damaged(result, each.damage) : result;
      hasMetIt = hasMetIt || answer != result;
      return answer;
    });
  }

  void DamageTheFile() {
    Files::Delete(Folder() / "shipped");
    if (each.source == Source::Shipped) ShipACopy();
    const fs::path file = (each.source == Source::Save ? Files::Data() / "PlayerData" : Files::Shipped()) / each.target;
    Files::Replace(file, Damaged(Files::Read(file).value(), each.damage));
    watch.emplace(std::vector{file});
    const bool isKeptByTheServer = player_data::ServerSection::Find(file.stem()) != nullptr;
    if (each.source == Source::Shipped || !isKeptByTheServer) return;
    // The server's good copy must not replace the save before it has been read, nor one that may be used.
    sdk::Control().FilterAnswers([this](const std::string& method, const std::string& result) {
      const bool isWithheld = method.ends_with("getAllPlayerData") && (KeepsTheShape(each.damage) || !HasMetIt());
      return isWithheld ? "null" : result;
    });
  }

  // A file that is refused is thrown away whole. So what follows is the same for all damages, and is played for one.
  bool GetsPastTheStart() {
    const auto isSettled = [this] { return each.damage != Damage::WrongTypes && WasRefused(); };
    std::string reason;
    try {
      BeginLaunch();
    } catch (const base::Error& error) {
      // As the program does.
      reason = error.what();
      engine::App::Quit(EXIT_FAILURE);
    }
    RunUntil([&] { return engine::App::ExitCode() || isSettled() || ShowsAScene(); }, 1);
    if (!engine::App::ExitCode()) return !isSettled();
    reason = app::StartFailure::Text().value_or(reason);
    if (each.source == Source::Shipped && Names(reason)) return false;
    throw base::Error("The start has ended: " + reason);
  }

  void PlayWithIt() {
    GetHome();
    const Moment& moment = *each.moment;
    const bool repeatsTheDeed = each.source == Source::Answer || (moment.Uses(each.target) && !WasRefused());
    if (repeatsTheDeed) Do(moment.deed, moment.object);
    // Some calls go by the clock.
    if (each.source == Source::Answer) IdleUntil([this] { return hasMetIt; });
    if (!IsLeftUnused()) {
      for (const std::string& button : each.buttons) {
        if (!repeatsTheDeed || button != moment.object) Do(Deed::LookInto, button);
      }
      const bool hasWon = repeatsTheDeed && moment.deed == Deed::WinALevel;
      if (!hasWon && (KeepsTheShape(each.damage) || each.buttons.empty())) Do(Deed::WinALevel);
      if (each.source == Source::Save && !each.buttons.empty()) LetTheEventsEnd();
    }
    ExpectHomeToTakeTaps();
  }

  void LetTheEventsEnd() {
    PassTime(base::TimeSpan::FromDays(8));
    GetHome();
  }

  // An emptied catalog group is one that lacks its products, but an emptied save or answer is none at all.
  bool IsLeftUnused() {
    return WasRefused() || (each.source != Source::Shipped && !KeepsTheShape(each.damage) && HasMetIt());
  }

  bool HasMetIt() {
    hasMetIt = hasMetIt || (watch && !watch->TakeOpened().empty());
    return hasMetIt;
  }

  bool WasRefused() {
    return each.source != Source::Answer &&
           std::ranges::any_of(Errors(), [this](const std::string& error) { return Names(error); });
  }

  // Whether the player or the log is told which file it is.
  bool Names(const std::string& error) const {
    return base::Contains(error, fs::path(each.target).filename().string());
  }

  const std::set<std::string>& Errors() {
    for (const std::string& error : TakeErrors()) errors.insert(error.substr(0, 1000));
    return errors;
  }

  std::vector<engine::Ref<engine::Object>> preloaded;
  DamageCase each;
  std::optional<FileWatch> watch;
  bool hasMetIt = false;
  std::set<std::string> errors;
};

TEST_P(LongSanitizedDamage, NeverCrashesHangsOrKeepsThePlayerFromHome) {
  const std::vector<Moment> life = Moments();
  const std::vector<DamageCase> cases = AllCases(life);
  const char* wanted = std::getenv("OSTREL_DAMAGE");
  const testing::Matcher<std::string> isWanted = testing::ContainsRegex(wanted ? wanted : ".");
  std::vector<DamageCase> share;
  int count = 0;
  for (const DamageCase& each : cases) {
    if (isWanted.Matches(each.Name()) && count++ % shares == GetParam()) share.push_back(each);
  }
  if (!share.empty()) WarmUp();
  for (const DamageCase& each : share) {
    EXPECT_EXIT(RunAndExit(each), testing::ExitedWithCode(EXIT_SUCCESS), "") << each.Name();
  }
  if (GetParam() > 0) return;

  std::set<std::string> met = answersThatNobodyReads;
  for (const DamageCase& each : cases) met.insert(each.target);
  for (const std::string& method : sdk::Control().ServerMethods()) {
    EXPECT_TRUE(met.contains(method)) << method << " needs an app::Errand that calls it";
  }
  for (const std::string& file : SettingsFiles()) EXPECT_TRUE(met.contains(file)) << file << " is never read";
}

INSTANTIATE_TEST_SUITE_P(, LongSanitizedDamage, testing::Range(0, shares), testing::PrintToStringParamName());

}  // namespace
}  // namespace whole_game
