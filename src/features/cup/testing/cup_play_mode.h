#pragma once
// A prepared cup, for tests and the gallery.

#include <string>
#include <vector>

#include "base/subscription.h"
#include "features/cup/cup_record.h"
#include "framework/calendar/calendar_values.h"

namespace cup {

struct RavUriroTournamentTestSettings {
  // Such as `TestCupJson()`.
  std::string ravUriroMockedCupJson{};
  // How long ago the cup began.
  framework::SerializableDayTime ravUriroProgress{};
  // 0 is the first place.
  int32_t ravUriroUserRank = 0;
  bool ravUriroUserHasAdvancedToNextStage = false;
  bool ravUriroUserIsKnockedOut = false;
  bool ravUriroUserNameSet = true;
  // Of these, the intro and the reward flags count.
  std::vector<RavUriroTournamentStageRecord> stageRecords{};
};

// Eleven stages in 26 days.
std::string TestCupJson();

// Does nothing unless devtools::UseRavUriroTournamentCustomPlayMode is on. It sets the clock's offset and the name at
// once, and the record's flags whenever a model gets ready, for as long as the answer is kept.
[[nodiscard]] base::Subscription InitializePlayMode(const RavUriroTournamentTestSettings& settings,
                                                    base::TimeSpan timeOffset = {});

}  // namespace cup
