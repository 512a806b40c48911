/*
 * Fills a tooltip bubble from a show event and closes it by way of the event bus. Initialise sets
 * the texts, the button and one copy of the reward template per item; SetAnchor picks the arrow
 * and SlideArrow moves it along its side. A tap runs the event's action as a routine, and the
 * close event follows. The view keeps the event's items because OnCleanup has to dispose them.
 */
#include "ui/tooltips/tooltip_view.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/localization/localization.h"

namespace ui {
namespace {

// The bubble's rounding, and half an arrow.
constexpr float cornerSize = 72;

void ShowText(engine::Label& label, const std::string& key) {
  label.SetText(key.empty() ? std::string() : std::string(Localization::Get(key)));
  // Asks the label's text and not the key, so a key whose translation is empty hides the label
  // too.
  label.Owner().SetActive(!label.Text().empty());
}

}  // namespace

DESCRIBE(TooltipItemData) {
  type.FIELD(RewardImage).FIELD(QuantityLabel);
}
COMPONENT(TooltipItemData);

DESCRIBE(GenericTooltipView) {
  type.FIELD(title).FIELD(description).FIELD(buttonDescription).FIELD(button);
  type.FIELD(tooltipRewardParent).FIELD(tooltipReward);
  type.FIELD(leftArrow).FIELD(rightArrow).FIELD(topArrow).FIELD(bottomArrow);
}
COMPONENT(GenericTooltipView);

void GenericTooltipView::PublishTooltipCloseEvent() {
  Services::EventBus().Publish(TooltipCloseEvent{});
}

void GenericTooltipView::Initialise(const TooltipShowEvent& event) {
  ShowText(*title, event.Data.Title);
  ShowText(*description, event.Data.Description);
  ShowText(*buttonDescription, event.Data.ButtonDescription);
  buttonAction = event.Data.ButtonAction;
  OnClick(button, base::Bind<&GenericTooltipView::OnButtonClicked>(this));
  button->Owner().SetActive(buttonAction != nullptr);
  tooltipItems = event.Data.TooltipItems;
  tooltipRewardParent->SetActive(!tooltipItems.empty());
  for (const auto& item : tooltipItems) AddItem(*item);
}

void GenericTooltipView::AddItem(ITooltipItem& item) {
  const engine::Ref<TooltipItemData> view = engine::Instantiate(tooltipReward, tooltipRewardParent);
  view->RewardImage->SetSprite(item.Pic());
  // A quantity of 3 reads +3; an empty one leaves no lone plus sign.
  view->QuantityLabel->SetText(item.Quantity().empty() ? "" : "+" + item.Quantity());
  view->Owner().SetActive(true);
}

// The arrow shown is on the side opposite the anchor: Right shows the left arrow.
void GenericTooltipView::SetAnchor(ToolTipAnchor anchor) {
  leftArrow->SetActive(anchor == ToolTipAnchor::Right);
  rightArrow->SetActive(anchor == ToolTipAnchor::Left);
  topArrow->SetActive(anchor == ToolTipAnchor::Bottom);
  bottomArrow->SetActive(anchor == ToolTipAnchor::Top);
}

void GenericTooltipView::SlideArrow(engine::Vec2 distance) {
  // Keeps the arrow off the rounded corners. A bubble 400 wide gives 400 / 2 - 72 = 128 each way,
  // so a distance of 200 ends at 128; one narrower than 144 gives 0, and its arrow does not slide.
  const engine::Vec2 reach = glm::max(engine::UiTransform::Of(*this).Size() / 2.0f - cornerSize, 0.0f);
  const engine::Vec2 way = glm::clamp(distance, -reach, reach);
  for (const auto& arrow : {topArrow, bottomArrow}) engine::UiTransform::Of(*arrow).SetOffset({way.x, 0});
  for (const auto& arrow : {leftArrow, rightArrow}) engine::UiTransform::Of(*arrow).SetOffset({0, way.y});
}

void GenericTooltipView::OnCleanup() {
  for (const auto& item : tooltipItems) item->Dispose();
}

void GenericTooltipView::OnButtonClicked() {
  // Taps are ignored while the action runs, so it can't run twice at once.
  if (!runningAction.IsRunning()) runningAction = Start(RunButtonAction());
}

base::Routine GenericTooltipView::RunButtonAction() {
  if (buttonAction) co_yield buttonAction();
  PublishTooltipCloseEvent();
}

}  // namespace ui
