/*
 * Converts two saved records, the pre-registration gift and the free recovery bundle, to their
 * sections of the player data DTO. The two constants at the end tie each section's member to its
 * converters.
 */
#include "player_data/sync/server_sections.h"

#include "contracts/economy/saved_records.h"
#include "player_data/api/all_player_data_dto.h"

namespace economy {
namespace {

using namespace player_data;

// A section is produced even if there are no unlocks, unlike the recovery one below.
std::optional<PreRegistrationDto> GiftToDto(const PreRegistrationUserData& data) {
  PreRegistrationDto section{.hasPreReg = data.hasCheckedPreRegistration};
  for (const auto& unlock : data.rewardUnlocksUserData) {
    section.rewards->push_back({static_cast<int64_t>(unlock.itemType), unlock.unlockLevel});
  }
  return section;
}

// Builds the record from the section alone; the second argument is ignored, so nothing is carried
// over from it.
PreRegistrationUserData GiftFromDto(const PreRegistrationDto& section, PreRegistrationUserData) {
  PreRegistrationUserData data{section.hasPreReg, {}};
  for (const PreRegistrationRewardDto& reward : section.rewards.value()) {
    const auto item = static_cast<rules::ItemType>(static_cast<int32_t>(reward.itemTypeId));
    data.rewardUnlocksUserData.push_back({item, reward.unlockLevel});
  }
  return data;
}

std::optional<FreeRecoveryBundleDataDto> RecoveryToDto(const FreeRecoveryBundleData& data) {
  // A record with all three members at their empty values yields no section; one that differs is
  // enough to send it.
  if (data.pendingOfferId.empty() && data.cooldownEndTimestamp == 0 && !data.grantPending) return std::nullopt;
  return SameMembers<FreeRecoveryBundleDataDto>(data);
}

const ServerSectionOf gift(&AllPlayerDataDto::preRegistrationDto, &GiftToDto, &GiftFromDto);
const ServerSectionOf recovery(&AllPlayerDataDto::freeRecoveryBundleDataDto, &RecoveryToDto);

}  // namespace
}  // namespace economy
