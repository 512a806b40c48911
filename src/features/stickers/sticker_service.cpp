// What joins the collections to the game: the flows at home, and their part in the play, win and rewards popups.

#include "contracts/devtools/play_mode.h"
#include "contracts/features/feed_titles.h"
#include "contracts/levels/level_progression_service.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/required_resource.h"
#include "features/stickers/screens/sticker_widgets.h"
#include "features/stickers/sticker_flows.h"
#include "features/stickers/sticker_replacement.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/logging.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "rewards/play/play_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/reward_reveal.h"
#include "rewards/popup/rewards_popup_view.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"
#include "ui/localization/localization.h"

namespace stickers {
namespace {

using economy::SingleReward;
using engine::Ref;

struct StickerCollectionPriorities {
  static constexpr char StickerCollectionIntro[] = "StickerCollectionIntro";
  static constexpr char StickerCollectionOutro[] = "StickerCollectionOutro";
};

// Shows which packs a level can bring in the play popup. The popup's Options carry the rewards
// between the two overrides: a tier change writes them, and the widget is filled from them, so
// either call may come first.
class PacksOfTheLevel final : public rewards::PlayFeature {
 public:
  PacksOfTheLevel() : PlayFeature(rewards::PlayPlace::StickerCollection) {}

 private:
  void OnTierChanged(Popup popup, const rewards::BetupTier& tier) override {
    const Model model = StickerCollectionModel::Running();
    const auto difficulty = Services::CurrentLevelProgression().UserFacingLevelDifficulty();
    // Written on each tier change, even without a running collection: nullopt then clears the
    // packs left from an earlier tier.
    popup->Options().StickerRewards =
        model ? model->Config().GetLevelRewards(tier.multiplier, difficulty) : std::nullopt;
    UpdateWidget(popup);
  }

  void ShowCollection(Popup popup) override {
    const Model model = StickerCollectionModel::Running();
    if (!model) return;
    engine_support::InstantiateResource<StickerCollectionPlayWidget>(model->UI().playWidget, popup->CollectionsRoot());
    // A new widget knows nothing of the tier chosen so far, so it is filled at once from the
    // Options.
    UpdateWidget(popup);
  }

  static void UpdateWidget(const Popup& popup) {
    const auto widget = popup->CollectionsRoot()->FirstBelow<StickerCollectionPlayWidget>(engine::Which::All);
    // A tier can change before ShowCollection has made the widget, or with no collection at all.
    // The Options are already set by then.
    if (!widget) return;
    const levels::StartingGameOptions& options = popup->Options();
    widget->UpdateRewards(options.Multiplier, options.StickerRewards.value_or(std::vector<SingleReward>()));
    // Checked after the update, so that the root is switched on only for a widget that is itself
    // active. Nothing here switches the root off.
    if (widget->Owner().IsActive()) popup->CollectionsRoot()->SetActive(true);
  }
};

// While a win is handed out, the header stands in front of all popups.
base::Subscription HideTheHeader() {
  // The view mode is read before the elements are hidden, so that the returned subscription can
  // bring back exactly that mode. The caller must hold on to the subscription for as long as the
  // header is to stay away. Without a home screen it gets an empty one.
  const auto home = kit::HomeScreen::Current();
  if (!home) return {};
  const kit::ViewMode before = home->View();
  home->HideElements();
  return base::Subscription([home, before] {
    // The home screen may be gone by the time the subscription ends.
    if (home) home->SetViewMode(before);
  });
}

class PacksOfTheWin final : public rewards::WinFeature {
 public:
  PacksOfTheWin() : WinFeature(rewards::WinPlace::NoTile) {}

 private:
  base::Routine AfterHandOut(SingleReward reward, Popup popup) override {
    if (!economy::IsStickerPack(reward.type)) co_return;
    const Model model = StickerCollectionModel::Current();
    // The packs keep for the next collection.
    if (!model) co_return framework::Log::Error("[StickerCollection] NO Active Collections!");
    // Lives in the coroutine until its end, so the header stays hidden through both the opening
    // and the claims that follow.
    const base::Subscription headerAway = HideTheHeader();
    co_yield OpenPacks(model, &popup->Owner(), reward, true);
    co_yield base::ToRoutine(ClaimRewards(model));
  }
};

class PacksAmongRewards final : public rewards::RewardReveal {
 public:
  PacksAmongRewards() : RewardReveal(rewards::RevealPlace::StickerPacks) {}

 private:
  // Opens the packs of a bundle one after another, then claims once for all of them. With no packs
  // or no collection it leaves before it touches the reservations or the background.
  base::Routine Reveal(Ref<rewards::RewardsPopupView> view, economy::GameFeature) override {
    // A copy, so that dropping the other rewards from it leaves the view's own bundle whole.
    economy::RewardBundle::Items packs = view->Bundle().Rewards;
    std::erase_if(packs, [](const rules::InventoryItem& item) { return !economy::IsStickerPack(item.Type); });
    const Model model = StickerCollectionModel::Current();
    if (packs.empty() || !model) co_return;
    view->ReleaseAllReservations();
    view->FadeLightBackground(1);
    for (const rules::InventoryItem& pack : packs) {
      co_yield OpenPacks(model, &view->Owner(), economy::ToReward(pack), false);
    }
    // The fade back is waited for, unlike the fade in above, so the claims start only once the
    // background is down to 0.
    co_yield base::ToRoutine(view->FadeLightBackground(0).Done());
    co_yield base::ToRoutine(ClaimRewards(model));
  }
};

// Ties the collections to the game's events. Start adds the reward provider and the listeners, and
// each of the three liveops events leads to the same CheckFlows. Dispose undoes all of it through
// the subscriptions.
class StickerCollectionService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  explicit StickerCollectionService(economy::IRewardsService& rewards) : rewards(rewards) {}

  // For a developer's preset: nothing comes up by itself.
  bool DisableFlow = false;

  void Dispose() override { subscriptions.Dispose(); }

 private:
  base::Routine Start() override {
    // The provider can be added only once the rewards service is ready.
    co_yield engine_support::WaitForServices<economy::IRewardsService>();
    rewards.AddProvider(provider);
    // The removal is noted right after the adding, so Dispose always finds it. The provider is a
    // member, and the rewards service must not keep it longer than this object lives.
    subscriptions += base::Subscription([this] { rewards.RemoveProvider(provider); });
    subscriptions += Services::EventBus().Listen<liveops::LiveopsActivatedEvent>([this] { CheckFlows(); });
    subscriptions += Services::EventBus().Listen<liveops::LiveopsCompletedEvent>([this] { CheckFlows(); });
    subscriptions += Services::EventBus().Listen<liveops::LiveopsDestroyedEvent>([this] { CheckFlows(); });
  }

  // With the flows disabled, the outro is finished directly and no flow is checked. Otherwise the
  // claim goes first. It shares its priority name with the outro, so that name alone doesn't tell
  // the two apart.
  void CheckFlows() {
    if (DisableFlow) return StickerCollectionOutroFlow::Finish();
    claim.Check();
    outro.Check();
    intro.Check();
  }

  template <class Flow>
  kit::HomeFlow HomeFlowOf(std::string priority) {
    // DisableFlow is read each time the flow is asked whether it is due, so a later change of the
    // switch counts without building the flows anew. The lambda holds `this`, so the service must
    // stay where it is.
    return {std::move(priority), [this] { return !DisableFlow && Flow::IsDue(); },
            [] { return std::make_shared<Flow>(); }};
  }

  economy::IRewardsService& rewards;
  StickerCollectionRewardProvider provider;
  PacksOfTheLevel packsOfTheLevel;
  PacksOfTheWin packsOfTheWin;
  PacksAmongRewards packsAmongRewards;
  // The claim comes before the outro, which lets the collection go.
  kit::HomeFlow claim = HomeFlowOf<StickerCollectionClaimFlow>(StickerCollectionPriorities::StickerCollectionOutro);
  kit::HomeFlow outro = HomeFlowOf<StickerCollectionOutroFlow>(StickerCollectionPriorities::StickerCollectionOutro);
  kit::HomeFlow intro = HomeFlowOf<StickerCollectionIntroFlow>(StickerCollectionPriorities::StickerCollectionIntro);
  // Declared last and so destroyed first, while the rewards, the provider and the flows that its
  // callbacks use are still there.
  framework::CompositeDisposable subscriptions;
};

const framework::ServiceGroup services("stickers", [](framework::Registration& game) {
  game.Add<StickerCollectionService>(game.Get<economy::IRewardsService>());
});

const teams::FeedTitle feedTitle(teams::FeedTitle::StickerCollection, [](int64_t) -> std::string {
  const Model model = StickerCollectionModel::Current();
  return model ? ui::Localization::Get(model->UI().collectionFeedLocalizationKey).Value : "";
});

const devtools::PlayModeSwitch preset(270, [](const devtools::CustomPlayModeSettings& settings) {
  // Only stores the switch. It takes effect at the next CheckFlows or the next time a flow is
  // asked whether it is due.
  Services::GetService<StickerCollectionService>().DisableFlow = settings.disableStickersIntro;
});

}  // namespace
}  // namespace stickers
