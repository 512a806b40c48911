#pragma once
// The full-screen tables of the two weekly competitions, and the one that ends a league's week.

#include <string>

#include "features/tournaments/leagues/leagues_settings.h"
#include "kit/competition/tournament.h"
#include "kit/popup.h"

namespace engine {
class Image;
class Slider;
}  // namespace engine
namespace kit {
class Leaderboard;
class PlayButtonController;
class TimeTag;
}  // namespace kit
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace tournaments {

// "Gold League".
std::string TitleOf(LeagueTier league);

// Dresses a screen for one league: backdrop, badge, the path of all five, and the table with its two bars.
class LeagueView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<LeagueView>& type);

  void Show(LeagueTier league, const std::vector<kit::RankEntry>& rows);
  // The badge of the player's next league drops onto the stand, and the path moves on.
  void PresentBadge(LeagueTier league);

 private:
  void ShowPath(LeagueTier league);
  void PutBar(int belowRows, const engine::Ref<engine::SceneObject>& bar, const char* key, int league);

  engine::Ref<engine::Image> backdrop;
  engine::Ref<engine::Image> heroPicture;
  engine::OptionalRef<engine::Image> newBadge;
  engine::Ref<engine::Slider> way;
  // From Bronze up.
  std::vector<engine::Ref<ui::StateRoot>> stops;
  engine::Ref<kit::Leaderboard> board;
  engine::Ref<engine::SceneObject> promotionBar;
  engine::Ref<engine::SceneObject> demotionBar;
};

class WeeklyTournamentPopupBase : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<WeeklyTournamentPopupBase>& type);

 protected:
  virtual void InitLeaderboard(const kit::ILeaderboard& leaderboard) = 0;

 private:
  void OnOpened() final;

  engine::Ref<kit::PlayButtonController> play;
  engine::Ref<kit::TimeTag> timeTag;
};

class WeeklyChallengeTournamentPopup final : public WeeklyTournamentPopupBase {
 public:
  static void Describe(base::Describing<WeeklyChallengeTournamentPopup>& type);

 private:
  void InitLeaderboard(const kit::ILeaderboard& leaderboard) override;

  engine::Ref<kit::Leaderboard> board;
};

class LeaguesTournamentPopup final : public WeeklyTournamentPopupBase {
 public:
  static void Describe(base::Describing<LeaguesTournamentPopup>& type);

 private:
  void InitLeaderboard(const kit::ILeaderboard& leaderboard) override;
  base::OptionalText TrackingDetails() const override;

  engine::Ref<LeagueView> view;
  engine::Ref<ui::Localized> title;
};

class LeaguesTournamentEndedPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<LeaguesTournamentEndedPopup>& type);
  static engine::Ref<LeaguesTournamentEndedPopup> Open(kit::Standings standings, int32_t rank, LeagueTier league);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;

  engine::Ref<LeagueView> view;
  engine::Ref<ui::Localized> title;
  engine::Ref<ui::Localized> subtitle;
  engine::Ref<engine::Button> continueButton;
  kit::Standings standings;
  int32_t playerRank = 0;
  LeagueTier league{};
  LeagueTier newLeague{};
};

}  // namespace tournaments
