/*
 * Plays the parts of a finished postcard task one sub-part after another, with a camera move
 * worked out once before the first. Play waits for a sub-part that has a Timeline, but only
 * staggers the others: AnimatePartAsComplete starts one Dissolve per appearing or vanishing part
 * on the view and returns at once. Each Dissolve works on its own copy of the material and puts
 * the sprite's material and scale back at its end. Spark instances gather in autoVfxInstances
 * across shows and stay until RemoveSparks is called.
 */
#include "features/areas/postcard/task_show.h"

#include <fmt/core.h>

#include <algorithm>
#include <glm/common.hpp>

#include "base/random.h"
#include "engine/animation/particles.h"
#include "engine/animation/timeline.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine_support/resources/resources.h"
#include "features/areas/postcard/area_view.h"

namespace areas {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::SpriteRenderer;
using engine::Vec2;
using engine::Vec3;
using engine::Wait;
using framework::ConsoleLog;

// The card shows this share of the square texture's height, and crops the rest evenly.
constexpr float shownHeight = 0.72f;
// Half of what shownHeight leaves over: (1 - 0.72) / 2 = 0.14. The two must change together.
constexpr float verticalFrustumCrop = 0.14f;
// The share of its move by which the camera drifts on in each frame.
constexpr float cameraInertia = 0.00075f;

// No number of the game depends on what a postcard draws.
base::Random& Whim() {
  // The seed is fixed, so each run of the game draws the same sequence. Spark seeds and the choice
  // of sound share it.
  static base::Random random(1);
  return random;
}

// An upright box in the world.
class Bounds {
 public:
  // The two opposite corners are taken to world space and then sorted per axis, so a mirrored
  // scale that swaps them does no harm. Calls add up: the box grows around all that was enclosed
  // before.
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
  // The box starts inside out, so the first corner replaces both ends. IsEmpty tells an untouched
  // box by the same trick.
  Vec3 min{std::numeric_limits<float>::max()};
  Vec3 max{std::numeric_limits<float>::lowest()};
};

// Gathers two boxes over all sub-parts: one from CustomBounds meshes, one from sprites. A single
// marked mesh anywhere makes the sprites count for nothing.
Bounds BoundsOf(const PostcardStep& step) {
  Bounds marked;
  Bounds sprites;
  for (const Ref<SceneObject>& subPart : step.subParts) {
    for (const Ref<SceneObject>& part : subPart->Children()) {
      const std::optional<PartType> type = TryGetPartType(*part);
      // One child without a part type gives an empty box for the whole step, and AnimateCameraPart
      // then leaves the camera where it is.
      if (!type) return {};
      const auto mesh = part->Get<engine::MeshRenderer>();
      if (mesh && type == PartType::CustomBounds) {
        // The mesh's size is laid out on its local x and z axes, whereas a sprite's box lies in x
        // and y.
        const Vec3 half = Vec3(mesh->Size().x, 0, mesh->Size().y) / 2.f;
        marked.Enclose(part->Place(), -half, half);
      }
      const auto sprite = part->Get<SpriteRenderer>();
      // The comparison leans on the order of the PartType values, so a new value must be placed
      // with care.
      if (sprite && *type <= PartType::Disable) {
        sprites.Enclose(part->Place(), Vec3(sprite->Box().Min(), 0), Vec3(sprite->Box().Max(), 0));
      }
    }
  }
  return marked.IsEmpty() ? sprites : marked;
}

}  // namespace

DESCRIBE(TaskShowLook) {
  type.FIELD(dissolveMaterial).FIELD(dissolveAnimationCurve).FIELD(bounceAnimationCurve);
  type.FIELD(overBrightAnimationCurve).FIELD(noBounceSubParts).FIELD(dissolveStartDelay).FIELD(dissolveEndDelay);
  type.FIELD(dissolveUvPadding).FIELD(multiPartDelay).FIELD(automaticVfxTriggers).FIELD(automaticAudioTriggers);
  type.FIELD(automaticVfxTemplet).FIELD(automaticAudioTemplet).FIELD(framePadding);
  type.FIELD(minCameraMovement).FIELD(maxCameraMovement);
}

void TaskShow::RemoveSparks() {
  // The exchange empties the list before anything is destroyed, so a second call finds nothing to
  // do. Entries may have gone already, hence the test.
  for (const Object& sparks : std::exchange(autoVfxInstances, {})) {
    if (sparks) sparks->Destroy();
  }
}

base::Routine TaskShow::Play(PostcardStep step, bool movesCamera) {
  if (movesCamera) AnimateCameraPart(step);
  size_t dissolved = 0;
  for (const Object& subPart : step.subParts) {
    subPart->SetActive(true);
    if (const auto timeline = subPart->Get<engine::Timeline>()) {
      co_yield AreaView::PlayTimeline(timeline);
      continue;
    }
    // Only the first dissolving sub-part waits for the start delay, even when timelines came
    // before it.
    if (dissolved++ == 0) co_yield Wait::Seconds(look.dissolveStartDelay);
    AnimatePartAsComplete(subPart);
    co_yield Wait::Seconds(look.multiPartDelay);
  }
  // The closing delay is left out as soon as one sub-part had a timeline. A step with no sub-parts
  // does wait for it, as 0 equals 0.
  if (dissolved == step.subParts.size()) co_yield Wait::Seconds(look.dissolveEndDelay);
  if (movesCamera) cameras.GetDefaultCamera();
}

void TaskShow::AnimatePartAsComplete(const Object& subPart) {
  using enum PartType;
  const bool bounces = std::ranges::count(look.noBounceSubParts, subPart) == 0;
  // StartEffect may put a new instance under this same sub-part, so the loop walks a copy of the
  // child list.
  for (const Object& part : std::vector(subPart->Children())) {
    const PartType type = view.GetPartType(*part);
    if (type == Fixed || type == VfxFixed) part->SetActive(true);
    // The routine runs on the view by itself. Play spaces sub-parts by multiPartDelay and does not
    // learn when a dissolve ends.
    if (type == Enable || type == Disable) view.Start(Dissolve(part, type == Enable, bounces));
    if (type == VfxEnable) StartEffect(part);
    if (type == VfxDisable) part->SetActive(false);
    const auto sound = part->Get<AudioEventsSelector>();
    if (type == Audio && sound) sound->TriggerAudioEvent();
  }
}

void TaskShow::StartEffect(const Object& part) {
  // A part with a reference serves as a placeholder: the instance is made beside it, under its
  // parent, and is activated in its stead.
  const auto reference = part->Get<AreaVfxReference>();
  (reference ? reference->InstantiateVfx(*part->Parent()) : part)->SetActive(true);
}

base::Routine TaskShow::Dissolve(Object part, bool appears, bool bounces) {
  const Ref<SpriteRenderer> sprite = part->Get<SpriteRenderer>();
  const Ref<engine::Material> ownMaterial = sprite->SharedMaterial();
  const Vec3 ownScale = part->Place().LocalScale();
  // A copy keeps the cutoff of this sprite apart from others that dissolve at the same time with
  // the same look.
  const Ref<engine::Material> material = look.dissolveMaterial->Copy();
  material->Set("_Enable_on_Disable_off", appears ? 1.f : 0.f);
  sprite->SetMaterial(material);
  part->SetActive(true);
  const Object emitter = appears ? AddSparks(*sprite) : nullptr;
  if (appears) PlayAutomaticAudio();

  // The longest of the three curves sets the length, so none is cut short.
  const float duration = std::max(
      {look.dissolveAnimationCurve.End(), look.bounceAnimationCurve.End(), look.overBrightAnimationCurve.End()});
  for (float elapsed = 0; elapsed <= duration;) {
    engine::Rest::Disturb();
    // Time is added before the curves are read, and nothing yields before the first pass, so the
    // part is not left for a frame with an unset cutoff. The last pass reads the curves beyond
    // their end.
    elapsed += engine::Time::Delta();
    const float share = engine::Clamp01(look.dissolveAnimationCurve.At(elapsed));
    // The padding carries the edge past both ends: with 0.03 the cutoff runs from -0.03 to 1.03 as
    // the share goes from 0 to 1.
    material->Set("_Cutoff", engine::Lerp(-look.dissolveUvPadding, 1 + look.dissolveUvPadding, share));
    material->Set("_Overbright", look.overBrightAnimationCurve.At(elapsed));
    // The emitter follows the share up the sprite. At a height of 2 it goes from -1 through 0 to
    // 1, measured from the sparks' place at the box centre.
    if (emitter) emitter->Place().SetLocalPosition({0, (share - 0.5f) * sprite->Size().y, 0});
    const float stretch = look.bounceAnimationCurve.At(elapsed);
    // Width shrinks as height grows, so the area stays the same: a stretch of 1.25 gives 0.8 by
    // 1.25. At zero or below the scale is left alone, which also avoids the division by zero.
    if (bounces && stretch > 0) part->Place().SetLocalScale(ownScale * Vec3(1 / stretch, stretch, 1));
    co_yield base::nextFrame;
  }
  // Later shows start from the part's own look, so material and scale are put back, and a
  // vanishing part is switched off only now.
  sprite->SetMaterial(ownMaterial);
  part->SetActive(appears);
  part->Place().SetLocalScale(ownScale);
}

// Answers the emitter that rides on the dissolving edge. The second one stays in the middle of the sprite.
Ref<SceneObject> TaskShow::AddSparks(const SpriteRenderer& sprite) {
  if (!look.automaticVfxTriggers || !look.automaticVfxTemplet) return nullptr;
  const Object sparks = engine_support::InstantiateChild(sprite.Owner(), Object(look.automaticVfxTemplet));
  // Noted before the checks below, so that RemoveSparks also clears an instance whose templet
  // turns out to lack emitters.
  autoVfxInstances.push_back(sparks);
  sparks->Place().SetLocalPosition(Vec3(sprite.Box().Center(), 0));
  sparks->SetActive(true);
  const std::vector<Object> emitters = sparks->Children();
  if (emitters.size() < 2) {
    ConsoleLog::Error(fmt::format("Postcard {}: Automatic VFX templet '{}' requires at least 2 children (found {}).",
                                  view.PostcardName(), look.automaticVfxTemplet->Name(), emitters.size()));
    return nullptr;
  }
  // Both emitters get the same seed, drawn anew for each sprite.
  const auto seed = static_cast<uint32_t>(Whim().Next());
  for (const int index : {0, 1}) {
    const auto particles = emitters[index]->FirstBelow<engine::Particles>();
    if (!particles) {
      ConsoleLog::Error(fmt::format("Postcard {}: {} emitter parent in automatic VFX templet '{}' has no children.",
                                    view.PostcardName(), index == 0 ? "First" : "Second",
                                    look.automaticVfxTemplet->Name()));
      continue;
    }
    particles->SetArea({sprite.Size().x, 0});
    // The emitters are drawn above the sprite and apart from each other: order 5 gives 6 and 7.
    particles->SetOrder(sprite.Order() + index + 1);
    particles->SetSeed(seed);
  }
  return emitters.front();
}

void TaskShow::PlayAutomaticAudio() const {
  if (!look.automaticAudioTriggers || !look.automaticAudioTemplet) return;
  const auto selectors = look.automaticAudioTemplet->Below<AudioEventsSelector>(engine::Which::All);
  // The sound is triggered on the templet itself, without an instance. The test for empty guards
  // the remainder against a zero divisor.
  if (!selectors.empty()) selectors[static_cast<size_t>(Whim().Next()) % selectors.size()]->TriggerAudioEvent();
}

// The camera stays within what its home sees, so the picture's edges never come into view.
void TaskShow::AnimateCameraPart(const PostcardStep& step) {
  const Bounds bounds = BoundsOf(step);
  if (bounds.IsEmpty()) return;
  const engine::Camera& eye = *view.PostcardCamera();
  const engine::Camera& dummy = *view.PostcardCameraDummy();
  // Height is turned into the width that needs the same room: at an aspect of 1, a box 0.72 high
  // counts as 1 wide. The larger demand wins.
  const float size = std::max(bounds.Size().x, bounds.Size().y * eye.Aspect() / shownHeight);
  const Vec3 home = dummy.Place().Position();
  const Vec3 direction = engine::Normalized(bounds.Centre() - home);
  const float fittingDistance = (look.framePadding + size) / eye.HeightAt(1);
  // How far the camera can advance from home before the padded box no longer fits. It is negative
  // when the box is too large even from home.
  const float wanted = glm::distance(home, bounds.Centre()) - fittingDistance;
  // With the default limits a wanted 2 becomes 1.5, and a wanted -2 becomes 0.1, so there is a
  // small move in either case.
  const float movement = std::min(std::max(wanted, look.minCameraMovement), look.maxCameraMovement);

  // The target takes x and y straight from the box's centre and only its depth from the movement.
  // It is then limited in the home camera's view and turned back into a world position.
  Vec3 aim = dummy.WorldToView(Vec3(Vec2(bounds.Centre()), home.z + direction.z * movement));
  aim.x = engine::Clamp01(aim.x);
  aim.y = std::clamp(aim.y, verticalFrustumCrop, 1 - verticalFrustumCrop);
  cameras.GetCamera(dummy.ViewToWorld(aim), eye.Place().Rotation(), direction * movement * cameraInertia);
}

}  // namespace areas
