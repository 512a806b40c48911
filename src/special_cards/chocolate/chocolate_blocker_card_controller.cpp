/*
 * Draws chocolate over a blocked card, lets it appear when it is due and melts it when the blocker
 * is triggered. FollowRules compares what is due with isShown and queues the appearing or the
 * vanishing. TriggerBlockerOnce queues MeltFlow, which may first fly the sign over, and
 * FinishMelting then sets the final state. An undo only clears the queue and marks the return,
 * which FollowRules carries out later.
 */
#include <algorithm>

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/particles.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine_support/resources/required_resource.h"
#include "rules/special/chocolate/chocolate_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"

namespace special_cards {
namespace {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// As the pictures name it.
std::string SuitOf(ActivationCondition condition) {
  switch (condition) {
    case ActivationCondition::AnyHeart:
      return "heart";
    case ActivationCondition::AnyDiamond:
      return "diamond";
    case ActivationCondition::AnySpade:
      return "spade";
    case ActivationCondition::AnyClub:
      return "club";
    // OnActivate asks for the suit before it sets a picture, so a card with another condition,
    // such as AnyRedCard, fails there at once.
    default:
      throw base::InvalidDataError("Activation condition is currently not supported: " + base::TextOf(condition));
  }
}

}  // namespace

// The card that melts the chocolate sends a glowing sign of its suit over. The events wait until that has arrived.
class ChocolateBlockerCardController final : public BlockerCardControllerOf<ChocolateBlockerCard> {
 public:
  static void Describe(base::Describing<ChocolateBlockerCardController>& type);

  void TriggerBlockerOnce(const CardPtr& triggerCard) override {
    FlushOnlyOldAnimations();
    // Cards that destroy others send no sign, so the events need not wait for them. Without a
    // trigger card they are held too, until MeltFlow releases them.
    if (!triggerCard || !IsCardDestroyer(triggerCard->Type())) {
      const auto flush = [this] { FlushAnimationQueue(); };
      // Fast forward and undo both just flush the queue, which leaves it to FinishMelting to tidy
      // up and release the events.
      HoldEvents({.fastForward = flush, .undo = flush});
    }
    EnqueueAnimation(MeltFlow(triggerCard), [this] { FinishMelting(); });
  }

  // The chocolate comes back when the card lies still again.
  void UndoTriggerBlockerOnce() override {
    FlushAnimationQueue();
    isReappearing = true;
  }

  void TriggerCannotPlayACard() override {
    if (IsBlockerActive()) AudioEvents::ChocolateTap.Trigger();
    BlockerCardController::TriggerCannotPlayACard();
  }

 private:
  static constexpr float introDelay = 0.1f;
  static constexpr Vec3 missileHeight{0, 2, 0};

  void OnActivate() override {
    const std::string suit = SuitOf(Card()->ActivationCondition());
    bar->SetSprite(engine_support::Resource<Sprite>("chocolate-" + suit));
    missile->SetSprite(engine_support::Resource<Sprite>("effect-glow-" + suit));
    // Has to follow the line above, because the pulse takes its picture from the sprite just given
    // to the missile.
    pulse->SetPicture(missile->GetSprite());
  }

  void OnIntroAnimationFinished() override { FollowRules(); }
  void OnCardFlipped() override { FollowRules(); }

  void FollowRules() override {
    const bool isDue = IsBlockerActive() && Card()->IsFacingUp() && IsOnTableau();
    // A flip does not count as an obstacle, since BlockerIntroFlow waits for its end itself.
    const bool isOnItsWay = HasAnimationPending() && !IsPlayingFlipAnimation();
    // If the chocolate is due while another animation is pending, isShown stays false, so a later
    // call tries again. Removal does not wait in this way.
    if (isDue == isShown || (isDue && isOnItsWay)) return;
    // Set when the animation is queued and not when it ends, so that further calls in the meantime
    // do not queue it twice.
    isShown = isDue;
    // The empty routine sends the change through the queue, behind the animations that are already
    // waiting there.
    if (!isDue) return EnqueueAnimation({}, [this] { chocolate->Play("Gone"); });
    EnqueueAnimation(BlockerIntroFlow(std::exchange(isReappearing, false)), [this] { chocolate->Play("Whole"); });
  }

  base::Routine BlockerIntroFlow(bool isUndo) {
    co_yield Wait::Seconds(introDelay);
    while (IsPlayingFlipAnimation()) co_yield base::nextFrame;
    AudioEvents::ChocolateAppear.Trigger();
    if (isUndo) AudioEvents::ChocolateVfxReappear.Trigger();
    co_yield PlayClip(*chocolate, "Appear");
  }

  // The card is taken by value because the routine goes on after its caller has returned, when a
  // reference might no longer hold.
  base::Routine MeltFlow(CardPtr triggerCard) {
    const Ref<CardController> sender = Mat().TryGetCardController(triggerCard);
    // The sender is tested first, so the type of the trigger card is read only when a controller
    // was found for it. Wild cards melt the chocolate without a sign.
    if (sender && !IsCardDestroyer(triggerCard->Type()) && triggerCard->Type() != CardType::WildCard) {
      AudioEvents::ChocolateVfxAppear.Trigger();
      pulse->Restart();
      co_yield MoveToTarget(sender->Place().Position() + missileHeight, pulse->Place().Position() + missileHeight);
    }
    AudioEvents::ChocolateRemoved.Trigger();
    InstantiateVfx(meltVfxTemplet, false);
    // The wait is kept in a variable so that the events can be released before the melting is
    // waited for. The game goes on while the clip still runs.
    const Wait melting = PlayClip(*chocolate, "Melt");
    ReleaseEvents();
    co_yield melting;
  }

  base::Routine MoveToTarget(Vec3 start, Vec3 end) {
    const float duration = durationByDistance.At(glm::distance(start, end));
    missile->Place().SetPosition(start);
    missile->Owner().SetActive(true);
    // A duration of zero skips the loop, and so the division in it. Otherwise share runs from 0
    // towards 1: 0.1 s of 0.4 s gives 0.25, and positionOverDuration turns that into the part of
    // the way covered.
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
      Rest::Disturb();
      const float share = elapsed / duration;
      const float progress = std::clamp(positionOverDuration.At(share), 0.0f, 1.0f);
      // The offset bends the path along z alone and is added after the clamp, so it may leave the
      // straight line freely.
      missile->Place().SetPosition(glm::mix(start, end, progress) + Vec3(0, 0, offsetOverDuration.At(share)));
      co_yield base::nextFrame;
    }
    missile->Owner().SetActive(false);
  }

  // Repeats the end of MeltFlow and MoveToTarget on purpose: a flush can cut them short with the
  // missile in flight and the events still held.
  void FinishMelting() {
    isShown = false;
    missile->Owner().SetActive(false);
    pulse->Clear();
    chocolate->Play("Gone");
    ReleaseEvents();
  }

  Ref<Animator> chocolate;
  Ref<SpriteRenderer> bar;
  Ref<SpriteRenderer> missile;
  Ref<Particles> pulse;
  std::string meltVfxTemplet;
  Curve durationByDistance;
  Curve positionOverDuration;
  Curve offsetOverDuration;

  // Or about to be.
  bool isShown = false;
  bool isReappearing = false;
};

DESCRIBE(ChocolateBlockerCardController) {
  type.From<BlockerCardController>()
      .FIELD(chocolate)
      .FIELD(bar)
      .FIELD(missile)
      .FIELD(pulse)
      .FIELD(meltVfxTemplet)
      .FIELD(durationByDistance)
      .FIELD(positionOverDuration)
      .FIELD(offsetOverDuration);
}
COMPONENT(ChocolateBlockerCardController);

}  // namespace special_cards
