/*
 * Deals the cards of a floor, notes which one was tapped and plays their animations. A tap raises
 * no event: the card sets a flag, and the caller has to ask for it with `TestSelection`. `Setup`
 * clears the flags and turns the cards face down, so it comes before the animations of each deal.
 * The tableau's animations hold an input lock that ends with the coroutine, also when a wait
 * throws, and they pass the caller's token on to each wait.
 */
#include "features/tower/scene/tableau.h"

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/chest_type.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/scriptor/event_system_controller.h"
#include "ui/animation/animation_extensions.h"
#include "ui/formatting/item_format.h"
#include "ui/items/item_icons.h"

namespace tower {
namespace {

using base::CancelToken;
using base::Task;
using engine::Easing;
using engine::Frames;
using engine::Tweens;
using engine_support::EventSystemLocker;
namespace AudioEvents = audio::AudioEvents;

constexpr float tapSpeedUp = 1.5f;
constexpr float secondsToLook = 1;

}  // namespace

DESCRIBE(DeredIrUravediGameCard) {
  type.FIELD(button).FIELD(body).FIELD(back).FIELD(face).FIELD(icon).FIELD(amountText);
}
COMPONENT(DeredIrUravediGameCard);

void DeredIrUravediGameCard::OnCreated() {
  OnClick(button, [this] { isSelected = true; });
}

void DeredIrUravediGameCard::Initialize(int32_t newId, const FloorEntry& dealt) {
  id = newId;
  isSelected = false;
  // A flip or shake from the last floor may still be running. The scale is then reset as well,
  // since a flip stopped on its edge would leave the card with no width.
  Tweens::KillOf(body->Place(), true);
  body->Place().SetLocalScale(1);
  SetReward(dealt);
  ShowFace(false);
}

// Stores the entry along with the picture, so `Entry` matches what the face shows. The swap in
// `PlayReveal` relies on this.
void DeredIrUravediGameCard::SetReward(const FloorEntry& newEntry) {
  entry = newEntry;
  const auto picture = face->Get<engine::Image>();
  icon->Owner().SetActive(!entry.IsTroll());
  amountText->Owner().SetActive(!entry.IsTroll());
  // A troll has no reward to resolve, and its icon and amount are already hidden.
  if (entry.IsTroll()) return picture->SetSpriteNamed("tower-card-troll");

  const economy::SingleReward shown = Services::Rewards().ResolveToDisplay(entry.reward);
  // Chosen by the resolved reward, which may differ in type from the one in the entry.
  picture->SetSpriteNamed(economy::IsChest(shown.type) ? "tower-card-gold" : "tower-card-reward");
  icon->SetSpriteNamed(ui::GetIconPath(economy::ToItemType(shown.type)).Path());
  amountText->SetText(ui::Format(shown, ui::ItemFormat::PrefixPlus | ui::ItemFormat::ThousandsK));
}

void DeredIrUravediGameCard::ShowFace(bool isUp) {
  face->SetActive(isUp);
  back->SetActive(!isUp);
  // Only a card that lies face down can be tapped.
  button->SetInteractable(!isUp);
}

Task<> DeredIrUravediGameCard::PlayFlip(CancelToken token) {
  // With a width of 0 the card cannot be seen, and the faces are swapped at that moment. The whole
  // flip takes 0.14 + 0.26 = 0.4 seconds.
  const engine::Vec3 onEdge(0, 1.12f, 1);
  co_await Tweens::Scale(body->Place(), onEdge, 0.14f).Ease(Easing::InQuad).Done(token);
  ShowFace(true);
  co_await Tweens::Scale(body->Place(), 1, 0.26f).Ease(Easing::OutBack).Done(token);
}

Task<> DeredIrUravediGameCard::PlayShake(CancelToken token) {
  return Tweens::PunchRotation(body->Place(), {0, 0, 12}, 0.7f, 6).Done(token);
}

DESCRIBE(DeredIrUravediGameTableau) {
  type.FIELD(cards).FIELD(animator);
}
COMPONENT(DeredIrUravediGameTableau);

void DeredIrUravediGameTableau::Setup(const std::vector<FloorEntry>& entries) {
  // A card's id is its index. There must be an entry for each card, as `at` throws if the list is
  // shorter, while extra entries are ignored.
  for (int32_t index = 0; index < std::ssize(cards); ++index) cards[index]->Initialize(index, entries.at(index));
  ShowAll();
}

// Gives an empty reference when no card was tapped. If two were tapped before the caller asked,
// the one with the lower index wins.
DeredIrUravediGameTableau::Card DeredIrUravediGameTableau::TestSelection() const {
  const auto tapped = std::ranges::find_if(cards, [](const Card& card) { return card->IsSelected(); });
  return tapped == cards.end() ? Card() : *tapped;
}

void DeredIrUravediGameTableau::SetShown(bool areShown) {
  for (const Card& card : cards) card->Owner().SetActive(areShown);
}

Task<> DeredIrUravediGameTableau::PlayIntro(CancelToken token) {
  EventSystemLocker lock("DeredIrUravediGameTableau.PlayIntro");
  lock.WithTimescale(tapSpeedUp);
  AudioEvents::FirstCardEntryAnimationStartedEvent.Trigger();
  co_await ui::PlayTrigger(*animator, "Intro", 0, token);
  AudioEvents::CardEntryAnimationFinished.Trigger();
}

Task<> DeredIrUravediGameTableau::PlayOutro(CancelToken token) {
  EventSystemLocker lock("DeredIrUravediGameTableau.PlayOutro");
  lock.WithTimescale(tapSpeedUp);
  // Leaves the drawn card in view for a second before the others turn.
  co_await Frames::Delay(secondsToLook, token);

  AudioEvents::TableauCardFlippedEvent.Trigger();
  std::vector<Task<>> flips;
  for (const Card& card : cards) {
    // Cards that are already face up are left out, as they would squeeze and open again with
    // nothing new to show.
    if (!card->IsFaceUp()) flips.push_back(card->PlayFlip(token));
  }
  // The cards turn together, so this takes as long as one flip and not the sum of them.
  co_await base::WhenAll(flips);
  co_await Frames::Delay(secondsToLook, token);

  AudioEvents::TableauCardEntryAnimationStartedEvent.Trigger();
  co_await ui::PlayTrigger(*animator, "Outro", 0, token);
  AudioEvents::TableauCardEntryAnimationFinishedEvent.Trigger();
}

Task<> DeredIrUravediGameTableau::PlayReveal(Card target, FloorEntry drawn, CancelToken token) {
  const auto holder = std::ranges::find(cards, drawn.place, [](const Card& card) { return card->Entry().place; });
  // The drawn entry may have been dealt to another card, which then takes the tapped card's entry.
  // If card 0 is tapped and the draw lies on card 2, the two trade, and `PlayOutro` later shows no
  // entry twice. This must come before the next line overwrites the tapped card's entry, and
  // before the flip, while both faces are hidden.
  if (holder != cards.end() && *holder != target) (*holder)->SetReward(target->Entry());
  target->SetReward(drawn);

  AudioEvents::CardDrawnEvent.Trigger();
  (drawn.IsTroll() ? AudioEvents::DeredIrUravediTrollCard : AudioEvents::DeredIrUravediBonusCard).Trigger();
  const EventSystemLocker lock("DeredIrUravediGameTableau.PlayReveal");
  co_await target->PlayFlip(token);
  // Clears all the cards and not just the target, as another may have been tapped before the lock.
  // Its flag would otherwise pass for the next choice.
  for (const Card& card : cards) card->Unselect();
}

Task<> DeredIrUravediGameTableau::PlayShake(Card card, CancelToken token) {
  const EventSystemLocker lock("DeredIrUravediGameTableau.PlayShake");
  co_await card->PlayShake(token);
}

}  // namespace tower
