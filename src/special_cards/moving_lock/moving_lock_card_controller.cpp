/*
 * Lays out the face of a card that a group's lock may stand on. The jelly follows the rules
 * through FollowRules, while SetCarriesLock is told from outside when the lock comes or goes;
 * either change ends in LayOutFace, which weighs the two.
 */
#include "special_cards/moving_lock/moving_lock_card_controller.h"

#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine_support/resources/required_resource.h"

namespace special_cards {

using namespace engine;
namespace AudioEvents = audio::AudioEvents;

DESCRIBE(MovingLockCardController) {
  type.From<BlockerCardController>().FIELD(jelly).FIELD(movingLockSettings);
}
COMPONENT(MovingLockCardController);

// Neighbours get different splatters.
void MovingLockCardController::OnActivate() {
  constexpr int jellySplatterCount = 5;
  // Five ids in a row give five splatters: 10 to 14 give 0 to 4, and 15 starts again.
  const int jellyIndex = Card()->Id().value % jellySplatterCount;
  jelly->SetSprite(engine_support::Resource<Sprite>(
      movingLockSettings.GetJellySplatterTempletAsset(Card()->GroupId(), jellyIndex).Path()));
  FollowRules();
}

void MovingLockCardController::FollowRules() {
  jelly->Owner().SetActive(Card()->IsPedestalActive());
  LayOutFace();
}

void MovingLockCardController::SetCarriesLock(bool carries) {
  carriesLock = carries;
  LayOutFace();
}

void MovingLockCardController::LayOutFace() {
  // The lock overrules the jelly: with it the suit gets no width at all. Otherwise the jelly's own
  // active state decides, so FollowRules sets that first.
  if (carriesLock) return View().SetFaceLayout({.suitWidth = 0});
  MakeRoomOnFace(jelly->Owner().IsActive());
}

void MovingLockCardController::TriggerCannotPlayACard() {
  if (IsBlockerActive()) {
    AudioEvents::MovingLockBearTap.Trigger();
  } else if (Card()->IsPedestalActive()) {
    AudioEvents::SlimeCardTap.Trigger();
  }
  BlockerCardController::TriggerCannotPlayACard();
}

}  // namespace special_cards
