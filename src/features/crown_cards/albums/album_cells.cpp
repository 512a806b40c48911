/*
 * Fills the two kinds of cells in the albums popup: sets in the overview and cards within a set.
 * For each kind, a static function first builds the list of data, noting what is new before it
 * marks everything as viewed, and the cells then draw themselves from that data. Taps on a set are
 * passed up to the popup that holds the cell. A tapped card is moved by a coroutine to the popup's
 * showcase and back into its cell at the next press.
 */
#include "features/crown_cards/albums/album_cells.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/required_resource.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"
#include "features/crown_cards/crown_card_view.h"
#include "kit/views/time_tag.h"
#include "rewards/widgets/progress_bars.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/items/item_icons.h"
#include "ui/localization/localization.h"

namespace crown_cards {
namespace {

using engine::Easing;
using engine::Ref;
using engine::Tweens;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

constexpr float zoomInSeconds = 0.4f;
constexpr float zoomOutSeconds = 0.25f;
constexpr float zoomedScale = 1.85f;
constexpr float shadeBehindAZoomedCard = 0.8f;
constexpr audio::AudioCue putBackSound{"PLAY_SMALL_CARD_TAP"};

// It may have been pulled beyond its end.
void StraightenTheListOf(const engine::Component& cell) {
  // A position of 1.07 becomes 1 and one of -0.1 becomes 0. Those in between are left alone.
  const Ref<engine::ScrollView> list = cell.Owner().Above<engine::ScrollView>();
  const float position = list->Position().x;
  if (position < 0 || position > 1) list->SetHorizontalPosition(engine::Clamp01(position));
}

// The results are names of states in the cell's uiState. Claimed is asked before Completed,
// because a set whose reward was claimed would otherwise be shown as still having one to collect.
std::string_view StateOf(int32_t set) {
  if (!Albums().IsSetUnlocked(set)) return "Locked";
  if (Albums().IsSetRewardClaimed(set)) return "Claimed";
  return Albums().IsSetCompleted(set) ? "Completed" : "Unlocked";
}

}  // namespace

Ref<engine::Sprite> CoverOf(int32_t set) {
  return engine_support::Resource<engine::Sprite>("crown-album-" + Albums().GetResourcesSetName(set));
}

void ShowProgressOfSet(rewards::CollectionProgressBar& bar, int32_t set) {
  // A set without cards gets a maximum of 1, so the bar doesn't have to divide by zero.
  bar.SetMaxAmount(std::max(Albums().GetMaxCardsInSet(set), 1));
  bar.SetAmount(Albums().GetNumberCardsInSet(set));
  const framework::AssetPath icon = ui::GetIconPath(economy::ToItem(Albums().GetReward(set)).Type);
  bar.RewardIconImage()->SetSprite(engine_support::Resource<engine::Sprite>(icon.Path()));
}

DESCRIBE(CollectionsSetsListItem) {
  type.FIELD(uiState).FIELD(unlockLabel).FIELD(locationLabel).FIELD(cardsProgressBar).FIELD(setButton);
  type.FIELD(claimButton).FIELD(setImage).FIELD(notificationNewCard).FIELD(notificationNewSet);
  type.FIELD(specialBackground).FIELD(timeTag);
}
COMPONENT(CollectionsSetsListItem);

std::vector<AlbumSet> CollectionsSetsListItem::CreateViewModels() {
  std::vector<AlbumSet> sets;
  for (int32_t set = 0; set < Albums().GetSetsCount(); ++set) {
    if (Albums().GetResourcesSetName(set).empty() || !Albums().IsSetVisible(set)) continue;
    // Has to be read before the notifications are marked as viewed below. A second call would find
    // no new sets, which is why the answer is kept in the data.
    const bool isNew = StateOf(set) == "Unlocked" && Albums().HasNewSetNotification(set);
    // Special sets go to the front, each before the one found earlier. If 1 and 3 are special
    // among sets 0 to 3, the order is 3, 1, 0, 2.
    sets.insert(Albums().IsSpecialCollection(set) ? sets.begin() : sets.end(), {set, isNew});
  }
  Albums().SetSetsNewNotificationsAsViewed();
  return sets;
}

void CollectionsSetsListItem::OnCreated() {
  OnClick(setButton, [this] { OnSetClicked(); });
  OnClick(claimButton, [this] { Owner().Above<AlbumsPopup>()->ClaimSetReward(Data().set); });
}

// A locked set needs no more than its state, background, timer and unlock level, so the cover,
// progress and badges are filled in for the others alone.
void CollectionsSetsListItem::Refresh() {
  const int32_t set = Data().set;
  Owner().SetName("Set" + std::to_string(set + 1));
  uiState->SetState(StateOf(set));
  specialBackground->SetActive(Albums().IsSpecialCollection(set));
  ShowTimer();
  if (!Albums().IsSetUnlocked(set)) {
    unlockLabel->SetText(
        Localization::Get("General.text.UnlockAtLvl").WithParameter("0", Albums().GetUnlockLevel(set)));
    return;
  }
  setImage->SetSprite(CoverOf(set));
  locationLabel->SetText(Localization::Get(Albums().GetSetLocation(set)));
  ShowProgressOfSet(*cardsProgressBar, set);
  ShowBadges();
}

// A new set shows its own badge and hides the one for new cards, so the two don't appear together.
void CollectionsSetsListItem::ShowBadges() {
  const int32_t newCards = Albums().GetNewItemsCount(Data().set);
  notificationNewSet->SetActive(Data().wasNew);
  notificationNewCard->SetActive(newCards > 0 && !Data().wasNew);
  // The badge may have been switched off just above, so the search for its label covers all
  // objects.
  notificationNewCard->FirstBelow<engine::Label>(engine::Which::All)->SetText(std::to_string(newCards));
}

void CollectionsSetsListItem::ShowTimer() {
  // Holds a copy of the set's index, because the tag goes on calling it after this method has
  // returned.
  const auto timeLeft = [set = Data().set] { return Albums().GetRemainingTime(set); };
  const bool isRunning = timeLeft() > base::TimeSpan::Zero();
  timeTag->Owner().SetActive(isRunning);
  if (isRunning) timeTag->Follow(timeLeft);
}

void CollectionsSetsListItem::OnSetClicked() {
  StraightenTheListOf(*this);
  const int32_t set = Data().set;
  // Collected before the set is opened, since building its cards marks them as viewed and the
  // badge and count would be lost.
  base::JsonObjectBuilder details = AlbumDetails(set);
  details.Add("badge", base::TextOf(Albums().HasSetNotification(set))).Add("new", Albums().GetNewItemsCount(set));
  TrackTap(GuiPlace::CollectionPopUp, GuiElement::CollectionSet, details);
  Owner().Above<AlbumsPopup>()->ShowCollectionFromSet(set);
}

DESCRIBE(CollectionsCollectionListItem) {
  type.FIELD(slotEmpty).FIELD(starClassificationEmpty).FIELD(number).FIELD(slotActive).FIELD(cardButton);
  type.FIELD(cardAnimator).FIELD(cardImage).FIELD(newIndicator).FIELD(cardName).FIELD(daradEvezTemplet);
}
COMPONENT(CollectionsCollectionListItem);

// There is an entry for each place in the set, empty where the card isn't owned. The stars of a
// missing card come from the catalog instead, so its slot can show them too.
std::vector<AlbumCard> CollectionsCollectionListItem::CreateCollectionViewModels(int32_t set) {
  std::vector<AlbumCard> cards;
  for (const std::optional<CollectionsCardsData>& owned : Albums().GetCardsData(set)) {
    // The number of cards added so far is the index of this one.
    const auto position = static_cast<int32_t>(cards.size());
    const int32_t stars = owned ? owned->rarity : Albums().GetCollectionCardRarity(set, position);
    cards.push_back({{set, position, stars, owned && owned->isNew}, owned.has_value()});
  }
  // Comes after the loop, which has copied isNew into the data. Done earlier, no card would be
  // shown as new.
  Albums().SetCollectionCardNotificationsAsViewed(set);
  return cards;
}

void CollectionsCollectionListItem::OnCreated() {
  OnClick(cardButton, [this] { OnCardButtonClicked(); });
}

void CollectionsCollectionListItem::OnDataChanged() {
  const auto& [card, isOwned] = Data();
  const int32_t ordinal = card.positionIndex + 1;
  Owner().SetName("Card" + std::to_string(ordinal));
  slotEmpty->SetActive(!isOwned);
  slotActive->SetActive(isOwned);
  cardName->Owner().SetActive(isOwned);
  // The cell may be given other data later, so the view of the previous card has to go first.
  cardImage->DestroyAllChildren();
  if (!isOwned) {
    ShowStars(*starClassificationEmpty, card.rarity);
    number->SetText(ui::FormatProgress(ordinal, Albums().GetMaxCardsInSet(card.setIndex)));
    return;
  }
  newIndicator->SetActive(card.isNew);
  // The third card of a set has the set's location followed by ".Card3" as its key.
  cardName->SetText(Localization::Get(fmt::format("{}.Card{}", Albums().GetSetLocation(card.setIndex), ordinal)));
  instance = engine::Instantiate(daradEvezTemplet, cardImage);
  instance->PopulateDaradEvez(card);
  instance->ShowRareCardGlimmer();
}

void CollectionsCollectionListItem::OnCardButtonClicked() {
  // One zoom at a time: a second would take the showcase as the card's resting place.
  if (zoom.IsRunning()) return;
  StraightenTheListOf(*this);
  base::JsonObjectBuilder details = AlbumDetails(Data().card.setIndex);
  // The badge is read here because it is switched off a few lines below.
  details.Add("card", Data().card.positionIndex + 1).Add("badge", base::TextOf(newIndicator->IsActive()));
  TrackTap(GuiPlace::CollectionSetPopUp, GuiElement::CollectionCard, details);
  newIndicator->SetActive(false);
  zoom = Start(ZoomUntilTheNextPress());
}

// Lifts the card out of its cell into the showcase, waits for a press and puts it back. The cell's
// slot is empty in the meantime, so the steps at the end have to undo those at the beginning.
base::Routine CollectionsCollectionListItem::ZoomUntilTheNextPress() {
  // Lives as long as the coroutine and so keeps other input away until the card is back.
  const ui::InputBlocker blocker;
  engine::SceneObject& showcase = Owner().Above<AlbumsPopup>()->Showcase();
  engine::Image& shade = *showcase.Get<engine::Image>();
  engine::Transform& place = slotActive->Place();
  // Noted while the card still belongs to its cell, as both values are relative to the parent.
  const engine::Vec3 restingPlace = place.LocalPosition();
  const engine::Vec3 restingScale = place.LocalScale();

  slotActive->SetParent(&showcase);
  instance->SetShowcased(true);
  cardAnimator->Set("cardshow", instance->IsCardPsdRare());
  Tweens::Fade(shade, shadeBehindAZoomedCard, zoomInSeconds);
  Tweens::Scale(place, zoomedScale, zoomInSeconds);
  // The zero vector is the showcase's own origin, since the card is now its child.
  const engine::Tween zoomIn = Tweens::MoveLocal(place, {}, zoomInSeconds);
  // Lets the tap that started the zoom pass, so that it isn't taken for the one that ends it. A
  // press during the zoom is accepted, but the card finishes growing before it turns back.
  co_yield base::nextFrame;
  co_yield engine_support::WaitForUserTapCoroutine();
  while (zoomIn.IsPlaying()) co_yield base::nextFrame;

  putBackSound.Trigger();
  cardAnimator->Set("cardshow", false);
  Tweens::Fade(shade, 0, zoomOutSeconds);
  Tweens::Scale(place, restingScale, zoomOutSeconds).Ease(Easing::InSine);
  // The card is still a child of the showcase, so its place in the cell is converted to world
  // coordinates for the way back.
  const engine::Tween zoomOut = Tweens::Move(place, Place().ToWorld(restingPlace), zoomOutSeconds).Ease(Easing::InSine);
  while (zoomOut.IsPlaying()) co_yield base::nextFrame;

  slotActive->SetParent(&Owner());
  // Sets the exact place again, because the change of parent and the end of the movement can leave
  // it slightly off.
  place.SetLocalPosition(restingPlace);
  instance->SetShowcased(false);
}

}  // namespace crown_cards
