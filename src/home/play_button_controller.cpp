/*
 * Shows on the play button what comes next and announces a press to the rest of the game. Init
 * records the screen, draws style, label and booster icon, and then listens for booster changes.
 * Trigger publishes the press on the event bus and tracks it; starting the level is left to the
 * listeners.
 */
#include "home/play_button_controller.h"

#include <algorithm>

#include "contracts/economy/item_kinds.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/home/home_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "home/next_level.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace home {
namespace {

using levels::LevelDifficulty;
using ui::Localization;

// The first match wins, so waiting for more levels hides the end of content, and that hides a
// bonus level. Each result has to name a state of the button's template. The difficulty is asked
// for only once a next level is known.
std::string StyleOfNextLevel() {
  levels::ILevelProgressionService& progression = Services::LevelProgression();
  if (IsWaitingForMoreLevels()) return "ComingSoon";
  if (progression.HasReachedEndOfContent()) return "EndOfContent";
  if (IsNextLevelABonus()) return "Bonus";
  if (!TryGetNextLevel()) return "Regular";
  const LevelDifficulty difficulty = progression.UserFacingLevelDifficulty();
  const bool isHard = difficulty == LevelDifficulty::Hard || difficulty == LevelDifficulty::SuperHard;
  // Only Hard and SuperHard keep their own names; any other difficulty falls back to Regular.
  return isHard ? base::TextOf(difficulty) : "Regular";
}

// Tests the first two cases in the same order as StyleOfNextLevel, so that text and style agree. A
// bonus level has no text of its own and shows the level number.
std::string NameOfNextLevel() {
  if (IsWaitingForMoreLevels()) return Localization::Get("Meta.Play.ComingSoon");
  if (Services::LevelProgression().HasReachedEndOfContent()) {
    const int32_t round = Services::GetService<hud::IEndOfContentRounds>().CurrentRound();
    return Localization::Get("Meta.Play.Round").WithParameter("round", round);
  }
  return Localization::Get("Meta.Play.Level").WithParameter("level", Services::LevelProgression().LevelOrdinal());
}

}  // namespace

DESCRIBE(PlayButtonController) {
  type.FIELD(playButton).FIELD(styles).FIELD(levelLabel).FIELD(tlbActiveIcon);
}
COMPONENT(PlayButtonController);

void PlayButtonController::OnCreated() {
  OnClick(playButton, base::Bind<&PlayButtonController::Trigger>(this));
}

void PlayButtonController::Init(telemetry::GuiPlace place) {
  fromScene = place;
  SetLevelAndImages();
  // Only the booster icon follows events. After a change of level, SetLevelAndImages has to be
  // called again.
  Own(Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([this] { SetViewForTimeLimitedBooster(); }));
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
  // One active pre-game booster is enough to light the icon. With none active the icon goes off.
  tlbActiveIcon->SetActive(
      std::ranges::any_of(Services::TimeLimitedBoostersService().GetActivatedTimeLimitedBoosters(), isPreGame));
}

void PlayButtonController::Trigger() {
  if (!fromScene) return;
  // PlayButtonClicking goes out before PlayButtonClicked, and tracking follows both.
  Services::EventBus().Publish(PlayButtonClicking{});
  Services::EventBus().Publish(PlayButtonClicked{});
  // Details of the home screen are attached only when the button stands there; other screens send
  // an empty string.
  const bool isAtHome = fromScene == telemetry::GuiPlace::MetaScreen;
  telemetry::TrackGuiInteraction(Services::Tracking(), *fromScene, telemetry::GuiElement::PlayButton,
                                 isAtHome ? telemetry::GetMetaDetailsBuilder().ToString() : "");
}

engine::Vec3 PlayButtonController::GetCollectionPoint() const {
  return Place().Position();
}

}  // namespace home
