// How the tournaments join the game: their services, their sections of the server's record, their reminder.

#include "device/reminders/reminder.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "features/tournaments/screens/leaderboard_moments.h"
#include "features/tournaments/screens/streaks_popup.h"
#include "framework/context/registration.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace tournaments {
namespace {

using namespace player_data;

// Each tournament gets its own saved data and settings but the same clock, so both judge their
// start and end by one time.
const framework::ServiceGroup weekly("tournaments/weekly", [](framework::Registration& game) {
  const auto& clock = game.Get<base::ITimeProvider>();
  game.Add<StarTournament>(game.Saved<StarTournamentUserData>(), Settings::StarTournament(), clock);
  game.Add<LeaguesTournamentService>(game.Saved<LeaguesTournamentUserData>(), Settings::LeaguesTournament(), clock);
});

// The provider is built from the two tournaments, so they must be registered for these Get calls
// to find them.
const framework::ServiceGroup services("tournaments", [](framework::Registration& game) {
  game.Add<ActiveTournamentProvider>(game.Get<StarTournament>(), game.Get<LeaguesTournamentService>());
  game.Add<ILocalLeaderboardService, LocalLeaderboardService>(game.Saved<LocalLeaderboardUserData>());
  game.Add<LeaderboardMoments>();
  game.Add<hud::IStreaksInformation, StreaksInformation>();
});

std::optional<StarTournamentUserDataDto> StarsToDto(const StarTournamentUserData& data) {
  auto section = SameMembers<StarTournamentUserDataDto>(data);
  // The seed sits one level deeper in the saved data than in the section, so it is copied by hand
  // here and put back in StarsFromDto.
  section.seed = data.randomSeed.seed;
  return section;
}

StarTournamentUserData StarsFromDto(const StarTournamentUserDataDto& section, StarTournamentUserData local) {
  auto data = SameMembers<StarTournamentUserData>(section);
  // Which rank has been paid is remembered per tournament. With the same id on both sides the
  // local mark is kept, so that loading the server's section does not forget a payment made here.
  // With different ids the local mark belongs to another tournament and is dropped.
  if (local.tournamentId == data.tournamentId) data.paidRank = local.paidRank;
  data.randomSeed = {section.seed};
  return data;
}

std::optional<LeaguesTournamentUserDataDto> LeaguesToDto(const LeaguesTournamentUserData& data) {
  return SameMembers<LeaguesTournamentUserDataDto>(data);
}

LeaguesTournamentUserData LeaguesFromDto(const LeaguesTournamentUserDataDto& section, LeaguesTournamentUserData local) {
  auto data = SameMembers<LeaguesTournamentUserData>(section);
  // The past weeks are kept from this device whatever the section says. They are put in before
  // Check, so that it sees the complete data.
  data.LastWeeks = std::move(local.LastWeeks);
  data.Check();
  return data;
}

const ServerSectionOf starsSection(&AllPlayerDataDto::starTournamentUserDataDto, &StarsToDto, &StarsFromDto);
const ServerSectionOf leaguesSection(&AllPlayerDataDto::leaguesTournamentUserDataDto, &LeaguesToDto, &LeaguesFromDto);

// Relies on the tiers being declared from lowest to highest. In Silver, rank 3 leads to Gold and
// gives Promoting, rank 8 leads to Bronze and gives Demoting, and rank 5 stays and gives Hype.
// Diamond has its own text for staying, Hype2.
std::string_view ReminderFor(int32_t rank, LeagueTier league) {
  const LeagueTier next = Services::LeaguesTournament().NextLeague(rank);
  if (next > league) return "LocalNotifications.Events.WeeklyLeagues.Promoting";
  if (next < league) return "LocalNotifications.Events.WeeklyLeagues.Demoting";
  if (league == LeagueTier::Diamond) return "LocalNotifications.Events.WeeklyLeagues.Hype2";
  return "LocalNotifications.Events.WeeklyLeagues.Hype";
}

const device::Reminder lastDay(device::ReminderOrder::Leagues, [](device::IReminderPlan& plan) {
  const LeaguesTournamentService& week = Services::LeaguesTournament();
  // A week can be over and still count as started while its result waits to be shown, so both are
  // asked.
  if (!week.IsTournamentStarted() || week.Time().IsOver()) return;
  // Now plus the remaining time is the end of the week, and the reminder falls a day before it.
  // With 30 hours left that is in 6 hours.
  plan.Safe(ReminderFor(week.PlayerRank(), week.CurrentLeague()), (plan.Now() + week.Time().Remaining()).AddDays(-1));
});

}  // namespace
}  // namespace tournaments
