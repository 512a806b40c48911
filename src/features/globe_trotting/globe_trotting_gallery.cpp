/*
 * Stages the globe trotting button, map, rules and hard start popup as gallery scenes; a scene
 * with the map first gets its passports, then has the chests claimed and the pin at rest.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/journey_popup.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/popups/popup_manager.h"

namespace globe_trotting {
namespace {

class Traveller : public app::ScriptedPlayer {
 public:
  void Arrive(int32_t passports, bool isHard = false) {
    StartAtHome(63, {.features = {"globe_trotting"}, .date = base::DateTime::Utc(2026, 1, 8, 10)});
    // Hard mode comes first because the cheat sets the passports to the standard total, which
    // would wipe out those added before.
    if (isHard) Services::GlobeTrottingService().CheatStartHardMode();
    Services::GlobeTrottingService().AddPassports(passports);
  }
  // With every chest on the way taken.
  void OpenTheMap(int32_t passports, bool isHard = false) {
    Arrive(passports, isHard);
    // The claim skips chests that aren't reached yet. The goals, 2 and 5 with three milestones
    // each, stay out, so no journey is completed here.
    Services::GlobeTrottingService().ClaimMilestoneRewards({0, 1, 3, 4});
    ui::PopupManager::Instance().CloseAll();
    const auto map = GlobeTrottingPopupBase::OpenCurrent();
    Step(3);
    Await("the pin to land", [map] { return map->IsAtRest(); });
  }
};

GALLERY(Traveller, globe_trotting_button) {
  Arrive(2);
}

GALLERY(Traveller, globe_trotting_map) {
  OpenTheMap(5);
}

GALLERY(Traveller, globe_trotting_goal_in_space) {
  OpenTheMap(18, true);
}

GALLERY(Traveller, globe_trotting_rules) {
  OpenTheMap(0);
  Tap("JourneyControls/InfoButton");
}

GALLERY(Traveller, globe_trotting_rules_in_space) {
  OpenTheMap(0, true);
  Tap("JourneyControls/InfoButton");
}

GALLERY(Traveller, globe_trotting_into_space) {
  Arrive(0, true);
  ui::PopupManager::Instance().Open<GlobeTrottingStartPopupHard>();
}

}  // namespace
}  // namespace globe_trotting
