#pragma once
// The tower's tuning as a live-ops event, and what is saved of it.

#include <optional>

#include "contracts/economy/single_reward.h"
#include "liveops/liveops_config.h"
#include "liveops/liveops_record.h"

namespace tower {

// How a climb was entered.
ENUM(DeredIrUravediGameType, None = 0, Free = 1, Paid = 2);
// Exit is the player's leaving, or the event's end during the climb; Gone is its end while they were elsewhere.
ENUM(DeredIrUravediGameResult, None = 0, Done = 1, Lost = 2, Exit = 3, Gone = 4);

class DeredIrUravediConfig final : public liveops::LiveopsConfigOf<DeredIrUravediConfig> {
 public:
  // Templates.
  struct UIConfig {
    static void Describe(base::Describing<UIConfig>& type);

    std::string introPopup;
    std::string infoPopup;
    std::string exitPopup;
    std::string losePopup;
    std::string purchasePopup;
    // Empty for the game's usual one.
    std::string rewardPopup;
  };

  static void Describe(base::Describing<DeredIrUravediConfig>& type);

  int32_t PartsTotal() const { return Get().partsTotal; }
  int32_t FloorTotal() const { return Get().floorTotal; }
  const std::string& TicketsProduct() const { return Get().ticketsProduct; }
  const std::string& JackpotProduct() const { return Get().jackpotProduct; }
  // Of the jackpot or a chest; empty for any other type.
  std::string GetChestProduct(economy::RewardType type) const;
  const std::string& Content() const { return content; }
  const UIConfig& UI() const { return ui; }

 private:
  int32_t partsTotal = 100;
  int32_t floorTotal = 40;
  std::string ticketsProduct = "DeredIrUravediTicketsProduct";
  std::string jackpotProduct = "DeredIrUravediJackpotProductDefault";
  std::string chest1Product = "DeredIrUravediChest1Product";
  std::string chest2Product = "DeredIrUravediChest2Product";
  std::string chest3Product = "DeredIrUravediChest3Product";
  std::string content;
  UIConfig ui;
};

// A running climb.
struct DeredIrUravediGameData {
  static constexpr int32_t noTroll = -1;

  static void Describe(base::Describing<DeredIrUravediGameData>& type);
  bool operator==(const DeredIrUravediGameData&) const = default;

  // Keeps one entry for each type, in the order of the settings.
  void LootReward(const economy::SingleReward& reward);

  int32_t gameID = 0;
  DeredIrUravediGameType gameType = DeredIrUravediGameType::None;
  // How many floors lie below.
  int32_t floorIndex = 0;
  // The card under which this floor's troll was found, and whether he is paid.
  int32_t trollIndex = noTroll;
  int32_t trollCount = 0;
  // All coins paid in this climb.
  int32_t trollBribe = 0;
  bool isTrollScat = false;
  std::vector<economy::SingleReward> rewards{};
};

class DeredIrUravediRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<DeredIrUravediRecord>& type);
  using LiveopsRecord::LiveopsRecord;

  // How many climbs were begun.
  int32_t GameOrdinal() const { return gameOrdinal; }
  void SetGameOrdinal(int32_t value) { Set(gameOrdinal, value); }
  base::UnixTimestamp FreeEntryTimestamp() const { return freeEntryTimestamp; }
  void SetFreeEntryTimestamp(base::UnixTimestamp value) { Set(freeEntryTimestamp, value); }
  // When the intro last came by itself.
  base::UnixTimestamp DisplayedTimestamp() const { return displayedTimestamp; }
  void SetDisplayedTimestamp(base::UnixTimestamp value) { Set(displayedTimestamp, value); }
  const std::optional<DeredIrUravediGameData>& Data() const { return data; }
  void SetData(std::optional<DeredIrUravediGameData> value) { Set(data, std::move(value)); }
  // An entry that is paid for while its climb has not begun. Only this device knows of it.
  DeredIrUravediGameType UnusedEntry() const { return unusedEntry; }
  void SetUnusedEntry(DeredIrUravediGameType value) { Set(unusedEntry, value); }

 private:
  int32_t gameOrdinal = 0;
  base::UnixTimestamp freeEntryTimestamp;
  base::UnixTimestamp displayedTimestamp;
  std::optional<DeredIrUravediGameData> data;
  DeredIrUravediGameType unusedEntry = DeredIrUravediGameType::None;
};

class DeredIrUravediData final : public liveops::LiveopsData<DeredIrUravediRecord> {
 public:
  static void Describe(base::Describing<DeredIrUravediData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

}  // namespace tower
