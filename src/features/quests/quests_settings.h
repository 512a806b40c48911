#pragma once

#include <string>
#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace quests {

ENUM(CollectionTaskType, BlackCards = 0, RedCards = 1, AnyCard = 2, Streaks = 3);

// What stands for it in popups, in a level, and as a picture. All fail for a value without a name.
economy::RewardType GetRewardType(CollectionTaskType type);
rules::ItemType GetProgressionType(CollectionTaskType type);
std::string GetIconPath(CollectionTaskType type);

struct QuestMilestoneSettings {
  static void Describe(base::Describing<QuestMilestoneSettings>& type);

  int32_t amountToCollect = 0;
  economy::SerializableItemWithQuantity reward{};
};

struct QuestSettings {
  static void Describe(base::Describing<QuestSettings>& type);

  // At least a day, since it counts from the midnight before the start.
  base::TimeSpan Duration() const;

  // For the team's news.
  int32_t numericQuestId = 0;
  // The end of its title's key.
  std::string questId{};
  CollectionTaskType collectionType{};
  std::vector<QuestMilestoneSettings> milestones{};
  float durationInHours = 48;
};

struct QuestsSettings : virtual base::Object {
  static void Describe(base::Describing<QuestsSettings>& type);

  // Null where the lists have none that can be played.
  const QuestSettings* GetQuestSettingsForIndex(int32_t cycleIndex) const;

  int32_t activatesAtLevel = 0;
  // These come once, and the regular ones then take turns.
  std::vector<QuestSettings> ftueQuests;
  std::vector<QuestSettings> regularQuests;
};

}  // namespace quests

SETTINGS_GETTER(Quests, quests::QuestsSettings)
