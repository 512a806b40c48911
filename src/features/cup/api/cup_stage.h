#pragma once
// A cup's stages and who stands where in them, as the server has told it.

#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/id.h"
#include "framework/calendar/calendar_values.h"

namespace cup {

struct OstrelStageDto;
struct OstrelTournamentLeaderboardDto;

using base::Id;
using framework::DateTimeInterval;

// A wildcard stage is a second chance.
ENUM(CupStageType, Standard = 0, Wildcard = 1);

// The server spells its stages like this.
ENUM(CupStageName, QualificationRound1, QualificationRound2, KnockOut1, KnockOut2, SecondChance1, SecondChance2,
     SecondChance3, SecondChance4, QuarterFinals, SemiFinals, Finals);

struct CupParticipant {
  int64_t Id = 0;
  // Tokens.
  int32_t Value = 0;
  // 1 is the best.
  int32_t Rank = 0;
};

// A leaderboard, in the server's order.
struct CupParticipants {
  // Null for one who isn't listed. Their rank is the highest number that there is, and their value 0.
  const CupParticipant* Find(Id id) const;
  int32_t Rank(Id id) const;
  int32_t Value(Id id) const;
  // Highest first; equal values keep their order.
  std::vector<CupParticipant> OrderedByValue() const;
  std::vector<Id> Ids() const;

  std::vector<CupParticipant> entries{};
};

struct CupStageRankSpan {
  // Both ends are inside.
  bool InRank(int32_t rank) const { return StartRank <= rank && rank <= EndRank; }

  int32_t StartRank = 0;
  int32_t EndRank = 0;
};

struct CupStageTransition {
  Id ToStageId{};
  CupStageRankSpan RankSpan{};
};

// The last two stand in for the stage of a player who has none. Their id is 0, and all else is empty.
enum class CupStageKind { Stage, KnockedOut, NotJoined };

struct CupStage {
  static CupStage KnockedOut() { return {.Kind = CupStageKind::KnockedOut, .Name = "CupStageKnockedOut"}; }
  static CupStage NotJoined() { return {.Kind = CupStageKind::NotJoined, .Name = "CupStageNotJoined"}; }

  bool IsSecondChance() const { return StageType == CupStageType::Wildcard; }
  // What the last of the winning places holds; 0 while there is a place for everybody.
  int32_t TokensToQualify() const;

  CupStageKind Kind = CupStageKind::Stage;
  base::Id Id{};
  std::string Name{};
  CupStageType StageType = CupStageType::Standard;
  bool IsFinal = false;
  bool IsEntryPoint = false;
  DateTimeInterval ActivePeriod{};
  CupStageRankSpan WinningRankSpan{};
  std::vector<CupStageTransition> Transitions{};
  CupParticipants Participants{};
  // Of the group's leaderboard.
  std::string TrackingId{};
};

// Every answer of the server brings new stages; whoever holds an old one keeps it.
using CupStagePtr = std::shared_ptr<const CupStage>;

// Its name decides whether it is a second chance, and whether it is the final.
CupStage ToCupStage(const OstrelStageDto& dto);
CupParticipants ToCupParticipants(const OstrelTournamentLeaderboardDto& dto);
// Of two times in Unix milliseconds, each rounded down to its second.
DateTimeInterval ToInterval(int64_t startMilliseconds, int64_t endMilliseconds);

}  // namespace cup
