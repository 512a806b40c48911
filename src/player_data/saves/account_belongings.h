#pragma once

#include <cstdint>
#include <optional>

#include "framework/persistence/persisted.h"

namespace player_data {

class IPlayerDataService;

// The account that the saves belong to; 0 for none yet.
struct SavesOwnerData : framework::IClientOnlyData {
  static void Describe(base::Describing<SavesOwnerData>& type);

  std::optional<int64_t> coreUserId;
};

// Once another account has logged in, and before anybody reads a save: those of the last one are put aside, and come
// back when it logs in again. The server knows neither all of them nor all that is in them. Of a deleted account
// nothing stays.
void ChangeBelongingsWithTheAccount(IPlayerDataService& saves);

}  // namespace player_data
