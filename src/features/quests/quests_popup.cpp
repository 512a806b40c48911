#include "features/quests/quests_popup.h"

#include "base/culture.h"
#include "contracts/features/feed_titles.h"
#include "contracts/home/home_events.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/quests/quests_service.h"
#include "kit/home/play_button_controller.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_rows.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"
#include "ui/localization/localized.h"

namespace quests {
namespace {

using engine::Ref;
using telemetry::GuiPlace;

constexpr float popSeconds = 0.28f;
constexpr float secondsBetweenPops = 0.09f;
// Every second cake stands so much higher.
constexpr float stagger = 44;

std::string Details() {
  return Services::Quests().GetTrackingDetails();
}

const telemetry::ScrollDetails scrolling(GuiPlace::QuestEventPopUp, Details);

std::string TitleOfQuest(int64_t numericId) {
  for (const auto* quests : {&Settings::Quests().ftueQuests, &Settings::Quests().regularQuests}) {
    const auto quest = std::ranges::find(*quests, numericId, &QuestSettings::numericQuestId);
    if (quest != quests->end()) return ui::Localization::Get("Meta.Quests.Title." + quest->questId);
  }
  return {};
}

const teams::FeedTitle titleInTheTeamFeed(teams::FeedTitle::Quest, TitleOfQuest);

}  // namespace

// A cake with its prize, and the beads that lead to the next. The last one is decorated.
class QuestMilestoneRewardListItem final : public engine::Component {
 public:
  static void Describe(base::Describing<QuestMilestoneRewardListItem>& type);

  void Show(int32_t index) {
    const QuestsService& quests = Services::Quests();
    const int32_t current = quests.ActiveCycle().milestoneIndex;
    prize->Show(quests.RewardOf(index));
    if (index != current) Get<ui::StateRoot>()->SetState(index < current ? "Collected" : "Locked");
    const bool isLast = index + 1 == std::ssize(quests.Quest().milestones);
    lineToNext->SetActive(!isLast);
    lastItemOverlay->SetActive(isLast);
    stand->Place().SetLocalPosition({0, index % 2 == 1 ? stagger : 0, 0});
    stand->Place().SetLocalScale(engine::Vec3(0));
    engine::Tweens::Scale(stand->Place(), 1, popSeconds)
        .Ease(engine::Easing::OutBack)
        .Delay(secondsBetweenPops * static_cast<float>(index + 1));
  }

 private:
  Ref<engine::SceneObject> stand;
  Ref<kit::RewardView> prize;
  Ref<engine::SceneObject> lineToNext;
  Ref<engine::SceneObject> lastItemOverlay;
};

DESCRIBE(QuestMilestoneRewardListItem) {
  type.FIELD(stand).FIELD(prize).FIELD(lineToNext).FIELD(lastItemOverlay);
}
COMPONENT(QuestMilestoneRewardListItem);

DESCRIBE(QuestsPopup) {
  type.From<Popup>().FIELD(title).FIELD(subtitle).FIELD(description).FIELD(questIcon).FIELD(bar).FIELD(barWords);
  type.FIELD(timeTag).FIELD(milestones).FIELD(milestonePattern).FIELD(play);
}
COMPONENT(QuestsPopup);

Ref<QuestsPopup> QuestsPopup::Open(GuiPlace source) {
  Services::Quests().TrackQuestMenuVisited();
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::QuestEventPopUp, source, Details());
  return ui::PopupManager::Instance().Open<QuestsPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void QuestsPopup::OnOpened() {
  PullDataFromService();
  play->Init(GuiPlace::QuestEventPopUp, Details);
  CloseOn<home::PlayButtonClicking>();
}

void QuestsPopup::OnUpdate(float /*seconds*/) {
  if (!Services::Quests().HasQuest()) return Close();
  if (Services::Quests().QuestOrdinal() != shownQuest) PullDataFromService();
}

void QuestsPopup::OnClosing(bool isCloseButtonClicked) {
  if (!isCloseButtonClicked) return;
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::QuestEventPopUp, telemetry::GuiElement::CloseButton,
                                 Details());
}

void QuestsPopup::PullDataFromService() {
  const QuestsService& quests = Services::Quests();
  shownQuest = quests.QuestOrdinal();
  const QuestSettings& quest = quests.Quest();
  const std::string kind = base::TextOf(quest.collectionType);
  title->Localize("Meta.Quests.Title." + quest.questId);
  subtitle->Localize("Meta.Quests.SubTitle." + kind);
  description->Localize(
      "Meta.Quests.MilestoneDescription." + kind,
      {{"remainToCollect", base::Culture::Current().Grouped(quests.RemainToCollectForCurrentMilestone())}});
  questIcon->SetSprite(Load<engine::Sprite>(GetIconPath(quest.collectionType)));
  timeTag->Follow([] { return Services::Quests().RemainingTime(); });
  ShowProgress();
  ShowMilestones();
}

void QuestsPopup::ShowProgress() {
  const QuestsService& quests = Services::Quests();
  const int32_t collected = quests.ActiveCycle().amountCollected;
  bar->SetRange(0, static_cast<float>(quests.AmountToCollect()));
  bar->SetValue(static_cast<float>(collected));
  barWords->SetText(quests.IsQuestCompleted() ? ui::Localization::Get("General.text.Completed").Value
                                              : ui::FormatProgress(collected, quests.AmountToCollect()));
}

void QuestsPopup::ShowMilestones() {
  for (const Ref<engine::SceneObject>& earlier : milestones->Children()) earlier->SetActive(false);
  milestones->DestroyAllChildren();
  for (int32_t index = 0; index < std::ssize(Services::Quests().Quest().milestones); ++index) {
    engine::Instantiate(milestonePattern, milestones)->Show(index);
  }
}

}  // namespace quests
