/*
 * Turns what the player achieves into posts for the team feed. Start waits for the SDK, creates
 * the api and only then subscribes to the events, so the handlers can use the api without checking
 * it. Each handler picks out the events worth a post and sends it without waiting for the outcome.
 */
#include "features/teams/feed/activity_message_service.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/teams/feed/team_feed.h"
#include "sdk/host/ystra_service.h"
#include "sdk/ystra.h"

namespace teams {
namespace {

constexpr int32_t levelsBetweenPosts = 100;
// Passed for both callbacks of a post, so an answer or a failure has no effect here.
constexpr auto ignore = [](const auto& /*answer*/) {};

}  // namespace

// The handler is copied into the listener, and the subscription is kept with the service's others.
template <class Event, class Handler>
void ActivityMessageService::On(Handler handler) {
  subscriptions += bus.Listen<Event>([handler](const Event& event) { handler(event); });
}

base::Routine ActivityMessageService::Start() {
  // The RPC client and the server's address are read after this. What happens before it isn't
  // posted.
  co_yield base::Until([this] { return ystra.IsInitialized(); });
  api.emplace(ystra.Sdk().JsonRpc(), ystra.ServerUrl());
  ListenToTheRoad();
  ListenToTheEvents();
}

void ActivityMessageService::ListenToTheRoad() {
  // The level has been advanced by then.
  On<session::GameEndEvent>([this](const auto& event) {
    const auto& progression = Services::CurrentLevelProgression();
    // With the level already advanced, winning level 99 of the main progression gives 100 and is
    // posted. Other progressions never count.
    const bool isAMilestone = progression.ProgressionType() == levels::LevelProgressionType::Main &&
                              progression.LevelOrdinal() % levelsBetweenPosts == 0;
    if (isAMilestone && event.Data->ToGameEndReason() == session::GameEndReason::Victory) {
      api->PostPlayerReachesLevelMessage(progression.LevelOrdinal(), ignore, ignore);
    }
  });
  On<economy::InventoryItemUpdatedEvent>([this](const auto& event) {
    const bool isAPass = event.ItemType == rules::ItemType::SeasonPassPremiumTicket;
    // Only a gain counts, not the ticket's removal.
    if (isAPass && event.Delta > 0) api->PostPlayerPurchasesSeasonPass(ignore, ignore);
  });
  On<end_of_content::EndOfContentTournamentStartedEvent>(
      [this](const auto&) { api->PostPlayerReachesEndOfContent(ignore, ignore); });
  On<areas::AreaCompletedEvent>(
      [this](const auto& event) { api->PostPostcardCompleted(event.AreaIndex, ignore, ignore); });
  On<card_backs::CardBackUnlockedEvent>([this](const auto& event) {
    api->PostCardBackUnlocked(static_cast<int64_t>(event.CardBackType), ignore, ignore);
  });
  On<quests::QuestMilestoneCompletedEvent>([this](const auto& event) {
    // The index starts at 0, so of five milestones the one with index 4 completes the quest.
    if (event.MilestoneIndex + 1 == event.MilestoneCount) api->PostQuestCompleted(event.NumericQuestId, ignore, ignore);
  });
}

void ActivityMessageService::ListenToTheEvents() {
  On<chase::EpisodeChaseTournamentFinishedEvent>(
      [this](const auto& event) { api->PostEpisodeChaseCompleted(event.Rank, ignore, ignore); });
  On<race::EpisodeRaceTournamentFinishedEvent>([this](const auto& event) {
    // Only the winner of a race is posted, while a finished chase is posted with whatever rank it
    // brought.
    if (event.PlayerRank == 1) api->PostEpisodeRaceCompleted(event.Tier, ignore, ignore);
  });
  On<economy::DiggingEventLastStageCompletedEvent>([this](const auto& event) {
    // The return keeps a hard run from being posted as a normal one too.
    if (event.IsHardMode) return api->PostDiggingHardCompleted(ignore, ignore);
    api->PostDiggingCompleted(ignore, ignore);
  });
  On<globe_trotting::GlobeTrottingCompletedEvent>([this](const auto& event) {
    if (event.IsHardMode) return api->PostGlobeTrottingHardCompleted(ignore, ignore);
    api->PostGlobeTrottingCompleted(ignore, ignore);
  });
  On<bubblegum::BubblegumEventMilestoneCompletedEvent>([this](const auto& event) {
    // The feed counts milestones from 1: index 0 is sent as 1.
    api->PostTeamEventMilestoneNews(bubblegumTeamEventId, event.MilestoneIndex + 1, ignore, ignore);
  });
  On<dice::DiceRollCompletedEvent>([this](const auto&) { api->PostDiceRollCompleted(ignore, ignore); });
  On<stickers::StickerCollectionSetCompletedEvent>(
      [this](const auto& event) { api->PostStickerCollectionSetCompleted({event.TitleKey}, ignore, ignore); });
  On<stickers::StickerCollectionCapstoneEvent>(
      [this](const auto&) { api->PostStickerCollectionCompleted(ignore, ignore); });
}

}  // namespace teams
