/*
 * Keeps a string between two linked cards and lets it break. In each late update the controllers
 * of both cards are looked up, the sweets of each half are filled or emptied, and the string is
 * hung anew. The flag isClearingLinkedCards joins the events: the clearing event sets it, and the
 * landing on the discard pile or an undo takes it back. While it is set, the string hangs even if
 * a card has left the tableau.
 */
#include <algorithm>

#include "board/mat/mat_controller.h"
#include "board/mat/mat_events.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/linked/link_string.h"
#include "special_cards/linked/linked_card_controller.h"

namespace special_cards {

using namespace engine;
using namespace rules;

// Hangs the string between the cards of a pair. When one is played the other waits, until the first has landed on the
// discard pile and the string breaks.
class LinkedCardAddonController final : public AddonBaseController {
 public:
  static void Describe(base::Describing<LinkedCardAddonController>& type);

 private:
  static constexpr float tooCloseDistance = 0.5f;
  static constexpr int burstsOfBreak = 4;

  // The sweets on one card's half.
  struct Candies {
    bool areShown = false;
    float fill = 0;
  };

  void OnInit(const std::shared_ptr<IAddon>& newAddon) override {
    // The addon has to be a LinkedCardAddon, since the other methods use the pointer without
    // asking.
    addon = std::dynamic_pointer_cast<LinkedCardAddon>(newAddon);
    framework::IEventBus& bus = Services::EventBus();
    Own(bus.Listen<&LinkedCardAddonController::OnClearingLinkedCards>(this));
    Own(bus.Listen<&LinkedCardAddonController::OnCardPushed>(this));
    Own(bus.Listen<&LinkedCardAddonController::OnUndoCardCleared>(this));
  }

  void OnLateUpdate(float seconds) override {
    const Ref<LinkedCardController> first = ControllerOf(addon->CurrentCard());
    const Ref<LinkedCardController> second = ControllerOf(addon->ConnectedCard());
    // The string is enabled only if both controllers were found, so the return below also guards
    // their use further on.
    string->SetEnabled(first && second && IsHanging(*first, *second));
    if (!string->IsEnabled()) return;
    // During the clearing the fills stay as they are, whatever becomes uncovered by the move.
    if (!isClearingLinkedCards) {
      Fill(firstCandies, first->IsUncovered(), seconds);
      Fill(secondCandies, second->IsUncovered(), seconds);
    }
    string->Hang({first->LinkAttachmentPoint(), firstCandies.fill},
                 {second->LinkAttachmentPoint(), secondCandies.fill});
  }

  bool IsHanging(const LinkedCardController& first, const LinkedCardController& second) const {
    if (glm::distance(first.LinkAttachmentPoint(), second.LinkAttachmentPoint()) < tooCloseDistance) return false;
    // Once the clearing is over and the played card is off the tableau, this turns false and the
    // string disappears.
    return isClearingLinkedCards || (first.IsOnTableau() && second.IsOnTableau());
  }

  void Fill(Candies& candies, bool isUncovered, float seconds) {
    // Sounds at each change, on covering as well as uncovering. The stop follows after 0.35
    // seconds by default, a little before the fill is through.
    if (std::exchange(candies.areShown, isUncovered) != isUncovered) {
      audio::AudioEventId("PLAY_LINKED_CARDS_ROZAZ_APPEARS_START").Trigger();
      Tweens::After(candiesSoundCutoff, [] {
        audio::AudioEventId("PLAY_LINKED_CARDS_ROZAZ_APPEARS_STOP").Trigger();
      }).Bind(this);
    }
    // With a duration of 0.4 a frame of 0.1 seconds adds or takes 0.25. A change of direction goes
    // on from the present fill, and the clamp stops it at 0 and 1.
    candies.fill = std::clamp(candies.fill + (isUncovered ? seconds : -seconds) / candiesDuration, 0.0f, 1.0f);
  }

  void OnClearingLinkedCards(const ClearingLinkedCardsEvent& event) {
    const Ref<LinkedCardController> lead = IsOfPair(event.Card) ? ControllerOf(event.Card) : nullptr;
    // The pair is checked before the flag is set, so another pair's event does not touch it. A
    // second event for the same pair ends here and does not stall the mat again.
    if (!lead || std::exchange(isClearingLinkedCards, true)) return;
    lead->Mat().StallWhileAnimating(lead);
  }

  void OnCardPushed(const board::CardPushedToDiscardPileEvent& event) {
    // The exchange runs only for a card of this pair. It lets the string break once, and not at
    // all for a push without a clearing before it.
    if (!IsOfPair(event.Card) || !std::exchange(isClearingLinkedCards, false)) return;
    audio::AudioEvents::LinkedCardsBreak.Trigger();
    for (int burst = 0; burst < burstsOfBreak; ++burst) {
      // The bursts lie at 0.125, 0.375, 0.625 and 0.875, in the middle of four equal parts.
      // PointAt still has the ends of the last Hang, so they appear where the string was last
      // hung.
      const float share = (static_cast<float>(burst) + 0.5f) / burstsOfBreak;
      CardController()->Mat().ShowEffect(collectEffect, string->PointAt(share));
    }
  }

  void OnUndoCardCleared(const Undo<CardClearedEvent>& undo) {
    // Without this the string would go on as if the card were still being played, with its fills
    // frozen.
    if (IsOfPair(undo.Event.Card)) isClearingLinkedCards = false;
  }

  bool IsOfPair(CardRef card) const {
    return AreSameCard(card, addon->CurrentCard()) || AreSameCard(card, addon->ConnectedCard());
  }

  // May give null, for which OnLateUpdate and OnClearingLinkedCards both check.
  Ref<LinkedCardController> ControllerOf(CardRef card) const {
    return CardController()->Mat().TryGetCardController(card).As<LinkedCardController>();
  }

  Ref<LinkString> string;
  std::string collectEffect;
  float candiesDuration = 0.4f;
  float candiesSoundCutoff = 0.35f;

  std::shared_ptr<LinkedCardAddon> addon;
  Candies firstCandies;
  Candies secondCandies;
  bool isClearingLinkedCards = false;
};

DESCRIBE(LinkedCardAddonController) {
  type.FIELD(string).FIELD(collectEffect).FIELD(candiesDuration).FIELD(candiesSoundCutoff);
}
COMPONENT(LinkedCardAddonController);

}  // namespace special_cards
