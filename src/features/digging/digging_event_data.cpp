/*
 * Converts the digging event's saved state to and from its server form, and lays out a stage's
 * sweets at random. The two conversions mirror each other and are joined in one static section.
 * Placement makes repeated attempts, each starting with an empty board and setting down one sweet
 * after another. It takes the covered cells from the same function that the board uses, so both
 * agree on where a sweet lies.
 */
#include "features/digging/digging_event_data.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/lists.h"
#include "base/random.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace digging {
namespace {

using player_data::DiggingCoordinatesDto;
using player_data::DiggingPlayerDataDto;

constexpr int mostAttempts = 101;

DiggingCoordinatesDto CellToDto(Coordinates cell) {
  return {cell.x, cell.y};
}

Coordinates CellFromDto(const DiggingCoordinatesDto& cell) {
  return {cell.x, cell.y};
}

// The reverse of TextOf, by trying each value in turn. An unknown name throws, so a section that
// holds one fails to convert instead of silently losing a sweet.
HiddenRozazId ShapeNamed(const std::string& name) {
  for (const HiddenRozazId shape : base::ValuesOf<HiddenRozazId>()) {
    if (base::TextOf(shape) == name) return shape;
  }
  throw base::InvalidOperationError("No sweet has the shape " + name);
}

std::optional<DiggingPlayerDataDto> ToDto(const DiggingEventUserData& data) {
  DiggingPlayerDataDto section{.currentStage = data.currentStage,
                               .currentEventId = data.currentEventId,
                               .lastActive = data.lastActive.Value().ToUnixMilliseconds()};
  for (const Coordinates cell : data.clearedChocolates) section.coordinates->push_back(CellToDto(cell));
  for (const ChocolateTapProgress& taps : data.chocolateTapProgress) {
    section.chocolateTapProgress->push_back({CellToDto(taps.coordinates), taps.tapCount});
  }
  for (const HiddenRozazPosition& sweet : data.hiddenRozazPositions) {
    section.diggingHiddenRozazPosition->push_back(
        {base::TextOf(sweet.hiddenRozazId), CellToDto(sweet.topLeftCoordinates)});
  }
  return section;
}

// Starts from a fresh value and ignores the local one, so nothing local is merged into what the
// server sent.
DiggingEventUserData FromDto(const DiggingPlayerDataDto& section, DiggingEventUserData /*local*/) {
  DiggingEventUserData data{.currentStage = section.currentStage,
                            .lastActive = base::DateTime::FromUnixMilliseconds(section.lastActive),
                            .currentEventId = section.currentEventId};
  for (const auto& cell : section.coordinates.value()) data.clearedChocolates.push_back(CellFromDto(cell));
  // Tap progress may be absent and then stays empty, whereas the cleared cells and the sweets are
  // read as required values.
  if (section.chocolateTapProgress) {
    for (const auto& taps : *section.chocolateTapProgress) {
      data.chocolateTapProgress.push_back({CellFromDto(taps.coordinates.value()), taps.tapCount});
    }
  }
  for (const auto& sweet : section.diggingHiddenRozazPosition.value()) {
    data.hiddenRozazPositions.push_back(
        {CellFromDto(sweet.topLeftDiggingCoordinates.value()), ShapeNamed(sweet.hiddenRozazId.value())});
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::diggingPlayerDataDto, &ToDto, &FromDto);

// None as soon as a sweet finds no room beside the earlier ones.
std::optional<std::vector<HiddenRozazPosition>> TryToPlace(const DiggingEventSettings& settings,
                                                           const DiggingEventStage& stage, base::IRandom& random) {
  std::vector<HiddenRozazPosition> placed;
  std::vector<Coordinates> taken;
  const auto isFree = [&](const HiddenRozazPosition& sweet) {
    // A position is free if none of its cells is among those taken by earlier sweets.
    return std::ranges::find_first_of(taken, GetAllCoordinates(settings, sweet)) == taken.end();
  };
  for (const HiddenRozaz& shape : SweetsOf(settings, stage)) {
    std::vector<HiddenRozazPosition> candidates;
    // The bound is inclusive: a shape 2 wide on a board 6 wide may start at 0 to 4. One wider than
    // the board gives a negative bound, so the loop never runs and no candidate is found.
    for (int32_t x = 0; x <= stage.boardSideWidth - shape.width; ++x) {
      for (int32_t y = 0; y <= stage.boardSideHeight - shape.height; ++y) {
        if (isFree({{x, y}, shape.id})) candidates.push_back({{x, y}, shape.id});
      }
    }
    // Earlier random choices can block a later sweet even where another layout would fit, which is
    // why the caller tries again.
    if (candidates.empty()) return {};
    placed.push_back(candidates[random.Next(static_cast<int32_t>(candidates.size()))]);
    // The next shapes are tested against these cells too.
    std::ranges::copy(GetAllCoordinates(settings, placed.back()), std::back_inserter(taken));
  }
  return placed;
}

}  // namespace

DESCRIBE(Coordinates) {
  type.FIELD(x).FIELD(y);
}

DESCRIBE(ChocolateTapProgress) {
  type.FIELD(coordinates).FIELD(tapCount);
}

DESCRIBE(HiddenRozazPosition) {
  type.FIELD(topLeftCoordinates).FIELD(hiddenRozazId);
}

DESCRIBE(DiggingEventUserData) {
  type.FIELD(currentStage).FIELD(clearedChocolates).FIELD(chocolateTapProgress).FIELD(hiddenRozazPositions);
  type.FIELD(lastActive).FIELD(currentEventId);
}

// Empties what belongs to one board; the stage, the event's id and the last active time stay.
void DiggingEventUserData::ClearBoard() {
  clearedChocolates.clear();
  chocolateTapProgress.clear();
  hiddenRozazPositions.clear();
}

std::vector<Coordinates> GetAllCoordinates(const DiggingEventSettings& settings, const HiddenRozazPosition& sweet) {
  const HiddenRozaz* shape = settings.GetHiddenRozazById(sweet.hiddenRozazId);
  std::vector<Coordinates> cells;
  if (!shape) return cells;
  const Coordinates corner = sweet.topLeftCoordinates;
  for (int32_t x = 0; x < shape->width; ++x) {
    // A sweet 2 wide and 1 high at (3, 4) covers (3, 4) and (4, 4).
    for (int32_t y = 0; y < shape->height; ++y) cells.push_back({corner.x + x, corner.y + y});
  }
  return cells;
}

std::vector<HiddenRozaz> SweetsOf(const DiggingEventSettings& settings, const DiggingEventStage& stage) {
  std::vector<HiddenRozaz> sweets;
  for (const HiddenRozazId id : stage.hiddenRozazIds) {
    // An unknown id leaves the stage with fewer sweets instead of failing.
    if (const HiddenRozaz* shape = settings.GetHiddenRozazById(id)) sweets.push_back(*shape);
  }
  return sweets;
}

std::vector<HiddenRozazPosition> PlaceSweets(const DiggingEventSettings& settings, const DiggingEventStage& stage,
                                             base::IRandom& random) {
  for (int attempt = 0; attempt < mostAttempts; ++attempt) {
    if (auto placed = TryToPlace(settings, stage, random)) return *placed;
  }
  framework::Log::Error(fmt::format("===>>> Could not place all hidden items in {} iterations", mostAttempts));
  // This is also the answer for a stage without known sweets, so a caller can't tell the two apart
  // by the result.
  return {};
}

}  // namespace digging
