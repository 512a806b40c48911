#pragma once

#include "features/tower/tower_data.h"

namespace tower {

class DeredIrUravediGameModel;

struct DeredIrUravediSceneData {
  // For a climb that is still to begin.
  DeredIrUravediGameType Type{};
  std::shared_ptr<DeredIrUravediGameModel> Model;
  // The template of all that the scene shows.
  std::string Content;
  // The rules are shown before the first deal.
  bool Tutorial = false;
};

// Also from within the tower's scene, for another climb. If it fails, the game returns home.
void LoadDeredIrUravediAsync(DeredIrUravediSceneData data);

}  // namespace tower
