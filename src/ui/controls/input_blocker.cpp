#include "ui/controls/input_blocker.h"

#include "contracts/services.h"
#include "engine/canvas/canvas.h"
#include "engine/core/loop.h"
#include "engine_support/highlights/overlay_views.h"
#include "ui/animation/game_speed_service.h"
#include "ui/localization/localization.h"

namespace ui {

InputBlocker::InputBlocker() {
  BlockInput();
}

InputBlocker::~InputBlocker() {
  engine::Guarded([this] { Dispose(); });
}

void InputBlocker::BlockInput() {
  // A popup in front of a lesson switches off all that has the lesson's orders.
  constexpr int aboveLessons = 910;
  if (!inputBlockerView) inputBlockerView = engine_support::InputBlockView::Create();
  inputBlockerView->Get<engine::Canvas>()->SetOrder(aboveLessons);
  inputBlockerView->Show();
}

void InputBlocker::AllowInput() {
  if (const auto view = std::exchange(inputBlockerView, nullptr)) view->Owner().Destroy();
}

InputBlocker& InputBlocker::WithClickHandler(std::string_view tapInfo, std::function<void()> onTap,
                                             std::function<void()> done) {
  onDone = std::move(done);
  inputBlockerView->ShowClickInfoText(tapInfo);
  inputBlockerView->OnClick = [earlier = inputBlockerView->OnClick, onTap = std::move(onTap)] {
    if (earlier) earlier();
    if (onTap) onTap();
  };
  return *this;
}

InputBlocker& InputBlocker::WithTapToSpeedupHandler(std::function<void()> onTap, std::function<void()> done) {
  const auto speedUp = [onTap = std::move(onTap)] {
    if (onTap) onTap();
    Services::GetService<IGameSpeedService>().SetGameSpeed(GameSpeed::FAST);
  };
  const auto slowDown = [done = std::move(done)] {
    if (done) done();
    if (auto* speed = Services::TryGetService<IGameSpeedService>()) speed->ResetGameSpeed();
  };
  return WithClickHandler(Localization::Get("General.RewardsPopup.TapToSkip"), speedUp, slowDown);
}

InputBlocker& InputBlocker::WithWordsAside() {
  inputBlockerView->MoveClickInfoTextAside();
  return *this;
}

void InputBlocker::Dispose() {
  AllowInput();
  if (const auto done = std::exchange(onDone, nullptr)) done();
}

}  // namespace ui
