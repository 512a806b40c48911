#pragma once

#include "features/tug_of_war/tug_of_war.h"
#include "framework/flows/action_flow.h"
#include "kit/views/info_popup.h"

namespace engine {
class Image;
}
namespace kit {
class Leaderboard;
class PlayButtonController;
class TimeTag;
}  // namespace kit

namespace tug_of_war {

class TugOfWarLeaderboardEntry;
class TugOfWarPull;
class TugOfWarVersusItem;

class TugOfWarInfoPopup final : public kit::InfoPopup {
 private:
  void OnOpened() override;
};

// The two teams, before the player has taken the rope.
class TugOfWarJoinPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TugOfWarJoinPopup>& type);

  engine::Ref<engine::Button> JoinButton() const { return joinButton; }

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
  void Join();

  engine::Ref<engine::Button> joinButton;
  engine::Ref<TugOfWarPull> pull;
  engine::Ref<engine::Image> ourEmblem;
  engine::Ref<engine::Image> theirEmblem;
  engine::Ref<kit::TimeTag> timeTag;
};

// The pull, and the ranks of the player's team.
class TugOfWarPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TugOfWarPopup>& type);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowTeamPrize();

  engine::Ref<kit::PlayButtonController> play;
  engine::Ref<kit::Leaderboard> leaderboard;
  engine::Ref<TugOfWarVersusItem> versusItem;
  engine::Ref<TugOfWarPull> pull;
  engine::Ref<engine::Button> chestButton;
  engine::Ref<kit::TimeTag> timeTag;
};

// How a war has ended. The next one may have begun already.
class TugOfWarFinishedPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TugOfWarFinishedPopup>& type);
  static engine::Ref<TugOfWarFinishedPopup> Open(const WarStanding& result);

 private:
  void OnOpened() override;

  engine::Ref<ui::Localized> teamResult;
  engine::Ref<ui::Localized> youRanked;
  engine::Ref<TugOfWarLeaderboardEntry> leaderboardEntry;
  engine::Ref<TugOfWarVersusItem> versusItem;
  engine::Ref<TugOfWarPull> pull;
  engine::Ref<engine::Button> doneButton;
  WarStanding result;
};

// The result, the prize of the player's place, and the team's: as much of these as is still owed.
class TugOfWarRewardFlow final : public framework::ActionFlow {
 public:
  static bool IsDue();

 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace tug_of_war
