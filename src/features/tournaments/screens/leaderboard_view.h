#pragma once

#include <deque>
#include <vector>

#include "kit/home/home_screen.h"
#include "kit/views/leaderboard.h"

namespace engine {
class CanvasGroup;
}
namespace kit {
class TimeTag;
}
namespace ui {
class Localized;
}

namespace tournaments {

// One row of the home screen's list. A tap shows what its rank wins.
class LeaderboardItemView final : public kit::RankRow {
 public:
  static void Describe(base::Describing<LeaderboardItemView>& type);

  void SetStars(int64_t stars);
  // 0 is none.
  void SetRank(int rank);
  engine::Ref<engine::SceneObject> Star() const { return icon; }
  engine::Ref<engine::SceneObject> StarVFX() const { return sparkles; }

 private:
  void OnCreated() override;
  void OnPressed();

  engine::Ref<engine::SceneObject> icon;
  engine::Ref<engine::SceneObject> sparkles;
  engine::Ref<engine::Button> touch;
};

// The standing on the home screen of a new player: three rows around their own, or all of them.
// What it is asked to show happens in that order, one motion after the other.
class LeaderboardView final : public ui::UiControl, public kit::IStarCollector {
 public:
  static void Describe(base::Describing<LeaderboardView>& type);

  // After a win. The player's row stands where it was without those stars, and with any the list expands.
  void ShowLeaderboard(int32_t starsToCome);
  // They have arrived: the row counts them up, and passes those that it has overtaken.
  void PlayClimbAnimation();
  void PlaySlideInAnimationWithFreshData(bool gainedFocus);
  void PlayCollapseAnimation();

  bool IsAtRest() const { return motions.empty(); }
  bool IsExpanded() const { return expansion == 1; }
  // Absent while the player has no row.
  engine::Ref<LeaderboardItemView> GetLeaderboardItem() const;

  engine::Vec3 GetBurstCollectionPoint() const override;
  engine::Ref<engine::UiTransform> StarRect() const override;
  engine::Ref<engine::SceneObject> StarVFX() const override;

 private:
  void OnCreated() override;
  void ListenForChanges();
  void Queue(base::Routine motion);
  base::Routine PlayMotions();

  void PullData();
  void SetRows(const std::vector<kit::RankEntry>& entries);
  int PlayerIndex() const;
  float ScrollAt(float howExpanded, float playerIndex) const;
  void LayOut(float howExpanded, float playerIndex);

  base::Routine SlideIn(bool gainedFocus);
  base::Routine Resize(bool expands);
  base::Routine Climb();
  void MoveRow(int from, int to, float delay);

  engine::Ref<engine::UiTransform> tray;
  engine::Ref<engine::CanvasGroup> fade;
  engine::Ref<engine::UiTransform> container;
  engine::Ref<LeaderboardItemView> pattern;
  engine::Ref<ui::Localized> title;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Button> trophy;
  engine::Ref<engine::Button> toggle;
  engine::Ref<engine::Transform> arrow;

  std::vector<engine::Ref<LeaderboardItemView>> rows;
  std::deque<base::Routine> motions;
  // From 0, collapsed, to 1.
  float expansion = 0;
  // Won, but not yet arrived.
  int32_t heldStars = 0;
  bool hasComeIn = false;
  bool isCarouselOpen = false;
};

}  // namespace tournaments
