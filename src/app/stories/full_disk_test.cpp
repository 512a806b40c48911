#include <gmock/gmock.h>

#include "app/start_up/start_failure.h"
#include "app/testing/scripted_player.h"
#include "app/testing/write_watcher.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/level_events.h"
#include "economy/payments/payments.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/widgets/button.h"
#include "framework/persistence/disk_reserve.h"
#include "framework/persistence/replaced_files.h"
#include "framework/testing/small_disk.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using engine::Files;
using framework::DiskReserve;
using framework::SmallDisk;
using rules::ItemType;

// Reads the news at once, wherever it comes up.
int timesTold = 0;
const engine::PhaseHook readTheNews(engine::Phase::Input, [] {
  const auto popup = ui::PopupManager::Instance().Find<ui::GenericButtonPopup>();
  if (!popup || popup->IsClosingInProgress() || !ScreenReader::Sees("Your disk is full")) return;
  popup->Owner().FirstBelow<engine::Button>()->Click();
  ++timesTold;
});

class FullDisk : public Story {
 protected:
  FullDisk() {
    if (!*SmallDisk::Obstacle()) disk.emplace(Folder(), 96);
  }
  ~FullDisk() override {
    Quit();
    disk.reset();
  }
  void SetUp() override {
    timesTold = 0;
    if (!disk) GTEST_SKIP() << SmallDisk::Obstacle();
  }

  void ExpectNoStart(const std::string& reason) {
    BeginLaunch();
    EXPECT_EQ(engine::App::ExitCode(), EXIT_FAILURE);
    EXPECT_EQ(StartFailure::Text(), reason);
    Quit();
    StartFailure::Show();
    Step(2);
    EXPECT_TRUE(Sees("Ostrel cannot start"));
  }

  std::optional<SmallDisk> disk;
};

TEST_F(FullDisk, TheLevelInPlayCountsAndTheNextWaitsForRoom) {
  StartAtHome(14);
  PlayTheNextLevel();
  const int64_t coins = Coins();
  disk->Fill();
  PlayToTheWin();
  CollectTheRewards();
  EXPECT_EQ(LevelOrdinal(), 15);
  EXPECT_GT(Coins(), coins);

  Run(5);
  EXPECT_EQ(timesTold, 1);
  Tap("Play/PlayButton");
  Run(1);
  EXPECT_EQ(timesTold, 2);
  disk->MakeRoom();
  PlayTheNextLevel();
}

TEST_F(FullDisk, AStartThatCouldNotSaveNamesTheCause) {
  StartAtHome(14);
  Quit();
  disk->Fill();
  ExpectNoStart("The disk is full. Make some room and start again. Your game is safe.");
  disk->MakeRoom();
  disk->Protect(true);
  ExpectNoStart("Ostrel may not write to " + Files::DataPath().string() + ". Your game is safe.");
  disk->Protect(false);
  Launch();
  EXPECT_EQ(LevelOrdinal(), 14);
}

enum class Ending { RoomBeforeTheEnd, RoomAfterTheEnd, NotEvenTheReserve };

// The disk is full from each write on in turn. They are counted where a save has been replaced or an item has changed.
class LongDisk : public FullDisk, public testing::WithParamInterface<int> {
 protected:
  using Standing = std::vector<int64_t>;
  static constexpr int shares = 16;

  // With what is paid already, and has yet to change hands.
  static Standing NowOrSoon() {
    Standing standing{LevelOrdinal()};
    for (const ItemType item : items) standing.push_back(economy::BalanceAfterPayments(item));
    return standing;
  }
  static Standing Now() {
    Standing standing{LevelOrdinal()};
    for (const ItemType item : items) standing.push_back(Owned(item));
    return standing;
  }

  void CountAWrite() {
    if (++writes < fullAfter || (writes > fullAfter && ending != Ending::NotEvenTheReserve)) return;
    if (ending == Ending::NotEvenTheReserve) DiskReserve::MakeRoom();
    disk->Fill();
  }

  // From the tap on Play, which pays for the level, to home.
  void PlayALevel() {
    OpenThePlayPopup();
    writes = 0;
    timesTold = 0;
    framework::IEventBus& bus = Services::EventBus();
    const base::Subscription saves = framework::AfterEachReplacedFile([this] { CountAWrite(); });
    const base::Subscription changes = bus.Listen<economy::InventoryItemUpdatedEvent>([this] { CountAWrite(); });
    const base::Subscription start = bus.Listen<session::GameStartEvent>([this] { atTheStart = NowOrSoon(); });
    const base::Subscription end = bus.Listen<session::GameEndEvent>([this] { atTheWin = NowOrSoon(); });
    Tap("StartButton");
    WaitForTheDeal();
    PlayToTheWin();
    CollectTheRewards();
    Run(2);
  }

  void FillTheDiskAfter(int write, Ending chosen) {
    SCOPED_TRACE(testing::Message() << "Full after write " << write << ", ending " << static_cast<int>(chosen));
    fullAfter = write;
    ending = chosen;
    home->Restore();
    Launch();
    // A developer's build shows each refusal.
    if (auto* watcher = Services::TryGetService<ui::ErrorPopupWatcherService>()) watcher->Deactivate();
    const Standing before = Now();
    PlayALevel();
    EXPECT_EQ(timesTold, DiskReserve::IsDiskFull() ? 1 : 0);
    if (ending != Ending::RoomBeforeTheEnd) Quit();
    disk->MakeRoom();
    if (ending == Ending::RoomBeforeTheEnd) {
      Run(2);
    } else {
      Launch();
    }
    if (ending == Ending::NotEvenTheReserve) {
      EXPECT_THAT(Now(), testing::AnyOf(before, atTheStart, atTheWin));
    } else {
      EXPECT_EQ(Now(), atTheWin);
    }
    Quit();
    TakeErrors();
  }

  std::optional<Moment> home;
  int writes = 0;
  int fullAfter = std::numeric_limits<int>::max();
  Ending ending = Ending::RoomBeforeTheEnd;
  Standing atTheStart;
  Standing atTheWin;

 private:
  static constexpr std::array items{ItemType::Coins, ItemType::Lightning, ItemType::Stars, ItemType::Dices};
};

TEST_P(LongDisk, AWinCountsWholeOrNotAtAll) {
  StartAtHome(47, {.features = {"dice"}, .date = base::DateTime::Utc(2026, 1, 6, 12)});
  Quit();
  home = WriteWatcher().Moments().front();
  Launch();
  PlayALevel();
  EXPECT_EQ(Now(), atTheWin);
  const int all = writes;
  Quit();
  ASSERT_GT(all, 20);
  for (int write = 1 + GetParam(); write <= all && !HasFailure(); write += shares) {
    for (const Ending each : {Ending::RoomBeforeTheEnd, Ending::RoomAfterTheEnd, Ending::NotEvenTheReserve}) {
      FillTheDiskAfter(write, each);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, LongDisk, testing::Range(0, 16), testing::PrintToStringParamName());

}  // namespace
}  // namespace app
