#pragma once

#include "features/tug_of_war/tug_of_war.h"
#include "kit/views/leaderboard.h"
#include "ui/controls/ui_control.h"

namespace engine {
class UiTransform;
}

namespace tug_of_war {

// Two bars that meet at the ratio of the scores, the player's at the left. Template: tug_of_war/versus_bar.
class TugOfWarVersusItem final : public ui::UiControl {
 public:
  static void Describe(base::Describing<TugOfWarVersusItem>& type);

  void Show(const WarStanding& war);

 private:
  void MeetAt(float share);

  engine::Ref<engine::Image> ours;
  engine::Ref<engine::Image> theirs;
  engine::Ref<engine::Image> ourEmblem;
  engine::Ref<engine::Image> theirEmblem;
  engine::Ref<engine::Label> ourScore;
  engine::Ref<engine::Label> theirScore;
  engine::Ref<engine::SceneObject> ourRosette;
  engine::Ref<engine::SceneObject> theirRosette;
  engine::Ref<engine::UiTransform> versus;
};

// The two teams at the rope, whose knot lies towards the leaders. Template: tug_of_war/pull.
class TugOfWarPull final : public ui::UiControl {
 public:
  static void Describe(base::Describing<TugOfWarPull>& type);

  void ShowTeams(const WarStanding& war);
  void ShowLead(const WarStanding& war);

 private:
  engine::Ref<engine::Image> team;
  engine::Ref<engine::Image> rivals;
  engine::Ref<engine::UiTransform> knot;
};

// A member of the player's team, with the prize of their rank.
class TugOfWarLeaderboardEntry final : public kit::RankRow {
 public:
  static void Describe(base::Describing<TugOfWarLeaderboardEntry>& type);
  // The team is in its order.
  static std::vector<kit::RankEntry> EntriesOf(const kit::Standings& team);

  void ShowCardOf(TeamType team);

 private:
  void OnDataChanged() override;

  engine::Ref<engine::Image> card;
  engine::Ref<kit::RewardView> chest;
};

// As the player would get them now.
economy::RewardBundle ShownBundleOf(const std::vector<economy::SingleReward>& rewards);

}  // namespace tug_of_war
