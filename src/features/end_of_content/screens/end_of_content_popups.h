/*
 * Declares the event's popups, which share a pattern: Describe exposes the widget fields, and the
 * overridden hooks fill them and answer tracking. Where opening needs more than the popup manager
 * does, such as passing a result or marking it as seen, the class has a static Open that callers
 * should use; the others are opened through the manager directly.
 */
#pragma once

#include "features/end_of_content/end_of_content_service.h"
#include "kit/views/info_popup.h"
#include "ui/localization/localized.h"
#include "ui/popups/generic_popups.h"

namespace kit {
// The popups hold these views through engine::Ref, so the names are enough here. Code that calls
// into a view needs its full header.
class BundleView;
class Leaderboard;
class PlayButtonController;
class RewardView;
class TimeTag;
}  // namespace kit

namespace end_of_content {

// The play button tracks the press and closes the popup; starting a level is not done here.
class EndOfContentStartPopupController final : public kit::Popup {
 public:
  static void Describe(base::Describing<EndOfContentStartPopupController>& type);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;

  engine::Ref<engine::Button> playButton;
};

class EndOfContentInfoPopupController final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<EndOfContentInfoPopupController>& type);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
};

// The congratulation: for the last level, and after each week.
class EndOfContentLevelsCompletedPopupController final : public kit::Popup {
 public:
  static void Describe(base::Describing<EndOfContentLevelsCompletedPopupController>& type);
  // Pass true when the last level has just been won, and false after a week's rewards, where the
  // popup should leave no mark.
  static engine::Ref<EndOfContentLevelsCompletedPopupController> Open(bool marksAsSeen);

 private:
  void OnOpened() override;

  engine::Ref<ui::Localized> message;
  engine::Ref<engine::Button> continueButton;
};

// A week's result. Its one way out is the claim button; whoever has opened it pays then.
class EndOfContentRewardsPopupController final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<EndOfContentRewardsPopupController>& type);
  static engine::Ref<EndOfContentRewardsPopupController> Open(const WeekResult& result, economy::RewardBundle reward);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;

  // Has its own text for an ordinary result; the code replaces it for the first rank and for a
  // score of zero.
  engine::Ref<ui::Localized> note;
  engine::Ref<engine::Label> yourPositionText;
  engine::Ref<engine::Label> yourScoreText;
  engine::Ref<engine::Image> heroPicture;
  engine::Ref<kit::BundleView> prizes;
  engine::Ref<engine::Button> claimButton;
  // Set by Open once the popup exists, and read on opening and for tracking. Opening through the
  // manager directly would leave both this and the reward at their defaults.
  WeekResult result;
  // What the player is owed, taken over from the caller. It fills the prizes, not the picture.
  economy::RewardBundle reward;
};

// Rows are a snapshot from the moment of opening, while the time tag keeps asking the service. It
// closes on play and at the tournament's end.
class EndOfContentLeaderboardPopupController final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<EndOfContentLeaderboardPopupController>& type);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;

  engine::Ref<kit::Leaderboard> board;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::PlayButtonController> play;
};

// Leads to a page in the browser. Only the console opens it.
class EndOfContentSurveyPopup final : public ui::GenericTextPopup {
 public:
  static void Describe(base::Describing<EndOfContentSurveyPopup>& type);
  static engine::Ref<EndOfContentSurveyPopup> Open();

 private:
  void OnCreated() override;
  // Tracks the closing, whichever value the flag has.
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<engine::Button> linkButton;
};

}  // namespace end_of_content
