/*
 * Declares the event's two full screens and its info popup. The screens share a base that holds
 * the common views and the steps to fill them, and each calls those steps when it opens and adds
 * its own buttons. The info popup stands apart and builds on the kit's own.
 */
#pragma once

#include "kit/popup.h"
#include "kit/views/info_popup.h"

namespace engine {
class Label;
}

namespace kit {
class Leaderboard;
class MilestoneBar;
class PlayButtonController;
class TimeTag;
}  // namespace kit

namespace teams {
class TeamIcon;
}

namespace bubblegum {

class BubblegumMachineController;
struct BubblegumEventTeamMemberRank;

// What both screens show: the team, its way past the chests, and its members.
class BubblegumScreen : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<BubblegumScreen>& type);

 protected:
  void ShowTeam();
  // The source goes into the tracking of the chests' tooltips, so that the two screens can be told
  // apart.
  void ShowChests(const std::string& clickSource);
  // Rows are drawn in the order given. Sorting and leaving members out is up to the caller.
  void ShowRanks(const std::vector<BubblegumEventTeamMemberRank>& ranks);

  engine::Ref<BubblegumMachineController> machine;
  engine::Ref<kit::MilestoneBar> progressBar;
  engine::Ref<kit::Leaderboard> leaderboard;

 private:
  engine::Ref<teams::TeamIcon> teamIcon;
  engine::Ref<engine::Label> teamName;
};

// Chests are claimed here one at a time, until all have been reached and one claim takes the rest.
class BubblegumEventPopup final : public BubblegumScreen {
 public:
  static void Describe(base::Describing<BubblegumEventPopup>& type);
  // The one that is open, if any.
  static engine::Ref<BubblegumEventPopup> Open();

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowMembers();
  // Needs the bar that ShowChests has filled.
  void ShowWhatIsNew();
  void OpenInfo();
  // The milestone counts from 0.
  base::Task<> ClaimReward(int32_t milestone);

  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::PlayButtonController> play;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> teamInfoButton;
  // Stands between the members with gum and those without.
  engine::Ref<engine::SceneObject> notContributingLine;
};

// The event is over for the player: one button takes all that is left.
class BubblegumEventWinPopup final : public BubblegumScreen {
 public:
  static void Describe(base::Describing<BubblegumEventWinPopup>& type);
  static engine::Ref<BubblegumEventWinPopup> Open();

 private:
  void OnOpened() override;
  base::Task<> Claim();

  engine::Ref<engine::Button> claimButton;
  // Set by the first press and kept, so one popup claims only once.
  bool isClaiming = false;
};

// It has no Open of its own: the event popup opens it through the kit by the name of its template.
class BubblegumEventInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<BubblegumEventInfoPopup>& type);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
};

}  // namespace bubblegum
