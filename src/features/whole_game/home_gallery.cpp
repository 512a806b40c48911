/*
 * Sets up home for two pictures, one with all features and activities on, and one where the time
 * tags also show a very long time. Both start from ShowEverything, which leaves home free of
 * banners.
 */
#include "app/testing/regular_player.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/label.h"
#include "features/areas/testing/progress.h"
#include "kit/home_button.h"
#include "sdk/sheet_door.h"
#include "ui/formatting/time_format.h"

namespace whole_game {
namespace {

struct HomeOwner : app::RegularPlayer {
  // On the first Wednesday of the server's fortnight.
  void ShowEverything() {
    StartAtHome(75, {.features = {app::all},
                     .activities = {app::all},
                     .date = base::DateTime::Utc(2026, 1, 7, 12),
                     .coins = 24'850,
                     .items = {{rules::ItemType::Lightning, 4}}});
    WaitUntilHomeIsFree();
    areas::SetProgress(3, 6);
    // Achievements.
    Run(1);
    // Another banner may come up once the front one is dismissed, so this goes on until there is
    // none.
    while (const auto* banner = sdk::Sheets().FrontBanner()) {
      sdk::Sheets().Dismiss(banner->id, false);
      Run(1);
    }
  }
};

// The README shows it.
GALLERY(HomeOwner, home_with_everything_on) {
  ShowEverything();
}

GALLERY(HomeOwner, home_with_the_longest_times) {
  ShowEverything();
  // This comes to 23 hours and 59 minutes.
  const base::TimeSpan longest = base::TimeSpan::FromHours(24) - base::TimeSpan::FromMinutes(1);
  for (const auto& button : engine::SceneObject::FindAll<kit::HomeButton>()) {
    const engine::Ref<engine::SceneObject> tag = button->Owner().Find("Tag");
    // Tags that are not shown keep their words.
    if (!tag->IsActive()) continue;
    // It would write its own words.
    button->SetEnabled(false);
    tag->FirstBelow<engine::Label>()->SetText(ui::TimeSpanUtilities::LocalizeAsRemainingTime(longest).Value);
  }
}

}  // namespace
}  // namespace whole_game
