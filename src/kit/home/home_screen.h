#pragma once
// What a feature or a lesson may ask of the home screen and of the program.
//
//   if (const auto home = kit::HomeScreen::Current()) home->Press(kit::HomePlace::Team);

#include <memory>
#include <string>

#include "base/routine.h"
#include "engine/core/scene_object.h"
#include "kit/home/home_widget.h"
#include "rules/economy/currency.h"
#include "ui/header/collection_points.h"

namespace engine {
class Button;
class Canvas;
class UiTransform;
}  // namespace engine
namespace session {
struct EndGameData;
}

namespace kit {

class PlayButtonController;

ENUM(ViewMode, NotInitialized = -1, Full = 0, TapToCollect = 1, GivingRewards = 2, CoinRewardsPopup = 3, AvatarOnly = 4,
     Hidden = 5)

// The postcards' carousel has the screen to itself: between these two, a hud::ShowUIEvent brings nothing back.
struct OpenAreaCarouselEvent {
  int32_t AreaIndex = 0;
  bool ShouldShowEndOfContentPostcard = false;
};
struct CloseAreaCarouselEvent {
  // The one that was viewed last.
  int32_t AreaIndex = 0;
  bool ShouldShowEndOfContentPostcard = false;
};

// One visit to the home screen. Hold it as an engine::Ref, which is absent once the visit is over.
class HomeScreen : public virtual base::Object {
 public:
  // Absent in every other scene.
  static engine::Ref<HomeScreen> Current();

  // Absent after the program's start, and after an event's own scene.
  virtual std::shared_ptr<session::EndGameData> Data() const = 0;
  bool ArrivedAfterGame() const { return Data() != nullptr; }
  bool LevelWon() const;
  bool LevelQuit() const;
  // The arrival is over, and no level has been started. See also IsIdleAtHome.
  virtual bool IsInIdleState() const = 0;
  // The layout of this visit: the initial one has the leaderboard, the primary one a button in its place.
  virtual bool IsInitialUI() const = 0;

  // Full from the moment that a win's rewards have been handed out.
  virtual ViewMode View() const = 0;
  virtual void SetViewMode(ViewMode view) = 0;
  void ShowElements() { SetViewMode(ViewMode::Full); }
  void HideElements() { SetViewMode(ViewMode::Hidden); }
  // A popup that covers the whole screen need not have all this drawn below it.
  virtual void CanvasesEnabled(bool isEnabled) = 0;
  // Fades all buttons out and makes them deaf until the answer is dropped. The header and the postcard stay.
  [[nodiscard]] virtual base::Subscription ClearButtonsAway() = 0;

  virtual engine::Ref<engine::Canvas> ScreenCanvas() const = 0;
  virtual engine::Ref<PlayButtonController> PlayButton() const = 0;
  // The header's counter of coins or of energy, or what counts the stars just now.
  virtual engine::Ref<engine::UiTransform> CounterOf(rules::CurrencyType type) const = 0;

  // The root of the widget there, a shown one before a hidden one. Absent if there is none.
  virtual engine::Ref<engine::SceneObject> WidgetAt(HomePlace place) const = 0;
  virtual bool Shows(HomePlace place) const = 0;
  // Its first component of that class, switched on or not.
  template <class T>
  engine::Ref<T> Find(HomePlace place) const {
    const engine::Ref<engine::SceneObject> widget = WidgetAt(place);
    return widget ? widget->FirstBelow<T>(engine::Which::All) : nullptr;
  }
  // The first button of a shown widget: what a lesson points at.
  engine::Ref<engine::Button> ButtonAt(HomePlace place) const;
  // Does what a tap on it does, also while the controls are cleared away for a popup. False if none is shown.
  bool Press(HomePlace place) const;

  // For buttons that are not known beforehand, such as those of offers; destroy the answer to take it away. It stands
  // behind the others of its place. Throws if there is no such template.
  virtual engine::Ref<engine::SceneObject> AddWidget(HomePlace place, const std::string& templet) = 0;
  // The routine ends with the visit.
  virtual void Run(base::Routine routine) = 0;
};

// A component of the widget at Leaderboard or WeeklyTournament. While that is shown the stars fly to it, and the header
// has no counter for them.
class IStarCollector : public ui::IBurstCollector {
 public:
  // What bounces as a star lands, and the effect that is on meanwhile. Either may be absent.
  virtual engine::Ref<engine::UiTransform> StarRect() const = 0;
  virtual engine::Ref<engine::SceneObject> StarVFX() const = 0;
};

// At rest on the home screen, with no popup and no lesson.
bool IsIdleAtHome();
// The game is on its way down, to start anew in place. Ask for that with a scenes::RestartRequestedEvent.
bool IsAppRestarting();
// For the program alone.
void SetAppRestarting(bool isRestarting);

}  // namespace kit
