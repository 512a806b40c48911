/*
 * Builds the lists that a preset's numbers point into, and checks such a number against its list.
 * In the lists of months and days the present one takes place 0, so from 1 on the place is the
 * number of the month or day itself. Both are built from the UTC clock at each call, and their
 * labels can change from one call to the next. Tutorial names come from a fixed table, and locales
 * from the localization source, which must be there before they are asked for.
 */
#include "devtools/play_mode/preset_lists.h"

#include <fmt/core.h>

#include <chrono>

#include "base/clock.h"
#include "base/errors.h"
#include "base/text.h"
#include "contracts/services.h"
#include "ui/localization/localization_source.h"

namespace devtools {
namespace {

// Counts from 0, so a month's number needs a 1 taken off: March, 3, is at index 2.
constexpr std::string_view monthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                           "July",    "August",   "September", "October", "November", "December"};

// A preset stores its choice as a place in this list, so names that have no lesson any more stay in it.
// clang-format off
constexpr std::string_view tutorialNames[] = {
    "BetupTutorial", "BombBlockerCardIntroductionTutorial",
    "BubblegumEventTutorial", "CardBackMetaButtonTutorial",
    "CoinRefillReminderTutorial", "CoinRefillTutorial",
    "ColorBombIntroTutorial", "ContextualCoreTutorialHolder",
    "CoreCollectionsTutorial", "DiggingEventTutorial",
    "EpisodeChaseMetaButtonTutorial", "EpisodeChaseStartPopupTutorial",
    "EpisodeRaceMetaButtonTutorial", "EpisodeRaceStartPopupTutorial",
    "EpisodeRaceWinPopupTutorial", "FlyingBlockerCardIntroductionTutorial",
    "HoldSlotSquatterIntroductionTutorial", "Level100SuitCardIntroductionTutorial",
    "Level11CoreHoldSlotTutorial", "Level13CoreHoldSlotReinforcementTutorial",
    "Level140TableauWildcardCardIntroductionTutorial", "Level14CoreTutorial",
    "Level160MysteryCardIntroductionTutorial", "Level190TableauColorBombCardIntroductionTutorial",
    "Level1CoreTutorial", "Level21MetaTutorial",
    "Level22CoreLockKeyTutorial", "Level2CoreStockpileTutorial",
    "Level2MetaTutorial", "Level36ConveyorUpIntroductionTutorial",
    "Level3CoreTutorial", "Level3FirstTimePayingTheEntryFeeMetaTutorial",
    "Level41ConveyorDownIntroductionTutorial", "Level4CoreUndoTutorial",
    "Level5CoreStreakTutorial", "Level60LinkedCardsIntroductionTutorial",
    "Level6CoreStreakTutorial_part2", "Level7CoreWildcardTutorial",
    "Level80ChocolateCardIntroductionTutorial", "Level9CoreBonusLevelTutorial",
    "LiquoriceCardIntroductionTutorial", "LollipopIntroductionTutorial",
    "MetaCoinsTutorial", "MetaCollectionsTutorial",
    "MetaContextualTutorial", "MetaLeaderboardTutorial",
    "MetaUITutorial", "MovingLockBlockerCardIntroductionTutorial",
    "MovingLockBlockerMultiLockTutorial", "OnFireMetaButtonTutorial",
    "PlayerProfileTooltipMetaTutorial", "Plus2IntroTutorial",
    "QuestsTutorial", "SeasonPassMetaButtonTutorial",
    "ShopPopupFirstTimeFreeGiftTutorial", "ShyBlockerCardIntroductionTutorial",
    "SodaCannonCardIntroductionTutorial", "StickyHandBlockerCardIntroductionTutorial",
    "StrictColorCardIntroductionTutorial", "StrictLinkedCardIntroTutorial",
    "TableauUfoIntroductionTutorial", "TeamTutorialJoinTeam",
    "TeamTutorialMetaButton", "TugOfWarTutorial",
    "UfoIntroTutorial",
};
// clang-format on

// Its first day.
base::DateTime MonthOf(int32_t month, int32_t year) {
  // The first day exists in every month, which today's number may not, so the date can be made
  // whatever the month.
  const base::DateTime now = base::Clock::UtcNow();
  return base::DateTime::Utc(year != 0 ? year : now.Year(), month != 0 ? month : now.Month(), 1);
}

// The calendar knows leap years: February gives 29 in 2024 and 28 in 2023. The day converts
// explicitly to unsigned only, hence the two casts.
int32_t DaysIn(base::DateTime month) {
  const std::chrono::year_month_day_last end = std::chrono::year(month.Year()) / month.Month() / std::chrono::last;
  return static_cast<int32_t>(static_cast<unsigned>(end.day()));
}

// Of a month that is too short for today's number, the last.
int32_t PresentDayIn(base::DateTime month) {
  // On the 31st this gives 30 for April and 31 for May.
  return std::min(base::Clock::UtcNow().Day(), DaysIn(month));
}

}  // namespace

// Thirteen entries: the label of the present month and then the twelve names, which puts March at
// place 3.
Choices MonthNames() {
  Choices names{fmt::format("Current - {}", monthNames[base::Clock::UtcNow().Month() - 1])};
  names.insert(names.end(), std::begin(monthNames), std::end(monthNames));
  return names;
}

// One entry more than the month has days, so 29 for February 2023. TimeOffset relies on that extra
// entry when it works out the last day from the size.
Choices DayNames(int32_t month, int32_t year) {
  const base::DateTime first = MonthOf(month, year);
  // The 0 for the day makes WeekdayNames choose the same day as PresentDayIn does here, so number
  // and weekday belong together.
  Choices names{fmt::format("Current - {0} - {1}", PresentDayIn(first), WeekdayNames(month, 0, year))};
  for (int32_t day = 1; day <= DaysIn(first); ++day) {
    names.push_back(fmt::format("{0} - {1}", day, WeekdayNames(month, day, year)));
  }
  return names;
}

// A day other than 0 must exist in that month. DayNames keeps to this by stopping at DaysIn.
std::string WeekdayNames(int32_t month, int32_t day, int32_t year) {
  const base::DateTime first = MonthOf(month, year);
  return base::TextOf(base::DateTime::Utc(first.Year(), first.Month(), day != 0 ? day : PresentDayIn(first)).Weekday());
}

Choices Languages() {
  return Services::GetService<ui::ILocalizationSource>().GetAvailableLocales();
}

Choices TutorialNames() {
  return {std::begin(tutorialNames), std::end(tutorialNames)};
}

// The two labels move every name up by two: "BetupTutorial" is at 0 in TutorialNames and at 2
// here. A preset's number fits this list only.
Choices TutorialNamesSelectList() {
  Choices choices{"- No tutorials -", "- All tutorials -"};
  choices.insert(choices.end(), std::begin(tutorialNames), std::end(tutorialNames));
  return choices;
}

// The signed size keeps a negative place from turning into a huge one in the comparison. With 13
// choices, 0 to 12 pass and 13 throws; an empty list refuses every place.
void RequireChoice(std::string_view field, int32_t place, const Choices& choices) {
  if (place >= 0 && place < std::ssize(choices)) return;
  std::string message = fmt::format("The preset's {} is {}, not one of these:", field, place);
  // Each choice is listed with its place, since the place is what has to be written in the preset.
  for (size_t i = 0; i < choices.size(); ++i) message += fmt::format("\n  {}: {}", i, choices[i]);
  throw base::ArgumentOutOfRangeError(std::string(field), message);
}

}  // namespace devtools
