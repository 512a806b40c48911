#pragma once

#include <string_view>

#include "board/cards/card_controller.h"
#include "special_cards/common/event_hold.h"

namespace special_cards {

// The base of the cards that show more than a face. Events start what such a card plays; what it looks like in between
// it reads from the rules, in FollowRules, so that no order of moves, undos and skipped shows leaves it wrong.
// Field: crowdedFace.
class SpecialCardController : public board::CardController {
 public:
  static void Describe(base::Describing<SpecialCardController>& type);

 protected:
  // Show whatever differs from the card in the rules. Called in every frame in which no event is held back and the
  // card's queue is empty.
  virtual void FollowRules() {}

  // The hold ends at the latest when the card is deactivated or hidden.
  void HoldEvents();
  void HoldEvents(HoldActions actions);
  // The waiting events arrive inside the call, and may deactivate this card: do it last.
  void ReleaseEvents() { hold.Release(); }

  // Plays an effect where the card is seen, for that long. Unless it is the view's child it stays behind.
  engine::Ref<engine::SceneObject> InstantiateVfx(std::string_view templet, bool parentToView, float seconds = 2);
  // The amount is in board units.
  void ShakeCamera(float seconds, float amount);

  // The big suit gives way, as crowdedFace says, or stands as on a plain card.
  void MakeRoomOnFace(bool isCrowded) { View().SetFaceLayout(isCrowded ? crowdedFace : board::FaceLayout()); }
  const board::FaceLayout& CrowdedFace() const { return crowdedFace; }

  bool IsMine(rules::CardRef other) const { return rules::AreSameCard(Card(), other); }
  // As the views have it; it is true from the moment at which the card sets off.
  bool IsOnTableau() const { return MatLocation() == board::CardMatLocation::Tableau; }
  // What a card wears on the tableau stays on until it lands on the discard pile.
  bool IsOnTableauOrLeaving() const;
  // As the rules have it.
  bool IsUncovered() const;

  // A subclass that overrides one of these calls it.
  void OnDeactivate() override { ReleaseEvents(); }
  void OnDisabled() override { ReleaseEvents(); }
  void OnLateUpdate(float seconds) override;

 private:
  board::FaceLayout crowdedFace;
  EventHold hold{*this};
};

template <class T>
using SpecialCardControllerOf = board::CardControllerOf<T, SpecialCardController>;

}  // namespace special_cards
