// The deal and the start of a level. Nothing that happens here can be undone.

#include "rules/actions/add_cards_to_stockpile_simulator_action.h"
#include "rules/actions/composite_action.h"
#include "rules/actions/consume_discard_pile_top_card_simulator_action.h"
#include "rules/actions/draw_a_card_simulator_action.h"
#include "rules/addons/addon.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/ufo/activate_ufo_card_simulator_action.h"
#include "rules/special/ufo/crashing_ufo_module.h"
#include "rules/special/ufo/ufo_cards.h"

namespace rules {

namespace {

// Shared by the Execute calls below: they leave no entry to undo, and they are let through
// although the game has not started.
constexpr ExecuteOptions beforeTheStart = ExecuteOptions::DoNotRegisterUndo | ExecuteOptions::AllowExecutionBeforeStart;

// The cards that boosters put into the stock pile.
struct BoosterCards {
  std::vector<StockpileCardInfo> cards;
  // Parallel to cards: origins[i] tells where cards[i] came from, so the two must grow together.
  std::vector<CardRewardOrigin> origins;
  // Counts boosters and not cards. If GetPlus2Cards returns 2, one such booster adds two cards and
  // raises this by one.
  int boosterCount = 0;

  void Add(DuvedodozSimulator& simulator, ItemType booster, CardRewardOrigin origin) {
    const bool isPlus2 = booster == ItemType::Plus2PreGameBooster;
    // A booster that is neither Plus2 nor a card type adds nothing and is not counted, so a list
    // of only such boosters makes ActivatePreGameBoosters return false.
    if (!isPlus2 && !IsCardType(booster)) return;
    const CardType type = isPlus2 ? CardType::RegularCard : ToCardType(booster);
    const int count = isPlus2 ? simulator.Settings().GetPlus2Cards() : 1;
    for (int made = 0; made < count; ++made) {
      cards.push_back({.CardToAdd = simulator.CardGenerator().CreateCard(type), .EarliestPositionForCard = 1});
      origins.push_back(origin);
    }
    // Sent while the new cards exist only in this list; ActivatePreGameBoosters puts them into the
    // stock pile afterwards.
    if (isPlus2) simulator.EventBus().Publish(Plus2ActivatingEvent{});
    ++boosterCount;
  }
};

// The top of the pile is its last index. Counting goes down from there and stops at the first
// other card: UFO, regular, UFO, UFO from bottom to top gives 2.
int CountUfosOnTop(const StockPile& stockPile) {
  int count = 0;
  while (count < stockPile.Count() && Is<UfoCard>(stockPile[stockPile.Count() - 1 - count])) ++count;
  return count;
}

}  // namespace

void DuvedodozSimulator::Init() {
  // A second call changes nothing. The flag is set after both fills, so one that throws leaves it
  // false.
  if (initialized) return;
  FillTableau();
  FillStockpile();
  initialized = true;
}

void DuvedodozSimulator::FillTableau() {
  // Cards keep the index of their slot, so an empty slot leaves a gap and does not shift the cards
  // after it.
  for (int index = 0; index < std::ssize(tableau->Layout()); ++index) {
    const TableauSlot& slot = tableau->GetSlot(index);
    if (slot.SlotDefinition.Type == CardType::EmptySlot) continue;
    CardPtr card = cardGenerator.CreateCard(slot.SlotDefinition);
    if (slot.Addon) card->SetAddon(slot.Addon->Clone());
    tableau->Add(std::move(card), index);
  }
  tableau->SetIsDealt(true);
  tableau->FixAllFaceUps();

  // Cards are initialized only when all of them lie on the tableau, and addons only after every
  // card, so an Init can rely on its neighbours being there.
  const Cards cards = tableau->GetRemainingCards();
  for (const CardPtr& card : cards) card->Init(*this);
  for (const CardPtr& card : cards) {
    if (card->Addon()) card->Addon()->Init(*this, card);
  }
}

void DuvedodozSimulator::FillStockpile() {
  if (levelData.StockPileSizeInclBoosters() <= 0) {
    throw base::Error("Stockpile must contain at least 1 card (for hold slot logic to work properly).");
  }
  stockPile.AddRange(cardGenerator.CreateStockPileCards(*this, levelData.StartingStockPileSize()));
}

// The order matters: modules start first, then the crashing UFO and the boosters act, then the
// first card is drawn. SimulatorStartedEvent goes out last, when the table is ready for the
// player.
void DuvedodozSimulator::StartGame(bool activateBoosters) {
  if (HasStarted()) throw base::InvalidOperationError("Simulator has already started!");
  // By index, because a module may add another.
  for (size_t index = 0; index < modules.size(); ++index) modules[index]->Start();
  if (const auto crashedUfo = GetModule<CrashingUfoModule>()) crashedUfo->ActivateCrashingUfo();
  if (activateBoosters) ActivatePreGameBoosters();
  DrawFirstCard();
  // Boosters may have cleared a small board already.
  if (state != SimulatorState::Won) SetSimulatorState(SimulatorState::Started);
  eventBus.PublishToAll(SimulatorStartedEvent{});
}

bool DuvedodozSimulator::ActivatePreGameBoosters() {
  BoosterCards added;
  for (const ItemType booster : levelData.BoosterOptions.PreGameBoosters)
    added.Add(*this, booster, CardRewardOrigin::Boosters);
  for (const ItemType booster : levelData.BoosterOptions.OnFireBoosters)
    added.Add(*this, booster, CardRewardOrigin::OnFire);
  // Adding cards to the stock pile cannot clear the tableau, so the check for the end is skipped.
  // The flights in DrawFirstCard keep it, which lets a board that they empty become Won.
  Execute(Make<AddCardsToStockpileSimulatorAction>(added.cards, added.origins),
          beforeTheStart | ExecuteOptions::SkipEndGameCheck);
  return added.boosterCount > 0;
}

// UFOs on top of the stock pile fly first, and the last of them draws the first card.
void DuvedodozSimulator::DrawFirstCard() {
  // Counted once before the loop, because each flight uses up the card on top and the pile changes
  // under it.
  const int ufoCount = CountUfosOnTop(stockPile);
  for (int number = 1; number <= ufoCount; ++number) {
    const bool isLast = number == ufoCount;
    const auto flight = Make<CompositeAction>();
    // Only the last flight passes true to both actions. With three UFOs that is number 3, and the
    // first two draw nothing.
    flight->AddAction(Make<ActivateUfoCardSimulatorAction>(stockPile.TopCard(), UfoTrigger::Booster, isLast))
        .AddAction(Make<ConsumeDiscardPileTopCardSimulatorAction>(isLast));
    Execute(flight, beforeTheStart);
  }
  // The last flight has already drawn the first card if there was a UFO. Otherwise a plain draw
  // must succeed, or the start ends with an error.
  if (ufoCount == 0 && !Execute(Make<DrawACardSimulatorAction>(DrawCardReason::Draw, false), beforeTheStart)) {
    throw base::Error("Failed to draw first card!");
  }
}

}  // namespace rules
