/*
 * Keeps the player's sticker progress and carries it to and from the server's section. The
 * record's methods look an entry up by reference or id, and the adding ones make it where there is
 * none. The converters in the second half work from the inside out: ToDto and FromDto walk the
 * whole data, and call smaller ones for a record, a sticker and a reward. Stickers drawn in play
 * go through AddSticker, which marks the record dirty, while the converters fill the lists
 * directly.
 */
#include "features/stickers/sticker_record.h"

#include "base/lists.h"
#include "base/numbers.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/each.h"
#include "player_data/sync/server_sections.h"

namespace stickers {
namespace {

using enum StickerStatus;

// Both arms yield the element inside the vector, not a copy, so the result is good only until the
// vector next grows or is cleared. For a known id the reward in `added` is dropped.
const StickerRewardRecord& AddReward(std::vector<StickerRewardRecord>& rewards, StickerRewardRecord added) {
  const auto* known = base::FindBy(rewards, &StickerRewardRecord::id, added.id);
  return known ? *known : rewards.emplace_back(added);
}

}  // namespace

DESCRIBE(StickerRecord) {
  type.FIELD(reference, {.key = "reference"}).FIELD(status, {.key = "status"}).FIELD(amount, {.key = "amount"});
}

DESCRIBE(StickerRewardRecord) {
  type.FIELD(id, {.key = "id"}).FIELD(reward, {.key = "reward"}).FIELD(complete, {.key = "complete"});
}

// The base's fields are described first through From, then the collection's own. Each key is given
// apart from its member, so a member can be renamed without touching the key.
DESCRIBE(StickerCollectionRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(stickers, {.key = "stickers"}).FIELD(sets, {.key = "sets"});
  type.FIELD(capstones, {.key = "capstones"}).FIELD(introTimestamp, {.key = "introTimestamp"});
}

DESCRIBE(StickerCollectionData) {
  DescribeRecords(type);
}

// A sticker without a record reads as neverDrawn, the same value a fresh StickerRecord starts
// with, so no records have to be made ahead.
StickerStatus StickerCollectionRecord::GetStickerStatus(const StickerReference& sticker) const {
  const auto* known = base::FindBy(stickers, &StickerRecord::reference, sticker);
  return known ? known->status : neverDrawn;
}

int32_t StickerCollectionRecord::GetStickerAmount(const StickerReference& sticker) const {
  const auto* known = base::FindBy(stickers, &StickerRecord::reference, sticker);
  return known ? known->amount : 0;
}

void StickerCollectionRecord::AddSticker(const StickerReference& sticker) {
  StickerRecord* known = base::FindBy(stickers, &StickerRecord::reference, sticker);
  if (!known) known = &stickers.emplace_back(StickerRecord{sticker});
  // Only the obtained part of the flags changes. Whatever the status says about having been
  // observed stays, which is how a duplicate keeps its seen state.
  known->status = (known->status & ~UnObtained) | Obtained;
  // A new record starts at 0, so the first draw makes it 1 and a duplicate makes it 2.
  ++known->amount;
  SetDirty();
}

void StickerCollectionRecord::SeeSticker(const StickerReference& sticker) {
  StickerRecord* known = base::FindBy(stickers, &StickerRecord::reference, sticker);
  // A sticker with no record is passed over; seeing it never creates one.
  if (known) Set(known->status, (known->status & ~UnObserved) | Observed);
}

const StickerRewardRecord* StickerCollectionRecord::GetSet(int32_t id) const {
  return base::FindBy(sets, &StickerRewardRecord::id, id);
}

const StickerRewardRecord* StickerCollectionRecord::GetCapstone(int32_t id) const {
  return base::FindBy(capstones, &StickerRewardRecord::id, id);
}

const StickerRewardRecord& StickerCollectionRecord::AddSet(int32_t id, economy::SingleReward reward) {
  return AddReward(sets, {id, reward});
}

const StickerRewardRecord& StickerCollectionRecord::AddCapstone(int32_t id, economy::SingleReward reward) {
  return AddReward(capstones, {id, reward});
}

// An id that isn't in the list is ignored, so AddSet or AddCapstone has to come before the
// matching completion.
void StickerCollectionRecord::MarkComplete(std::vector<StickerRewardRecord>& rewards, int32_t id) {
  if (auto* known = base::FindBy(rewards, &StickerRewardRecord::id, id)) Set(known->complete, true);
}

// Capstones and introTimestamp are kept: finished capstones stay on record and the intro counts as
// shown. With the sticker records gone, their amounts read 0 again.
void StickerCollectionRecord::Clear() {
  stickers.clear();
  sets.clear();
  SetDirty();
}

namespace {

using namespace player_data;
using base::UnixTimestamp;

// Both a missing name and one that doesn't parse end in the fallback, so a status or reward type
// unknown to this build doesn't stop the loading.
template <class Enum>
Enum ParsedOr(const base::OptionalText& name, Enum fallback) {
  return base::Parse<Enum>(name.value_or(""), true).value_or(fallback);
}

StickerDto StickerToDto(const StickerRecord& sticker) {
  return {sticker.reference, base::TextOf(sticker.status), sticker.amount};
}

StickerRecord StickerFromDto(const StickerDto& sticker) {
  return {sticker.reference.value_or(""), ParsedOr(sticker.status, neverDrawn), base::Low32(sticker.amount)};
}

StickerRewardDto RewardToDto(const StickerRewardRecord& prize) {
  return {prize.id, prize.complete, RewardDto{base::TextOf(prize.reward.type), prize.reward.amount}};
}

StickerRewardRecord RewardFromDto(const StickerRewardDto& prize) {
  // A reward that wasn't sent is replaced by a default RewardDto, so the line below can read its
  // type and amount without a check.
  const RewardDto reward = prize.reward.value_or(RewardDto());
  return {base::Low32(prize.id),
          {ParsedOr(reward.type, economy::RewardType::None), base::Low32(reward.amount)},
          prize.complete};
}

StickerCollectionRecordDto RecordToDto(const std::shared_ptr<StickerCollectionRecord>& record) {
  return {.id = record->ID(),
          .introTimestamp = record->introTimestamp.Seconds(),
          .activatedTimestamp = record->ActivatedTimestamp().Seconds(),
          .completedTimestamp = record->CompletedTimestamp().Seconds(),
          .status = base::TextOf(record->Status()),
          .stickers = Each(record->stickers, StickerToDto),
          .capstones = Each(record->capstones, RewardToDto),
          .sets = Each(record->sets, RewardToDto)};
}

std::shared_ptr<StickerCollectionRecord> RecordFromDto(const StickerCollectionRecordDto& sent) {
  // The base's id, times and status can be set only through the constructor here; the collection's
  // own fields follow as plain assignments, with no SetDirty.
  const auto record = std::make_shared<StickerCollectionRecord>(
      sent.id.value_or(""), UnixTimestamp::FromSeconds(sent.activatedTimestamp),
      UnixTimestamp::FromSeconds(sent.completedTimestamp), ParsedOr(sent.status, liveops::LiveopsStatus::Unknown));
  record->stickers = Each(sent.stickers, StickerFromDto);
  record->sets = Each(sent.sets, RewardFromDto);
  record->capstones = Each(sent.capstones, RewardFromDto);
  record->introTimestamp = UnixTimestamp::FromSeconds(sent.introTimestamp);
  return record;
}

std::optional<StickerCollectionDataDto> ToDto(const StickerCollectionData& data) {
  return StickerCollectionDataDto{Each(data.Records(), RecordToDto)};
}

// The present data, the unnamed second parameter, is ignored: the section replaces it whole
// instead of being merged into it.
StickerCollectionData FromDto(const StickerCollectionDataDto& section, StickerCollectionData) {
  return StickerCollectionData(Each(section.records, RecordFromDto));
}

const ServerSectionOf section(&AllPlayerDataDto::stickerCollectionDataDto, &ToDto, &FromDto);

}  // namespace
}  // namespace stickers
