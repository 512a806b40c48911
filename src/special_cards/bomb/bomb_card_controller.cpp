/*
 * Keeps the number and the animation of a bomb card in step with the rules and plays its
 * explosion. A turn, or its undoing, queues a TickingRoutine that moves the number by one, while
 * FollowRules sets it straight to the value in the rules. When the bomb goes off, events are held,
 * a short burn-down is queued, and DoBombExplosion releases them at its end. In between,
 * isExploding keeps ShowTimer from replacing the explosion animation.
 */
#include <algorithm>

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/events/special_card_events.h"
#include "rules/special/bomb/bomb_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"

namespace special_cards {

using namespace engine;
namespace AudioEvents = audio::AudioEvents;

// The bomb sleeps while it is covered, grows more restless as its number falls, and holds the events as it goes off.
class BombCardController final : public BlockerCardControllerOf<rules::BombCard> {
 public:
  static void Describe(base::Describing<BombCardController>& type);

  void TriggerBlockerOnce(const rules::CardPtr& /*triggerCard*/) override { EnqueueAnimation(TickingRoutine(false)); }
  void UndoTriggerBlockerOnce() override { EnqueueAnimation(TickingRoutine(true)); }

  void TriggerCannotPlayACard() override {
    ShowToolTip();
    AudioEvents::BombCardTap.Trigger();
  }

 private:
  static constexpr int bombTimerMed = 3;
  static constexpr int bombTimerHigh = 1;
  static constexpr float bombExplodeDelay = 0.3f;
  static constexpr float bombTickingDuration = 0.5f;

  void OnActivate() override {
    Listen<&BombCardController::OnBombCardTriggered>(this);
    // Read before FollowRules, so that a bomb that is already ticking when it is set up does not
    // sound as if it had just woken.
    isTicking = Card()->IsTicking();
    FollowRules();
  }

  void FollowRules() override {
    const bool isShown = IsOnTableauOrLeaving();
    bomb->SetActive(isShown);
    MakeRoomOnFace(isShown);
    if (!isShown) return;
    // The exchange stores the new state and yields the old one, and the right side then reads the
    // new one. The sounds therefore play only on the step from sleeping to ticking.
    if (!std::exchange(isTicking, Card()->IsTicking()) && isTicking) {
      AudioEvents::BombCardAppear.Trigger();
      AudioEvents::BombCardActivate.Trigger();
    }
    ShowTimer(Card()->Timer());
  }

  void ShowTimer(int turns) {
    bombTimer = std::max(turns, 0);
    timerText->SetText(std::to_string(bombTimer));
    bombWickVfx->SetActive(isTicking);
    if (!isExploding) KeepPlaying(*bombAnimation, StateName());
  }

  std::string_view StateName() const {
    // While the bomb ticks, 4 and above are "Slow", 3 and 2 "Medium", 1 and 0 "High".
    if (!isTicking) return "Disabled";
    if (bombTimer > bombTimerMed) return "Slow";
    return bombTimer > bombTimerHigh ? "Medium" : "High";
  }

  // The number takes one step towards that of the rules, and never passes it.
  base::Routine TickingRoutine(bool isUndo) {
    if (!IsOnTableau()) co_return;
    const int due = Card()->Timer();
    // Several turns may be queued while the rules are already ahead. Shown 5 with 3 due, the first
    // tick shows max(3, 4) = 4 and the next one 3. An undo from 3 with 5 due shows min(5, 4) = 4.
    ShowTimer(isUndo ? std::min(due, bombTimer + 1) : std::max(due, bombTimer - 1));
    (isUndo ? AudioEvents::BombCardTickUndo : AudioEvents::BombCardTick).Trigger();
    bombAnimation->Play("Tick");
    co_yield Wait::Seconds(bombTickingDuration);
    if (bombTimer == 0) timerText->SetText("");
  }

  void OnBombCardTriggered(const rules::BombCardTriggeredEvent& event) {
    // The event reaches the other bombs on the board too, so each must pick out its own.
    if (!IsMine(event.Card)) return;
    isExploding = true;
    bombAnimation->Play("Explode");
    HoldEvents();
    EnqueueAnimation(BurnDown(), [this] { DoBombExplosion(); });
  }

  static base::Routine BurnDown() { co_yield Wait::Seconds(bombExplodeDelay); }

  void DoBombExplosion() {
    // The queue is also flushed when the scene goes.
    if (!Mat().IsEffective()) return;
    isExploding = false;
    bomb->SetActive(false);
    InstantiateVfx(bombExplosionVfxTemplet, false);
    ShakeCamera(0.3f, 0.5f);
    AudioEvents::BombCardExplode.Trigger();
    // Pairs with the HoldEvents in OnBombCardTriggered, and comes last so that the burst has begun
    // before the game goes on.
    ReleaseEvents();
  }

  Ref<SceneObject> bomb;
  Ref<Animator> bombAnimation;
  Ref<Label> timerText;
  Ref<SceneObject> bombWickVfx;
  std::string bombExplosionVfxTemplet;

  // As they are shown.
  int bombTimer = 0;
  bool isTicking = false;
  bool isExploding = false;
};

DESCRIBE(BombCardController) {
  type.From<BlockerCardController>()
      .FIELD(bomb)
      .FIELD(bombAnimation)
      .FIELD(timerText)
      .FIELD(bombWickVfx)
      .FIELD(bombExplosionVfxTemplet);
}
COMPONENT(BombCardController);

}  // namespace special_cards
