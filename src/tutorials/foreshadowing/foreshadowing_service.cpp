/*
 * Tells the player in a bubble how many levels are left until the next feature. The home screen
 * and the play popup both ask ChooseTeaser whether a message is due and then call Show, and they
 * share the last teaser and its time, so a bubble in one place starts the pause for the other too.
 * Both are noted only once the widget is up, so a failed load uses up neither the pause nor the
 * message.
 */
#include "tutorials/foreshadowing/foreshadowing_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/random.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"
#include "rewards/play/play_popup_controller.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/ui_control.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_manager.h"

namespace tutorials {
namespace {

using engine::Ref;
using telemetry::GuiPlace;

// Indexes run from 0 to 4, and keys and tracking names add one. A higher count needs texts for the
// new numbers, in both the plain form and the one with an s.
constexpr int32_t messageCount = 5;
constexpr std::string_view templetPath =
    "Assets/AddressableResources/_Shared/Common/Tutorial/ui_TutorialForeshadow.templet";

// Appears, stays and goes by itself. A tap sends it away early.
class ForeshadowingWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<ForeshadowingWidget>& type) {
    type.FIELD(label).FIELD(dismissButton).FIELD(animator).FIELD(totalDuration).FIELD(outPhaseStartTime);
  }

  void Show(std::string_view text, std::function<void()> onTapped) {
    label->SetText(text);
    OnClick(dismissButton, [this, onTapped] {
      // Comes before anything else, so that a second tap during the way out isn't tracked again.
      dismissButton->SetInteractable(false);
      if (onTapped) onTapped();
      PlayFrom(outPhaseStartTime);
    });
    PlayFrom(0);
  }

 private:
  // It may stand above the play popup, which leaves it room. Other popups don't.
  void OnUpdate(float) override {
    const auto& popups = ui::PopupManager::Instance().ActivePopups();
    const bool hasRoom = popups.empty() || popups.back().As<rewards::PlayPopupController>();
    dismissButton->Owner().SetActive(hasRoom);
  }

  // Play takes a share of the whole length: 4.25 of 4.5 seconds is about 0.94, which leaves 0.25
  // seconds until the bubble is destroyed. The old timer has to stop, or a tap at 4.4 seconds
  // would have its way out cut off at 4.5 instead of lasting until 4.65.
  void PlayFrom(float seconds) {
    animator->Play("tutorial_foreshadowing", 0, seconds / totalDuration);
    lifetime.Stop();
    lifetime = Start(GoAfter(totalDuration - seconds));
  }

  base::Routine GoAfter(float seconds) {
    co_yield engine::Wait::Seconds(seconds);
    Owner().Destroy();
  }

  Ref<engine::Label> label;
  Ref<engine::Button> dismissButton;
  Ref<engine::Animator> animator;
  float totalDuration = 4.5f;
  float outPhaseStartTime = 4.25f;
  engine::RoutineHandle lifetime;
};
COMPONENT(ForeshadowingWidget);

// Draws from one number fewer and steps over the excluded one, so the others stay equally likely.
// With 2 excluded, draws of 0 and 1 stay, and 2 and 3 become 3 and 4.
int32_t PickRandomIndexExcluding(int32_t excluded) {
  const int32_t index = base::SharedRandom().Next(messageCount - 1);
  return index >= excluded ? index + 1 : index;
}

std::string BuildText(int32_t messageIndex, int32_t distance) {
  const std::string key = fmt::format("Meta.Foreshadowing.Text{}", messageIndex + 1);
  if (distance == 1) return ui::Localization::Get(key + "s");
  return ui::Localization::Get(key).WithParameter("0", distance);
}

std::function<void()> TrackTapOn(GuiPlace place) {
  return [place] {
    telemetry::TrackMetaGuiInteraction(Services::Tracking(), place, telemetry::GuiElement::ForeshadowingTooltip);
  };
}

}  // namespace

DESCRIBE(ForeshadowingFeatureEntry) {
  type.FIELD(name).FIELD(introductoryLevel);
}

SETTINGS_SECTION(ForeshadowingSettings);

DESCRIBE(ForeshadowingSettings) {
  type.FIELD(featureEnabled).FIELD(unlockLevel).FIELD(levelCooldown).FIELD(cadencyList).FIELD(showCooldownSeconds);
  type.FIELD(features);
}

void ForeshadowingService::OnHomeShown(Home home) {
  TryShow(&home->ScreenCanvas()->Owner(), TrackTapOn(GuiPlace::MetaScreen));
}

std::optional<std::string> ForeshadowingService::Foreshadow(Popup /*popup*/) {
  return TryShowPreLevel(&kit::HomeScreen::Current()->ScreenCanvas()->Owner(), TrackTapOn(GuiPlace::PlayPopup));
}

void ForeshadowingService::TryShow(Canvas canvasRoot, std::function<void()> onTapped) {
  if (Services::Tutorials().IsAnyTutorialRunning()) return;
  if (const auto teaser = ChooseTeaser()) Show(*teaser, canvasRoot, std::move(onTapped));
}

std::optional<std::string> ForeshadowingService::TryShowPreLevel(Canvas canvasRoot, std::function<void()> onTapped) {
  const auto teaser = ChooseTeaser();
  if (!teaser) return {};
  Show(*teaser, canvasRoot, std::move(onTapped));
  return fmt::format("text{}", teaser->messageIndex + 1);
}

std::optional<ForeshadowingService::Teaser> ForeshadowingService::ChooseTeaser() const {
  const int32_t current = levelProgression.LevelOrdinal();
  if (!settings.featureEnabled || current < settings.unlockLevel) return {};
  if (lastShown && engine::Time::ExactRealNow() - lastShowTime < settings.showCooldownSeconds) return {};

  const auto& features = settings.features;
  // Needs the features in ascending order and finds the first above the current level. With
  // features at 20 and 30 and the default settings, level 24 is quiet, as it is only 4 past the
  // last feature. Level 25 passes that test, and its distance of 5 is in the cadency list.
  const auto next = std::ranges::upper_bound(features, current, {}, &ForeshadowingFeatureEntry::introductoryLevel);
  if (next == features.end()) return {};
  if (next != features.begin() && current - std::prev(next)->introductoryLevel < settings.levelCooldown) return {};
  if (std::ranges::count(settings.cadencyList, next->introductoryLevel - current) == 0) return {};

  // A new feature starts with the first message. After that, the one just shown is left out of the
  // draw.
  const bool isFirst = !lastShown || lastShown->featureLevel != next->introductoryLevel;
  return Teaser{next->introductoryLevel, isFirst ? 0 : PickRandomIndexExcluding(lastShown->messageIndex)};
}

void ForeshadowingService::Show(const Teaser& teaser, const Canvas& canvasRoot, std::function<void()> onTapped) {
  Ref<engine::SceneObject> bubble;
  try {
    bubble = engine_support::InstantiateResource<engine::SceneObject>(templetPath, canvasRoot);
  } catch (const base::Error&) {
    return framework::Log::Warning(
        fmt::format("[ForeshadowingService] Failed to load templet at path: {}", templetPath));
  }
  const auto widget = bubble->Get<ForeshadowingWidget>();
  if (!widget) {
    // Otherwise the loaded object would stay on the canvas with no widget to remove it.
    bubble->Destroy();
    return framework::Log::Warning("[ForeshadowingService] ForeshadowingWidget component not found on loaded templet.");
  }
  widget->Show(BuildText(teaser.messageIndex, teaser.featureLevel - levelProgression.LevelOrdinal()),
               std::move(onTapped));
  lastShown = teaser;
  lastShowTime = engine::Time::ExactRealNow();
}

}  // namespace tutorials
