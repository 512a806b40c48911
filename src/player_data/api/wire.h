#pragma once
// What the records of the game server share. A member is named as on the wire. One that is absent is not written,
// and one that an answer leaves out reads as absent, zero or false.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "base/ordered_map.h"
#include "base/text.h"

namespace player_data {

template <class T>
using WireList = std::optional<std::vector<T>>;
using TextMap = base::OrderedMap<std::string, std::string>;

struct VoidResult {
  static void Describe(base::Describing<VoidResult>& type);
};

struct UnixTimestampDto {
  static void Describe(base::Describing<UnixTimestampDto>& type);

  int64_t seconds = 0;
};

struct SingleRewardDto {
  static void Describe(base::Describing<SingleRewardDto>& type);

  int64_t rewardTypeItemTypeId = 0;
  int32_t amount = 0;
};

struct RewardDto {
  static void Describe(base::Describing<RewardDto>& type);

  base::OptionalText type{};  // A RewardType, by name
  int64_t amount = 0;
};

struct LiveOpsRecordDto {
  static void Describe(base::Describing<LiveOpsRecordDto>& type);

  base::OptionalText id{};
  std::optional<UnixTimestampDto> activatedTimestamp{};
  std::optional<UnixTimestampDto> completedTimestamp{};
  int32_t status = 0;  // A LiveopsStatus
};

}  // namespace player_data
