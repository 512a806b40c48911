#include "app/testing/regular_player.h"
#include "features/stake/betup_service.h"

namespace stake {
namespace {

class Stake : public app::RegularPlayer {};

TEST_F(Stake, StepsThroughItsTiers) {
  StartAtHome(33, {.features = {"stake"}});
  for (const int32_t multiplier : {2, 4, 8, 1, 2}) EXPECT_EQ(Services::Betup().Betup().multiplier, multiplier);
}

}  // namespace
}  // namespace stake
