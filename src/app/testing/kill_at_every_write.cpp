/*
 * Copies the data folder at each write during one run of the stretch, then relaunches the game
 * from each copy in turn.
 */
#include "app/testing/kill_at_every_write.h"

#include <gtest/gtest.h>

#include "app/testing/running_game.h"
#include "contracts/economy/inventory_service.h"
#include "engine/platform/files.h"
#include "framework/persistence/replaced_files.h"

namespace app {

using engine::Files;

int KillAtEveryWrite(RunningGame& game, const std::function<void()>& stretch, const std::function<void()>& check) {
  std::vector<Files::Path> moments;
  const auto keep = [&] {
    moments.push_back(game.Folder() / ("write " + std::to_string(moments.size())));
    std::filesystem::copy(Files::Data(), moments.back(), std::filesystem::copy_options::recursive);
  };
  {
    // Both subscriptions end with this block, so the launches and checks below add no copies.
    const auto saves = framework::AfterEachReplacedFile(keep);
    const auto balances = Services::EventBus().Listen<economy::InventoryItemUpdatedEvent>([&keep] { keep(); });
    stretch();
  }
  for (const Files::Path& moment : moments) {
    SCOPED_TRACE("Killed after " + moment.filename().string());
    // Quitting comes before the swap, so what it still writes goes into the folder that is thrown
    // away.
    game.Quit();
    Files::Delete(Files::Data());
    std::filesystem::rename(moment, Files::Data());
    game.Launch();
    check();
  }
  return static_cast<int>(moments.size());
}

}  // namespace app
