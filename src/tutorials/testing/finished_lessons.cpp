// Makes a Beginning's `lessons` come true.

#include "app/testing/beginning.h"
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "framework/persistence/save_together.h"
#include "tutorials/lesson.h"
#include "tutorials/tutorial_service.h"

namespace tutorials {
namespace {

// Ids may repeat, since the table has several rows for some lessons.
// PlayerTutorialData::MarkAsFinished leaves the list alone at a second mark.
std::vector<std::string> AllIds() {
  // Features wait for some of these marks, also in a game that lacks their lessons.
  std::vector<std::string> ids{"BetupTutorial", "DeredIrUravediTutorialFlow", "BubblegumEventNoTeamNotification"};
  for (const TutorialDefinition& row : TutorialDefinitions::Tutorials()) ids.emplace_back(row.TutorialId);
  for (const LessonEntry* lesson : LessonEntry::All()) ids.push_back(lesson->id);
  return ids;
}

// The first level's lesson would have.
void SeedCoins() {
  // A balance that is already high enough stays as it is. A lower one is set to the starting
  // balance, not raised by it.
  const rules::Coins startingBalance{Settings::Economy().startingBalance};
  if (Services::Inventory().GetCoinsRealBalance() >= startingBalance.Amount) return;
  Services::Inventory().SetBalance(startingBalance, economy::TransactionContext::CreateCheatsContext());
}

void FinishOtherLessons(const app::Beginning& beginning) {
  const auto isToCome = [&beginning](std::string_view id) { return app::Includes(beginning.lessons, id); };
  ITutorialService& tutorials = Services::Tutorials();
  framework::SaveTogether([&] {
    // Lessons still to come are unmarked too, so an earlier mark can't keep them from counting as
    // unfinished.
    for (const std::string& id : AllIds()) {
      if (isToCome(id)) {
        tutorials.UnmarkTutorialAsFinished(id);
      } else {
        tutorials.MarkTutorialAsFinished(id);
      }
    }
    // The free cards have a flag of their own beside the list of finished lessons, so marking the
    // ids doesn't cover them.
    if (!isToCome("EgpTutorial")) tutorials.SetFreeNewCardsReceived();
  });
  if (!isToCome("Level1CoreTutorial") && Services::LevelProgression().LevelOrdinal() == 1) SeedCoins();
}

// Its constructor registers the function at program start, so nothing has to call it by name.
const app::Preparation preparation(app::Preparation::When::OnLeavingBoot, &FinishOtherLessons);

}  // namespace
}  // namespace tutorials
