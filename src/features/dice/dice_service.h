#pragma once

#include "contracts/economy/single_reward.h"
#include "features/dice/dice_settings.h"
#include "features/shop/tokens/leftover_exchange.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/level_tokens.h"
#include "kit/weekly_event.h"

namespace rewards {
struct ShownReward;
}

namespace dice {

// Tiles count from 1, the start, to this one, the goal.
inline constexpr int32_t numTiles = 24;

struct DiceRollUserData {
  static void Describe(base::Describing<DiceRollUserData>& type);

  // 0 between events.
  int64_t eventId = 0;
  int32_t laps = 0;
  // Only in records from before the inventory kept the dice.
  int32_t dices = 0;
  int32_t tile = 1;
  bool rewardDoublerActive = false;
  // Keeps an event that was finished early from starting again.
  base::SerializableDateTimeUtc lastActive{};
};

// The event, its record and all that it pays. The scene tells it what the pawn does.
class DiceRollService final : public framework::StartingService,
                              public kit::WeeklyEvent,
                              private framework::ServiceWithPersistedData<DiceRollUserData> {
 public:
  DiceRollService(framework::Persisted<DiceRollUserData> data, const DiceRollSettings& settings,
                  const base::ITimeProvider& time);

  bool IsUnlocked() const override;
  bool ShouldStartEvent() const override;
  bool FinishedCurrentEvent() const;
  int64_t EventId() const { return Data().eventId; }
  int32_t Laps() const { return Data().laps; }
  int32_t Tile() const { return std::clamp(Data().tile, 1, numTiles); }
  bool RewardDoublerActive() const { return Data().rewardDoublerActive; }
  int32_t MilestonesReached() const { return settings.GetMilestoneID(Laps()); }
  static uint32_t Dice();

  // False without one.
  static bool SpendADie();
  void SetTile(int32_t tile);
  // The pawn is on tile 1 again. If that lap is a milestone, its rewards are owed from here on.
  void FinishLap();
  // Ends a move, and pays the tile. Answers its first reward, doubled if the doubler was on. Dice that it pays are not
  // shown in their counter yet.
  economy::SingleReward LandOn(int32_t tile);
  // Pays the oldest milestone that is owed, if any.
  static rewards::ShownReward ShowOwedMilestone();
  // Tells once that the last milestone has been reached. Whether it did.
  static bool AnnounceTheFinish();

  // These pay nothing.
  void CheatSetLap(int32_t lap);
  void CheatRestartEvent();

  void Tick() override;

  // Both are for the lesson.
  bool ShowInfoWhenOpeningPopup = false;
  bool DelayLoadDiceRollScene = false;

 private:
  base::Routine Start() override;
  Participation Stored() const override;
  bool ShouldEndEvent() const override { return HasRunOut() || !IsUnlocked() || FinishedCurrentEvent(); }
  bool HasLeftovers() const override { return exchange.HasLeftovers(); }
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;
  bool HasFinishedEvent() const override { return FinishedCurrentEvent(); }

  void MoveStoredDice();
  std::string TileDetails(int32_t tile) const;

  const DiceRollSettings& settings;
  const base::ITimeProvider& time;
  kit::LevelTokens levelTokens;
  kit::HomeFlow lateMilestone;
  shop::LeftoverExchange exchange;
};

}  // namespace dice

SERVICE_GETTER(DiceRoll, dice::DiceRollService)
