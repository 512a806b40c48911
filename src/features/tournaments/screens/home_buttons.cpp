// The tournaments' dish on the home screen: first a promise, and from the primary layout on the player's rank.

#include "contracts/audio/audio_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "kit/home/home_screen.h"
#include "kit/home/meta_ui_service.h"
#include "kit/home_button.h"
#include "player_data/settings/ftue_settings.h"
#include "telemetry/gui_tracking.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/tooltips/tooltip.h"

namespace tournaments {
namespace {

using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

// Both widgets claim the same place on the home screen. Their CurrentLook methods decide from the
// unlocking, the layout and the state of the tournament which of them has something to show.
const kit::HomeWidget promise(kit::HomePlace::WeeklyTournament, "tournaments/tournaments_widget");
const kit::HomeWidget button(kit::HomePlace::WeeklyTournament, "tournaments/weekly_tournament_button");

// The setting is an index and the texts show a level number, so an index of 19 is shown as level
// 20.
int32_t FirstLevel() {
  return Settings::Ftue().tournamentsUnlockLevelIndex + 1;
}

}  // namespace

class TournamentsWidgetView final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<TournamentsWidgetView>& type) {
    type.From<HomeButton>().FIELD(backgroundImage);
  }

 private:
  std::optional<Look> CurrentLook() const override {
    // Once tournaments are unlocked the promise has no look any more.
    if (AreTournamentsUnlocked()) return {};
    return Look{.words = Localization::Get("Meta.Play.Level").WithParameter("level", FirstLevel())};
  }

  void OnPressed() override {
    const auto popup = ui::ShowGenericTextPopup(
        Localization::Get("General.TournamentPopup.Title"),
        Localization::Get("General.TournamentPopup.Subtitle").WithParameter("level", FirstLevel()),
        Localization::Get("General.TournamentPopup.Text"), backgroundImage);
    audio::AudioEvents::TournamentIconTapEvent.Trigger();
    telemetry::TrackMetaGuiShown(Services::Tracking(), GuiPlace::TournamentPopUp);
    // The close is tracked through the popup's own Closing event, however the popup came to be
    // closed.
    Own(popup->Closing.Subscribe([] {
      telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::TournamentPopUp, GuiElement::CloseButton);
    }));
  }

  Ref<engine::Sprite> backgroundImage;
};
COMPONENT(TournamentsWidgetView);

// Opens the tournament's popup, shows rank and time left, and is itself the target to which
// collected stars fly.
class WeeklyTournamentButtonController final : public kit::HomeButton, public kit::IStarCollector {
 public:
  static void Describe(base::Describing<WeeklyTournamentButtonController>& type) {
    type.From<HomeButton>().FIELD(position).FIELD(vfx);
  }

  engine::Vec3 GetBurstCollectionPoint() const override { return Place().Position(); }
  Ref<engine::UiTransform> StarRect() const override { return Get<engine::UiTransform>(); }
  Ref<engine::SceneObject> StarVFX() const override { return vfx; }

 private:
  void OnPlaced() override {
    // The tournament still counts as started while it says that it is over.
    Own(Services::EventBus().Listen<WeeklyLeaderboardFinishedEvent>([this] { SetEnded(true); }));
    // Only this event takes the ended mark away again. Until then CurrentLook gives no look, even
    // if the service still reports a started tournament.
    Own(Services::EventBus().Listen<WeeklyLeaderboardStartedEvent>([this] { SetEnded(false); }));
    UpdateState();
  }

  void SetEnded(bool value) {
    hasEnded = value;
    Refresh();
  }

  // The order matters: without a started tournament GenerateEntries leaves no rows, and the
  // refresh reads the player's rank from those rows.
  void UpdateState() {
    Services::ActiveTournament().CurrentTournament().StartTournament();
    Services::LocalLeaderboard().GenerateEntries(0);
    Refresh();
  }

  std::optional<Look> CurrentLook() const override {
    const bool hasItsPlace = Services::GetService<kit::MetaUIService>().IsPrimaryUI();
    // Three things must hold for a look: the week hasn't announced its end, the layout is the
    // primary one, and a tournament runs.
    if (hasEnded || !hasItsPlace || !Services::LocalLeaderboard().TournamentStarted()) return {};
    return Look{.timeLeft = Services::ActiveTournament().CurrentTournament().Time().Remaining()};
  }

  void OnRefreshed() override {
    const std::string rank = "#" + std::to_string(Services::LocalLeaderboard().GetPlayerRank());
    // The label is only written when the text differs, so repeated refreshes leave it alone.
    if (position->Text() != rank) position->SetText(rank);
  }

  void OnPressed() override {
    const ActiveTournamentProvider& active = Services::ActiveTournament();
    const GuiElement pressed =
        active.ShouldUseLeaguesTournament() ? GuiElement::WeeklyLeaguesButton : GuiElement::WeeklyChallengeButton;
    // Tracked before the check for a connection, so that presses made offline are counted too.
    telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::MetaScreen, pressed, {});
    if (!IsOnline()) {
      return ui::TooltipHelper::Explain(Place(), "General.NoInternet.Loading", "OpenTournamentPopup");
    }
    // The popup may have changed the tournament's state, so closing it tries to start a week and
    // makes the rows and the rank anew.
    Own(active.OpenTournamentPopup()->Closing.Subscribe([this] { UpdateState(); }));
  }

  Ref<engine::Label> position;
  Ref<engine::SceneObject> vfx;
  bool hasEnded = false;
};
COMPONENT(WeeklyTournamentButtonController);

}  // namespace tournaments
