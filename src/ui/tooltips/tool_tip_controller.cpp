#include "ui/tooltips/tool_tip_controller.h"

#include <algorithm>

#include "contracts/audio/audio_settings.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_service.h"
#include "ui/controls/ui_sound.h"
#include "ui/popups/popup_manager.h"
#include "ui/scene_canvas.h"

namespace ui {
namespace {

using engine::Vec2;

constexpr std::string_view canvasPath = "Assets/AddressableResources/_Shared/Common/Templets/ToolTipCanvas.templet";
constexpr float gapToTarget = 90;
constexpr float airToEdge = 40;
constexpr double secondsOfADoubleClick = 0.5;

bool IsDoubleClick() {
  const std::span<const engine::Press> presses = engine::Input::LatestPresses();
  return presses.size() > 1 && presses.back().time - presses[presses.size() - 2].time < secondsOfADoubleClick;
}

// Towards the middle of the screen.
ToolTipAnchor SideFor(Vec2 screenPoint, ToolTipOrientation orientation) {
  const Vec2 middle = engine::Screen::Size() / 2.0f;
  switch (orientation) {
    case ToolTipOrientation::Vertical:
      return screenPoint.y > middle.y ? ToolTipAnchor::Bottom : ToolTipAnchor::Top;
    case ToolTipOrientation::Horizontal:
      return screenPoint.x > middle.x ? ToolTipAnchor::Left : ToolTipAnchor::Right;
  }
  throw base::ArgumentOutOfRangeError("orientation");
}

Vec2 DirectionOf(ToolTipAnchor side) {
  static constexpr Vec2 directions[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
  return directions[static_cast<int>(side)];
}

// The margin is negative for a tooltip that is larger than the canvas.
float KeepInside(float place, float margin) {
  return place < -margin ? -margin : std::min(place, margin);
}

}  // namespace

DESCRIBE(ToolTipController) {
  type.FIELD(source).FIELD(worldCamera).FIELD(tooltipTemplets).FIELD(shownSound).FIELD(hideSound).FIELD(noAudio);
}
COMPONENT(ToolTipController);

void ToolTipController::OnStarted() {
  toolTipCanvas = Load<engine::Template>(canvasPath)->Instantiate<ToolTipCanvas>();
  Listen<&ToolTipController::OnShow>(this);
  Listen<&ToolTipController::OnClose>(this);
}

void ToolTipController::OnDestroyed() {
  if (currentTooltip) currentTooltip->OnCleanup();
  if (toolTipCanvas) toolTipCanvas->Owner().Destroy();
  current = {};
}

void ToolTipController::OnUpdate(float) {
  // The tap that opened it doesn't close it.
  if (std::exchange(tooltipCreatedThisFrame, false)) return;
  if (!TooltipVisible()) return;
  if ((!engine::Input::WentDown() || IsPointerOnButton()) && !IsCoveredByAPopup()) return;
  Close();
  // The same tap may ask for it again, as that of a double click does.
  showTooltipDebounce.Reset();
}

// A popup that the tooltip's own button has opened belongs to its action, which ends with the tooltip.
bool ToolTipController::IsCoveredByAPopup() const {
  if (current.ButtonAction) return false;
  return std::ranges::any_of(PopupManager::Instance().ActivePopups(), [this](const auto& popup) {
    return std::ranges::find(popupsBehind, popup) == popupsBehind.end();
  });
}

bool ToolTipController::IsPointerOnButton() const {
  if (current.TooltipType != TooltipType::WithButton && current.TooltipType != TooltipType::Generic) return false;
  const auto withButton = currentTooltip.As<ITooltipButton>();
  const engine::Ref<engine::Button> button = withButton ? withButton->Button() : nullptr;
  return button && button->IsEffective() &&
         engine::UiTransform::Of(*button).Contains(engine::Input::Position(), toolTipCanvas->Canvas()->Eye().Get());
}

void ToolTipController::OnShow(const TooltipShowEvent& event) {
  if (TooltipVisible() && IsShownAlready(event.Data)) {
    // The second half of a double click on a card asks for it again, and doesn't close it either.
    tooltipCreatedThisFrame = true;
    return;
  }
  if (!showTooltipDebounce.IsReady()) return;
  if (TooltipVisible()) Close();
  Open(event);
}

bool ToolTipController::IsShownAlready(const TooltipData& data) const {
  const engine::Vec3 apart = data.Position - current.Position;
  return (!data.TooltipItems.empty() || IsDoubleClick()) && glm::dot(apart, apart) < 1e-10f &&
         std::ranges::equal(
             data.TooltipItems, current.TooltipItems, [](const auto& a, const auto& b) { return a->Equals(*b); });
}

void ToolTipController::Open(const TooltipShowEvent& event) {
  const TooltipData& data = event.Data;
  const auto templet = tooltipTemplets.find(data.TooltipType);
  if (templet == tooltipTemplets.end())
    throw base::KeyNotFoundError("Key not found: " + base::TextOf(data.TooltipType));
  current = data;
  popupsBehind = PopupManager::Instance().ActivePopups();
  currentTooltip = engine::Instantiate(templet->second, &toolTipCanvas->Owner());
  tooltipCreatedThisFrame = true;
  if (!noAudio) TriggerAudioEvent(shownSound, &audio::AudioSettings::DefaultTooltipShownSound);
  currentTooltip->Initialise(event);
  currentTooltip->Owner().SetActive(true);
  currentTooltip->SetAnchor(Position(data));
  telemetry::TrackTooltipShown(Services::Tracking(),
                               data.GuiPlace != telemetry::GuiPlace::NoTracking ? data.GuiPlace : GuiSource(),
                               base::TextOf(data.TooltipType), data.ClickSource, data.TooltipDetails);
}

Vec2 ToolTipController::ScreenPointOf(const TooltipData& data) const {
  engine::Ref<engine::Camera> camera = toolTipCanvas->Canvas()->Eye();
  if (data.IsWorldPos) camera = worldCamera ? worldCamera.Get() : engine::Camera::Main().Get();
  return camera ? camera->WorldToScreen(data.Position) : data.Position;
}

ToolTipAnchor ToolTipController::Position(const TooltipData& data) const {
  engine::LayoutGroup::RebuildBelow(currentTooltip->Owner());
  const Vec2 screenPoint = ScreenPointOf(data);
  const auto hiddenBy = [&](ToolTipOrientation orientation) {
    PutBeside(screenPoint, orientation);
    const engine::Rect bubble = ScreenBox();
    return std::ranges::count_if(data.KeptInSight, [&](const engine::Rect& thing) { return bubble.Overlaps(thing); });
  };
  const ToolTipOrientation other = data.ToolTipOrientation == ToolTipOrientation::Horizontal
                                       ? ToolTipOrientation::Vertical
                                       : ToolTipOrientation::Horizontal;
  const bool isOtherBetter = !data.KeptInSight.empty() && hiddenBy(other) < hiddenBy(data.ToolTipOrientation);
  return PutBeside(screenPoint, isOtherBetter ? other : data.ToolTipOrientation);
}

// At its full size, which it is still growing to.
engine::Rect ToolTipController::ScreenBox() const {
  const engine::UiTransform& bubble = engine::UiTransform::Of(*currentTooltip);
  const engine::UiTransform& canvas = toolTipCanvas->UiRect();
  const engine::Rect screen = canvas.ScreenBox();
  const float pixelsPerUnit = screen.width / canvas.Size().x;
  const Vec2 middle = screen.Center() + Vec2(bubble.LocalPosition()) * pixelsPerUnit;
  const Vec2 half = bubble.Size() * pixelsPerUnit / 2.0f;
  return engine::Rect::Between(middle - half, middle + half);
}

ToolTipAnchor ToolTipController::PutBeside(Vec2 screenPoint, ToolTipOrientation orientation) const {
  engine::UiTransform& bubble = engine::UiTransform::Of(*currentTooltip);
  const engine::UiTransform& canvas = toolTipCanvas->UiRect();
  const ToolTipAnchor side = SideFor(screenPoint, orientation);
  const Vec2 target = canvas.LocalPointUnder(screenPoint, toolTipCanvas->Canvas()->Eye().Get()).value_or(Vec2(0));
  const Vec2 beside = target + DirectionOf(side) * (bubble.Size() / 2.0f + gapToTarget);
  const Vec2 margin = (canvas.Size() - bubble.Size()) / 2.0f - airToEdge;
  const Vec2 inside(KeepInside(beside.x, margin.x), KeepInside(beside.y, margin.y));
  bubble.SetLocalPosition({inside, 0});
  currentTooltip->SlideArrow(beside - inside);
  return side;
}

void ToolTipController::Close() {
  if (!noAudio) hideSound.Trigger();
  const TooltipData closed = std::exchange(current, {});
  const engine::Ref<TooltipView> view = std::exchange(currentTooltip, nullptr);
  if (!view) return;
  view->OnCleanup();
  view->Owner().Destroy();
  telemetry::TrackTooltipClosed(Services::Tracking(), GuiSource(), base::TextOf(closed.TooltipType),
                                closed.ClickSource);
}

telemetry::GuiPlace ToolTipController::GuiSource() const {
  return source == ToolTipSource::Core ? telemetry::GuiPlace::CoreScreen : telemetry::GuiPlace::MetaScreen;
}

}  // namespace ui
