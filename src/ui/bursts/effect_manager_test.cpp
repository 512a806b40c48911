/*
 * Checks bursts from launch to landing: particle counts, balances, labels, sounds, notifications
 * and template choice. The fixture builds a small scene with a UI camera and a real header over an
 * inventory that starts at 100 coins. A typical case credits the real balance, launches a burst,
 * runs time forward and compares the shown balance and label before, at and after the first
 * arrival.
 */
#include "ui/bursts/effect_manager.h"

#include <gmock/gmock.h>

#include "contracts/audio/testing/heard_cues.h"
#include "contracts/economy/testing/test_inventory.h"
#include "engine/canvas/canvas.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/testing/game_fixture.h"
#include "ui/bursts/cloud_burst_effect.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"
#include "ui/header/notifications.h"

namespace ui {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr Vec3 start{800, 300, 0};

// The members below are initialised before this constructor's body, in their order of declaration,
// so the services are in the context and the scene stands by the time the header is initialised.
struct BurstTest : engine_support::GameTest {
  BurstTest() {
    coins.SetBalance(100, nullptr);
    header->Init(context);
  }

  std::string Shown() const { return view->Label()->Text(); }
  bool Sparkles() const { return header->CoinsVFX()->IsActive(); }
  int Notifications() const { return scene->FirstBelow<CoreUINotificationController>()->ActiveNotificationCount(); }
  void RunToFirstArrival(const IBurst& burst) {
    ASSERT_TRUE(RunUntil([&] { return burst.DidFirstParticleReachedEndPoint(); }));
  }

  audio::HeardCues& heard = audio::HeardCues::AddTo(context);
  economy::IInventoryService& inventory = context.Add<economy::IInventoryService, economy::TestInventory>();
  rules::IInventoryItem& coins = inventory.GetCoins();
  Ref<SceneObject> scene = Build(R"(Scene world
  Eye position=0,0,-50 +Camera +UICameraController cam=.
  Hud rect +Canvas camera=Eye
    Header : kit/header)");
  Ref<HeaderController> header = scene->FirstBelow<HeaderController>();
  Ref<CurrencyView> view = header->CoinsView();
  rules::ItemTransactionContext reason;
};

// A target at a fixed place, for boosters that do not fly to the header.
struct Slot : ICollectionTarget {
  Vec3 CollectionPosition() const override { return {100, 100, 0}; }
  Ref<UiTransform> UiRect() const override { return {}; }
  Ref<SceneObject> VFX() const override { return {}; }
};

TEST(EffectManager, TheCountOfParticlesLevelsOff) {
  // 101 still gives 50, because 1 * 150 / 900 rounds down to 0. The value 1 << 40 does not fit an
  // int and must be caught before the cast, and -3 must come back unchanged.
  const std::map<int64_t, int> cases = {{5, 5},    {10, 10},   {40, 23},    {55, 30},         {100, 50},
                                        {101, 50}, {550, 125}, {1000, 200}, {1LL << 40, 200}, {-3, -3}};
  for (const auto& [amount, count] : cases)
    EXPECT_EQ(EffectManager::GetParticlesAmountForCurrencyAmount(amount), count);
}

TEST_F(BurstTest, TheShownBalanceFollowsAtTheFirstArrivalAndEndsAtTheRealOne) {
  // Just the real balance grows here; the shown one stays at 100 until a particle lands.
  coins.RealBalanceAdd(2500, reason);
  const IBurst burst = EffectManager::ShowBurst(rules::Coins{2500}, start, true);
  // Stops 0.02 seconds short of the earliest possible arrival, when nothing but the start cue may
  // have happened.
  Run(CloudBurstEffect::GetMinDuration(Settings::RewardPresentation().coinBurstSettings) - 0.02f);
  EXPECT_EQ(coins.VisualizedBalance(), 100u);
  EXPECT_EQ(Shown(), "100");
  EXPECT_THAT(heard.cues, ElementsAre("PLAY_COIN_BURST_START"));

  RunToFirstArrival(burst);
  EXPECT_EQ(coins.VisualizedBalance(), 2600u);
  // The balance has jumped to 2600 but the label is still counting towards it, so it shows neither
  // the old number nor the final one.
  EXPECT_THAT(Shown(), testing::AllOf(testing::Ne("100"), testing::Ne("2,600")));
  EXPECT_TRUE(Sparkles());
  EXPECT_EQ(Notifications(), 1);
  EXPECT_FALSE(burst.IsDone());

  Run(2);
  EXPECT_TRUE(burst.IsSuccess());
  EXPECT_EQ(Shown(), "2,600");
  EXPECT_EQ(coins.VisualizedBalance(), coins.RealBalance());
  EXPECT_FALSE(Sparkles());
  EXPECT_EQ(Notifications(), 0);
  EXPECT_EQ(view->Place().LocalScale(), Vec3(1));
  EXPECT_THAT(heard.cues, ElementsAre("PLAY_COIN_BURST_START", "PLAY_COIN_BURST_END"));
}

TEST_F(BurstTest, AnAmountFloatsWhateverBecomesOfThePicturesOfOtherRewards) {
  auto& visuals = Settings::RewardPresentation().rewardPopupVisualSettings.RewardVisualDateByRewardType;
  const auto setPicture = [&](economy::RewardType type, const char* path) {
    visuals[type].SpritePath = framework::AssetPath(path);
  };
  // A broken picture for another reward must not matter to a coin notification: the single error
  // taken at the end comes from the coin picture.
  setPicture(economy::RewardType::Undo, "missing");
  view->ShowNotification(5);
  EXPECT_EQ(Notifications(), 1);

  setPicture(economy::RewardType::Coins, "missing");
  view->ShowNotification(5);
  EXPECT_EQ(Notifications(), 1);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("missing")));
}

TEST_F(BurstTest, TheShownBalanceNeverPassesTheRealOne) {
  coins.RealBalanceAdd(500, reason);
  EffectManager::ShowBurst(rules::Coins{500}, start);
  // The sync brings the shown balance to 600 during the flight, and the credit of 30 makes the
  // real one 630. The arrival may therefore add just 30 of its 500, where adding them all would
  // show 1,100.
  coins.SyncRealAndVisualizedBalance();
  coins.RealBalanceAdd(30, reason);
  Run(3);
  EXPECT_EQ(Shown(), "630");
}

TEST_F(BurstTest, AParticleLandsOnTheIconAsTheUiCameraSeesIt) {
  Step();
  std::string order;
  const IBurst burst = EffectManager::ShowCoinBurst(1, header->Place().ParentPlace()->Position());
  // The callbacks are attached in the reverse of the expected order, which shows that the order
  // comes from the burst and not from registration.
  burst.OnFinished([&] { order += "end"; }).OnParticleFinished([&] { order += "each "; });
  burst.OnFirstParticleFinished([&] { order += "first "; });
  const auto effect = SceneObject::FindFirst<CloudBurstEffect>();
  Vec3 last{};
  // The position is read before each step, so the last one kept belongs to the frame before
  // landing; hence the tolerance of 3 below. A burst of 1 has a single particle, so index 0 is
  // valid until the burst is done.
  for (; !burst.IsDone(); Step()) last = effect->Place().ToWorld(burst->ActiveParticles()[0].Position);
  const Vec2 icon = scene->FirstBelow<Camera>()->WorldToScreen(view->Icon()->Place().Position());
  EXPECT_LT(glm::distance(Vec2(last), icon), 3);
  EXPECT_EQ(order, "first each end");
  EXPECT_FALSE(effect->IsEnabled());
}

TEST_F(BurstTest, BalancesCatchUpEvenWhenTheHeaderIsGone) {
  coins.RealBalanceAdd(40, reason);
  inventory.GetStars().RealBalanceAdd(30, reason);
  EffectManager::ShowBurst(rules::Coins{40}, start);
  // This scene has no collection point for stars, so a warning is given, yet the burst still
  // flies.
  EXPECT_EQ(EffectManager::ShowBurst(rules::Stars{30}, start).TotalParticlesCount(), 30);
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("Stars does not have a burst collector in scene")));
  rules::IInventoryItem& energy = inventory.Item(rules::CurrencyType::Energy);
  energy.RealBalanceAdd(20, reason);
  EffectManager::ShowBurst(rules::Energy{20}, start);
  EXPECT_EQ(energy.VisualizedBalance(), 0u);
  // The effects live in a container of their own outside this scene, so the bursts go on and their
  // balance callbacks still run.
  scene->Destroy();
  Run(2);
  EXPECT_EQ(energy.VisualizedBalance(), 20u);
  EXPECT_EQ(coins.VisualizedBalance(), 140u);
  EXPECT_EQ(inventory.GetStars().VisualizedBalance(), 30u);
}

TEST_F(BurstTest, CoinsAreCountedIntoACustomViewAsTheyLand) {
  // Nothing may be credited by the rejected call: the real balance below is 140, which is 100 plus
  // the 40 of the second call alone.
  EXPECT_THROW(CoinBurstHelper::GiveCoinsWithBurstToCustomCoinsView(0, start, view, reason), base::ArgumentError);
  const IBurst burst = CoinBurstHelper::GiveCoinsWithBurstToCustomCoinsView(40, start, view, reason);
  EXPECT_EQ(coins.RealBalance(), 140u);
  for (; !burst.IsDone(); Step()) {
    // 40 coins make 23 particles worth 1 coin each, so the label is 100 plus the number landed.
    // With 20 still flying it reads 103, and the remaining 17 coins come with the finish.
    ASSERT_EQ(Shown(), std::to_string(100 + 23 - burst.ActiveParticlesCount()));
    ASSERT_EQ(Notifications(), 0);
  }
  EXPECT_EQ(Shown(), "140");
  EXPECT_EQ(coins.VisualizedBalance(), 140u);
  EXPECT_EQ(Notifications(), 1);
  // The burst has already released its one block, so a further release is an error.
  EXPECT_THROW(view->UnblockOnce(), base::InvalidOperationError);
}

TEST_F(BurstTest, ABoosterWithoutSoundsFliesSilently) {
  const IBurst burst = EffectManager::ShowBoosterBurst(2, start, rules::ItemType::WildCard, Slot());
  Run(2);
  EXPECT_TRUE(burst.IsSuccess());
  EXPECT_THAT(heard.cues, ElementsAre());
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("No audio for itemType WildCard")));
  EffectManager::ShowBoosterBurst(2, start, rules::ItemType::Dices, Slot());
  EXPECT_THAT(heard.cues, ElementsAre("PLAY_DICE_ROLL_START"));
  EXPECT_THROW(EffectManager::ShowCoinBurst(0, start), base::ArgumentOutOfRangeError);
  // Sticker tokens have no case in ShowBurst's switch and end in its default.
  EXPECT_THROW(EffectManager::ShowBurst({1, rules::CurrencyType::StickerToken}, start), base::ArgumentOutOfRangeError);
}

TEST_F(BurstTest, EveryKindHasItsTemplateAndARestartForgetsRegistrations) {
  for (const BurstType type : base::ValuesOf<BurstType>()) {
    EXPECT_TRUE(Assets::Get<CloudBurstEffect>(EffectManager::GetBurstPath(type)));
  }
  EXPECT_THAT(CheckAssets("templates/bursts"), testing::IsEmpty());
  EffectManager::RegisterBurst(BurstType::StickerTokens, "own");
  // Coins do not accept a template from a feature, so this registration has no effect on the path.
  EffectManager::RegisterBurst(BurstType::Coins, "own");
  EXPECT_EQ(EffectManager::GetBurstPath(BurstType::StickerTokens), "own");
  EXPECT_EQ(EffectManager::GetBurstPath(BurstType::Coins), "CoinBurstEffect");
  // Creates the container, without which Destroy would return early and keep the registrations.
  EffectManager::ShowParticleBurst(ParticleBurstType::StockPileCardReward, {}, noRotation);
  EffectManager::Destroy();
  EXPECT_EQ(EffectManager::GetBurstPath(BurstType::StickerTokens), "FallbackBurstEffect");
}

TEST_F(BurstTest, ACounterJumpsSmallChangesAndNeverEndsOnAStaleNumber) {
  int changes = 0;
  context.Subscribe<MetaTopBarValueUpdatedEvent>([&] { ++changes; });
  view->SetAmount(100);
  // A change of 2 shows at once, with no time run in between.
  coins.Add(2, reason);
  EXPECT_EQ(Shown(), "102");
  EXPECT_EQ(changes, 1);

  // Two opposite changes in a row must settle on the starting number, not on one from halfway.
  coins.Add(10, reason);
  coins.Remove(10, reason);
  Run(2);
  EXPECT_EQ(Shown(), "102");

  coins.Add(500, reason);
  Step(5);
  // Switching the scene off cuts the counting short, and the label must then hold the final 102 +
  // 500.
  scene->SetActive(false);
  EXPECT_EQ(Shown(), "602");
}

}  // namespace
}  // namespace ui
