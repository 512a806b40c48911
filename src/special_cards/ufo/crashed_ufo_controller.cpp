/*
 * Plays the crash that opens the game and keeps the wreck in step with the number of repair cards
 * left. The activation event starts the intro, which counts the cards, holds the events and turns
 * the cards over at the end. Each repair card used lowers the count and starts a recharge routine,
 * and an undo raises it again. For the last card the events are held once more, until the recharge
 * has run out or is skipped or undone. Intro and recharge share one hold.
 */
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/common/card_effects.h"
#include "special_cards/common/event_hold.h"
#include "special_cards/ufo/ufo_cards.h"
#include "special_cards/ufo/ufo_module_controller.h"
#include "ui/animation/cuedeck_extensions.h"

namespace special_cards {

using namespace engine;
using namespace rules;
using board::CardController;
namespace AudioEvents = audio::AudioEvents;

// A saucer crashes onto its card as the game starts and turns the repair cards over. Each of them lights a lamp, and
// after the last the saucer module takes over. The markers of the intro: the dive, the reveal, and the wreck at rest.
class CrashedUfoController final : public board::MatPart {
 public:
  static void Describe(base::Describing<CrashedUfoController>& type);

  void Init(DuvedodozSimulator& /*simulator*/) override {
    // Stops routines from before this Init, so that they do not run on beside the new game.
    StopAll();
    Listen<CrashingUfoActivatedEvent>([this] { Start(PlayCrashingUfo()); });
    Listen<&CrashedUfoController::OnCardDestroyed>(this);
    Listen<&CrashedUfoController::OnUfoRepairCardDestroyed>(this);
    Listen<&CrashedUfoController::OnUfoRepairCardDestroyedUndone>(this);
  }

 private:
  using RepairCards = std::vector<std::shared_ptr<UfoRepairCard>>;

  static constexpr float trailToRepairCardDuration = 0.5f;
  static constexpr float delayBetweenTrailsToRepairCards = 0.1f;
  static constexpr float trailsToUfoDuration = 0.1f;
  static constexpr float delayBeforeKillingTrails = 0.2f;
  static constexpr float crashUfoDuration = 0.3f;
  static constexpr float vfxDelay = 0.35f;
  static constexpr float ufoRechargeDelay = 0.2f;

  Ref<UfoCrashSiteCardController> CrashSite() const {
    const auto sites = Mat().GetCardControllers<UfoCrashSiteCardController>();
    // Without a crash site the answer is null, which the callers check; with several, the first
    // one counts.
    return sites.empty() ? nullptr : sites.front();
  }

  bool HasBoosters() const {
    const BoosterOptions& boosters = Simulator().LevelData().BoosterOptions;
    return boosters.HasOnFireBoosters() ||
           boosters.HasAnyPreGameBooster(
               {ItemType::ColorBombPreGameBooster, ItemType::UfoPreGameBooster, ItemType::Plus2PreGameBooster});
  }

  // Boosters wait for the crash; a plain first card is turned before it.
  base::Routine PlayCrashingUfo() {
    const RepairCards repairCards = Simulator().Tableau().GetCardsOfType<UfoRepairCard>();
    repairCardsLeft = static_cast<int>(repairCards.size());
    if (!HasBoosters()) co_yield base::nextFrame;
    const Ref<UfoCrashSiteCardController> site = CrashSite();
    // The cards cannot be activated during the crash. The loop after it gives each of them back.
    for (const auto& card : repairCards) card->SetActivatable(false);
    hold.Take(Mat().Stalling());
    if (site) co_yield Crash(site, repairCards);
    // FlipRepairCard skips the cards that a trail has already turned. This loop catches the rest,
    // such as all of them when there is no crash site.
    for (const auto& card : repairCards) {
      FlipRepairCard(card);
      card->SetActivatable(true);
    }
    hold.Release();
  }

  base::Routine Crash(Ref<UfoCrashSiteCardController> site, RepairCards repairCards) {
    const Vec3 ground = EffectPointOf(*site);
    const Ref<SceneObject> intro = StartShowOn(*site, ufoIntroPath);
    intro->Place().SetPosition(entryPoint);
    const Ref<Timeline> timeline = intro->Get<Timeline>();
    const auto timeOf = [timeline](int marker) { return static_cast<float>(ui::GetMarker(*timeline, marker).time); };
    timeline->Bind("Camera Shake Track", &Mat().MatCamera());
    timeline->Play();

    co_yield Wait::Seconds(timeOf(0));
    Tweens::Move(intro->Place(), ground, crashUfoDuration).Ease(Easing::InQuad);
    // The wait covers the dive and the gap between the markers. With markers 0 and 1 at 1 and 2
    // seconds it is 0.3 + 2 - 1 = 1.3 seconds.
    co_yield Wait::Seconds(crashUfoDuration + timeOf(1) - timeOf(0));
    for (const auto& card : repairCards) {
      Reveal(card, ground);
      // The trails overlap, as each flies for 0.5 seconds and the next follows after 0.1. Four
      // cards take 0.4 seconds here, on top of the wait for the last marker.
      co_yield Wait::Seconds(delayBetweenTrailsToRepairCards);
    }
    co_yield Wait::Seconds(timeOf(2) - timeOf(1));
    intro->Destroy();
    // The site is checked again, since it may have gone during the waits.
    if (site) site->ShowWreck(repairCardsLeft);
  }

  void Reveal(const std::shared_ptr<UfoRepairCard>& card, Vec3 from) {
    const Ref<CardController> view = Mat().TryGetCardController(card);
    if (!view) return;
    // The card is turned when its trail arrives, not when it sets out. The shared pointer in the
    // callback keeps the card alive until then.
    SendTrail(from, EffectPointOf(*view), trailToRepairCardDuration).Bind(view).Then([this, card, view] {
      ShowEffectOn(*view, repairCardVfxPath);
      FlipRepairCard(card);
    });
  }

  void FlipRepairCard(const std::shared_ptr<UfoRepairCard>& card) {
    if (card->IsFacingUp()) return;
    // The rules' card is turned even if it has no view. With a view, the front is updated from the
    // turned card before the flip begins.
    card->FaceUp();
    const Ref<CardController> view = Mat().TryGetCardController(card);
    if (!view) return;
    view->View().UpdateFront(*card);
    view->FlipCard(true, true, true);
  }

  Tween SendTrail(Vec3 from, Vec3 to, float seconds) {
    // The effect is given 0.2 seconds more than the flight, so a trail of 0.5 seconds gets 0.7 and
    // is still there on arrival.
    const Ref<SceneObject> trail = Mat().ShowEffect(trailVfxPath, from, seconds + delayBeforeKillingTrails);
    trail->Place().SetRotation(Heading(from, to));
    return Tweens::Move(trail->Place(), to, seconds).Ease(Easing::OutQuad);
  }

  void OnUfoRepairCardDestroyed(const UfoRepairCardActivatedEvent& event) {
    --repairCardsLeft;
    const Ref<CardController> card = Mat().GetCardController(event.RepairCard);
    ShowEffectOn(*card, repairCardVfxPath);
    device::HapticsEvents::Heavy.Trigger();
    // A repair card used during a recharge replaces the running routine, so just the latest one
    // goes on to update the wreck, with the count of that moment.
    recharge.Stop();
    recharge = Start(RechargeUfo(EffectPointOf(*card)));
  }

  base::Routine RechargeUfo(Vec3 from) {
    const Ref<UfoCrashSiteCardController> site = CrashSite();
    if (site) SendTrail(from, EffectPointOf(*site), trailsToUfoDuration);
    // Twice the flight of 0.1 seconds, so the trail has arrived before the wreck changes.
    co_yield Wait::Seconds(2 * trailsToUfoDuration);
    if (site) {
      ShowEffectOn(*site, ufoRechargeVfxPath);
      site->ShowWreck(repairCardsLeft);
    }
    // While cards are left there is no hold to release. For the last card another 0.55 seconds
    // follow, so the hold ends about 0.75 seconds after the recharge began.
    if (repairCardsLeft > 0) co_return;
    co_yield Wait::Seconds(vfxDelay + ufoRechargeDelay);
    hold.Release();
  }

  // Behind the last repair card waits the saucer's flight, which begins inside the release.
  void OnCardDestroyed(const CardDestroyedEvent& event) {
    if (!Is<UfoRepairCard>(event.Card)) return;
    AudioEvents::UfoRepairCardUsed.Trigger();
    // Both conditions rest on OnUfoRepairCardDestroyed having run for this card, as it lowers the
    // count and starts the recharge. The routine must still be running, because it is what
    // releases the hold in the normal course.
    if (repairCardsLeft > 0 || !recharge.IsRunning()) return;
    AudioEvents::UfoRepaired.Trigger();
    hold.Take(Mat().Stalling(),
              {.fastForward = [this] { FastForwardRechargeUfo(); }, .undo = [this] { UndoRechargeUfo(); }});
  }

  void FastForwardRechargeUfo() {
    // This has to come first: its release lets the saucer's flight begin, and the module can then
    // skip it.
    EndRecharge();
    ufoModule->FastForwardUfoActivating();
  }

  void UndoRechargeUfo() {
    EndRecharge();
    ufoModule->UndoUfoActivating();
  }

  void EndRecharge() {
    // Stopped before the release, so the routine cannot go on to update the wreck or release the
    // hold a second time.
    recharge.Stop();
    hold.Release();
  }

  void OnUfoRepairCardDestroyedUndone(const Undo<UfoRepairCardActivatedEvent>& /*undo*/) {
    ++repairCardsLeft;
    if (const auto site = CrashSite()) site->ShowWreck(repairCardsLeft);
    // Also needed when cards were still left: a recharge may be running for the card that has just
    // come back.
    EndRecharge();
  }

  Ref<UfoModuleController> ufoModule;
  // Where the saucer is before its dive.
  Vec3 entryPoint{};
  std::string ufoIntroPath;
  std::string trailVfxPath;
  std::string repairCardVfxPath;
  std::string ufoRechargeVfxPath;

  // Set as the crash begins and then moved by one for each repair card used or undone. At 0 the
  // recharge leads on to the saucer's flight.
  int repairCardsLeft = 0;
  RoutineHandle recharge;
  EventHold hold{*this};
};

DESCRIBE(CrashedUfoController) {
  type.FIELD(ufoModule)
      .FIELD(entryPoint)
      .FIELD(ufoIntroPath)
      .FIELD(trailVfxPath)
      .FIELD(repairCardVfxPath)
      .FIELD(ufoRechargeVfxPath);
}
COMPONENT(CrashedUfoController);

}  // namespace special_cards
