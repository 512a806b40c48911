/*
 * Holds the boosters that each on-fire stage gives, along with the event's switch, level and
 * schedule. The constructor fills the stages, so a fresh object is usable before any JSON is
 * applied.
 */
#pragma once

#include <vector>

#include "base/ordered_map.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"

namespace player_data {

// Free boosters for a run of wins.
struct OnFireSettings : virtual base::Object {
  static void Describe(base::Describing<OnFireSettings>& type);
  OnFireSettings();

  virtual std::vector<rules::InventoryItem> GetBoostersForStage(int32_t stage) const;
  virtual void SetBoostersForStage(int32_t stage, const std::vector<rules::InventoryItem>& boosters);

  bool enabled = false;
  int32_t availableFromLevel = 106;
  framework::EventScheduleConfig schedule;
  // The default map has an entry for each of these stages, 1 to 5. Raising the number alone adds
  // no boosters: stage 6 would give an empty list.
  int32_t numberOfStages = 5;
  int32_t requiredBetupMultiplier = 8;
  base::OrderedMap<int32_t, std::vector<economy::SerializableItemWithQuantity>> stageBoostersMap;
};

}  // namespace player_data

SETTINGS_GETTER(OnFire, player_data::OnFireSettings)
