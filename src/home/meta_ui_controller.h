#pragma once

#include <string>
#include <vector>

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "kit/home/home_screen.h"

namespace board {
class BackgroundMatController;
}
namespace engine {
class Canvas;
class CanvasGroup;
class ClipPlayer;
}  // namespace engine

namespace home {

class MetaCollectionPointController;
class MetaHeaderController;
class WidgetPanel;

using kit::ViewMode;

struct ViewModeTransition {
  static void Describe(base::Describing<ViewModeTransition>& type);

  ViewMode to = ViewMode::Full;
  // NotInitialized stands for any mode that has no row of its own.
  ViewMode from = ViewMode::NotInitialized;
  // Without one, nothing moves.
  std::string clip;
};

// All controls of the home screen. Features add theirs through kit::HomeWidget.
class MetaUIController : public engine::Component {
 public:
  static void Describe(base::Describing<MetaUIController>& type);

  // Once for each visit.
  void Init();
  // Once the features have added their own.
  void SettleWidgets();
  bool IsInitialUI() const { return isInitialUI; }

  ViewMode View() const { return currentViewMode; }
  void SetViewMode(ViewMode view);
  void CanvasesEnabled(bool isEnabled);
  base::Subscription ClearButtonsAway();
  // For the rest of the visit.
  void DisableRightAndFooterPanels();

  engine::Ref<MetaHeaderController> Header() const { return header; }
  engine::Ref<MetaCollectionPointController> CollectionPoint() const { return collectionPoint; }
  engine::Ref<kit::PlayButtonController> PlayButton() const { return playButton; }
  engine::Ref<engine::SceneObject> WidgetAt(kit::HomePlace place) const;
  engine::Ref<engine::SceneObject> AddWidget(kit::HomePlace place, const std::string& templet);
  // Absent while no tournament shows a widget for the stars.
  engine::Ref<kit::IStarCollector> StarCollector() const;

 protected:
  void OnCheck(engine::Problems& problems) const override;

 private:
  const ViewModeTransition* FindTransition(ViewMode to, ViewMode from) const;
  engine::Ref<WidgetPanel> PanelFor(kit::HomePlace place) const;
  void DressForTheNextLevel();
  void FadeButtons();
  base::Routine NudgeButtonsWithNews();

  engine::Ref<MetaHeaderController> header;
  engine::Ref<MetaCollectionPointController> collectionPoint;
  engine::Ref<kit::PlayButtonController> playButton;
  engine::Ref<engine::ClipPlayer> metaStateAnimation;
  std::vector<ViewModeTransition> stateAnimations;
  std::vector<engine::Ref<engine::Canvas>> canvasList;
  engine::Ref<engine::CanvasGroup> rightPanelCanvasGroup;
  engine::Ref<engine::CanvasGroup> footerCanvasGroup;
  engine::Ref<engine::CanvasGroup> clearable;
  engine::Ref<board::BackgroundMatController> backgroundMatController;

  std::vector<engine::Ref<WidgetPanel>> panels;
  bool isInitialUI = false;
  int clearings = 0;
  engine::Tween buttonsFade;
  ViewMode currentViewMode = ViewMode::NotInitialized;
};

}  // namespace home
