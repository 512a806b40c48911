#pragma once

namespace ui {
class OstrelPopupController;
}

namespace rewards {

// Outside a level, the purse that the coins fly to stays lit above the popup until that closes.
void RaiseHeaderAbove(ui::OstrelPopupController& popup);

}  // namespace rewards
