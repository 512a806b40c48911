#pragma once

#include <vector>

#include "features/season_pass/screens/track_views.h"
#include "kit/popup.h"

namespace engine {
class ScrollView;
}
namespace kit {
class TimeTag;
}

namespace season_pass {

class ISeasonPassService;

// The season's track, where rewards are claimed and the pass is offered.
class SeasonPassPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<SeasonPassPopup>& type);
  static engine::Ref<SeasonPassPopup> Open();
  // The service must outlive it.
  static engine::Ref<SeasonPassPopup> Open(ISeasonPassService& service);

  // So that the tiers before it are still in sight.
  void ScrollToTier(int32_t tierId);
  void SetScrollEnabled(bool isEnabled);
  // Absent in a season without tiers.
  engine::Ref<engine::Button> FirstTierCardClaimButton() const;

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void BuildTheTrack(const SeasonPassSeason& season);
  void Refresh();
  void Greet();

  void Claim(int32_t tierId, bool premium);
  void OnBuyPressed();
  void OfferThePass();

  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<engine::SceneObject> cardsContainer;
  engine::Ref<SeasonPassTierColumn> columnTemplet;
  engine::Ref<SeasonPassRewardBonusCard> rewardBonusCard;
  engine::Ref<SeasonPassTierProgressBar> tierProgressBar;
  engine::Ref<ui::StateRoot> passPanel;
  engine::Ref<engine::Button> buyPremiumButton;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<kit::TimeTag> timeTag;

  ISeasonPassService* pass = nullptr;
  // From tier 1 on.
  std::vector<engine::Ref<SeasonPassTierColumn>> columns;
};

// The intro, the first time in a season; after that the track.
engine::Ref<ui::OstrelPopupController> OpenTheIntroOrTheSeason();

}  // namespace season_pass
