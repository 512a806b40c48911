#pragma once

#include "engine/math/vectors.h"
#include "kit/popup.h"

namespace ui {
class SwipeDetector;
}

namespace areas {

// The carousel's arrows, and the swipes that do the same.
class AreaCarouselPopupView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<AreaCarouselPopupView>& type);

  void SetScrollButtonsActive(bool hasPrevious, bool hasNext);

  base::Signal<> PreviousAreaButtonPressed;
  base::Signal<> NextAreaButtonPressed;

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override { buttonsPressPauseTimer -= seconds; }

 private:
  void OnSwiped(engine::Vec3 direction);

  engine::Ref<engine::Button> buttonPreviousArea;
  engine::Ref<engine::Button> buttonNextArea;
  engine::Ref<ui::SwipeDetector> swipeDetector;
  // A swipe that ends on an arrow must not turn two postcards.
  float buttonsPressPauseTimer = 0;
};

// Leafs through the reachable areas. It has only the controls: what slides is the home screen's own postcard.
class AreaCarouselPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<AreaCarouselPopup>& type);
  static engine::Ref<AreaCarouselPopup> Open();

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void Turn(int32_t by);
  void OnViewedAreaChanged();

  engine::Ref<AreaCarouselPopupView> view;
  int32_t currentlyViewingAreaIndex = 0;
};

}  // namespace areas
