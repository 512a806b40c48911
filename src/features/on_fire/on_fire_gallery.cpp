#include <deque>

#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/on_fire/on_fire_service.h"
#include "features/on_fire/on_fire_views.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/play/stake_icon.h"

namespace on_fire {
namespace {

using economy::RewardType;

template <RewardType type>
std::optional<RewardType> Always() {
  return type;
}

class Stoker : public app::ScriptedPlayer {
 public:
  void OpenWith(int32_t stage, int raises) {
    StartAtHome(72, {.features = {"on_fire"}, .date = base::DateTime::Utc(2026, 1, 9, 15)});
    Services::OnFire().SetStage(stage);
    OpenThePlayPopup();
    for (int raise = 0; raise < raises; ++raise) Tap("BetupButton");
  }

  template <RewardType... types>
  void AddStakeIcons() {
    (icons.emplace_back(rewards::StakeIconOrder::Jigsaw, &Always<types>, base::Origin::current()), ...);
  }

  std::deque<rewards::StakeIcon> icons;
};

GALLERY(Stoker, on_fire_cold) {
  OpenWith(0, 0);
}

GALLERY(Stoker, on_fire_before_the_first_win) {
  OpenWith(0, 3);
}

GALLERY(Stoker, on_fire_active_with_13_icons) {
  using enum RewardType;
  AddStakeIcons<PiggyBankCoins, StreaksQuest, TugOfWarKings, DiggingSpoon, Bubblegum, EndOfContentCrowns, Dices,
                VuDaZuzuroTokens, Passport, RavUriroTournamentToken, ZuradiZorodJigsawToken>();
  OpenWith(3, 3);
}

GALLERY(Stoker, on_fire_at_risk) {
  OpenWith(4, 2);
}

GALLERY(Stoker, on_fire_paused) {
  StartAtHome(74, {.features = {"on_fire"}, .date = base::DateTime::Utc(2026, 1, 9, 15)});
  Services::OnFire().SetStage(2);
  OpenThePlayPopup();
}

GALLERY(Stoker, on_fire_info) {
  OpenWith(0, 0);
  Tap("Oven/InfoButton");
}

GALLERY(Stoker, on_fire_giving_up) {
  OpenWith(3, 3);
  Tap("StartButton");
  WaitForTheDeal();
  ChooseFromTheMenu("EndGame");
}

}  // namespace
}  // namespace on_fire
