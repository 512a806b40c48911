/*
 * Decides which lesson belongs to which scene and level, and whether it may start now. One
 * constant table holds the rows. ShouldRun compares a row with the current scene and with
 * PresentLevel, then leaves the last word to the lesson's own condition. Instantiate builds the
 * lesson from its LessonEntry, which is found by id, so the table and the entries are linked by
 * nothing but that string. The lookups at the end read the same table and change nothing.
 */
#include "tutorials/tutorial_definitions.h"

#include <algorithm>

#include "contracts/levels/level_progression_service.h"
#include "levels/data/level_data.h"
#include "scenes/scene_manager.h"
#include "tutorials/lesson.h"

namespace tutorials {
namespace {

using scenes::OstrelScene;

// For a lesson during play. The number is a level's id, not its place in the progression. The
// argument is handed to the lesson's make function, so that one lesson can serve several levels in
// different ways.
constexpr TutorialDefinition InLevel(int32_t levelId, std::string_view id, int32_t argument = 0) {
  return {id, OstrelScene::Core, levelId, argument};
}

// For a lesson in the Meta scene. Here the number is the level's place in the progression, so 2
// means that the second level is the present one. A level id in its place would not match.
constexpr TutorialDefinition BeforeLevel(int32_t levelOrdinal, std::string_view id) {
  return {id, OstrelScene::Meta, levelOrdinal};
}

// For a lesson that isn't tied to a level. Level and Argument keep their defaults, and the
// lesson's own condition has to pick the moment.
constexpr TutorialDefinition AtHome(std::string_view id) {
  return {id, OstrelScene::Meta};
}

// An id may stand in several rows. Level1CoreTutorial runs in level 1324973 and in 2443725, and
// LiquoriceCardIntroductionTutorial gets argument 1 in one level and 2 in another. Matching goes
// by the level column alone, and digits within an id play no part in it. Order matters for the
// search by id, which returns the first row: for MetaContextualTutorial that is the one before
// level 7. An id must be spelled exactly as in its LessonEntry, for a row without an entry doesn't
// run and gives no error.
constexpr TutorialDefinition table[] = {
    InLevel(1324973, "Level1CoreTutorial"),
    BeforeLevel(2, "Level2MetaTutorial"),
    InLevel(1324641, "Level2CoreStockpileTutorial"),
    BeforeLevel(3, "Level3FirstTimePayingTheEntryFeeMetaTutorial"),
    InLevel(1324974, "Level3CoreTutorial"),
    InLevel(1324671, "Level14CoreTutorial"),
    BeforeLevel(5, "MetaCoinsTutorial"),
    AtHome("CoinRefillTutorial"),
    InLevel(1324672, "Level5CoreStreakTutorial"),
    InLevel(1327800, "Level6CoreStreakTutorial_part2"),
    InLevel(1327834, "Level7CoreWildcardTutorial"),
    BeforeLevel(7, "MetaContextualTutorial"),
    BeforeLevel(8, "MetaContextualTutorial"),
    InLevel(1328201, "ContextualCoreTutorialHolder"),
    InLevel(1330491, "Level9CoreBonusLevelTutorial"),
    BeforeLevel(9, "MetaContextualTutorial"),
    InLevel(1327835, "HoldSlotDoublesIntroductionTutorial"),
    BeforeLevel(10, "MetaContextualTutorial"),
    BeforeLevel(11, "MetaContextualTutorial"),
    InLevel(1328202, "HoldSlotProxyPairReinforcementTutorial"),
    BeforeLevel(12, "MetaContextualTutorial"),
    InLevel(1327837, "HoldSlotProxyPairTutorial"),
    InLevel(1328107, "HoldSlotProxyPairReinforcementTutorial"),
    BeforeLevel(14, "MetaContextualTutorial"),
    InLevel(1328204, "ContextualCoreTutorialHolder"),
    BeforeLevel(15, "MetaContextualTutorial"),
    InLevel(1328109, "ContextualCoreTutorialHolder"),
    BeforeLevel(16, "MetaContextualTutorial"),
    InLevel(1328108, "ContextualCoreTutorialHolder"),
    BeforeLevel(17, "MetaContextualTutorial"),
    InLevel(1328126, "ContextualCoreTutorialHolder"),
    BeforeLevel(18, "MetaContextualTutorial"),
    InLevel(1327723, "ContextualCoreTutorialHolder"),
    BeforeLevel(19, "MetaContextualTutorial"),
    InLevel(1328127, "ContextualCoreTutorialHolder"),
    BeforeLevel(20, "MetaContextualTutorial"),
    InLevel(1338108, "ContextualCoreTutorialHolder"),
    BeforeLevel(21, "Level21MetaTutorial"),
    BeforeLevel(22, "PlayerProfileTooltipMetaTutorial"),
    InLevel(1346022, "Level22CoreLockKeyTutorial"),
    BeforeLevel(26, "ColorBombIntroTutorial"),
    InLevel(1344409, "CoreCollectionsTutorial"),
    BeforeLevel(29, "MetaCollectionsTutorial"),
    InLevel(1344413, "LollipopIntroductionTutorial"),
    InLevel(1343916, "ConveyorUpIntroductionTutorial"),
    InLevel(1345319, "Level41ConveyorDownIntroductionTutorial"),
    BeforeLevel(45, "UfoIntroTutorial"),
    InLevel(1346949, "Level60LinkedCardsIntroductionTutorial"),
    InLevel(1321277, "Level80ChocolateCardIntroductionTutorial"),
    InLevel(1348546, "Level100SuitCardIntroductionTutorial"),
    InLevel(1349923, "LiquoriceCardIntroductionTutorial", 1),
    InLevel(1350705, "Level140TableauWildcardCardIntroductionTutorial"),
    InLevel(1351172, "Level160MysteryCardIntroductionTutorial"),
    InLevel(1352702, "Level190TableauColorBombCardIntroductionTutorial"),
    InLevel(1352342, "LiquoriceCardIntroductionTutorial", 2),
    InLevel(1363305, "TableauUfoIntroductionTutorial"),
    InLevel(1411659, "HoldSlotSquatterIntroductionTutorial"),
    InLevel(1413402, "StrictColorCardIntroductionTutorial"),
    InLevel(1445215, "MovingLockBlockerCardIntroductionTutorial"),
    InLevel(1522350, "FlyingBlockerCardIntroductionTutorial"),
    InLevel(1522950, "BombBlockerCardIntroductionTutorial"),
    InLevel(1561142, "ShyBlockerCardIntroductionTutorial"),
    InLevel(1663822, "StickyHandBlockerCardIntroductionTutorial"),
    InLevel(1679955, "StrictLinkedCardIntroTutorial"),
    InLevel(1513601, "MovingLockBlockerMultiLockTutorial"),
    InLevel(1810401, "SodaCannonCardIntroductionTutorial"),
    InLevel(2012302, "HoldSlotGateTutorial"),
    InLevel(2066125, "ShifterTutorial"),

    // The same lessons in the levels of other lists.
    InLevel(2443725, "Level1CoreTutorial"),
    InLevel(2443726, "Level2CoreStockpileTutorial"),
    InLevel(2443727, "Level3CoreTutorial"),
    InLevel(2443728, "Level14CoreTutorial"),
    InLevel(2443729, "Level5CoreStreakTutorial"),
    InLevel(2443730, "Level6CoreStreakTutorial_part2"),
    InLevel(2443731, "Level7CoreWildcardTutorial"),
    InLevel(2443732, "ContextualCoreTutorialHolder"),
    InLevel(2443733, "Level9CoreBonusLevelTutorial"),
    InLevel(2443746, "Level22CoreLockKeyTutorial"),
    InLevel(2443752, "CoreCollectionsTutorial"),
    InLevel(2443754, "LollipopIntroductionTutorial"),
    InLevel(2443760, "Level60LinkedCardsIntroductionTutorial"),
    InLevel(2443775, "HoldSlotDoublesIntroductionTutorial"),
    InLevel(2443776, "HoldSlotProxyPairReinforcementTutorial"),
    InLevel(2443777, "HoldSlotProxyPairTutorial"),
    InLevel(2443778, "HoldSlotProxyPairReinforcementTutorial"),
    InLevel(2443779, "ContextualCoreTutorialHolder"),
    InLevel(2443784, "ConveyorUpIntroductionTutorial"),
    InLevel(2443788, "Level41ConveyorDownIntroductionTutorial"),
    InLevel(3389309, "HoldSlotDoublesIntroductionTutorial"),
    InLevel(3389310, "HoldSlotProxyPairReinforcementTutorial"),
    InLevel(3389311, "HoldSlotProxyPairTutorial"),
    InLevel(3389312, "HoldSlotProxyPairReinforcementTutorial"),
    InLevel(3389313, "Level22CoreLockKeyTutorial"),
    InLevel(3389316, "Level9CoreBonusLevelTutorial"),

    // Features, as each becomes available.
    AtHome("Plus2IntroTutorial"),
    AtHome("CatchTheTrollTutorial"),
    AtHome("CardBackMetaButtonTutorial"),
    AtHome("ShopPopupFirstTimeFreeGiftTutorial"),
    AtHome("SeasonPassMetaButtonTutorial"),
    AtHome("OnFireMetaButtonTutorial"),
    AtHome("FriendOMeterMetaButtonTutorial"),
    AtHome("EpisodeRaceMetaButtonTutorial"),
    AtHome("EpisodeRaceStartPopupTutorial"),
    AtHome("EpisodeRaceWinPopupTutorial"),
    AtHome("TugOfWarTutorial"),
    AtHome("TeamTutorialMetaButton"),
    AtHome("TeamTutorialJoinTeam"),
    AtHome("DiggingEventTutorial"),
    AtHome("BubblegumEventTutorial"),
    AtHome("EpisodeChaseMetaButtonTutorial"),
    AtHome("EpisodeChaseStartPopupTutorial"),
    AtHome("FriendOMeterIntroReminder"),
    AtHome("CoinRefillReminderTutorial"),
    AtHome("DiceRollTutorial"),
    AtHome("GlobeTrottingTutorial"),
    AtHome("TreatTrailTutorial"),
    AtHome("DailyTasksTutorial"),
    AtHome("ZuradiZorodTutorial"),
    AtHome("QuestsTutorial"),
    AtHome("PlayerProfileMetaTutorial"),
    AtHome("PlayerProfileTeamsTutorial"),
    AtHome("MetaSpecialCollectionsTutorial"),
    AtHome("LeaguesTournamentTutorial"),
    AtHome("MetaLeaderboardTutorial"),
    AtHome("MetaUITutorial"),
};

// Answers in the unit that the scene's rows use: a level id in Core, the ordinal otherwise. Both
// come from the main progression, so the two kinds of number must not be compared with each other.
int32_t PresentLevel(OstrelScene scene) {
  levels::ILevelProgressionService& progression = Services::LevelProgression();
  // The main progression stands on a level that is not being played.
  const bool isAnotherPlayed =
      Services::CurrentLevelProgression().ProgressionType() != levels::LevelProgressionType::Main;
  // While another progression is played, 0 matches no Core row, since each of them names a level
  // id. Without this, a lesson for the main progression's waiting level could start in a level it
  // wasn't made for.
  if (scene == OstrelScene::Core) return isAnotherPlayed ? 0 : progression.LevelData()->LevelId();
  return progression.LevelOrdinal();
}

}  // namespace

bool TutorialDefinition::ShouldRun() const {
  if (scenes::OSceneManager::GetCurrentScene() != Scene) return false;
  // In Core with level 1324641 on the main progression, the row of Level2CoreStockpileTutorial
  // passes here, and that of Level1CoreTutorial stops. A row for any level skips the comparison,
  // and PresentLevel isn't asked.
  if (Level != anyLevel && Level != PresentLevel(Scene)) return false;
  const LessonEntry* lesson = LessonEntry::Find(TutorialId);
  // Comes last, so a lesson's condition may count on the right scene and level. Whether the lesson
  // is already finished isn't looked at here.
  return lesson && lesson->shouldRun();
}

// Doesn't ask ShouldRun, so a caller can build a lesson outside its scene and level. The result is
// null if no entry has this id, and has to be checked before use.
std::shared_ptr<Tutorial> TutorialDefinition::Instantiate() const {
  const LessonEntry* lesson = LessonEntry::Find(TutorialId);
  return lesson ? lesson->make(Argument) : nullptr;
}

// The span looks straight into the constant table, so it stays valid for the whole run of the
// program.
std::span<const TutorialDefinition> TutorialDefinitions::Tutorials() {
  return table;
}

// The level must be given in the scene's own unit: Core with 1324973 is found, Core with 1 isn't,
// and Meta with 2 is. This tells that a row exists, not that its lesson has an entry or would run
// now.
bool TutorialDefinitions::HasTutorialDefinition(OstrelScene scene, int32_t level) {
  return std::ranges::any_of(table,
                             [&](const TutorialDefinition& row) { return row.Scene == scene && row.Level == level; });
}

// With several rows for one id, this yields the first, along with that row's level and argument:
// for LiquoriceCardIntroductionTutorial, level 1349923 and argument 1. To reach the other rows, go
// through Tutorials(). The pointer leads into the table, so the caller doesn't own it.
const TutorialDefinition* TutorialDefinitions::GetTutorialDefinition(std::string_view id) {
  const auto row = std::ranges::find(table, id, &TutorialDefinition::TutorialId);
  return row == std::end(table) ? nullptr : row;
}

}  // namespace tutorials
