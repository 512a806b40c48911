#pragma once

#include <string_view>
#include <vector>

#include "engine/core/scene_object.h"

namespace board {

class CardController;

// Puts a glowing frame on cards, for no longer than it lives.
class CardHighlight {
 public:
  explicit CardHighlight(engine::Ref<CardController> card);
  explicit CardHighlight(std::vector<engine::Ref<CardController>> cards);
  CardHighlight(const CardHighlight&) = delete;
  ~CardHighlight() { ClearHighlight(); }

  void Highlight(bool playFloating = false);
  void ClearHighlight();

  // The frame's template: it follows the card's shape, and is stronger for beginners.
  static std::string_view GetVariantAssetPath(const CardController& card);

 private:
  std::vector<engine::Ref<CardController>> cards;
  std::vector<engine::Ref<engine::SceneObject>> activeHighlights;
  bool playFloatingAnimation = false;
};

}  // namespace board
