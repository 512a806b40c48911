#pragma once

#include <string>
#include <vector>

#include "kit/views/reward_views.h"
#include "ui/controls/scrollable_list_view.h"

namespace kit {

// The picture of one of the avatars. Any number has one.
std::string AvatarPicture(int64_t number);
// For somebody who has chosen none: the same for the same name.
std::string AvatarPictureFor(std::string_view name);

struct RankEntry {
  // From 1. The first three wear medals, and 0 shows a dash.
  int rank = 0;
  // The player without a name is "You".
  std::string name;
  int64_t score = 0;
  bool isPlayer = false;
  // Several items without a chest lie in the chest of the rank.
  economy::RewardBundle prize = {};
  // In place of the one that goes with the name.
  std::string avatar = {};
  // In place of the number: "3/5".
  std::string scoreText = {};
  TooltipTracking prizeTracking = {};
};

// Templates: kit/rank_row, kit/small_rank_row. Any list shows them: list->SetDataSource(entries).
class RankRow : public ui::ListItemOf<RankEntry> {
 public:
  static void Describe(base::Describing<RankRow>& type);

 protected:
  void OnDataChanged() override;

 private:
  void ShowRank(int place);
  void ShowPrize(const RankEntry& entry);

  engine::Ref<engine::Image> medal;
  engine::Ref<engine::Label> rank;
  engine::Ref<engine::Label> name;
  engine::Ref<engine::Label> score;
  engine::OptionalRef<engine::Image> avatar;
  engine::OptionalRef<RewardView> prize;
};

// A list of `RankEntry` that keeps the player in view. Template: kit/leaderboard.
class Leaderboard : public ui::ScrollableListView {
 public:
  static void Describe(base::Describing<Leaderboard>& type);

  // At once, with the player's row in the middle.
  void Show(const std::vector<RankEntry>& entries);
  // Keeps a node, such as a kit/divider, below that many rows. It is off while no row follows it.
  void PutBelow(int rows, const engine::Ref<engine::SceneObject>& divider);

 private:
  void PlaceDividers();

  std::vector<std::pair<int, engine::Ref<engine::SceneObject>>> dividers;
};

}  // namespace kit
