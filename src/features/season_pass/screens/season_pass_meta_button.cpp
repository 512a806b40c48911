/*
 * Puts the season pass button on the home screen and decides what it shows and where it leads.
 * CurrentLook reads the service for the time left, the claimable rewards and the progress.
 * OnPressed asks the same service again, and opens the intro or the track, or explains why there
 * is no season to show.
 */
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "ui/tooltips/tooltip.h"

namespace season_pass {
namespace {

const kit::HomeWidget widget(kit::HomePlace::SeasonPass, "season_pass/season_pass_button");

}  // namespace

// Its ring shows the way to the next tier.
class SeasonPassMetaButton final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<SeasonPassMetaButton>& type);

 private:
  // Loaded here and not by the template, so that a skin can replace it.
  void OnPlaced() override { icon->SetSprite(Load<engine::Sprite>(iconPath)); }

  // There are three cases: no look while the game phase has not unlocked the pass, a bare one
  // while no season is joined, and a full one after that. The order matters, since the season's
  // details are read after both checks have passed.
  std::optional<Look> CurrentLook() const override {
    const SeasonPassService& pass = Services::SeasonPass();
    if (!pass.UnlockedByPhase()) return {};
    if (!pass.HasJoinedSeason()) return Look{};
    return Look{.timeLeft = pass.Remaining(),
                .hasNews = pass.CurrentSeason().CanClaimAnyReward(),
                .share = pass.CurrentSeason().Meter().Share()};
  }

  void OnPressed() override {
    // Tracked before the branch, so that presses without a season are counted as well.
    TrackSeasonPassMetaButton(Services::Tracking(), Services::SeasonPass().Standing());
    if (Services::SeasonPass().HasJoinedSeason()) {
      OpenTheIntroOrTheSeason();
    } else {
      SayThatTheCatalogIsMissing();
    }
  }

  // Without a joined season the press is answered with the texts for a missing connection, placed
  // at the button.
  void SayThatTheCatalogIsMissing() const {
    ui::TooltipBuilder tooltip(Place().Position());
    tooltip.AsInfo().WithClickSource("SeasonPassMetaButton");
    tooltip.WithTitle("General.NoInternet.Text").WithDescription("General.NoInternet.Description");
    tooltip.Show();
  }

  engine::Ref<engine::Image> icon;
  std::string iconPath;
};

DESCRIBE(SeasonPassMetaButton) {
  type.From<HomeButton>().FIELD(icon).FIELD(iconPath);
}
COMPONENT(SeasonPassMetaButton);

}  // namespace season_pass
