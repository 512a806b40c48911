// How the parts of a postcard come to life, and how its camera follows them.

#include <fmt/core.h>

#include <algorithm>
#include <glm/common.hpp>

#include "base/random.h"
#include "contracts/audio/audio_service.h"
#include "engine/animation/particles.h"
#include "engine/animation/timeline.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine_support/resources/resources.h"
#include "features/areas/postcard/area_view.h"

namespace areas {
namespace {

using engine::Ref;
using engine::RoutineHandle;
using engine::SceneObject;
using engine::SpriteRenderer;
using engine::Vec2;
using engine::Vec3;
using engine::Wait;
using framework::ConsoleLog;

// The card shows this share of the square texture's height, and crops the rest evenly.
constexpr float shownHeight = 0.72f;
// The share cut off at the top and again at the bottom: (1 - 0.72) / 2 = 0.14. It must change
// together with shownHeight.
constexpr float verticalFrustumCrop = 0.14f;
// The share of its move by which the camera drifts on in each frame.
constexpr float cameraInertia = 0.00075f;

// No number of the game depends on what a postcard draws.
base::Random& Whim() {
  // The seed is fixed, and effect seeds and the choice of sounds draw from this one sequence, so
  // an added call shifts all that follow.
  static base::Random random(1);
  return random;
}

// One that fails has ended too.
base::Routine WaitForAll(std::vector<RoutineHandle> routines) {
  while (std::ranges::any_of(routines, &RoutineHandle::IsRunning)) co_yield base::nextFrame;
}

// An upright box in the world.
class Bounds {
 public:
  void Enclose(const engine::Transform& place, Vec3 localMin, Vec3 localMax) {
    for (const Vec3 corner : {place.ToWorld(localMin), place.ToWorld(localMax)}) {
      min = glm::min(min, corner);
      max = glm::max(max, corner);
    }
  }
  bool IsEmpty() const { return min.x > max.x; }
  Vec3 Centre() const { return (min + max) / 2.f; }
  Vec3 Size() const { return max - min; }

 private:
  // The box starts inside out, so the first corner replaces both ends and IsEmpty can tell that
  // nothing was enclosed.
  Vec3 min{std::numeric_limits<float>::max()};
  Vec3 max{std::numeric_limits<float>::lowest()};
};

// Gathers two boxes in one pass, marked meshes and plain sprites, and lets the marked one win even
// if it is smaller.
Bounds BoundsOf(const PostcardStep& step) {
  Bounds marked;
  Bounds sprites;
  for (const Ref<SceneObject>& subPart : step.subParts) {
    for (const Ref<SceneObject>& part : subPart->Children()) {
      const std::optional<PartType> type = TryGetPartType(*part);
      // One child without a type empties the answer for the whole step, and AnimateCameraPart then
      // asks for no camera.
      if (!type) return {};
      const auto mesh = part->Get<engine::MeshRenderer>();
      if (mesh && type == PartType::CustomBounds) {
        // The mesh lies flat in its own x and z, so its object has to be turned to face the
        // camera, as by 90 degrees about x.
        const Vec3 half = Vec3(mesh->Size().x, 0, mesh->Size().y) / 2.f;
        marked.Enclose(part->Place(), -half, half);
      }
      const auto sprite = part->Get<SpriteRenderer>();
      // Leans on the order of PartType: Fixed, Enable and Disable are 0 to 2, so the sprites of
      // effects do not widen the frame.
      if (sprite && *type <= PartType::Disable) {
        sprites.Enclose(part->Place(), Vec3(sprite->Box().Min(), 0), Vec3(sprite->Box().Max(), 0));
      }
    }
  }
  return marked.IsEmpty() ? sprites : marked;
}

}  // namespace

// Steps that share the task's id run at the same time, and the routine ends with the last of them.
// An id that no step has ends it without an error.
base::Routine AreaView::PlayCompleteTaskAnimation(progression::TaskId task) {
  const Ref<AreaView> self = this;
  const base::Subscription animation = BeginAnimation();
  if (animateCamera) {
    cameras->ReturnAllCameras();
    cameras->GetDefaultCamera();
    co_yield base::nextFrame;
    // The view may be destroyed during the yielded frame, so this comes before its members are
    // used again.
    if (!self) co_return;
  }
  std::vector<RoutineHandle> running;
  for (const PostcardStep& step : steps) {
    if (step.id == task.Id) running.push_back(Start(PlayAnimations(step, animateCamera)));
  }
  co_yield WaitForAll(std::move(running));
}

base::Routine AreaView::RevealAllParts(int32_t areaIndex) {
  const Ref<AreaView> self = this;
  const base::Subscription animation = BeginAnimation();
  for (const Object& sparks : std::exchange(autoVfxInstances, {})) {
    if (sparks) sparks->Destroy();
  }
  PrepareEffectLayers();

  std::vector<RoutineHandle> running;
  if (animateCamera) {
    cameras->ReturnAllCameras();
    animCompletion->BindAt(0, cameras->GetDefaultCamera());
    running.push_back(Start(PlayTimeline(animCompletion)));
  }
  float delay = 0;
  // The steps all start now and each waits out its own delay: at 0.7 the third begins after 1.4
  // seconds, whether or not the second has ended.
  for (const PostcardStep& step : steps) {
    running.push_back(Start(PlayDelayedTaskReveal(step, delay, areaIndex)));
    delay += multiStepDelay;
  }
  co_yield WaitForAll(std::move(running));
  if (self) stamp->SetActive(true);
}

// The step is a copy, since the routine outlives the call and SetSteps may replace the list
// meanwhile. The camera is left alone here because animCompletion moves it for the whole reveal.
base::Routine AreaView::PlayDelayedTaskReveal(PostcardStep step, float delay, int32_t areaIndex) {
  co_yield Wait::Seconds(delay);
  Services::Audio().PlayAreaAddItemSound(step.id, areaIndex);
  co_yield PlayAnimations(step, false);
}

// A sub part with a timeline holds up the next one until it has ended. One that dissolves holds it
// up only for multiPartDelay, so dissolves can overlap.
base::Routine AreaView::PlayAnimations(PostcardStep step, bool movesCamera) {
  if (movesCamera) AnimateCameraPart(step);
  size_t dissolved = 0;
  for (const Object& subPart : step.subParts) {
    subPart->SetActive(true);
    if (const auto timeline = subPart->Get<engine::Timeline>()) {
      co_yield PlayTimeline(timeline);
      continue;
    }
    if (dissolved++ == 0) co_yield Wait::Seconds(dissolveStartDelay);
    AnimatePartAsComplete(subPart);
    co_yield Wait::Seconds(multiPartDelay);
  }
  // Skipped as soon as one sub part had a timeline. A step without sub parts does wait, as 0
  // equals 0.
  if (dissolved == step.subParts.size()) co_yield Wait::Seconds(dissolveEndDelay);
  if (movesCamera) cameras->GetDefaultCamera();
}

void AreaView::AnimatePartAsComplete(const Object& subPart) {
  using enum PartType;
  const bool bounces = std::ranges::count(noBounceSubParts, subPart) == 0;
  // The loop needs a copy, because StartEffect can add a loaded effect to these same children.
  for (const Object& part : std::vector(subPart->Children())) {
    const PartType type = GetPartType(*part);
    if (type == Fixed || type == VfxFixed) part->SetActive(true);
    if (type == Enable || type == Disable) Start(Dissolve(part, type == Enable, bounces));
    if (type == VfxEnable) StartEffect(part);
    if (type == VfxDisable) part->SetActive(false);
    const auto sound = part->Get<AudioEventsSelector>();
    // Reaches only a selector whose triggerEvent is None; one set to OnEnable or OnDisable ignores
    // this call.
    if (type == Audio && sound) sound->TriggerAudioEvent();
  }
}

// With a reference, the effect becomes a sibling of the part, which is not switched on itself.
// Without one, the part is the effect.
void AreaView::StartEffect(const Object& part) {
  const auto reference = part->Get<AreaVfxReference>();
  (reference ? reference->InstantiateVfx(*part->Parent()) : part)->SetActive(true);
}

base::Routine AreaView::Dissolve(Object part, bool appears, bool bounces) {
  const Ref<SpriteRenderer> sprite = part->Get<SpriteRenderer>();
  const Ref<engine::Material> ownMaterial = sprite->SharedMaterial();
  const Vec3 ownScale = part->Place().LocalScale();
  // Each dissolve needs a copy of its own, as sprites that dissolve together can have different
  // cutoffs.
  const Ref<engine::Material> material = dissolveMaterial->Copy();
  material->Set("_Enable_on_Disable_off", appears ? 1.f : 0.f);
  sprite->SetMaterial(material);
  // A part that disappears is switched on too, so that it can be seen going, and is switched off
  // after the loop.
  part->SetActive(true);
  const Object emitter = appears ? AddSparks(*sprite) : nullptr;
  if (appears) PlayAutomaticAudio();

  const float duration =
      std::max({dissolveAnimationCurve.End(), bounceAnimationCurve.End(), overBrightAnimationCurve.End()});
  for (float elapsed = 0; elapsed <= duration;) {
    elapsed += engine::Time::Delta();
    const float share = engine::Clamp01(dissolveAnimationCurve.At(elapsed));
    // The padding carries the edge past the sprite at both ends: with 0.1 the cutoff runs from
    // -0.1 to 1.1.
    material->Set("_Cutoff", engine::Lerp(-dissolveUvPadding, 1 + dissolveUvPadding, share));
    material->Set("_Overbright", overBrightAnimationCurve.At(elapsed));
    if (emitter) emitter->Place().SetLocalPosition({0, (share - 0.5f) * sprite->Size().y, 0});
    const float stretch = bounceAnimationCurve.At(elapsed);
    // The width shrinks as the height grows, which keeps the area: a stretch of 1.25 leaves 0.8 of
    // the width. The test for zero guards the division.
    if (bounces && stretch > 0) part->Place().SetLocalScale(ownScale * Vec3(1 / stretch, stretch, 1));
    co_yield base::nextFrame;
  }
  sprite->SetMaterial(ownMaterial);
  part->SetActive(appears);
  part->Place().SetLocalScale(ownScale);
}

// Answers the emitter that rides on the dissolving edge. The second one stays in the middle of the sprite.
Ref<SceneObject> AreaView::AddSparks(const SpriteRenderer& sprite) {
  if (!automaticVfxTriggers || !automaticVfxTemplet) return nullptr;
  const Object sparks = engine_support::InstantiateChild(sprite.Owner(), Object(automaticVfxTemplet));
  autoVfxInstances.push_back(sparks);
  sparks->Place().SetLocalPosition(Vec3(sprite.Box().Center(), 0));
  sparks->SetActive(true);
  const std::vector<Object> emitters = sparks->Children();
  if (emitters.size() < 2) {
    ConsoleLog::Error(fmt::format("Postcard {}: Automatic VFX templet '{}' requires at least 2 children (found {}).",
                                  PostcardName(), automaticVfxTemplet->Name(), emitters.size()));
    // The sparks stay listed for RevealAllParts to destroy, and Dissolve goes on with no emitter
    // to move.
    return nullptr;
  }
  const auto seed = static_cast<uint32_t>(Whim().Next());
  for (const int index : {0, 1}) {
    const auto particles = emitters[index]->FirstBelow<engine::Particles>();
    if (!particles) {
      ConsoleLog::Error(fmt::format("Postcard {}: {} emitter parent in automatic VFX templet '{}' has no children.",
                                    PostcardName(), index == 0 ? "First" : "Second", automaticVfxTemplet->Name()));
      continue;
    }
    particles->SetArea({sprite.Size().x, 0});
    particles->SetOrder(sprite.Order() + index + 1);
    particles->SetSeed(seed);
  }
  return emitters.front();
}

void AreaView::PlayAutomaticAudio() const {
  if (!automaticAudioTriggers || !automaticAudioTemplet) return;
  const auto selectors = automaticAudioTemplet->Below<AudioEventsSelector>(engine::Which::All);
  // The remainder picks the selector: 7 among 3 gives index 1. With none, the remainder would
  // divide by zero.
  if (!selectors.empty()) selectors[static_cast<size_t>(Whim().Next()) % selectors.size()]->TriggerAudioEvent();
}

// The camera stays within what its home sees, so the picture's edges never come into view.
void AreaView::AnimateCameraPart(const PostcardStep& step) {
  const Bounds bounds = BoundsOf(step);
  if (bounds.IsEmpty()) return;
  // The card shows only part of the height, so a tall box needs a larger view: at an aspect of 1,
  // a box 4 wide and 3.6 high needs 3.6 / 0.72 = 5.
  const float size = std::max(bounds.Size().x, bounds.Size().y * postcardCamera->Aspect() / shownHeight);
  const Vec3 home = postcardCameraDummy->Place().Position();
  const Vec3 direction = engine::Normalized(bounds.Centre() - home);
  // The view's height grows evenly with distance, so if it is 0.5 at distance 1, a padded size of
  // 6 fits from 12 away.
  const float fittingDistance = (framePadding + size) / postcardCamera->HeightAt(1);
  const float wanted = glm::distance(home, bounds.Centre()) - fittingDistance;
  // If the two limits contradict each other, the maximum wins.
  const float movement = std::min(std::max(wanted, minCameraMovement), maxCameraMovement);

  Vec3 aim = postcardCameraDummy->WorldToView(Vec3(Vec2(bounds.Centre()), home.z + direction.z * movement));
  // Clamped in the home camera's view, where 0 to 1 spans the texture; vertically only 0.14 to
  // 0.86 reaches the card.
  aim.x = engine::Clamp01(aim.x);
  aim.y = std::clamp(aim.y, verticalFrustumCrop, 1 - verticalFrustumCrop);
  cameras->GetCamera(postcardCameraDummy->ViewToWorld(aim), postcardCamera->Place().Rotation(),
                     direction * movement * cameraInertia);
}

}  // namespace areas
