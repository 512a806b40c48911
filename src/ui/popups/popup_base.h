#pragma once

#include <functional>
#include <vector>

#include "engine/core/component.h"
#include "ui/popups/popup_settings.h"

namespace engine {
class Button;
class CanvasGroup;
class Image;
}  // namespace engine

namespace ui {

// The frame around every popup: it dims what is behind, and fades the popup in and out.
class PopupBase : public engine::Component {
 public:
  static constexpr float animationSeconds = 0.2f;

  static void Describe(base::Describing<PopupBase>& type);

  engine::Ref<engine::SceneObject> PopupContentHolder() const { return popupContent; }
  // The popup's own object.
  engine::Ref<engine::SceneObject> PopupContentRoot() const;
  // Those that were opened after it.
  std::vector<engine::Ref<engine::Component>> PopupsInFront() const;
  engine::Ref<engine::Image> BackgroundOverlayImage() const { return backgroundOverlayImage; }
  engine::Ref<engine::Button> TapToCloseButton() const { return tapToCloseButton; }

  void SetPopupSettings(PopupSettings value) { popupSettings = value; }
  void Show(std::function<void()> onShown);
  void Hide(std::function<void()> onHidden);
  bool IsHiding() const { return isHiding; }

 protected:
  void OnLateUpdate(float seconds) override;

 private:
  base::Routine Animate(bool hides, std::function<void()> onFinished);
  void Pose(float alpha, float pulse);
  // Of what is behind, from 0 to 1.
  float Darkness() const;
  float DarknessInFront() const;

  engine::Ref<engine::SceneObject> popupContent;
  engine::Ref<engine::Image> backgroundOverlayImage;
  engine::Ref<engine::Button> tapToCloseButton;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::CanvasGroup> shade;
  PopupSettings popupSettings;
  bool isHiding = false;
};

// Whether an open popup dims what is behind it, and isn't on its way out.
bool DimsWhatIsBehind(const engine::Ref<engine::Component>& popup);

}  // namespace ui
