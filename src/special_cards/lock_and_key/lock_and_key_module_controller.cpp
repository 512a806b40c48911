/*
 * Answers the rules' event of a used key, and its undo, with animations; which locks open is
 * already settled in the event. Using the key sends one flying effect to each lock and starts the
 * removal of the cards, while an undo only brings the cards back, without a leap.
 */
#include "board/mat/mat_controller.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/special_card_module.h"

namespace special_cards {

using namespace engine;

// A key leaps from its card to each of its locks, and all of them burst where they lie.
class LockAndKeyModuleController final : public SpecialCardModuleControllerBase {
 public:
  static void Describe(base::Describing<LockAndKeyModuleController>& type);

 private:
  static constexpr Vec3 leapLift{0, 6, 5};

  void AddEventListeners() override {
    Listen<&LockAndKeyModuleController::OnKeyUsed>(this);
    Listen<&LockAndKeyModuleController::OnKeyUsedUndone>(this);
  }

  void OnKeyUsed(const rules::KeyUsedEvent& event) {
    for (const auto& lock : event.UnlockedLockCards) {
      // The leap reads where both cards are, so it starts before either is sent away; the key,
      // from which each leap sets out, goes last.
      LeapTo(*lock, *event.KeyCard);
      PlaySpecialCardRemovalAnimation(lock);
    }
    PlaySpecialCardRemovalAnimation(event.KeyCard);
  }

  void OnKeyUsedUndone(const rules::Undo<rules::KeyUsedEvent>& undo) {
    PlayUndoCardRemovalAnimation(undo.Event.KeyCard);
    for (const auto& lock : undo.Event.UnlockedLockCards) PlayUndoCardRemovalAnimation(lock);
    // Published once, after the return of all the cards has begun.
    EventBus().Publish(rules::UpdateCardShadesEvent{});
  }

  void LeapTo(const rules::LockCard& lock, const rules::KeyCard& key) {
    const Ref<SceneObject> leap = ShowEffectOn(*Mat().GetCardController(key), keyLeapTemplet);
    // The lookup throws if a colour has no sprite, so keySprites needs an entry for each colour a
    // key can have.
    leap->FirstBelow<SpriteRenderer>()->SetSprite(keySprites.at(static_cast<size_t>(key.Color())));
    Tweens::Jump(leap->Place(), EffectPointOf(*Mat().GetCardController(lock)), leapLift, leapDuration)
        .Ease(Easing::InOutSine);
  }

  std::string keyLeapTemplet;
  // By LockAndKeyColor.
  std::vector<Ref<Sprite>> keySprites;
  float leapDuration = 0.26f;
};

DESCRIBE(LockAndKeyModuleController) {
  type.From<SpecialCardModuleControllerBase>().FIELD(keyLeapTemplet).FIELD(keySprites).FIELD(leapDuration);
}
COMPONENT(LockAndKeyModuleController);

}  // namespace special_cards
