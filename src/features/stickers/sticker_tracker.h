#pragma once

#include <string>

#include "features/stickers/sticker_model.h"
#include "telemetry/gui_ids.h"

namespace stickers {

// All that the books are told of a collection.
struct StickerCollectionTracker final : virtual base::Object {
  using Collection = const StickerCollectionModel&;

  static void TrackEvent(const std::string& trigger, Collection model);
  static void TrackPackEvent(Collection model, const OpenedPack& pack);
  static void TrackSetEvent(Collection model, int32_t setId);
  static void TrackCapstoneEvent(Collection model, int32_t capstoneId);
  static void TrackChestEvent(Collection model, size_t chestIndex);

  static void TrackGuiInteractionEvent(telemetry::GuiPlace place, telemetry::GuiElement element, Collection model);
  static void TrackSetShown(Collection model, const StickerSet& set);
  static void TrackTutorialStep(Collection model, std::string_view step);

  static std::string GenerateGameDetails(Collection model);
  static std::string GenerateTransactionDetails(const CollectionProgress& progress);
  // A number for each set, with a bit for each sticker: the first is the highest, and the lowest is always 0.
  static std::string GenerateCollectionState(Collection model);
};

}  // namespace stickers
