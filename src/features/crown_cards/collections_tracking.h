#pragma once

#include <cstdint>

#include "base/json_text.h"
#include "features/crown_cards/collections_data.h"
#include "telemetry/gui_ids.h"

namespace crown_cards {

struct OpenedPack {
  // 0 for a pack that came as an item.
  int32_t levelOrdinal = 0;
  bool fromWinningLevel = false;
  int32_t pointsBefore = 0;
  int32_t newCards = 0;
};

void TrackPackAdded(const CollectionsCardPack& pack, const OpenedPack& opened);
// For each set that unlocks at this level.
void TrackNewSetUnlocked(int32_t levelOrdinal);
void TrackSetCompleted(int32_t set);
void TrackMeterFilledIfNeeded(int32_t pointsBefore, int32_t pointsAfter);
void TrackCorrectionApplied(int32_t levelOrdinal, int32_t oldIndex);
void TrackAlbumsButton();

// What the albums' events begin with: the level, and the set as the player counts it.
base::JsonObjectBuilder AlbumDetails();
base::JsonObjectBuilder AlbumDetails(int32_t set);
void TrackShown(telemetry::GuiPlace place, const base::JsonObjectBuilder& details);
void TrackTap(telemetry::GuiPlace place, telemetry::GuiElement element, const base::JsonObjectBuilder& details);

}  // namespace crown_cards
