/*
 * Maps each kind of collection task to its popup reward, its in-level item and its icon, and picks
 * the quest for a cycle. Lookups by kind throw for an unknown value, while the lookup by cycle
 * returns null for a quest that can't be played, so callers of the latter have to check.
 */
#include "features/quests/quests_settings.h"

#include <algorithm>
#include <iterator>

#include "base/errors.h"
#include "base/type.h"

namespace quests {
namespace {

using economy::RewardType;
using rules::ItemType;

// The table is indexed by the enum's number, so a new kind needs its row at the matching position.
struct Kind {
  RewardType reward;
  ItemType progression;
  const char* icon;
};

// In the order of CollectionTaskType.
constexpr Kind kinds[] = {
    {RewardType::BlackCardsQuest, ItemType::QuestProgressionBlackCards, "quest-icon-black"},
    {RewardType::RedCardsQuest, ItemType::QuestProgressionRedCards, "quest-icon-red"},
    {RewardType::AnyCardQuest, ItemType::QuestProgressionAnyCard, "quest-icon-any"},
    {RewardType::StreaksQuest, ItemType::QuestProgressionStreaks, "quest-icon-streak"},
};

// The cast turns a negative value into a very large one, so one comparison covers both ends.
bool IsKnown(CollectionTaskType type) {
  return static_cast<size_t>(type) < std::size(kinds);
}

const Kind& KindOf(CollectionTaskType type) {
  if (!IsKnown(type)) throw base::ArgumentOutOfRangeError("type", "No quest collects " + base::TextOf(type));
  return kinds[static_cast<size_t>(type)];
}

const QuestSettings* IfPlayable(const QuestSettings& quest) {
  return IsKnown(quest.collectionType) && !quest.milestones.empty() ? &quest : nullptr;
}

}  // namespace

DESCRIBE(QuestMilestoneSettings) {
  type.FIELD(amountToCollect).FIELD(reward);
}

DESCRIBE(QuestSettings) {
  type.FIELD(numericQuestId).FIELD(questId).FIELD(collectionType).FIELD(milestones).FIELD(durationInHours);
}

DESCRIBE(QuestsSettings) {
  type.FIELD(activatesAtLevel).FIELD(ftueQuests).FIELD(regularQuests);
}
SETTINGS_SECTION(QuestsSettings);

RewardType GetRewardType(CollectionTaskType type) {
  return KindOf(type).reward;
}

ItemType GetProgressionType(CollectionTaskType type) {
  return KindOf(type).progression;
}

std::string GetIconPath(CollectionTaskType type) {
  return KindOf(type).icon;
}

// A setting of 2 hours gives 24.
base::TimeSpan QuestSettings::Duration() const {
  return base::TimeSpan::FromHours(std::max(durationInHours, 24.0f));
}

// With 2 ftue and 4 regular quests, cycle 6 gives (6 - 2) % 4 = 0, the first regular one again. An
// unplayable entry yields null and is not skipped.
const QuestSettings* QuestsSettings::GetQuestSettingsForIndex(int32_t cycleIndex) const {
  if (cycleIndex < 0) return nullptr;
  const auto index = static_cast<size_t>(cycleIndex);
  if (index < ftueQuests.size()) return IfPlayable(ftueQuests[index]);
  if (regularQuests.empty()) return nullptr;
  return IfPlayable(regularQuests[(index - ftueQuests.size()) % regularQuests.size()]);
}

}  // namespace quests
