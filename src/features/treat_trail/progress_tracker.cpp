/*
 * Listens to events from all over the game and reports them to the treat trail service as progress
 * on a type of step. Most are reported the moment they happen. What is done within a level is
 * gathered in pendingCounts first and handed over with the outcome, so that undone moves can be
 * taken off again. The constructor sets up the listeners, which then work for as long as the
 * tracker lives.
 */
#include "features/treat_trail/progress_tracker.h"

#include <algorithm>

#include "contracts/audio/audio_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/store/shop_purchases_service.h"
#include "features/card_backs/card_back_service.h"
#include "features/treat_trail/treat_trail_service.h"
#include "framework/events/event_bus.h"
#include "kit/counting.h"
#include "rewards/boosters/booster_service.h"
#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/undo.h"

namespace treat_trail {
namespace {

using enum TreatTrailStepType;
using rules::ItemType;
using tournaments::TournamentType;

bool IsPreGameBooster(ItemType item) {
  return item == ItemType::UfoPreGameBooster || item == ItemType::ColorBombPreGameBooster ||
         item == ItemType::Plus2PreGameBooster;
}

bool IsWeekly(TournamentType type) {
  return type == TournamentType::WeeklyChallenge || type == TournamentType::WeeklyLeagues;
}

}  // namespace

TreatTrailProgressTracker::TreatTrailProgressTracker(TreatTrailService& trail, const TreatTrailSettings& settings)
    : trail(trail) {
  // Without such a step the threshold is 0, and no rank can be above 0 and at most 0, so the
  // placement listeners then report only zeros.
  const TreatTrailStepDefinition* placement = settings.FirstStepOf(BeInTopWeeklyChallenge);
  FollowTheLevels();
  FollowTheTournaments(placement ? placement->targetAmount : 0);
  FollowThePurse();
  FollowTheOtherFeatures();
  // A card back chosen before the tracker existed sent no event that it could hear, so it is
  // counted here.
  if (Services::CardBacks().EquippedCardBack() != card_backs::CardBackUserData::DefaultCardBack) {
    trail.ShowProgress(ChangeCardDeck, 1);
  }
}

template <class Event, class Handler>
void TreatTrailProgressTracker::Listen(Handler handler) {
  // The handlers hold a pointer to this tracker, so it must stay where it is. The list is declared
  // after pendingCounts and is therefore destroyed before it.
  subscriptions.push_back(Services::EventBus().Listen<Event>(std::move(handler)));
}

template <class Event>
void TreatTrailProgressTracker::Count(TreatTrailStepType type, std::function<int64_t(const Event&)> worth) {
  // A worth of 0 is passed on too; nothing is filtered here.
  Listen<Event>([this, type, worth](const Event& event) { trail.ShowProgress(type, worth(event)); });
}

template <class Event>
void TreatTrailProgressTracker::CountEach(TreatTrailStepType type) {
  Listen<Event>([this, type] { trail.ShowProgress(type, 1); });
}

template <class Event>
void TreatTrailProgressTracker::CountInALevel(TreatTrailStepType type) {
  framework::IEventBus& bus = Services::EventBus();
  subscriptions.push_back(kit::ListenToCount<Event>(bus, [this, type] { ++pendingCounts[type]; }));
  // An undo takes off what its event had added: five cards cleared and one undone count as four.
  subscriptions.push_back(kit::ListenToCount<rules::Undo<Event>>(bus, [this, type] { --pendingCounts[type]; }));
}

void TreatTrailProgressTracker::FollowTheLevels() {
  Listen<levels::LevelProgressionUpdatedEvent>([this] { trail.SyncLevelProgress(); });
  Listen<session::GameStartEvent>([this](const session::GameStartEvent& start) {
    // A retry goes on with the counts of the attempt before it. Only a new level starts from
    // nothing, and its pregame boosters are counted here because they are already chosen at the
    // start.
    if (start.IsRetry) return;
    pendingCounts.clear();
    pendingCounts[UseBoosters] = static_cast<int32_t>(std::ranges::count_if(start.PregameBoosters, IsPreGameBooster));
  });
  CountInALevel<rules::CardClearedEvent>(ClearCards);
  // Adds to the same count as the cleared cards: three cleared and two destroyed make five.
  CountInALevel<rules::CardDestroyedEvent>(ClearCards);
  CountInALevel<rules::StreakCompletedEvent>(MakeStreaks);
  CountInALevel<rules::LollipopCardUsedEvent>(UseBoosters);
  CountInALevel<rules::WildcardPlayedEvent>(UseBoosters);
  subscriptions.push_back(kit::ListenForTheOutcome(Services::EventBus(), [this](const session::EndGameData& data) {
    if (data.Reason == levels::FinishedGameReasonType::Win) {
      trail.ShowProgress(WinLevelsInRow, 1);
    } else {
      // Any outcome but a win breaks the row, so its progress starts again. The other counts are
      // handed over after a loss as well.
      trail.ResetStepProgress(WinLevelsInRow);
    }
    // The map is emptied before the first count is reported, so the same counts cannot be handed
    // over twice.
    for (const auto& [type, count] : std::exchange(pendingCounts, {})) trail.ShowProgress(type, count);
  }));
}

void TreatTrailProgressTracker::FollowTheTournaments(int32_t rankThreshold) {
  using RankUpdate = tournaments::LeaderboardPlayerRankUpdatedEvent;
  using Finish = tournaments::WeeklyLeaderboardFinishedEvent;
  const auto isInTop = [rankThreshold](int32_t rank) { return rank > 0 && rank <= rankThreshold; };
  Count<RankUpdate>(PassPlayersWeeklyChallenge, [](const RankUpdate& update) {
    // A smaller rank is better: from 12 to 9 is worth 3. A fall gives a negative number, which is
    // passed on as it is.
    return IsWeekly(update.TournamentType) ? update.RankOld - update.RankNew : 0;
  });
  Count<RankUpdate>(BeInTopWeeklyChallenge, [isInTop](const RankUpdate& update) {
    // The yes or no becomes 1 or 0. A rank of 0 or less is not a place and never counts as being
    // in the top.
    return IsWeekly(update.TournamentType) && isInTop(update.RankNew);
  });
  Count<Finish>(BeInTopWeeklyChallenge, [isInTop](const Finish& finish) {
    // The final rank counts only for a player who had joined.
    return IsWeekly(finish.TournamentType) && finish.HasPlayerJoinedTournament && isInTop(finish.FinalPlayerRank);
  });
}

void TreatTrailProgressTracker::FollowThePurse() {
  Count<economy::InventoryItemUpdatedEvent>(EarnCoins, [](const auto& change) -> int64_t {
    // A booster that is given back earns nothing.
    return change.ItemType == ItemType::Coins && !Services::BoosterService().IsTrading() ? change.Delta : 0;
  });
  Count<economy::AddPurchasedProductsEvent>(SpinStoreBonusWheel, [](const auto& products) {
    return products.ProductId == economy::ShopPurchasesService::FreeGiftWheelProductId;
  });
  Count<economy::EndedPurchaseEvent>(MakePurchase, [](const auto& ended) {
    // The response may be missing, so it is tested before its status is read. A purchase that
    // ended in any other way is worth 0.
    return ended.PurchaseResponse && ended.PurchaseResponse->Status == economy::StoreStatusCode::StoreStatusCodeSuccess;
  });
}

void TreatTrailProgressTracker::FollowTheOtherFeatures() {
  CountEach<areas::AreaCompletedEvent>(FinishPostcards);
  // Counts the energy that the task cost, not the task: one with a cost of 3 is worth 3.
  Count<areas::TaskCompletedEvent>(UsePostcardEnergy, [](const auto& task) { return task.Cost; });
  CountEach<card_backs::CardBackEquippedEvent>(ChangeCardDeck);
  Count<teams::TeamMembershipChangedEvent>(
      JoinOrCreateTeam, [](const auto& change) { return change.ChangeType == teams::TeamChangeType::Joined; });
  CountEach<audio::MusicTrackChangedByUserEvent>(ChangeSong);
  CountEach<tower::DeredIrUravediFloorCompleteEvent>(PlayGreatClimb);
  // Two different events feed the same step, so chocolates and dice add up.
  CountEach<digging::DiggingEventChocolateTappedEvent>(PlayAnyEvent);
  CountEach<dice::DiceRolledEvent>(PlayAnyEvent);
}

}  // namespace treat_trail
