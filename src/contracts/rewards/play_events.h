#pragma once

namespace rewards {

// The play popup has opened or has been dismissed. The out-of-coins popup also publishes it as it closes.
struct PlayPopupControllerOpenEvent {
  bool Closing = false;
};

// What entering a level costs may have changed.
struct UpdateEntryCost {};

}  // namespace rewards
