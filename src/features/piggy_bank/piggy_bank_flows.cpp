/*
 * Plays the popups due after a level, either the last chance or the news with its offer, and marks
 * the news as told once they are hidden and no purchase is running.
 */
#include "features/piggy_bank/piggy_bank_flows.h"

#include "engine/core/frames.h"
#include "features/piggy_bank/piggy_bank_popups.h"

namespace piggy_bank {
namespace {

base::Task<> TellAndOffer(PiggyTransitionData news, base::CancelToken token) {
  const auto popup = PiggyBankPopupUpgrade::Open(news);
  // Taken before the first wait, while the popup is certainly still there to ask.
  const base::Task<> hidden = popup->HideCompletion();
  co_await popup->HideInitiation().WithCancellation(token);
  // A bank that is still full leads to the offer only if the player pressed the open button.
  const bool isWanted = news.Transition != PiggyTransition::StillFull || popup->IsMainPopupRequested();
  co_await hidden.WithCancellation(token);
  if (!isWanted) co_return;
  co_await PiggyBankPopup::Open()->HideCompletion().WithCancellation(token);
}

}  // namespace

base::Task<> PiggyBankFlow::Execute(base::CancelToken token) {
  PiggyBankService& bank = Services::PiggyBank();
  if (bank.IsLastChance()) {
    co_await PiggyBankPopupLastChance::Open()->HideCompletion().WithCancellation(token);
  } else {
    co_await TellAndOffer(bank.UntoldNews().value(), token);
  }
  co_await engine::Frames::Until([&bank] { return !bank.IsPurchasing(); }, token);
  bank.OnNewsTold();
}

}  // namespace piggy_bank
