/*
 * Checks how standings are ordered and ranked, and how bot text becomes timelines and answers.
 */
#include <gmock/gmock.h>

#include "framework/testing/test_context.h"
#include "kit/competition/bots.h"

namespace kit {
namespace {

using base::TimeSpan;
using testing::ElementsAre;

TEST(Standings, ThePlayerWinsATieAndThenTheHigherId) {
  struct Fixed : ITournamentParticipants {
    Standings Gather() const override {
      return {{3, "A", 12}, {1, "Last", 2}, {0, "Me", 12}, {7, "B", 12}, {2, "C", 13}};
    }
  } participants;
  std::vector<int64_t> ids;
  for (const TournamentParticipant& participant : participants.OrderedByValue()) ids.push_back(participant.id);
  // C leads with 13. Of the three with 12 the player, id 0, comes first, then 7 before 3.
  EXPECT_THAT(ids, ElementsAre(2, 0, 7, 3, 1));
  EXPECT_EQ(participants.Rank(playerId), 2);
  // Ranks count from 1, so 0 means not found.
  EXPECT_EQ(participants.Rank(99), 0);
  EXPECT_ANY_THROW(participants.Participant(99));
}

TEST(Bots, ASeedFixesTheNamesWhichRepeat) {
  const DuvedodozPlayerNameGenerator names(42, {"A", "B", "C", "D", "E"});
  std::string all;
  for (size_t index = 0; index < 7; ++index) all += names.GetNameForIndex(index);
  EXPECT_EQ(all, "EDABCED");
}

TEST(Bots, ATimelineCountsFromItsFirstEntry) {
  // The second entry for bot 7 at 10:00 is dropped, which leaves three, and the carriage return
  // does no harm.
  const BotEntries entries = ParseBotData("id,value,day,time\n7,5,3,10:00\n\n4,0,1,0:00\n7,9,3,12:00\r\n7,6,3,10:00\n");
  ASSERT_EQ(entries.size(), 3u);
  PredefinedTournamentParticipantsProvider bots(entries, {42, {"A", "B", "C", "D", "E"}});
  EXPECT_EQ(bots.GetParticipantsAtTime(TimeSpan::FromSeconds(7199)), (Standings{{7, "E", 5}, {4, "D", 0}}));
  bots.SetBaseValue(100);
  // Another second than above, so the cached answer is not used and the base value shows: 9 + 100
  // = 109.
  EXPECT_EQ(bots.GetParticipantsAtTime(TimeSpan::FromSeconds(7200)), (Standings{{7, "E", 109}, {4, "D", 100}}));
  EXPECT_TRUE(bots.GetParticipantsAtTime(TimeSpan::FromSeconds(-1)).empty());
}

TEST(Bots, BadLinesAreLoggedAndLeftOut) {
  const framework::TestContext context;
  EXPECT_EQ(ParseBotData("header\n1,2,1\n1,x,1,0:00\n1,2,1,noon\n1,2,2,1:30"), (BotEntries{{1, 2, 91800}}));
  // A bad time is logged twice, by the time parser and for the whole line.
  EXPECT_THAT(context.log.Errors(),
              ElementsAre("Invalid data format on line 2: 1,2,1", "Invalid data format on line 3: 1,x,1,0:00",
                          "Invalid time format: noon", "Invalid data format on line 4: 1,2,1,noon"));
}

}  // namespace
}  // namespace kit
