#pragma once

// The popups that a level opens.

#include <functional>
#include <memory>

#include "engine/math/vectors.h"
#include "framework/async/async.h"
#include "rules/economy/currency.h"
#include "ui/popups/confirmation_popup.h"
#include "ui/tooltips/tooltip.h"

namespace levels {
class StartingGameOptions;
}

namespace session {

using PlayPopupAnswer = std::function<void(ui::ConfirmationStatus, std::shared_ptr<levels::StartingGameOptions>)>;
void OpenPlayPopupForRetry(PlayPopupAnswer onClosed);

framework::IAsync<> PrepareToSpend(rules::Currency cost, ui::TooltipOrigin origin);
bool IsTimeLimitedFreeEntryActive();

}  // namespace session
