/*
 * Declares the full-screen popup of the running quest, which is opened through the static Open and
 * then driven by the opened, update and closing hooks. Check HasQuest on the service before
 * opening it, because the service's Quest() throws when there is none.
 */
#pragma once

#include "kit/popup.h"

namespace engine {
// Forward declarations are enough here, since the fields hold these types through engine::Ref.
// Code that calls their members has to include the full headers.
class Image;
class Label;
class Slider;
}  // namespace engine
namespace kit {
class PlayButtonController;
class TimeTag;
}  // namespace kit
namespace ui {
class Localized;
}

namespace quests {

class QuestMilestoneRewardListItem;

// The quest's milestones, and how far the present one has come.
class QuestsPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<QuestsPopup>& type);
  // There must be a quest.
  static engine::Ref<QuestsPopup> Open(telemetry::GuiPlace source);

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;
  void PullDataFromService();
  void ShowProgress();
  void ShowMilestones();

  engine::Ref<ui::Localized> title;
  engine::Ref<ui::Localized> subtitle;
  engine::Ref<ui::Localized> description;
  engine::Ref<engine::Image> questIcon;
  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::Label> barWords;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::SceneObject> milestones;
  engine::Ref<QuestMilestoneRewardListItem> milestonePattern;
  engine::Ref<kit::PlayButtonController> play;
  int32_t shownQuest = 0;
};

}  // namespace quests
