/*
 * Draws a postcard in a studio of its own, a set of layers with a camera, and shows the result on
 * the card through a render texture. The Show methods set each step's parts to built or unbuilt
 * without motion, while the Play and Reveal routines animate them. BeginAnimation counts the
 * running animations, and the camera is on only while that count, the update policy or a fresh
 * picture needs it. The studio is moved out from under the view, so enabling, disabling and
 * destroying must be passed on to it by hand.
 */
#include "features/areas/postcard/area_view.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/audio/audio_service.h"
#include "contracts/device/postcard_settings.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/areas/area_progression_settings.h"
#include "ui/localization/localization.h"

namespace areas {
namespace {

using device::PostcardSettings;
using engine::Ref;
using engine::RoutineHandle;
using engine::SceneObject;
using engine::Timeline;
using engine::Vec3;
using ui::Localization;

// No camera sees another postcard's picture.
constexpr float distanceBetweenStudios = 100;
constexpr std::string_view namingGuide = "src/features/areas/README.md";

void Pose(Timeline& timeline, bool isAtEnd) {
  timeline.SetTime(isAtEnd ? timeline.Duration() : 0);
  // Applies the pose at once, without playing. At the start the timeline is also paused, so that
  // it stays there until a show plays it.
  timeline.Evaluate();
  if (!isAtEnd) timeline.Pause();
}

// Each child grows by so many percent more than the one before.
void Deepen(const SceneObject& parent, float percent) {
  // The first child keeps its size. At 10 percent the factors run 1, 1.1, 1.21.
  float factor = 1;
  for (const Ref<SceneObject>& child : parent.Children()) {
    child->Place().SetLocalScale(child->Place().LocalScale() * factor);
    factor *= 1 + percent / 100;
  }
}

}  // namespace

DESCRIBE(AreaView) {
  type.From<TaskShowLook>();
  type.FIELD(studio).FIELD(postcardCamera).FIELD(postcardCameraDummy).FIELD(postcardRenderer);
  type.FIELD(title).FIELD(header).FIELD(subHeader).FIELD(lockedFilterObject).FIELD(stamp);
  type.FIELD(animForwardIn).FIELD(animForwardOut).FIELD(animBackwardIn).FIELD(animBackwardOut).FIELD(animCompletion);
  type.FIELD(postcardPsds).FIELD(psdDepth).FIELD(psdDepth2).FIELD(oldFormatPsd).FIELD(steps).FIELD(multiStepDelay);
  type.FIELD(animateCamera).FIELD(disableCameraDelay);
}
COMPONENT(AreaView);

void AreaView::OnEnabled() {
  // An empty studioPlace marks the first enabling. Moving the studio or scaling the layers a
  // second time would add to what was done before.
  if (!studioPlace) {
    MoveStudioOut();
    for (const Object& root : postcardPsds) {
      if (animateCamera) SetUpLayers(*root);
    }
    const int side = PostcardSettings::ConvertResolution(PostcardSettings::Resolution);
    cardRenderTexture = engine::Sprite::Target(side, side);
    postcardRenderer->SetSprite(cardRenderTexture);
    cameras.emplace(postcardCameraDummy);
    show.emplace(*this, *this, *cameras);
  }
  PrepareEffectLayers();
  studio->SetActive(true);
  policyChanges = PostcardSettings::UpdatePolicyChanged.Subscribe([this] { CheckEnableCamera(); });
  CheckEnableCamera();
}

void AreaView::OnUpdate(float) {
  // The cameras stand still outside animations, so there is nothing to update then.
  if (activeAnimationsCount > 0) cameras->UpdateAllCameras();
}

void AreaView::OnDisabled() {
  policyChanges = {};
  // The studio is no child of this view and may be destroyed before it.
  if (!studio) return;
  DisableCamera();
  studio->SetActive(false);
}

void AreaView::OnDestroyed() {
  if (studio) studio->Destroy();
}

void AreaView::OnCheck(engine::Problems& problems) const {
  // Uses the lookup that does not throw, so that one check lists every misnamed part and not just
  // the first.
  ForEachPart([&problems](const SceneObject& part) {
    if (!TryGetPartType(part)) problems.push_back("The name of " + part.Name() + " ends in no type of part");
  });
}

std::string AreaView::PostcardName() const {
  // "Paris(Clone)" gives "Paris". A name without the suffix stays whole, as rfind then returns
  // npos.
  return std::string(base::Trim(Name().substr(0, Name().rfind("(Clone)"))));
}

void AreaView::MoveStudioOut() {
  // Takes the lowest place no other view holds: with 0 and 2 taken it is 1, which puts the studio
  // at x = 100. Places of destroyed views are used again.
  const auto views = SceneObject::FindAll<AreaView>(engine::Which::All);
  int place = 0;
  while (std::ranges::any_of(views, [&](const Ref<AreaView>& view) { return view->studioPlace == place; })) ++place;
  studioPlace = place;
  studio->SetParent({}, engine::Keep::Local);
  studio->Place().SetLocalPosition({static_cast<float>(place) * distanceBetweenStudios, 0, 0});
}

// A layer that is enlarged about the camera's home looks the same from there, and lags behind when the camera moves.
void AreaView::SetUpLayers(SceneObject& root) {
  const Vec3 home = postcardCameraDummy->Place().Position();
  for (const Object& layer : root.Children()) {
    // With the camera at z = -10 and a layer at z = 5 the offset is -15. Moving the layer carries
    // its objects by -15, and taking the offset off again puts them back where they were. Only the
    // layer's pivot has moved to the camera.
    const Vec3 offset = home - layer->Place().Position();
    layer->Place().SetPosition(home);
    // A copy, because SetParent takes objects out of the list while it is walked. The later Deepen
    // then scales the holders and leaves the objects' own scale alone.
    for (const Object& object : std::vector(layer->Children())) {
      object->Place().SetPosition(object->Place().Position() - offset);
      if (!oldFormatPsd) object->SetParent(SceneObject::Create(object->Name() + "-holder", layer));
    }
    if (!oldFormatPsd) Deepen(*layer, psdDepth2);
  }
  Deepen(root, psdDepth);
}

void AreaView::PrepareEffectLayers() {
  ForEachPart([this](SceneObject& part) {
    const PartType type = GetPartType(part);
    // Effects that accompany building start hidden, and those that belong to the unbuilt state
    // start visible.
    if (type == PartType::VfxEnable || type == PartType::VfxDisable) part.SetActive(type == PartType::VfxDisable);
  });
}

void AreaView::ForEachPart(const std::function<void(SceneObject&)>& action) const {
  for (const PostcardStep& step : steps) {
    for (const Object& subPart : step.subParts) {
      for (const Object& part : subPart->Children()) action(*part);
    }
  }
}

PartType AreaView::GetPartType(const SceneObject& object) const {
  if (const auto type = TryGetPartType(object)) return *type;
  // Thrown for a name that ends in no known type, with the postcard named so that the asset can be
  // found.
  throw base::InvalidOperationError(fmt::format("Postcard {}: Part {} is improperly named, check {} on layer naming",
                                                PostcardName(), object.Name(), namingGuide));
}

Ref<SceneObject> AreaView::GetPart(std::string_view partId) const {
  for (const PostcardStep& step : steps) {
    // The match ignores case and yields the step's first sub-part. A step without sub-parts is
    // passed over, and if none fits the search ends in the exception below.
    if (base::EqualsAnyCase(step.id, partId) && !step.subParts.empty()) return step.subParts.front();
  }
  throw base::KeyNotFoundError(fmt::format("Cannot find part with name: {}", partId));
}

std::vector<Ref<SceneObject>> AreaView::GetVfxEnableParts() const {
  std::vector<Object> effects;
  ForEachPart([&](SceneObject& part) {
    if (GetPartType(part) == PartType::VfxEnable) effects.emplace_back(&part);
  });
  return effects;
}

void AreaView::ShowAsComplete(const PostcardStep& step, bool isCompleted) {
  using enum PartType;
  for (const Object& subPart : step.subParts) {
    // The timeline is posed first, so that the visibility set below has the last word should the
    // two touch the same part.
    if (const auto timeline = subPart->Get<Timeline>()) Pose(*timeline, isCompleted);
    for (const Object& part : subPart->Children()) {
      const PartType type = GetPartType(*part);
      // Fixed parts show in both states, Enable parts once built, Disable parts until then.
      // VfxEnable is left as it is, since such effects belong to the animation.
      if (type == Fixed || type == VfxFixed) part->SetActive(true);
      if (type == Enable) part->SetActive(isCompleted);
      if (type == Disable || type == VfxDisable) part->SetActive(!isCompleted);
    }
  }
}

void AreaView::ShowSteps(const std::function<bool(const PostcardStep&)>& isCompleted) {
  for (const PostcardStep& step : steps) ShowAsComplete(step, isCompleted(step));
  // all_of is true for an empty list, so a postcard without steps has to be kept from being
  // stamped.
  stamp->SetActive(!steps.empty() && std::ranges::all_of(steps, isCompleted));
  lockedFilterObject->SetActive(false);
}

void AreaView::ShowAsCompleted() {
  ShowSteps([](const PostcardStep&) { return true; });
}

void AreaView::ShowAsInProgress(const AreaProgressionUserData& data) {
  ShowSteps([&data](const PostcardStep& step) { return data.IsTaskCompleted(step.id); });
}

void AreaView::HideAllParts() {
  ShowSteps([](const PostcardStep&) { return false; });
}

void AreaView::ShowAsLocked(int32_t areaIndex) {
  // Must come before the filter is shown, because ShowSteps hides it.
  HideAllParts();
  lockedFilterObject->SetActive(true);
  // The first area has none before it to name, so the filter keeps the text it has.
  if (areaIndex <= 0) return;
  const auto previous = Localization::Get(Settings::AreaProgression().Get(areaIndex - 1).NameTranslationKey());
  lockedFilterObject->FirstBelow<engine::Label>()->SetText(
      Localization::Get("General.PostcardsGallery.Locked").WithParameter("previousPostcard", previous.Value));
}

void AreaView::SetTitles(std::string_view titleText, std::string_view subtitleText) {
  header->SetText(std::string(titleText));
  subHeader->SetText(std::string(subtitleText));
}

base::Routine AreaView::PlaySlide(Ref<Timeline> slide) {
  // They all move the same card.
  for (const Ref<Timeline>& other : {animForwardIn, animForwardOut, animBackwardIn, animBackwardOut}) {
    if (other != slide) other->Stop();
  }
  // This method is no coroutine itself, so the other slides are stopped at the call and not when
  // the routine first runs.
  return PlayTimeline(slide);
}

base::Routine AreaView::PlayTimeline(Ref<Timeline> timeline) {
  timeline->Play();
  // Shows the first pose in this very frame. The wait below also ends when the timeline is
  // destroyed, or stopped by another slide.
  timeline->Evaluate();
  while (timeline && timeline->IsPlaying() && timeline->Time() < timeline->Duration()) co_yield base::nextFrame;
}

base::Routine AreaView::PlayCompleteTaskAnimation(progression::TaskId task) {
  const Ref<AreaView> self = this;
  // Held in the coroutine, so the camera stays on for as long as the routine lives, however it
  // ends.
  const base::Subscription animation = BeginAnimation();
  if (animateCamera) {
    cameras->ReturnAllCameras();
    cameras->GetDefaultCamera();
    co_yield base::nextFrame;
    // The view may be destroyed during that frame, and its members must not be touched after that.
    if (!self) co_return;
  }
  std::vector<RoutineHandle> running;
  for (const PostcardStep& step : steps) {
    // Several steps can share one task, and they then play together.
    if (step.id == task.Id) running.push_back(Start(show->Play(step, animateCamera)));
  }
  co_yield engine::UntilEnded(std::move(running));
}

base::Routine AreaView::RevealAllParts(int32_t areaIndex) {
  const Ref<AreaView> self = this;
  const base::Subscription animation = BeginAnimation();
  // Clears what earlier shows left behind, so that every step can be played afresh.
  show->RemoveSparks();
  PrepareEffectLayers();

  std::vector<RoutineHandle> running;
  if (animateCamera) {
    cameras->ReturnAllCameras();
    animCompletion->BindAt(0, cameras->GetDefaultCamera());
    running.push_back(Start(PlayTimeline(animCompletion)));
  }
  float delay = 0;
  for (const PostcardStep& step : steps) {
    running.push_back(Start(PlayDelayedTaskReveal(step, delay, areaIndex)));
    // The steps start in a row and overlap: with a delay of 0.2 they begin at 0, 0.2 and 0.4
    // seconds.
    delay += multiStepDelay;
  }
  co_yield engine::UntilEnded(std::move(running));
  // The stamp waits for the slowest step and for the camera's own timeline.
  if (self) stamp->SetActive(true);
}

// The step is taken by value, as the coroutine outlives the loop that starts it. The show leaves
// the camera alone, since animCompletion moves it here.
base::Routine AreaView::PlayDelayedTaskReveal(PostcardStep step, float delay, int32_t areaIndex) {
  co_yield engine::Wait::Seconds(delay);
  Services::Audio().PlayAreaAddItemSound(step.id, areaIndex);
  co_yield show->Play(step, false);
}

void AreaView::EnableCamera() {
  // Cancels a pending switch-off, which would otherwise end the new use of the camera too early.
  cameraSwitch.Stop();
  postcardCamera->SetTarget(cardRenderTexture);
  postcardCameraDummy->SetTarget(cardRenderTexture);
  postcardCamera->Owner().SetActive(true);
}

// The texture keeps the last picture.
void AreaView::DisableCamera() {
  cameraSwitch.Stop();
  // Off before its target is taken away, so it cannot draw without one in between.
  postcardCamera->Owner().SetActive(false);
  postcardCamera->SetTarget({});
  postcardCameraDummy->SetTarget({});
}

void AreaView::CheckEnableCamera() {
  EnableCamera();
  // One frame is enough to draw a still postcard. The camera then goes off unless something still
  // needs it.
  cameraSwitch = Start(DisableCameraAfter(engine::Wait::EndOfFrame()));
}

base::Routine AreaView::DisableCameraAfter(engine::Wait wait) {
  co_yield wait;
  // Checked after the wait and not before, so an animation begun in the meantime keeps the camera
  // on.
  if (activeAnimationsCount == 0 && !PostcardSettings::IsAlwaysUpdated()) DisableCamera();
}

void AreaView::HoldPicture(float seconds) {
  postcardCamera->RenderOnce();
  // Freezes the card on the picture just drawn. This also cancels an earlier switch, so the new
  // one must be started after it.
  DisableCamera();
  cameraSwitch = Start(EnableCameraAfter(seconds));
}

base::Routine AreaView::EnableCameraAfter(float seconds) {
  co_yield engine::Wait::Seconds(seconds);
  CheckEnableCamera();
}

base::Subscription AreaView::BeginAnimation() {
  // A count and not a flag, because animations can overlap. When the first of two ends, 2 becomes
  // 1, and the delayed check leaves the camera on for the other.
  ++activeAnimationsCount;
  EnableCamera();
  return base::Subscription([view = Ref<AreaView>(this)] {
    if (!view) return;
    // Counted down even for an inactive view, or the count would stay above 0 and the camera on
    // after the next enabling. Only an effective view goes on to start the delayed switch-off.
    --view->activeAnimationsCount;
    if (!view->IsEffective()) return;
    view->cameraSwitch.Stop();
    view->cameraSwitch = view->Start(view->DisableCameraAfter(engine::Wait::Seconds(view->disableCameraDelay)));
  });
}

}  // namespace areas
