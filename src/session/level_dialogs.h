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

struct EndGameData;

class WinDialog {
 public:
  explicit WinDialog(std::shared_ptr<EndGameData> data);

  void PlayAnimationPart1(int32_t stockCoins, engine::Vec3 stockCenter) const;
  void TriggerPopupShownOrHiddenAudioEvent(bool isShown) const;
  framework::IAsync<> ShowCompletedInfo() const;
  framework::IAsync<> Collect() const;

 private:
  std::shared_ptr<EndGameData> data;
};

int64_t GameRoundIdOfOpenWinPopup();

void ShowLosePopup(std::shared_ptr<EndGameData> data, std::function<void()> continueAction);
void ClearLosePopupContinueAction();
void CloseLosePopup();

using PlayPopupAnswer = std::function<void(ui::ConfirmationStatus, std::shared_ptr<levels::StartingGameOptions>)>;
void OpenPlayPopupForRetry(PlayPopupAnswer onClosed);

framework::IAsync<> PrepareToSpend(rules::Currency cost, ui::TooltipOrigin origin);
bool IsTimeLimitedFreeEntryActive();

}  // namespace session
