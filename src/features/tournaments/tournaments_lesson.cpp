/*
 * Runs the tournament lessons that follow a won level. A shared base starts the tournament, waits
 * for the celebration and then explains either the list or the button, depending on the layout of
 * the home screen. Its two subclasses supply the texts and the condition for running, and a third
 * lesson, independent of the base, shows where the list went. A lesson that finds its place
 * missing ends unmarked, so it can come again after a later win.
 */
#include "contracts/levels/level_progression_service.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/screens/leaderboard_view.h"
#include "kit/home/meta_ui_service.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/meta_tutorial.h"

namespace tournaments {
namespace {

// Starts the first tournament and explains it: at the list, or through the button and the rules.
class LeaderboardTutorialBase : public tutorials::MetaTutorial {
 protected:
  // Only views are stored, so the texts must outlive the lesson; string literals do.
  LeaderboardTutorialBase(std::string_view buttonText, std::string_view closingText)
      : buttonText(buttonText), closingText(closingText) {}

  // Called right before and after the last step, the one step that both ways of explaining share.
  virtual void OnBeforeTutorialShown() {}
  virtual void OnAfterTutorialHidden() {}

 private:
  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = LevelWon(); }

  base::Routine Flow() override {
    if (!LevelWon()) co_return;
    // Comes before any waiting, so the tournament runs even if the explanation is cut short later.
    Services::ActiveTournament().CurrentTournament().StartTournament();
    co_yield WaitOutWinCelebration();
    co_yield Home()->IsInitialUI() ? ExplainTheList() : ExplainTheButton();
  }

  base::Routine ExplainTheList() {
    const auto list = Home()->Find<LeaderboardView>(HomePlace::Leaderboard);
    if (!list || !Home()->Shows(HomePlace::Leaderboard)) co_return;
    // The list can be destroyed during the wait. A list that is gone counts as at rest, since the
    // wait would otherwise not end; it is checked again before the text points at it.
    const auto isAtRest = [list] { return !list || list->IsAtRest(); };
    co_yield base::Until(isAtRest);
    // The player may have opened something by then, or left.
    co_yield WaitUntilHomeStaysQuiet(0.1f);
    if (list) co_yield Conclude(Say("Tutorials.Meta.Leaderboards.Text1", NextToHost).At(list, 1.3f, 1.9f));
  }

  base::Routine ExplainTheButton() {
    if (!Home()->Shows(HomePlace::WeeklyTournament)) co_return;
    co_yield ButtonStep(buttonText, NextToHost, HomeButton(HomePlace::WeeklyTournament));
    // The rules must be closed before the last word, which points at parts of the tournament's
    // popup beneath them.
    co_yield engine_support::WaitUntilDestroyed(Services::ActiveTournament().OpenTournamentInfoPopup());
    tutorials::GuidedStep lastWord = Say(closingText, Right);
    const auto popup = ui::PopupManager::Instance().BottomMostPopupRoot();
    for (const char* thing : {"Ribbon", "HeroPicture", "Path", "Buttons"}) {
      // Without a popup the text is still shown, only with nothing named.
      if (popup) lastWord.Naming(popup->Find(thing));
    }
    co_yield Conclude(lastWord);
  }

  base::Routine Conclude(tutorials::GuidedStep lastWord) {
    // Marked before the text is shown, so quitting during this last step does not bring the lesson
    // back.
    MarkAsCompleted();
    framework::Log::Info("[LeaderboardTutorialBase] Leaderboard with Id " + TutorialId() + " marked as completed");
    OnBeforeTutorialShown();
    co_yield lastWord.WithConfirm().UntilLongGuardedTap();
    OnAfterTutorialHidden();
  }

  std::string_view buttonText;
  std::string_view closingText;
};

class MetaLeaderboardTutorial final : public LeaderboardTutorialBase {
 public:
  MetaLeaderboardTutorial()
      : LeaderboardTutorialBase("Tutorials.Meta.Leaderboards.TextB1", "Tutorials.Meta.Leaderboards.TextB2") {}

  // The opposite of the leagues lesson's condition once tournaments are unlocked, so the two do
  // not both qualify at the same moment.
  static bool ShouldRun() {
    return AreTournamentsUnlocked() && !Services::ActiveTournament().ShouldUseLeaguesTournament();
  }

 private:
  void OnBeforeTutorialShown() override { telemetry::FunnelSteps::Level6LeaderboardHintShown.Track(); }
  void OnAfterTutorialHidden() override { telemetry::FunnelSteps::Level6LeaderboardHintHidden.Track(); }
};

class LeaguesTournamentTutorial final : public LeaderboardTutorialBase {
 public:
  LeaguesTournamentTutorial()
      : LeaderboardTutorialBase("Tutorials.Meta.WeeklyLeagues.Text1", "Tutorials.Meta.WeeklyLeagues.Text2") {}

  static bool ShouldRun() {
    return AreTournamentsUnlocked() && Services::ActiveTournament().ShouldUseLeaguesTournament();
  }
};

// Says where the list has gone, once the home screen has its primary layout.
class MetaUITutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    return Services::ActiveTournament().IsAnyTournamentStarted() &&
           Services::GetService<kit::MetaUIService>().IsPrimaryUI();
  }

 private:
  void OnTutorialStarted() override {}

  base::Routine Flow() override {
    co_yield WaitOutWinCelebration();
    if (!Home()->Shows(HomePlace::WeeklyTournament)) co_return;
    co_yield Say("Tutorials.Meta.NewMeta.Text01", Bottom).WithConfirm().Dimmed().UntilUnguardedTap();
    // Reading the first text is enough to complete the lesson; the step that leads to the button
    // may be abandoned.
    MarkAsCompleted();
    co_yield ButtonStep("Tutorials.Meta.NewMeta.Text02", NextToHostRight, HomeButton(HomePlace::WeeklyTournament));
  }
};

const tutorials::Lesson<MetaLeaderboardTutorial> stars;
const tutorials::Lesson<LeaguesTournamentTutorial> leagues;
const tutorials::Lesson<MetaUITutorial> layout;

}  // namespace
}  // namespace tournaments
