/*
 * Adds two console buttons for the home screen, each of which gives one part of a card back. Both
 * go through the popup that claims and shows rewards, under a cheats context, so the part arrives
 * as a reward does and not as a bare change of balance.
 */
#include "economy/inventory/transaction_contexts.h"
#include "framework/console/command_set.h"
#include "rewards/popup/claim_and_show.h"

namespace card_backs {
namespace {

using rules::ItemType;

void GiveCardBackPart(ItemType part, int64_t amount) {
  rewards::ClaimAndShow(economy::GameFeature::GameRewards,
                        economy::RewardBundle::CreateSingleItemBundle({part, amount}),
                        economy::TransactionContext::CreateCheatsContext(), economy::noMark);
}

const framework::CommandSet cheats("CardBackCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Cheats");
  add.Button("Give 1 card back part 9", [] { GiveCardBackPart(ItemType::CardBackPart9, 1); })
      .Order(101)
      .ClosesConsole();
  add.Button("Give 1 card back part 22", [] { GiveCardBackPart(ItemType::CardBackPart22, 1); })
      .Order(105)
      .ClosesConsole();
});

}  // namespace
}  // namespace card_backs
