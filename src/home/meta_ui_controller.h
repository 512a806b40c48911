#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "home/home_widget.h"

namespace engine {
class Canvas;
class CanvasGroup;
class ClipPlayer;
}  // namespace engine

namespace home {

class MetaCollectionPointController;
class MetaHeaderController;
class PlayButtonController;

ENUM(ViewMode, NotInitialized = -1, Full = 0, TapToCollect = 1, GivingRewards = 2, CoinRewardsPopup = 3, AvatarOnly = 4,
     Hidden = 5)

struct ViewModeTransition {
  static void Describe(base::Describing<ViewModeTransition>& type);

  ViewMode to = ViewMode::Full;
  // NotInitialized stands for any mode that has no row of its own.
  ViewMode from = ViewMode::NotInitialized;
  // Without one, nothing moves.
  std::string clip;
};

// All controls of the home screen. Features add theirs through HomeWidget.
class MetaUIController : public engine::Component {
 public:
  static void Describe(base::Describing<MetaUIController>& type);
  // The one that is enabled, if any.
  static engine::Ref<MetaUIController> Instance();

  // Once for each visit.
  void Init();

  ViewMode View() const { return currentViewMode; }
  void SetViewMode(ViewMode view);
  void ShowElements() { SetViewMode(ViewMode::Full); }
  void HideElements() { SetViewMode(ViewMode::Hidden); }
  // A popup that covers the whole screen need not have all this drawn below it.
  void CanvasesEnabled(bool isEnabled);
  // For the rest of the visit.
  void DisableRightAndFooterPanels();

  engine::Ref<MetaHeaderController> Header() const { return header; }
  engine::Ref<MetaCollectionPointController> CollectionPoint() const { return collectionPoint; }
  engine::Ref<PlayButtonController> PlayButton() const { return playButton; }

 protected:
  void OnCheck(engine::Problems& problems) const override;

 private:
  const ViewModeTransition* FindTransition(ViewMode to, ViewMode from) const;
  engine::Ref<engine::SceneObject> PanelFor(const HomeWidget& widget) const;

  engine::Ref<MetaHeaderController> header;
  engine::Ref<MetaCollectionPointController> collectionPoint;
  engine::Ref<PlayButtonController> playButton;
  engine::Ref<engine::ClipPlayer> metaStateAnimation;
  std::vector<ViewModeTransition> stateAnimations;
  std::vector<engine::Ref<engine::Canvas>> canvasList;
  std::map<HomePanel, engine::Ref<engine::SceneObject>> panels;
  engine::Ref<engine::CanvasGroup> rightPanelCanvasGroup;
  engine::Ref<engine::CanvasGroup> footerCanvasGroup;
  ViewMode currentViewMode = ViewMode::NotInitialized;
};

}  // namespace home
