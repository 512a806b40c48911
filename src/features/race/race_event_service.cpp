/*
 * Ties the race to a weekly schedule and keeps the saved record of the current window: its id,
 * whether the player has joined, and the wins by tier. The weekly base class reads that record
 * through Stored and starts or ends the event through the overridden hooks. Ending reaches into
 * the tournament service, and other code learns of both turns over the event bus. In the other
 * direction, finished races come in over the bus and are counted here.
 */
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "features/race/race.h"
#include "features/race/race_records.h"
#include "framework/context/registration.h"
#include "kit/waits.h"
#include "kit/weekly_event.h"

namespace race {

// Opens and closes the windows. A window that closes takes its race along, with no result unless it was won.
class EpisodeRaceEventService final : public IEpisodeRaceEventService,
                                      public framework::StartingService,
                                      public kit::WeeklyEvent,
                                      private framework::ServiceWithPersistedData<EpisodeRaceEventUserData> {
 public:
  EpisodeRaceEventService(framework::Persisted<EpisodeRaceEventUserData> data,
                          framework::Persisted<EpisodeRaceTournamentUserData> race, const base::ITimeProvider& time)
      : WeeklyEvent(Settings::EpisodeRaceEvent().scheduleConfig, time, kit::PastOccurrences({data, race})),
        ServiceWithPersistedData(data) {}

  int64_t Id() const override { return Schedule().Id(); }
  const framework::ITimedEvent& Time() const override { return Schedule(); }
  bool Unlocked() const override {
    // The level of the setting already counts: with 20 set, a player at ordinal 20 is in.
    return Services::LevelProgression().LevelOrdinal() >= Settings::EpisodeRaceEvent().eventAvailableFromLevel;
  }
  bool IsEventAvailable() const override { return Schedule().IsActiveNow() && Unlocked(); }
  bool HasPlayerJoinedEvent() const override { return Data().playerHasJoinedEvent; }
  void JoinEvent() override {
    ModifyData([](EpisodeRaceEventUserData& data) { data.playerHasJoinedEvent = true; });
  }

 private:
  base::Routine Start() override {
    co_yield kit::WaitForThePlayer();
    finishes = Services::EventBus().Listen<&EpisodeRaceEventService::CountAWin>(this);
  }

  bool IsUnlocked() const override { return Unlocked(); }
  Participation Stored() const override {
    return {Data().eventId.Value, Data().eventState == EpisodeRaceEventState::Started};
  }

  void StartEvent(int64_t eventId) override {
    // The whole record is replaced, so the joined flag and the win counts of an earlier window are
    // gone before listeners hear of the new one.
    UpdatePersistedData(EpisodeRaceEventUserData{.eventState = EpisodeRaceEventState::Started, .eventId = {eventId}});
    Services::EventBus().PublishToAll(EpisodeRaceEventStartedEvent{});
  }

  // Belongs before EndEvent, which stops the race: a completed streak would otherwise end without
  // its win.
  void OweThePrizes() override { Services::EpisodeRaceTournament().FinishIfWon(); }

  void EndEvent(int64_t /*rememberedId*/) override {
    UpdatePersistedData(EpisodeRaceEventUserData{});
    IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
    race.StopTournament();
    race.ResetTier();
    // Published last, so that listeners find the player no longer joined and the race already
    // stopped.
    Services::EventBus().PublishToAll(EpisodeRaceEventStoppedEvent{});
  }

  void CountAWin(const EpisodeRaceTournamentFinishedEvent& finish) {
    // Any rank but the first leaves the counts as they are.
    if (finish.PlayerRank != 1) return;
    ModifyData([&](EpisodeRaceEventUserData& data) { data.IncrementTournamentWinByTier(finish.Tier); });
  }

  base::Subscription finishes;
};

namespace {

const framework::ServiceGroup services("race/event", [](framework::Registration& game) {
  game.Add<IEpisodeRaceEventService, EpisodeRaceEventService>(game.Saved<EpisodeRaceEventUserData>(),
                                                              game.Saved<EpisodeRaceTournamentUserData>(),
                                                              game.Get<base::ITimeProvider>());
});

}  // namespace
}  // namespace race
