#include "player_data/sync/server_sections.h"

#include <algorithm>
#include <array>

#include "base/errors.h"

namespace player_data {
namespace {

// A later section may ask the game about an earlier one, as the collections do about the level.
constexpr std::array<std::string_view, 44> orderOfApplying{
    "DailyLoginCalendarUserData",
    "AreaProgressionUserData",
    "PlayerCustomizationData",
    "PlayerFtueData",
    "LevelProgressionData",
    "PlayerTutorialData",
    "QuestsUserData",
    "CollectionsUserData",
    "StarTournamentUserData",
    "LeaguesTournamentUserData",
    "OnFireUserData",
    "EpisodeRaceTournamentUserData",
    "EpisodeRaceEventUserData",
    "PiggyBankUserData",
    "SeasonPassUserData",
    "TugOfWarUserData",
    "EndOfContentUserData",
    "EndOfContentLevelProgressionData",
    "DiggingEventUserData",
    "PreRegistrationUserData",
    "RateUsUserData",
    "BubblegumEventUserData",
    "EpisodeChaseUserData",
    "FriendOMeterData",
    "TeamResourceRequestUserData",
    "BetupData",
    "OfferData",
    "CalendarOfferData",
    "CascadingOfferData",
    "DeredIrUravediData",
    "StickerCollectionData",
    "CoinRefillServiceUserData",
    "DiceRollUserData",
    "VuDaZuzuroUserData",
    "CurrentTeamUserData",
    "GlobeTrottingUserData",
    "CatchTheTrollUserData",
    "StarTournamentUserStatsData",
    "RavUriroTournamentData",
    "ZuradiZorodData",
    "DailyTasksUserData",
    "GooglePlayGamesAchievementsData",
    "TreatTrailUserData",
    "FreeRecoveryBundleData",
};

std::vector<ServerSection>& Sections() {
  static std::vector<ServerSection> sections;
  return sections;
}

}  // namespace

void ServerSection::Add(ServerSection section) {
  Sections().push_back(std::move(section));
}

const ServerSection* ServerSection::Find(const std::string& typeName) {
  const auto found =
      std::ranges::find(Sections(), typeName, [](const ServerSection& each) { return each.type().Name(); });
  return found == Sections().end() ? nullptr : &*found;
}

std::vector<std::string> ServerSection::TypeNames() {
  return {orderOfApplying.begin(), orderOfApplying.end()};
}

std::vector<const ServerSection*> ServerSection::All() {
  std::vector<const ServerSection*> ordered;
  for (const std::string_view name : orderOfApplying) {
    if (const ServerSection* section = Find(std::string(name))) ordered.push_back(section);
  }
  if (ordered.size() != Sections().size()) {
    throw base::InvalidOperationError("A section of the server record was added twice, or has no place in the order.");
  }
  return ordered;
}

}  // namespace player_data
