#include "rules/actions/add_cards_to_stockpile_simulator_action.h"

namespace rules {

namespace {

constexpr CardTypes placedAtRandom{CardType::WildCard, CardType::ColorBombCard};

}  // namespace

AddCardsToStockpileSimulatorAction::AddCardsToStockpileSimulatorAction(DuvedodozSimulator& simulator,
                                                                       std::vector<StockpileCardInfo> cardsToAdd,
                                                                       std::vector<CardRewardOrigin> origins)
    : SimulatorAction(simulator), cardsToAdd(std::move(cardsToAdd)), origins(std::move(origins)) {}

AddCardsToStockpileSimulatorAction::AddCardsToStockpileSimulatorAction(DuvedodozSimulator& simulator,
                                                                       const Cards& cards, CardRewardOrigin origin)
    : SimulatorAction(simulator), origins(cards.size(), origin) {
  for (const CardPtr& card : cards) cardsToAdd.push_back({card});
}

std::string AddCardsToStockpileSimulatorAction::ToString() const {
  return fmt::format("{} (Card = {})", Name(), TextOf(AddedCards()));
}

bool AddCardsToStockpileSimulatorAction::Execute() {
  for (const StockpileCardInfo& info : cardsToAdd) {
    positions.push_back(ChoosePosition(info));
    stockPile.AddAt(info.CardToAdd, positions.back());
  }
  if (!cardsToAdd.empty()) Publish(CardsAddedToStockPileEvent(AddedCards(), origins));
  return true;
}

void AddCardsToStockpileSimulatorAction::OnUndo() {
  const Cards cards = AddedCards();
  for (size_t index = 0; index < cards.size(); ++index) {
    if (placedAtRandom.Has(cards[index]->Type())) simulator.CardGenerator().ReturnRandomNumber(positions[index]);
  }
  for (size_t index = cards.size(); index-- > 0;) {
    if (!AreSameCard(stockPile.RemoveCardAt(positions[index]), cards[index]))
      throw base::InvalidOperationError("Something changed card order");
  }
  if (!cards.empty()) PublishUndo(CardsAddedToStockPileEvent(cards, origins));
}

int AddCardsToStockpileSimulatorAction::ChoosePosition(const StockpileCardInfo& info) const {
  const CardType type = info.CardToAdd->Type();
  const int count = stockPile.Count();
  if (!placedAtRandom.Has(type)) return type == CardType::UfoCard ? count : 0;
  const auto [low, high] = type == CardType::ColorBombCard
                               ? ColorBombRange()
                               : std::pair(0, std::max(count - info.EarliestPositionForCard, 0));
  // A position that an undo has handed back may stem from a larger pile.
  return std::clamp(simulator.CardGenerator().GenerateRandomNumber(low, high + 1), 0, count);
}

std::pair<int, int> AddCardsToStockpileSimulatorAction::ColorBombRange() const {
  const IColorbombSettings& settings = simulator.Settings().GetColorbombSettings();
  const int count = stockPile.Count();
  const int low = settings.ColorbombOffsetFromStockpileEnd();
  const int high = count - 1 - settings.ColorbombOffsetFromStockpileStart();
  if (high >= 0 && low <= count && low <= high) return {low, high};
  const int position = settings.ColorbombDefaultOffset() < count ? settings.ColorbombDefaultOffset() : 0;
  return {position, position};
}

Cards AddCardsToStockpileSimulatorAction::AddedCards() const {
  Cards cards;
  for (const StockpileCardInfo& info : cardsToAdd) cards.push_back(info.CardToAdd);
  return cards;
}

}  // namespace rules
