/*
 * Decides whether a level has a pack, keeps that choice in the persisted record, and passes the
 * pack to the albums once the level is won. CanOfferPack chooses and saves. A win is first booked
 * as an owed level end and settled later, so it outlives a restart in between; a loss is finished
 * directly. Both ways meet in FinishLevel, which clears the offer and decides whether the next
 * level may have one.
 */
#include "features/crown_cards/level_pack.h"

#include "base/json.h"
#include "base/type.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"

namespace crown_cards {
namespace {

// A won level whose end has not been dealt with. Its details are a LevelEnd.
constexpr char owedLevelEnd[] = "CrownCardLevelEnd";

}  // namespace

// Travels as JSON in the details of an owed reward: OnGameEnded writes it, and FinishOwedLevels
// reads it back.
struct LevelPack::LevelEnd {
  static void Describe(base::Describing<LevelEnd>& type) { type.FIELD(ordinal).FIELD(gameRoundId).FIELD(isWon); }

  static LevelEnd Of(const session::EndGameData& game) {
    return {game.LevelOrdinal, game.GameRoundId, game.Reason == levels::FinishedGameReasonType::Win};
  }

  int32_t ordinal = 0;
  int64_t gameRoundId = 0;
  bool isWon = false;
};

bool LevelPack::CanOfferPack(int32_t levelOrdinal, rules::LevelType levelType) {
  CollectionsUserData& data = record.Value();
  if (albums.GetSetsCount() == 0 || levelType == rules::LevelType::Bonus || !data.canOfferAPack) return false;
  // A pack already offered is kept, so asking again for the same level neither draws again nor
  // swaps the cards. An offer without cards does not count, and a new choice is made.
  if (data.isAPackOffered && data.pack.HasCards()) return true;
  if (levelOrdinal != albums.GetUnlockLevel(0) && !albums.IsUnlocked()) return false;
  data.isAPackOffered = ChooseThePackOf(levelOrdinal);
  record.Save();
  return data.isAPackOffered;
}

bool LevelPack::ChooseThePackOf(int32_t levelOrdinal) {
  CollectionsCardPack& pack = record.Value().pack;
  const bool isTheFirst = levelOrdinal == albums.GetUnlockLevel(0);
  if (isTheFirst && pack.HasCards()) return true;
  // The first pack and those of the predefined phase are certain. Otherwise, with a percentage of
  // 30, a draw of 0.42 gives 42 and no pack, while 0.12 gives 12 and goes on to choose one.
  const bool isLeftToChance = !isTheFirst && !factory.IsInPredefinedPhase();
  const float percentage = economy.collectionsSettings.packAppearanceInLevelPercentage;
  if (isLeftToChance && base::SharedRandom().NextDouble() * 100 > percentage) return false;
  pack = factory.GetPredefinedPack().value_or(CollectionsCardPack());
  return pack.HasCards();
}

void LevelPack::OnGameEnded(const session::EndGameData& game) {
  const LevelEnd level = LevelEnd::Of(game);
  if (!level.isWon) return;
  economy::Owe({.kind = owedLevelEnd, .details = base::ToJson(level)}, [this] {
    if (!albums.IsAPackOffered()) return;
    // The order matters: duplicates are owed for the offered pack only after its news has been
    // updated and saved.
    factory.UpdateNews(record.Value().pack);
    record.Save();
    albums.OweDuplicatesOf(albums.OfferedPack());
  });
}

void LevelPack::OnLevelRewardsGiven(const session::EndGameData& game) {
  const LevelEnd level = LevelEnd::Of(game);
  if (level.isWon) {
    // Settles each owed win, also one left from an earlier session. A loss was never owed, so it
    // takes the other branch.
    FinishOwedLevels();
  } else {
    FinishLevel(level);
  }
}

void LevelPack::FinishOwedLevels() {
  for (const economy::OwedReward& owed : economy::AllOwed(owedLevelEnd)) {
    economy::Settle(owed, [&] { FinishLevel(base::FromJson<LevelEnd>(owed.details)); });
  }
}

void LevelPack::FinishLevel(const LevelEnd& level) {
  CollectionsUserData& data = record.Value();
  // Must come before canOfferAPack is set below, because AdvancePackIndex still needs its value
  // for the level that has just ended.
  if (level.isWon && albums.IsUnlocked()) AdvancePackIndex();
  data.gameRoundId = level.gameRoundId;
  if (albums.GetSetsCount() == 0) return;

  // Losing a level with a pack bars the next try from having one. When that try ends there was no
  // pack, so offers are allowed again, whether it was won or lost.
  const bool hadAPack = std::exchange(data.isAPackOffered, false);
  // The first pack is offered until it is won: a lesson waits for it.
  data.canOfferAPack = level.isWon || !hadAPack || level.ordinal == albums.GetUnlockLevel(0);
  // The pack leaves the record before it is rewarded, so a later call finds nothing to reward
  // twice.
  const CollectionsCardPack pack = hadAPack ? std::exchange(data.pack, {}) : CollectionsCardPack();
  if (level.isWon && hadAPack) albums.RewardCardPack(pack, level.ordinal);
  record.Save();
  if (level.isWon) TrackNewSetUnlocked(level.ordinal);
}

int32_t LevelPack::RightPackIndex() const {
  // With the first set unlocking at level 10, a player at level 13 gets index 3. Below the unlock
  // level the result is negative.
  return Services::LevelProgression().LevelOrdinal() - albums.GetUnlockLevel(0);
}

// A wrong index has the next start repair the record, and throw the offered pack away. Only a level that was to have a
// predefined pack may leave one behind: the repair then adds its cards.
void LevelPack::AdvancePackIndex() {
  CollectionsUserData& data = record.Value();
  if (!factory.IsInPredefinedPhase()) {
    data.predefinedPackIndex = RightPackIndex();
  } else if (data.canOfferAPack) {
    ++data.predefinedPackIndex;
  }
}

}  // namespace crown_cards
