#pragma once

#include "features/cup/screens/cup_popup.h"
#include "rewards/popup/rewards_popup.h"

namespace cup {

// A stage's reward. A trophy or a ribbon comes first and waits for the claim; for one who has only gone through, the
// chest opens at once.
class RavUriroTournamentRewardPopup final : public rewards::RewardsPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentRewardPopup>& type);
  // Settles the stage first. Absent if it pays nothing.
  static engine::Ref<RavUriroTournamentRewardPopup> Open(const ModelPtr& model, const StageResult& result);

 private:
  void Show(const StageResult& result, economy::Granted granted);
  void OnClaimButtonPressed();

  engine::Ref<engine::SceneObject> trophies;
  // Of the chest.
  engine::Ref<engine::SceneObject> heading;
  engine::Ref<ui::Localized> titleText;
  engine::Ref<ui::Localized> subTitleText;
  engine::Ref<engine::Button> claimButton;
};

// The podium of the finals. Field: rankedCards, from the first place down.
class RavUriroTournamentGrandWinnersPopup final : public CupPopup {
 public:
  static void Describe(base::Describing<RavUriroTournamentGrandWinnersPopup>& type);
  static engine::Ref<RavUriroTournamentGrandWinnersPopup> Open(const ModelPtr& model);

 private:
  void Init() override;

  std::vector<engine::Ref<engine::SceneObject>> rankedCards;
};

}  // namespace cup
