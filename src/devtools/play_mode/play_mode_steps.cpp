// What a preset sets in the game around the features. They have steps of their own.

#include "base/text.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/player_data/localization_settings.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "devtools/play_mode/preset_lists.h"
#include "economy/inventory/transaction_contexts.h"
#include "levels/ftue_service.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/coins/periodic_reward_service.h"
#include "sdk/host/ystra_device_info_service.h"
#include "sdk/host/ystra_tracking_service.h"
#include "ui/localization/localization_service.h"
#include "ui/localization/localization_source.h"

namespace devtools {
namespace {

using Preset = CustomPlayModeSettings;
using rules::ItemType;

// In seconds: 1000 * 86,400 = 86,400,000, the period that BlockThePeriodicReward writes.
constexpr int64_t aThousandDays = 1000 * 86'400;

// Ties a preset's field to the item it fills. The member pointer lets CheckBalances and
// SetBalances walk the same table, and the name is what a failed check reports.
struct Balance {
  const char* name;
  int32_t Preset::* amount;
  ItemType item;
};

// A row added here is both checked and set, with no other code to change.
constexpr Balance balances[] = {
    {"coins", &Preset::coins, ItemType::Coins},
    {"lightning", &Preset::lightning, ItemType::Lightning},
    {"freeEntries", &Preset::freeEntries, ItemType::FreeEntry},
    {"colorBombBoosters", &Preset::colorBombBoosters, ItemType::ColorBombPreGameBooster},
    {"ufoBoosters", &Preset::ufoBoosters, ItemType::UfoPreGameBooster},
    {"plus2Boosters", &Preset::plus2Boosters, ItemType::Plus2PreGameBooster},
};

// Ordinals count from 1, so 0 is refused. There is no upper limit but the type's, because SetLevel
// caps the number.
void CheckLevel(const Preset& preset) {
  RequireInPreset("levelOrdinal", preset.levelOrdinal, 1, INT32_MAX);
}

// A level past the last is the affair of the end of content.
void SetLevel(const Preset& preset) {
  // Stands before the test of progression, so it holds for both kinds of preset.
  Services::Ftue().SetApplicationAlreadyRun(true);
  // With a progression chosen, the current level is left alone here.
  if (preset.progression != 0) return;
  // The ordinal counts from 1 and the current level from 0. With 50 levels, ordinal 1 gives 0,
  // while 51 and 900 both give 50, one past the last index.
  Services::LevelProgression().SetCurrentLevel(
      std::min(preset.levelOrdinal - 1, Settings::LevelProgression().LevelsCount()));
}

// The number is a place in the select list, labels included, so place 2 is the first real name. A
// place outside the list makes at() throw.
std::string ChosenTutorial(const Preset& preset) {
  return TutorialNamesSelectList().at(preset.tutorialToShow);
}

void CheckTutorials(const Preset& preset) {
  RequireChoice("tutorialToShow", preset.tutorialToShow, TutorialNamesSelectList());
}

// No lesson is called like the choice of none.
void LeaveOnlyTheChosenTutorial(const Preset& preset) {
  // For the choice of none, the only active name is the label itself, which matches no lesson. The
  // choice of all leaves the active set untouched.
  if (preset.tutorialToShow != allTutorials) Services::Tutorials().SetActiveTutorials(Choices{ChosenTutorial(preset)});
}

void FinishTheOtherTutorials(const Preset& preset) {
  if (preset.tutorialToShow == allTutorials) return;
  // All names are marked first and the chosen one is unmarked after. The other way round, this
  // loop would finish the chosen one again.
  for (const std::string& name : TutorialNames()) Services::Tutorials().MarkTutorialAsFinished(name);
  // The choice of none has only a label and no tutorial to unmark, so it is left out.
  if (preset.tutorialToShow != noTutorials) Services::Tutorials().UnmarkTutorialAsFinished(ChosenTutorial(preset));
}

void CheckBalances(const Preset& preset) {
  for (const Balance& balance : balances) RequireInPreset(balance.name, preset.*balance.amount, 0, INT32_MAX);
}

// Sets amounts and doesn't add to them: a 0 in the preset empties the item. All items share one
// cheats context, which lives until the loop is over.
void SetBalances(const Preset& preset) {
  const auto context = economy::TransactionContext::CreateCheatsContext();
  for (const Balance& balance : balances)
    Services::Inventory().Item(balance.item).SetBalance(preset.*balance.amount, &context);
}

void BlockThePeriodicReward(const Preset& preset) {
  if (preset.periodicReward) return;
  // Two fields work together: the reward counts as collected at this moment, and its period
  // becomes a thousand days. Both are saved data, and a preset that allows the reward returns
  // above without restoring them.
  Services::PlayerData().GetPersistedData<rewards::PeriodicRewardUserData>().Modify([](auto& data) {
    data.lastCollectedTime = Services::TimeProvider().UtcNow().ticks;
    data.rewardFrequency = aThousandDays;
  });
}

void GoOffline(const Preset& preset) {
  if (preset.offline) Services::GetService<sdk::YstraDeviceInfoService>().ForceOffline();
}

// Written for true and false alike, because the flag is saved data: a false also clears a true
// left by an earlier run.
void PrintTracking(const Preset& preset) {
  Services::PlayerData().GetPersistedData<sdk::TrackingServiceUserData>().Modify(
      [&preset](auto& data) { data.printTrackingMessages = preset.printTracking; });
}

// The text must equal one of the source's locales exactly. The list comes from the localization
// source, so that service has to exist by the time of this check.
void CheckLocale(const Preset& preset) {
  const Choices languages = Languages();
  if (std::ranges::count(languages, preset.locale) > 0) return;
  throw base::ArgumentOutOfRangeError(
      "locale", "The preset's locale is " + preset.locale + ", not one of " + base::Join(languages, ", ") + ".");
}

void SetLocale(const Preset& preset) {
  Settings::Localization().forcedLocale = preset.locale;
  Services::GetService<ui::ILocalizationSource>().SelectLocale(preset.locale);
}

// The refill's lesson starts the timer itself.
void StartTheCoinRefill(const Preset& preset) {
  // The choices of none and of all give labels here, which differ from the lesson's name, so for
  // them the timer starts if the refill is unlocked.
  if (ChosenTutorial(preset) == "CoinRefillTutorial" || !Services::CoinRefillService().Unlocked()) return;
  Services::CoinRefillService().StartTimer();
  Services::CoinRefillService().SetTimer(base::TimeSpan::FromSeconds(preset.coinRefillWidgetStartSeconds));
}

// A row is a number, the function that sets and, for some, the function that checks the preset's
// fields first. The rows stand in rising order of their numbers.
const PlayModeStep steps[] = {
    {20, SetLevel, CheckLevel},
    {60, FinishTheOtherTutorials, CheckTutorials},
    {80, SetBalances, CheckBalances},
    {110, BlockThePeriodicReward},
    {160, PrintTracking},
    {200, StartTheCoinRefill},
};

// The numbers share one range with those of the steps: 59 comes just before 60, which works on the
// same tutorial choice and holds its check.
const PlayModeSwitch switches[] = {{59, LeaveOnlyTheChosenTutorial}, {120, GoOffline}, {170, SetLocale, CheckLocale}};

}  // namespace
}  // namespace devtools
