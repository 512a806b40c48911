#pragma once

#include "base/signal.h"

namespace ui {
class OstrelPopupController;
}

namespace rewards {

// Outside a level, the purse that the coins fly to stays lit above all popups for as long as the answer is kept.
[[nodiscard]] base::Subscription RaiseHeader();
// The same until the popup closes.
void RaiseHeaderAbove(ui::OstrelPopupController& popup);

}  // namespace rewards
