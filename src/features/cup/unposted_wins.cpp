/*
 * Keeps wins in the saved data until the server's total shows that they have arrived. Add stores a
 * win, TotalToSend stamps each win with the running total up to it, and Settle compares those
 * stamps with the server's answer. Sending totals rather than single wins means that a repeated
 * send doesn't count tokens twice.
 */
#include "features/cup/unposted_wins.h"

#include <algorithm>

#include "base/believable.h"
#include "contracts/services.h"
#include "player_data/saves/player_data_service.h"

namespace cup {

DESCRIBE(UnpostedWin) {
  type.FIELD(tokens).FIELD(wonAt).FIELD(sentTotal);
}
LIMITS(UnpostedWin, {"tokens", 0, base::greatestAmount}, {"sentTotal", 0, base::greatestAmount});

DESCRIBE(UnpostedWinsData) {
  type.FIELD(stageStart).FIELD(postedTotal).FIELD(wins);
}
LIMITS(UnpostedWinsData, {"postedTotal", 0, base::greatestAmount});

UnpostedWins::UnpostedWins()
    : ServiceWithPersistedData(
          Services::GetService<player_data::IPlayerDataService>().GetPersistedData<UnpostedWinsData>()) {}

void UnpostedWins::Add(int32_t tokens, base::DateTime wonAt) {
  ModifyData([&](UnpostedWinsData& data) {
    data.wins.push_back({.tokens = tokens, .wonAt = base::UnixTimestamp::FromDateTime(wonAt)});
  });
}

void UnpostedWins::Settle(const framework::DateTimeInterval& stage, int32_t total) {
  UnpostedWinsData settled = Data();
  const auto stageStart = base::UnixTimestamp::FromDateTime(stage.Start);
  // A different start means another stage, whose total begins again at 0.
  if (std::exchange(settled.stageStart, stageStart) != stageStart) settled.postedTotal = 0;
  settled.postedTotal = std::max(settled.postedTotal, total);
  std::erase_if(settled.wins, [&](const UnpostedWin& win) {
    // With 300 posted, wins of 50 and 20 are stamped 350 and 370. An answer of 350 drops the first
    // and keeps the second. A stamp of 0 means never sent, so such a win stays.
    const bool hasArrived = win.sentTotal > 0 && win.sentTotal <= settled.postedTotal;
    return hasArrived || !stage.IsInInterval(win.wonAt.ToDateTime());
  });
  const bool isNews = settled.postedTotal != Data().postedTotal || settled.wins.size() != Data().wins.size();
  if (isNews) UpdatePersistedData(std::move(settled));
}

int32_t UnpostedWins::Tokens() const {
  int32_t sum = 0;
  for (const UnpostedWin& win : Data().wins) sum += win.tokens;
  return sum;
}

int32_t UnpostedWins::TotalToSend() {
  int32_t total = Data().postedTotal;
  ModifyData([&total](UnpostedWinsData& data) {
    for (UnpostedWin& win : data.wins) win.sentTotal = total += win.tokens;
  });
  return total;
}

}  // namespace cup
