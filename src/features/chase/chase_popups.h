#pragma once

#include <optional>

#include "base/id.h"
#include "framework/flows/action_flow.h"
#include "kit/popup.h"
#include "ui/controls/input_blocker.h"

namespace kit {
class PlayButtonController;
class RewardView;
class TimeTag;
}  // namespace kit
namespace ui {
class ListView;
}

namespace chase {

// Offers a new chase, and leads through the search for rivals to its popup.
class EpisodeChaseStartPopup final : public kit::Popup {
 public:
  // A forced one has no close button.
  enum class Join { Optional, Forced };

  static void Describe(base::Describing<EpisodeChaseStartPopup>& type);
  static engine::Ref<EpisodeChaseStartPopup> Open(Join join);

  engine::Ref<engine::Button> StartButton() const { return startButton; }
  // Ends, however that goes, when this popup and those that it has led to are gone.
  base::Task<> Completion() const { return completion.GetTask(); }

 private:
  void OnOpened() override;
  void OnDestroyed() override;
  base::OptionalText TrackingDetails() const override;
  void StartChase();

  engine::Ref<engine::Button> startButton;
  engine::Ref<kit::TimeTag> timeTag;
  base::TaskSource<> completion;
  bool hasStartedAChase = false;
};

// The balloons. A finished chase tells its result here, and after some seconds the popup gives way to the prize.
class EpisodeChasePopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<EpisodeChasePopup>& type);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void OnDestroyed() override { inputBlocker.reset(); }
  void ShowBalloons();
  base::Routine ShowResult(base::Id chaseId);
  void CheerThePlayer();

  engine::Ref<ui::ListView> balloons;
  engine::Ref<kit::RewardView> chest;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<kit::PlayButtonController> play;
  std::optional<ui::InputBlocker> inputBlocker;
};

class EpisodeChaseForceJoinFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

// The celebration and the prize. That of a chase which has been left already is simply handed out.
class EpisodeChaseWonFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace chase
