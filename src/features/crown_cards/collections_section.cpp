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

template <class To, class From>
std::vector<To> Converted(const std::vector<From>& cards) {
  std::vector<To> result;
  for (const From& card : cards) result.push_back({card.setIndex, card.positionIndex, card.rarity, card.isNew});
  return result;
}

std::vector<CollectionsCardsData> CardsOf(const WireList<CollectionsCardsDataDto>& cards) {
  return cards ? Converted<CollectionsCardsData>(*cards) : std::vector<CollectionsCardsData>();
}

CollectionsUserDataDto ToDto(const CollectionsUserData& data) {
  CollectionsUserDataDto section{
      .duplicatesCounter = data.duplicatesCounter,
      .totalCollectedCounter = data.totalCollectedCounter,
      .collectedTargetCounter = data.collectedTargetCounter,
      .pt1CardPackRandomIndex = data.PT1CardPackRandomIndex,
      .pt1CardCollectionRandomIndex = data.PT1CardCollectionRandomIndex,
      .isAPackOffered = data.isAPackOffered,
      .canOfferAPack = data.canOfferAPack,
      .pack = CollectionsCardPackDto{data.pack.rarity, Converted<CollectionsCardsDataDto>(data.pack.cardsPack)},
      .predefinedPackIndex = data.predefinedPackIndex,
      .packsWithoutNewSpecialCard = data.packsWithoutNewSpecialCard};
  for (const CollectionsSetsData& set : data.setsData) {
    section.setsData->push_back({set.totalCardsInCollection, set.isNew, set.isRewardClaimed,
                                 Converted<CollectionsCardsDataDto>(set.cardsData), set.expiredAction});
  }
  return section;
}

CollectionsUserData FromDto(const CollectionsUserDataDto& section) {
  CollectionsUserData data{.duplicatesCounter = section.duplicatesCounter,
                           .totalCollectedCounter = section.totalCollectedCounter,
                           .collectedTargetCounter = section.collectedTargetCounter,
                           .PT1CardPackRandomIndex = section.pt1CardPackRandomIndex,
                           .PT1CardCollectionRandomIndex = section.pt1CardCollectionRandomIndex,
                           .isAPackOffered = section.isAPackOffered,
                           .canOfferAPack = section.canOfferAPack,
                           .predefinedPackIndex = section.predefinedPackIndex,
                           .packsWithoutNewSpecialCard = section.packsWithoutNewSpecialCard};
  if (section.pack) data.pack = {section.pack->rarity, CardsOf(section.pack->cardsPack)};
  if (!section.setsData) return data;
  for (const CollectionsSetsDataDto& set : *section.setsData) {
    data.setsData.push_back({std::clamp(set.totalCardsInCollection, 0, largestSet), set.isNew, set.isRewardClaimed,
                             CardsOf(set.cardsData), set.expiredAction});
  }
  return data;
}

void Send(PlayerDataService& saves, AllPlayerDataDto& record) {
  record.collectionsUserDataDto = ToDto(saves.GetPersistedData<CollectionsUserData>().Value());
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
