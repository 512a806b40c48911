// How the rounds join the game: their services, and their share in a level and in its popups.

#include "contracts/session/end_game_data.h"
#include "features/end_of_content/end_of_content_service.h"
#include "features/end_of_content/screens/end_of_content_popups.h"
#include "features/end_of_content/screens/end_of_content_widgets.h"
#include "framework/context/registration.h"
#include "kit/achievements.h"
#include "kit/home/next_level.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/level_end.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/play/stake_icon.h"
#include "session/level_feature.h"

namespace end_of_content {
namespace {

using economy::RewardType;

// One object answers for the rounds in several places: as a popup that can be opened, in a level,
// in the play popup and in the lose popup. It keeps no state and asks the service each time, so
// its answers follow the phase of the tournament.
class EndOfContentHooks final : public kit::ILevelsCompletedPopup,
                                private session::LevelFeature,
                                private rewards::PlayFeature,
                                private rewards::LoseFeature {
 public:
  explicit EndOfContentHooks(const IEndOfContentService& rounds)
      : LevelFeature(0),
        PlayFeature(rewards::PlayPlace::EndOfContent),
        LoseFeature(rewards::LosePlace::EndOfContent),
        rounds(rounds) {}

  void Open() override { EndOfContentLevelsCompletedPopupController::Open(/*marksAsSeen=*/false); }

 private:
  int32_t WinCrowns(levels::FinishedGameReasonType reason) const override { return rounds.GetWinCrowns(reason); }
  int32_t EndOfContentRound() const override { return rounds.CurrentRound(); }

  void OnOpened(Popup popup) override {
    // The widget may be shown while a tournament is ending too, so the second check leaves only a
    // running one, where a win still earns crowns.
    if (!rounds.CanShowLeaderboardWidget() || rounds.IsEndOfContentEnding()) return;
    AddPreLevelPlayWidget(*popup->EndOfContentWidgetRoot());
  }

  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override {
    // After a win the service answers 0, and so nothing is at stake. For any other reason it is 1
    // crown while a tournament runs, so a multiplier of 3 gives a loss of 3 crowns.
    const int32_t crowns = rounds.GetQuitCrowns(data.Reason) * rewards::MultiplierOf(data);
    if (crowns <= 0) return {};
    return rewards::Loss{.reward = economy::SingleReward(RewardType::EndOfContentCrowns, crowns)};
  }

  const IEndOfContentService& rounds;
};

const framework::ServiceGroup services("end_of_content", [](framework::Registration& game) {
  // The service has to be there first: the same object is then registered under two more
  // interfaces, and the hooks hold a reference to it.
  auto& rounds = game.Add<IEndOfContentService, EndOfContentService>(
      game.Saved<EndOfContentUserData>(), game.Saved<EndOfContentLevelProgressionData>(),
      Settings::EndOfContentSettings(), game.Get<base::ITimeProvider>());
  game.context.RegisterService<levels::IEndOfContentMode>(rounds);
  game.context.RegisterService<hud::IEndOfContentRounds>(rounds);
  game.Add<kit::ILevelsCompletedPopup, EndOfContentHooks>(rounds);
});

const rewards::StakeIcon crowns(rewards::StakeIconOrder::EndOfContent, []() -> std::optional<RewardType> {
  // Asks what a win would bring. Outside a running tournament that is 0, and the icon is left out.
  if (Services::EndOfContentService().GetWinCrowns(levels::FinishedGameReasonType::Win) == 0) return {};
  return RewardType::EndOfContentCrowns;
});

const kit::EarnedAchievements earned([] {
  if (Services::PlayerData().GetPersistedData<StarTournamentUserStatsData>().Value().HasPlayedInStarTournament()) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::AStarIsBorn);
  }
});

}  // namespace
}  // namespace end_of_content
