/*
 * Fits outermost canvases to the screen or to their camera's view, and tells the staging how
 * canvases, groups and masks affect what is drawn below them. Enabled canvases join a roll that is
 * fitted in the layout phase; changes of parent, camera or match fit at once. Nested canvases take
 * camera, scale and world setting from the outermost one.
 */
#include "engine/canvas/canvas.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/drawing/roll.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"

namespace engine {
namespace {

const PhaseHook fitCanvases(Phase::Layout, &Canvas::FitAll, -1);

}  // namespace

COMPONENT(Canvas);
COMPONENT(CanvasGroup);
COMPONENT(Mask);

DESCRIBE(Canvas) {
  type.From<Visual>().FIELD(camera).FIELD(distance).FIELD(referenceSize).FIELD(inWorld).FIELD(overrideSorting);
}

std::vector<Ref<Canvas>> Canvas::All() {
  return {Roll<Canvas>::Members().begin(), Roll<Canvas>::Members().end()};
}

void Canvas::FitAll() {
  for (Canvas* canvas : Roll<Canvas>::Members()) {
    canvas->Fit();
  }
}

void Canvas::OnCreated() {
  if (UiTransform::TryOf(Owner()) == nullptr) {
    Owner().Add<UiTransform>();
  }
  OnParentChanged();
}

void Canvas::OnEnabled() {
  Roll<Canvas>::Join(*this);
  Fit();
}

void Canvas::OnDisabled() {
  Roll<Canvas>::Leave(*this);
}

// `outer` is the nearest canvas above, looked up from the parent so that a canvas doesn't find
// itself. `Outermost` follows these links.
void Canvas::OnParentChanged() {
  const Ref<SceneObject> parent = Owner().Parent();
  outer = parent ? parent->Above<Canvas>() : nullptr;
  Fit();
}

const Canvas& Canvas::Outermost() const {
  return outer ? outer->Outermost() : *this;
}

Ref<Canvas> Canvas::Root() const {
  return const_cast<Canvas*>(&Outermost());
}

Ref<Camera> Canvas::Eye() const {
  const Canvas& root = Outermost();
  if (root.camera) {
    return root.camera;
  }
  return root.inWorld ? Camera::Main() : nullptr;
}

bool Canvas::IsInWorld() const {
  return Outermost().inWorld;
}

void Canvas::SetCamera(Ref<Camera> value) {
  camera = value;
  Fit();
}

void Canvas::SetMatch(float value) {
  match = value;
  Fit();
}

// With 1218x1125 pixels and a reference of 2436x1125 the factors are 0.5 and 1. Without a match
// the smaller, 0.5, keeps the whole reference in view; a match of 1 gives 1, and 0.5 gives about
// 0.71.
float Canvas::ScaleFactor() const {
  const Canvas& root = Outermost();
  const Vec2 factors = (root.camera ? root.camera->PixelSize() : Screen::Size()) / root.referenceSize;
  if (!root.match) {
    return std::min(factors.x, factors.y);
  }
  return std::pow(factors.x, 1 - *root.match) * std::pow(factors.y, *root.match);
}

void Canvas::Fit() {
  UiTransform* place = UiTransform::TryOf(Owner());
  if (outer || inWorld || place == nullptr) {
    return;
  }
  const Vec2 pixels = camera ? camera->PixelSize() : Screen::Size();
  // World units a pixel at the canvas's distance: a view 10 units high on 1000 pixels gives 0.01.
  // An overlay is laid out in pixels.
  const float unitsInPixel = camera ? camera->HeightAt(distance) / pixels.y : 1;
  const Transform* parent = place->ParentPlace();
  place->SetAnchor(Vec2(0.5f));
  place->SetPivot(Vec2(0.5f));
  // In reference units: 1218x1125 pixels at a factor of 0.5 make 2436x2250.
  place->SetSizeDelta(pixels / ScaleFactor());
  // Dividing by the parent's scale cancels it, so the canvas fills the view wherever it hangs in
  // the tree.
  place->SetLocalScale(ScaleFactor() * unitsInPixel / (parent != nullptr ? parent->TotalScale() : Vec3(1)));
  place->SetRotation(camera ? camera->Place().Rotation() : noRotation);
  // Anchor and pivot are central, so this is the middle of the view.
  place->SetPosition(camera ? camera->ViewToWorld({0.5f, 0.5f, distance}) : Vec3(pixels / 2.0f, 0));
}

void Canvas::Enclose(Staging& staging) {
  // A nested canvas that doesn't override sorting stays in the order of the one around it.
  staging.BeginCanvas(*this, !outer || overrideSorting);
}

DESCRIBE(CanvasGroup) {
  type.FIELD(alpha).FIELD(interactable).FIELD(hitTestable);
}

bool CanvasGroup::AllowInteraction(const SceneObject& object) {
  const Ref<CanvasGroup> group = object.Above<CanvasGroup>();
  if (!group) {
    return true;
  }
  const Ref<SceneObject> parent = group->Owner().Parent();
  // A disabled group doesn't block. The search goes on from the parent of the group's owner, or it
  // would meet the same group again.
  return (group->interactable || !group->IsEnabled()) && (!parent || AllowInteraction(*parent));
}

void CanvasGroup::Enclose(Staging& staging) {
  staging.Fade(Clamp01(alpha));
  staging.SetTouchable(hitTestable);
}

void Mask::Enclose(Staging& staging) {
  if (const UiTransform* place = UiTransform::TryOf(Owner())) {
    staging.ClipTo(place->Box());
  }
}

}  // namespace engine
