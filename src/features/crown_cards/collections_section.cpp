// The crown cards in the server's record.

#include <algorithm>

#include "features/crown_cards/collections_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace crown_cards {
namespace {

using namespace player_data;

// A card's definition has two digits for its position.
constexpr int32_t largestSet = 99;

CollectionsUserData FromDto(const CollectionsUserDataDto& section) {
  auto data = SameMembers<CollectionsUserData>(section);
  for (CollectionsSetsData& set : data.setsData) {
    set.totalCardsInCollection = std::clamp(set.totalCardsInCollection, 0, largestSet);
  }
  return data;
}

void Send(PlayerDataService& saves, AllPlayerDataDto& record) {
  record.collectionsUserDataDto =
      SameMembers<CollectionsUserDataDto>(saves.GetPersistedData<CollectionsUserData>().Value());
}

void Apply(const AllPlayerDataDto& record, PlayerDataService& saves) {
  const auto collected = [&] { return saves.GetPersistedData<CollectionsUserData>().Value().totalCollectedCounter; };
  const int32_t collectedHere = collected();
  if (record.collectionsUserDataDto) {
    saves.ForceOverrideLocalData(FromDto(*record.collectionsUserDataDto));
  } else {
    saves.ForceDeleteLocalData<CollectionsUserData>();
  }
  // A record with other cards was made elsewhere, and the packs in the inventory were drawn there.
  if (collected() != collectedHere) saves.ForceDeleteLocalData<CollectionsDrawnPacksData>();
  auto* collections = Services::TryGetService<CollectionsService>();
  if (collections && collections->IsInitialized()) collections->CorrectStateToCurrentProgression();
}

[[maybe_unused]] const bool isAdded = [] {
  ServerSection::Add({&framework::DataType::Of<CollectionsUserData>, Send, Apply});
  return true;
}();

}  // namespace
}  // namespace crown_cards
