/*
 * Describes the tower's config and saved records, merges loot into a climb, and converts the
 * records to and from the server's form. On the way out, ToDto turns each record into a DTO. On
 * the way in, FromDto rebuilds the records and fills in from the local data what the server
 * doesn't hold. The constant at the end hands both functions to the sync code.
 */
#include "features/tower/tower_data.h"

#include <algorithm>

#include "base/type.h"
#include "features/tower/tower_settings.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace tower {

using economy::RewardType;
using economy::SingleReward;

DESCRIBE(DeredIrUravediConfig::UIConfig) {
  type.FIELD(introPopup).FIELD(infoPopup).FIELD(exitPopup).FIELD(losePopup).FIELD(purchasePopup).FIELD(rewardPopup);
}

// A payload may change the numbers and the products, but not the screens.
DESCRIBE(DeredIrUravediConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(partsTotal, {.key = "partsTotal"}).FIELD(floorTotal, {.key = "floorTotal"});
  type.FIELD(ticketsProduct, {.key = "ticketsProduct"}).FIELD(jackpotProduct, {.key = "jackpotProduct"});
  type.FIELD(chest1Product, {.key = "chest1Product"}).FIELD(chest2Product, {.key = "chest2Product"});
  type.FIELD(chest3Product, {.key = "chest3Product"}).FIELD(content).FIELD(ui);
}

std::string DeredIrUravediConfig::GetChestProduct(RewardType type) const {
  switch (type) {
    case RewardType::DeredIrUravediJackpot:
      return Get().jackpotProduct;
    case RewardType::DeredIrUravediChest1:
      return Get().chest1Product;
    case RewardType::DeredIrUravediChest2:
      return Get().chest2Product;
    case RewardType::DeredIrUravediChest3:
      return Get().chest3Product;
    default:
      return {};
  }
}

DESCRIBE(DeredIrUravediGameData) {
  type.FIELD(gameID).FIELD(gameType).FIELD(floorIndex).FIELD(trollIndex).FIELD(trollCount).FIELD(trollBribe);
  type.FIELD(isTrollScat).FIELD(rewards);
}

// A type already held is added to its entry, which keeps the entries unique. Amounts below 1 are
// dropped only after the merge, so a negative reward takes loot away: 5 held and -5 looted leave
// no entry at all.
void DeredIrUravediGameData::LootReward(const SingleReward& reward) {
  if (const auto held = std::ranges::find(rewards, reward.type, &SingleReward::type); held != rewards.end()) {
    held->amount += reward.amount;
  } else {
    rewards.push_back(reward);
  }
  std::erase_if(rewards, [](const SingleReward& entry) { return entry.amount < 1; });
  // The sort is stable, so types of equal rank keep the order in which they were looted.
  std::ranges::stable_sort(rewards, {}, [](const SingleReward& entry) { return Settings::Tower().RankOf(entry.type); });
}

DESCRIBE(DeredIrUravediRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(gameOrdinal).FIELD(freeEntryTimestamp).FIELD(displayedTimestamp);
  type.FIELD(data).FIELD(unusedEntry);
}

DESCRIBE(DeredIrUravediData) {
  DescribeRecords(type);
}

namespace {

using namespace player_data;

DeredIrUravediRecordDto ToWire(const std::shared_ptr<DeredIrUravediRecord>& record) {
  auto wire = SameMembers<DeredIrUravediRecordDto>(*record);
  // The members of the base class travel in a DTO of their own, so they need a second copy.
  wire.liveOpsRecord = SameMembers<LiveOpsRecordDto>(*record);
  return wire;
}

std::shared_ptr<DeredIrUravediRecord> FromWire(const DeredIrUravediRecordDto& wire) {
  // Holds the base class's members, onto which the next line lays the record's own. If the server
  // sent no such part, an empty DTO supplies the defaults.
  const auto life = SameMembers<DeredIrUravediRecord>(wire.liveOpsRecord.value_or(LiveOpsRecordDto()));
  return std::make_shared<DeredIrUravediRecord>(SameMembers(wire, life));
}

std::optional<DeredIrUravediDataDto> ToDto(const DeredIrUravediData& data) {
  return DeredIrUravediDataDto{Each(data.Records(), ToWire)};
}

// The server doesn't know of an unused entry, which is owed until a climb has been begun.
DeredIrUravediData FromDto(const DeredIrUravediDataDto& section, DeredIrUravediData local) {
  DeredIrUravediData::RecordList records = Each(section.records, FromWire);
  for (const auto& record : records) {
    const auto own = std::static_pointer_cast<DeredIrUravediRecord>(local.Get(record->ID()));
    // Equal ordinals mean that no climb has begun since: with 3 on both sides a paid entry is
    // kept. If the server says 4, another climb was begun and the entry isn't carried over. A
    // record that is new to this device has no local counterpart and keeps None.
    if (own && own->GameOrdinal() == record->GameOrdinal()) record->SetUnusedEntry(own->UnusedEntry());
  }
  // The list is the server's alone; a record found only in the local data is not carried over.
  return DeredIrUravediData(std::move(records));
}

const ServerSectionOf serverSection(&AllPlayerDataDto::deredIrUravediDataDto, &ToDto, &FromDto);

}  // namespace
}  // namespace tower
