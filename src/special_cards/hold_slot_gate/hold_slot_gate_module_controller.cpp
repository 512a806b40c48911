/*
 * Gives the hold slot a coloured border while the gate module is active. Events that bring a card
 * to the discard pile or take one away lead through FollowWhileEmpty, which lets them colour the
 * border only if no card is held; the lollipop events go past that check. UpdateHoldSlotBorder
 * then ignores a colour that is already shown and starts a dissolve between two sprites that lie
 * over each other. The border is made at the first activation and afterwards only switched on and
 * off.
 */
#include "board/mat/hold_slot_view.h"
#include "board/mat/mat_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/cards/clearing_rule.h"
#include "rules/events/events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// The values are indexes into borderSprites, so the list must have a sprite at each of these
// places; at() throws for one that is missing.
ENUM(HoldSlotGateColor, Red = 0, Black = 1, Booster = 2);

// While a gate matters, the hold slot wears the colour of the card that is in it, or that would go into it now.
class HoldSlotGateModuleController final : public board::ModuleController {
 public:
  static void Describe(base::Describing<HoldSlotGateModuleController>& type);

  void OnInitialized() override {
    // The first time the flag is already false and nothing happens. On a later initialization this
    // takes off a border that is still on.
    SetActive(false);
    Listen<HoldSlotGateModuleActiveEvent>(
        [this](const HoldSlotGateModuleActiveEvent& event) { SetActive(event.IsActive); });
    FollowCardsComing();
    FollowCardsGoing();
  }

 private:
  void FollowCardsComing() {
    Listen<CardDrawnEvent>([this](const CardDrawnEvent& event) { FollowWhileEmpty(event.Card); });
    Listen<CardClearedEvent>([this](const CardClearedEvent& event) { FollowWhileEmpty(event.Card); });
    Listen<WildcardPlayedEvent>([this](const WildcardPlayedEvent& event) {
      if (event.FromWildcardSpot) FollowWhileEmpty(event.Wildcard);
    });
    Listen<LollipopCardUsedEvent>([this](const LollipopCardUsedEvent& event) {
      // The second card of the pile counts here, not the top one, and the slot is not asked
      // whether it is empty.
      if (event.IsTargetInHoldSlot) UpdateHoldSlotBorder(Simulator().DiscardPile().SecondCard());
    });
  }

  void FollowCardsGoing() {
    // Reads the top card when an event comes, not when the listening starts.
    const auto followTopCard = [this] { FollowWhileEmpty(Simulator().DiscardPile().TopCard()); };
    Listen<Undo<CardDrawnEvent>>(followTopCard);
    Listen<Undo<CardClearedEvent>>(followTopCard);
    Listen<CardConsumedFromDiscardPileEvent>(followTopCard);
    Listen<Undo<CardConsumedFromDiscardPileEvent>>(followTopCard);
    Listen<CardSmashedFromDiscardPileEvent>(followTopCard);
    Listen<Undo<CardSmashedFromDiscardPileEvent>>(followTopCard);
    Listen<Undo<WildcardPlayedEvent>>([followTopCard](const Undo<WildcardPlayedEvent>& undo) {
      if (undo.Event.FromWildcardSpot) followTopCard();
    });
    Listen<Undo<LollipopCardUsedEvent>>([this](const Undo<LollipopCardUsedEvent>& undo) {
      // The card is back in the slot and sets the colour itself; FollowWhileEmpty would refuse a
      // slot that is taken.
      if (undo.Event.IsTargetInHoldSlot) UpdateHoldSlotBorder(Simulator().HoldSlot().CurrentlyHeldCard());
    });
  }

  void SetActive(bool isActive) {
    // A repeated event with the same value ends here, so the removal sound is not played twice. It
    // also keeps a level that never activates the module from making a border.
    if (std::exchange(holdSlotGateModuleActive, isActive) == isActive) return;
    if (!border) MakeBorder();
    border->SetActive(isActive);
    const auto holdSlot = SceneObject::FindFirst<board::IHoldSlotView>(Which::All);
    if (holdSlot) isActive ? holdSlot->SetHoldSlotBorder(*border) : holdSlot->ResetHoldSlotBorder();
    if (!isActive) AudioEvents::HoldSlotGateBorderBeingRemoved.Trigger();
  }

  void MakeBorder() {
    border = engine_support::Resource<Template>(holdSlotGatePath)->Instantiate(&Mat().HoldCard().ContentRoot().Owner());
    oldColor = border->Child("Old")->Get<SpriteRenderer>();
    newColor = border->Child("New")->Get<SpriteRenderer>();
  }

  void FollowWhileEmpty(CardRef card) {
    if (Simulator().HoldSlot().IsEmpty()) UpdateHoldSlotBorder(card);
  }

  // None for a card that can't be held.
  static std::optional<HoldSlotGateColor> BorderColorOf(CardRef card) {
    // With no card, as on an empty pile, the border is red, which is also what shownColor starts
    // with.
    if (!card) return HoldSlotGateColor::Red;
    if (card->Type() == CardType::WildCard) return HoldSlotGateColor::Booster;
    const std::optional<SuitColor> color = ColorOf(card);
    if (!color) return std::nullopt;
    return color == SuitColor::Red ? HoldSlotGateColor::Red : HoldSlotGateColor::Black;
  }

  void UpdateHoldSlotBorder(CardRef card) {
    const std::optional<HoldSlotGateColor> color = BorderColorOf(card);
    // A card without a colour leaves the border as it is. The first test also keeps the renderers
    // from being used before MakeBorder has set them.
    if (!holdSlotGateModuleActive || !color || color == shownColor) return;
    AnimateBorderDissolve(*color);
    (color == HoldSlotGateColor::Red ? AudioEvents::HoldSlotGateBorderChangingColorRed
                                     : AudioEvents::HoldSlotGateBorderChangingColorBlack)
        .Trigger();
  }

  // A dissolve that is turned round goes back from where it stands.
  void AnimateBorderDissolve(HoldSlotGateColor targetColor) {
    // The old sprite has to be taken before the new one is replaced. Say Red to Black stands at
    // alpha 0.7 when Red is wanted again: Black goes below, Red comes on top at 0.3, and the mix
    // looks the same. After a finished dissolve the alpha is 1, so the next starts at 0.
    oldColor->SetSprite(newColor->GetSprite());
    newColor->SetSprite(borderSprites.at(static_cast<size_t>(targetColor)));
    newColor->SetAlpha(1 - newColor->Alpha());
    shownColor = targetColor;
    // Two running tweens would both write the alpha, so the earlier one has to end first.
    Tweens::KillOf(*newColor);
    Tweens::Value(newColor->Alpha(), 1, dissolveDuration, [shown = newColor](float cutoff) {
      shown->SetAlpha(cutoff);
    }).Bind(newColor);
  }

  std::string holdSlotGatePath;
  // By HoldSlotGateColor.
  std::vector<Ref<Sprite>> borderSprites;
  float dissolveDuration = 0.25f;

  bool holdSlotGateModuleActive = false;
  HoldSlotGateColor shownColor = HoldSlotGateColor::Red;
  Ref<SceneObject> border;
  Ref<SpriteRenderer> oldColor;
  Ref<SpriteRenderer> newColor;
};

DESCRIBE(HoldSlotGateModuleController) {
  type.FIELD(holdSlotGatePath).FIELD(borderSprites).FIELD(dissolveDuration);
}
COMPONENT(HoldSlotGateModuleController);

}  // namespace special_cards
