#pragma once

#include <cstdint>
#include <string>

#include "base/json_text.h"
#include "base/question.h"

namespace telemetry {

// What tracking asks of single features. Each answers with `FeatureFactAnswers`.
struct FeatureFacts {
  static FeatureFacts& Get() {
    static FeatureFacts facts;
    return facts;
  }

  base::Question<std::string(int32_t)> areaName{"areas", [](int32_t index) { return "SweetShopStreet"; }};
  base::Question<int32_t()> stakeMultiplier{"stake", [] { return 1; }};
  base::Question<void(base::JsonObjectBuilder&)> appendCatchTheTrollDetails{"troll_hunt",
                                                                            [](base::JsonObjectBuilder&) {}};
};

// At namespace level:
//
//   const telemetry::FeatureFactAnswers answers([](telemetry::FeatureFacts& facts) {
//     facts.stakeMultiplier = &Stake;
//   });
struct FeatureFactAnswers {
  explicit FeatureFactAnswers(void (*fill)(FeatureFacts&)) { fill(FeatureFacts::Get()); }
};

}  // namespace telemetry
