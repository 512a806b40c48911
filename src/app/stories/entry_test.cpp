#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "levels/data/level_data.h"
#include "levels/ftue_service.h"
#include "rewards/boosters/booster_button.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/play/entry_cost_controller.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "scenes/scene_manager.h"
#include "ui/formatting/item_format.h"

namespace app {
namespace {

using levels::Admittance;
using rewards::PlayPopupController;
using rules::ItemType;
using testing::ElementsAre;

constexpr ItemType bomb = ItemType::ColorBombPreGameBooster;
constexpr ItemType ufo = ItemType::UfoPreGameBooster;
constexpr ItemType plusTwo = ItemType::Plus2PreGameBooster;

struct Stake : rewards::PlayFeature {
  Stake() : PlayFeature(rewards::PlayPlace::Betup) {}
  std::optional<rewards::BetupTier> StartingTier(Popup) override { return tier; }

  rewards::BetupTier tier;
};

class Entry : public Story {
 protected:
  static int64_t Fee() { return Services::CurrentLevelProgression().LevelEntryFee().Amount(); }
  static int64_t PriceOf(ItemType booster) { return Services::BoosterService().GetCost(booster).Amount(); }
  static int64_t ShownCoins() { return Services::Inventory().GetCoins().VisualizedBalance(); }
  static bool SeesCoins(int64_t amount) { return Sees(ui::Format(ItemType::Coins, amount)); }
  static void Activate(ItemType booster) {
    Services::TimeLimitedBoostersService().ActivateOrExtend(booster, 1, rules::ItemTransactionContext::Empty());
  }

  // Presses the button, and answers what the level would be started with.
  static levels::StartingGameOptions Accept(const engine::Ref<PlayPopupController>& popup) {
    Tap("StartButton");
    Await("the popup's answer", [&] { return popup->Status().has_value(); });
    return popup->Options();
  }
  // The popup as the home screen opens it, but leading nowhere.
  static engine::Ref<PlayPopupController> OpenAlone() {
    WaitForNoPopup();
    const auto popup = PlayPopupController::Open(rules::LevelType{});
    popup->Init({});
    return popup;
  }
};

TEST_F(Entry, ThePlayerPaysTakesABoosterWinsAndSeesTheCoinsLand) {
  StartAtHome(26, {.coins = 9'000});
  session::GameStartEvent started;
  std::shared_ptr<session::EndGameData> won;
  const auto starts = Services::EventBus().Listen<session::GameStartEvent>([&](const auto& event) { started = event; });
  const auto ends = Services::EventBus().Listen<session::GameEndEvent>([&](const auto& event) { won = event.Data; });
  const int64_t left = 9'000 - PriceOf(bomb) - Fee();

  OpenThePlayPopup();
  Tap("ColorBombBooster/Plate");
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_THAT(started.PregameBoosters, ElementsAre(bomb));
  EXPECT_EQ(started.Admittance, Admittance::EntryFee);
  EXPECT_EQ(Owned(bomb), 0);
  EXPECT_EQ(Coins(), left);
  EXPECT_TRUE(SeesCoins(left));

  Give(ItemType::ExtraCards, 40);
  PlayToTheWin();
  Tap("CollectButton");
  Await("the home screen", IsAtHome);
  const int64_t total = left + won->LevelWonCoins();
  EXPECT_EQ(Coins(), total);
  WaitToSee(ui::Format(ItemType::Coins, left));
  EXPECT_EQ(ShownCoins(), left);

  Await("the counter to rise", [&] { return ShownCoins() > left; });
  WaitForNoPopup();
  WaitToSee(ui::Format(ItemType::Coins, total));
  EXPECT_EQ(ShownCoins(), total);
  EXPECT_EQ(Coins(), total);
  EXPECT_EQ(Services::Inventory().GetEnergy().VisualizedBalance(), Owned(ItemType::Lightning));
  EXPECT_EQ(LevelOrdinal(), 27);
}

TEST_F(Entry, AFreeEntryStandsForOneFeeOfTheStake) {
  const struct {
    Admittance admittance;
    int32_t multiplier;
    int64_t fees;
    int64_t tickets;
  } cases[] = {{Admittance::EntryFee, 3, 3, 0},
               {Admittance::FreeEntryTicket, 1, 0, 1},
               {Admittance::FreeEntryTicket, 2, 1, 1},
               {Admittance::TimeLimitedFreeEntry, 1, 0, 0},
               {Admittance::TimeLimitedFreeEntry, 3, 2, 0}};
  Stake stake;
  StartAtHome(26);
  for (const auto& entry : cases) {
    SCOPED_TRACE(base::TextOf(entry.admittance) + std::to_string(entry.multiplier));
    const uint32_t tickets = entry.admittance == Admittance::EntryFee ? 0 : 5;
    Give(ItemType::FreeEntry, tickets);
    stake.tier.multiplier = entry.multiplier;
    const int64_t coins = Coins();
    const auto popup = OpenAlone();
    if (entry.admittance == Admittance::TimeLimitedFreeEntry) Activate(ItemType::FreeEntryTLB1);
    const auto cost = popup->Owner().FirstBelow<rewards::EntryCostController>()->Owner().Below<engine::Label>().back();
    EXPECT_EQ(cost->Owner().Name() == "Cost" ? std::stoi(cost->Text()) : 0, entry.fees * Fee());
    EXPECT_EQ(Accept(popup).Admittance, entry.admittance);
    EXPECT_EQ(coins - Coins(), entry.fees * Fee());
    EXPECT_EQ(tickets - Owned(ItemType::FreeEntry), entry.tickets);
  }
}

TEST_F(Entry, ABoosterIsTakenByATapOnTheLowerHalfOfItsPrice) {
  StartAtHome(26);
  const auto popup = OpenAlone();
  const auto slot = engine::SceneObject::FindNamed("ColorBombBooster");
  Await("its price", [&] { return CanTap("ColorBombBooster/Plate") && slot->Find("Price")->IsActive(); });
  const engine::Rect price = engine::UiTransform::Of(*slot->Find("Price")).ScreenBox();
  engine::Finger::Tap({price.Center().x, price.y + price.height / 4});
  EXPECT_THAT(Accept(popup).Boosters, ElementsAre(bomb));
}

TEST_F(Entry, AnUnlimitedBoosterCostsNothingAndAnOwnedOneGoesOnlyIfChosen) {
  StartAtHome(72, {.items = {{bomb, 2}, {ufo, 2}, {plusTwo, 120}}});
  const auto popup = OpenAlone();
  Activate(ItemType::UfoTLB1);
  EXPECT_EQ(popup->Ufo()->State(), "SelectedTLB");
  EXPECT_TRUE(Sees("99+"));
  for (const char* slot : {"Plus2Booster/Plate", "ColorBombBooster/Plate", "ColorBombBooster/Plate"}) Tap(slot);

  EXPECT_THAT(Accept(popup).Boosters, ElementsAre(ufo, plusTwo));
  EXPECT_THAT((std::array{Owned(bomb), Owned(ufo), Owned(plusTwo)}), ElementsAre(2, 2, 119));
  EXPECT_EQ(OpenAlone()->Plus2()->State(), "AvailableUSE");
}

TEST_F(Entry, ABoosterThatComesWhileThePopupStandsIsTakenAndNotBought) {
  StartAtHome(72, {.coins = 9'000});
  const auto popup = OpenAlone();
  Tap("UfoBooster/Plate");
  const int64_t left = Coins();
  for (const ItemType booster : {bomb, ufo}) Give(booster, 15);
  Tap("ColorBombBooster/Plate");
  EXPECT_EQ(Coins(), left);
  EXPECT_THAT((std::array{popup->ColorBomb()->State(), popup->Ufo()->State(), popup->Plus2()->State()}),
              ElementsAre("Selected", "Selected", "AvailableBUY"));
}

TEST_F(Entry, ADoubleClickOnABoosterBuysItLeavesItAtHomeOrTakesItAlong) {
  StartAtHome(26);
  const auto popup = OpenAlone();
  for (const char* state : {"Selected", "AvailableUSE", "Selected"}) {
    Tap("ColorBombBooster/Plate");
    // The frame in which the coins go may be a long one.
    engine::Loop::Step(1.5f);
    engine::Finger::Tap(engine::Input::Position());
    EXPECT_EQ(popup->ColorBomb()->State(), state);
    Run(0.5f);
  }
}

TEST_F(Entry, ABoosterBoughtAtAnotherStakeIsRefundedEvenAfterARestart) {
  Stake stake;
  stake.tier = {2, {{bomb, 1.5f}}};
  StartAtHome(26, {.coins = 9'000});
  const auto popup = OpenAlone();
  Tap("ColorBombBooster/Plate");
  popup->SetTier(stake.tier);
  EXPECT_EQ(Coins(), 9'000 - 3 * PriceOf(bomb));
  EXPECT_EQ(popup->ColorBomb()->State(), "Selected");

  Kill();
  Launch();
  stake.tier = {3};
  EXPECT_EQ(OpenAlone()->ColorBomb()->State(), "AvailableBUY");
  EXPECT_EQ(Coins(), 9'000);
  EXPECT_EQ(Owned(bomb), 0);
}

TEST_F(Entry, AKillWhileABoosterIsBoughtOrGivenBackLeavesEitherItOrItsPrice) {
  StartAtHome(26, {.coins = 9'000});
  const auto refund = [] { Services::BoosterService().Refund([](const auto&) { return true; }, 0); };
  const auto buyAndGiveBack = [&] {
    Services::BoosterService().Purchase(bomb, Services::BoosterService().GetCost(bomb), 1, 0);
    refund();
  };
  KillAtEveryWrite(buyAndGiveBack, [&] {
    EXPECT_EQ(Coins() + Owned(bomb) * PriceOf(bomb), 9'000);
    refund();
    EXPECT_THAT((std::array{Coins(), Owned(bomb)}), ElementsAre(9'000, 0));
  });
}

TEST_F(Entry, ALockedBoosterSaysWhenItComesAndClosingCostsNothing) {
  StartAtHome(29, {.coins = 9'000, .items = {{ufo, 1}}});
  OpenThePlayPopup();
  WaitToSee("Level 45");
  EXPECT_FALSE(Sees("Level 26"));
  Tap("UfoBooster/Plate");
  WaitToSee("Unlocks at level 45");
  Run(3.1f);
  EXPECT_FALSE(Sees("Unlocks"));

  const auto popup = WaitForPopup<PlayPopupController>();
  const auto play = popup->PlayButton();
  popup->Close(true);
  play->Clicked.Emit();
  EXPECT_EQ(popup->Status(), ui::ConfirmationStatus::Canceled);
  EXPECT_EQ(Coins(), 9'000);
  PlayTheNextLevel();
}

TEST_F(Entry, WhoeverIsLedElsewhereBeforeTheLevelPaysNothing) {
  StartAtHome(26);
  OpenThePlayPopup();
  const int64_t coins = Coins();
  scenes::OSceneManager::LoadMetaAsync();
  EXPECT_FALSE(TapIfThere("StartButton"));
  Await("the popup to go", [] { return !ui::PopupManager::Instance().Find<PlayPopupController>(); });
  EXPECT_EQ(Coins(), coins);

  Accept(OpenAlone());
  EXPECT_LT(Coins(), coins);
  scenes::OSceneManager::LoadMetaAsync();
  Await("the fee to come back", [coins] { return Coins() == coins; });
}

TEST_F(Entry, ARetryThatThePlayerThinksBetterOfLeadsHome) {
  StartInLevel(14);
  const int64_t coins = Coins();
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  Await("the play popup", [] { return CanTap("StartButton"); });
  Tap("CloseButton");
  WaitForHome();
  EXPECT_EQ(Coins(), coins);
  PlayTheNextLevel();
}

TEST_F(Entry, ALevelThatCannotBeDealtGivesBackWhatWasTakenForIt) {
  const auto spoil = [](levels::LevelData& level) { level.Tableau.clear(); };
  StartAtHome(72, {.coins = 9'000, .items = {{bomb, 1}}, .changeLevel = spoil});
  Activate(ItemType::UfoTLB1);
  OpenThePlayPopup();
  Tap("ColorBombBooster/Plate");
  Tap("StartButton");
  Await("the payment", [] { return Coins() < 9'000 && Owned(bomb) == 0; });
  Await("the home screen to be left", [] { return !scenes::OSceneManager::IsInMeta(); });
  WaitForHome();
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("cannot be dealt")));
  EXPECT_THAT((std::array{Coins(), ShownCoins(), Owned(bomb), Owned(ufo)}), ElementsAre(9'000, 9'000, 1, 0));
}

TEST_F(Entry, AKillOnTheWayIntoALevelGivesBackAllThatWasTakenForItAndALaterOneNothing) {
  StartAtHome(72, {.coins = 9'000, .items = {{bomb, 1}}});
  OpenThePlayPopup();
  Tap("ColorBombBooster/Plate");
  const auto holdings = [] { return std::array{Coins(), Owned(bomb)}; };
  const auto pay = [] {
    Tap("StartButton");
    Await("the payment", [] { return Coins() < 9'000; });
  };
  EXPECT_GT(KillAtEveryWrite(pay, [&] { EXPECT_THAT(holdings(), ElementsAre(9'000, 1)); }), 3);

  OpenThePlayPopup();
  Tap("StartButton");
  WaitForTheDeal();
  const int64_t left = Coins();
  EXPECT_LT(left, 9'000);
  Kill();
  Launch();
  EXPECT_EQ(Coins(), left);
}

TEST_F(Entry, ABoosterThatIsBeingIntroducedCannotBePutBack) {
  StartAtHome(26, {.items = {{bomb, 1}}});
  Services::Ftue().SetForcedBoosterSelection(bomb, 26);
  const auto popup = OpenAlone();
  Tap("ColorBombBooster/Plate");
  EXPECT_THAT(Accept(popup).Boosters, ElementsAre(bomb));
  EXPECT_EQ(Owned(bomb), 0);
}

struct FailingAtTheStart final : rewards::PlayFeature {
  FailingAtTheStart() : PlayFeature(rewards::PlayPlace::OnFire) {}
  void OnGameStarting(Popup, int64_t) override { throw base::Error("A feature has failed"); }
};

TEST_F(Entry, AFeatureThatFailsKeepsNobodyWhoHasPaidFromPlaying) {
  const FailingAtTheStart failing;
  StartAtHome(26);
  OpenThePlayPopup();
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("has failed")));
}

TEST_F(Entry, ABonusLevelIsFreeAndLeavesTheBoostersAtHome) {
  StartAtHome(27, {.coins = 0, .items = {{bomb, 1}}});
  Services::BoosterService().UpdateSelection(bomb, true);
  PlayTheNextLevel();
  EXPECT_EQ(Owned(bomb), 1);
}

}  // namespace
}  // namespace app
