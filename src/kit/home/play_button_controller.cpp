/*
 * Dresses the play button for whatever comes next and turns a press into events and a tracking
 * record. Style and name are worked out separately but test the same conditions in the same order,
 * so they agree. Init sets the button up once; after that, events refresh the level display and
 * the booster icon.
 */
#include "kit/home/play_button_controller.h"

#include <algorithm>

#include "contracts/economy/item_kinds.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/home/home_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/resources.h"
#include "kit/home/home_widget.h"
#include "kit/home/next_level.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace kit {
namespace {

using levels::LevelDifficulty;
using ui::Localization;

// The rounds service is asked only once the content has ended and the player isn't already waiting
// for more levels.
bool IsComingSoon() {
  if (!Services::LevelProgression().HasReachedEndOfContent()) return false;
  return IsWaitingForMoreLevels() || Services::GetService<hud::IEndOfContentRounds>().IsEndOfContentEnding();
}

std::string StyleOfNextLevel() {
  levels::ILevelProgressionService& progression = Services::LevelProgression();
  // The order matters: ComingSoon also implies the end of content, so it has to be tested before
  // EndOfContent.
  if (IsComingSoon()) return "ComingSoon";
  if (progression.HasReachedEndOfContent()) return "EndOfContent";
  if (IsNextLevelABonus()) return "Bonus";
  // A level that can't be loaded gets the plain look, before its difficulty is asked for.
  if (!TryGetNextLevel()) return "Regular";
  const LevelDifficulty difficulty = progression.UserFacingLevelDifficulty();
  const bool isHard = difficulty == LevelDifficulty::Hard || difficulty == LevelDifficulty::SuperHard;
  // The enumerator's text doubles as the state name, so Hard and SuperHard must be spelt alike in
  // the enum and the template.
  return isHard ? base::TextOf(difficulty) : "Regular";
}

std::string NameOfNextLevel() {
  if (IsComingSoon()) return Localization::Get("Meta.Play.ComingSoon");
  if (Services::LevelProgression().HasReachedEndOfContent()) {
    const int32_t round = Services::GetService<hud::IEndOfContentRounds>().CurrentRound();
    return Localization::Get("Meta.Play.Round").WithParameter("round", round);
  }
  return Localization::Get("Meta.Play.Level").WithParameter("level", Services::LevelProgression().LevelOrdinal());
}

}  // namespace

DESCRIBE(PlayButtonController) {
  type.FIELD(playButton).FIELD(styles).FIELD(levelLabel).FIELD(tlbActiveIcon).FIELD(markers);
}
COMPONENT(PlayButtonController);

void PlayButtonController::OnCreated() {
  OnClick(playButton, base::Bind<&PlayButtonController::Trigger>(this));
}

void PlayButtonController::Init(telemetry::GuiPlace place, std::function<std::string()> trackingDetails) {
  details = std::move(trackingDetails);
  // The exchange stores the new place and tells whether there was one before. A repeated Init thus
  // updates place, details and looks, but doesn't add the markers and listeners a second time.
  const bool isSetUp = std::exchange(fromScene, place).has_value();
  SetLevelAndImages();
  if (isSetUp) return;
  AddMarkers();
  Own(Services::EventBus().Listen<NextLevelChangedEvent>([this] { SetLevelAndImages(); }));
  Own(Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([this] { SetViewForTimeLimitedBooster(); }));
}

void PlayButtonController::AddMarkers() {
  for (const HomeWidget* widget : HomeWidget::InOrder()) {
    if (PanelOf(widget->place) != HomePanel::PlayButton) continue;
    // Each marker is guarded by itself, so one template that fails to load doesn't keep the others
    // away.
    engine::Guarded([&] {
      const auto templet = engine_support::LoadResource<engine::SceneObject>(widget->templet);
      // The button holds on to the loaded resource, not just to the instance made from it.
      Own(templet);
      engine_support::InstantiateChild(*markers, templet.LoadedAsset());
    });
  }
}

void PlayButtonController::SetLevelAndImages() {
  styles->SetState(StyleOfNextLevel());
  levelLabel->SetText(NameOfNextLevel());
  SetViewForTimeLimitedBooster();
}

void PlayButtonController::SetViewForTimeLimitedBooster() {
  const auto isPreGame = [](economy::TimeLimitedBooster booster) {
    return economy::IsPreGameTimeLimitedBooster(booster);
  };
  // One active pre-game booster is enough to switch the icon on; with an empty list it goes off.
  tlbActiveIcon->SetActive(
      std::ranges::any_of(Services::TimeLimitedBoostersService().GetActivatedTimeLimitedBoosters(), isPreGame));
}

void PlayButtonController::Trigger() {
  // The place is empty until Init, and tracking needs it, so an earlier press ends here.
  if (!fromScene) return;
  // The popup that holds this button closes on the first event.
  const std::string trackedDetails = details ? details() : "";
  // Clicking goes out before Clicked, so a popup holding this button can start to close before the
  // listeners of the second event act.
  Services::EventBus().PublishToAll(home::PlayButtonClicking{});
  Services::EventBus().PublishToAll(home::PlayButtonClicked{});
  telemetry::TrackGuiInteraction(Services::Tracking(), *fromScene, telemetry::GuiElement::PlayButton, trackedDetails);
}

engine::Vec3 PlayButtonController::GetCollectionPoint() const {
  return Place().Position();
}

}  // namespace kit
