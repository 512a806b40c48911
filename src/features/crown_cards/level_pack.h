#pragma once

#include "features/crown_cards/card_pack_factory.h"
#include "framework/persistence/persisted.h"
#include "rules/level/level_data.h"

namespace session {
struct EndGameData;
}

namespace crown_cards {

class CollectionsService;

// The pack of a level: whether there is one, which, and its way into the albums once the level is won.
class LevelPack {
 public:
  LevelPack(CollectionsService& albums, framework::Persisted<CollectionsUserData> record,
            const CollectionsCardPackFactory& factory, const economy::EconomySettings& economy)
      : albums(albums), record(record), factory(factory), economy(economy) {}

  bool CanOfferPack(int32_t levelOrdinal, rules::LevelType levelType);

  // Part of the step that books the win.
  void OnGameEnded(const session::EndGameData& game);
  // The home screen has shown how the level ended.
  void OnLevelRewardsGiven(const session::EndGameData& game);
  // For wins that a kill has left without that.
  void FinishOwedLevels();

  // The index that the predefined packs should have at the player's level.
  int32_t RightPackIndex() const;

 private:
  struct LevelEnd;

  bool ChooseThePackOf(int32_t levelOrdinal);
  void FinishLevel(const LevelEnd& level);
  void AdvancePackIndex();

  CollectionsService& albums;
  framework::Persisted<CollectionsUserData> record;
  const CollectionsCardPackFactory& factory;
  const economy::EconomySettings& economy;
};

}  // namespace crown_cards
