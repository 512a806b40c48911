#pragma once

#include <optional>
#include <string>
#include <vector>

namespace board {

// The effect with which a card leaves the tableau grows with every card in a row, until one is drawn.
class CardCollectVfx {
 public:
  // The template for the card that is cleared now; the first of a run has none.
  std::optional<std::string> Clear();
  void UndoClear();
  void Draw();
  void UndoDraw();

 private:
  static constexpr int startIndex = 2;
  static constexpr int endIndex = 10;

  int vfxIndex = startIndex;
  std::vector<int> indexesBeforeDraws;
};

}  // namespace board
