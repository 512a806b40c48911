#pragma once

#include "base/object.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/win/win_feature.h"

namespace quests {

class QuestsService;

// What a level has collected, in the popup at its end. A win's tile brings it into the quest.
class QuestTiles final : public virtual base::Object, public rewards::WinFeature, public rewards::LoseFeature {
 public:
  explicit QuestTiles(QuestsService& quests)
      : WinFeature(rewards::WinPlace::Quest), LoseFeature(rewards::LosePlace::Quest), quests(quests) {}

 private:
  std::optional<economy::SingleReward> Collected() const;
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  void Take(const economy::SingleReward& reward) override;
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;

  QuestsService& quests;
};

}  // namespace quests
