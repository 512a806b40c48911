/*
 * Runs a popup with two views, the list of sets under the meter and the cards of one set, and
 * switches between them by the state name given to `views`. Open creates the popup and Init fills
 * the set list, attaches the handlers and ends in ShowSets; a set's cards come up through
 * ShowCollectionFromSet. The claims themselves are made by the albums service, while bus events
 * tell the popup when to redraw its cells and its meter. Claiming the meter's rewards is a
 * routine, since it has to wait for the rewards popup between two claims.
 */
#include "features/crown_cards/albums/albums_popup.h"

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_settings.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "features/crown_cards/albums/album_cells.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"
#include "rewards/popup/rewards_popup.h"
#include "rewards/widgets/progress_bars.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"
#include "ui/controls/ui_sound.h"
#include "ui/localization/localization.h"

namespace crown_cards {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

// The pause between the closing of the rewards popup and the redrawn meter, and so also before the
// next claim of the same routine.
constexpr float secondsAfterAReward = 1;

}  // namespace

DESCRIBE(AlbumsPopup) {
  type.From<Popup>().FIELD(views).FIELD(titleLabel).FIELD(listViewSets).FIELD(listViewCollection).FIELD(backButton);
  type.FIELD(collectionProgressBar).FIELD(collectionCompletedLabel).FIELD(allCardsProgressBar).FIELD(showcase);
}
COMPONENT(AlbumsPopup);

engine::Ref<AlbumsPopup> AlbumsPopup::Open() {
  const auto popup = ui::PopupManager::Instance().Open<AlbumsPopup>(ui::PopupSettings::Default().WithNoOverlay());
  popup->Init();
  return popup;
}

void AlbumsPopup::Init() {
  listViewSets->SetDataSource(CollectionsSetsListItem::CreateViewModels());
  OnClick(backButton, [this] { OnBackButtonClicked(); });
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<UpdateCollectionsNotificationEvent>([this] { RefreshSets(); }));
  Own(bus.Listen<CollectionsRewardClaimedEvent>([this] { ShowMeter(); }));
  // The meter is the only bar that has a button.
  Own(bus.Listen<rewards::ProgressBarClaimClickedEvent>([this] { OnMeterClaimClicked(); }));
  // OnClosing publishes the matching end event. Both claim methods publish it too, so it can go
  // out more than once for one opening.
  bus.PublishToAll(StartCollectionPackAnimation{false});
  ShowSets();
}

void AlbumsPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  Services::EventBus().PublishToAll(EndCollectionPackAnimation{false});
  TrackTap(GuiPlace::CollectionPopUp, GuiElement::CloseButton, AlbumDetails(lastSetShown));
}

void AlbumsPopup::ShowSets() {
  ShowMeter();
  titleLabel->SetText(Localization::Get("General.MainScreen.DaradEvezsButton"));
  views->SetState("Sets");
  // The hidden card list stays without data until ShowCollectionFromSet fills it again.
  listViewCollection->SetDataSource(std::vector<AlbumCard>());
  TrackShown(GuiPlace::CollectionPopUp, AlbumDetails());
}

void AlbumsPopup::ShowMeter() {
  // Keeps the bar's maximum at 1 or more, even where the target count is 0.
  allCardsProgressBar->SetMaxAmount(std::max(Albums().GetCollectedTargetCount(), 1));
  allCardsProgressBar->SetAmount(Albums().GetTotalCardsCollectedCount());
}

void AlbumsPopup::RefreshSets() {
  // Refreshes the cells in place. Calling CreateViewModels again would mark the sets as seen and
  // lose which of them were new at opening.
  for (const auto& cell : listViewSets->ItemViews<CollectionsSetsListItem>()) cell->Refresh();
}

void AlbumsPopup::ShowCollectionFromSet(int32_t set) {
  ui::TriggerAudioEvent({}, &audio::AudioSettings::DefaultOstrelPopupShown);
  titleLabel->SetText(Localization::Get(Albums().GetSetLocation(set)));
  views->SetState("Cards");
  listViewCollection->SetDataSource(CollectionsCollectionListItem::CreateCollectionViewModels(set));
  listViewCollection->Get<engine::ScrollView>()->SetHorizontalPosition(0);

  const bool isClaimed = Albums().IsSetRewardClaimed(set);
  collectionCompletedLabel->SetActive(isClaimed);
  collectionProgressBar->Owner().SetActive(!isClaimed);
  TrackShown(GuiPlace::CollectionSetPopUp, AlbumDetails(set));
  // A claimed set shows its label in place of the bar, so there is no progress to fill in.
  if (isClaimed) return;
  ShowProgressOfSet(*collectionProgressBar, set);
  collectionProgressBar->IconImage()->SetSprite(CoverOf(set));
  lastSetShown = set;
}

void AlbumsPopup::OnBackButtonClicked() {
  ShowSets();
  // Only the set is carried over, so wasNew falls back to false: {3, true} becomes {3, false}. A
  // set counts as new only until the player first comes back to the list.
  for (const auto& cell : listViewSets->ItemViews<CollectionsSetsListItem>()) cell->SetData(AlbumSet{cell->Data().set});
  TrackTap(GuiPlace::CollectionSetPopUp, GuiElement::CloseButton, AlbumDetails(lastSetShown));
  ui::TriggerAudioEvent({}, &audio::AudioSettings::DefaultOstrelPopupHidden);
}

void AlbumsPopup::ClaimSetReward(int32_t set) {
  Services::EventBus().PublishToAll(EndCollectionPackAnimation{false});
  Albums().ClaimRewardForSet(set);
}

void AlbumsPopup::OnMeterClaimClicked() {
  // The routine spends most of its time waiting, so a second tap must not start another one beside
  // it. A tap with nothing to claim ends here as well.
  if (meterClaim.IsRunning() || !Albums().HasPendingCollectedCardsReward()) return;
  Services::EventBus().PublishToAll(EndCollectionPackAnimation{false});
  meterClaim = Start(ClaimCollectedCardsRewards());
}

// The rewards popup reads the bare pointer, so the blocker doesn't keep its tap from it.
base::Routine AlbumsPopup::ClaimCollectedCardsRewards() {
  // Lives as long as the routine, across all its waits, and goes with it on either way out.
  const ui::InputBlocker blocker;
  // A reward may itself hold cards, which fill the meter again.
  do {
    const int32_t target = Albums().GetCollectedTargetCount();
    Albums().ClaimRewardForCollectedCards();
    // An unchanged target means that the claim didn't go through. Without this exit the routine
    // would go on to wait for a rewards popup, and would loop for as long as the reward stays
    // pending.
    if (Albums().GetCollectedTargetCount() == target) co_return;
    co_yield ui::WaitToBeClosed(ui::PopupManager::Instance().Find<rewards::RewardsPopup>());
    co_yield engine::Wait::Seconds(secondsAfterAReward);
    ShowMeter();
  } while (Albums().HasPendingCollectedCardsReward());
}

}  // namespace crown_cards
