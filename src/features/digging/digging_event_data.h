#pragma once

#include <vector>

#include "base/time.h"
#include "features/digging/digging_event_settings.h"

namespace base {
struct IRandom;
}

namespace digging {

// A cell: its column from the left, and its row from the top.
struct Coordinates {
  static void Describe(base::Describing<Coordinates>& type);
  bool operator==(const Coordinates&) const = default;

  int32_t x = 0;
  int32_t y = 0;
};

// A white square that has been tapped, and is not broken yet.
struct ChocolateTapProgress {
  static void Describe(base::Describing<ChocolateTapProgress>& type);

  Coordinates coordinates{};
  int32_t tapCount = 0;
};

struct HiddenRozazPosition {
  static void Describe(base::Describing<HiddenRozazPosition>& type);
  bool operator==(const HiddenRozazPosition&) const = default;

  Coordinates topLeftCoordinates{};
  HiddenRozazId hiddenRozazId{};
};

struct DiggingEventUserData {
  static void Describe(base::Describing<DiggingEventUserData>& type);

  void ClearBoard();

  // From 0: the regular stages, and then the hard ones.
  int32_t currentStage = 0;
  std::vector<Coordinates> clearedChocolates{};
  std::vector<ChocolateTapProgress> chocolateTapProgress{};
  std::vector<HiddenRozazPosition> hiddenRozazPositions{};
  // Keeps a finished event from starting again.
  base::SerializableDateTimeUtc lastActive{};
  // 0 between events.
  int64_t currentEventId = 0;
};

// The cells that a sweet covers, column by column. None if the settings don't know its shape.
std::vector<Coordinates> GetAllCoordinates(const DiggingEventSettings& settings, const HiddenRozazPosition& sweet);

// Those of the stage's sweets whose shapes are known.
std::vector<HiddenRozaz> SweetsOf(const DiggingEventSettings& settings, const DiggingEventStage& stage);

// Lays them out at random, without overlap. Logs an error and answers none if they will not fit.
std::vector<HiddenRozazPosition> PlaceSweets(const DiggingEventSettings& settings, const DiggingEventStage& stage,
                                             base::IRandom& random);

}  // namespace digging
