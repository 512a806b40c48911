#pragma once

#include "kit/home/home_feature.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/win/win_feature.h"

namespace tournaments {

// When the list on the home screen comes in, grows, lets the player climb and shrinks again.
class LeaderboardMoments final : public virtual base::Object,
                                 private kit::HomeFeature,
                                 private rewards::WinFeature,
                                 private rewards::LoseFeature {
 public:
  LeaderboardMoments();

 private:
  base::Routine BeforeWinRewards(Home home) override;
  base::Routine AfterHandOut(economy::SingleReward reward, Popup popup) override;
  base::Routine AfterWinRewards(Home home) override;
  base::Routine OnArrivalWithoutWin(Home home) override;
  void OnLosePopupShown() override;
};

}  // namespace tournaments
