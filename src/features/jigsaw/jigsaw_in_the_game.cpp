// Where the jigsaw joins the game: what comes by itself at home, its button, its tokens and its cheats.

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "features/jigsaw/jigsaw_meta_flow.h"
#include "features/jigsaw/jigsaw_tracking.h"
#include "features/shop/tokens/leftover_exchange.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "kit/flows.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/late_prizes.h"
#include "kit/waits.h"
#include "liveops/event_items.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/stake_icon.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "session/level_feature.h"

namespace jigsaw {
namespace {

using economy::GameFeature;
using economy::SingleReward;

constexpr auto tokenItem = rules::ItemType::ZuradiZorodJigsawToken;
constexpr auto tokenReward = economy::RewardType::ZuradiZorodJigsawToken;

// No setting turns it off.
constexpr bool isExchanged = true;

bool IsExchangeOwed() {
  return economy::FindOwed(owedExchange).has_value();
}

// Spends the whole balance as the mark of settling the note. The value() needs a note to be there,
// so IsExchangeOwed has to be asked first.
void TakeTheLeftovers() {
  const auto context = economy::TransactionContext::CreateContext(GameFeature::ZuradiZorod, "tokens_converted",
                                                                  "ZuradiZorod token replacement");
  economy::Settle(economy::FindOwed(owedExchange).value(), [&context] {
    std::ignore = economy::Spend({{tokenItem, GetTokenBalance()}}, context, economy::noMark);
  });
}

// Each occurrence has its own, as soon as the last one's are exchanged.
void BringItsTokens() {
  const auto exchange = economy::FindOwed(owedExchange);
  // A note without tokens has nothing to exchange. It is settled here, or the check below would go
  // on holding back the tokens of the running occurrence.
  if (exchange && GetTokenBalance() == 0) economy::Settle(*exchange, economy::noMark);
  const Model model = ZuradiZorodModel::CurrentModel();
  // TakeTheLeftovers spends the whole balance, so tokens brought while the old note stands would
  // be swept away with the old ones.
  if (!model || IsExchangeOwed()) return;
  liveops::BringItems(*model, {tokenItem},
                      economy::TransactionContext::CreateContext(GameFeature::ZuradiZorod, "tokens_kept", {}));
}

// Lets the gift open by itself. An owed exchange holds it back, because the gift's tokens would
// join a balance that is about to be taken whole, and a running or booked tutorial goes first.
bool CanPresentFreebieNow() {
  const auto model = ZuradiZorodModel::CurrentModel();
  if (!model || model->Record().HasSeenEventBeginsPopup() || IsExchangeOwed()) return false;
  return !Services::Tutorials().IsAnyTutorialRunning() && !Services::Tutorials().HasBookedTutorial();
}

}  // namespace

// Tokens that could no longer be spent turn into something else on their way to the player.
class ZuradiZorodTokenRewardProvider final : public economy::IRewardProvider {
 private:
  // Tokens are of no use when no occurrence runs, but also when one still runs with all its
  // puzzles complete and paid.
  bool CanReplaceReward(economy::RewardType type) const override {
    return type == tokenReward && !ZuradiZorodModel::AreTokensSpendable();
  }

  SingleReward ReplaceReward(const SingleReward& /*reward*/) override {
    return Settings::Economy().zuradiZorodTokenReplacementReward;
  }
};

// All that needs no model, or outlasts one.
class JigsawService final : public framework::StartingService,
                            public framework::ITickable,
                            public virtual base::IDisposable,
                            private session::LevelFeature,
                            private rewards::LoseFeature {
 public:
  JigsawService() : LevelFeature(230), LoseFeature(rewards::LosePlace::ZuradiZorod) {}

  // Opens the flow for a tap on the button, or does nothing while an earlier visit or the free
  // gift's own flow isn't over.
  void Visit(const ZuradiZorodModel& model) {
    if (!visit.IsDone() || freeGift.IsInProgress()) return;
    framework::Log::Info("[ZuradiZorod] TryTriggerMetaFlow");
    const auto flow = std::make_shared<ZuradiZorodMetaFlow>();
    // Kept before the flow is queued, so a second tap is dropped even while the first visit still
    // waits its turn.
    visit = flow->Completion();
    auto& queue = Services::GetService<framework::IActionQueue>();
    // The lesson waits for the info popup that this visit brings up, so the flow starts at once
    // and not behind others in the queue.
    if (model.IsTutorialFlowActive) {
      queue.Execute(ZuradiZorodMetaFlow::Priority, flow);
    } else {
      queue.Enqueue(ZuradiZorodMetaFlow::Priority, flow);
    }
  }

  void Tick() override {
    // The next occurrence may begin in a level, whose win then pays its tokens.
    if (kit::IsAtHome() || scenes::OSceneManager::IsInCore()) BringItsTokens();
    latePrizes.Check();
    exchange.Check();
    freeGift.Check();
  }

  void Dispose() override {
    // The pointer is null until Start has registered the provider and again after the first
    // Dispose, so an early or repeated call removes nothing.
    if (rewardsService) std::exchange(rewardsService, nullptr)->RemoveProvider(provider);
  }

 private:
  base::Routine Start() override {
    co_yield kit::WaitForThePlayer();
    rewardsService = &Services::Rewards();
    rewardsService->AddProvider(provider);
  }

  void AddWinTokens(session::EndGameData& data, int32_t multiplier) const override {
    if (!ZuradiZorodModel::AreTokensSpendable()) return;
    // AreTokensSpendable has just shown that there is a model to dereference. With 2 tokens a
    // level and a multiplier of 3, the win holds 6.
    session::SetReward(data.LevelWonRewards, tokenReward,
                       ZuradiZorodModel::CurrentModel()->Config().TokensPerLevel() * multiplier);
  }

  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override {
    // Read back from the win rewards that AddWinTokens fills, not worked out again, so a
    // multiplier is already in it.
    const int32_t tokens = session::AmountOf(data.LevelWonRewards, tokenReward);
    if (tokens == 0 || !ZuradiZorodModel::AreTokensSpendable()) return {};
    return rewards::Loss{.reward = SingleReward(tokenReward, tokens)};
  }

  ZuradiZorodTokenRewardProvider provider;
  economy::IRewardsService* rewardsService = nullptr;
  base::Task<> visit;
  kit::LatePrizes latePrizes{GameFeature::ZuradiZorod, owedPrize};
  shop::LeftoverExchange exchange{tokenItem, GameFeature::ZuradiZorod, isExchanged, &IsExchangeOwed, &TakeTheLeftovers};
  // This flow isn't kept in visit, which is why Visit asks freeGift as well.
  kit::HomeFlow freeGift{ZuradiZorodMetaFlow::Priority, &CanPresentFreebieNow,
                         [] { return std::make_shared<ZuradiZorodMetaFlow>(); }};
};

class ZuradiZorodWidget final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const auto model = ZuradiZorodModel::CurrentModel();
    if (!model) return {};
    const bool hasTakenTheGift = model->Record().HasSeenEventBeginsPopup();
    // Before the gift has been shown in this run there is no look to give. Once OfferTheFreeGift
    // has opened it, the button stays, so a gift closed unclaimed can still be taken.
    if (!hasTakenTheGift && !model->IsFreebieRevealed) return {};
    return Look{.timeLeft = model->Countdown(),
                .hasNews = !hasTakenTheGift || model->CanAffordAPiece() || model->FindUnpaidPuzzle()};
  }

  void OnPressed() override {
    tracking::Tapped(telemetry::GuiPlace::MetaScreen, telemetry::GuiElement::ZuradiZorodWidgetButton);
    Services::GetService<JigsawService>().Visit(*ZuradiZorodModel::CurrentModel());
  }
};
COMPONENT(ZuradiZorodWidget);

namespace {

const framework::ServiceGroup services("jigsaw", [](framework::Registration& game) { game.Add<JigsawService>(); });

const kit::HomeWidget button(kit::HomePlace::Jigsaw, "jigsaw/jigsaw_button");

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::Jigsaw, []() -> std::optional<economy::RewardType> {
  return ZuradiZorodModel::AreTokensSpendable() ? std::optional(tokenReward) : std::nullopt;
});

void SetTokens(int32_t balance) {
  const auto context = economy::TransactionContext::CreateCheatsContext();
  Services::Inventory().Item(tokenItem).SetBalance(balance, &context);
}

// Buys the covered pieces through the open popup, so each goes the normal way through PlayPuzzle
// and BuyPiece. Does nothing without an open puzzle or a running occurrence.
base::Task<> CompleteCurrentPuzzle() {
  const auto popup = ui::PopupManager::Instance().Find<ZuradiZorodJigsawPopup>();
  const Model model = ZuradiZorodModel::CurrentModel();
  if (!popup || !model) co_return;
  const int32_t puzzle = popup->PuzzleIndex();
  popup->CheatSpeedMultiplier = 0.05f;
  for (int32_t piece = 0; piece < model->Puzzle(puzzle).pieceCount; ++piece) {
    if (model->Record().IsPieceUnlocked(puzzle, piece)) continue;
    // Adds just the price of this piece. With 3 tokens and a price of 5 the balance becomes 8, and
    // falls back to 3 once the piece is bought.
    SetTokens(GetTokenBalance() + model->Puzzle(puzzle).pieceCosts[piece]);
    popup->Choose({Choice::Kind::Piece, piece});
    co_await engine::Frames::Delay(0.1f, popup->Life());
  }
  // The popup may have closed during the waits, so it is asked for again before its speed is
  // reset.
  if (popup) popup->CheatSpeedMultiplier = 1;
}

const framework::CommandSet cheats("ZuradiZorodCheats", framework::CommandScope::Home, [](auto& add) {
  add.Group("Jigsaw");
  add.Button("Add Token", [] { SetTokens(GetTokenBalance() + 1); });
  add.Button("Add Thousand Tokens", [] { SetTokens(GetTokenBalance() + 1000); });
  add.Button("Clear Tokens", [] { SetTokens(0); });
  add.Button("Complete Current Puzzle", [] { CompleteCurrentPuzzle().Forget(); }).ClosesConsole();
});

}  // namespace
}  // namespace jigsaw
