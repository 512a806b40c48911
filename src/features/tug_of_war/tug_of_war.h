#pragma once
// The tug of war as its screens and the level see it. The participants are the player's team.

#include "base/time.h"
#include "contracts/economy/reward_type.h"
#include "contracts/services.h"
#include "features/tug_of_war/tug_of_war_settings.h"
#include "kit/competition/tournament.h"

namespace tug_of_war {

// What stands for a team. All but the first two name pictures.
struct TeamLooks {
  static const TeamLooks& Of(TeamType team);

  const char* teamKey;
  const char* characterKey;
  const char* character;
  const char* emblem;
  const char* bar;
  const char* card;
};

rules::ItemType ToItemType(TeamType team);

// How a war stands, or how it has ended.
struct WarStanding {
  static void Describe(base::Describing<WarStanding>& type);

  // A tie is the player's.
  bool IsPlayerTeamFirst() const { return teamScore >= opponentScore; }
  // Of all points; a half while there are none.
  float TeamShare() const;

  TeamType team = TeamType::TeamJack;
  TeamType opponentTeam = TeamType::TeamJack;
  int64_t teamScore = 0;
  int64_t opponentScore = 0;
  int64_t playerScore = 0;
  // Within the team.
  int32_t position = 0;
};

class ITugOfWarService : public virtual kit::ITournament {
 public:
  virtual bool Unlocked() const = 0;
  // Unlocked, and on one of its days.
  virtual bool IsEventAvailable() const = 0;
  // The player has joined, and the war has not been closed.
  virtual bool IsBattleOngoing() const = 0;
  virtual base::DateTime NextActivation() const = 0;
  virtual base::DateTime NextDeactivation() const = 0;

  virtual TeamType Team() const = 0;
  virtual WarStanding Standing() const = 0;
  virtual bool IsPlayerTeamRank(rules::CardRank rank) const = 0;
  economy::RewardType RewardType() const;

  // Only a war that has started, once.
  virtual void JoinTournament() = 0;
  // Only in a battle.
  virtual void AddPlayerScore(int32_t points) = 0;

  virtual bool InfoPopupShownOnce() const = 0;
  virtual void SetInfoPopupShownOnce() = 0;

  // In the level that is being played, with its stake.
  int32_t PlayerScoreCollectedInGameplay = 0;
};

// Also when the player joins.
struct TugOfWarStartedEvent {};
struct TugOfWarFinishedEvent {};

// Both are owed from a war's end on, even if they are empty. Their details are its WarStanding.
inline constexpr char owedPlacePrize[] = "TugOfWarPlace";
inline constexpr char owedTeamPrize[] = "TugOfWarTeam";

}  // namespace tug_of_war

SERVICE_GETTER(TugOfWar, tug_of_war::ITugOfWarService)
