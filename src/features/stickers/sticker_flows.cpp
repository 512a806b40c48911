/*
 * Runs the popups and animations of a collection: its intro, the opening of packs, the claiming of
 * prizes and the farewell. Each flow has an IsDue that reads saved state and an Execute that shows
 * what is due. The model saves a draw or a claim before it is shown, and a debt for a celebration
 * or farewell is settled after its popup has closed. That order lets a flow be cut off and become
 * due again.
 */
#include "features/stickers/sticker_flows.h"

#include "base/json.h"
#include "base/type.h"
#include "contracts/features/feature_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine_support/resources/required_resource.h"
#include "features/stickers/screens/album_popups.h"
#include "features/stickers/screens/occasion_popups.h"
#include "features/stickers/screens/pack_opening.h"
#include "features/stickers/sticker_tracker.h"
#include "rewards/popup/claim_and_show.h"

namespace stickers {
namespace {

using engine::Ref;

// A collection whose time is up within the second begins nothing more.
Model Introducible() {
  const Model model = StickerCollectionModel::Running();
  return model && !model->IsExpired() ? model : nullptr;
}

base::Task<> ClaimIntroReward() {
  const auto gift = economy::FindOwed(owedIntroReward);
  // Without an owed gift this is an empty task, so callers can await it regardless. It handles one
  // gift per call.
  return gift ? rewards::ClaimAndShow(gameFeature, *gift).Closed() : base::Task<>();
}

base::Routine OpenPackAnimation(Model model, Ref<engine::SceneObject> parent, OpenedPack opened, bool isDimmed) {
  const StickerPack* pack = model->Config().GetPackView(opened.type);
  // A pack without a view is skipped here, but its stickers have already been given by OpenPack.
  if (!pack) co_return;
  const auto view = engine_support::InstantiateResource<StickerPackView>(pack->referenceUI, parent);
  // Ties the view's removal to the routine's lifetime, so a routine that is cut off leaves no view
  // behind. The view may be gone before that, hence the check.
  const base::Subscription removal([view] {
    if (view) view->Owner().Destroy();
  });
  co_yield view->Open(std::move(opened), isDimmed);
}

}  // namespace

base::Routine OpenPacks(Model model, Ref<engine::SceneObject> parent, economy::SingleReward packs, bool isDimmed) {
  for (int32_t count = 0; count < packs.amount; ++count) {
    // The pack is spent and its stickers are saved before the animation starts, so cutting the
    // animation off loses nothing. An absent result means there is none left to open, and the loop
    // stops even if `amount` promised more.
    const std::optional<OpenedPack> opened = model->OpenPack(packs.type);
    if (!opened) break;
    co_yield OpenPackAnimation(model, parent, *opened, isDimmed);
    // Sent after the animation, so listeners learn of the stickers once the player has seen them.
    Services::EventBus().PublishToAll(StickerCollectionObtainedEvent{opened->AllStickers()});
  }
}

// Sets go first, because ClaimCapstone needs them all claimed and then empties the album. One call
// pays at most one capstone.
base::Task<> ClaimRewards(Model model) {
  for (const StickerSet& set : model->Collection()) {
    std::optional<economy::Granted> prize = model->PrizeToCelebrate(set);
    if (!prize) continue;
    co_await StickerCollectionCelebrationPopup::Open(model, set, std::move(*prize))->HideCompletion();
    // Settles the celebration after the popup has closed. If the flow stops before this,
    // PrizeToCelebrate finds the set again next time, without paying twice.
    model->CelebrateSet(set);
  }
  std::optional<economy::Granted> prize = model->ClaimCapstone();
  if (!prize) co_return;
  const rewards::ShownReward shown =
      rewards::Show(gameFeature, std::move(*prize), {.customTitleKey = "Meta.Stickers.Reward.TitleSet"});
  co_await shown.Closed();
  model->CelebrateCapstone();
}

bool StickerCollectionIntroFlow::IsDue() {
  const Model model = Introducible();
  // An owed gift is enough by itself, even when no collection is running.
  return (model && !model->Record().WasIntroShown()) || economy::FindOwed(owedIntroReward);
}

base::Task<> StickerCollectionIntroFlow::Execute(base::CancelToken token) {
  const Model model = Introducible();
  // The gift has outlasted its collection.
  if (!model) co_return co_await ClaimIntroReward().WithCancellation(token);

  // Must be read before the tutorial is marked as finished below, or the rules popup and the
  // tracked steps would be skipped on the first run too.
  const bool isTutorial = !Services::Tutorials().HasFinishedTutorial(tutorialId);
  const auto track = [&](std::string_view step) {
    if (isTutorial) StickerCollectionTracker::TrackTutorialStep(*model, step);
  };
  // Owes the gift and records the intro as shown. From here on a cut-off intro is due again only
  // for as long as the gift is owed.
  model->BeginIntro();
  Services::Tutorials().MarkTutorialAsFinished(tutorialId);
  track("step_1");
  co_await StickerCollectionIntroPopup::Open(model)->HideCompletion().WithCancellation(token);
  track("step_2");
  while (economy::FindOwed(owedIntroReward)) co_await ClaimIntroReward().WithCancellation(token);
  track("step_3");
  if (isTutorial) co_await StickerCollectionInfoPopup::Open(model)->HideCompletion().WithCancellation(token);
  track("step_4");
  co_await StickerCollectionMainPopup::Open(model)->HideCompletion().WithCancellation(token);
  track("step_complete");
}

bool StickerCollectionClaimFlow::IsDue() {
  const Model model = StickerCollectionModel::Current();
  return model && (!model->PacksToOpen().empty() || model->HasRewardsToClaim());
}

// Needs a current model, which IsDue has checked.
base::Task<> StickerCollectionClaimFlow::Execute(base::CancelToken token) {
  const Model model = StickerCollectionModel::Current();
  const auto packs = economy::RewardBundle::CreateItemBundle(model->PacksToOpen());
  if (packs.Rewards.empty()) return ClaimRewards(model).WithCancellation(token);
  // The popup opens what it shows, and claims afterwards.
  return rewards::RewardsPopup::Open(gameFeature, packs)->HideCompletion().WithCancellation(token);
}

bool StickerCollectionOutroFlow::IsDue() {
  return economy::FindOwed(owedOutro).has_value();
}

void StickerCollectionOutroFlow::Finish() {
  // Settles every owed farewell, so several ended collections are let go after a single popup.
  for (const economy::OwedReward& outro : economy::AllOwed(owedOutro)) economy::Settle(outro, economy::noMark);
  const Model model = StickerCollectionModel::Current();
  // A collection that is still running keeps its hold; one that is completed gives it up.
  if (model && model->IsCompleted()) model->OnOutroShown();
}

base::Task<> StickerCollectionOutroFlow::Execute(base::CancelToken token) {
  const Model model = StickerCollectionModel::Current();
  // A collection that ended by timeout but is not expired now gets no farewell popup, and the debt
  // is settled at once.
  const bool goesOn = model && model->Status() == liveops::LiveopsStatus::Timeout && !model->IsExpired();
  if (goesOn) co_return Finish();
  // Shows the last farewell owed. The list can't be empty here if IsDue held. The details are the
  // JSON that the model's OnComplete stored, so no model is needed.
  const auto outro = base::FromJson<Outro>(economy::AllOwed(owedOutro).back().details);
  co_await StickerCollectionOutroPopup::Open(outro)->HideCompletion().WithCancellation(token);
  Finish();
}

}  // namespace stickers
