#pragma once

#include "features/stickers/sticker.h"
#include "liveops/liveops_record.h"

namespace stickers {

struct StickerRecord {
  static void Describe(base::Describing<StickerRecord>& type);

  StickerReference reference{};
  StickerStatus status = neverDrawn;
  // How often it was drawn.
  int32_t amount = 0;
};

// The prize of a set or a capstone. It is fixed when it is first looked at.
struct StickerRewardRecord {
  static void Describe(base::Describing<StickerRewardRecord>& type);

  int32_t id = 0;
  economy::SingleReward reward{};
  bool complete = false;
};

// The player's progress in one collection.
class StickerCollectionRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<StickerCollectionRecord>& type);
  using LiveopsRecord::LiveopsRecord;

  StickerStatus GetStickerStatus(const StickerReference& sticker) const;
  int32_t GetStickerAmount(const StickerReference& sticker) const;
  // A duplicate doesn't make a seen sticker new again.
  void AddSticker(const StickerReference& sticker);
  void SeeSticker(const StickerReference& sticker);

  // Null until it is added. A pointer lasts until the next change.
  const StickerRewardRecord* GetSet(int32_t id) const;
  const StickerRewardRecord* GetCapstone(int32_t id) const;
  // One that is there keeps its reward. A new one is saved with the next other change.
  const StickerRewardRecord& AddSet(int32_t id, economy::SingleReward reward);
  const StickerRewardRecord& AddCapstone(int32_t id, economy::SingleReward reward);
  void CompleteSet(int32_t id) { MarkComplete(sets, id); }
  void CompleteCapstone(int32_t id) { MarkComplete(capstones, id); }

  bool WasIntroShown() const { return introTimestamp.Seconds() > 0; }
  void SetIntroTimestamp(base::UnixTimestamp time) { Set(introTimestamp, time); }
  // Empties the album for the next capstone.
  void Clear();

  // Open to the server's section. All others use the calls above, which see to the saving.
  std::vector<StickerRecord> stickers;
  std::vector<StickerRewardRecord> sets;
  std::vector<StickerRewardRecord> capstones;
  base::UnixTimestamp introTimestamp;

 private:
  void MarkComplete(std::vector<StickerRewardRecord>& rewards, int32_t id);
};

class StickerCollectionData final : public liveops::LiveopsData<StickerCollectionRecord>,
                                    public framework::IQuellsonJson {
 public:
  static void Describe(base::Describing<StickerCollectionData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

}  // namespace stickers
