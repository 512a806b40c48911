/*
 * Keeps a persisted list of progress saves that were missing at the start, until they are
 * released.
 */
#include "player_data/sync/fresh_saves.h"

#include <algorithm>

#include "base/type.h"
#include "player_data/sync/server_sections.h"

namespace player_data {

DESCRIBE(FreshSavesData) {
  type.FIELD(typeNames);
}

FreshSaves::FreshSaves(PlayerDataService& saves) : saves(saves), noted(saves.GetPersistedData<FreshSavesData>()) {}

void FreshSaves::NoteMissing() {
  for (const ServerSection* section : ServerSection::All()) {
    // Has keeps a name from being listed twice when a later start finds the save still missing.
    if (!section->isAhead || Has(section->type().Name()) || saves.IsSaved(section->type())) continue;
    noted.Value().typeNames.push_back(section->type().Name());
    noted.Save();
  }
}

void FreshSaves::Release() {
  // Nothing is written when the list is already empty.
  if (!Names().empty()) noted.Update(FreshSavesData());
}

bool FreshSaves::Has(const std::string& typeName) const {
  return std::ranges::count(Names(), typeName) > 0;
}

}  // namespace player_data
