/*
 * Ties the tutorial settings to their JSON names, with the invitation's timings as a nested
 * object.
 */
#include "player_data/settings/ftue_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(FtueSettings);

DESCRIBE(InvitationSettings) {
  type.FIELD(WaitForEnvelopeCardIntroDuration).FIELD(WaitForEnvelopeInvitationDuration);
  type.FIELD(TicketZoomAndTurnDuration);
}

DESCRIBE(FtueSettings) {
  type.FIELD(FakePlayerNames);
  type.FIELD(MinTimeToWaitForTapInTextTutorialMessages).FIELD(LongMinTimeToWaitForTapInTextTutorialMessages);
  type.FIELD(MaxPostcardTutorialShown).FIELD(MaxUndoTutorialShown).FIELD(MaxCoinRewardTutorialShown);
  type.FIELD(MaxOneTaskLeftPostcardTutorialShown).FIELD(MaxMissedHoldSlotTutorialShown);
  type.FIELD(HoldSlotMissTutorialLevelMin).FIELD(HoldSlotMissTutorialLevelMax).FIELD(HoldSlotMissTutorialLevelOnFirst);
  // InvitationSettings has its own description, so an override may name one of its members. The
  // others keep their values: setting only TicketZoomAndTurnDuration leaves the intro at 3
  // seconds.
  type.FIELD(tournamentsUnlockLevelIndex).FIELD(InvitationSettings);
}

}  // namespace player_data
