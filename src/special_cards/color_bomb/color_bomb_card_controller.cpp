/*
 * Plays the blast of a color bomb when the rules announce it, and holds further events until it is
 * done. OnActivating copies the targets, starts the effect and reads its timeline, and
 * ScheduleBlast lays the arcs and hits out in one tween sequence. Hit takes a card off targets, so
 * that list always tells what is left to do. Fast forward hits the rest at once and then shares
 * its cleanup with undo.
 */
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"
#include "rules/special/color_bomb/color_bomb_card.h"
#include "special_cards/common/beam.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/special_card_controller.h"
#include "ui/animation/cuedeck_extensions.h"

namespace special_cards {

using namespace engine;
using board::CardController;
namespace AudioEvents = audio::AudioEvents;

// The bomb hops off its card and bursts, an arc hits each target, and then they all go together. The three markers
// of the blast's timeline say when it pops, when the arcs begin, and how long after the pop the events go on.
class ColorBombCardController final : public SpecialCardControllerOf<rules::ColorBombCard> {
 public:
  static void Describe(base::Describing<ColorBombCardController>& type);

 private:
  static constexpr float iconFadeSeconds = 0.5f;
  static constexpr float secondsBetweenArcs = 0.05f;
  static constexpr float arcSeconds = 0.2f;
  static constexpr float secondsAfterTimeline = 0.2f;

  void OnActivate() override {
    Listen<&ColorBombCardController::OnActivating>(this);
    Listen<&ColorBombCardController::OnActivatingUndone>(this);
  }

  void OnDeactivate() override {
    // The sequence calls back into this object, so it is stopped before the base class shuts down.
    EndArcs();
    SpecialCardController::OnDeactivate();
  }

  void OnActivating(const rules::ColorBombActivatingEvent& event) {
    if (!IsMine(event.BombCard)) return;
    // A copy, because Hit removes cards from it while the event keeps the full list for an undo.
    targets = event.DestroyedObjects;
    HoldEvents(
        {.fastForward = [this] { FastForwardColorBombActivation(); }, .undo = [this] { ResetColorBombActivation(); }});
    device::HapticsEvents::Heavy.Trigger();

    activationVfx = StartShowOn(*this, activationVfxTemplet);
    Timeline& timeline = *activationVfx->Get<Timeline>();
    // Bound before Play, so that the shake has its camera from the first frame.
    timeline.Bind("Camera Shake Track", &Mat().MatCamera());
    timeline.Play();
    activationVfx->Destroy(static_cast<float>(timeline.Duration()) + secondsAfterTimeline);

    const auto timeOf = [&](int marker) { return static_cast<float>(ui::GetMarker(timeline, marker).time); };
    FadeIconOut(*this, timeOf(0), iconFadeSeconds);
    // The third marker counts from the pop and not from the start, so the two are added: a pop at
    // 0.4 s and a marker at 0.8 s release the events at 1.2 s.
    ScheduleBlast(timeOf(1), timeOf(0) + timeOf(2));
  }

  // However many targets there are, the last arc lands before they go.
  void ScheduleBlast(float arcTime, float releaseTime) {
    TweenSequence sequence = Tweens::Sequence();
    for (const rules::CardPtr& target : targets) {
      // The callbacks copy the target, since the loop's reference is gone and the list has changed
      // by the time they run.
      sequence.At(arcTime, [this, target] { SendArcTo(target); });
      sequence.At(arcTime + arcSeconds, [this, target] { Hit(target); });
      arcTime += secondsBetweenArcs;
    }
    // After the loop arcTime is already one step past the last arc. With three targets from 1.0 s,
    // arcs start at 1.0, 1.05 and 1.1 s, the last lands at 1.3 s, and the release comes at 1.35 s
    // at the earliest.
    sequence.At(std::max(releaseTime, arcTime + arcSeconds), [this] {
      EndArcs();
      ReleaseEvents();
    });
    blast = sequence.Bind(this);
  }

  void SendArcTo(const rules::CardPtr& card) {
    const Ref<CardController> target = Mat().TryGetCardController(card);
    if (!target) return;
    AudioEvents::ColorBombTargets.Trigger();
    arcs.push_back(StartShowOn(*this, cardElectricityArcTemplet));
    arcs.back()->Get<Beam>()->Shoot(EffectPointOf(*this), EffectPointOf(*target), arcSeconds, Easing::InQuad);
  }

  void Hit(const rules::CardPtr& card) {
    // The card is struck off even if it has no controller any more, so a later fast forward does
    // not come back to it.
    std::erase(targets, card);
    if (const auto target = Mat().TryGetCardController(card)) ShowEffectOn(*target, cardDestroyVfxTemplet);
  }

  void EndArcs() {
    std::exchange(blast, {}).Kill();
    // The exchange empties the list before the arcs are destroyed, so a second call finds none, as
    // happens when a cleanup follows a finished blast.
    for (const Ref<SceneObject>& arc : std::exchange(arcs, {})) arc->Destroy();
  }

  void FastForwardColorBombActivation() {
    // Walks over a temporary copy, because Hit erases from targets and would invalidate the
    // iteration.
    for (const rules::CardPtr& card : rules::Cards(targets)) Hit(card);
    ResetColorBombActivation();
  }

  void ResetColorBombActivation() {
    if (activationVfx) {
      AudioEvents::ColorBombStopped.Trigger();
      activationVfx->Destroy();
    }
    EndArcs();
    ReleaseEvents();
  }

  void OnActivatingUndone(const rules::Undo<rules::ColorBombActivatingEvent>& undo) {
    if (!IsMine(undo.Event.BombCard)) return;
    ResetColorBombActivation();
    // The fade has to be stopped before the icon is made visible, or it would go on dimming it.
    Tweens::KillOf(*this);
    View().SetIconVisibility(1);
    // Uses the list in the event, as targets has lost those that were already hit.
    for (const rules::CardPtr& card : undo.Event.DestroyedObjects) {
      if (const auto target = Mat().TryGetCardController(card)) target->FlushOnlyOldAnimations();
    }
  }

  std::string activationVfxTemplet;
  std::string cardDestroyVfxTemplet;
  std::string cardElectricityArcTemplet;

  // Those that have not been hit yet.
  rules::Cards targets;
  Ref<SceneObject> activationVfx;
  std::vector<Ref<SceneObject>> arcs;
  Tween blast;
};

DESCRIBE(ColorBombCardController) {
  type.From<SpecialCardController>()
      .FIELD(activationVfxTemplet)
      .FIELD(cardDestroyVfxTemplet)
      .FIELD(cardElectricityArcTemplet);
}
COMPONENT(ColorBombCardController);

}  // namespace special_cards
