/*
 * Keeps a directory of names and levels that requests fill from the server and that User reads
 * without waiting. An entry stays until a later answer overwrites it, so callers request first and
 * read afterwards. Failures are logged where the server is asked, and the callers above decide
 * whether to retry or swallow them.
 */
#include "features/teams/guilds/duvedodoz_users.h"

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "engine/core/frames.h"
#include "engine_support/coroutines/waits.h"
#include "features/profile/player_name_service.h"
#include "features/teams/guilds/guilds_service.h"
#include "kit/server_call.h"
#include "sdk/host/identity_provider.h"

namespace teams {

using framework::Log;

base::Task<> DuvedodozUsers::TryRequestDuvedodozUsers(std::vector<base::Id> ids) {
  constexpr float longestWaitSeconds = 6;
  const base::Task<> answer = RequestTwiceIfNeeded(std::move(ids));
  // The requests go on after the wait below has ended, when nobody awaits their failure any more.
  // A late answer still fills the directory.
  kit::IgnoreFailure(answer);
  try {
    const std::vector<base::Task<>> ends{answer, engine::Frames::RealDelay(longestWaitSeconds, life.Token())};
    co_await base::WhenAny(ends);
  } catch (const kit::ServerError&) {
    // It is logged, and the next request asks again.
  }
}

base::Task<> DuvedodozUsers::RequestTwiceIfNeeded(std::vector<base::Id> ids) {
  try {
    co_return co_await RequestDuvedodozUsers(ids);
  } catch (const kit::ServerError&) {
    // It is logged.
  }
  // The second attempt stands outside the try, so its failure does reach the caller.
  co_await RequestDuvedodozUsers(ids);
}

base::Routine DuvedodozUsers::Start() {
  co_yield engine_support::WaitForServices<GuildsService, sdk::IIdentityProvider>();
}

base::Task<> DuvedodozUsers::RequestDuvedodozUsers(std::vector<base::Id> ids) {
  std::vector<int64_t> valid;
  std::vector<std::string> invalid;
  for (const base::Id id : ids) {
    if (id.IsValid()) {
      valid.push_back(id.Value);
    } else {
      invalid.push_back(base::TextOf(id));
    }
  }
  if (!invalid.empty()) {
    Log::Warning("DuvedodozUsers: RequestDuvedodozUsers with invalid coreuserids: " + base::Join(invalid, ", "));
  }
  if (valid.empty()) co_return;

  try {
    const std::vector<TeamMemberDto> users = co_await guilds.GetTeamMemberDtoFromCuids(valid);
    // Only players in the answer are written. One whom the server leaves out keeps the entry from
    // before, if there was one.
    for (const TeamMemberDto& user : users) {
      const base::Id id{user.coreUserId};
      directory[id] = {id, user.ostrelName.value_or(""), user.level};
    }
  } catch (const kit::ServerError& error) {
    Log::Warning("DuvedodozUsers: solitaire users. Error code: " + base::TextOf(error.result.ErrorType));
    throw;
  }
}

DuvedodozUser DuvedodozUsers::User(base::Id id) const {
  const auto found = directory.find(id);
  if (found != directory.end()) return found->second;
  // The directory was asked first, so once the server has told about the player, that entry is
  // given rather than the local name and level.
  return id.Value == Services::Identity().GetCoreUserId() ? CurrentUser() : DuvedodozUser{id};
}

DuvedodozUser DuvedodozUsers::CurrentUser() const {
  return {{Services::Identity().GetCoreUserId()},
          Services::PlayerName().PlayerName(),
          Services::LevelProgression().LevelIndex()};
}

void AddOnce(std::vector<base::Id>& ids, base::Id id) {
  if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
}

}  // namespace teams
