/*
 * Teaches the race in three short lessons: the home button, the start popup and the offer of the
 * next tier. ShouldRun decides whether a lesson applies at the moment, and Flow then shows a
 * single hint next to the button concerned. The static objects at the end register the lessons.
 */
#include "features/race/race_popups.h"
#include "tutorials/meta_tutorial.h"
#include "ui/localization/localization.h"

namespace race {

class EpisodeRaceMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  // Whoever has found the race alone needs no lesson, and a row that is due keeps all later ones back.
  static bool ShouldRun() {
    return Services::EpisodeRaceEvent().IsEventAvailable() &&
           Services::EpisodeRaceTournament().NumberOfRacesStarted() == 0 &&
           !ui::PopupManager::Instance().HasActivePopups();
  }

 private:
  base::Routine Flow() override {
    co_yield WaitOutWinCelebration();
    // Set after the wait but before the hint: leaving during the celebration keeps the lesson
    // open, while leaving during the hint does not bring it back.
    MarkAsCompleted();
    co_yield ButtonStep("Tutorials.Meta.EpisodeRace.Text1", NextToHost, HomeButton(HomePlace::Race));
  }
};

class EpisodeRaceStartPopupTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Popup<EpisodeRaceStartPopup>() != nullptr; }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    const auto popup = Popup<EpisodeRaceStartPopup>();
    // The popup may have closed since ShouldRun; the lesson then ends without a hint, already
    // marked as completed.
    if (popup) co_yield ButtonStep("Tutorials.Meta.EpisodeRace.Text2", NextToHost, popup->GetStartButton());
  }
};

class EpisodeRaceWinPopupTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Popup<EpisodeRaceWinPopup>() != nullptr; }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    const auto popup = Popup<EpisodeRaceWinPopup>();
    if (!popup) co_return;
    // The race stays at the won tier while this offer is open, so the tier after it is asked for.
    // At the last tier that is the same one again.
    const std::string next = TitleOfTier(Services::EpisodeRaceTournament().NextOrLastTierSettings().tier);
    const ui::LocalizedString text =
        ui::Localization::Get("Meta.EpisodeRace.PromotionPopupText").WithParameter("0", next);
    co_yield Say(text, NextToHost).At(popup->GetStartButton()).UntilClick();
  }
};

namespace {

const tutorials::Lesson<EpisodeRaceMetaButtonTutorial> buttonLesson;
const tutorials::Lesson<EpisodeRaceStartPopupTutorial> startLesson;
const tutorials::Lesson<EpisodeRaceWinPopupTutorial> winLesson;

}  // namespace
}  // namespace race
