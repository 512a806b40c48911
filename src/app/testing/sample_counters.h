#pragma once

#include <array>
#include <span>

#include "engine/assets/assets.h"
#include "engine/drawing/sprite.h"
#include "hud/counters/reward_view.h"

namespace app {

// Gives the levels that start during its life up to four counters of features.
inline hud::FeatureCounterHook SampleCounters(size_t count) {
  return {0, [count](hud::CoreUIRewardView& counters, board::MatController&) {
            constexpr std::array<std::pair<const char*, int>, 4> samples{
                {{"suit-heart", 256}, {"items/token", 14}, {"crown-pack-1", 2}, {"sticker-pack-1", 4}}};
            for (const auto& [picture, amount] : std::span(samples).first(count)) {
              counters.AddFeatureDisplay(engine::Assets::Get<engine::Sprite>(picture))->SetValue({}, amount);
            }
          }};
}

}  // namespace app
