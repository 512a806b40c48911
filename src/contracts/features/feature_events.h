#pragma once
// What one feature tells others, such as the team feed and the treat trail, that need not know it. Each stands in its
// publisher's namespace, and carries plain values only. An event that only its own feature hears stays in its folder.

#include <cstdint>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/id.h"
#include "contracts/progression/task_id.h"
#include "rules/economy/item_type.h"

namespace areas {

struct TaskCompletedEvent {
  progression::TaskId TaskId;
  // In energy.
  int32_t Cost = 0;
};

struct AreaCompletedEvent {
  // Of the finished area, from 0.
  int32_t AreaIndex = 0;
  std::string FinishedAreaName = {};
  std::string NewAreaName = {};
};

}  // namespace areas

namespace card_backs {

struct CardBackUnlockedEvent {
  rules::ItemType CardBackType{};
};

struct CardBackEquippedEvent {
  rules::ItemType CardBackType{};
};

}  // namespace card_backs

namespace teams {

ENUM(TeamChangeType, Joined = 0, Left = 1)

struct TeamMembershipChangedEvent {
  base::Id TeamId;
  TeamChangeType ChangeType{};
};

}  // namespace teams

namespace profile {

struct PlayerNameModified {
  std::string OldName;
  std::string NewName;
};

}  // namespace profile

namespace tournaments {

ENUM(TournamentType, None = 0, WeeklyChallenge = 1, WeeklyLeagues = 2)
ENUM(RankUpdateReason, player_got_stars = 0, bot_update = 1, player_login = 2)

struct LeaderboardPlayerRankUpdatedEvent {
  int32_t RankOld = 0;
  int32_t RankNew = 0;
  int32_t Stars = 0;
  tournaments::RankUpdateReason RankUpdateReason{};
  tournaments::TournamentType TournamentType{};
};

struct WeeklyLeaderboardFinishedEvent {
  tournaments::TournamentType TournamentType{};
  int64_t TournamentId = 0;
  bool HasPlayerJoinedTournament = false;
  int32_t FinalPlayerRank = 0;
  std::vector<int32_t> FinalStarCounts = {};
};

}  // namespace tournaments

namespace end_of_content {

struct EndOfContentTournamentStartedEvent {};
// Its reward is about to be shown. Rank, score and round are still there; the next one counts its rounds from 1.
struct EndOfContentTournamentRewardedEvent {};

}  // namespace end_of_content

namespace chase {

// The player leaves a chase that they have won.
struct EpisodeChaseTournamentFinishedEvent {
  int32_t Rank = 0;
};

}  // namespace chase

namespace race {

struct EpisodeRaceTournamentFinishedEvent {
  int32_t PlayerRank = 0;
  int32_t Tier = 0;
};

}  // namespace race

namespace quests {

struct QuestMilestoneCompletedEvent {
  int64_t NumericQuestId = 0;
  int32_t MilestoneIndex = 0;
  int32_t MilestoneCount = 0;
};

}  // namespace quests

namespace bubblegum {

struct BubblegumEventMilestoneCompletedEvent {
  int32_t MilestoneIndex = 0;
};

}  // namespace bubblegum

namespace digging {

// A tap has spent a spoon. The last stage's event is economy::DiggingEventLastStageCompletedEvent.
struct DiggingEventChocolateTappedEvent {};

}  // namespace digging

namespace dice {

// A die was spent.
struct DiceRolledEvent {};
// The last milestone is reached.
struct DiceRollCompletedEvent {};

}  // namespace dice

namespace stickers {

struct StickerCollectionSetCompletedEvent {
  std::string TitleKey;
};

struct StickerCollectionCapstoneEvent {};

}  // namespace stickers

namespace globe_trotting {

struct GlobeTrottingCompletedEvent {
  bool IsHardMode = false;
};

}  // namespace globe_trotting

namespace tower {

struct DeredIrUravediFloorCompleteEvent {
  // The one that the climb stands on now.
  int32_t Floor = 0;
};

}  // namespace tower
