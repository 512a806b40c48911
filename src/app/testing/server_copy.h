#pragma once

#include <gtest/gtest.h>

#include "base/json.h"
#include "base/type.h"
#include "contracts/services.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace app {

// Converts the record for the server, and back as on a device that has none. For the end of a story, when the record
// has the most to say. `forget` takes out of the comparison what the server doesn't keep.
template <class Data>
void ExpectTheServersCopyToBeWhole(void (*forget)(Data&) = [](Data&) {}) {
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  const auto saved = [&] {
    Data data = saves.GetPersistedData<Data>().Value();
    forget(data);
    return base::ToJson(data);
  };
  const std::string before = saved();
  const player_data::ServerSection* section = player_data::ServerSection::Find(base::NameOf<Data>());
  ASSERT_TRUE(section);
  player_data::AllPlayerDataDto record;
  section->send(saves, record);
  saves.ForceDeleteLocalData<Data>();
  ASSERT_NE(saved(), before);
  section->apply(record, saves);
  EXPECT_EQ(saved(), before);
}

}  // namespace app
