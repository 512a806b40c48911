#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "base/clock.h"
#include "base/errors.h"
#include "base/random.h"
#include "framework/events/bus_decorators.h"
#include "rules/dealing/card_generator.h"
#include "rules/economy/cache_service.h"
#include "rules/economy/currency_model.h"
#include "rules/economy/inventory.h"
#include "rules/economy/transaction_context_provider.h"
#include "rules/events/card_events.h"
#include "rules/events/simulator_events.h"
#include "rules/events/undo.h"
#include "rules/level/level_data.h"
#include "rules/simulator/end_game_condition.h"
#include "rules/simulator/simulator_log.h"
#include "rules/simulator/undo_model.h"
#include "rules/simulator/user_action.h"
#include "rules/table/discard_pile.h"
#include "rules/table/hold_slot.h"
#include "rules/table/stock_pile.h"
#include "rules/table/tableau.h"

namespace rules {

class DifficultyManagementModule;
class LollipopCard;
class StatsModule;
class Wildcard;

// The first and the last act only on a move, not on an action that runs inside another.
FLAGS(ExecuteOptions, Default = 0, DoNotRegisterUndo = 1, AllowExecutionBeforeStart = 2, SkipEndGameCheck = 4);

// A part of the rules that follows the game through its events.
class ISimulatorModule : public base::Object {
 public:
  virtual void Start() {}
};

// How many packs of each kind are hidden under the level's cards.
using StickerPacks = std::vector<std::pair<ItemType, int>>;

// What a simulator is handed besides its level. All of it must outlive the simulator.
struct SimulatorSetup {
  framework::IEventBus& eventBus;
  ICacheService& cache;
  IInventory& inventory;
  ITransactionContextProvider& transactionContextProvider;
  // The player's level number, which sets how kindly the stock is rigged.
  int levelOrdinal = 1;
  // Without a writer nothing is logged, and without a clock the records of moves carry no time.
  framework::ILogWriter* logWriter = nullptr;
  const base::ITimeProvider* clock = nullptr;
  StickerPacks stickers{};
  bool isACollectionsCardPackOffered = false;
  // Whether a draw tells what could have been played instead. Only hints and statistics want to know.
  bool reportsMissedOpportunities = true;
  // False leaves the deal to a later Init.
  bool performInit = true;
};

// The rules of one level. Every change is an action that runs through Execute, announces itself on the event bus and
// can be undone. The same level, seed and moves give the same game. Simulators share nothing, so each may have its
// thread.
class DuvedodozSimulator final : public base::IDisposable {
 public:
  DuvedodozSimulator(DuvedodozLevelData levelData, const SimulatorSetup& setup);
  DuvedodozSimulator(const DuvedodozSimulator&) = delete;
  ~DuvedodozSimulator() override;

  // Deals, once.
  void Init();
  // Starts the modules, puts the boosters into the stock pile and turns the first card.
  void StartGame(bool activateBoosters);
  // Adds the level's boosters to the stock pile, again with every call. False when there are none.
  bool ActivatePreGameBoosters();
  // Ends every subscription that was made through EventBus(). Destruction does so too.
  void Dispose() override;

  // The player's moves. Each answers whether it was made; in a won game that is true, and nothing happens.
  bool ClearACard(const CardPtr& card);
  bool DrawACard(DrawCardReason reason = DrawCardReason::Draw, ExecuteOptions options = ExecuteOptions::Default);
  void Hold();
  void UnHold();
  bool PlayAWildcard();
  // The player's own wildcard leaves the discard pile, if it lies on top.
  void ReturnAWildcard();
  // Plays the target onto the wildcard that lies on the discard pile, and pays for that wildcard.
  bool UseAWildcard(std::shared_ptr<Wildcard> wildcard, CardPtr targetCard);
  bool PlayALollipopCard();
  // Without a card, it hits the squatter in the hold slot.
  void UseALollipopCard(std::shared_ptr<LollipopCard> lollipopCard, CardPtr cardToDestroy, bool isTargetInHoldSlot);
  bool BuyMoreCards(bool hasEgpEverBeenUsed);
  bool AddMoreCards(int amount, ExecuteOptions options = ExecuteOptions::Default);
  bool UndoLastAction();
  // For a squatter that a mystery card has revealed.
  void ClearHoldSlotSquatter(const CardPtr& squatterCard);

  SimulatorState State() const { return state; }
  bool HasStarted() const { return state != SimulatorState::NotStarted; }
  bool CanBeActivated(CardRef card) const { return CanBeActivatedOn(card, discardPile.TopCard()); }
  bool CanBeActivatedOn(CardRef card, CardRef lastDiscardedCard) const {
    return card->CanBeActivated(*tableau, holdSlot, lastDiscardedCard);
  }
  bool CanBeActivatedOnCardInHold(CardRef card) const {
    return !holdSlot.IsEmpty() && CanBeActivatedOn(card, holdSlot.CurrentlyHeldCard());
  }
  bool CanBeActivatedOnSecondCardInDiscardPile(CardRef card) const {
    return CanBeActivatedOn(card, discardPile.SecondCard());
  }
  // Whether a tap plays it, which never spends a held wildcard.
  bool TakesATap(CardRef card) const;
  Cards GetAllCardsThatCanBeActivated() const;
  bool HavePossibleMoves() const { return endGameCondition.HavePossibleMoves(); }
  bool OnlyCardsThatDoesNotNeedToBeClearedForTheWin() const {
    return endGameCondition.OnlyCardsThatDoesNotNeedToBeClearedForTheWin();
  }
  // Whether the wildcard that was offered last lies on top of the discard pile or is held.
  bool IsWildcardSlotCardInPlay() const;
  bool LastActionFreeToUndo() const { return undoModel.LastActionFreeToUndo(); }
  bool LastActionIsPlayAWildcard() const { return undoModel.LastActionIsPlayAWildcard(); }
  bool LastActionIsPlayALollipop() const { return undoModel.LastActionIsPlayALollipop(); }
  // The moves so far, for a replay. Fails when there is one that cannot be written down.
  std::vector<UserAction> GetAllUserActions() const;

  // Moves that were undone don't count.
  int NumberOfTimesHoldUsed() const;
  int NumberOfTimesWildcardUsed() const;
  int NumberOfTimesLollipopUsed() const;
  int NumberOfTimesBuyCardsUsed() const;
  int NumberOfTimesUndoUsed() const { return undoModel.TimesUsed(); }
  int ActionsCountIncludingUndo() const { return static_cast<int>(undoModel.ActionsIncludingUndone().size()); }
  // The uses that were paid in coins.
  int NumberOfTimesUndoCosted = 0;
  int NumberOfTimesBuyCardsCosted = 0;

  int RewardStars() const;
  int RewardCoins() const;
  // In the order of their completion.
  std::vector<StreakType> CompletedStreaks() const;
  Currency CoinsEarnedFromStreaks() const;
  int64_t CoinsFromCollectedCards = 0;
  void ResetCoinsCollected();

  // The settings' price with the level's multiplier and discount.
  Currency GetItemCost(ItemType item, int purchaseOrdinal) const;
  // The price of the next paid use.
  CurrencyModel<CostOfUndoChangedEvent>& UndoCost() { return undoCost; }
  CurrencyModel<WildcardCostChangedEvent>& WildcardCost() { return wildcardCost; }
  CurrencyModel<LollipopCostChangedEvent>& LollipopCost() { return lollipopCost; }
  CurrencyModel<BuyNewCardsCostChangedEvent>& BuyNewCardsCost() { return buyNewCardsCost; }

  rules::Tableau& Tableau() { return *tableau; }
  const rules::Tableau& Tableau() const { return *tableau; }
  rules::StockPile& StockPile() { return stockPile; }
  const rules::StockPile& StockPile() const { return stockPile; }
  rules::DiscardPile& DiscardPile() { return discardPile; }
  const rules::DiscardPile& DiscardPile() const { return discardPile; }
  rules::HoldSlot& HoldSlot() { return holdSlot; }
  const rules::HoldSlot& HoldSlot() const { return holdSlot; }
  // A number that is drawn from it changes the cards to come.
  rules::CardGenerator& CardGenerator() { return cardGenerator; }
  rules::UndoModel& UndoModel() { return undoModel; }
  framework::IEventBus& EventBus() { return eventBus; }
  const DuvedodozLevelData& LevelData() const { return levelData; }
  const ISimulatorSettings& Settings() const { return *levelData.SimulatorSettings; }
  IInventory& Inventory() const { return inventory; }
  ITransactionContextProvider& TransactionContextProvider() const { return transactionContextProvider; }
  const SimulatorLog& Logger() const { return logger; }
  // Null on a bonus level.
  rules::DifficultyManagementModule* DifficultyManagementModule() const { return difficultyManagementModule.get(); }
  rules::StatsModule& StatsModule() const;

  // A module that joins a running game starts at once.
  void AddModule(std::shared_ptr<ISimulatorModule> module);
  // Null when there is none.
  template <class T>
  std::shared_ptr<T> GetModule() const {
    for (const auto& module : modules) {
      if (auto found = std::dynamic_pointer_cast<T>(module)) return found;
    }
    return nullptr;
  }
  template <class T>
  bool HasModule() const {
    return GetModule<T>() != nullptr;
  }
  template <class T>
  T& GetModuleOrThrow() const {
    if (const auto module = GetModule<T>()) return *module;
    throw base::KeyNotFoundError("Cannot find module of type: " + base::NameOf<T>());
  }
  template <class T>
  std::shared_ptr<T> GetOrAddModule() {
    if (!HasModule<T>()) AddModule(std::make_shared<T>(*this));
    return GetModule<T>();
  }

  // What follows is for actions and modules.

  // An action that is executed while another runs becomes a part of that one, and is undone with it.
  bool Execute(ActionPtr action, ExecuteOptions options = ExecuteOptions::Default);
  bool IsInAllowedState(ExecuteOptions options) const;
  bool IsUndoing() const;
  template <class Action, class... Arguments>
  std::shared_ptr<Action> Make(Arguments&&... arguments) {
    return std::make_shared<Action>(*this, std::forward<Arguments>(arguments)...);
  }
  // These two fail when no action is running.
  void RegisterAdditionalUndo(std::function<void()> undo);
  template <class Event>
  void PublishAndRegisterUndo(const Event& event) {
    // First, so that what handlers do in answer is undone before it.
    RegisterAdditionalUndo([this, event] { eventBus.Publish(UndoEvent::From(event)); });
    eventBus.Publish(event);
  }
  // What handlers do in answer to `step` is undone before `undo` runs.
  void ExecuteUndoable(std::function<void()> step, std::function<void()> undo);

  // What a tap on the card does; null when it does nothing.
  ActionPtr CreateCardActivationAction(const CardPtr& cardToClear, bool forceClear = false);
  ActionPtr CreateDrawCardAction(const CardPtr& card, DrawCardReason reason);
  // Draws when the discard pile is empty and the stock pile is not.
  void DrawCardIfEmpty(DrawCardReason reason);

  void SetSimulatorState(SimulatorState newState, bool causedByCheat = false);
  void CheckEndGame() { endGameCondition.Check(); }
  CardsOnTopQuery QueryCardsOnTop() const { return {tableau}; }
  // The counts of cleared cards at which something hidden is found; no two things share one.
  std::vector<int>& HiddenItemsIndexes() { return hiddenItemsIndexes; }
  // Apart from the stream that deals.
  base::IRandom& StickyHandRandom() { return random; }

 private:
  void AddOwnModules(const SimulatorSetup& setup);
  void FillTableau();
  void FillStockpile();
  void DrawFirstCard();
  bool RunOnStack(SimulatorAction& action);
  void FinishMove(const ActionPtr& action, ExecuteOptions options);

  framework::TrackingEventBus eventBus;
  DuvedodozLevelData levelData;
  IInventory& inventory;
  ITransactionContextProvider& transactionContextProvider;
  const base::ITimeProvider* clock;
  SimulatorLog logger;
  base::Random random;

  std::shared_ptr<rules::Tableau> tableau;
  rules::CardGenerator cardGenerator;
  rules::StockPile stockPile;
  rules::DiscardPile discardPile;
  rules::HoldSlot holdSlot;
  rules::UndoModel undoModel;
  EndGameCondition endGameCondition;
  CurrencyModel<CostOfUndoChangedEvent> undoCost;
  CurrencyModel<WildcardCostChangedEvent> wildcardCost;
  CurrencyModel<LollipopCostChangedEvent> lollipopCost;
  CurrencyModel<BuyNewCardsCostChangedEvent> buyNewCardsCost;

  std::vector<std::shared_ptr<ISimulatorModule>> modules;
  std::shared_ptr<rules::DifficultyManagementModule> difficultyManagementModule;
  std::vector<int> hiddenItemsIndexes;
  // The running actions, the innermost last.
  std::vector<SimulatorAction*> actionStack;
  SimulatorState state = SimulatorState::NotStarted;
  bool reportsMissedOpportunities;
  bool initialized = false;
  // Owns nothing: it expires with the simulator.
  std::shared_ptr<DuvedodozSimulator> life;
};

}  // namespace rules
