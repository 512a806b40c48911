// The stake's part in the popups before and after a level.

#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "features/stake/betup_level_win_controller.h"
#include "features/stake/betup_play_widget.h"
#include "features/stake/betup_service.h"
#include "features/stake/stake_lesson.h"
#include "framework/context/registration.h"
#include "kit/home/next_level.h"
#include "rewards/level_end.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"

namespace stake {
namespace {

using engine::Ref;
using rewards::BetupTier;

constexpr int32_t tiersUpToEight = 4;

template <class Component>
Ref<Component> Make(const std::string& templet, Ref<engine::SceneObject> parent) {
  return engine_support::Resource<engine::Template>(templet)->Instantiate(parent)->template Get<Component>();
}

class StakeInThePlayPopup final : public virtual base::Object, private rewards::PlayFeature {
 public:
  explicit StakeInThePlayPopup(BetupService& stake) : PlayFeature(rewards::PlayPlace::Betup), stake(stake) {}

 private:
  std::optional<BetupTier> StartingTier(Popup popup) override {
    isInLesson = false;
    const auto level = kit::TryGetNextLevel();
    if (!level || !stake.IsAvailable(*level)) return {};

    const char* templet = stake.TiersCount() == tiersUpToEight ? "stake/betup_widget_x8" : "stake/betup_widget";
    widget = Make<BetupPlayWidget>(templet, popup->BetupRoot());
    popup->Own(widget->OnBetupChange.Subscribe([popup](const BetupTier& tier) { popup->SetTier(tier); }));
    isInLesson = !Services::Tutorials().HasFinishedTutorial(betupTutorialId);
    if (isInLesson) popup->Start(tutorials::Tutorial::Run(std::make_shared<BetupTutorial>()));
    return stake.Tier();
  }

  // The price that is being paid must stay that of the level.
  void OnPayingChanged(Popup /*popup*/, bool isPaying) override {
    if (widget) widget->BetupButton()->SetInteractable(!isPaying);
  }

  // The lesson's raise was not the player's own choice.
  void OnClosing(Popup /*popup*/) override {
    if (std::exchange(isInLesson, false)) stake.Reset();
  }

  BetupService& stake;
  Ref<BetupPlayWidget> widget;
  bool isInLesson = false;
};

class StakeAfterALevel final : public virtual base::Object, private rewards::WinFeature, private rewards::LoseFeature {
 public:
  explicit StakeAfterALevel(const BetupService& stake)
      : WinFeature(rewards::WinPlace::NoTile), LoseFeature(rewards::LosePlace::NoTile), stake(stake) {}

 private:
  void OnCompletedInfoShown(Popup popup) override {
    const int32_t multiplier = rewards::MultiplierOf(*popup->EndGameData());
    if (multiplier <= 1) return;
    Make<BetupLevelWinController>("stake/win_stamp", popup->PanelContainer())
        ->PlayAnimations(multiplier, popup->Rewards());
  }

  bool AcceptsStakeOn(const session::EndGameData& data) const override { return stake.IsAvailable(*data.LevelData); }

  const BetupService& stake;
};

const framework::ServiceGroup services("stake", [](framework::Registration& game) {
  BetupService& stake = game.Add<BetupService>(game.Saved<BetupData>(), Settings::Betup());
  game.Add<StakeInThePlayPopup>(stake);
  game.Add<StakeAfterALevel>(stake);
});

}  // namespace
}  // namespace stake
