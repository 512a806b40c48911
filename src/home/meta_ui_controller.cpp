/*
 * Builds the home screen's widgets into their panels, and switches, fades and nudges them. Init
 * must run first: it collects the panels that PanelFor searches, and both AddWidget and WidgetAt
 * go through PanelFor. isInitialUI, read once there, decides which panel takes offers and which
 * widget collects stars. View changes play a clip chosen from a table of transitions, and
 * clearings counts the requests to have the buttons gone.
 */
#include "home/meta_ui_controller.h"

#include <algorithm>

#include "board/scenery/background_mat_controller.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/animation/clip_player.h"
#include "engine/assets/assets.h"
#include "engine/canvas/canvas.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine_support/resources/resources.h"
#include "home/meta_header.h"
#include "home/widget_panel.h"
#include "kit/home/meta_ui_service.h"
#include "kit/home/next_level.h"
#include "kit/home/play_button_controller.h"
#include "levels/data/level_data.h"
#include "telemetry/gui_tracking.h"

namespace home {
namespace {

using engine::Ref;
using engine::SceneObject;
using kit::HomePanel;
using kit::HomePlace;
using kit::HomeWidget;

constexpr float fadeSeconds = 0.2f;
constexpr float secondsBetweenNudges = 3;

bool HasNews(const SceneObject& widget) {
  const Ref<SceneObject> badge = widget.Find("News");
  return badge && badge->IsActiveInTree();
}

}  // namespace

DESCRIBE(ViewModeTransition) {
  type.FIELD(to).FIELD(from).FIELD(clip);
}

DESCRIBE(MetaUIController) {
  type.FIELD(header).FIELD(collectionPoint).FIELD(playButton).FIELD(metaStateAnimation).FIELD(stateAnimations);
  type.FIELD(canvasList).FIELD(rightPanelCanvasGroup).FIELD(footerCanvasGroup).FIELD(clearable);
  type.FIELD(backgroundMatController);
}
COMPONENT(MetaUIController);

void MetaUIController::Init() {
  isInitialUI = Services::GetService<kit::MetaUIService>().IsInitialUI();
  for (const Ref<engine::Canvas>& canvas : canvasList) {
    for (const Ref<WidgetPanel>& panel : canvas->Owner().Below<WidgetPanel>()) panels.push_back(panel);
  }
  playButton->Init(telemetry::GuiPlace::MetaScreen, [] { return telemetry::GetMetaDetailsBuilder().ToString(); });
  for (const HomeWidget* widget : HomeWidget::InOrder()) {
    const bool isOfOtherLayout = widget->place == HomePlace::Leaderboard && !isInitialUI;
    // The leaderboard widget belongs to the initial layout alone. A place without a panel is
    // skipped here because AddWidget relies on there being one.
    if (isOfOtherLayout || !PanelFor(widget->place)) continue;
    // A broken widget costs the player only that widget.
    engine::Guarded([&] { AddWidget(widget->place, widget->templet); });
  }
  DressForTheNextLevel();
  Own(Services::EventBus().Listen<kit::NextLevelChangedEvent>([this] { DressForTheNextLevel(); }));
  Start(NudgeButtonsWithNews());
}

// A level whose file is broken looks like a regular one.
void MetaUIController::DressForTheNextLevel() {
  const auto level = kit::TryGetNextLevel();
  const auto difficulty =
      level ? Services::CurrentLevelProgression().UserFacingLevelDifficulty() : levels::LevelDifficulty();
  backgroundMatController->SetMatType(Services::LevelProgression().HasReachedEndOfContent(),
                                      level ? level->Type : rules::LevelType::Regular, difficulty);
}

void MetaUIController::SettleWidgets() {
  for (const Ref<WidgetPanel>& panel : panels) panel->Settle();
}

// The play button makes its markers itself.
Ref<WidgetPanel> MetaUIController::PanelFor(HomePlace place) const {
  HomePanel wanted = kit::PanelOf(place);
  // Offers is resolved before the search: it becomes Right in the initial layout and Left
  // afterwards.
  if (wanted == HomePanel::Offers) wanted = isInitialUI ? HomePanel::Right : HomePanel::Left;
  const auto found = std::ranges::find(panels, wanted, [](const Ref<WidgetPanel>& panel) { return panel->Panel(); });
  return found == panels.end() ? nullptr : *found;
}

Ref<SceneObject> MetaUIController::AddWidget(HomePlace place, const std::string& templet) {
  const auto prototype = engine_support::LoadResource<SceneObject>(templet);
  const Ref<SceneObject> widget = PanelFor(place)->Add(place, prototype.LoadedAsset());
  // The widget takes over the prototype's handle, so the asset stays loaded as long as the widget
  // needs it.
  if (widget) widget->Own(prototype);
  return widget;
}

Ref<SceneObject> MetaUIController::WidgetAt(HomePlace place) const {
  const Ref<WidgetPanel> panel = PanelFor(place);
  return panel ? panel->WidgetAt(place) : nullptr;
}

Ref<kit::IStarCollector> MetaUIController::StarCollector() const {
  // Stars gather at the leaderboard in the initial layout and at the weekly tournament later. A
  // null result sends the header back to its own counter.
  const Ref<SceneObject> widget = WidgetAt(isInitialUI ? HomePlace::Leaderboard : HomePlace::WeeklyTournament);
  return WidgetPanel::IsShown(widget) ? widget->FirstBelow<kit::IStarCollector>() : nullptr;
}

base::Routine MetaUIController::NudgeButtonsWithNews() {
  for (size_t turn = 0;; ++turn) {
    co_yield engine::Wait::Seconds(secondsBetweenNudges);
    std::vector<Ref<SceneObject>> withNews;
    for (const Ref<WidgetPanel>& panel : panels) {
      std::ranges::copy_if(panel->Shown(), std::back_inserter(withNews), [](auto widget) { return HasNews(*widget); });
    }
    if (withNews.empty()) continue;
    // The nudge goes round the widgets that have news at that moment: with 2 of them, turn 3 gives
    // 3 % 2 = 1, the second. The empty check above keeps the modulo from dividing by zero.
    engine::Tweens::PunchRotation(withNews[turn % withNews.size()]->Parent()->Place(), {0, 0, 9}, 0.6f, 4);
  }
}

base::Subscription MetaUIController::ClearButtonsAway() {
  // Requests are counted, so they may overlap: after two calls clearings is 2, the first release
  // leaves 1 and the buttons stay away, the second brings 0 and they return.
  ++clearings;
  FadeButtons();
  return base::Subscription([self = Ref<MetaUIController>(this)] {
    // A release may come after the screen is gone, and then there is nothing left to fade.
    if (!self || !self->clearable) return;
    --self->clearings;
    self->FadeButtons();
  });
}

void MetaUIController::FadeButtons() {
  const bool areThere = clearings == 0;
  // Input is switched at once, while the fade takes fadeSeconds. The running fade is killed first
  // so that two do not pull at the same alpha.
  clearable->SetInteractable(areThere);
  clearable->SetHitTestable(areThere);
  buttonsFade.Kill();
  buttonsFade = engine::Tweens::Fade(*clearable, areThere ? 1 : 0, fadeSeconds);
}

void MetaUIController::SetViewMode(ViewMode view) {
  // A row for the exact step wins; otherwise the row from NotInitialized serves as the default. An
  // exact row with an empty clip plays nothing and does not fall back, and the new mode is
  // recorded either way.
  const ViewModeTransition* transition = FindTransition(view, currentViewMode);
  if (!transition) transition = FindTransition(view, ViewMode::NotInitialized);
  currentViewMode = view;
  if (transition && !transition->clip.empty()) metaStateAnimation->Play(transition->clip);
}

const ViewModeTransition* MetaUIController::FindTransition(ViewMode to, ViewMode from) const {
  const auto found = std::ranges::find_if(
      stateAnimations, [to, from](const ViewModeTransition& row) { return row.to == to && row.from == from; });
  return found == stateAnimations.end() ? nullptr : &*found;
}

void MetaUIController::CanvasesEnabled(bool isEnabled) {
  for (const auto& canvas : canvasList) {
    if (canvas) {
      canvas->SetEnabled(isEnabled);
    } else {
      framework::ConsoleLog::Warning("Canvas is null in MetaUIController.CanvasesEnabled()");
    }
  }
}

void MetaUIController::DisableRightAndFooterPanels() {
  rightPanelCanvasGroup->SetInteractable(false);
  footerCanvasGroup->SetInteractable(false);
}

void MetaUIController::OnCheck(engine::Problems& problems) const {
  // Clips and templates are named by plain strings, so a wrong name is reported here rather than
  // found when it is played or loaded. An empty clip is valid and passed over.
  for (const ViewModeTransition& row : stateAnimations) {
    if (!row.clip.empty() && !metaStateAnimation->Find(row.clip)) problems.push_back("There is no clip " + row.clip);
  }
  for (const HomeWidget* widget : HomeWidget::InOrder()) {
    const bool exists = engine::Assets::Knows<engine::Template>(widget->templet);
    if (!exists) problems.push_back("There is no widget " + widget->templet);
  }
}

}  // namespace home
