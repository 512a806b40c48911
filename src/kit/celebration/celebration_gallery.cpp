/*
 * Opens the celebration popup over the town, one entry for each of the eight features that have
 * one, and two more for the hard looks of digging and globe trotting.
 */
#include "contracts/economy/game_feature.h"
#include "engine/testing/gallery.h"
#include "kit/celebration/celebration_popup.h"
#include "rewards/testing/rewards_world.h"

namespace kit {
namespace {

using enum economy::GameFeature;

struct Town : rewards::RewardsWorld {
  Town() { ShowTown(); }
};

}  // namespace

// clang-format off
GALLERY(Town, celebration_daily_login) { CelebrationPopup::Open(DailyLoginCalendar); }
GALLERY(Town, celebration_digging) { CelebrationPopup::Open(DiggingEvent); }
// The feature table holds just the plain template, so a hard look is opened by its path. The
// feature goes along for the tracking.
GALLERY(Town, celebration_digging_hard) { CelebrationPopup::Open(CelebrationPopup::diggingHardPath, DiggingEvent); }
GALLERY(Town, celebration_team_event) { CelebrationPopup::Open(BubblegumEvent); }
GALLERY(Town, celebration_friends) { CelebrationPopup::Open(FriendOMeter); }
GALLERY(Town, celebration_dice) { CelebrationPopup::Open(DiceRoll); }
GALLERY(Town, celebration_globe) { CelebrationPopup::Open(GlobeTrotting); }
GALLERY(Town, celebration_globe_hard) { CelebrationPopup::Open(CelebrationPopup::globeTrottingHardPath, GlobeTrotting); }
GALLERY(Town, celebration_daily_tasks) { CelebrationPopup::Open(DailyTasks); }
GALLERY(Town, celebration_treat_trail) { CelebrationPopup::Open(TreatTrail); }
// clang-format on

}  // namespace kit
