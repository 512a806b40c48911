/*
 * Three scripted lessons play over the cup's popups, and the static functions at the end are their
 * entry points. These share one template, which needs a home screen to run on and skips a script
 * already finished. Each flow is a coroutine that marks itself completed before its text appears,
 * so completion does not wait for the player's tap.
 */
#include "features/cup/screens/cup_lesson.h"

#include "features/cup/screens/stage_popups.h"
#include "tutorials/meta_tutorial.h"

namespace cup {
namespace {

// Each comes over a popup of the cup.
class CupTutorial : public tutorials::MetaTutorial {
  void OnTutorialStarted() override {}
};

class RavUriroTournamentTutorialTournamentBegins final : public CupTutorial {
  base::Routine Flow() override {
    const auto popup = Popup<RavUriroTournamentTournamentBeginsPopup>();
    // Both the popup and its stage card are asked for at each check, because the step below points
    // at that card.
    const auto showsAStage = [popup] { return popup && popup->Progression().CurrentStageCard(); };
    co_yield Expect(showsAStage);
    MarkAsCompleted();
    tutorials::GuidedStep welcome = Say("Tutorials.Meta.Tournament.Text1", NextToHostRight);
    for (const char* part : {"Progression", "Ribbon", "Note", "DoneButton"}) welcome.Naming(popup->Owner().Find(part));
    co_yield welcome.WithConfirm().At(popup->Progression().CurrentStageCard()).UntilTap();
  }
};

class RavUriroTournamentTutorialLeaderboard final : public CupTutorial {
  base::Routine Flow() override {
    const auto popup = Popup<RavUriroTournamentMainPopup>();
    // Leaving before the mark keeps the lesson unfinished, so a later request can still run it.
    if (!popup) co_return;
    MarkAsCompleted();
    auto listWithItsHeading = tutorials::Spot::Around(popup->Leaderboard()->Owner().Parent(), {1, 1});
    listWithItsHeading.isRound = false;
    // Half of it would be lit.
    popup->ShowCloseButton(false);
    // Set up before the wait begins, to give the close button back. The popup may be gone by then,
    // hence the check.
    AtTheEnd([popup] {
      if (popup) popup->ShowCloseButton(true);
    });
    co_yield Say("Tutorials.Meta.Tournament.Text4", NextToHostRight).At(listWithItsHeading).UntilTap();
  }
};

class RavUriroTournamentTutorialStageEnded final : public CupTutorial {
  base::Routine Flow() override {
    MarkAsCompleted();
    co_yield TextStep("Tutorials.Meta.Tournament.Text5", Left);
  }
};

const tutorials::Lesson<RavUriroTournamentTutorialTournamentBegins> tournamentBegins;
const tutorials::Lesson<RavUriroTournamentTutorialLeaderboard> leaderboard;
const tutorials::Lesson<RavUriroTournamentTutorialStageEnded> stageEnded;

template <class Script>
void RunUnlessFinished() {
  const auto home = kit::HomeScreen::Current();
  // The lookup goes by the name of the script's class, so renaming a class changes the key under
  // which its lesson is sought.
  if (!home || Services::Tutorials().HasFinishedTutorial(base::NameOf<Script>())) return;
  home->Run(tutorials::Tutorial::Run(std::make_shared<Script>()));
}

}  // namespace

void RavUriroTournamentTutorials::TournamentBegins() {
  RunUnlessFinished<RavUriroTournamentTutorialTournamentBegins>();
}

void RavUriroTournamentTutorials::Leaderboard() {
  RunUnlessFinished<RavUriroTournamentTutorialLeaderboard>();
}

void RavUriroTournamentTutorials::StageEnded() {
  RunUnlessFinished<RavUriroTournamentTutorialStageEnded>();
}

}  // namespace cup
