#pragma once

#include "engine/assets/assets.h"
#include "engine/platform/files.h"

namespace picnic {

// The picnic's templates and texts don't ship. A real feature needs nothing like this.
inline void AddPicnicAssets() {
  const auto project = std::filesystem::canonical(engine::Files::Shipped()).parent_path();
  engine::Assets::AddCatalogue(project / "src/features/picnic/testing/assets");
}

}  // namespace picnic
