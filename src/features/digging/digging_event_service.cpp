/*
 * Runs the chocolate hunt on top of the weekly event rules: it starts and ends the event, keeps
 * the player's stage and board in one persisted record, and turns spoons into broken squares. A
 * dig goes from Dig through RegisterChocolateTap to ChocolateCleared, and the square that uncovers
 * the last sweet makes OweTheGift record a debt instead of paying at once. Sweets must be placed
 * by LocateHiddenCandiesPositions before a stage can count as complete, and LeaveCompletedStage
 * then moves on to the next board. Stages count from 0, with the hard mode stages numbered
 * straight after the regular ones.
 */
#include "features/digging/digging_event_service.h"

#include <algorithm>

#include "base/json_text.h"
#include "base/lists.h"
#include "base/random.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/digging/digging_event_tracking.h"
#include "framework/persistence/save_together.h"
#include "kit/waits.h"

namespace digging {
namespace {

using economy::GameFeature;
using rules::ItemType;

rules::ItemTransactionContext ContextOf(std::string occasion, base::OptionalText details = {}) {
  return economy::TransactionContext::CreateContext(GameFeature::DiggingEvent, std::move(occasion), std::move(details));
}

}  // namespace

// The settings and the time provider are kept as references, so both must outlive the service. The
// exchange gets callbacks that ask IsEndDue and call End on this object when they are run.
DiggingEventService::DiggingEventService(framework::Persisted<DiggingEventUserData> data,
                                         const DiggingEventSettings& settings, const base::ITimeProvider& time)
    : WeeklyEvent(settings.scheduleConfig, time, kit::PastOccurrences(data, ItemType::DiggingSpoon)),
      ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      exchange(
          ItemType::DiggingSpoon, GameFeature::DiggingEvent, settings.tokenReplacementEnabled,
          [this] { return IsEndDue(); }, [this] { End(); }) {}

base::Routine DiggingEventService::Start() {
  co_yield kit::WaitForThePlayer();
}

// The weekly rules go first, so the exchange checks for leftovers against the state they have just
// left.
void DiggingEventService::Tick() {
  WeeklyEvent::Tick();
  exchange.Check();
}

bool DiggingEventService::Unlocked() const {
  return Services::LevelProgression().LevelOrdinal() >= settings.availableFromLevel;
}

// A stage outside the range makes the event unavailable, and ShouldEndEvent then ends it while the
// schedule is active. With 10 regular stages, a player on stage 10 falls out of range if hard mode
// is switched off, because the final index drops from 11 to 9.
bool DiggingEventService::EventAvailable() const {
  const bool isOnAStage = CurrentStage() >= 0 && CurrentStage() <= FinalStageIndex();
  return Unlocked() && isOnAStage && !AllStagesCleared() && EventActive();
}

void DiggingEventService::SetLastActive() {
  if (IsRunning()) ModifyData([this](DiggingEventUserData& data) { data.lastActive = time.UtcNow(); });
}

// A stored id wins. Without one, the last activity decides: if it falls after the current
// occurrence began, that occurrence's id is returned, otherwise 0. This is how an event that
// EndEvent closed with its last activity kept is still recognised.
kit::WeeklyEvent::Participation DiggingEventService::Stored() const {
  if (CurrentEventId() > 0) return {CurrentEventId(), true};
  return {PlayerActiveDuringCurrentEvent() ? Schedule().Id() : 0};
}

// The whole record is replaced, so fields not named here return to their defaults. It is written
// before tracking, which reads the new event id back from the service.
void DiggingEventService::StartEvent(int64_t eventId) {
  UpdatePersistedData(DiggingEventUserData{.lastActive = time.UtcNow(), .currentEventId = eventId});
  DiggingEventTracking::TrackEventStarted();
  Services::EventBus().PublishToAll(DiggingEventUpdatedEvent{});
}

// Tracking comes first because it reads the stage, the spoons and the squares left, which are
// wiped below. The last activity survives only for a nonzero rememberedId. Clearing is handed to
// Spend along with the remaining spoons; with no spoons, or if Spend returns false, it is done
// directly, so the record is reset either way.
void DiggingEventService::EndEvent(int64_t rememberedId) {
  DiggingEventTracking::TrackEventEnds(time);
  DiggingEventUserData ended;
  if (rememberedId != 0) ended.lastActive = GetLastActive();
  const auto clear = [&] { UpdatePersistedData(ended); };
  if (Spoons() == 0 || !economy::Spend({{ItemType::DiggingSpoon, Spoons()}}, ContextOf("EndEvent"), clear)) clear();
  Services::EventBus().PublishToAll(DiggingEventUpdatedEvent{});
}

// With 10 regular stages the last index is 9, or 11 with hard mode. Hard mode needs at least 2
// regular stages, since it reuses their boards. Without any stages the result is -1, which no
// stage from 0 up can satisfy in EventAvailable.
int32_t DiggingEventService::FinalStageIndex() const {
  const bool hasHardMode = settings.hardModeEnabled && RegularStageCount() >= HardModeStageCount;
  return RegularStageCount() - 1 + (hasHardMode ? HardModeStageCount : 0);
}

// With 10 regular stages, hard stages 10 and 11 take the boards of stages 8 and 9.
int32_t DiggingEventService::GetStageSourceIndex(int32_t stage) const {
  return stage < RegularStageCount() ? stage : stage - HardModeStageCount;
}

const DiggingEventStage& DiggingEventService::CurrentStageSettings() const {
  // New settings or a damaged record may leave the player beyond the stages. The event then ends.
  static const DiggingEventStage noBoard;
  // The index can be negative or too large, so both ends are checked. The fallback is 0 by 0
  // without sweets, which gives callers nothing to loop over, and being static it stays valid
  // behind the returned reference.
  const int32_t index = GetStageSourceIndex(CurrentStage());
  return index >= 0 && index < RegularStageCount() ? settings.stages[index] : noBoard;
}

int32_t DiggingEventService::HardModeWhiteChocolateStepsRequired() const {
  return std::clamp(settings.hardModeWhiteChocolateStepsRequired, MinHardModeSpoons, MaxHardModeSpoons);
}

// Rewards are looked up from 1, so stage 0 asks for 1. Hard mode stages simply continue the count.
economy::RewardBundle DiggingEventService::GiftOf(int32_t stage) const {
  return economy::RewardBundle::CreateItemBundle(
      economy::ToItemList(Settings::Economy().GetDiggingEventReward(stage + 1)));
}

void DiggingEventService::LeaveCompletedStage() {
  if (AllHiddenCandiesRevealed() && HasNextStage()) BeginStage(CurrentStage() + 1);
}

// The stage number and the board change in one modification, so the new stage is not stored beside
// the old stage's squares.
void DiggingEventService::BeginStage(int32_t stage) {
  ModifyData([stage](DiggingEventUserData& data) {
    data.currentStage = stage;
    data.ClearBoard();
  });
}

// Goes row by row: a board 2 wide and 2 high gives (0,0), (1,0), (0,1), (1,1).
std::vector<Coordinates> DiggingEventService::AllCells() const {
  const DiggingEventStage& stage = CurrentStageSettings();
  std::vector<Coordinates> cells;
  for (int32_t y = 0; y < stage.boardSideHeight; ++y) {
    for (int32_t x = 0; x < stage.boardSideWidth; ++x) cells.push_back({x, y});
  }
  return cells;
}

bool DiggingEventService::IsChocolateCleared(Coordinates cell) const {
  return std::ranges::count(Data().clearedChocolates, cell) > 0;
}

// Subtracts the number of cleared squares, which relies on none being listed twice;
// ChocolateCleared refuses repeats for that reason.
int32_t DiggingEventService::ChocolatesLeft() const {
  return CurrentStageSettings().boardSideWidth * CurrentStageSettings().boardSideHeight - ChocolatesCleared();
}

// Zero means no stored progress. That includes a broken square, whose entry is erased when it is
// cleared, and regular mode, where the first tap breaks it.
int32_t DiggingEventService::GetChocolateTapCount(Coordinates cell) const {
  const auto* taps = base::FindBy(Data().chocolateTapProgress, &ChocolateTapProgress::coordinates, cell);
  return taps ? taps->tapCount : 0;
}

// Lists only squares that cover a sweet, not all remaining chocolate. It is also empty when no
// sweets have been placed.
std::vector<Coordinates> DiggingEventService::ChocolatesCoordinatesLeftToClear() const {
  const DiggingEventStage& stage = CurrentStageSettings();
  std::vector<Coordinates> left;
  for (const HiddenRozazPosition& sweet : HiddenRozazPositions()) {
    for (const Coordinates cell : GetAllCoordinates(settings, sweet)) {
      const bool isOnBoard =
          cell.x >= 0 && cell.x < stage.boardSideWidth && cell.y >= 0 && cell.y < stage.boardSideHeight;
      // A square off the board can't be dug, so counting it would keep the stage from ever being
      // completed.
      if (isOnBoard && !IsChocolateCleared(cell)) left.push_back(cell);
    }
  }
  return left;
}

int64_t DiggingEventService::Spoons() const {
  return Services::Inventory().Item(ItemType::DiggingSpoon).RealBalance();
}

// A broken square is refused before any payment, so it costs no spoon. The tap is passed to Spend
// to belong to the payment, and the event goes out only once Spend has returned true.
bool DiggingEventService::Dig(Coordinates cell) {
  if (IsChocolateCleared(cell)) return false;
  const auto tap = [this, cell] { RegisterChocolateTap(cell); };
  if (!economy::Spend({{ItemType::DiggingSpoon, 1}}, ContextOf("ChocolateCleared"), tap)) return false;
  Services::EventBus().PublishToAll(DiggingEventChocolateTappedEvent{});
  return true;
}

// In hard mode with 3 steps required, taps 1 and 2 are stored as progress and tap 3 breaks the
// square. In regular mode the first tap does.
void DiggingEventService::RegisterChocolateTap(Coordinates cell) {
  const int32_t taps = GetChocolateTapCount(cell) + 1;
  if (!IsHardMode() || taps >= HardModeWhiteChocolateStepsRequired()) return ChocolateCleared(cell);
  ModifyData([cell, taps](DiggingEventUserData& data) {
    auto* progress = base::FindBy(data.chocolateTapProgress, &ChocolateTapProgress::coordinates, cell);
    if (!progress) progress = &data.chocolateTapProgress.emplace_back(ChocolateTapProgress{cell});
    progress->tapCount = taps;
  });
}

void DiggingEventService::ChocolateCleared(Coordinates cell) {
  if (IsChocolateCleared(cell)) return;
  // The broken square and the gift it earns are saved together, so a game closed in between can't
  // keep one without the other.
  framework::SaveTogether([this, cell] {
    // Completeness is compared before and after, so the gift is owed for the completing square
    // alone. Breaking an empty square on a finished board finds it complete both times and owes
    // nothing.
    const bool wasComplete = AllHiddenCandiesRevealed();
    ModifyData([cell](DiggingEventUserData& data) {
      data.clearedChocolates.push_back(cell);
      std::erase_if(data.chocolateTapProgress, [cell](const auto& taps) { return taps.coordinates == cell; });
    });
    if (!wasComplete && AllHiddenCandiesRevealed()) OweTheGift();
  });
}

// The gift is worked out here, while CurrentStage is still the completed stage, so moving on later
// doesn't change it.
void DiggingEventService::OweTheGift() {
  const int32_t stage = CurrentStage();
  const auto context = ContextOf("StageCompleted", base::JsonObjectBuilder().Add("stage", stage).ToString());
  economy::Owe({owedGift, GiftOf(stage), context, std::to_string(stage)}, economy::noMark);
}

// Needs one spoon for each sweet square left. Before placement the shapes' areas are added up
// instead: a 2 by 2 and a 1 by 3 need 4 + 3 = 7 spoons, so 6 are not enough.
bool DiggingEventService::PossibleToClearStage() const {
  int64_t squares = std::ssize(ChocolatesCoordinatesLeftToClear());
  // The sweets get their places when the board is first opened.
  if (HiddenRozazPositions().empty()) {
    for (const HiddenRozaz& sweet : SweetsOf(settings, CurrentStageSettings())) squares += sweet.width * sweet.height;
  }
  return Spoons() > 0 && Spoons() >= squares;
}

// A matching number of sweets means the board is already placed, so reopening it keeps the layout.
// On a mismatch the old board is cleared first, because its broken squares don't belong to the new
// places.
void DiggingEventService::LocateHiddenCandiesPositions() {
  const DiggingEventStage& stage = CurrentStageSettings();
  if (HiddenRozazPositions().size() == SweetsOf(settings, stage).size()) return;
  ModifyData([&](DiggingEventUserData& data) {
    data.ClearBoard();
    data.hiddenRozazPositions = PlaceSweets(settings, stage, base::SharedRandom());
  });
}

std::optional<HiddenRozazPosition> DiggingEventService::RozazUnderCoordinates(Coordinates cell) const {
  for (const HiddenRozazPosition& sweet : HiddenRozazPositions()) {
    if (std::ranges::count(GetAllCoordinates(settings, sweet), cell) > 0) return sweet;
  }
  return {};
}

bool DiggingEventService::RozazRevealed(const HiddenRozazPosition& sweet) const {
  return std::ranges::all_of(GetAllCoordinates(settings, sweet),
                             [this](auto cell) { return IsChocolateCleared(cell); });
}

// Also true for a sweet that is fully revealed.
bool DiggingEventService::RozazPartlyRevealed(const HiddenRozazPosition& sweet) const {
  return std::ranges::any_of(GetAllCoordinates(settings, sweet),
                             [this](auto cell) { return IsChocolateCleared(cell); });
}

// No positions means the board has not been laid out yet, which must not pass for a finished
// stage.
bool DiggingEventService::AllHiddenCandiesRevealed() const {
  return !HiddenRozazPositions().empty() && ChocolatesCoordinatesLeftToClear().empty();
}

void DiggingEventService::CheatRestartEvent() {
  ForgetThisOne();
  UpdatePersistedData(DiggingEventUserData{});
}

// The sweets are placed before their squares are listed, or the list would be empty and the stage
// incomplete. The squares are written straight into the record, bypassing ChocolateCleared, so no
// gift is owed for them.
void DiggingEventService::CheatEndEvent() {
  BeginStage(FinalStageIndex());
  LocateHiddenCandiesPositions();
  ModifyData([this](DiggingEventUserData& data) { data.clearedChocolates = ChocolatesCoordinatesLeftToClear(); });
}

}  // namespace digging
