// Where the hunt shows itself in the rest of the game.

#include "contracts/economy/game_feature.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/reminders/reminder.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/required_resource.h"
#include "features/troll_hunt/troll_popups.h"
#include "features/troll_hunt/troll_service.h"
#include "framework/context/registration.h"
#include "kit/achievements.h"
#include "kit/home/home_widget.h"
#include "kit/late_prizes.h"
#include "kit/views/time_tag.h"
#include "rewards/hand_out/reward_handler.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/claim_and_show.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"
#include "session/level_feature.h"
#include "ui/localization/localized.h"

namespace troll_hunt {

using economy::RewardType;
using engine::Ref;

// How far the hunt has come, beside the play popup.
class CatchTheTrollPreLevelPlayWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CatchTheTrollPreLevelPlayWidget>& type);

 private:
  static constexpr float fillSeconds = 0.8f;

  // The words and the bar show the hunt as it was when the widget appeared. Only the time tag
  // keeps following the service.
  void OnCreated() override {
    const CatchTheTrollHuntUserData hunt = Services::CatchTheTroll().Hunt();
    const bool isLast = hunt.targetDistanceLeft == 1;
    words->Localize(isLast ? "Meta.CatchTheTroll.PreLevel.LastLevel" : "Meta.CatchTheTroll.PreLevel.Message2Normal",
                    hunt.targetDistanceLeft);
    timeTag->Follow([] { return Services::CatchTheTroll().CurrentHuntRemainingTime(); });
    ShowProgress(hunt.targetDistance - hunt.targetDistanceLeft, hunt.targetDistance);
    // The widget as a whole and its info button lead to the same popup.
    OnClick(Get<engine::Button>(), [] { CatchTheTrollInfoPopupController::Open(); });
    OnClick(infoButton, [] { CatchTheTrollInfoPopupController::Open(); });
  }

  void OnUpdate(float /*seconds*/) override {
    // The time can run out while the play popup is open, and the widget then hides itself.
    if (!Services::CatchTheTroll().IsHunting()) Owner().SetActive(false);
  }

  // Marks the borders between levels and fills the bar up to the wins. For 2 wins of 5 the notches
  // stand at 0.2, 0.4, 0.6 and 0.8, and the bar runs from 0 to 2 on a range of 5. A distance of 1
  // gets no notches.
  void ShowProgress(int32_t won, int32_t distance) {
    for (int32_t level = 1; level < distance; ++level) {
      const Ref<engine::SceneObject> copy = engine::Instantiate(notch, notch->Parent());
      // Makes the copy visible even if the notch it was made from is switched off.
      copy->SetActive(true);
      engine::UiTransform::Of(*copy).SetAnchor({static_cast<float>(level) / static_cast<float>(distance), 0.5f});
    }
    bar->SetRange(0, static_cast<float>(distance));
    bar->SetValue(0);
    // The callback writes through this, so the tween is bound to the widget and does not outlive
    // it.
    engine::Tweens::Value(0, static_cast<float>(won), fillSeconds, [this](float value) {
      bar->SetValue(value);
    }).Bind(this);
  }

  Ref<ui::Localized> words;
  Ref<engine::Slider> bar;
  Ref<engine::SceneObject> notch;
  Ref<kit::TimeTag> timeTag;
  Ref<engine::Button> infoButton;
};

DESCRIBE(CatchTheTrollPreLevelPlayWidget) {
  type.FIELD(words).FIELD(bar).FIELD(notch).FIELD(timeTag).FIELD(infoButton);
}
COMPONENT(CatchTheTrollPreLevelPlayWidget);

// On every play button, from the troll's escape until the hunt is decided.
class CatchTheTrollMarker final : public engine::Component {
 private:
  void OnUpdate(float /*seconds*/) override {
    const bool hasEscaped = !ui::PopupManager::Instance().HasPopupOfType<CatchTheTrollRewardsPopupController>();
    // Switches the child and not the owner, so this component goes on updating and can bring the
    // pin back. The rewards popup holds the pin back while it is open, even if the service would
    // already allow it.
    Owner().Find("Pin")->SetActive(hasEscaped && Services::CatchTheTroll().CanShowHuntActivationAsSeen());
  }
};
COMPONENT(CatchTheTrollMarker);

// Connects the hunt to the end of a level, the win popup and the play popup. A won game may start
// a hunt, the chest animation plays before the win, RewardOf adds the chest to the rewards, and
// AfterFadeOut hands over to the troll's own popup. The animation and the reward ask the same
// CanShowChestFound, so they appear together or not at all.
class CatchTheTrollHooks final : public framework::ITickable,
                                 public session::LevelFeature,
                                 public rewards::WinFeature,
                                 public rewards::PlayFeature {
 public:
  explicit CatchTheTrollHooks(CatchTheTrollService& troll)
      : LevelFeature(100),
        WinFeature(rewards::WinPlace::CatchTheTroll),
        PlayFeature(rewards::PlayPlace::CatchTheTroll),
        troll(troll) {}

  // Looks on every tick for chests that are still owed, which HandOut then claims and shows.
  void Tick() override { lateChests.Check(); }

 private:
  // Static, because lateChests takes it as a plain function without an object. The achievement is
  // unlocked here, so a chest handed out late counts for it as well.
  static rewards::ShownReward HandOut(const economy::OwedReward& chest) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::ThisIsHowWeTroll);
    return rewards::ClaimAndShow(economy::GameFeature::CatchTheTroll, chest, economy::noMark, ChestWonOptions());
  }

  void OnGameFinished(const session::EndGameData& data) override {
    // A lost or abandoned game does not try for a hunt.
    if (data.Reason == levels::FinishedGameReasonType::Win) troll.TryNewHuntActivation();
  }

  base::Routine PlayBeforeTheWin() override {
    // Leaves before the wait below, so wins outside an event are not held up by a frame.
    if (!troll.IsEventActive()) co_return;
    // The booking of the win decides on the hunt.
    co_yield base::nextFrame;
    if (!troll.CanShowChestFound()) co_return;
    const auto show = engine_support::InstantiateResource<engine::Animator>(
        "troll_hunt/chest_found", &ui::PopupManager::Instance().GetPopupCanvas()->Owner());
    // Removes the animation however the routine ends, even if it is dropped during the wait. The
    // check covers an object that has already gone, for example together with its canvas.
    const base::Subscription removal([show] {
      if (show) show->Owner().Destroy();
    });
    // Waits for the length of the Found clip, so the animation has played out before the object is
    // removed.
    co_yield engine_support::WaitForTime(show->Find("Found")->Length());
  }

  // An empty result adds nothing to the win. The chest is kept out of multiplication, so it stays
  // a single one.
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& /*data*/) override {
    if (!troll.CanShowChestFound()) return {};
    return rewards::WinReward{.reward = {RewardType::CatchTheTrollChest, 1}, .isMultiplied = false};
  }

  // Runs in a fixed order: the chest's consume animation is played to its end, the tutorial is
  // booked, and the popup opens last. If the win popup holds no chest, the animation is skipped
  // and the troll's popup still opens.
  base::Routine AfterFadeOut(WinFeature::Popup popup) override {
    if (!troll.CanTriggerRewardsPopupController()) co_return;
    if (const auto* chest = popup->Rewards().Find(RewardType::CatchTheTrollChest)) {
      co_yield rewards::RewardHandler::PlayConsumeAnimationOnRewardController(chest->controller);
    }
    // No other lesson may begin before the theft.
    if (troll.CanShowChestFound()) Services::Tutorials().TryBookTutorial(tutorialId);
    CatchTheTrollRewardsPopupController::Open();
  }

  void ShowCollection(PlayFeature::Popup popup) override {
    // The widget reads the hunt as soon as it is created, so it is made only while there is one to
    // show.
    if (!troll.IsHunting()) return;
    engine_support::InstantiateResource<CatchTheTrollPreLevelPlayWidget>("troll_hunt/troll_play_widget",
                                                                         popup->CollectionsRoot());
  }

  // Not owned. The service has to live at least as long as the hooks.
  CatchTheTrollService& troll;
  kit::LatePrizes lateChests{owedChest, &HandOut};
};

namespace {

const framework::ServiceGroup services("troll_hunt", [](framework::Registration& game) {
  // The service is added first because the hooks take a reference to it. It works on the saved
  // user data and the shared settings directly, which is how the console commands can reach it.
  auto& troll = game.Add<CatchTheTrollService>(game.Saved<CatchTheTrollUserData>(), Settings::CatchTheTroll(),
                                               game.Get<base::ITimeProvider>());
  game.Add<CatchTheTrollHooks>(troll);
});

const kit::HomeWidget marker(kit::HomePlace::PlayButtonMarker, "troll_hunt/troll_marker");

const device::Reminder reminder(device::ReminderOrder::TrollHunt, [](device::IReminderPlan& plan) {
  // Without a running hunt nothing is added to the plan.
  if (!Services::CatchTheTroll().IsHunting()) return;
  const base::DateTime deadline = Services::CatchTheTroll().Hunt().deactivationDateTime;
  // Counts back from the end of the hunt: with 600 seconds set and a deadline of 18:00, the
  // reminder is due at 17:50. The deadline itself goes along as the deactivation time.
  plan.Safe("LocalNotifications.Events.CatchTheTroll.Normal",
            deadline.AddSeconds(-Settings::CatchTheTroll().timerOfLocalNotificationsInSeconds),
            {.deactivationTime = deadline, .checkCooldownAfterSessionEnds = false});
});

}  // namespace
}  // namespace troll_hunt
