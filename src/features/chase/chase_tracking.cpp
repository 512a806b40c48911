/*
 * Reports the steps of a chase as generic events and builds the details that other events carry.
 * Each public Track function picks a trigger and its own values and passes them to one shared
 * function, which puts them at numbered positions and adds the level and the ids. The rank, wins
 * and time left are read from the running service, so a call has to come while these still
 * describe the chase in question.
 */
#include "features/chase/chase_tracking.h"

#include "features/chase/chase_settings.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"

namespace chase {
namespace {

// A value together with the name it gets in the list of positions.
struct Column {
  const char* name;
  telemetry::Argument value;
};

// Whether a record is about the whole event or one chase in it. The chase's id is sent for the
// latter.
enum class Of { Event, Chase };

int32_t Level() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

// The last position says which value stands where.
void Track(std::string_view trigger, const EpisodeChaseUserData& record, Of subject,
           const std::vector<Column>& values) {
  telemetry::Generic event("episode_chase", trigger);
  base::JsonObjectBuilder columnList;
  // Sets a value and notes its position in one go, so the list can't disagree with the event.
  const auto put = [&](size_t position, const Column& column) {
    event.At(position, column.value);
    columnList.Add(column.name, std::to_string(position));
  };
  size_t position = 1;
  put(position, {"level_ordinal", Level()});
  // The values follow the level from position 2 on. Position 13 and those after it are fixed, so
  // there is room for eleven.
  for (const Column& column : values) put(++position, column);
  // For an event as a whole, position 13 stays unset and is left out of the list.
  if (subject == Of::Chase) put(13, {"chase_id", record.joinedTournamentId.Value});
  put(14, {"event_id", record.joinedEventId.Value});
  event.At(15, columnList.ToString()).Track(Services::Tracking());
}

Column TimeLeft() {
  return {"time_left", Services::EpisodeChase().Time().Remaining()};
}

Column Position() {
  return {"position", Services::EpisodeChase().PlayerRank()};
}

Column Wins() {
  return {"wins", Services::EpisodeChase().PlayerValue()};
}

}  // namespace

void TrackChaseEventJoined(const EpisodeChaseUserData& record) {
  Track("event_start", record, Of::Event, {TimeLeft()});
}

void TrackChaseEventFinished(const EpisodeChaseUserData& record) {
  Track("event_end", record, Of::Event, {{"chases_started", record.numChasesStarted}});
}

void TrackChaseStarted(const EpisodeChaseUserData& record) {
  const EpisodeChaseSettings& settings = Settings::EpisodeChase();
  // With five players and 15 wins, position 2 holds 4, position 3 holds 15 and position 4 the time
  // left.
  Track("chase_start", record, Of::Chase,
        {{"opponents", settings.numPlayers - 1}, {"levels_needed_to_win", settings.chaseLevelsCount}, TimeLeft()});
}

void TrackChaseGameEnd(const EpisodeChaseUserData& record) {
  Track("gameround", record, Of::Chase, {{"gameround_id", telemetry::GetGameRoundId()}, Position(), Wins()});
}

void TrackChaseFinished(const EpisodeChaseUserData& record) {
  Track("chase_end", record, Of::Chase, {Position(), Wins()});
}

base::JsonObjectBuilder LevelDetails() {
  return base::JsonObjectBuilder().Add("level_ordinal", std::to_string(Level()));
}

base::JsonObjectBuilder EventDetails(int64_t eventId) {
  return LevelDetails().Add("event_id", std::to_string(eventId));
}

// Builds on the two functions above, so the order is level_ordinal, event_id, chase_id.
base::JsonObjectBuilder ChaseDetails(int64_t eventId, int64_t chaseId) {
  return EventDetails(eventId).Add("chase_id", std::to_string(chaseId));
}

// Takes everything from the result and nothing from the service, so it doesn't depend on the chase
// still being there.
std::string DetailsOf(const ChaseResult& result) {
  return base::JsonObjectBuilder()
      .Add("position", std::to_string(result.rank))
      .Add("event_id", std::to_string(result.eventId))
      .Add("chase_id", std::to_string(result.chaseId))
      .ToString();
}

}  // namespace chase
