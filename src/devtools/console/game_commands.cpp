// The game's commands for everywhere, for a level and for the home screen. A feature declares its own.

#include <csignal>

#include "base/text.h"
#include "contracts/device/haptics_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/scenes/application_events.h"
#include "contracts/session/control_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine/platform/app.h"
#include "framework/calendar/delayed_callback_service.h"
#include "framework/console/command_set.h"
#include "levels/data/level_data.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/records/player_records.h"
#include "player_data/saves/player_data_migration_service.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/settings/simulator_settings.h"
#include "rewards/popup/claim_and_show.h"
#include "rewards/popup/rewards_popup_testing.h"
#include "scenes/scene_manager.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/tracking.h"
#include "ui/popups/error_popup.h"

namespace devtools {
namespace {

using namespace framework;
using rules::ItemType;

// Passed with the item changes made here, so that they are booked as cheats and not as play.
rules::ItemTransactionContext Cheated() {
  return economy::TransactionContext::CreateCheatsContext();
}

// Returns the action for a button. Item and amount are captured by value, since the action runs
// long after the declaring call has returned. The inventory is looked up at each press, and each
// press adds the amount again.
auto Giving(ItemType item, int64_t amount) {
  return [=] { Services::Inventory().Item(item).Add(amount, Cheated()); };
}

// Sets the balance to 0 outright, so the current amount needn't be read first.
auto TakingAll(ItemType item) {
  return [=] {
    // SetBalance takes a pointer, so the context needs a name and must live until the call
    // returns.
    const auto context = Cheated();
    Services::Inventory().Item(item).SetBalance(0, &context);
  };
}

// Turns an event type into a plain function that can serve as a button's action. It fits only
// events that can be built from empty braces, as those used here are.
template <class Event>
void Publish() {
  Services::EventBus().Publish(Event{});
}

// Each pattern has three spellings, because caption, guard name and event differ for some. The
// seventh row gives the button "Play Test 01", the guard name "PlayTest1Haptics" and the event
// "Test_01".
void DeclareHaptics(Declarations& add) {
  struct Pattern {
    const char* caption;
    const char* name;
    const char* event;
  };
  constexpr Pattern patterns[] = {
      {"Light", "Light", "Light"},     {"Medium", "Medium", "Medium"},    {"Heavy", "Heavy", "Heavy"},
      {"Double", "Double", "Double"},  {"Victory", "Victory", "Victory"}, {"Defeat", "Defeat", "Defeat"},
      {"Test 01", "Test1", "Test_01"}, {"Test 02", "Test2", "Test_02"},
  };
  add.Group("Haptics");
  for (const Pattern& pattern : patterns) {
    // Copied into the action, since the cue itself ends with this turn of the loop.
    const device::HapticsEvents::HapticsCue cue{pattern.event};
    add.Button(std::string("Play ") + pattern.caption, [cue] { cue.Trigger(); })
        .Guarded(std::string("Play") + pattern.name + "Haptics");
  }
}

// Declared when the scope Everywhere is entered, which happens once the context has finished
// initializing. Most actions look up their service when pressed, not here.
const CommandSet common("CommonConsoleCommands", CommandScope::Everywhere, [](Declarations& add) {
  add.Label("Client version", engine::App::Version);

  add.Group("Cheats");
  add.Button("Reset Currency", TakingAll(ItemType::Coins)).Guarded("ResetCurrencyProgressionButtonCallback");
  // The amount comes from the economy settings at the time of the press, unlike the fixed 50,000
  // of the button below.
  add.Button("Add Currency", [] { Services::Inventory().Add(Settings::Economy().PurchaseCoins(), Cheated()); })
      .Guarded("AddCurrencyButtonPressedCallback");
  add.Button("Add 50K Currency", Giving(ItemType::Coins, 50'000)).Guarded("Add50KCurrencyButtonPressedCallback");
  add.Button("Make Periodic rewards ready to claim", [] { Services::PeriodicReward().ResetTimer(); })
      .Guarded("MakePeriodicRewardReadyToClaim");

  add.Group("ErrorPopup");
  add.Button("Open", [] { ui::ErrorPopup::Open(); }).ClosesConsole().Guarded("OpenErrorPopup");
  add.Button("Start Reply from Clipboard", ui::ErrorPopup::StartReplayFromClipboardContent)
      .ClosesConsole()
      .Guarded("StartReplyWithDataFromClipboard");

  add.Group("Burst");
  // Logs a fixed text and measures nothing. The button alias below carries the same name and runs
  // this command.
  add.Command("RunBurstCompilationTest", "RunBurstCompilationTest", [] { Log::Info("Burst active:False"); })
      .Guarded("RunBurstCompilationTest");
  add.ButtonAlias("RunBurstCompilationTest", "RunBurstCompilationTest");
  DeclareHaptics(add);
});

// Runs on entering the Level scope, after the change to the Core scene, because it asks the
// progression service for the current level right away. The labels keep what they read here until
// the set is declared anew.
const CommandSet inALevel("CoreConsoleCommands", CommandScope::Level, [](Declarations& add) {
  // A label takes a function, so this wraps a number already read into one that returns its text.
  // The label therefore doesn't follow later changes.
  const auto fixed = [](int32_t number) { return [number] { return base::TextOf(number); }; };
  const auto level = Services::LevelProgression().LevelData();
  add.Group("Level");
  // A level without a seed shows as -1, which is what the caption refers to.
  add.Label("Level seed (-1 means random)", fixed(level->Seed().value_or(-1)));
  add.Label("Level Ordinal", fixed(Services::LevelProgression().LevelOrdinal()));
  add.Label("Level Id", fixed(level->LevelId()));

  add.Group("Cheats");
  // These three only publish an event; whatever runs the level has to listen for it.
  add.Button("Auto Play", Publish<session::CheatEnableAutoPlayEvent>).Guarded("AutoPlayGameButtonPressedCallback");
  add.Button("Lose", Publish<session::CheatLoseGameEvent>).Guarded("LoseButtonPressedCallback");
  add.Button("Win", Publish<session::CheatWinGameEvent>).Guarded("WinButtonPressedCallback");
});

// The order is that of the settings' level list, and LevelChoice relies on it, since a name's
// place here serves as the level index. The stem drops folders and the last extension:
// "a/b/12.json" becomes "12".
std::vector<std::string> LevelNames() {
  std::vector<std::string> names;
  for (const auto& path : Settings::LevelProgression().GetCurrentLevels()) {
    names.push_back(std::filesystem::path(path.Path()).stem());
  }
  return names;
}

// Translates between the service's level index and the names that the dropdown shows. Both
// functions hold a copy of the names taken at declaration, while the dropdown gets LevelNames
// itself as the source of its choices.
CMDDropdown LevelChoice() {
  const auto current = [names = LevelNames()] {
    // A negative index becomes a huge unsigned number, so the single comparison below rejects both
    // ends, and the dropdown then shows an empty choice.
    const auto index = static_cast<size_t>(Services::LevelProgression().LevelIndex());
    return index < names.size() ? names[index] : "";
  };
  const auto choose = [names = LevelNames()](const std::string& name) {
    // The distance from the start is the index: among "a", "b" and "c", choosing "c" sets 2. Of
    // two equal names the first is taken.
    Services::LevelProgression().SetCurrentLevel(static_cast<int32_t>(std::ranges::find(names, name) - names.begin()));
  };
  return {{current, choose}, LevelNames};
}

CMDDropdown ShufflingChoice() {
  using rules::ShufflingStrategy;
  // A pointer, so that the functions below read and change the shared settings and not a copy of
  // them.
  auto* settings = &Settings::Get<player_data::SimulatorSettings>();
  // The choices are written with TextOf, the counterpart of the Parse used when one is picked, so
  // the texts shown are the ones that come back.
  const auto names = [] {
    std::vector<std::string> all;
    for (const auto strategy : base::ValuesOf<ShufflingStrategy>()) all.push_back(base::TextOf(strategy));
    return all;
  };
  return {{[settings] { return base::TextOf(settings->ShufflingStrategy()); },
           [settings](const auto& name) { settings->SetShufflingStrategy(*base::Parse<ShufflingStrategy>(name)); }},
          names};
}

// Reads and writes the delay in the settings object itself, so a change needs no further step
// here. The slider ends at 5 seconds.
CMDSlider CallbackDelay() {
  auto* settings = &Settings::Get<DelayedCallbackServiceSettings>();
  return {.value = {[settings] { return settings->delay; }, [settings](double seconds) { settings->delay = seconds; }},
          .maxValue = 5};
}

// Eight different items in one bundle: 1000 coins and one of each other. Unlike the Give buttons,
// it goes through ClaimAndShow, which exercises the claiming and its display together.
void Reward8Things() {
  using enum ItemType;
  const auto bundle = economy::RewardBundle::CreateItemBundle({{CardBackPart3, 1},
                                                               {Coins, 1000},
                                                               {FreeEntry, 1},
                                                               {WildCard, 1},
                                                               {ColorBombPreGameBooster, 1},
                                                               {UfoPreGameBooster, 1},
                                                               {Plus2PreGameBooster, 1},
                                                               {CollectionsCardPack2Stars, 1}});
  rewards::ClaimAndShow(economy::GameFeature::GameRewards, bundle, Cheated(), economy::noMark);
}

// Giving adds to what the player holds, so pressing twice gives 10, while removing empties the
// balance whatever its size. Only the three pre-game boosters have a button for removal.
void DeclareInventory(Declarations& add) {
  using enum ItemType;
  add.Group("Inventory");
  add.Button("Give 5 Color bombs", Giving(ColorBombPreGameBooster, 5)).Guarded("Give5ColorBombs");
  add.Button("Remove all Color bombs from the inventory", TakingAll(ColorBombPreGameBooster))
      .Guarded("RemoveAllColorBombs");
  add.Button("Give 5 Ufo Pregame Boosters", Giving(UfoPreGameBooster, 5)).Guarded("Give5UfoPreGameBoosters");
  add.Button("Remove all Ufo boosters from the inventory", TakingAll(UfoPreGameBooster)).Guarded("RemoveAllUfos");
  add.Button("Give 5 Plus2 Pregame Boosters", Giving(Plus2PreGameBooster, 5)).Guarded("Give5Plus2PreGameBoosters");
  add.Button("Remove all Plus2 boosters from the inventory", TakingAll(Plus2PreGameBooster)).Guarded("RemoveAllPlus2s");
  add.Button("Give 5 WildCards", Giving(WildCard, 5)).Guarded("Give5WildCards");
  add.Button("Give 5 Undos", Giving(Undo, 5)).Guarded("Give5Undos");
  // The item behind the caption "Extra Moves" is ExtraCards.
  add.Button("Give 5 Extra Moves", Giving(ExtraCards, 5)).Guarded("Give5ExtraMoves");
  add.Button("Give 5 Free Entries", Giving(FreeEntry, 5)).Guarded("Give5FreeEntries");
  add.Button("Give 5 Lollipops", Giving(Lollipop, 5)).Guarded("Give5Lollipops");
}

// They apply from the next start on.
void SetLocalOverrides(std::optional<std::string> overrides) {
  // Starts from an empty record instead of the stored one, so overrides aren't merged: choosing
  // Race and then OnFire keeps only the OnFire text. Passing nullopt stores a record without
  // overrides.
  player_data::LocalOverridesData data;
  data.Overrides = std::move(overrides);
  Services::PlayerData().GetPersistedData<player_data::LocalOverridesData>().Update(data);
}

// The value is itself JSON inside a JSON string, so its inner quotes need backslashes. The raw
// literal passes them on unchanged; in an ordinary literal each would have to be escaped once
// more.
constexpr const char* shorterStockInLevel3 = R"({"FailSafeSettings": {"perAssetOverrides": [
  {"key": "levels/main/3-1324974-1324974", "value": "{\"LoadedAsset\": {\"StockPileCount\": 20}}"}]}})";

// The two schedules are set together and share out the week: the race gets Monday to Saturday, and
// OnFire is moved to Sunday so that their days don't overlap.
constexpr const char* raceAllWeek = R"({
  "EpisodeRaceEventSettings": {"scheduleConfig": {"schedule": ["MON|TUE|WED|THU|FRI|SAT"]}},
  "OnFireSettings": {"schedule": {"schedule": ["SUN"]}}})";

// The same split the other way round. A change to the days of one event needs the matching change
// to the other.
constexpr const char* onFireAllWeek = R"({
  "EpisodeRaceEventSettings": {"scheduleConfig": {"schedule": ["SUN"]}},
  "OnFireSettings": {"schedule": {"schedule": ["MON|TUE|WED|THU|FRI|SAT"]}}})";

// Two commands for typed use, then buttons for ready-made cases. The reset button is an alias and
// so runs the very command declared above it.
void DeclareLocalOverrides(Declarations& add) {
  add.Command("SetLocalOverrides", "", {{"overrides"}}, [](const CMDCommand::Arguments& arguments) {
    SetLocalOverrides(std::get<std::string>(arguments[0]));
    return "";
  });
  // Passes nullopt and not an empty text, since the record distinguishes the two.
  add.Command("ResetLocalOverrides", "", [] { SetLocalOverrides(std::nullopt); });

  add.Group("Local Overrides");
  add.ButtonAlias("Reset Overrides", "ResetLocalOverrides");
  add.Button("Override Level 3 stockpile", [] { SetLocalOverrides(shorterStockInLevel3); });
  add.Button("Change calendar to Race", [] { SetLocalOverrides(raceAllWeek); });
  add.Button("Change calendar to OnFire", [] { SetLocalOverrides(onFireAllWeek); });
}

// The mark must be set before the restart is requested, because it is the next start that looks
// for it.
void ForceDataMigration() {
  player_data::PlayerDataMigrationService::ForceAtTheNextStart();
  Publish<scenes::RestartRequestedEvent>();
}

void DeclareAnalytics(Declarations& add) {
  // Fetches the object again at each use, so the actions hold no pointer from the time of
  // declaration.
  const auto analytics = [] { return Services::GetService<sdk::IYstraService>().Sdk().FirebaseAnalytics(); };
  // Without analytics the Firebase group isn't declared at all. The test is made when the set is
  // declared, not at each press.
  if (!analytics()) return;
  add.Group("Firebase");
  add.Button("Give Consent", [analytics] {
    // Collection and consent are separate switches, and this button turns on both.
    analytics()->SetCollectionEnabled(true);
    analytics()->SetConsent(true);
  });
  add.Button("Log Event", [analytics] {
    analytics()->LogEvent("test_event",
                          std::vector<native::FirebaseAnalyticsEventParameter>{{"test_parameter", "value"}});
  });
}

// Ways to fail on purpose, to see how each is reported. The first two log an error and throw one;
// the five after them carry the EndsTheProcess mark.
void DeclareCrashes(Declarations& add) {
  add.Group("DuvedodozCrashes");
  add.Button("LogError", [] { Log::Error("Test Error from Console"); });
  add.Button("Exception", [] { throw base::Error("Test Exception from Console"); });
  // Raises the signal directly and touches no bad memory, so the outcome doesn't depend on
  // undefined behaviour. Unless a handler steps in, SIGSEGV ends the process, as SIGILL does
  // below.
  add.Button("AccessViolation", [] { std::raise(SIGSEGV); }).EndsTheProcess();
  add.Button("Abort", std::abort).EndsTheProcess();
  add.Button("FatalError", [] { std::raise(SIGILL); }).EndsTheProcess();
  add.Button("MonoAbort", std::abort).EndsTheProcess();
  // No virtual function is called; std::terminate runs the terminate handler, which aborts by
  // default.
  add.Button("PureVirtualFunction", std::terminate).EndsTheProcess();
}

// Entered with the Meta scene and left when the next scene starts loading. A widget belongs to the
// group named last before it, so the order of these lines matters: the first four widgets come
// before any group, and a widget added after the helpers would land in the group that the last of
// them opened.
const CommandSet atHome("MetaConsoleCommands", CommandScope::Home, [](Declarations& add) {
  add.Slider("Callbacks delay seconds", CallbackDelay());
  add.Dropdown("ShufflingStrategy", ShufflingChoice());
  add.Button("RestartGame", Publish<scenes::RestartRequestedEvent>).ClosesConsole();
  add.Button("SyncServerInventory", [] { Services::Inventory().SyncServerInventory(); });

  add.Group("LevelSelector");
  add.Dropdown("Level", LevelChoice());

  add.Group("Cheats");
  add.Button("Give 5 Energy", Giving(ItemType::Lightning, 5)).Guarded("Give5EnergyButtonCallback");
  add.Button("Reward 8 things", Reward8Things).ClosesConsole();

  add.Group("Popups");
  add.Button("Show Flying Chest Rewards Popup", [] { rewards::OpenFlyingDemo(); });
  add.Group("Data");
  // Asks for a restart as well, which is why the caption says so.
  add.Button("Force Migration (Restart)", ForceDataMigration).ClosesConsole();

  DeclareInventory(add);
  DeclareLocalOverrides(add);
  DeclareAnalytics(add);
  DeclareCrashes(add);
});

}  // namespace
}  // namespace devtools
