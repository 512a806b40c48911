#pragma once

#include "base/random.h"
#include "contracts/economy/game_feature.h"
#include "economy/payments/payments.h"
#include "features/stickers/sticker_config.h"
#include "features/stickers/sticker_record.h"
#include "liveops/liveops_model.h"

namespace stickers {

inline constexpr economy::GameFeature gameFeature = economy::GameFeature::StickerCollection;

// The kinds of what a collection owes: its gift, from the intro on; and its farewell, whose details are an Outro.
inline constexpr char owedIntroReward[] = "StickerIntroReward";
inline constexpr char owedOutro[] = "StickerOutro";
// A set's celebration, from its claim until the player has seen it. The details are the set's id.
inline constexpr char owedCelebration[] = "StickerSetCelebration";

// All that the farewell needs, since a kill takes a completed model away.
struct Outro {
  static void Describe(base::Describing<Outro>& type);

  std::string popup;
  std::string titleKey;
};

// When the player has been shown them.
struct StickerCollectionObtainedEvent {
  stickers::Stickers Stickers;
};
struct StickerCollectionObservedEvent {
  const StickerSet* Set = nullptr;
};

struct DrawnSticker {
  const Sticker* sticker = nullptr;
  bool isDuplicate = false;
  int32_t tokens = 0;
};

struct OpenedPack {
  Stickers AllStickers() const;
  int32_t Tokens() const;

  economy::RewardType type{};
  std::vector<DrawnSticker> drawn{};
};

struct CollectionProgress {
  int64_t stickers = 0;
  int64_t sets = 0;
  int64_t capstones = 0;
};

// The rules of one collection. Whatever it draws or pays is saved in one step, before anything is shown.
// Once it is completed it stays until its outro has been seen.
class StickerCollectionModel final : public liveops::LiveopsModel<StickerCollectionConfig, StickerCollectionRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // Both are null if there is none. Current also answers one that waits for its outro.
  static std::shared_ptr<StickerCollectionModel> Current();
  static std::shared_ptr<StickerCollectionModel> Running();

  const UIConfig& UI() const { return Config().UI(); }
  const std::vector<StickerSet>& Collection() const { return Config().Collection(); }
  // Of a set of the collection, from 1.
  int32_t IdOf(const StickerSet& set) const { return static_cast<int32_t>(&set - Collection().data()) + 1; }
  CollectionProgress Progress() const;

  StickerStatus GetStickerStatus(const Sticker& sticker) const { return Record().GetStickerStatus(sticker.reference); }
  bool IsStickerObtained(const Sticker& sticker) const;
  // Obtained, and not looked at yet.
  bool IsStickerNew(const Sticker& sticker) const;
  int64_t ObtainedIn(const StickerSet& set) const;
  bool HasNewStickers(const StickerSet& set) const;
  bool HasNewStickers() const;
  void ObserveStickers(const StickerSet& set);

  Stickers DropStickers(economy::RewardType pack);
  // The packs that the player owns. After the last capstone there are none: they keep for the next collection.
  economy::RewardBundle::Items PacksToOpen() const;
  // Takes one pack and gives its stickers and tokens. Absent if there is none to open.
  std::optional<OpenedPack> OpenPack(economy::RewardType pack);

  economy::SingleReward GetSetReward(const StickerSet& set) { return GetSetRecord(IdOf(set)).reward; }
  // Of the next capstone, if one is left.
  std::optional<economy::SingleReward> GetCapstoneReward();
  // Complete means claimed.
  bool IsSetComplete(const StickerSet& set) const;
  bool IsSetClaimable(const StickerSet& set) const;
  bool IsAllSetsComplete() const { return Progress().sets == std::ssize(Collection()); }
  bool IsAllCapstonesComplete() const { return !NextCapstoneId(); }
  bool HasRewardsToClaim() const;

  // These three are absent, and change nothing, unless it is due or can be paid for.
  std::optional<economy::Granted> ClaimSet(const StickerSet& set);
  // Empties the album too.
  std::optional<economy::Granted> ClaimCapstone();
  std::optional<economy::Granted> BuyChest(size_t index);
  // A set's prize, claimed now or before the game was closed. Absent if there is nothing to celebrate.
  std::optional<economy::Granted> PrizeToCelebrate(const StickerSet& set);
  // When the set has been shown.
  void CelebrateSet(const StickerSet& set);
  // When a capstone has been shown: tells of it, and ends the collection if it was the last.
  void CelebrateCapstone();

  // From now on the intro's gift is owed.
  void BeginIntro();
  void OnOutroShown() { Mutex = 0; }
  void Deactivate() { Complete(liveops::LiveopsStatus::Failure); }

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnComplete(liveops::LiveopsStatus status) override;
  void OnDestroy() override;
  void Track(const std::string& eventName) override;

  bool IsCelebrationOwed(const StickerSet& set) const;
  StickerRewardRecord GetSetRecord(int32_t id);
  StickerRewardRecord GetCapstoneRecord(int32_t id);
  bool IsCapstoneComplete(int32_t id) const;
  std::optional<int32_t> NextCapstoneId() const;

  base::Random random{base::SharedRandom().Next()};
};

using Model = std::shared_ptr<StickerCollectionModel>;

// What the player would get now. Coins are rounded up to the reward's unit.
economy::SingleReward ResolveReward(const economy::RoundedReward& reward);

}  // namespace stickers
