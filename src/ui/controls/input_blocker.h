#pragma once

#include <functional>
#include <string_view>

#include "base/subscription.h"
#include "engine/core/object.h"

namespace engine_support {
class InputBlockView;
}

namespace ui {

// Swallows every touch from its construction until it is disposed or goes. Each has its own view: none is counted.
class InputBlocker final : public virtual base::IDisposable {
 public:
  InputBlocker();
  InputBlocker(const InputBlocker&) = delete;
  ~InputBlocker() override;

  void BlockInput();
  void AllowInput();
  // `done` runs at the disposal.
  InputBlocker& WithClickHandler(std::string_view tapInfo, std::function<void()> onTap, std::function<void()> done);
  // A tap makes the game fast until then.
  InputBlocker& WithTapToSpeedupHandler(std::function<void()> onTap = {}, std::function<void()> done = {});
  // The words make way for something that stands in the lower middle.
  InputBlocker& WithWordsAside();
  void Dispose() override;

 private:
  engine::Ref<engine_support::InputBlockView> inputBlockerView;
  std::function<void()> onDone;
};

}  // namespace ui
