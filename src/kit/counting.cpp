/*
 * Lets a feature count events as they are shown, yet have its count complete when a win is booked,
 * and hear the outcome of a level once. The returned subscription holds all the listening, so the
 * counting ends with it.
 */
#include "kit/counting.h"

#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "framework/disposables.h"
#include "session/win_booking.h"

namespace kit {

base::Subscription ListenToCount(framework::IEventBus& bus, framework::EventHandler count) {
  struct Listener {
    framework::CompositeDisposable subscriptions;
    base::Subscription asShown;
  };
  const auto listener = std::make_shared<Listener>();
  // The handlers hold a reference and not the shared pointer: the listener owns their
  // subscriptions, and would otherwise keep itself alive.
  base::Subscription& asShown = listener->asShown;

  asShown = bus.Listen(count);
  listener->subscriptions +=
      bus.Listen<session::LastCallToCountEvent>([count, &asShown](const session::LastCallToCountEvent& call) {
        // This ends first, so that what is shown later is not counted again. Of 5 events with 2
        // held back, 3 were heard as shown and 2 are heard here.
        asShown.Dispose();
        for (const framework::AnyEvent& event : call.HeldBack) {
          if (&event.type == &count.Type()) count(event.message);
        }
      });
  listener->subscriptions += bus.Listen<session::GameRoundIdCreatedEvent>([&bus, count, &asShown] {
    // Without a last call the former subscription still stands, and two would count each event
    // twice.
    asShown.Dispose();
    asShown = bus.Listen(count);
  });
  return base::Subscription([listener] {
    listener->subscriptions.Dispose();
    listener->asShown.Dispose();
  });
}

base::Subscription ListenForTheOutcome(framework::IEventBus& bus,
                                       std::function<void(const session::EndGameData&)> count) {
  constexpr auto win = levels::FinishedGameReasonType::Win;
  const auto subscriptions = std::make_shared<framework::CompositeDisposable>();
  *subscriptions += bus.Listen<session::GameEndEvent>([count](const session::GameEndEvent& end) {
    // A win is left to this event and every other reason to the next one, so an outcome that both
    // report counts once.
    if (end.Data->Reason == win) count(*end.Data);
  });
  *subscriptions +=
      bus.Listen<session::EndOfLevelRewardsGivenEvent>([count](const session::EndOfLevelRewardsGivenEvent& end) {
        if (end.EndGameData->Reason != win) count(*end.EndGameData);
      });
  return base::Subscription([subscriptions] { subscriptions->Dispose(); });
}

}  // namespace kit
