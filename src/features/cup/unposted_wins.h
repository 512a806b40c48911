#pragma once

#include <vector>

#include "framework/calendar/calendar_values.h"
#include "framework/persistence/persisted.h"

namespace cup {

struct UnpostedWin {
  static void Describe(base::Describing<UnpostedWin>& type);

  int32_t tokens = 0;
  base::UnixTimestamp wonAt;
  // The stage's total up to them, when they were last sent, or 0. It may have arrived, and only the answer been lost.
  int32_t sentTotal = 0;
};

struct UnpostedWinsData : framework::IClientOnlyData {
  static void Describe(base::Describing<UnpostedWinsData>& type);

  // The highest total that the server is known to have had in the stage that began then. A late answer tells less.
  base::UnixTimestamp stageStart;
  int32_t postedTotal = 0;
  std::vector<UnpostedWin> wins;
};

// The tokens that the server is not yet known to have. They outlast the game, and count only in the stage in which they
// were won.
class UnpostedWins : framework::ServiceWithPersistedData<UnpostedWinsData> {
 public:
  UnpostedWins();

  void Add(int32_t tokens, base::DateTime wonAt);
  // What the server has for the running stage. Wins that it contains are forgotten, and so are those of other stages.
  void Settle(const framework::DateTimeInterval& stage, int32_t total);
  int32_t Tokens() const;
  // The stage's new total, with all of them.
  int32_t TotalToSend();
};

}  // namespace cup
