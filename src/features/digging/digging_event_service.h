#pragma once

#include <optional>
#include <vector>

#include "economy/payments/payments.h"
#include "features/digging/digging_event_data.h"
#include "features/shop/tokens/leftover_exchange.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"
#include "kit/weekly_event.h"

namespace digging {

// The event has started or ended.
struct DiggingEventUpdatedEvent {};

// The kind of a stage's gift, which is owed from its last square on. The details are the stage, from 0.
inline constexpr char owedGift[] = "DiggingStage";
// The end of a mode, from its last gift until it has been celebrated.
inline constexpr char owedFinish[] = "DiggingFinish";

// The rules and the record of the chocolate hunt.
class DiggingEventService final : public framework::StartingService,
                                  public kit::WeeklyEvent,
                                  private framework::ServiceWithPersistedData<DiggingEventUserData> {
 public:
  // They have the boards of the last regular stages.
  static constexpr int32_t HardModeStageCount = 2;
  static constexpr int32_t MinHardModeSpoons = 1;
  static constexpr int32_t MaxHardModeSpoons = 6;

  DiggingEventService(framework::Persisted<DiggingEventUserData> data, const DiggingEventSettings& settings,
                      const base::ITimeProvider& time);

  // The event.
  bool Unlocked() const;
  bool EventActive() const { return Schedule().IsActiveNow(); }
  bool EventAvailable() const;
  bool AllStagesCleared() const { return CurrentStage() == FinalStageIndex() && AllHiddenCandiesRevealed(); }
  // The player is in an event that has something left to dig: wins pay spoons.
  bool ShouldIconBeVisible() const { return IsRunning() && EventAvailable(); }
  int64_t CurrentEventId() const { return Data().currentEventId; }
  base::TimeSpan RemainingTime() const { return Schedule().Remaining(); }
  bool PlayerActiveDuringCurrentEvent() const { return Schedule().HasBegunBefore(GetLastActive()); }
  base::DateTime GetLastActive() const { return Data().lastActive; }
  // Only while it runs: an event that waits to be ended must not pass for the next one.
  void SetLastActive();

  // The stages.
  int32_t CurrentStage() const { return Data().currentStage; }
  int32_t RegularStageCount() const { return static_cast<int32_t>(settings.stages.size()); }
  int32_t FinalStageIndex() const;
  int32_t TotalStageCount() const { return FinalStageIndex() + 1; }
  bool IsHardMode() const { return CurrentStage() >= RegularStageCount(); }
  int32_t CurrentModeStageIndex() const { return CurrentStage() - (IsHardMode() ? RegularStageCount() : 0); }
  bool HasNextStage() const { return CurrentStage() < FinalStageIndex(); }
  // Which of the settings' stages gives this one its board.
  int32_t GetStageSourceIndex(int32_t stage) const;
  const DiggingEventStage& CurrentStageSettings() const;
  int32_t HardModeWhiteChocolateStepsRequired() const;
  economy::RewardBundle GiftOf(int32_t stage) const;
  // Does nothing unless all sweets are found and a stage follows.
  void LeaveCompletedStage();

  // The board.
  std::vector<Coordinates> AllCells() const;
  bool IsChocolateCleared(Coordinates cell) const;
  int32_t ChocolatesCleared() const { return static_cast<int32_t>(Data().clearedChocolates.size()); }
  int32_t ChocolatesLeft() const;
  int32_t GetChocolateTapCount(Coordinates cell) const;
  std::vector<Coordinates> ChocolatesCoordinatesLeftToClear() const;
  // It counts squares, not taps. Never without a spoon.
  bool PossibleToClearStage() const;
  int64_t Spoons() const;
  // Spends a spoon on an unbroken square. False, with nothing changed, without one.
  bool Dig(Coordinates cell);
  // Without a spoon.
  void ChocolateCleared(Coordinates cell);

  // The sweets.
  const std::vector<HiddenRozazPosition>& HiddenRozazPositions() const { return Data().hiddenRozazPositions; }
  // Once for each board.
  void LocateHiddenCandiesPositions();
  std::optional<HiddenRozazPosition> RozazUnderCoordinates(Coordinates cell) const;
  bool RozazRevealed(const HiddenRozazPosition& sweet) const;
  bool RozazPartlyRevealed(const HiddenRozazPosition& sweet) const;
  bool AllHiddenCandiesRevealed() const;

  void CheatStartHardMode() { BeginStage(RegularStageCount()); }
  void CheatRestartEvent();
  void CheatEndEvent();

  void Tick() override;

  // For the lesson: the next board opens with the rules above it.
  bool ShowInfoWhenOpeningPopup = false;

 private:
  base::Routine Start() override;

  bool IsUnlocked() const override { return Unlocked(); }
  Participation Stored() const override;
  bool ShouldStartEvent() const override { return WeeklyEvent::ShouldStartEvent() && EventAvailable(); }
  bool ShouldEndEvent() const override { return HasRunOut() || (EventActive() && !EventAvailable()); }
  bool HasLeftovers() const override { return exchange.HasLeftovers(); }
  void StartEvent(int64_t eventId) override;
  void EndEvent(int64_t rememberedId) override;
  bool HasFinishedEvent() const override { return AllStagesCleared(); }

  void BeginStage(int32_t stage);
  void RegisterChocolateTap(Coordinates cell);
  void OweTheGift();

  const DiggingEventSettings& settings;
  const base::ITimeProvider& time;
  shop::LeftoverExchange exchange;
};

inline DiggingEventService& Digging() {
  return Services::GetService<DiggingEventService>();
}

}  // namespace digging

SERVICE_GETTER(DiggingEventService, digging::DiggingEventService)
