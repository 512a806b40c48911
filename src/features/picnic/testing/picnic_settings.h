#pragma once

#include <vector>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"

namespace picnic {

// A real feature has entries of its own in these three lists. The picnic borrows those of others.
inline constexpr auto sweetsReward = economy::RewardType::Bubblegum;
inline constexpr auto gameFeature = economy::GameFeature::GameRewards;
inline constexpr char finishPriority[] = "BubblegumEventFinish";

struct PicnicMilestone {
  static void Describe(base::Describing<PicnicMilestone>& type);

  // Counted from the picnic's start.
  int32_t sweets = 0;
  economy::SerializableRewardBundle prize{};
};

// A real feature's values stand in a file of assets/settings/, not here.
struct PicnicSettings : virtual base::Object {
  static void Describe(base::Describing<PicnicSettings>& type);

  bool featureEnabled = true;
  int32_t availableFromLevel = 8;
  framework::EventScheduleConfig scheduleConfig{
      {framework::DayOfWeekMask::Wednesday | framework::DayOfWeekMask::Thursday}};
  std::vector<PicnicMilestone> milestones{
      {1, {{{rules::ItemType::Undo, 1}}}},
      {3, {{{rules::ItemType::Coins, 2'000}}}},
      {6, {{{rules::ItemType::Coins, 5'000}, {rules::ItemType::WildCard, 1}}}},
  };
};

}  // namespace picnic

SETTINGS_GETTER(Picnic, picnic::PicnicSettings)
