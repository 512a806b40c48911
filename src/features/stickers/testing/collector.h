#pragma once

#include "app/testing/scripted_player.h"
#include "features/stickers/sticker_model.h"

namespace stickers {

// The second day of a collection, a day between two, and the second day of the next.
inline const base::DateTime collectingDay = base::DateTime::Utc(2026, 1, 6, 12);
inline const base::DateTime restingDay = base::DateTime::Utc(2026, 1, 28, 12);
inline const base::DateTime nextCollectingDay = base::DateTime::Utc(2026, 2, 3, 12);

// Begins on `collectingDay` at level 42, where the intro comes up.
void MeetTheCollection(app::ScriptedPlayer& player, app::Beginning beginning = {});
// The same with the intro behind the player, and an empty album.
void BeginCollecting(app::ScriptedPlayer& player, app::Beginning beginning = {});

StickerCollectionModel& Album();
// So many of each set, from its first sticker on.
void Stick(const std::vector<int>& counts);
// Taps through openings, celebrations, rewards and the outro.
void TapOnUntil(const std::string& what, const std::function<bool()>& condition);
bool TapAShowOn();

}  // namespace stickers
