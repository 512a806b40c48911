/*
 * Teaches the season pass from the home button to the first claim. It waits for a joined season,
 * makes sure that a reward is ready, leads through the track and its info popup, and then points
 * at the claim button of the first tier.
 */
#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "framework/persistence/save_together.h"
#include "sdk/host/device_info_service.h"
#include "tutorials/meta_tutorial.h"

namespace season_pass {

class SeasonPassMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  // A lesson holds the queue, so it must not wait for a season that cannot come.
  static bool ShouldRun() {
    const SeasonPassService& pass = Services::SeasonPass();
    if (!pass.UnlockedByPhase() || pass.SeasonEnded()) return false;
    // Joining needs a catalog from the server, so without a season the lesson needs a connection.
    return pass.HasJoinedSeason() || Services::DeviceInfoService().GetHasInternetAccess();
  }

 private:
  base::Routine Flow() override {
    SeasonPassService& pass = Services::SeasonPass();
    co_yield WaitForAQuietHome();
    co_yield Expect([&pass] { return pass.HasJoinedSeason() && HomeButton(HomePlace::SeasonPass); });
    TrackSeasonPassTutorial(Services::Tracking(), pass.Standing());
    // Saved as one, so that a lesson broken off later neither gives the points again nor lets the
    // intro announce this season.
    framework::SaveTogether([&] {
      const SeasonPassSeason season = pass.CurrentSeason();
      if (!season.CanClaimAnyReward()) pass.AddPoints(season.CurrentTier().TargetPoints);
      MarkAsCompleted();
      Services::Tutorials().SetDisplayedSeasonPassIntro(season.Id());
    });
    co_yield ButtonStep("Tutorials.Meta.SeasonPass.Text1", NextToHost, HomeButton(HomePlace::SeasonPass));
    co_yield ExpectPopup<SeasonPassPopup>();

    SeasonPassInfoPopup::Open();
    TrackSeasonPassInfoPopup(Services::Tracking(), pass.Standing());
    co_yield WaitUntilClosed<SeasonPassInfoPopup>();

    // The track may have been closed while the info popup was open.
    const auto popup = Popup<SeasonPassPopup>();
    if (!popup || !pass.CurrentSeason().CanClaimAnyReward()) co_return;
    TrackSeasonPassTutorialClaimButton(Services::Tracking(), pass.Standing());
    popup->ScrollToTier(1);
    // The button must stay where the step points. The popup may be gone at the end, so the closure
    // checks it again.
    popup->SetScrollEnabled(false);
    AtTheEnd([popup] {
      if (popup) popup->SetScrollEnabled(true);
    });
    co_yield ButtonStep("Tutorials.Meta.SeasonPass.Text2", Right, popup->FirstTierCardClaimButton(), 1.4f);
  }
};

const tutorials::Lesson<SeasonPassMetaButtonTutorial> lesson;

}  // namespace season_pass
