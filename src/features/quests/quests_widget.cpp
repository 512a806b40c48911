// The quest on the home screen: its button and its cheats.

#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "features/quests/quests_popup.h"
#include "features/quests/quests_service.h"
#include "framework/console/command_set.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/views/reward_views.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_ids.h"

namespace quests {

class QuestsWidgetController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<QuestsWidgetController>& type);

 private:
  static constexpr float fillSeconds = 1;

  // The level is checked as well as the quest, because a saved quest may exist while the feature
  // is unavailable.
  std::optional<Look> CurrentLook() const override {
    const QuestsService& quests = Services::Quests();
    if (!quests.IsFeatureAvailable() || !quests.HasQuest()) return {};
    return Look{.timeLeft = quests.RemainingTime()};
  }

  void OnRefreshed() override {
    if (!IsShown()) return;
    const QuestsService& quests = Services::Quests();
    const std::pair step(quests.QuestOrdinal(), quests.ActiveCycle().milestoneIndex);
    // A running quest has an ordinal of at least 1, so the initial pair of zeros matches no step
    // and the first refresh sets up the pictures and the bar.
    const bool isNewStep = std::exchange(shownStep, step) != step;
    if (isNewStep) ShowStep();
    // A new step sets its amount at once. Sliding there from the previous milestone's value would
    // mix two different ranges.
    ShowAmount(quests.ActiveCycle().amountCollected, !isNewStep);

    const bool isCompleted = quests.IsQuestCompleted();
    completedOverlay->SetActive(isCompleted);
    rewardView->Owner().SetActive(!isCompleted);
    Button()->SetInteractable(!isCompleted);
  }

  // Reads the milestone from shownStep, so OnRefreshed has to store the new step before calling
  // this.
  void ShowStep() {
    const QuestsService& quests = Services::Quests();
    icon->SetSprite(Load<engine::Sprite>(GetIconPath(quests.Quest().collectionType)));
    rewardView->SetSprite(Load<engine::Sprite>(kit::PictureOf(quests.RewardOf(shownStep.second))));
    bar->SetRange(0, static_cast<float>(quests.AmountToCollect()));
  }

  // The same amount again is ignored while animating, which lets a running fill finish undisturbed
  // by refreshes. A new step passes even with an equal amount, since the bar's range has changed
  // under it.
  void ShowAmount(int32_t amount, bool animate) {
    if (std::exchange(shownAmount, amount) == amount && animate) return;
    // A fill still running would go on writing its own values over the new one.
    filling.Kill();
    if (!animate) return bar->SetValue(static_cast<float>(amount));
    // Starts from what the bar shows at present, so a fill that was interrupted halfway goes on
    // without a jump.
    filling = engine::Tweens::Value(bar->Value(), static_cast<float>(amount), fillSeconds,
                                    [this](float value) { bar->SetValue(value); });
    filling.Bind(this);
  }

  base::OptionalText TrackingDetails() const override { return Services::Quests().GetTrackingDetails(); }
  void OnPressed() override { QuestsPopup::Open(telemetry::GuiPlace::MetaScreen); }

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::Image> rewardView;
  engine::Ref<engine::SceneObject> completedOverlay;
  // The quest's ordinal and the milestone's index.
  std::pair<int32_t, int32_t> shownStep;
  int32_t shownAmount = 0;
  engine::Tween filling;
};

DESCRIBE(QuestsWidgetController) {
  type.From<HomeButton>().FIELD(icon).FIELD(bar).FIELD(rewardView).FIELD(completedOverlay);
}
COMPONENT(QuestsWidgetController);

namespace {

// Constructing this object at program start is what announces the widget; nothing else here refers
// to it.
const kit::HomeWidget widget(kit::HomePlace::Quests, "quests/quests_widget");

void FastForwardCloseToQuestsExpirationTime() {
  QuestsService& quests = Services::Quests();
  if (!quests.HasActiveQuest()) return;
  // Leaves 30 seconds: with 10 hours to go, the start moves back by 9:59:30. With less than 30
  // seconds to go the span is negative, and the start moves forward to give 30 again.
  quests.FastForward(quests.RemainingTime() - base::TimeSpan::FromSeconds(30));
  Services::EventBus().Publish(framework::CloseCheatPanelEvent{});
  scenes::OSceneManager::LoadMetaAsync();
}

// The commands are bound to the home scope, where the service's Tick also runs, so a skipped or
// collected amount takes effect without further steps.
const framework::CommandSet cheats("QuestCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Quests");
  for (const int32_t amount : {1, 10, 100}) {
    // The amount is captured by value, because the button's action runs long after the loop
    // variable is gone.
    const auto collect = [amount] { Services::Quests().TrackCollection(amount); };
    add.Button("Collect " + std::to_string(amount) + " item", collect).ClosesConsole();
  }
  using base::TimeSpan;
  // Builds one action per span and copies the span into it, for the same reason.
  const auto skipping = [](TimeSpan span) { return [span] { Services::Quests().FastForward(span); }; };
  add.Button("Skip 1 min", skipping(TimeSpan::FromMinutes(1)));
  add.Button("Skip 10min", skipping(TimeSpan::FromMinutes(10)));
  add.Button("Skip an Hour", skipping(TimeSpan::FromHours(1)));
  add.Button("Skip A Day", skipping(TimeSpan::FromDays(1)));
  add.Button("Skip 7 Days", skipping(TimeSpan::FromDays(7)));
  add.Button("Reset Quests", [] { Services::Quests().DeleteData(); });
  add.Button("FF to Quest End", &FastForwardCloseToQuestsExpirationTime);
});

}  // namespace
}  // namespace quests
