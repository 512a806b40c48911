#include "contracts/devtools/play_mode.h"
#include "framework/console/command_set.h"
#include "tutorials/tutorial_service.h"

namespace tutorials {
namespace {

constexpr int32_t noTutorials = 0;
constexpr int32_t allTutorials = 1;
constexpr int32_t firstName = 2;

// A preset stores its choice as a place in this list, so names that have no lesson any more stay in it.
// clang-format off
constexpr std::string_view tutorialNames[] = {
    "BetupTutorial", "BombBlockerCardIntroductionTutorial",
    "BubblegumEventTutorial", "CardBackMetaButtonTutorial",
    "CoinRefillReminderTutorial", "CoinRefillTutorial",
    "ColorBombIntroTutorial", "ContextualCoreTutorialHolder",
    "CoreCollectionsTutorial", "DiggingEventTutorial",
    "EpisodeChaseMetaButtonTutorial", "EpisodeChaseStartPopupTutorial",
    "EpisodeRaceMetaButtonTutorial", "EpisodeRaceStartPopupTutorial",
    "EpisodeRaceWinPopupTutorial", "FlyingBlockerCardIntroductionTutorial",
    "HoldSlotSquatterIntroductionTutorial", "Level100SuitCardIntroductionTutorial",
    "Level11CoreHoldSlotTutorial", "Level13CoreHoldSlotReinforcementTutorial",
    "Level140TableauWildcardCardIntroductionTutorial", "Level14CoreTutorial",
    "Level160MysteryCardIntroductionTutorial", "Level190TableauColorBombCardIntroductionTutorial",
    "Level1CoreTutorial", "Level21MetaTutorial",
    "Level22CoreLockKeyTutorial", "Level2CoreStockpileTutorial",
    "Level2MetaTutorial", "Level36ConveyorUpIntroductionTutorial",
    "Level3CoreTutorial", "Level3FirstTimePayingTheEntryFeeMetaTutorial",
    "Level41ConveyorDownIntroductionTutorial", "Level4CoreUndoTutorial",
    "Level5CoreStreakTutorial", "Level60LinkedCardsIntroductionTutorial",
    "Level6CoreStreakTutorial_part2", "Level7CoreWildcardTutorial",
    "Level80ChocolateCardIntroductionTutorial", "Level9CoreBonusLevelTutorial",
    "LiquoriceCardIntroductionTutorial", "LollipopIntroductionTutorial",
    "MetaCoinsTutorial", "MetaCollectionsTutorial",
    "MetaContextualTutorial", "MetaLeaderboardTutorial",
    "MetaUITutorial", "MovingLockBlockerCardIntroductionTutorial",
    "MovingLockBlockerMultiLockTutorial", "OnFireMetaButtonTutorial",
    "PlayerProfileTooltipMetaTutorial", "Plus2IntroTutorial",
    "QuestsTutorial", "SeasonPassMetaButtonTutorial",
    "ShopPopupFirstTimeFreeGiftTutorial", "ShyBlockerCardIntroductionTutorial",
    "SodaCannonCardIntroductionTutorial", "StickyHandBlockerCardIntroductionTutorial",
    "StrictColorCardIntroductionTutorial", "StrictLinkedCardIntroTutorial",
    "TableauUfoIntroductionTutorial", "TeamTutorialJoinTeam",
    "TeamTutorialMetaButton", "TugOfWarTutorial",
    "UfoIntroTutorial",
};
// clang-format on

void ChooseTutorials(const devtools::CustomPlayModeSettings& preset) {
  if (preset.tutorialToShow == allTutorials) return;
  std::vector<std::string> chosen;
  if (preset.tutorialToShow != noTutorials) chosen.emplace_back(tutorialNames[preset.tutorialToShow - firstName]);
  ITutorialService& tutorials = Services::Tutorials();
  tutorials.SetActiveTutorials(chosen);
  for (const std::string_view name : tutorialNames) tutorials.MarkTutorialAsFinished(name);
  for (const std::string& name : chosen) tutorials.UnmarkTutorialAsFinished(name);
}

void CheckTheChoice(const devtools::CustomPlayModeSettings& preset) {
  devtools::RequireInPreset("tutorialToShow", preset.tutorialToShow, 0, firstName + std::ssize(tutorialNames) - 1);
}

const devtools::PlayModeStep preset(60, &ChooseTutorials, &CheckTheChoice);

const framework::CommandSet cheats("TutorialCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Tutorials");
  add.Button("Reset Tutorials", [] { Services::GetService<TutorialService>().ResetCompletedTutorials(); })
      .Guarded("ResetCompletedTutorials");
});

}  // namespace
}  // namespace tutorials
