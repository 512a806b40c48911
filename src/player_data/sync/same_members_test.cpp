#include "player_data/sync/same_members.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "base/id.h"
#include "base/time.h"
#include "contracts/economy/single_reward.h"
#include "framework/testing/test_context.h"
#include "player_data/api/wire.h"

namespace player_data {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

ENUM(Phase, Open = 0, Closed = 1);
ENUM(PhaseOnTheWire, OPEN = 0);

struct Visit {
  static void Describe(base::Describing<Visit>& type);

  base::Id Guest{};
  Phase phase{};
  base::SerializableDateTimeUtc arrival{};
  std::vector<economy::SingleReward> gifts;
  int32_t notOnTheWire = 0;
};

DESCRIBE(Visit) {
  type.FIELD(Guest).FIELD(phase).FIELD(arrival).FIELD(gifts).FIELD(notOnTheWire);
}

struct VisitDto {
  static void Describe(base::Describing<VisitDto>& type);

  int64_t guest = 0;
  PhaseOnTheWire phase{};
  std::optional<UnixTimestampDto> arrival{};
  WireList<SingleRewardDto> gifts{};
};

DESCRIBE(VisitDto) {
  type.FIELD(guest).FIELD(phase).FIELD(arrival).FIELD(gifts);
}

struct VisitWithoutUnit {
  static void Describe(base::Describing<VisitWithoutUnit>& type);

  int64_t guest = 0;
  int64_t arrival = 0;
};

DESCRIBE(VisitWithoutUnit) {
  type.FIELD(guest).FIELD(arrival);
}

TEST(SameMembers, GoToTheWireAndBackAndAbsentOnesAreNew) {
  Visit visit{.Guest = {7}, .arrival = base::DateTime::FromUnixSeconds(90), .notOnTheWire = 3};
  visit.gifts = {{economy::RewardType::Undo, 2}};
  const auto sent = SameMembers<VisitDto>(visit);
  EXPECT_EQ(sent.guest, 7);
  EXPECT_EQ(sent.arrival->seconds, 90);
  EXPECT_EQ(sent.gifts->at(0).rewardTypeItemTypeId, static_cast<int64_t>(economy::RewardType::Undo));

  Visit local{.gifts = {{economy::RewardType::Coins, 1}, {economy::RewardType::Coins, 1}}, .notOnTheWire = 5};
  const Visit back = AllMembers<Visit>(sent, local);
  EXPECT_EQ(back.Guest.Value, 7);
  EXPECT_EQ(back.arrival.Value().ToUnixSeconds(), 90);
  EXPECT_THAT(back.gifts, ElementsAre(economy::SingleReward(economy::RewardType::Undo, 2)));
  EXPECT_EQ(back.notOnTheWire, 5);

  const Visit blank = SameMembers(VisitDto{}, back);
  EXPECT_EQ(blank.arrival.Value().ToUnixSeconds(), 0);
  EXPECT_THAT(blank.gifts, IsEmpty());
}

TEST(SameMembers, ATimeIsNeverGuessedFromAPlainNumber) {
  const Visit visit{.Guest = {7}, .arrival = base::DateTime::FromUnixSeconds(90)};
  const auto sent = SameMembers<VisitWithoutUnit>(visit);
  EXPECT_EQ(sent.guest, 7);
  EXPECT_EQ(sent.arrival, 0);
  EXPECT_THROW(AllMembers<VisitWithoutUnit>(visit, {}), base::InvalidOperationError);
}

TEST(SameMembers, ANumberThatTheOtherEnumerationLacksIsKeptAndLogged) {
  framework::TestContext context;
  EXPECT_EQ(static_cast<int32_t>(SameMembers<VisitDto>(Visit{.phase = Phase::Closed}).phase), 1);
  EXPECT_THAT(context.log.Errors(), ElementsAre(HasSubstr("Phase value Closed (1) does not have a corresponding")));
}

}  // namespace
}  // namespace player_data
