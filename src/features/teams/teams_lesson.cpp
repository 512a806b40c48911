/*
 * Teaches the player about teams and profiles in five short tutorials. ShouldRun says whether one
 * may start, and Flow is a coroutine that waits, highlights and finally or early on marks the
 * lesson as completed. TeamTutorialJoinTeam hands over to PlayerProfileTeamsTutorial, which relies
 * on the first being finished and on the join popup still standing. The constants at the end
 * create one Lesson for each class.
 */
#include "base/json_text.h"
#include "features/profile/profile_settings.h"
#include "features/teams/player_profile/player_profile_popup.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/team_service.h"
#include "levels/ftue_service.h"
#include "telemetry/gui_tracking.h"
#include "tutorials/meta_tutorial.h"
#include "ui/tooltips/tooltip.h"

namespace teams {
namespace {

constexpr float profileSpotScale = 1.9f;

// Every step is reported under the profile screen, so the lesson's name travels in the details to
// tell them apart. Step 1 of the teams lesson gives tutorial_name PlayerProfileTeamsTutorial,
// step_id 1 and step_name "Highlighted first team".
void TrackProfileStep(std::string_view lesson, int32_t stepId, std::string_view stepName) {
  base::JsonObjectBuilder details;
  details.Add("tutorial_name", lesson).Add("step_id", stepId).Add("step_name", stepName);
  telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::MyProfileScreen, details.ToString());
}

}  // namespace

class TeamTutorialMetaButton final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::Teams().FeatureEnabled() && !Services::Teams().IsCurrentPlayerInTeam(); }

 private:
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // Marked before the button is shown, so the lesson counts as finished even if the player never
    // taps it.
    MarkAsCompleted();
    Services::TeamTrackingService().Track(TeamGuiEvent::TutorialMetaButtonShown);
    co_yield ButtonStep("Tutorials.Meta.Teams.Access", NextToHost, HomeButton(HomePlace::Team));
    co_yield Pause(1);
  }
};

class TeamTutorialJoinTeam final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return StandingPopup<TeamJoinPopup>() != nullptr; }

 private:
  void OnTutorialStarted() override {}

  base::Routine Flow() override {
    // Has to come before the forced entry below: the next lesson's ShouldRun asks whether this one
    // is finished.
    MarkAsCompleted();
    co_yield TextStep("Tutorials.Meta.Teams.Suggested", NextToHost);
    Services::Tutorials().ForceEnterTutorialState("PlayerProfileTeamsTutorial");
  }
};

class PlayerProfileTooltipMetaTutorial final : public tutorials::MetaTutorial {
 public:
  // Pointless once the player has found the button unaided, so a single earlier click rules the
  // hint out.
  static bool ShouldRun() { return !LevelNotWon() && !Services::Ftue().HasPlayerProfileButtonClicked(); }

 private:
  base::Routine Flow() override {
    // The work sits in the callback, so the lesson is completed when the tip gets its turn and not
    // when Flow starts. The button is looked up at that moment too.
    co_yield ShowATip([this] {
      if (const auto button = HomeButton(HomePlace::Profile)) {
        ui::TooltipHelper::Explain(button->Place(), "Tutorials.Meta.PlayerProfile.UnlockHint", "Info",
                                   ui::ToolTipOrientation::Vertical);
      }
      MarkAsCompleted();
    });
  }
};

class PlayerProfileMetaTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return profile::IsProfileActive(); }

 private:
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    TrackProfileStep("PlayerProfileMetaTutorial", 1, "Unlocked PlayerProfile widget");
    co_yield ButtonStep("Tutorials.Meta.PlayerProfile.1", NextToHost, HomeButton(HomePlace::Profile), profileSpotScale);
    TrackProfileStep("PlayerProfileMetaTutorial", 2, "Opened PlayerProfile with highlighted avatar");
    // The tap only asks for the profile. The popup must be there before the next line dereferences
    // it to find the pencil.
    co_yield ExpectPopup<PlayerProfilePopup>();
    const auto pencil = Popup<PlayerProfilePopup>()->EditPlayerAvatarButton();
    co_yield Say("Tutorials.Meta.PlayerProfile.5", Right).WithConfirm().At(pencil, profileSpotScale).UntilTap();
    // Comes last, unlike in TeamTutorialMetaButton: a player who leaves halfway has not finished
    // this lesson.
    MarkAsCompleted();
  }
};

class PlayerProfileTeamsTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    return profile::IsProfileActive() && Services::Tutorials().HasFinishedTutorial("TeamTutorialJoinTeam") &&
           StandingPopup<TeamJoinPopup>();
  }

 private:
  // Gives null while the popup is missing, which lets Flow use it both as the condition to wait
  // for and as the button to highlight.
  static engine::Ref<engine::Button> FirstTeam() {
    const auto popup = Popup<TeamJoinPopup>();
    return popup ? popup->GetFirstTeamListViewButton() : nullptr;
  }

  static engine::Ref<engine::Button> FirstMember() {
    const auto popup = Popup<TeamDetailsPopup>();
    return popup ? popup->GetFirstEntryButton() : nullptr;
  }

  base::Routine Flow() override {
    // The popup can stand before its list has any rows, so the lesson waits for the button itself.
    co_yield Expect([] { return FirstTeam() != nullptr; });
    TrackProfileStep("PlayerProfileTeamsTutorial", 1, "Highlighted first team");
    co_yield ButtonStep("Tutorials.Meta.PlayerProfile.3", NextToHost, FirstTeam(), profileSpotScale);
    // The tap on the team opens its details, whose member rows may again come later than the
    // popup.
    co_yield Expect([] { return FirstMember() != nullptr; });
    TrackProfileStep("PlayerProfileTeamsTutorial", 2, "Highlighted first player");
    // The row is as wide as the panel, so the light falls on its face.
    const auto face = FirstMember()->Owner().Find("Avatar");
    co_yield Say("Tutorials.Meta.PlayerProfile.4", Right).WithConfirm().At(face, profileSpotScale).UntilTap();
    MarkAsCompleted();
  }
};

namespace {

const tutorials::Lesson<TeamTutorialMetaButton> theButton;
const tutorials::Lesson<TeamTutorialJoinTeam> theSuggestions;
const tutorials::Lesson<PlayerProfileTooltipMetaTutorial> theTooltip;
const tutorials::Lesson<PlayerProfileMetaTutorial> theProfile;
const tutorials::Lesson<PlayerProfileTeamsTutorial> theMembers;

}  // namespace
}  // namespace teams
