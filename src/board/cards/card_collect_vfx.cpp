/*
 * Counts the cards cleared in a row and names the effect for each, with undo for both clears and
 * draws.
 */
#include "board/cards/card_collect_vfx.h"

#include <fmt/core.h>

#include <algorithm>

namespace board {

std::optional<std::string> CardCollectVfx::Clear() {
  // Successive clears give nothing, then 3, 4 and so on to 10, and 10 from there on. The stored
  // index stops at 11.
  const int index = std::min(vfxIndex, endIndex);
  vfxIndex = index + 1;
  if (index == startIndex) return std::nullopt;
  return fmt::format("vfx_card_collect_{}", index);
}

void CardCollectVfx::UndoClear() {
  vfxIndex = std::max(vfxIndex - 1, startIndex);
}

void CardCollectVfx::Draw() {
  // Draws at 5 and 3 leave [5, 3]; undoing them restores 3, then 5.
  indexesBeforeDraws.push_back(vfxIndex);
  vfxIndex = startIndex;
}

void CardCollectVfx::UndoDraw() {
  vfxIndex = startIndex;
  if (indexesBeforeDraws.empty()) return;
  vfxIndex = indexesBeforeDraws.back();
  indexesBeforeDraws.pop_back();
}

}  // namespace board
