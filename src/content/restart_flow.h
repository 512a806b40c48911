#pragma once

#include "framework/flows/action_flow.h"

namespace content {

// A popup whose only way out restarts the game, which then takes up the new content.
class OstrelAddressableRestartFlow final : public framework::ActionFlow {
 protected:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace content
