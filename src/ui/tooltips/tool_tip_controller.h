#pragma once

#include <map>

#include "contracts/audio/audio_event_id.h"
#include "ui/controls/debounce.h"
#include "ui/tooltips/tooltip_view.h"

namespace engine {
class Camera;
}

namespace ui {

class ToolTipCanvas;

// Shows a scene's tooltips, one at a time, until the next tap, or until a popup covers what they point at.
// Fields: source, worldCamera (else the main one), tooltipTemplets, shownSound, hideSound, noAudio.
class ToolTipController : public UiControl {
 public:
  static void Describe(base::Describing<ToolTipController>& type);

  bool TooltipVisible() const { return static_cast<bool>(currentTooltip); }

 protected:
  void OnStarted() override;
  void OnUpdate(float seconds) override;
  void OnDestroyed() override;

 private:
  void OnShow(const TooltipShowEvent& event);
  void OnClose(const TooltipCloseEvent&) { Close(); }
  bool IsShownAlready(const TooltipData& data) const;
  void Open(const TooltipShowEvent& event);
  ToolTipAnchor Position(const TooltipData& data) const;
  engine::Rect ScreenBox() const;
  ToolTipAnchor PutBeside(engine::Vec2 screenPoint, ToolTipOrientation orientation) const;
  engine::Vec2 ScreenPointOf(const TooltipData& data) const;
  bool IsPointerOnButton() const;
  bool IsCoveredByAPopup() const;
  void Close();
  telemetry::GuiPlace GuiSource() const;

  ToolTipSource source = ToolTipSource::Meta;
  engine::OptionalRef<engine::Camera> worldCamera;
  std::map<TooltipType, engine::Ref<TooltipView>> tooltipTemplets;
  audio::SoundEventReference shownSound;
  audio::SoundEventReference hideSound;
  bool noAudio = false;

  engine::Ref<ToolTipCanvas> toolTipCanvas;
  engine::Ref<TooltipView> currentTooltip;
  TooltipData current;
  std::vector<engine::Ref<engine::Component>> popupsBehind;
  bool tooltipCreatedThisFrame = false;
  Debounce showTooltipDebounce{200};
};

}  // namespace ui
