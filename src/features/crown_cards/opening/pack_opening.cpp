/*
 * Plays the opening of each pack in a popup of its own. OpenPacks holds back input, opens a popup
 * and waits until it has closed itself before taking the next pack. Inside the popup one routine
 * plays the timeline, fans the cards out and sends them off one by one: new ones to the albums,
 * duplicates into reward tiles. The hand-outs of those tiles run beside the show and are gathered
 * in a list, and the popup closes only when they have ended too.
 */
#include "features/crown_cards/opening/pack_opening.h"

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "economy/payments/payments.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/crown_card_view.h"
#include "framework/logging.h"
#include "kit/popup.h"
#include "rewards/coins/raised_header.h"
#include "rewards/hand_out/collection_targets.h"
#include "rewards/hand_out/reward_handler.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/input_blocker.h"
#include "ui/popups/popup_base.h"

namespace crown_cards {
namespace {

using engine::Easing;
using engine::Ref;
using engine::SceneObject;
using engine::Tweens;
using engine::Vec3;
using engine::Wait;

constexpr float fanSeconds = 0.25f;
constexpr float secondsBetweenFannedCards = 0.05f;
constexpr float leavingSeconds = 0.7f;
// Shorter than leavingSeconds, so the reward pops in while the card still has 0.3 seconds left to
// shrink.
constexpr float secondsUntilADuplicatePays = 0.4f;
constexpr float secondsBetweenLeavingCards = 0.25f;
// Comes on top of the pause after each card, so the last one has 1.1 seconds for its flight of
// 0.7.
constexpr float secondsAfterTheLastCard = 0.85f;

// Prefers the albums and falls back to the shop. The result is null when the scene has neither,
// and ShowTheAlbums then reports that there is no target.
Ref<rewards::CollectionTarget> WhereCardsAreKept() {
  if (const auto albums = SceneObject::FindFirst<rewards::AlbumsCollectionTarget>()) return albums;
  return SceneObject::FindFirst<rewards::ShopCollectionTarget>();
}

}  // namespace

// The opening of one pack.
class CollectionsDaradEvezReward final : public kit::Popup {
 public:
  static void Describe(base::Describing<CollectionsDaradEvezReward>& type);

  // Closes itself at the end, also after a failure.
  void OpenCardPack(CollectionsCardPack pack) { Start(ShowAndClose(std::move(pack))); }

 private:
  using Card = Ref<CollectionsDaradEvez>;

  base::Routine ShowAndClose(CollectionsCardPack pack) {
    // Show runs as a routine of its own, so its failure ends only that routine and Close is still
    // reached. Otherwise OpenPacks would wait forever for this popup to close.
    co_yield engine::UntilEnded(Start(Show(std::move(pack))));
    Close();
  }

  base::Routine Show(CollectionsCardPack pack) {
    // Keeps the order of the pack: cards[i] shows pack.cardsPack[i], which the leaving loop relies
    // on. Of five cards, 4, 3 and 2 are brought to the front in turn, so card 2 ends on top.
    std::vector<Card> cards;
    for (const CollectionsCardsData& data : pack.cardsPack) cards.push_back(CreateCard(data));
    // So that the middle card lies on top, and hides the others until they fan out.
    for (size_t index = cards.size(); index-- > cards.size() / 2;) cards[index]->Owner().SetAsLastSibling();
    framework::Log::Info("Rarity: " + std::to_string(pack.rarity));
    packBody->SetSprite(Load<engine::Sprite>(PackPicture(pack.rarity) + "-body"));
    packTop->SetSprite(Load<engine::Sprite>(PackPicture(pack.rarity) + "-top"));

    packCuedeck->Play();
    while (packCuedeck->IsPlaying()) co_yield base::nextFrame;
    co_yield FanOut(cards);
    const bool hasTarget = ShowTheAlbums();
    co_yield Wait::Seconds(secondsToLook);

    // Goes from the last card to the first. The test comes before the decrement, so the unsigned
    // index stops after 0, and an empty pack is skipped.
    for (size_t index = cards.size(); index-- > 0;) {
      if (pack.cardsPack[index].isNew) {
        SendToTheAlbums(cards[index], hasTarget);
      } else {
        // A duplicate is waited for, as its reward appears partway through; a new card flies on
        // its own.
        co_yield TurnIntoAReward(cards[index]);
      }
      co_yield Wait::Seconds(secondsBetweenLeavingCards);
    }
    co_yield Wait::Seconds(secondsAfterTheLastCard);
    // The tiles are children of this popup, so closing it earlier would cut their flights short.
    co_yield engine::UntilEnded(handOuts);
  }

  Card CreateCard(const CollectionsCardsData& data) const {
    const Card card = engine::Instantiate(daradEvezTemplet, daradEvezsParent);
    card->PopulateDaradEvez(data);
    card->ShowRareCardGlimmer();
    card->Owner().Find("New")->SetActive(data.isNew);
    return card;
  }

  // Takes the cards by value, since the routine outlives the call that starts it. Five cards have
  // their middle at 2 and get the steps -2 to 2; four have it at 1.5 and get -1.5 to 1.5. The
  // height uses the absolute step, so both sides of the fan mirror each other.
  base::Routine FanOut(std::vector<Card> cards) const {
    const float middle = static_cast<float>(cards.size() - 1) / 2;
    for (size_t index = 0; index < cards.size(); ++index) {
      const float steps = static_cast<float>(index) - middle;
      engine::Transform& place = cards[index]->Place();
      Tweens::MoveLocal(place, {fanStep.x * steps, fanStep.y * std::abs(steps), 0}, fanSeconds).Ease(Easing::InOutSine);
      Tweens::TurnLocal(place, engine::FromEuler(fanTurn * steps), fanSeconds).Ease(Easing::InOutSine);
      co_yield Wait::Seconds(secondsBetweenFannedCards);
    }
    // Five cards wait another 0.5 seconds here, well past the 0.25 that the last one needs to
    // reach its place.
    co_yield Wait::Seconds(static_cast<float>(cards.size()) * secondsBetweenFannedCards + fanSeconds);
  }

  // The button itself lies below the shade, so a twin stands in for it.
  bool ShowTheAlbums() const {
    const Ref<rewards::CollectionTarget> target = WhereCardsAreKept();
    if (!target) return false;
    albums->SetActive(true);
    // The target may lie on another canvas, so its position is brought onto this popup's plane
    // first. Cards then fly to the twin and not to the target.
    albums->Place().SetPosition(
        ui::EffectManager::OnPlaneOf(engine::UiTransform::Of(*this), target->CollectionPosition()));
    return true;
  }

  void SendToTheAlbums(Card card, bool hasTarget) const {
    audio::AudioEvents::DaradevezPackCardsFlyOut.Trigger();
    engine::Transform& place = card->Place();
    // Scale and flight share duration and easing, so the card is switched off just as it arrives.
    // Without a target it shrinks to nothing where it lies.
    Tweens::Scale(place, hasTarget ? 0.2f : 0, leavingSeconds).Ease(Easing::InQuad).Then([card] {
      card->Owner().SetActive(false);
    });
    if (!hasTarget) return;
    // The path first dips to a point 300 units below the card, in the card's own space, and then
    // leads to the albums.
    Tweens::Follow(place, {place.ToWorld({0, -300, 0}), albums->Place().Position()}, leavingSeconds)
        .Ease(Easing::InQuad)
        .Then([dish = albums] {
          Tweens::Punch(dish->Place(), Vec3(0.2f), 0.2f);
          const Ref<SceneObject> sparkles = dish->Find("Sparkles");
          // Switching off before on restarts the sparkles, even if an earlier card has left them
          // active.
          sparkles->SetActive(false);
          sparkles->SetActive(true);
        });
  }

  base::Routine TurnIntoAReward(Card card) {
    engine::Transform& place = card->Place();
    Tweens::Scale(place, place.LocalScale() / 2.0f, leavingSeconds).Ease(Easing::InQuart).Then([card] {
      card->Owner().SetActive(false);
    });
    co_yield Wait::Seconds(secondsUntilADuplicatePays);

    // Looks for an owed duplicate by kind alone, not by this card. If none is found or nothing is
    // granted, the card just shrinks away and no tile appears.
    const std::optional<economy::OwedReward> owed = economy::FindOwed(owedDuplicate);
    const std::optional<economy::Granted> granted = owed ? economy::GrantToShow(*owed) : std::nullopt;
    if (!granted || granted->rewards.Rewards.empty()) co_return;
    // However the show ends, no counter stays behind its balance.
    Own(base::Subscription([tickets = granted->tickets]() mutable {
      // This can run while the game is being torn down, when the inventory service may already be
      // gone.
      if (!Services::TryGetService<economy::IInventoryService>()) return;
      for (rules::InventoryReservationTicket& ticket : tickets) ticket.ReleaseAll();
    }));
    const economy::SingleReward reward = economy::ToReward(granted->rewards.Rewards.front());
    const Ref<rewards::RewardController> tile = engine::Instantiate(duplicatesRewardTemplet, &Owner());
    tile->Place().SetPosition(card->Place().Position());
    tile->SetReward(reward);
    // GrantToShow has already booked the reward. The flag has to be set before the hand-out
    // starts, or the tile could grant it a second time.
    tile->RewardAlreadyGranted = true;
    tile->PopIn(0);
    audio::AudioEvents::DaradevezPackCardsFlyOut.Trigger();
    // Started without waiting, so the next card can leave meanwhile. The handle lets Show wait for
    // it at the end.
    handOuts.push_back(Start(rewards::RewardHandler::HandOutReward(reward.type, reward.amount, tile)));
  }

  engine::Ref<engine::Timeline> packCuedeck;
  engine::Ref<engine::Image> packBody;
  engine::Ref<engine::Image> packTop;
  Card daradEvezTemplet;
  engine::Ref<rewards::RewardController> duplicatesRewardTemplet;
  engine::Ref<SceneObject> daradEvezsParent;
  engine::Ref<SceneObject> albums;
  // From one card of the fan to the next.
  engine::Vec2 fanStep{};
  Vec3 fanTurn{};
  float secondsToLook = 0;

  std::vector<engine::RoutineHandle> handOuts;
};

// The list handOuts is left out, because it belongs to the running show and not to the popup's
// template.
DESCRIBE(CollectionsDaradEvezReward) {
  type.From<Popup>().FIELD(packCuedeck).FIELD(packBody).FIELD(packTop).FIELD(daradEvezTemplet);
  type.FIELD(duplicatesRewardTemplet).FIELD(daradEvezsParent).FIELD(albums);
  type.FIELD(fanStep).FIELD(fanTurn).FIELD(secondsToLook);
}
COMPONENT(CollectionsDaradEvezReward);

base::Routine OpenPacks(std::vector<CollectionsCardPack> packs, bool playMetaAnimation) {
  if (packs.empty()) co_return;
  // Blocker and raised header live as long as this routine, so they span all packs and do not
  // flicker between two popups.
  ui::InputBlocker blocker;
  const base::Subscription litCounters = rewards::RaiseHeader();
  for (const CollectionsCardPack& pack : packs) {
    const auto view = ui::PopupManager::Instance().Open<CollectionsDaradEvezReward>("crown_cards/pack_opening");
    Services::EventBus().PublishToAll(StartCollectionPackAnimation{playMetaAnimation});
    view->OpenCardPack(pack);
    // Compares addresses to recognise the first pack; the tap handler is set up once and then
    // serves the later packs as well.
    if (&pack == &packs.front()) {
      // The words would lie on the buttons behind the pack, until these are dark.
      co_yield Wait::Seconds(ui::PopupBase::animationSeconds);
      blocker.WithTapToSpeedupHandler().WithWordsAside();
    }
    co_yield ui::WaitToBeClosed(view);
    Services::EventBus().PublishToAll(EndCollectionPackAnimation{playMetaAnimation});
  }
}

}  // namespace crown_cards
