/*
 * Keeps the player's record of finished lessons and ties it, with the lesson settings, to the data
 * that is stored and loaded. The record is a plain list searched from the front, and the mark
 * methods keep it free of duplicates.
 */
#include "tutorials/tutorial_data.h"

#include <algorithm>

#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace tutorials {
namespace {

// Binds the record to its member in the data of the whole player.
const player_data::ServerSectionOf<PlayerTutorialData> section(&player_data::AllPlayerDataDto::playerTutorialDataDto);

}  // namespace

DESCRIBE(PlayerTutorialData) {
  type.FIELD(CompletedTutorials).FIELD(FreeNewCardsReceived).FIELD(PostcardTutorialShownCount);
  type.FIELD(UndoTutorialShownCount).FIELD(CoinRewardTutorialShownCount).FIELD(OneTaskLeftPostcardTutorialShownCount);
  type.FIELD(MissedHoldSlotTutorialShownCount).FIELD(LastDisplayedSeasonPassId);
}

bool PlayerTutorialData::HasFinished(std::string_view id) const {
  return std::ranges::count(CompletedTutorials, id) > 0;
}

bool PlayerTutorialData::MarkAsFinished(std::string_view id) {
  // A repeated mark keeps the id's first place in the order and reports no change.
  if (HasFinished(id)) return false;
  CompletedTutorials.emplace_back(id);
  return true;
}

bool PlayerTutorialData::UnmarkAsFinished(std::string_view id) {
  return std::erase(CompletedTutorials, id) > 0;
}

SETTINGS_SECTION(TutorialSettings);

DESCRIBE(TutorialSettings) {
  type.FIELD(amountOfScaledCoinsToGiveAtEntryFreeIntroductionTutorial);
}

}  // namespace tutorials
