/*
 * Runs a visit to the jigsaw as a chain of phases. Execute asks FirstStep where to begin, then
 * lets Begin run a phase and takes the step it returns as the next, until one says Exit. Phases
 * show their screens through the shared field screen and wait for the player in NextChoice. Two
 * notes, returnStep and skipMainOnClose, are left by one phase for a later one, which clears them
 * as it reads them.
 */
#include "features/jigsaw/jigsaw_meta_flow.h"

#include <fmt/core.h>

#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/frames.h"
#include "features/jigsaw/jigsaw_tracking.h"
#include "framework/logging.h"
#include "kit/time_to_look.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/controls/input_blocker.h"

namespace jigsaw {
namespace {

using economy::GameFeature;
using framework::Log;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using Flow = ZuradiZorodMetaFlow;
using Kind = Choice::Kind;

// Claims a bundle and shows it; the task ends when the popup is closed. The mark goes along with
// the claim, so callers record there, and not afterwards, that the reward was given.
base::Task<> HandOut(const economy::RewardBundle& bundle, const rules::ItemTransactionContext& context,
                     const economy::Mark& mark) {
  const rewards::RewardsPopupOptions options{.singleReward = bundle.Rewards.size() == 1};
  return rewards::ClaimAndShow(GameFeature::ZuradiZorod, bundle, context, mark, options).Closed();
}

}  // namespace

base::Task<> Flow::Execute(base::CancelToken token) {
  Log::Info("[ZuradiZorod] Meta flow started.");
  model = ZuradiZorodModel::CurrentModel();
  if (!model) co_return;
  life = token;
  // Raised only after the early return above and lowered by leave however the coroutine ends, so
  // the two stay in balance. After a cancellation the screen is left alone.
  ++model->Mutex;
  const base::Subscription leave([this] {
    --model->Mutex;
    if (!life.IsCancelled()) CloseScreen();
  });
  Step step = FirstStep();
  while (step.phase != Phase::Exit) step = co_await Begin(step);
}

Flow::Step Flow::FirstStep() const {
  if (!model->Record().HasSeenEventBeginsPopup()) return {Phase::EventBegins};
  if (model->IsZuradiZorodCompleted()) return {Phase::Main};
  // An unpaid puzzle goes before the current one. If puzzle 1 is complete but unpaid and 2 is
  // current, the step is Jigsaw with 1, where PlayPuzzle finds nothing to buy and goes on to
  // Reveal. Only the last puzzle, once complete, leads right to its prize.
  const int32_t puzzle = model->FindUnpaidPuzzle().value_or(model->GetCurrentPuzzleIndex());
  return {model->IsLast(puzzle) && model->IsComplete(puzzle) ? Phase::AllJigsawsCompleted : Phase::Jigsaw, puzzle};
}

base::Task<Flow::Step> Flow::Begin(Step step) {
  // Indexed by the value of Phase, so the names must keep the order of that enum.
  constexpr const char* names[] = {"EventBegins",         "Main", "Jigsaw", "JigsawReveal", "JigsawDisplay",
                                   "AllJigsawsCompleted", "Exit"};
  Log::Info(fmt::format("[ZuradiZorod] Begin phase ZuradiZorod{}Phase", names[static_cast<size_t>(step.phase)]));
  switch (step.phase) {
    case Phase::EventBegins:
      return OfferTheFreeGift();
    case Phase::Main:
      return ShowAllPuzzles();
    case Phase::Jigsaw:
      return PlayPuzzle(step.puzzle);
    case Phase::Reveal:
      return RevealPuzzle(step.puzzle);
    case Phase::Display:
      return DisplayPuzzle(step.puzzle);
    case Phase::AllJigsawsCompleted:
      return HandOutTheGrandPrize();
    case Phase::Exit:
      break;
  }
  return base::FromResult(Step{});
}

base::Task<Flow::Step> Flow::OfferTheFreeGift() {
  // Set before the popup opens, so the home button is there even if the player closes the gift
  // without claiming it.
  model->IsFreebieRevealed = true;
  screen = ZuradiZorodEventBeginsPopup::Open(model);
  const Choice choice = co_await NextChoice();
  if (choice.kind != Kind::Claim) co_return Step{};

  tracking::Tapped(GuiPlace::ZuradiZorodFreebiScreen, GuiElement::ZuradiZorodFreebiClaimButton);
  const auto gift = economy::RewardBundle::CreateSingleItemBundle(
      {rules::ItemType::ZuradiZorodJigsawToken, model->Config().InitialTokens()});
  const auto context =
      economy::TransactionContext::CreateContext(GameFeature::ZuradiZorod, "initial_tokens", "initial_tokens");
  const base::Task<> shown = HandOut(gift, context, [this] { model->Record().SetHasSeenEventBeginsPopup(true); });
  tracking::RewardPopupShown(0, false);
  CloseScreen();
  co_await shown.WithCancellation(life);

  // The lesson starts from the home button, so with one pending the visit ends here and the lesson
  // brings the player back. Otherwise the current puzzle opens directly.
  if (!model->IsTutorialPending()) co_return Step{Phase::Jigsaw, model->GetCurrentPuzzleIndex()};
  if (!Services::Tutorials().IsAnyTutorialRunning())
    Services::Tutorials().ForceEnterTutorialState(ZuradiZorodTutorialId);
  co_return Step{};
}

base::Task<Flow::Step> Flow::ShowAllPuzzles() {
  // Taken out at once, so the way back holds for this overview alone. Without one, closing leads
  // to Step{}, which is Exit.
  const std::optional<Step> back = std::exchange(returnStep, std::nullopt);
  CloseScreen();
  const auto overview = ZuradiZorodMainPopup::Open(model);
  screen = overview;
  while (true) {
    const Choice choice = co_await NextChoice();
    if (choice.kind == Kind::Close) co_return back.value_or(Step{});
    const JigsawIconState state = model->GetJigsawState(choice.index);
    if (state == JigsawIconState::Locked) {
      overview->ExplainLock(choice.index);
      continue;
    }
    tracking::Tapped(GuiPlace::ZuradiZorodAllPuzzlesScreen, GuiElement::ZuradiZorodPuzzleButton);
    // A prize that is still unclaimed is revealed, not only looked at.
    if (!model->Record().HasClaimedReward(choice.index)) co_return Step{Phase::Jigsaw, choice.index};
    // For example, puzzle 2 opens the overview and a tap there shows finished puzzle 0: closing
    // that leads home. From an overview without a way back, it would lead to the overview again.
    skipMainOnClose = back.has_value();
    co_return Step{Phase::Display, choice.index};
  }
}

base::Task<Flow::Step> Flow::PlayPuzzle(int32_t puzzle) {
  const auto popup = ShowPuzzle(puzzle);
  while (!model->IsComplete(puzzle)) {
    const Choice choice = co_await NextChoice();
    if (choice.kind == Kind::Close) co_return Step{};
    if (choice.kind == Kind::AllPuzzles) {
      returnStep = Step{Phase::Jigsaw, puzzle};
      co_return Step{Phase::Main};
    }
    // BuyPiece would refuse an uncovered piece too, and the popup would then explain a price that
    // is no longer due.
    if (model->Record().IsPieceUnlocked(puzzle, choice.index)) continue;
    if (model->BuyPiece(puzzle, choice.index)) {
      const ui::InputBlocker blocker;
      co_await popup->PlayUnlockAnimationAsync(choice.index);
    } else {
      popup->ExplainPrice(choice.index);
    }
  }
  co_return Step{Phase::Reveal, puzzle};
}

base::Task<Flow::Step> Flow::RevealPuzzle(int32_t puzzle) {
  const auto popup = ShowPuzzle(puzzle);
  ui::InputBlocker blocker;
  co_await popup->PlayRevealAnimationAsync();
  tracking::PuzzleCompleted(*model, puzzle);
  co_await kit::TimeToLook(life);
  if (model->IsLast(puzzle)) {
    co_await engine::Frames::Delay(model->Config().UI().grandPrizeTransitionDelay, life);
    co_return Step{Phase::AllJigsawsCompleted};
  }
  // The prize popup needs the player's taps, so the block that covered the reveal ends before it.
  // The last puzzle has left above with its prize unclaimed, for HandOutTheGrandPrize.
  blocker.Dispose();
  co_await ClaimPrize(puzzle);
  co_return Step{Phase::Main};
}

base::Task<Flow::Step> Flow::DisplayPuzzle(int32_t puzzle) {
  const bool closesToHome = std::exchange(skipMainOnClose, false);
  ShowPuzzle(puzzle);
  const Choice choice = co_await NextChoice();
  if (choice.kind == Kind::Close) co_return Step{closesToHome ? Phase::Exit : Phase::Main};
  returnStep = Step{Phase::Display, puzzle};
  co_return Step{Phase::Main};
}

base::Task<Flow::Step> Flow::HandOutTheGrandPrize() {
  const int32_t last = model->PuzzleCount() - 1;
  if (model->Record().HasClaimedReward(last)) co_return Step{Phase::Main};
  ShowPuzzle(last)->ShowTapToContinue();
  // The answer isn't looked at: any choice, closing included, leads on to the prize.
  co_await NextChoice();
  CloseScreen();
  co_await ClaimPrize(last);
  co_return Step{Phase::Main};
}

base::Task<> Flow::ClaimPrize(int32_t puzzle) {
  // If the event has ended meanwhile, the prize is owed and comes after the visit.
  if (model->Record().HasClaimedReward(puzzle)) return base::Task<>();
  const base::Task<> shown = HandOut(model->RewardsForPuzzle(puzzle), model->ContextOfPrize(puzzle),
                                     [this, puzzle] { model->MarkRewardClaimed(puzzle); });
  tracking::RewardPopupShown(puzzle, true);
  return shown.WithCancellation(life);
}

engine::Ref<ZuradiZorodJigsawPopup> Flow::ShowPuzzle(int32_t puzzle) {
  // A screen that shows this puzzle and isn't closing is kept, so the reveal can play on the very
  // screen where the last piece was bought.
  auto popup = screen.As<ZuradiZorodJigsawPopup>();
  if (popup && popup->PuzzleIndex() == puzzle && !popup->IsClosingInProgress()) return popup;
  CloseScreen();
  popup = ZuradiZorodJigsawPopup::Open(model, puzzle);
  screen = popup;
  return popup;
}

void Flow::CloseScreen() {
  // Cleared before closing, so calling it again or with no screen does nothing.
  if (const auto open = std::exchange(screen, nullptr)) open->Close();
}

}  // namespace jigsaw
