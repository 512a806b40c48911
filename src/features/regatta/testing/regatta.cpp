/*
 * Runs a small live event in which a won level rounds a buoy and the last buoy pays a coin prize.
 * OnInitialize listens for finished games, RoundABuoy counts in the record and completes the
 * event, and OnComplete grants the coins.
 */
#include "features/regatta/testing/regatta.h"

#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "liveops/liveops_type.h"
#include "telemetry/generic_tracking.h"

namespace regatta {

using liveops::LiveopsStatus;

const liveops::LiveopsTypeOf<RegattaModel, RegattaData> regattaType("Regatta");

// A payload may change the course, but not the prize.
DESCRIBE(RegattaConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(buoys, {.key = "buoys"}).FIELD(prizeCoins);
}

DESCRIBE(RegattaRecord) {
  type.From<liveops::LiveopsRecord>().FIELD(roundedBuoys);
}

DESCRIBE(RegattaData) {
  DescribeRecords(type);
}

base::Task<bool> RegattaModel::OnInitialize(base::CancelToken) {
  // Without a buoy there is no course to finish, so the event is refused before it listens to
  // anything.
  if (Config().Buoys() < 1) co_return false;
  subscriptions += Services::EventBus().Listen<session::GameEndEvent>([this](const session::GameEndEvent& event) {
    if (event.Data->Reason == levels::FinishedGameReasonType::Win) RoundABuoy();
  });
  co_return true;
}

void RegattaModel::RoundABuoy() {
  // The listener stays on after the last buoy. Without this check a further win would complete the
  // event again.
  if (IsCompleted()) return;
  Record().RoundABuoy();
  // With 5 buoys the fifth win brings the count to 5 and completes. If the course is shortened to
  // 3 when 4 are already rounded, the next win completes it, which a test for equality would miss.
  if (Record().RoundedBuoys() >= Config().Buoys()) Complete(LiveopsStatus::Success);
}

// The completion is the prize's mark. An event with a popup for it would owe the prize here.
void RegattaModel::OnComplete(LiveopsStatus status) {
  // An event that ends in another way pays nothing.
  if (status != LiveopsStatus::Success) return;
  const auto prize = economy::RewardBundle::CreateSingleItemBundle({rules::ItemType::Coins, Config().PrizeCoins()});
  economy::Grant(prize, economy::TransactionContext::CreateContext(economy::GameFeature::GameRewards, ID()),
                 economy::noMark);
}

void RegattaModel::Track(const std::string& eventName) {
  telemetry::Generic("LiveopsEvent", eventName)
      .With({"{2:'liveops_id', 3:'liveops_type', 4:'status', 5:'time_left'}", ID(), Type(), Status(), Countdown()})
      .Track(Services::Tracking());
}

}  // namespace regatta
