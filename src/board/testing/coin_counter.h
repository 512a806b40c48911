#pragma once

#include <vector>

#include "board/mat/hud_views.h"
#include "engine/core/component.h"
#include "engine/core/transform.h"

namespace board {

// Stands in for the HUD's counter, and notes every number that it is to count to.
struct CoinCounter final : engine::Component, ILevelCoinsView {
  void SetIgnoreEvents(bool ignore) override { isIgnoring = ignore; }
  void ProcessBufferedEvents() override {}
  bool CoinDisplayReady() const override { return true; }
  engine::Vec3 CoinDestinationWorldPosition() const override { return Place().Position(); }
  void CountCoinsTo(int64_t coins) override { shown.push_back(coins); }
  engine::Transform& CoinDisplayRect() const override { return Place(); }
  engine::Ref<engine::SceneObject> CoinDisplayVfx() const override { return {}; }

  bool isIgnoring = false;
  std::vector<int64_t> shown;
};

}  // namespace board
