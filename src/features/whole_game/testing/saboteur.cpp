/*
 * Makes one chosen participant in a level's start and end throw in place of its work. The
 * constructor numbers the level features and swaps the chosen one for a FailingFeature, then
 * subscribes a handler of its own for each event on the listeners' bus and on the bus of the
 * tracking rows. When such an event comes, that handler runs first, numbers the handlers behind it
 * and exchanges the victim before its turn. Both ways count through IsVictim, so a number depends
 * on the order in which names first turn up.
 */
#include "features/whole_game/testing/saboteur.h"

#include <fmt/format.h>

#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "framework/context/context.h"
#include "framework/events/bus_decorators.h"
#include "rules/events/view_events.h"
#include "session/win_booking.h"
#include "telemetry/tracking_event_forwarder.h"

namespace whole_game {
namespace {

using framework::EventBus;
using framework::EventHandler;
using session::LevelFeature;

// The game has no door to these private members. An explicit instantiation may name them.
template <class Key, auto Member>
struct Door {
  // Defined once the explicit instantiation below names a member, and found through the key's type
  // alone. The return type is deduced, so each instantiation has to stand before the functions
  // that call Open.
  friend constexpr auto Open(Key) { return Member; }
};

struct BusOfContext {
  friend constexpr auto Open(BusOfContext);
};
template struct Door<BusOfContext, &framework::Context::eventBus>;

struct DecoratedBus {
  friend constexpr auto Open(DecoratedBus);
};
template struct Door<DecoratedBus, &framework::EventBusDecorator::eventBus>;

struct HandlersOfBus {
  friend constexpr auto Open(HandlersOfBus);
};
template struct Door<HandlersOfBus, &EventBus::genericHandlers>;

struct BusOfTrackingRows {
  friend constexpr auto Open(BusOfTrackingRows);
};
template struct Door<BusOfTrackingRows, &telemetry::TrackingEventForwarder::internalSubscriptions>;

struct LevelFeatures {
  friend constexpr auto Open(LevelFeatures);
};
template struct Door<LevelFeatures, &rewards::FeatureHook<LevelFeature, int>::hooks>;

EventBus& BusOfListeners() {
  auto& context = dynamic_cast<framework::Context&>(framework::GlobalContext::Get());
  framework::IEventBus* bus = &*(context.*Open(BusOfContext()));
  // Peels off one decorator after another, since the handler lists belong to the innermost bus. If
  // that is no EventBus, the cast after the loop throws.
  while (auto* decorator = dynamic_cast<framework::EventBusDecorator*>(bus)) {
    bus = &*(decorator->*Open(DecoratedBus()));
  }
  return dynamic_cast<EventBus&>(*bus);
}

template <class Event>
std::vector<EventHandler>& HandlersOf(EventBus& bus) {
  return *(bus.*Open(HandlersOfBus())).at(framework::EventType::Of<Event>().Index());
}

[[noreturn]] void Fail() {
  throw base::Error(Saboteur::message);
}

struct FailingFeature : LevelFeature {
  explicit FailingFeature(LevelFeature& victim) : LevelFeature(victim.Where()) {
    // Only the pointer leaves the list. The victim itself is not destroyed.
    std::erase(*Open(LevelFeatures()), &victim);
  }

  void OnLevelOpening(const session::CoreSceneLevelData&) override { Fail(); }
  bool OffersCardPack() const override { Fail(); }
  base::Routine PlayBeforeTheWin() override {
    // The yield makes this a coroutine, so the failure comes a frame later out of the running
    // routine, not from the call that creates it.
    co_yield base::nextFrame;
    Fail();
  }
  void OnGameFinished(const session::EndGameData&) override { Fail(); }
  bool CollectsStars() const override { Fail(); }
  int32_t PiggyBankCoinsFor(int32_t, session::FinishedGameReasonType) const override { Fail(); }
  int32_t WinCrowns(session::FinishedGameReasonType) const override { Fail(); }
  int32_t EndOfContentRound() const override { Fail(); }
  void AddWinTokens(session::EndGameData&, int32_t) const override { Fail(); }
};

}  // namespace

Saboteur::Saboteur(int victim) : victim(victim) {
  for (LevelFeature* feature : LevelFeature::All()) {
    // The running number keeps two features of the same class apart. With equal names IsVictim
    // would pass over the second.
    const std::string name = fmt::format("level feature {}, {}", participants.size(), base::NameOf(typeid(*feature)));
    if (IsVictim(name)) failingFeature = std::make_unique<FailingFeature>(*feature);
  }
  EventBus& rows = Services::GetService<telemetry::TrackingEventForwarder>().*Open(BusOfTrackingRows());
  LieInWait(BusOfListeners(), "listener");
  LieInWait(rows, "tracking row");
}

Saboteur::~Saboteur() = default;

void Saboteur::LieInWait(EventBus& bus, const std::string& kind) {
  LieInWaitFor<session::GameRoundIdCreatedEvent>(bus, kind);
  LieInWaitFor<session::GameStartEvent>(bus, kind);
  LieInWaitFor<session::LastCallToCountEvent>(bus, kind);
  LieInWaitFor<levels::LevelProgressionUpdatedEvent>(bus, kind);
  LieInWaitFor<session::GameEndTrackingEvent>(bus, kind);
  LieInWaitFor<session::GameEndEvent>(bus, kind);
  LieInWaitFor<session::UnusedCardsCoinsRewarded>(bus, kind);
  LieInWaitFor<session::RewardFlowStartedEvent>(bus, kind);
  LieInWaitFor<rules::EndGameSequenceLoadedMetaEvent>(bus, kind);
  LieInWaitFor<session::EndOfLevelRewardsGivenEvent>(bus, kind);
}

// As the first to hear of the event, so that those who subscribe in the level are there too. A publish walks the very
// list that is changed here.
template <class Event>
void Saboteur::LieInWaitFor(EventBus& bus, const std::string& kind) {
  subscriptions += bus.Listen<Event>([this, &bus, kind] {
    std::vector<EventHandler>& handlers = HandlersOf<Event>(bus);
    // Place 0 is this handler itself. So "listener 3" is handlers[3], the third of the others.
    for (size_t turn = 1; turn < handlers.size(); ++turn) {
      if (!IsVictim(fmt::format("{} {} of {}", kind, turn, base::NameOf(typeid(Event))))) continue;
      replaced.push_back(std::exchange(handlers[turn], EventHandler::For<Event>(&Fail)));
    }
  });
  // Brings the last handler to the front and keeps the order of the rest: [a, b, own] becomes
  // [own, a, b].
  std::ranges::rotate(HandlersOf<Event>(bus), HandlersOf<Event>(bus).end() - 1);
}

bool Saboteur::IsVictim(std::string participant) {
  // An event that comes again in a later level brings known names, which are neither counted nor
  // replaced twice. With victim 4 the fifth new name is hit, and with nobody, which is -1, none
  // is.
  if (std::ranges::count(participants, participant) > 0) return false;
  participants.push_back(std::move(participant));
  return std::ssize(participants) - 1 == victim;
}

}  // namespace whole_game
