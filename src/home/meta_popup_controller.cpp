#include <algorithm>
#include <vector>

#include "audio/timeline_controller.h"
#include "contracts/hud/ui_visibility_events.h"
#include "contracts/rewards/play_events.h"
#include "contracts/services.h"
#include "engine/animation/timeline.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/input/input.h"
#include "engine/widgets/image.h"
#include "kit/home/home_screen.h"
#include "kit/home/play_button_controller.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/popup_base.h"
#include "ui/popups/popup_manager.h"

namespace home {
namespace {

// A popup lifts its shade when its rewards fly to their buttons.
bool KeepsItsShade(const engine::Ref<engine::Component>& popup) {
  const engine::Ref<ui::PopupBase> frame = popup ? popup->Owner().Above<ui::PopupBase>() : nullptr;
  return frame && frame->BackgroundOverlayImage()->Alpha() > 0.5f;
}

bool IsHomeCovered() {
  const engine::Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
  if (home && home->View() == kit::ViewMode::GivingRewards) return false;
  return std::ranges::any_of(ui::PopupManager::Instance().ActivePopups(), KeepsItsShade);
}

// The play popup is what the second of two clicks on Play is meant for.
bool IsAskedFor(const engine::Ref<engine::Component>& popup) {
  const engine::Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
  if (!home || popup.As<rewards::PlayPopupController>()) return true;
  const engine::Rect play = engine::UiTransform::Of(*home->PlayButton()).ScreenBox();
  return engine::Input::WentUp() && !play.Contains(engine::Input::Position());
}

base::Routine SwallowClicks() {
  const ui::InputBlocker blocker;
  co_yield engine::Wait::RealSeconds(0.5f);
}

bool IsPlayPopupOpen() {
  const auto popup = ui::PopupManager::Instance().Find<rewards::PlayPopupController>();
  return popup && !popup->IsClosingInProgress();
}

}  // namespace

// Clears the home screen's controls away for a popup: all but the coins for the play popup, or all of them. And keeps
// clicks that were meant for Play from a popup that opens by itself.
class MetaPopupController final : public audio::TimelineController {
 public:
  static void Describe(base::Describing<MetaPopupController>& type);

 protected:
  void OnEnabled() override {
    knownPopups = ui::PopupManager::Instance().ActivePopups();
    framework::IEventBus& bus = Services::EventBus();
    subscriptions += bus.Listen<&MetaPopupController::OnPlayPopup>(this);
    subscriptions += bus.Listen<hud::ShowUIEvent>([this] {
      if (!isAreaCarouselOpen) Play(*allUiIn, true);
    });
    subscriptions += bus.Listen<hud::HideUIEvent>([this] { Play(*allUiOut, false); });
    subscriptions += bus.Listen<kit::OpenAreaCarouselEvent>([this] {
      isAreaCarouselOpen = true;
      StopTimelines();
    });
    subscriptions += bus.Listen<kit::CloseAreaCarouselEvent>([this] { isAreaCarouselOpen = false; });
  }
  void OnDisabled() override { subscriptions = {}; }

  // A popup's own button and its "Tap to continue" stand where the play button would shine through.
  void OnLateUpdate(float seconds) override {
    const float change = seconds / footerFadeSeconds;
    footer->SetAlpha(std::clamp(footer->Alpha() + (IsHomeCovered() ? -change : change), 0.0f, 1.0f));
    WatchForPopups();
  }

 private:
  static constexpr float footerFadeSeconds = 0.16f;

  void WatchForPopups() {
    const auto popups = ui::PopupManager::Instance().ActivePopups();
    const bool opensOverHome = popups.size() == 1 && std::ranges::count(knownPopups, popups.front()) == 0;
    knownPopups = popups;
    if (opensOverHome && !IsAskedFor(popups.front())) engine::StartRoutine(SwallowClicks());
  }

  void OnPlayPopup(const rewards::PlayPopupControllerOpenEvent& event) {
    // The out-of-coins popup may close above a play popup that stays, or where there was none.
    if (event.Closing && (!isClearForPlay || IsPlayPopupOpen())) return;
    isClearForPlay = !event.Closing;
    Play(event.Closing ? *uiInWithCoins : *uiOutWithCoins, event.Closing);
  }

  void StopTimelines() {
    for (const auto& timeline : {uiOutWithCoins, uiInWithCoins, allUiOut, allUiIn}) {
      if (timeline->IsPlaying()) StopAtEnd(*timeline);
    }
  }

  void Play(engine::Timeline& timeline, bool isUsable) {
    // They all move the same nodes.
    StopTimelines();
    PlayDirectorFromStart(timeline);
    for (const auto& group : canvases) group->SetInteractable(isUsable);
  }

  engine::Ref<engine::Timeline> uiOutWithCoins;
  engine::Ref<engine::Timeline> uiInWithCoins;
  engine::Ref<engine::Timeline> allUiOut;
  engine::Ref<engine::Timeline> allUiIn;
  std::vector<engine::Ref<engine::CanvasGroup>> canvases;
  engine::Ref<engine::CanvasGroup> footer;
  std::vector<engine::Ref<engine::Component>> knownPopups;
  bool isClearForPlay = false;
  bool isAreaCarouselOpen = false;
  framework::CompositeDisposable subscriptions;
};

DESCRIBE(MetaPopupController) {
  type.FIELD(uiOutWithCoins).FIELD(uiInWithCoins).FIELD(allUiOut).FIELD(allUiIn).FIELD(canvases).FIELD(footer);
}
COMPONENT(MetaPopupController);

}  // namespace home
