/*
 * Takes a picture of the scene tree at one moment and answers from it what each view draws and
 * what lies under a point. The constructor walks down from the roots and hands a Staging on by
 * value, so fades, clips, canvases and groups reach what follows on the node and below it, but not
 * its siblings. SeenBy then filters and sorts the entries for one view, and since both DrawView
 * and Under use it, touches follow the order of drawing. Entries point at visuals, groups and
 * clips without owning them.
 */
#include "engine/drawing/stage.h"

#include <algorithm>
#include <unordered_map>

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/scenes.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/quality.h"
#include "engine/drawing/screen.h"
#include "engine/raster/frame.h"

namespace engine {
namespace {

constexpr Pixel nothingDrawn = 0xFF300C3A;

const ResetHook restoreQuality([] {
  Quality::level = QualitySetting::Medium;
  Quality::renderScale = 1;
});

// Layers with other names share rank 1, and Flatten then tells them apart by the name itself.
int RankOf(std::string_view sortingLayer) {
  if (sortingLayer == "Default") {
    return 0;
  }
  return sortingLayer == "HUD" ? 2 : 1;
}

// For each component in each frame, a dynamic_cast takes too long.
Visual* AsVisual(Component& component) {
  // The answer depends only on the object's class, so one cast for each class is enough. A class
  // known under two type_info addresses merely costs a second cast.
  static std::unordered_map<const std::type_info*, bool> visualClasses;
  const auto [known, isNew] = visualClasses.try_emplace(&typeid(component));
  if (isNew) known->second = dynamic_cast<Visual*>(&component) != nullptr;
  return known->second ? static_cast<Visual*>(&component) : nullptr;
}

void SetStencil(std::span<Quad> quads, int stencil) {
  for (Quad& quad : quads) {
    quad.stencil = stencil;
  }
}

// Whether nothing below can be seen: the quad is opaque from edge to edge of the frame.
bool HidesAllBelow(const Quad& quad, const DrawList& list) {
  const bool isWhole = quad.Bounds() == PixelBox{0, 0, list.width, list.height};
  if (!isWhole || quad.stencil != noStencil || quad.tint >> 24 != 255) return false;
  const auto& [from, above, to, beside] = quad.corners;
  // Bounds alone would also accept a turned quad whose corners touch the frame's edges. The lean
  // is 0 only if the sides are upright and level.
  const float lean = std::abs(from.x - above.x) + std::abs(from.y - beside.y);
  if (lean > 0.01f || (quad.raster && !quad.raster->IsOpaque())) return false;
  // Filtering makes the raster's edge as clear as the border round it.
  const auto staysInside = [](float start, float end, int pixels, float first, float last, int size) {
    // The step is how far the raster moves for one pixel of the frame, sampled at pixel centres.
    // With a frame and raster 100 wide and u from 1 to 101, the samples run from 1.5 to 100.5 and
    // pass. A raster 50 wide with u from 1 to 51 has a step of 0.5 and starts at 1.25, so it
    // fails.
    const float step = (last - first) / (end - start);
    const auto [least, most] = std::minmax({first + (0.5f - start) * step, last + (pixels - 0.5f - end) * step});
    return least > 1.49f && most < static_cast<float>(size) + 0.51f;
  };
  return !quad.raster || (staysInside(from.x, to.x, list.width, from.u, to.u, quad.raster->width) &&
                          staysInside(from.y, to.y, list.height, from.v, to.v, quad.raster->height));
}

// Their rasters have been asked for, but no frame waits for them.
void DropWhatIsHidden(DrawList& list) {
  const auto lowest =
      std::find_if(list.quads.rbegin(), list.quads.rend(), [&](const Quad& quad) { return HidesAllBelow(quad, list); });
  // The search runs from the top down, and base() points one past the quad it found. If the third
  // of five quads covers the frame, the first two go and the third becomes the lowest.
  if (lowest != list.quads.rend()) list.quads.erase(list.quads.begin(), lowest.base() - 1);
}

}  // namespace

COMPONENT(SortingGroup);

DESCRIBE(Visual) {
  type.FIELD(sortingLayer).FIELD(order);
}

DESCRIBE(SortingGroup) {
  type.From<Visual>().FIELD(alpha);
}

void SortingGroup::Enclose(Staging& staging) {
  staging.Fade(alpha);
  staging.BeginGroup(*this);
}

void Staging::Add(Visual& visual) {
  group->entries.push_back({&visual, toWorld, alpha, clip, canvas, touchable, nullptr});
}

void Staging::ClipTo(const Rect& box, Stage::Shape shape) {
  // Each clip links to the one in force before it, so the chain runs from the innermost outwards.
  // A deque leaves its elements in place as it grows, which keeps these pointers valid.
  clip = &stage->clips.emplace_back(Stage::Clip{toWorld, box, clip, std::move(shape)});
}

void Staging::BeginGroup(Visual& head) {
  // This entry only holds the group's place in the sorting; Flatten puts the members there
  // instead. Gather adds the head once more, as a member, and that entry is the one drawn.
  Add(head);
  Stage::Group* inner = &stage->groups.emplace_back();
  group->entries.back().group = inner;
  group = inner;
}

void Staging::BeginCanvas(Canvas& newCanvas, bool sortsItself) {
  canvas = &newCanvas;
  if (!sortsItself) {
    return;
  }
  // A canvas on the screen leaves the groups and clips it stands in, but keeps the alpha and
  // touchability handed down. One in the world stays sorted and clipped where it is.
  if (!newCanvas.IsInWorld()) {
    group = &stage->world;
    clip = nullptr;
  }
  BeginGroup(newCanvas);
  group->keepsTreeOrder = true;
}

Stage::Stage() {
  for (const Ref<SceneObject>& root : Scenes::Roots(Which::All)) {
    Gather(*root, Staging(*this));
  }
}

void Stage::Gather(const SceneObject& node, Staging staging) {
  if (!node.IsActive()) {
    return;
  }
  staging.toWorld = staging.toWorld * node.Place().LocalMatrix();
  // Canvases and groups hold for the whole node, wherever they stand among its components.
  onNode.clear();
  // A node needs at least one component, since subspan(1) of an empty span is undefined.
  for (const Ref<Component>& component : std::span(node.Components()).subspan(1)) {
    Visual* visual = component ? AsVisual(*component) : nullptr;
    if (visual != nullptr && visual->IsEnabled()) {
      visual->Enclose(staging);
      onNode.push_back(visual);
    } else if (visual != nullptr && visual->HidesTreeWhenOff()) {
      // Leaving before the loop below also keeps the node's other visuals out, not only its
      // children.
      return;
    }
  }
  // The whole recursion shares onNode, so it must be used up before the first child clears it.
  for (Visual* visual : onNode) {
    staging.Add(*visual);
  }
  for (const Ref<SceneObject>& child : node.Children()) {
    Gather(*child, staging);
  }
}

std::vector<Camera*> Stage::Views() {
  std::vector<Camera*> views = Camera::All();
  // Cameras with a target are drawn through DrawFor instead. The null at the end is the view of
  // screen canvases that have no eye.
  std::erase_if(views, [](const Camera* camera) { return static_cast<bool>(camera->Target()); });
  views.push_back(nullptr);
  return views;
}

std::vector<const Stage::Entry*> Stage::SeenBy(const Camera* camera) const {
  std::vector<const Entry*> seen;
  for (const Entry& entry : world.entries) {
    // Only the outermost entries are tested. Members of a group come along with its head, whatever
    // layer their own nodes have.
    const bool isOnScreen = entry.canvas != nullptr && !entry.canvas->IsInWorld();
    if (isOnScreen ? entry.canvas->Eye().Get() == camera
                   : camera != nullptr && camera->Layers().Has(entry.visual->Owner().GetLayer())) {
      seen.push_back(&entry);
    }
  }
  std::vector<const Entry*> flat;
  Flatten(std::move(seen), true, camera != nullptr ? camera->Forward() : Vec3(0), flat);
  return flat;
}

void Stage::Flatten(std::vector<const Entry*> entries, bool sort, Vec3 forward, std::vector<const Entry*>& flat) {
  const auto placeInOrder = [forward](const Entry* entry) {
    const std::string_view layer = entry->visual->SortingLayer();
    // Things in one plane must stay in the order of the tree, whatever rounding does.
    const float nearness = std::round(-glm::dot(forward, Vec3(entry->toWorld[3])) * 4096);
    return std::tuple(RankOf(layer), layer, entry->visual->Order(), nearness);
  };
  // The sort must be stable, because equal keys rely on the order in which the tree was gathered.
  if (sort && !std::ranges::is_sorted(entries, {}, placeInOrder)) {
    std::ranges::stable_sort(entries, {}, placeInOrder);
  }
  for (const Entry* entry : entries) {
    if (entry->group == nullptr) {
      flat.push_back(entry);
      continue;
    }
    std::vector<const Entry*> inner;
    for (const Entry& member : entry->group->entries) {
      inner.push_back(&member);
    }
    Flatten(std::move(inner), !entry->group->keepsTreeOrder, forward, flat);
  }
}

DrawList Stage::Draw(Artwork::Need need) const {
  DrawList list{Screen::Width(), Screen::Height(), nothingDrawn, {}};
  // A frame is much like the one before, and growing the list costs more than filling it.
  static size_t quadsBefore = 0;
  // Leaves an eighth to spare: after 800 quads, room for 900.
  list.quads.reserve(quadsBefore + quadsBefore / 8);
  for (const Camera* camera : Views()) {
    DrawView(camera, need, list);
  }
  quadsBefore = list.quads.size();
  DropWhatIsHidden(list);
  return list;
}

Frame Stage::DrawFrame(Artwork::Need need) const {
  if (Quality::renderScale >= 1) return {std::nullopt, Draw(need)};
  DrawList list{Screen::Width(), Screen::Height(), nothingDrawn, {}};
  size_t quadsOfCameras = 0;
  for (const Camera* camera : Views()) {
    // The null view comes last, so the count at this point is the index of the first overlay quad.
    // Dropping hidden quads here would shift that index.
    if (camera == nullptr) quadsOfCameras = list.quads.size();
    DrawView(camera, need, list);
  }
  return Frame::Split(std::move(list), quadsOfCameras, Quality::renderScale);
}

DrawList Stage::DrawFor(Camera& camera) const {
  const glm::ivec2 size = camera.PixelSize();
  DrawList list{size.x, size.y, 0, {}};
  DrawView(&camera, Artwork::IsShown() ? Artwork::Need::Rough : Artwork::Need::Later, list);
  return list;
}

void Stage::DrawView(const Camera* camera, Artwork::Need need, DrawList& list) const {
  const PixelBox whole{0, 0, list.width, list.height};
  Painter painter(list, need);
  painter.SetView(Matrix(1), noRotation);
  if (camera != nullptr) {
    painter.Begin(Matrix(1), 1, whole);
    painter.Picture(nullptr, Rect::Between({}, camera->PixelSize()), {camera->ClearColor()});
    painter.SetView(camera->WorldToScreenMatrix(), camera->Place().Rotation());
  }
  Stencils stencils;
  for (const Entry* entry : SeenBy(camera)) {
    const PixelBox shown = Within(entry->clip, painter, list);
    if (entry->alpha > 0 && !shown.IsEmpty()) {
      // This has to come before Begin for the visual, because it calls Begin for the clips and
      // would leave the painter set up for them.
      const int stencil = StencilOf(entry->clip, painter, list, stencils);
      const size_t first = list.quads.size();
      painter.Begin(entry->toWorld, entry->alpha, shown);
      Guarded([&] { entry->visual->Draw(painter); }, entry->visual);
      SetStencil(std::span(list.quads).subspan(first), stencil);
    }
  }
}

// Walks from the innermost clip outwards and hands the box so far to Begin at each step. Without
// clips the whole frame remains.
PixelBox Stage::Within(const Clip* clip, Painter& painter, const DrawList& list) {
  PixelBox shown{0, 0, list.width, list.height};
  for (; clip != nullptr; clip = clip->outer) {
    painter.Begin(clip->toWorld, 1, shown);
    shown = painter.Around(clip->box);
  }
  return shown;
}

// That of the nearest clip with a shape. The shape is painted like anything else, and then taken out of the frame.
int Stage::StencilOf(const Clip* clip, Painter& painter, DrawList& list, Stencils& made) {
  while (clip != nullptr && !clip->shape) {
    clip = clip->outer;
  }
  if (clip == nullptr) {
    return noStencil;
  }
  // Entries under the same clip share one stencil, so its shape is painted once in a view.
  if (const auto found = made.find(clip); found != made.end()) {
    return found->second;
  }
  // The outer stencil is made first and then set on this shape's quads, so nested masks narrow
  // each other.
  const int outer = StencilOf(clip->outer, painter, list, made);
  // An index rather than an iterator, since painting the shape can make the vector move its quads.
  const auto first = std::ssize(list.quads);
  const PixelBox shown = Within(clip, painter, list);
  painter.Begin(clip->toWorld, 1, shown);
  Guarded([&] { clip->shape(painter); });
  SetStencil(list.stencils.emplace_back(list.quads.begin() + first, list.quads.end()), outer);
  list.quads.erase(list.quads.begin() + first, list.quads.end());
  return made[clip] = static_cast<int>(list.stencils.size()) - 1;
}

std::vector<Touched> Stage::Under(Vec2 screenPoint) const {
  std::vector<Touched> touched;
  for (Camera* camera : Views()) {
    const Ray ray = RayThrough(screenPoint, camera);
    for (const Entry* entry : SeenBy(camera)) {
      const auto box = entry->touchable && entry->canvas != nullptr ? entry->visual->TouchBox() : std::nullopt;
      const auto point = box ? PointOnPlane(ray, entry->toWorld) : std::nullopt;
      bool isInside = point && box->Contains(*point);
      for (const Clip* clip = entry->clip; isInside && clip != nullptr; clip = clip->outer) {
        // A clip may lie in another plane than the visual, so the ray is met with each plane in
        // turn. Only the clip's box counts here, not its shape.
        const auto inClip = PointOnPlane(ray, clip->toWorld);
        isInside = inClip && clip->box.Contains(*inClip);
      }
      if (isInside) {
        touched.push_back({entry->visual, entry->canvas, camera, *point});
      }
    }
  }
  // Collected in the order of drawing, so what was drawn last comes first once reversed.
  std::ranges::reverse(touched);
  return touched;
}

}  // namespace engine
