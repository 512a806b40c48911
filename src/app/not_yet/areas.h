#pragma once

#include "contracts/progression/area_content.h"

namespace app {

// Until there are areas, the player stays in the first.
class NoAreas final : public progression::IAreaContent {
 public:
  int32_t AreaIndex() const override { return 0; }
  void SetAvailableAreaCount(int32_t count) override { availableAreaCount = count; }

  int32_t availableAreaCount = 0;
};

}  // namespace app
