/*
 * Chooses at the start which clears reveal a pack, then counts cleared regular cards and publishes
 * an event when a chosen number comes up. Both modules take their numbers from ReserveCardNumbers,
 * which records them in a list held by the simulator, so two packs do not share a clear. Start
 * needs the tableau to be dealt, since its regular cards set the range of numbers.
 */
#include "rules/modules/hidden_item_modules.h"

#include <numeric>

#include "base/random.h"
#include "rules/cards/regular_card.h"

namespace rules {

namespace {

// Picks numbers of clears at which nothing is hidden yet, as many as there are.
std::vector<int> ReserveCardNumbers(DuvedodozSimulator& simulator, int count) {
  std::vector<int>& reserved = simulator.HiddenItemsIndexes();
  std::vector<int> numbers(simulator.Tableau().GetCardsOfType<RegularCard>().size());
  std::iota(numbers.begin(), numbers.end(), 1);
  std::erase_if(numbers, [&](int number) { return std::ranges::count(reserved, number) > 0; });
  base::ShuffleAnywhere(numbers, base::SharedRandom());
  // Asking for more than is free gives fewer numbers: with 5 regular cards and 2 numbers reserved,
  // a count of 4 yields 3.
  numbers.resize(std::clamp(count, 0, static_cast<int>(numbers.size())));
  reserved.insert(reserved.end(), numbers.begin(), numbers.end());
  return numbers;
}

}  // namespace

CollectionsModule::CollectionsModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    if (++numberOfCardsCleared == cardNumberToShowPack) Publish(CollectionsPackFoundEvent{cleared.Card});
  });
}

void CollectionsModule::Start() {
  // Runs at most once. With no free number the field stays 0, which the count, being raised before
  // the comparison, does not match.
  for (const int number : ReserveCardNumbers(simulator, 1)) cardNumberToShowPack = number;
}

StickersModule::StickersModule(DuvedodozSimulator& simulator, StickerPacks packs)
    : SimulatorModule(simulator), packs(std::move(packs)) {
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    const auto found = packByCardNumber.find(++numberOfCardsCleared);
    if (found != packByCardNumber.end()) Publish(StickerPackFoundEvent{cleared.Card, found->second});
  });
}

void StickersModule::Start() {
  for (const auto& [pack, count] : packs) {
    for (const int number : ReserveCardNumbers(simulator, count)) packByCardNumber[number] = pack;
  }
}

}  // namespace rules
