/*
 * Folds a level's menu in and out. Clicks, moves in the game and outside callers change the state
 * through SetMenuState, which turns it into icon, label, fade and button positions, with Slide
 * moving the buttons. Whether retry and end game appear hangs on a separate flag, which the game's
 * events set and which shows only when the state is next set. Won is the last state: after it no
 * request moves anything.
 */
#include "hud/menu/more_button_view.h"

#include <fmt/core.h>

#include "board/mat/mat_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "levels/ftue_service.h"
#include "rules/events/view_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "telemetry/gui_tracking.h"
#include "ui/localization/localization.h"

namespace hud {
namespace {

using namespace engine;
using telemetry::GuiElement;
using ui::Localization;

// Fades and slides share this length, so a button has gone clear by the time Slide switches it
// off.
constexpr float slideSeconds = 0.3f;

void Fade(CanvasGroup& group, float alpha) {
  // Stops the running fade first, or two quick changes of state would leave two fades pulling at
  // one alpha.
  Tweens::KillOf(group);
  Tweens::Fade(group, alpha, slideSeconds);
}

void Track(GuiElement element, const telemetry::ExtraDetails& details = {}) {
  telemetry::TrackCoreGuiInteraction(Services::Tracking(), telemetry::GuiPlace::CoreScreen, element, details);
}

}  // namespace

DESCRIBE(CoreMenuButtonView) {
  type.FIELD(button).FIELD(canvasGroup);
}
COMPONENT(CoreMenuButtonView);

// A button that is on its way out takes no more taps.
void CoreMenuButtonView::SetAlpha(float alpha) {
  canvasGroup->SetHitTestable(alpha > 0);
  Fade(*canvasGroup, alpha);
}

DESCRIBE(MoreButtonView) {
  type.FIELD(retry).FIELD(endGame).FIELD(settings).FIELD(more).FIELD(levelLabel).FIELD(closeLabel);
  type.FIELD(icon).FIELD(closeIcon).FIELD(moreIcon).FIELD(covered).FIELD(step);
}
COMPONENT(MoreButtonView);

void MoreButtonView::OnCreated() {
  OnClick(more->GetButton(), [this] { ToggleExpansionState(); });
  OnClick(settings->GetButton(), [this] { SetMenuState(MenuState::Collapsed); });
  OnClick(retry->GetButton(), [this] {
    Track(GuiElement::TryAgainButton, {{"button", "retry"}});
    Services::EventBus().Publish(session::RetryLevelRequestedEvent{});
    SetMenuState(MenuState::Collapsed);
  });
  OnClick(endGame->GetButton(), [this] {
    Track(GuiElement::QuitButton, {{"button", "quit"}});
    Services::EventBus().Publish(session::EndGameRequestedEvent{});
    SetMenuState(MenuState::Collapsed);
  });
  FollowGame();
}

void MoreButtonView::FollowGame() {
  framework::IEventBus& bus = Services::EventBus();
  Listen<&MoreButtonView::OnStateChanged>(this);
  Own(bus.Listen<board::CardInTableauClickedEvent>([this] { CollapseAfterMove(); }));
  // Won comes with the start of the reward flow, not with the simulator's own Won state, which
  // only withdraws retry and end game.
  Own(bus.Listen<session::RewardFlowStartedEvent>([this] { SetMenuState(MenuState::Won); }));
  Own(bus.Listen<rules::AllowQuitOrRetryLevelEvent>(
      [this](const rules::AllowQuitOrRetryLevelEvent& event) { AllowEndOrRetry(event.Allow); }));
}

void MoreButtonView::OnEnabled() {
  WriteLevelLabel();
  AllowEndOrRetry(false);
  // Runs in full although the menu starts out Collapsed, because a repeated state isn't skipped;
  // this gives the buttons their folded places.
  SetMenuState(MenuState::Collapsed);
}

void MoreButtonView::WriteLevelLabel() {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  const auto* rounds = Services::TryGetService<IEndOfContentRounds>();
  // Both services must be there; if either is missing, the label falls back to the level's number.
  if (mode && rounds && mode->IsEndOfContent()) {
    const std::string word = Localization::Get("Meta.EOC.PlayButton");
    return levelLabel->SetText(fmt::format("{} {}", word, rounds->CurrentRound()));
  }
  const int32_t ordinal = Services::CurrentLevelProgression().LevelOrdinal();
  levelLabel->SetText(Localization::Get("General.VictoryPopup.Level").WithParameter("currentLevel", ordinal));
}

void MoreButtonView::OnStateChanged(const rules::SimulatorStateChangedEvent& event) {
  auto* ftue = Services::TryGetService<levels::FtueService>();
  // Comes before the lock, so a win counts even when the simulator is already gone.
  if (event.NewState == rules::SimulatorState::Won) AllowEndOrRetry(false);
  const std::shared_ptr<rules::DuvedodozSimulator> game = event.Simulator.lock();
  if (event.NewState != rules::SimulatorState::Started || !game) return;
  // Without an FtueService the two buttons are allowed; with one, HideQuitButton keeps both back.
  AllowEndOrRetry(!ftue || !ftue->Flags().HideQuitButton);
  // From the rules themselves: news that was held back would close a menu that has been opened since.
  Own(game->EventBus().Listen<rules::SimulatorActionExecutedEvent>([this] { CollapseAfterMove(); }));
}

void MoreButtonView::CollapseAfterMove() {
  // Only an Expanded menu folds: a move leaves BuyCardsMode and Won as they are.
  if (menuState == MenuState::Expanded) SetMenuState(MenuState::Collapsed);
}

void MoreButtonView::DeActivateBuyCardsMode() {
  if (menuState == MenuState::BuyCardsMode) SetMenuState(MenuState::Collapsed);
}

void MoreButtonView::ToggleExpansionState() {
  if (menuState == MenuState::Collapsed) return SetMenuState(MenuState::Expanded);
  if (menuState == MenuState::Expanded) SetMenuState(MenuState::Collapsed);
}

void MoreButtonView::SetMenuState(MenuState state) {
  if (menuState == MenuState::Won) return;
  // Must be set before the calls below, because IsOpen reads it both here and inside Slide.
  menuState = state;
  const bool isExpanded = state == MenuState::Expanded;
  if (isExpanded) Track(GuiElement::MenuButton);
  closeLabel->SetActive(isExpanded);
  icon->SetSprite(isExpanded ? closeIcon : moreIcon);
  Fade(*covered, IsOpen() ? 0 : 1);

  // While cards are on offer the menu can't be closed, and the settings take the place of its button.
  const int first = isExpanded ? 1 : 0;
  Slide(*more, isExpanded || state == MenuState::Collapsed, 0);
  // With the default step of 155, Expanded puts settings at 155, end game at 310 and retry at 465;
  // BuyCardsMode puts them at 0, 155 and 310.
  Slide(*settings, IsOpen(), IsOpen() ? first : 0);
  Slide(*endGame, IsOpen() && isEndOrRetryAllowed, IsOpen() ? first + 1 : 0);
  Slide(*retry, IsOpen() && isEndOrRetryAllowed, IsOpen() ? first + 2 : 0);
}

void MoreButtonView::Slide(CoreMenuButtonView& element, bool isVisible, int steps) {
  SceneObject& node = element.Owner();
  UiTransform& place = UiTransform::Of(node);
  // A button that appears is switched on before it moves. While the menu folds, a vanishing one
  // stays on until its slide ends; while it is open, it goes at once.
  if (isVisible || IsOpen()) node.SetActive(isVisible);
  element.SetAlpha(isVisible ? 1 : 0);
  Tweens::KillOf(place);
  Tweens::MoveAnchored(place, step * static_cast<float>(steps), slideSeconds)
      .Ease(IsOpen() ? Easing::OutBack : Easing::OutQuad)
      .Then([&node, isVisible] { node.SetActive(isVisible); });
}

}  // namespace hud
