#pragma once

#include "features/hi_lo/hi_lo_rules.h"
#include "features/hi_lo/hi_lo_settings.h"
#include "features/hi_lo/hi_lo_tracking.h"
#include "features/shop/tokens/leftover_exchange.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/late_prizes.h"
#include "kit/level_tokens.h"
#include "kit/weekly_event.h"

namespace rewards {
struct ShownReward;
}

namespace hi_lo {

struct SavedCard {
  static void Describe(base::Describing<SavedCard>& type);

  rules::CardRank key = rules::CardRank::A;
  rules::CardSuit value = rules::CardSuit::Hearts;
};

struct VuDaZuzuroTierUserData {
  static void Describe(base::Describing<VuDaZuzuroTierUserData>& type);

  int32_t CurrentRound() const { return currentIndex + 1; }

  // It goes on counting past the last tier.
  int32_t currentIndex = 0;
  // The number of right guesses, and so the place of the current card.
  int32_t currentMilestone = 0;
  // The whole row, from its first right guess on.
  std::vector<SavedCard> currentCards{};
};

struct VuDaZuzuroUserData {
  static void Describe(base::Describing<VuDaZuzuroUserData>& type);

  int64_t currentEventId = 0;
  VuDaZuzuroTierUserData currentTierUserData{};
  bool hasSeenStartPopup = false;
  // Only the server's record has a use for it.
  bool hasSpentExtraChance = false;
  bool hasPublishedEndedEvent = false;
};

struct VuDaZuzuroStartedEvent {};
struct VuDaZuzuroEndedEvent {};

struct RowInPlay {
  int32_t CardsToGuess() const { return static_cast<int32_t>(cards.size()) - 1; }
  bool IsComplete() const { return current >= CardsToGuess(); }
  rules::CardRank CurrentRank() const { return cards.at(static_cast<size_t>(current)).Rank; }
  // For the next card.
  VuDaZuzuroType Answer() const;

  Row cards{};
  // The place of the last card that lies face up.
  int32_t current = 0;
};

// The event, its record and all that it pays. A guess counts in full the moment it is made; the scene only shows it.
class VuDaZuzuroService final : public framework::StartingService,
                                public kit::WeeklyEvent,
                                private framework::ServiceWithPersistedData<VuDaZuzuroUserData> {
 public:
  struct Outcome {
    VuDaZuzuroFeedback feedback{};
    // They reach the purse at home.
    int64_t coins = 0;
  };

  VuDaZuzuroService(framework::Persisted<VuDaZuzuroUserData> data, const VuDaZuzuroSettings& settings,
                    const base::ITimeProvider& time);

  // Never without a tier to play.
  bool IsUnlocked() const override;
  bool IsActive() const { return IsRunning() && IsUnlocked(); }
  base::TimeSpan CurrentRemainingTime() const { return IsActive() ? TimeLeft() : base::TimeSpan::Zero(); }
  const VuDaZuzuroTierUserData& CurrentTierUserData() const { return Data().currentTierUserData; }
  // The last one, for all rounds past it.
  const VuDaZuzuroTierSettings& CurrentTierSettings() const;
  int32_t WinTokensAmount() const { return IsActive() ? settings.winTokensAmount : 0; }
  static uint32_t Tokens();
  // Those of right guesses, until they are paid at home.
  static int64_t UnpaidCoins();
  HiLoStanding Standing() const;

  // The start popup until its button has been pressed, and from then on the scene.
  void LoadCurrentEvent();
  void TryLoadCurrentEvent();
  void MarkStartPopupAsSeen();

  // The saved row where it was left, or else a new one.
  RowInPlay TakeRow();
  // Absent, with nothing changed, without a token. A right guess moves the row on, and its last completes the tier.
  std::optional<Outcome> Guess(RowInPlay& row, VuDaZuzuroType guess);
  // The tier's chest is owed from here on, and the next round begins.
  void CompleteTier();
  // Pays the oldest chest that is owed, if any.
  static rewards::ShownReward ShowOwedChest();

  // For cheats: none of these pays.
  void MarkTierAsComplete();
  void MarkMilestoneAsComplete(const Row& cards);
  void ForgetEvent();

  void Tick() override;

 private:
  base::Routine Start() override;
  Participation Stored() const override;
  bool HasLeftovers() const override { return exchange.HasLeftovers(); }
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;

  bool IsStartPopupDue() const;
  int64_t CoinsOfAGuess() const;
  void SaveTier(int32_t index, int32_t milestone, const Row& cards);

  const VuDaZuzuroSettings& settings;
  kit::LevelTokens levelTokens;
  kit::LatePrizes lateChests;
  shop::LeftoverExchange exchange;
  kit::HomeFlow startPopup;
};

}  // namespace hi_lo

SERVICE_GETTER(HiLo, hi_lo::VuDaZuzuroService)
