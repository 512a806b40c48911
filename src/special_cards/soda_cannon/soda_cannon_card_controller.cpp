/*
 * Runs a soda cannon card from its uncovering to its shot. Spawn replaces the card's mesh with a
 * bottle and starts a looping routine that marks the cards in reach. OnActivating ends that loop,
 * gathers the targets and opens a volley, and Fire then strikes them one by one as the jet
 * arrives; the volley's callbacks can hurry this or undo it. The counter follows the trigger
 * events at once while its label lags behind, and hasFired keeps FollowRules from setting up
 * another bottle after the shot.
 */
#include <algorithm>

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/soda_cannon/soda_cannon_card.h"
#include "rules/special/soda_cannon/soda_cannon_module.h"
#include "special_cards/common/beam.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/volley.h"
#include "special_cards/soda_cannon/soda_cannon_controller.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Once uncovered the card stands up as a bottle, which counts down and marks what it would hit. When it fires, each
// target goes at the moment at which the jet reaches it.
class SodaCannonCardController final : public BlockerCardControllerOf<SodaCannonCard> {
 public:
  static void Describe(base::Describing<SodaCannonCardController>& type);

  void TriggerBlockerOnce(const CardPtr& /*triggerCard*/) override {
    // Without a bottle there is no label to step. Spawn takes the count from the card when it
    // makes one.
    if (!bottle) return;
    bottle->PlayTrigger();
    StepCounter(-1);
  }

  void UndoTriggerBlockerOnce() override {
    if (!bottle) return;
    bottle->PlayUndoTrigger();
    StepCounter(1);
  }

  void TriggerCannotPlayACard() override {
    if (IsBlockerActive()) AudioEvents::SodaCannonCardTap.Trigger();
    BlockerCardController::TriggerCannotPlayACard();
  }

 private:
  static constexpr float secondsToPreview = 1.5f;
  static constexpr float markSeconds = 1;
  // Cards that are equally far away still go one after the other.
  static constexpr float leastSecondsBetweenHits = 0.06f;

  void OnActivate() override {
    View().SetFront(cardSprites.at(ColorIndex()));
    Listen<&SodaCannonCardController::OnSpawning>(this);
    Listen<&SodaCannonCardController::OnSpawningUndone>(this);
    Listen<&SodaCannonCardController::OnActivating>(this);
  }

  void OnDeactivate() override {
    StopAll();
    if (bottle) AudioEvents::SodaCannonShakeStop.Trigger(Owner());
    // After the shot the bottle hangs under the effects root and no longer under the card, so it
    // has to be destroyed here, with a delay that lets its last animation be seen.
    if (bottle && hasFired) {
      bottle->FastForward();
      bottle->Owner().Destroy(sodaCannonDestroyOffset);
    }
    volley.End();
    BlockerCardController::OnDeactivate();
  }

  // The rules spawn only the cannons that a move uncovers.
  void OnIntroAnimationFinished() override {
    if (!IsUncovered()) return;
    // The flag also lets FollowRules set up a bottle again if there is none.
    Card()->SetSpawned(true);
    Spawn();
  }

  void FollowRules() override {
    if (hasFired) return;
    if (Card()->Spawned() && !bottle) Spawn();
    // While a delayed step is running the label is left alone, or it would change before its time.
    if (bottle && !updateCounterTextCo.IsRunning() && counter != Card()->Counter()) ShowCounter(Card()->Counter());
  }

  size_t ColorIndex() const { return static_cast<size_t>(Card()->Color()); }

  void OnSpawning(const SodaCannonSpawningEvent& event) {
    if (IsMine(event.SodaCannonCard)) Spawn();
  }

  void OnSpawningUndone(const Undo<SodaCannonSpawningEvent>& undo) {
    if (!IsMine(undo.Event.SodaCannonCard)) return;
    RemoveBottle();
    View().ShowMeshRenderer(true);
  }

  void Spawn() {
    // Clearing first keeps a repeated spawn from leaving two bottles, or two marking loops.
    RemoveBottle();
    bottle = engine_support::Resource<Template>(sodaBottlePath)->Instantiate<SodaCannonController>(&Owner());
    bottle->Place().SetLocalPosition(View().RotationTransform().LocalPosition());
    bottle->Setup(Card()->Color(), Card()->Direction());
    ShowCounter(Card()->Counter());
    View().ShowMeshRenderer(false);
    areaOfEffectCoroutine = Start(ShowAreaOfEffect());
  }

  void RemoveBottle() {
    // The routines use the bottle without checking it, so they must stop before it goes.
    StopAll();
    if (!bottle) return;
    AudioEvents::SodaCannonShakeStop.Trigger(Owner());
    std::exchange(bottle, {})->Owner().Destroy();
  }

  void ShowCounter(int value) {
    counter = value;
    bottle->SetCounterText(counter);
  }

  // The number changes a moment after the bottle has begun to spin. A step that is still due is made at once.
  void StepCounter(int step) {
    // This has to be read before Stop. Suppose the label shows 6 and a step to 5 is still due when
    // the next one comes: 5 is shown at once, counter becomes 4, and the label follows after half
    // the delay, by default 0.375 seconds.
    const bool isHurried = updateCounterTextCo.IsRunning();
    updateCounterTextCo.Stop();
    ShowCounter(counter);
    counter += step;
    updateCounterTextCo = Start(UpdateCounterText(updateCounterTextDelay * (isHurried ? 0.5f : 1)));
    SetShake();
  }

  base::Routine UpdateCounterText(float delay) {
    co_yield Wait::Seconds(delay);
    ShowCounter(counter);
  }

  void SetShake() {
    // With a threshold of 3 the strength is 0 at a count of 4, a third at 3, two thirds at 2 and
    // full at 1. The clamp holds it at 0 for higher counts and at 1 for a count of 0.
    bottle->SetShakeStrength(Clamp01(1 - static_cast<float>(counter - 1) / static_cast<float>(cannonShakeThreshold)));
    const bool isHeard = counter <= cannonShakeAudioThreshold;
    (isHeard ? AudioEvents::SodaCannonShakeStart : AudioEvents::SodaCannonShakeStop).Trigger(Owner());
  }

  base::Routine ShowAreaOfEffect() {
    co_yield Wait::Seconds(secondsToPreview);
    SetShake();
    bottle->ShowPreviewVfx(true);
    while (true) {
      // The period runs from the start of a pass, so the time spent on marking is taken off the
      // wait at the end. If marking takes 0.5 seconds, 2.5 of the default 3 remain.
      const double nextPass = Time::ExactNow() + sodaCannonAoEPreviewDelay;
      float reached = 0;
      for (const CardPtr& card : CardsInReach()) {
        const float distance = DistanceTo(card);
        // Only the stretch since the last card is waited for: at speed 40, cards at distances 20
        // and 30 are marked after 0.5 seconds and 0.25 more. This needs the nearest first, or the
        // wait would be negative.
        co_yield Wait::Seconds((distance - std::exchange(reached, distance)) / sodaCannonAoEProjectileSpeed);
        const Ref<CardController> target = Mat().TryGetCardController(card);
        // The list was made before the waits, and a card may have left the tableau since.
        if (!target || !Simulator().Tableau().Contains(card)) continue;
        ShowEffectOn(*target, cardTargetVfxTemplets.at(ColorIndex()), markSeconds);
      }
      co_yield Wait::Seconds(static_cast<float>(nextPass - Time::ExactNow()));
    }
  }

  // The nearest first.
  Cards CardsInReach() const {
    const Tableau& tableau = Simulator().Tableau();
    const TableauSlot* slot = tableau.GetSlot(Card());
    // A cannon that is off the tableau or no longer active reaches nothing. The loop that asks
    // then simply waits for its next pass.
    if (!slot || !IsBlockerActive()) return {};
    const rules::Rect area = SodaCannonModule::GetAreaOfEffectRect(slot->Position, Card()->Direction());
    Cards cards = tableau.GetCardsOnTop();
    std::erase_if(cards, [&](const CardPtr& card) {
      return IsMine(card) || !SodaCannonCard::CanTrigger(card) || !tableau.IsCardInArea(card, area);
    });
    std::ranges::stable_sort(cards, {}, [this](const CardPtr& card) { return DistanceTo(card); });
    return cards;
  }

  float DistanceTo(const CardPtr& card) const {
    // A card without a controller counts as distance 0, so it sorts first and causes no wait of
    // its own.
    const Ref<CardController> target = Mat().TryGetCardController(card);
    return target ? glm::distance(EffectPointOf(*target), EffectPointOf(*this)) : 0;
  }

  void OnActivating(const SodaCannonActivatingEvent& event) {
    if (!IsMine(event.SodaCannonCard)) return;
    if (!bottle) Spawn();
    hasFired = true;
    // This must come after the Spawn above, which starts the marking loop itself.
    areaOfEffectCoroutine.Stop();
    bottle->ShowPreviewVfx(false);
    // The bottle has to outlast the card, which may be deactivated while the jet is still on its
    // way.
    bottle->Owner().SetParent(&Mat().VfxRoot());
    device::HapticsEvents::Heavy.Trigger();
    AudioEvents::SodaCannonShakeStop.Trigger(Owner());

    for (const auto& [card, slot] : event.DestroyedObjects) targets.push_back(card);
    volley.Begin(
        Mat(), Card(),
        {.fastForward = [this] { FastForwardSodaCannonActivation(); }, .undo = [this] { UndoSodaCannonActivation(); }});
    Start(Fire());
  }

  base::Routine Fire() {
    bottle->PlayActivate();
    co_yield Wait::Seconds(sodaCannonPopOffset);
    ShootJet();
    const double shotAt = Time::ExactNow();
    // Distances are measured from the card but the jet starts at the muzzle, so this part is taken
    // off. A target 50 away with the muzzle at 10 is hit (50 - 10) / 200 = 0.2 seconds after the
    // shot.
    const float toMuzzle = glm::distance(bottle->MuzzlePosition(), EffectPointOf(*this));
    while (!targets.empty()) {
      const double hitAt = shotAt + (DistanceTo(targets.front()) - toMuzzle) / sodaCannonProjectileSpeed;
      // Hit times are reckoned from the shot, so waits don't add up. A target whose time has
      // already passed still comes 0.06 seconds after the one before.
      co_yield Wait::Seconds(std::max(static_cast<float>(hitAt - Time::ExactNow()), leastSecondsBetweenHits));
      const CardPtr target = targets.front();
      // The target is taken off the list before it is struck, so a fast-forward splashes only
      // those that are left.
      targets.erase(targets.begin());
      Splash(target);
      volley.Hit(target);
    }
    co_yield Wait::Seconds(secondsAfterLastHit);
    volley.End();
  }

  void ShootJet() {
    // The jet crosses the tableau's width at the same speed by which Fire reckons its hits. If one
    // changes without the other, cards go before or after the jet reaches them.
    constexpr float length = Tableau::TableauSize.Width;
    const Vec3 muzzle = bottle->MuzzlePosition();
    const Vec3 way{Card()->Direction() == CardDirection::Right ? length : -length, 0, 0};
    bottle->SetShakeStrength(0);
    ShakeCamera(0.2f, 0.3f);
    jet = Mat().ShowEffect(jetTemplets.at(ColorIndex()), muzzle, sodaCannonDestroyOffset);
    jet->Get<Beam>()->Shoot(muzzle, muzzle + way, length / sodaCannonProjectileSpeed, Easing::Linear);
  }

  void Splash(const CardPtr& target) {
    // One target can bring others down with it, and each gets its own splash. They are remembered
    // so that an undo can remove them.
    for (const CardPtr& struck : volley.StruckWith(target)) {
      splashes.push_back(ShowEffectOn(*Mat().GetCardController(struck), cardDestroyVfxTemplets.at(ColorIndex())));
    }
  }

  void FastForwardSodaCannonActivation() {
    // Fire is stopped first, so that it can't strike the remaining targets a second time. The
    // label then catches up with the counter.
    StopAll();
    ShowCounter(counter);
    for (const CardPtr& target : std::exchange(targets, {})) Splash(target);
    volley.End();
  }

  void UndoSodaCannonActivation() {
    RemoveBottle();
    // The jet is still null if the undo comes before the shot, which is why the loop checks each
    // effect.
    splashes.push_back(jet);
    for (const Ref<SceneObject>& effect : splashes) {
      if (effect) effect->Destroy();
    }
    volley.End();
  }

  std::string sodaBottlePath;
  // For a red cannon, and for a black one.
  std::vector<Ref<Sprite>> cardSprites;
  std::vector<std::string> cardTargetVfxTemplets;
  std::vector<std::string> jetTemplets;
  std::vector<std::string> cardDestroyVfxTemplets;
  int cannonShakeThreshold = 3;
  int cannonShakeAudioThreshold = 3;
  float updateCounterTextDelay = 0.75f;
  float sodaCannonPopOffset = 0.75f;
  float sodaCannonDestroyOffset = 2;
  float sodaCannonProjectileSpeed = 200;
  float sodaCannonAoEPreviewDelay = 3;
  float sodaCannonAoEProjectileSpeed = 40;
  float secondsAfterLastHit = 0.3f;

  Ref<SodaCannonController> bottle;
  // As far as the events have told; the label may be a step behind.
  int counter = 0;
  RoutineHandle updateCounterTextCo;
  RoutineHandle areaOfEffectCoroutine;
  bool hasFired = false;
  Cards targets;
  Ref<SceneObject> jet;
  std::vector<Ref<SceneObject>> splashes;
  Volley volley{*this};
};

DESCRIBE(SodaCannonCardController) {
  type.From<BlockerCardController>()
      .FIELD(sodaBottlePath)
      .FIELD(cardTargetVfxTemplets)
      .FIELD(cardSprites)
      .FIELD(jetTemplets)
      .FIELD(cardDestroyVfxTemplets)
      .FIELD(cannonShakeThreshold)
      .FIELD(cannonShakeAudioThreshold)
      .FIELD(updateCounterTextDelay)
      .FIELD(sodaCannonPopOffset)
      .FIELD(sodaCannonDestroyOffset)
      .FIELD(sodaCannonProjectileSpeed)
      .FIELD(sodaCannonAoEPreviewDelay)
      .FIELD(sodaCannonAoEProjectileSpeed)
      .FIELD(secondsAfterLastHit);
}
COMPONENT(SodaCannonCardController);

}  // namespace special_cards
