/*
 * Lives a scripted life of a player, one deed after another, and keeps a copy of the data from
 * before each deed, with a record of what the deed read, wrote and was answered. Moments has it
 * lived in a forked process when there is no diary as new as the program, and otherwise just reads
 * the diary. Live plans the days, BeginDay and SpendDay pass them, and Note does the work around
 * each deed. ReturnTo puts data and clock back to where a recorded moment began.
 */
#include "features/whole_game/testing/life.h"

#include <unistd.h>

#include <thread>

#include "app/testing/errand.h"
#include "base/json.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "engine/platform/folder_lock.h"
#include "kit/home/home_screen.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/control.h"

namespace whole_game {
namespace {

namespace fs = std::filesystem;
using engine::Files;
using kit::HomePlace;

// The day after it is the first of a fortnight, and the special set of crown cards runs in that one.
const base::DateTime eve = base::DateTime::Utc(2026, 1, 18, 12);
constexpr int daysOfTheCalendar = 14;

// Chooser splits this text into words and compares them with those of file names.
std::string ClassesOf(HomePlace place) {
  std::string classes = base::TextOf(place) + " " + kit::HomeScreen::Current()->WidgetAt(place)->Name() + " ";
  for (const auto& component : kit::HomeScreen::Current()->WidgetAt(place)->Components()) {
    const engine::Component& object = *component;
    classes += base::FullNameOf(typeid(object)) + " ";
  }
  return classes;
}

void RunErrand(std::string_view name) {
  for (const app::Errand* errand : app::Errand::All()) {
    if (errand->order == name) engine::Guarded(errand->run);
  }
}

}  // namespace

std::vector<std::string> SettingsFiles() {
  // Folders are left out by name, so a new one counts as settings until it is added here.
  const std::set<std::string> others{"animation", "levels", "pictures",  "samples",
                                     "scenes",    "sounds", "templates", "texts"};
  const fs::path assets = Files::ProgramFolder() / "assets";
  std::vector<std::string> files;
  for (const fs::directory_entry& folder : fs::directory_iterator(assets)) {
    if (others.contains(folder.path().filename())) continue;
    for (const fs::path& file : Files::List(folder, true)) {
      if (file.extension() != ".md") files.push_back(file.lexically_relative(assets));
    }
  }
  std::ranges::sort(files);
  return files;
}

DESCRIBE(Moment) {
  type.FIELD(number)
      .FIELD(time)
      .FIELD(deed)
      .FIELD(object)
      .FIELD(buttons)
      .FIELD(answers)
      .FIELD(filesRead)
      .FIELD(savesWritten)
      .FIELD(taps);
}

fs::path Moment::Folder() const {
  return Life::Archive() / "moments" / std::to_string(number);
}

bool Moment::Uses(const std::string& file) const {
  // The watch in Note knows just the saves that were there before the deed. One that the deed
  // creates can turn up in savesWritten alone.
  return std::ranges::count(filesRead, file) > 0 || std::ranges::count(savesWritten, file) > 0;
}

fs::path Life::Archive() {
  return Files::ProgramFolder() / "life";
}

std::vector<Moment> Life::Moments() {
  fs::create_directories(Archive());
  std::optional<engine::FolderLock> lock(Archive());
  // Several processes may ask at once. The lock is held until this returns, so those who waited
  // can use the diary that the first one wrote.
  for (; lock->IsRefused(); lock.emplace(Archive())) std::this_thread::sleep_for(std::chrono::milliseconds(100));

  const fs::path diary = Archive() / "moments.json";
  // A program built after the diary may behave otherwise, so the life is lived again. The diary is
  // written last: a life that breaks off leaves none, and the next call starts anew.
  if (!fs::exists(diary) || fs::last_write_time(diary) < fs::last_write_time("/proc/self/exe")) {
    Files::Delete(Archive() / "moments");
    Files::Delete(diary);
    // In a process of its own, since this one is to be forked, and must not have started threads.
    const auto liveAndExit = [&] {
      Live();
      Files::Replace(diary, base::ToJson(moments, base::mappedJson, true));
      // The parent sees nothing of the child's memory, so the moments reach it through the diary.
      // Leaving by _exit skips the destructors that would otherwise run at the end of the program.
      _exit(EXIT_SUCCESS);
    };
    EXPECT_EXIT(liveAndExit(), testing::ExitedWithCode(EXIT_SUCCESS), "");
    Files::Delete(Files::Data());
  }
  return base::FromJson<std::vector<Moment>>(Files::Read(diary).value(), base::mappedJson);
}

void Life::ReturnTo(const Moment& moment) {
  Files::Delete(Files::Data());
  fs::copy(moment.Folder(), Files::Data(), fs::copy_options::recursive);
  base::Clock::Set(moment.time.WithKind(base::DateKind::Utc));
}

void Life::ShipACopy() {
  const fs::path copy = Folder() / "shipped";
  if (!fs::exists(copy)) {
    for (const std::string& file : SettingsFiles()) Files::Append(copy / file, *Files::Read(Files::Shipped() / file));
    fs::create_directory_symlink(Files::Shipped() / "sounds", copy / "sounds");
    // Comes last, because the lines above still read from the folder that was shipped before.
    Files::SetShipped(copy);
  }
  engine::Assets::AddCatalogue(copy);
}

int Life::Do(Deed deed, const std::string& object) {
  if (deed == Deed::LookInto) return LookInto(base::Parse<HomePlace>(object).value());
  if (deed == Deed::WinALevel) WinALevel();
  if (deed == Deed::RunAnErrand) RunErrand(object);
  GetHome();
  return 0;
}

void Life::Live() {
  // Nothing but its lesson starts the treat trail.
  const app::Beginning everything{.features = {app::all}, .activities = {app::all}, .lessons = {"TreatTrailTutorial"}};
  Prepare(everything);
  const auto errands = app::Errand::All();
  // With n errands this is eve - 3 - n. Three days of SpendDay lead to eve - n and the errands to
  // eve itself, so that the calendar begins on the day after.
  base::DateTime noon = eve.AddDays(-3 - static_cast<int>(errands.size()));
  const auto nextNoon = [&noon] { return noon = noon.AddDays(1); };

  PassTimeUntil(noon);
  StartAtHome(3, everything);
  // The shipped rules are to be read, and not this copy of them.
  Files::Delete(ServerFolder() / "activities.json");
  Quit();
  ShipACopy();
  // Comes after ShipACopy, so that it watches the copies, and while the game is closed, so that it
  // sees all of the first launch.
  watch.emplace(Files::List(Files::Shipped(), true));
  sdk::Control().FilterAnswers([this](const std::string& method, const std::string& result) {
    // Needs a noted moment, so no method may be called before the first Note. A moment keeps the
    // longest answer of each method.
    std::string& longest = moments.back().answers[method];
    if (result.size() > longest.size()) longest = result;
    return result;
  });
  Note(Deed::Arrive);
  Note(Deed::WinALevel);
  SpendDay(nextNoon());
  JumpTo(19);
  SpendDay(nextNoon());
  SpendDay(nextNoon());

  JumpTo(33);
  for (const app::Errand* errand : errands) {
    BeginDay(nextNoon());
    Note(Deed::RunAnErrand, std::string(errand->order));
  }
  JumpTo(75);
  for (int day = 0; day < daysOfTheCalendar; ++day) SpendDay(nextNoon());
  JumpTo(Settings::LevelProgression().LevelsCount());
  SpendDay(nextNoon());
  SpendDay(nextNoon());
}

void Life::BeginDay(base::DateTime noon) {
  Quit();
  // Time passes while the game is closed. Note then launches it, because it isn't running.
  PassTimeUntil(noon);
  Note(Deed::Arrive);
}

// What is new gets a visit, and another on the next day, when it has something to show.
void Life::SpendDay(base::DateTime noon) {
  BeginDay(noon);
  Note(Deed::WinALevel);
  const std::map<HomePlace, int> yesterday = std::exchange(daysInARow, {});
  for (const HomePlace place : PlacesToLookInto()) {
    daysInARow[place] = yesterday.contains(place) ? yesterday.at(place) + 1 : 1;
    // Visits fall on the 1st, 2nd, 6th and 12th day in a row, and so on by sixes. A place that is
    // missing for a day starts at 1 again.
    if (daysInARow[place] <= 2 || daysInARow[place] % 6 == 0) Note(Deed::LookInto, base::TextOf(place));
  }
}

void Life::JumpTo(int32_t levelOrdinal) {
  // The service counts levels from 0: JumpTo(19) sets 18. The wait below matters because the next
  // day begins with quitting.
  Services::LevelProgression().SetCurrentLevel(levelOrdinal - 1);
  Await("the level to reach the server", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
}

void Life::Note(Deed deed, const std::string& object) {
  // The number is the place in the list, which Chooser relies on. The reference stays valid
  // because no deed adds another moment.
  Moment& moment = moments.emplace_back(static_cast<int32_t>(moments.size()), base::Clock::UtcNow(), deed, object);
  Files::Delete(Files::Data() / "ystra/nonSynced/tracking.jsonl");
  fs::create_directories(moment.Folder());
  fs::copy(Files::Data(), moment.Folder(), fs::copy_options::recursive);

  // Watched before the launch, so that the saves read at the start are seen too.
  FileWatch saves(Files::List(Files::Data() / "PlayerData"));
  if (!IsRunning()) {
    ShipACopy();
    BeginLaunch();
  } else {
    for (const HomePlace place : PlacesToLookInto()) moment.buttons[base::TextOf(place)] = ClassesOf(place);
  }
  moment.taps = Do(deed, object);
  // Taken before the comparison below, which opens the saves itself.
  for (const fs::path& save : saves.TakeOpened()) moment.filesRead.push_back(save.filename());
  for (const fs::path& file : watch->TakeOpened())
    moment.filesRead.push_back(file.lexically_relative(Files::Shipped()));
  for (const fs::path& save : Files::List(Files::Data() / "PlayerData")) {
    const bool isChanged = Files::Read(save) != Files::Read(moment.Folder() / "PlayerData" / save.filename());
    if (isChanged) moment.savesWritten.push_back(save.filename());
  }
  const std::vector<std::string> errors = TakeErrors();
  // The throw ends the life before its diary is written.
  if (!errors.empty()) throw base::Error(fmt::format("{} {}: {}", base::TextOf(deed), object, errors.front()));
}

}  // namespace whole_game
