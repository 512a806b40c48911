#pragma once

#include "features/race/race.h"
#include "framework/flows/action_flow.h"
#include "kit/popup.h"

namespace kit {
class PlayButtonController;
class RewardView;
class TimeTag;
}  // namespace kit
namespace ui {
class ListView;
}

namespace race {

class EpisodeRaceTierChecklist;

// The lanes. A finished race is celebrated here, and after some seconds the popup gives way to what follows: the chest
// and the next tier, or another try.
class EpisodeRacePopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<EpisodeRacePopup>& type);
  // None away from home, and once the window has closed.
  static engine::Ref<EpisodeRacePopup> Open();

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  base::OptionalText TrackingDetails() const override;
  void ShowRacers(const IEpisodeRaceTournament& race);
  base::Routine ShowResult(bool isWon);

  engine::Ref<ui::ListView> lanes;
  engine::Ref<EpisodeRaceTierChecklist> checklist;
  engine::Ref<kit::RewardView> chest;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::PlayButtonController> play;
};

// The base of the three popups that offer a race.
class RaceOfferPopup : public kit::Popup {
 public:
  static void Describe(base::Describing<RaceOfferPopup>& type);

  engine::Ref<engine::Button> GetStartButton() const { return startButton; }

 protected:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
  virtual void ShowTiers();
  // The rivals are sought right afterwards.
  virtual void StartRace() = 0;

  engine::Ref<EpisodeRaceTierChecklist> checklist;

 private:
  engine::Ref<engine::Button> startButton;
};

// The first race of a window.
class EpisodeRaceStartPopup final : public RaceOfferPopup {
 private:
  void OnOpened() override;
  void ShowTiers() override;
  void StartRace() override;
};

// The next tier.
class EpisodeRaceWinPopup : public RaceOfferPopup {
 public:
  static void Describe(base::Describing<EpisodeRaceWinPopup>& type);

 private:
  void OnOpened() override;
  void StartRace() override;

  engine::Ref<engine::Button> laterButton;
};

// The same tier again.
class EpisodeRaceLosePopup : public RaceOfferPopup {
 private:
  void OnClosing(bool isCloseButtonClicked) override;
  void StartRace() override;
};

// Shows the race that has just finished. A chest that is owed for an earlier one is simply handed out.
class EpisodeRaceResultFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

// "Caramel Cup".
std::string TitleOfTier(int32_t tier);

}  // namespace race
