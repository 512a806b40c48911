/*
 * Lives through one run: it stamps the start, watches the clock, follows the popup and settles the
 * result exactly once. Completing or disposing resolves the completion task that the controller
 * waits on, and the controller then calls Destroy. The scheduler's mutex links the popup to that
 * last step, as its bit stays set while the popup is followed.
 */
#include "features/offers/catalog/offer_model.h"

#include <fmt/core.h>

#include "contracts/services.h"
#include "engine/core/frames.h"
#include "features/offers/periods.h"
#include "framework/logging.h"
#include "ui/popups/popup_manager.h"

namespace offers::catalog {
namespace {

using framework::Log;

constexpr int32_t displayBit = 1;
constexpr float secondsBetweenLooks = 1;

}  // namespace

// The members are initialized in the order they are declared, so the scheduler is built from the
// stored offer and record, not from the emptied parameters.
OfferModel::OfferModel(OfferDefinition newOffer, std::shared_ptr<OfferRecord> newRecord)
    : offer(std::move(newOffer)),
      record(std::move(newRecord)),
      scheduler(offer.config->schedule->CreateScheduler(*record, Params())) {}

std::string OfferModel::ID() const {
  return fmt::format("{}_{}", Type(), record->Ordinal());
}

bool OfferModel::Initialize() {
  if (!OnInitialize()) {
    Log::Warning(fmt::format("[Offers] {} - Initialization failure!", ID()));
    return false;
  }
  Log::Info(fmt::format("[Offers] {} - Initialization success!", ID()));
  // A run taken up again keeps its first trigger time, so its countdown goes on and its start is
  // not tracked twice.
  if (!record->IsTriggered()) {
    record->Trigger(UnixNow());
    Track("offer_start");
  }
  // Comes after the stamp, from which expiry is worked out. A run that is already over completes
  // here without a delay.
  WatchForExpiry().Forget();
  return true;
}

base::Task<> OfferModel::WatchForExpiry() {
  const auto self = shared_from_this();
  while (!IsCompleted()) {
    if (scheduler->IsExpired()) co_return Complete(OfferStatus::Timeout);
    co_await engine::Frames::Delay(secondsBetweenLooks, cancellation.Token());
  }
}

engine::Ref<ui::IUILifecycle> OfferModel::Display() {
  if (lifecycle) return lifecycle;
  const std::shared_ptr<OfferPopupModel> popup = GetPopup();
  if (!popup) return {};
  lifecycle = ui::PopupManager::Instance().Open(popup);
  if (lifecycle) FollowPopup().Forget();
  return lifecycle;
}

base::Task<> OfferModel::FollowPopup() {
  const auto self = shared_from_this();
  scheduler->Mutex() |= displayBit;
  // Runs however the coroutine ends, and before self is released. Without it Destroy would go on
  // waiting for the bit.
  const base::Subscription release([this] {
    lifecycle = nullptr;
    scheduler->Mutex() &= ~displayBit;
  });
  Log::Info(fmt::format("[Offers] {} - Display!", ID()));
  const base::Task<> hidden = lifecycle->HideCompletion();

  co_await lifecycle->ShowCompletion().WithCancellation(destruction.Token());
  // Stamped when shown and again when hidden, so a cooldown counts from the closing, yet a time
  // remains if the game ends with the popup open.
  record->SetDisplayed(UnixNow());
  Track("offer_show");
  Services::EventBus().Publish(OfferDisplayedEvent{{self}});

  co_await hidden.WithCancellation(destruction.Token());
  record->SetDisplayed(UnixNow());
}

void OfferModel::Complete(OfferStatus status) {
  // The controller lets go of it inside this call.
  const auto self = shared_from_this();
  // The record is settled before tracking and before the controller is woken, so both see the
  // final status.
  if (!IsCompleted()) {
    Log::Info(fmt::format("[Offers] {} - Complete with {}!", ID(), base::TextOf(status)));
    record->Complete(status, scheduler->Expiry(UnixNow(), status));
    Track("offer_end");
  }
  completion.TrySetResult();
}

// Leaves the record unfinished, which is how the next Initialize of a controller finds it. After a
// completion the cancelled result has no effect.
void OfferModel::Dispose() {
  const auto self = shared_from_this();
  cancellation.Cancel();
  completion.TrySetCancelled();
}

base::Task<> OfferModel::Destroy(base::CancelToken gameEnds) {
  const auto self = shared_from_this();
  const auto isFree = [this] { return (scheduler->Mutex() & displayBit) == 0; };
  // The end of the game also ends this wait, and the cleanup below still runs. Cancelling
  // destruction last then releases a popup that is still being followed.
  co_await base::WasCancelled(engine::Frames::Until(isFree, gameEnds));
  OnDestroy();
  Dispose();
  destruction.Cancel();
  Log::Info(fmt::format("[Offers] {} - Disposed!", ID()));
}

}  // namespace offers::catalog
