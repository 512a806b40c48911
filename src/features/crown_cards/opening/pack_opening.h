#pragma once

#include <vector>

#include "base/routine.h"
#include "features/crown_cards/collections_data.h"

namespace crown_cards {

// Shows the packs being opened, one after another and above all popups. New cards fly to the albums, and each duplicate
// turns into what is owed for it. Meanwhile a tap only speeds the show up. It grants no card.
base::Routine OpenPacks(std::vector<CollectionsCardPack> packs, bool playMetaAnimation);

}  // namespace crown_cards
