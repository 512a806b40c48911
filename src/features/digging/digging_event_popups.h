#pragma once

#include "features/digging/digging_event_board.h"
#include "kit/views/info_popup.h"
#include "kit/views/time_tag.h"

namespace digging {

class DiggingEventPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<DiggingEventPopup>& type);
  // In the colours of the mode. If one is open, it is the answer.
  static engine::Ref<DiggingEventPopup> Open();

  engine::Ref<DiggingEventBoardController> Board() const { return board; }

 private:
  void OnOpened() override;
  bool IsCloseButtonAllowed() const override { return !board->IsUIBlocked(); }

  engine::Ref<DiggingEventBoardController> board;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<kit::TimeTag> timeTag;
};

class DiggingEventInfoPopup final : public kit::InfoPopup {
 public:
  static engine::Ref<DiggingEventInfoPopup> Open();
};

// Announces the white chocolate, and leads back to the board.
class DiggingEventStartPopupHard final : public kit::Popup {
 public:
  static void Describe(base::Describing<DiggingEventStartPopupHard>& type);
  static engine::Ref<DiggingEventStartPopupHard> Open();

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<engine::SceneObject> spoons;
  engine::Ref<engine::Button> doneButton;
};

// Hands out the gifts that are owed. After the last stage of a mode it closes the board, and celebrates or announces
// hard mode.
base::Task<> ClaimRewards(base::CancelToken token);

}  // namespace digging
