/*
 * Developer commands and play-mode presets for the tower, registered as the constants at the end
 * are constructed. The buttons change the inventory, the tutorial's mark or the saved event, while
 * the typed commands act on the running climb. A command answers with a message if it can't act,
 * and with an empty string once it has.
 */
#include "contracts/devtools/play_mode.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/tower/climb.h"
#include "features/tower/tower_model.h"
#include "framework/console/command_set.h"
#include "liveops/activity_service.h"
#include "liveops/liveops_persister.h"

namespace tower {
namespace {

using economy::RewardType;
using economy::SingleReward;
using economy::TransactionContext;
using framework::CMDParameterType;
using rules::ItemType;
using Arguments = framework::CMDCommand::Arguments;

constexpr char noClimb[] = "No climb is under way.";

void Add(ItemType item, int64_t amount) {
  Services::Inventory().Item(item).Add(amount, TransactionContext::CreateCheatsContext());
}

void RemoveAll(ItemType item) {
  const auto context = TransactionContext::CreateCheatsContext();
  // The context needs a name because SetBalance takes its address.
  Services::Inventory().Item(item).SetBalance(0, &context);
}

void ResetEvent() {
  // Disables the running model first, then resets the saved data, and only then fetches the
  // activities again. With no event running, the last two steps still take place.
  if (const auto tower = DeredIrUravediModel::Running()) tower->Disable();
  Services::LiveopsPersister().Reset("DeredIrUravediData");
  Services::Activities().Fetch(true);
}

std::shared_ptr<DeredIrUravediGameModel> Climb() {
  const auto tower = DeredIrUravediModel::Running();
  return tower ? tower->Climb() : nullptr;
}

std::string GoToFloor(const Arguments& arguments) {
  if (!Climb()) return noClimb;
  // Floors are typed counting from 1, while the index counts the floors below: floor 8 becomes
  // index 7.
  Climb()->CheatFloorIndex(static_cast<int32_t>(std::get<int64_t>(arguments[0])) - 1);
  return {};
}

// The cheat is a template argument, so each use is a plain function that a command can take, and
// both share the same checks. The type is parsed first, so a wrong name is reported even outside a
// climb.
template <void (DeredIrUravediGameModel::*cheat)(const SingleReward&)>
std::string WithReward(const Arguments& arguments) {
  const std::optional<RewardType> type = base::Parse<RewardType>(std::get<std::string>(arguments[0]));
  if (!type) return "There is no such reward.";
  if (!Climb()) return noClimb;
  (*Climb().*cheat)({*type, static_cast<int32_t>(std::get<int64_t>(arguments[1]))});
  return {};
}

const framework::CommandSet cheats(
    "DeredIrUravediCheats", framework::CommandScope::Everywhere, [](framework::Declarations& add) {
      add.Group("Tower");
      add.Button("Add Coins", [] { Add(ItemType::Coins, 100'000); });
      add.Button("Remove Coins", [] { RemoveAll(ItemType::Coins); });
      add.Button("Add Tickets", [] { Add(ItemType::DeredIrUravediTicket, 5); });
      add.Button("Remove Tickets", [] { RemoveAll(ItemType::DeredIrUravediTicket); });
      add.Button("Restart Tutorial", [] { Services::Tutorials().UnmarkTutorialAsFinished(tutorialId); });
      add.Button("Reset Event", &ResetEvent);

      // WithReward reads its arguments by position and type, so the reward's type must stay first,
      // as text, and the amount second, as an integer.
      const std::vector<framework::CMDParameter> reward{{"type"}, {"amount", CMDParameterType::Integer, "1"}};
      add.Command("TowerFloor", "Deals that floor of the climb.", {{"floor", CMDParameterType::Integer}}, &GoToFloor);
      add.Command("TowerLoot", "Puts a reward into the loot.", reward,
                  &WithReward<&DeredIrUravediGameModel::CheatLootReward>);
      add.Command("TowerPick", "Turns a card that shows this reward. None is the troll.", reward,
                  &WithReward<&DeredIrUravediGameModel::CheatForceReward>);
    });

// Only ever sets the mark: with the wish off, a tutorial that was finished earlier stays finished.
const devtools::PlayModeStep preset(220, [](const devtools::CustomPlayModeSettings& wanted) {
  if (wanted.disableDeredIrUravediTutorial) Services::Tutorials().MarkTutorialAsFinished(tutorialId);
});

// Unlike the step above, this writes the setting either way, so an earlier choice doesn't linger.
const devtools::PlayModeSwitch intro(221, [](const devtools::CustomPlayModeSettings& wanted) {
  Settings::Tower().ShowDeredIrUravediIntro = !wanted.disableDeredIrUravediIntro;
});

}  // namespace
}  // namespace tower
