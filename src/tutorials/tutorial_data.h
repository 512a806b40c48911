#pragma once

#include <string>
#include <vector>

#include "contracts/settings.h"

namespace tutorials {

struct PlayerTutorialData {
  static void Describe(base::Describing<PlayerTutorialData>& type);

  bool HasFinished(std::string_view id) const;
  // Both answer whether anything has changed.
  bool MarkAsFinished(std::string_view id);
  bool UnmarkAsFinished(std::string_view id);

  // In the order in which they were finished.
  std::vector<std::string> CompletedTutorials;
  bool FreeNewCardsReceived = false;
  int32_t PostcardTutorialShownCount = 0;
  int32_t UndoTutorialShownCount = 0;
  int32_t CoinRewardTutorialShownCount = 0;
  int32_t OneTaskLeftPostcardTutorialShownCount = 0;
  int32_t MissedHoldSlotTutorialShownCount = 0;
  // 0 for none.
  int64_t LastDisplayedSeasonPassId = 0;
};

struct TutorialSettings : virtual base::Object {
  static void Describe(base::Describing<TutorialSettings>& type);

  // The gift before the first level that has an entry fee. A thousand are one fee.
  int64_t amountOfScaledCoinsToGiveAtEntryFreeIntroductionTutorial = 0;
};

}  // namespace tutorials

SETTINGS_GETTER(Tutorials, tutorials::TutorialSettings)
