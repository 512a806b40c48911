// Where the streak joins the game: its services, the popups around a level, its reminder and its preset.

#include "contracts/devtools/play_mode.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/reminders/reminder.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "features/on_fire/on_fire_tracking_service.h"
#include "features/on_fire/on_fire_views.h"
#include "framework/context/registration.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/localization/localization.h"

namespace on_fire {
namespace {

using engine::Ref;

class OnFireInThePlayPopup final : public virtual base::Object, private rewards::PlayFeature {
 public:
  explicit OnFireInThePlayPopup(const IOnFireService& onFire)
      : PlayFeature(rewards::PlayPlace::OnFire), onFire(onFire) {}

 private:
  void OnOpened(Popup popup) override {
    widget = {};
    if (!onFire.IsEventAvailable()) return;
    const auto oven = engine_support::Resource<engine::Template>("on_fire/oven")->Instantiate(popup->EventsRoot());
    widget = oven->Get<OnFirePrePlayLevelPopupWidget>();
    widget->Init(onFire, stageShown.value_or(onFire.Stage()));
    stageShown = onFire.Stage();
    popup->Promise([this] { return onFire.IsEventAvailable(); });
  }

  void OnTierChanged(Popup popup, const rewards::BetupTier& tier) override {
    popup->Options().OnFireStage = onFire.Stage();
    if (!widget) return;
    widget->TrySetOnFire(tier.multiplier);
    // The race and the chase have hung their widgets up by now, and give way.
    for (const Ref<engine::SceneObject>& other : popup->EventsRoot()->Children()) {
      other->SetActive(other->Get<OnFirePrePlayLevelPopupWidget>() != nullptr);
    }
  }

  void OnGameStarting(Popup popup, int64_t /*boosterSpend*/) override {
    levels::StartingGameOptions& options = popup->Options();
    if (!onFire.IsEventAvailable() || options.Multiplier < Settings::OnFire().requiredBetupMultiplier) return;
    for (const rules::InventoryItem& booster : onFire.Boosters())
      options.AddOnFireBooster(booster.Type, booster.Amount);
  }

  const IOnFireService& onFire;
  Ref<OnFirePrePlayLevelPopupWidget> widget;
  std::optional<int32_t> stageShown;
};

class OnFireInTheLosePopup final : public virtual base::Object, private rewards::LoseFeature {
 public:
  explicit OnFireInTheLosePopup(const IOnFireService& onFire)
      : LoseFeature(rewards::LosePlace::OnFire), onFire(onFire) {}

 private:
  bool IsAtStake() const { return onFire.IsEventAvailable() && onFire.Stage() > 0 && !onFire.Paused(); }

  std::optional<rewards::Loss> LossOf(const session::EndGameData& /*data*/) const override {
    if (!IsAtStake()) return {};
    return rewards::Loss{.picture = BagPictureOf(onFire.Stage()), .text = ui::Localization::Get("Meta.OnFire.Streak")};
  }

  std::optional<rewards::RunningStreak> Streak() const override {
    if (!IsAtStake()) return {};
    return rewards::RunningStreak{.event = rewards::StreakEvent::OnFire, .stage = onFire.Stage()};
  }

  const IOnFireService& onFire;
};

const framework::ServiceGroup services("on_fire", [](framework::Registration& game) {
  const OnFireService& onFire = game.Add<IOnFireService, OnFireService>(
      game.Saved<OnFireUserData>(), Settings::OnFire(), game.Get<base::ITimeProvider>());
  game.Add<OnFireTrackingService>(game.Saved<OnFireTrackingUserData>(), onFire, game.bus);
  game.Add<OnFireInThePlayPopup>(onFire);
  game.Add<OnFireInTheLosePopup>(onFire);
});

// Between two weekends the event is not unlocked, but the player who knows it should hear of the next.
bool KnowsTheEvent() {
  return Settings::OnFire().enabled && Services::Tutorials().HasFinishedTutorial(onFireTutorialId) &&
         Services::LevelProgression().LevelOrdinal() >= Settings::OnFire().availableFromLevel;
}

const device::Reminder reminder(device::ReminderOrder::OnFire, [](device::IReminderPlan& plan) {
  if (!KnowsTheEvent()) return;
  const kit::WeeklySchedule& schedule = Services::OnFire().Schedule();
  kit::PlanReminder(plan, "LocalNotifications.Events.OnFire", schedule, schedule.IsActiveNow());
});

const devtools::PlayModeStep preset(50, [](const devtools::CustomPlayModeSettings& wanted) {
  if (wanted.onFireStage != 0) Services::OnFire().SetStage(wanted.onFireStage - 1);
});

}  // namespace
}  // namespace on_fire
