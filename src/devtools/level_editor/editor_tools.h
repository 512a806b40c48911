#pragma once

#include <string>
#include <vector>

#include "engine/assets/asset_type.h"
#include "framework/events/event_bus.h"
#include "levels/data/card_definition.h"

namespace devtools::level_editor {

// An editor's event that has been taken back.
template <class Wrapped>
struct Undo : framework::IEvent {
  explicit Undo(Wrapped event) : Event(std::move(event)) {}
  std::string ToString() const { return "[Undo]" + Event.ToString(); }

  Wrapped Event;
};

// A group of cards to be placed together.
struct CardBrushAsset : engine::DataAsset {
  static void Describe(base::Describing<CardBrushAsset>& type);
  static engine::Ref<CardBrushAsset> CreateInstance(std::string name, std::string id,
                                                    std::vector<levels::CardData> cards);

  std::string BrushName;
  std::string Id;
  std::vector<levels::CardData> CardsList;
};

// A step of 0 is an ArgumentError.
namespace GridUtils {

// Halves go to the even multiple.
float RoundToNearestMultiple(float x, float step);
float CeilingToNearestMultiple(float x, float step);
float FloorToNearestMultiple(float x, float step);

}  // namespace GridUtils
}  // namespace devtools::level_editor
