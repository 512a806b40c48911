#pragma once

#include <string>
#include <vector>

#include "contracts/settings.h"

namespace player_data {

// In seconds.
struct InvitationSettings {
  static void Describe(base::Describing<InvitationSettings>& type);

  float WaitForEnvelopeCardIntroDuration = 3;
  float WaitForEnvelopeInvitationDuration = 2;
  float TicketZoomAndTurnDuration = 0.5f;
};

// The pace of a new player's first hours.
struct FtueSettings : virtual base::Object {
  static void Describe(base::Describing<FtueSettings>& type);

  // For opponents that the game makes up.
  std::vector<std::string> FakePlayerNames;
  // Seconds before a tap may dismiss a tutorial's text.
  float MinTimeToWaitForTapInTextTutorialMessages = 0;
  float LongMinTimeToWaitForTapInTextTutorialMessages = 0;
  // How often each reminder shows at most.
  int64_t MaxPostcardTutorialShown = 0;
  int64_t MaxUndoTutorialShown = 0;
  int64_t MaxCoinRewardTutorialShown = 0;
  int64_t MaxOneTaskLeftPostcardTutorialShown = 0;
  int64_t MaxMissedHoldSlotTutorialShown = 0;
  // The first and the last level that remind of the hold slot.
  int64_t HoldSlotMissTutorialLevelMin = 0;
  int64_t HoldSlotMissTutorialLevelMax = 0;
  // Up to this level the reminder comes at the first missed chance, and not only at the fifth.
  int64_t HoldSlotMissTutorialLevelOnFirst = 0;
  int32_t tournamentsUnlockLevelIndex = 10;
  player_data::InvitationSettings InvitationSettings;
};

}  // namespace player_data

SETTINGS_GETTER(Ftue, player_data::FtueSettings)
