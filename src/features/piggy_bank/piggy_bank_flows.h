#pragma once

#include "framework/flows/action_flow.h"

namespace piggy_bank {

// Tells what the last levels have done to the bank and offers it, or gives it its last chance.
class PiggyBankFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace piggy_bank
