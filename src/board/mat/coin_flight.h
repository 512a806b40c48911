#pragma once

#include <cstdint>
#include <functional>

namespace ui {
struct CloudBurstGravitateSettings;
}

namespace board {

class CardController;

// Coins that fly from a card to the level's counter, which glitters and bounces while they arrive.
struct CoinFlight {
  // Where the counter is missing or not ready no coin flies, and the flight is over at once.
  void StartFrom(const CardController& card, const ui::CloudBurstGravitateSettings& settings) const;

  int64_t amount = 0;
  // What the counter counts to when the first coin arrives, unless the coins are no longer due by then.
  int64_t total = 0;
  std::function<bool()> isStillDue = {};
  bool hasExtraBurst = false;
  // Of several that follow each other, only the last ends the glitter.
  bool isLast = true;
  std::function<void()> onFinished = {};
};

}  // namespace board
