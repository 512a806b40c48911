/*
 * Turns each request of the player into an action object and passes it through Execute. An action
 * that starts on an empty stack is a move; one that starts while another runs ties its undo to the
 * action around it. After a successful move, FinishMove checks for the end of the game, publishes
 * the move and hands it to the undo model, from which the counts of use and the replay records are
 * read. Optional rules live in modules, which are added at construction and looked up by type, so
 * callers have to expect null where a level leaves one out.
 */
#include "rules/simulator/duvedodoz_simulator.h"

#include <fmt/core.h>

#include "rules/actions/add_more_cards_simulator_action.h"
#include "rules/actions/buy_cards_simulator_action.h"
#include "rules/actions/generic_simulator_action.h"
#include "rules/actions/hold_simulator_action.h"
#include "rules/actions/play_a_lollipop_simulator_action.h"
#include "rules/actions/play_a_wild_card_simulator_action.h"
#include "rules/actions/return_a_wild_card_simulator_action.h"
#include "rules/actions/un_hold_simulator_action.h"
#include "rules/actions/undo_last_action.h"
#include "rules/actions/use_a_lollipop_simulator_action.h"
#include "rules/actions/use_wild_card_simulation_action.h"
#include "rules/cards/clearing_rule.h"
#include "rules/dealing/difficulty_management_module.h"
#include "rules/modules/coin_rewards_module.h"
#include "rules/modules/hidden_item_modules.h"
#include "rules/modules/star_rewards_module.h"
#include "rules/modules/stats_module.h"
#include "rules/modules/streak.h"
#include "rules/modules/tableau_reward_streak.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_actions.h"

namespace rules {

// Members are initialized in the order of their declaration, and several lean on earlier ones:
// eventBus comes before the parts that are given it, and levelData before the four costs, whose
// GetItemCost already reads it. The parameter level is moved from, so later initializers have to
// use levelData.
DuvedodozSimulator::DuvedodozSimulator(DuvedodozLevelData level, const SimulatorSetup& setup)
    : eventBus(setup.eventBus),
      levelData(std::move(level)),
      inventory(setup.inventory),
      transactionContextProvider(setup.transactionContextProvider),
      clock(setup.clock),
      logger(setup.logWriter),
      random(levelData.Seed),
      tableau(std::make_shared<rules::Tableau>(eventBus, levelData.TableauLayout)),
      cardGenerator(levelData, *tableau, logger),
      discardPile(eventBus),
      holdSlot(*tableau, discardPile, eventBus, levelData.IsHoldAllowed()),
      undoModel(eventBus),
      endGameCondition(*this),
      undoCost(eventBus, GetItemCost(ItemType::Undo, 1)),
      wildcardCost(eventBus, GetItemCost(ItemType::WildCard, 1)),
      lollipopCost(eventBus, GetItemCost(ItemType::Lollipop, 1)),
      buyNewCardsCost(eventBus, GetItemCost(ItemType::ExtraCards, 1)),
      reportsMissedOpportunities(setup.reportsMissedOpportunities),
      life(this, [](DuvedodozSimulator*) {}) {
  AddOwnModules(setup);
  if (setup.performInit) Init();
}

DuvedodozSimulator::~DuvedodozSimulator() {
  Dispose();
}

void DuvedodozSimulator::Dispose() {
  eventBus.Dispose();
}

// Modules hear an event in the order in which they are made, so this order is a part of the rules.
void DuvedodozSimulator::AddOwnModules(const SimulatorSetup& setup) {
  if (levelData.IsRewardStarsAllowed()) AddModule(Make<StarRewardsModule>());
  AddModule(Make<CoinRewardsModule>());
  // Streak is handed the stars module, so that one has to be added first. A level that allows
  // streaks must allow reward stars too, or GetModuleOrThrow throws here.
  if (levelData.IsStreakAllowed()) AddModule(Make<Streak>(GetModuleOrThrow<StarRewardsModule>(), setup.cache));
  if (levelData.IsTableauStreakAllowed()) AddModule(Make<TableauRewardStreak>(setup.cache));
  if (!levelData.GameOptions.HideWildcard) AddModule(Make<WildcardSlot>());
  if (!levelData.GameOptions.HideLollipopHammer) AddModule(Make<LollipopSlot>());
  if (!levelData.IsBonus()) {
    // The rules:: prefix is needed because the accessor of the same name hides the class within
    // DuvedodozSimulator.
    difficultyManagementModule = Make<rules::DifficultyManagementModule>(setup.levelOrdinal);
    AddModule(difficultyManagementModule);
  }
  if (setup.isACollectionsCardPackOffered) AddModule(Make<CollectionsModule>());
  if (!setup.stickers.empty()) AddModule(Make<StickersModule>(setup.stickers));
  AddModule(Make<rules::StatsModule>());
}

StatsModule& DuvedodozSimulator::StatsModule() const {
  return GetModuleOrThrow<rules::StatsModule>();
}

void DuvedodozSimulator::AddModule(std::shared_ptr<ISimulatorModule> module) {
  modules.push_back(module);
  // A module added in another state, such as NotStarted or Won, is stored but not started here.
  if (state == SimulatorState::Started) module->Start();
}

bool DuvedodozSimulator::ClearACard(const CardPtr& card) {
  ActionPtr action = CreateCardActivationAction(card);
  return action && Execute(std::move(action));
}

bool DuvedodozSimulator::DrawACard(DrawCardReason reason, ExecuteOptions options) {
  return !stockPile.IsEmpty() && Execute(CreateDrawCardAction(stockPile.Peek(), reason), options);
}

void DuvedodozSimulator::DrawCardIfEmpty(DrawCardReason reason) {
  if (!discardPile.IsEmpty() || stockPile.IsEmpty()) return;
  // Without AllowExecutionBeforeStart, a draw before the start can succeed only inside a running
  // action; as a move of its own it is refused and ends in this error.
  if (!DrawACard(reason, ExecuteOptions::DoNotRegisterUndo)) throw base::Error("Cannot draw new card!?");
}

void DuvedodozSimulator::Hold() {
  if (!holdSlot.IsEnabled() || !HoldSimulatorAction::IsPossible(*this)) return;
  Execute(Make<HoldSimulatorAction>(), ExecuteOptions::SkipEndGameCheck);
}

void DuvedodozSimulator::UnHold() {
  if (!holdSlot.IsEmpty()) Execute(Make<UnHoldSimulatorAction>(false));
}

bool DuvedodozSimulator::PlayAWildcard() {
  const auto slot = GetModule<WildcardSlot>();
  return slot && Execute(Make<PlayAWildCardSimulatorAction>(*slot), ExecuteOptions::SkipEndGameCheck);
}

void DuvedodozSimulator::ReturnAWildcard() {
  const auto slot = GetModule<WildcardSlot>();
  if (slot && AreSameCard(slot->CurrentWildCardInSlot(), discardPile.TopCard()))
    Execute(Make<ReturnAWildCardSimulatorAction>(*slot));
}

bool DuvedodozSimulator::UseAWildcard(std::shared_ptr<Wildcard> wildcard, CardPtr targetCard) {
  return Execute(Make<UseWildCardSimulationAction>(std::move(wildcard), std::move(targetCard)));
}

bool DuvedodozSimulator::PlayALollipopCard() {
  const auto slot = GetModule<LollipopSlot>();
  return slot && Execute(Make<PlayALollipopSimulatorAction>(*slot));
}

void DuvedodozSimulator::UseALollipopCard(std::shared_ptr<LollipopCard> lollipopCard, CardPtr cardToDestroy,
                                          bool isTargetInHoldSlot) {
  Execute(Make<UseALollipopSimulatorAction>(std::move(lollipopCard), std::move(cardToDestroy), isTargetInHoldSlot));
}

bool DuvedodozSimulator::BuyMoreCards(bool hasEgpEverBeenUsed) {
  return Execute(Make<BuyCardsSimulatorAction>(hasEgpEverBeenUsed));
}

bool DuvedodozSimulator::AddMoreCards(int amount, ExecuteOptions options) {
  return Execute(Make<AddMoreCardsSimulatorAction>(amount), options);
}

bool DuvedodozSimulator::UndoLastAction() {
  return Execute(Make<rules::UndoLastAction>(), ExecuteOptions::DoNotRegisterUndo);
}

void DuvedodozSimulator::ClearHoldSlotSquatter(const CardPtr& squatterCard) {
  Execute(Make<DelayedClearHoldSlotSquatterCardSimulatorAction>(squatterCard));
}

bool DuvedodozSimulator::TakesATap(CardRef card) const {
  const CardPtr& held = holdSlot.CurrentlyHeldCard();
  // Say a wildcard is held and a jack lies on the discard pile. A card that fits the wildcard but
  // not the jack is refused, even if CanBeActivated accepts it; one that fits both is not held
  // back by this test.
  const bool needsHeldWildcard = Is<Wildcard>(held) && Fits(card, held) && !Fits(card, discardPile.TopCard());
  return tableau->IsOnTop(card) && CanBeActivated(card) && !needsHeldWildcard;
}

Cards DuvedodozSimulator::GetAllCardsThatCanBeActivated() const {
  const CardPtr top = discardPile.TopCard();
  Cards cards = tableau->GetCardsOnTop();
  // The held wildcard isn't ruled out here as it is in TakesATap, so the list may hold a card that
  // a tap would not play.
  std::erase_if(cards, [&](const CardPtr& card) { return !CanBeActivatedOn(card, top); });
  return cards;
}

bool DuvedodozSimulator::IsWildcardSlotCardInPlay() const {
  const auto slot = GetModule<WildcardSlot>();
  return slot && slot->IsCurrentWildcardOnTheTable();
}

std::vector<UserAction> DuvedodozSimulator::GetAllUserActions() const {
  std::vector<UserAction> records;
  for (const ActionPtr& action : undoModel.ActionsIncludingUndone()) records.emplace_back(*action);
  // A running action reaches the undo model in FinishMove at the earliest, so the innermost one is
  // added by hand.
  if (!actionStack.empty()) records.emplace_back(*actionStack.back());
  return records;
}

int DuvedodozSimulator::NumberOfTimesHoldUsed() const {
  return undoModel.CountOf(typeid(HoldSimulatorAction));
}

int DuvedodozSimulator::NumberOfTimesWildcardUsed() const {
  // A return is an action of its own beside the play, so it is subtracted: three plays and one
  // return count as two.
  return undoModel.CountOf(typeid(PlayAWildCardSimulatorAction)) -
         undoModel.CountOf(typeid(ReturnAWildCardSimulatorAction));
}

int DuvedodozSimulator::NumberOfTimesLollipopUsed() const {
  return undoModel.CountOf(typeid(PlayALollipopSimulatorAction));
}

int DuvedodozSimulator::NumberOfTimesBuyCardsUsed() const {
  return undoModel.CountOf(typeid(BuyCardsSimulatorAction));
}

int DuvedodozSimulator::RewardStars() const {
  const auto stars = GetModule<StarRewardsModule>();
  return stars ? stars->Amount() : 0;
}

int DuvedodozSimulator::RewardCoins() const {
  return GetModuleOrThrow<CoinRewardsModule>().Amount();
}

std::vector<StreakType> DuvedodozSimulator::CompletedStreaks() const {
  const auto streak = GetModule<Streak>();
  return streak ? streak->CompletedStreaks() : std::vector<StreakType>{};
}

Currency DuvedodozSimulator::CoinsEarnedFromStreaks() const {
  const auto streak = GetModule<Streak>();
  return streak ? streak->CoinsEarned() : Currency{};
}

void DuvedodozSimulator::ResetCoinsCollected() {
  if (const auto streak = GetModule<Streak>()) streak->ResetCoinsEarned();
  CoinsFromCollectedCards = 0;
}

Currency DuvedodozSimulator::GetItemCost(ItemType item, int purchaseOrdinal) const {
  // A settings price of 100 with a Multiplier of 3 and a cost multiplier of 0.5 comes to 150.
  return Settings().GetItemCost(item, purchaseOrdinal) * levelData.Multiplier *
         levelData.BoosterOptions.GetCostMultiplier(item);
}

bool DuvedodozSimulator::Execute(ActionPtr action, ExecuteOptions options) {
  if (!IsInAllowedState(options)) {
    logger.Error(fmt::format("Cannot execute {} when State={}", action->ToString(), base::TextOf(state)));
    return false;
  }
  const bool isMove = actionStack.empty();
  // Nested actions get past this test, so a move during which the state turns to Won can still run
  // its remaining parts.
  if (isMove && state == SimulatorState::Won) return true;
  if (clock) action->ExecutionStartTime = isMove ? clock->Now() : actionStack.back()->ExecutionStartTime;
  // Registered before the action runs, so that it precedes any undo the outer action adds later.
  // The lambda shares ownership, which keeps the nested action alive as long as its undo is kept.
  if (!isMove) actionStack.back()->RegisterAdditionalUndo([action] { action->Undo(); });
  if (!RunOnStack(*action)) {
    if (logger.IsOn()) logger.Error("Failed to execute action: " + action->ToString());
    return false;
  }
  if (isMove) FinishMove(action, options);
  return true;
}

bool DuvedodozSimulator::IsInAllowedState(ExecuteOptions options) const {
  return HasStarted() || !actionStack.empty() || base::HasFlag(options, ExecuteOptions::AllowExecutionBeforeStart);
}

bool DuvedodozSimulator::IsUndoing() const {
  // The outermost action decides, so the answer is also true for actions nested deep inside an
  // undo, where the innermost one has another type.
  return !actionStack.empty() && dynamic_cast<const rules::UndoLastAction*>(actionStack.front());
}

bool DuvedodozSimulator::RunOnStack(SimulatorAction& action) {
  // Also after an error: an action that stayed on the stack would swallow every later move.
  struct Leave {
    std::vector<SimulatorAction*>& stack;
    ~Leave() { stack.pop_back(); }
  };
  // The stack holds plain pointers, and the ActionPtr in Execute keeps the action alive until
  // Leave has popped it. Leave is made after the push, so it removes exactly this entry.
  actionStack.push_back(&action);
  const Leave leave{actionStack};
  action.wasExecuted = action.Execute();
  return action.wasExecuted;
}

void DuvedodozSimulator::FinishMove(const ActionPtr& action, ExecuteOptions options) {
  const SimulatorAction& move = *action;
  if (logger.IsOn()) logger.Info("Executed action: " + move.ToString());
  // The stack is empty again by now, so an action executed by the end-game check or by a handler
  // of the event below counts as a move of its own.
  if (!base::HasFlag(options, ExecuteOptions::SkipEndGameCheck)) CheckEndGame();
  eventBus.Publish(SimulatorActionExecutedEvent{action});
  // This test comes before the flag because UndoLastAction is executed with DoNotRegisterUndo and
  // would otherwise be missing from the undo model's record.
  if (typeid(move) == typeid(rules::UndoLastAction)) {
    undoModel.TrackOnly(action);
  } else if (!base::HasFlag(options, ExecuteOptions::DoNotRegisterUndo)) {
    undoModel.Push(action);
  }
}

void DuvedodozSimulator::RegisterAdditionalUndo(std::function<void()> undo) {
  if (actionStack.empty()) throw base::InvalidOperationError("No action is being executed currently.");
  // The innermost action takes the undo, so a handler's change is tied to the step that caused it.
  actionStack.back()->RegisterAdditionalUndo(std::move(undo));
}

void DuvedodozSimulator::ExecuteUndoable(std::function<void()> step, std::function<void()> undo) {
  Execute(Make<GenericSimulatorAction>(std::move(step), std::move(undo)));
}

void DuvedodozSimulator::SetSimulatorState(SimulatorState newState, bool causedByCheat) {
  // Setting the same state again publishes nothing. The new value is stored before the event, so a
  // handler that asks State() already gets it.
  if (state == newState) return;
  state = newState;
  eventBus.PublishToAll(SimulatorStateChangedEvent{newState, life, causedByCheat});
}

}  // namespace rules
