/*
 * Decides which daily tasks a player can get, picks those of a day, and makes their texts.
 * GetAllImplementableVariants narrows the variants down by level and settings, and
 * SelectVariantsForDay draws from such a list with a random sequence that depends only on the
 * player and the day. GetTaskType and the table of text numbers both rest on the order of the
 * TaskVariant values, so a variant that is added or moved affects both.
 */
#include "features/daily_tasks/task_variants.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/random.h"
#include "contracts/levels/level_progression_service.h"
#include "features/stake/betup_settings.h"
#include "player_data/settings/gameplay_settings.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"

namespace daily_tasks {
namespace {

using enum TaskVariant;

// By variant.
constexpr int numbersOfTexts[] = {1, 2, 3, 4, 6, 15, 7, 8, 9, 10, 24, 11, 12};

// Works on its own copy, so the caller's list stays whole, and keeps the order of what remains.
template <class Condition>
Variants Those(Variants variants, Condition isWanted) {
  std::erase_if(variants, std::not_fn(isWanted));
  return variants;
}

bool Holds(const Variants& variants, TaskVariant variant) {
  return std::ranges::count(variants, variant) > 0;
}

// In the order of their values.
std::vector<TaskType> TypesOf(const Variants& variants) {
  // The selection picks a type by its index in this list, so a fixed order is needed for the same
  // random number to give the same type.
  std::vector<TaskType> types = base::ValuesOf<TaskType>();
  std::erase_if(types, [&](TaskType type) { return std::ranges::count(variants, type, GetTaskType) == 0; });
  return types;
}

}  // namespace

TaskType GetTaskType(TaskVariant variant) {
  // Each comparison names the last variant of its type, so a new variant belongs inside the range
  // of its type.
  if (variant <= WinFirstTry) return TaskType::LevelBased;
  if (variant <= DrawCardsFromStockpile) return TaskType::GameplayAction;
  return variant <= ClearBlackCards ? TaskType::CardInteraction : TaskType::EconomyResource;
}

bool UsesScaledTarget(TaskVariant variant) {
  return variant == EarnCoins || variant == SpendCoins;
}

framework::LocalizedString TextOfTask(TaskVariant variant, int32_t target) {
  const auto index = static_cast<size_t>(variant);
  // A variant beyond the table gets the first text.
  const int number = numbersOfTexts[index < std::size(numbersOfTexts) ? index : 0];
  // The number has two digits, and a target of 1 has a text of its own: number 6 gives Task06 for
  // a target of 3 and Task06s for a target of 1.
  return ui::Localization::Get("Meta.DailyTasks.Task" + fmt::format("{:02}{}", number, target == 1 ? "s" : ""))
      .WithReplacedPlaceholders(ui::LocalizationUtilities::CurrencyAmountToNumericString(target));
}

Variants GetAllImplementableVariants(bool isEarlyGame) {
  const int32_t level = Services::LevelProgression().LevelOrdinal();
  return Those(base::ValuesOf<TaskVariant>(), [=](TaskVariant variant) {
    if (variant == PlayWithBetUp && level < Settings::Betup().unlockLevel) return false;
    if (variant == PlayWithPreGameBoosters && level < Settings::Gameplay().Plus2AvailableAtOrdinal) return false;
    return Settings::DailyTasks().GetVariantSettings(variant, isEarlyGame) != nullptr;
  });
}

Variants SelectVariantsForDay(const Variants& implementable, int64_t coreUserId, int32_t dayIndex,
                              const Variants& previousDayVariants, int32_t tasksToSelect) {
  // Mixes the day with the lower and upper half of the user id. Day 5 and user 3 give 5 ^ 3 ^ 0 =
  // 6.
  base::Random random(dayIndex ^ static_cast<int32_t>(coreUserId) ^ static_cast<int32_t>(coreUserId >> 32));
  Variants fresh = Those(implementable, [&](TaskVariant variant) { return !Holds(previousDayVariants, variant); });
  Variants chosen;
  while (std::ssize(chosen) < tasksToSelect) {
    // The fallback for when no fresh variant is left: everything not chosen yet, even from the day
    // before.
    Variants candidates = Those(implementable, [&](TaskVariant variant) { return !Holds(chosen, variant); });
    if (const std::vector<TaskType> types = TypesOf(fresh); !types.empty()) {
      const TaskType type = types[static_cast<size_t>(random.Next(static_cast<int32_t>(types.size())))];
      const auto isOfThatType = [type](TaskVariant variant) { return GetTaskType(variant) == type; };
      candidates = Those(fresh, isOfThatType);
      // Drops the whole type, so the next round has to take another one. If three tasks are wanted
      // and fresh has two types, the third task comes from the fallback.
      std::erase_if(fresh, isOfThatType);
    }
    // With nothing left to choose from, the day gets fewer tasks than asked for.
    if (candidates.empty()) break;
    // Every use of random moves the sequence on, so one call more or less changes which tasks a
    // player gets on a given day.
    base::ShuffleBackward(candidates, random);
    chosen.push_back(candidates.front());
  }
  return chosen;
}

}  // namespace daily_tasks
