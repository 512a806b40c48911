/*
 * Goes over the labels and images that exist at the moment of the call and puts what looks wrong
 * into a list of lines. CheckTexts drops the labels that nobody can see, measures each other one
 * into a ShownText with boxes in screen coordinates, and compares it with those measured before
 * it. A second pass looks at popup images that cross the screen's edge. Small text and popup
 * images are let off while they or a node above them are moving, since their size and place may
 * still change.
 */
#include <fmt/core.h>

#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture_mask.h"
#include "engine/widgets/scroll_view.h"

namespace engine {
namespace {

// What the look allows at the least is 27 units of the canvas; scales are rounded.
constexpr float leastTextSize = 26.9f;

struct ShownText {
  Ref<Label> label;
  Rect box;
  // With the pill of a tag, of which they may share one.
  Rect boxWithPlate;
  // Null for a label that is in no tag; labels with the same plate are words of one tag.
  const SceneObject* plate;
  // Texts on different sheets may cover each other: a popup and the screen below it, a list and its surroundings.
  const SceneObject* sheet;
  bool isClipped;
};

bool IsSeen(const Label& label) {
  float alpha = label.Alpha();
  for (Ref<SceneObject> node = &label.Owner(); node; node = node->Parent()) {
    if (const Ref<CanvasGroup> group = node->Get<CanvasGroup>()) alpha *= group->Alpha();
  }
  // A label scaled to nothing is skipped here, or it would be reported as too small.
  const bool hasSize = glm::length(Vec2(label.Place().TotalScale())) > 1e-3f;
  return label.IsEffective() && label.DrawnOn() && !label.Text().empty() && alpha > 0.5f && hasSize;
}

bool Clips(const SceneObject& node) {
  return node.Get<ScrollView>() || node.Get<Mask>() || node.Get<PictureMask>();
}

// Climbs from the node itself to the nearest one that clips or has a Canvas or CanvasGroup, else
// to the topmost. A label whose own node has a CanvasGroup is therefore a sheet by itself.
const SceneObject* SheetOf(const SceneObject& node) {
  const bool isSheet = !node.Parent() || Clips(node) || node.Get<Canvas>() || node.Get<CanvasGroup>();
  return isSheet ? &node : SheetOf(*node.Parent());
}

bool IsClipped(const SceneObject& node) {
  return Clips(node) || (node.Parent() && IsClipped(*node.Parent()));
}

// A row of words that is drawn as one tag.
const SceneObject* PlateOf(const Label& label) {
  const Ref<SceneObject> row = label.Owner().Parent();
  if (!row || !row->Get<Row>()) return nullptr;
  // An image that the layout ignores is the ground; one that takes a place in the row, such as an
  // icon, does not make the row a tag.
  const auto isGround = [](const Ref<SceneObject>& child) {
    const Ref<LayoutElement> element = child->Get<LayoutElement>();
    return child->IsActive() && child->Get<Image>() && element && element->IsIgnored();
  };
  return std::ranges::any_of(row->Children(), isGround) ? row.Get() : nullptr;
}

// Without a camera on the canvas, world coordinates are taken as screen coordinates.
Vec2 OnScreen(const Label& label, Vec2 local) {
  const Ref<Camera> eye = label.DrawnOn()->Eye();
  const Vec3 point = label.Place().ToWorld(Vec3(local, 0));
  return Vec2(eye ? eye->WorldToScreen(point) : point);
}

ShownText Measure(const Ref<Label>& label) {
  const Rect words = label->TextBox();
  // A line is higher than its letters.
  const Vec2 air(1, std::min(label->FontSize() * 0.25f, words.height / 4));
  // The air is at most a quarter of the height at top and bottom, so at least half the box stays.
  // Size 40 in a box 48 high takes min(10, 12) = 10 from each and leaves 28.
  const Vec2 a = OnScreen(*label, words.Min() + air);
  const Vec2 b = OnScreen(*label, words.Max() - air);
  // A negative scale can swap the corners, so they are sorted again.
  const Rect box = Rect::Between(glm::min(a, b), glm::max(a, b));
  const SceneObject* plate = PlateOf(*label);
  return {.label = label,
          .box = box,
          .boxWithPlate = plate ? UiTransform::Of(*plate).ScreenBox() : box,
          .plate = plate,
          .sheet = SheetOf(label->Owner()),
          .isClipped = IsClipped(label->Owner())};
}

// Words of one tag, or two labels without any, are compared by their own boxes. Otherwise the
// whole plate counts, so a pill that touches a neighbour is found even where the words are apart.
bool Collide(const ShownText& a, const ShownText& b) {
  if (a.sheet != b.sheet) return false;
  return a.plate == b.plate ? a.box.Overlaps(b.box) : a.boxWithPlate.Overlaps(b.boxWithPlate);
}

// With all that shrinks or scales it.
float DrawnSize(Label& label) {
  // The height of the caret on the screen, divided by the root canvas's scale factor: 54 pixels at
  // a factor of 2 are 27 units, which passes. A distance, unlike a difference in y, also holds for
  // turned text.
  const Rect caret = label.CaretBox(0);
  return glm::distance(OnScreen(label, caret.Min()), OnScreen(label, {caret.x, caret.Max().y})) /
         label.DrawnOn()->Root()->ScaleFactor();
}

// Looping clips do not count: they never come to rest and would excuse their node for good.
bool PlaysToAnEnd(const SceneObject& node) {
  const Ref<ClipPlayer> player = node.Get<ClipPlayer>();
  if (player && player->IsPlaying() && !player->Current()->loops) return true;
  const Ref<Timeline> timeline = node.Get<Timeline>();
  if (timeline && timeline->IsPlaying()) return true;
  const Ref<Animator> animator = node.Get<Animator>();
  const Ref<Clip> clip = animator ? animator->CurrentClip() : nullptr;
  return clip && !clip->loops && animator->NormalizedTime() < 1;
}

// It may still be popping in.
bool IsMoving(const SceneObject& node) {
  return Tweens::AnyOf(node.Place()) || PlaysToAnEnd(node) || (node.Parent() && IsMoving(*node.Parent()));
}

// What waits wholly outside, to slide in, is no fault, nor is a ground that covers the screen.
bool CrossesTheEdge(const Rect& box) {
  const Rect screen = Rect::Between({0, 0}, Screen::Size());
  // One unit of slack on each side: on a screen 1200 wide, a box from -1 to 1201 is still within,
  // while one from -3 to 500 crosses the edge.
  const auto isWithin = [](const Rect& inner, const Rect& outer) {
    return glm::all(glm::greaterThanEqual(inner.Min(), outer.Min() - 1.0f)) &&
           glm::all(glm::lessThanEqual(inner.Max(), outer.Max() + 1.0f));
  };
  return screen.Overlaps(box) && !isWithin(box, screen) && !isWithin(screen, box);
}

bool HangsOnAPanel(const SceneObject& node) {
  return node.Parent() && (node.Parent()->Name() == "Panel" || HangsOnAPanel(*node.Parent()));
}

// Parts are known by their node's name, and buttons by a Panel above them, so renaming those nodes
// takes them out of the check.
bool IsPartOfAPopup(const Image& image) {
  const SceneObject& node = image.Owner();
  const bool isPart = node.Name() == "Panel" || node.Name() == "Ribbon" || (node.Get<Button>() && HangsOnAPanel(node));
  return isPart && image.IsEffective() && image.DrawnOn() && !IsClipped(node) && !IsMoving(node);
}

std::string Quote(const Label& label) {
  return fmt::format("\"{}\" ({})", label.Text(), label.Owner().Path());
}

}  // namespace

Problems CheckTexts() {
  Problems problems;
  std::vector<ShownText> earlier;
  for (const Ref<Label>& label : SceneObject::FindAll<Label>()) {
    if (!IsSeen(*label)) continue;
    const ShownText text = Measure(label);
    // Text that is cut off is not measured for its size as well, so a label gets one of these two
    // problems at most.
    if (label->IsCutOff()) {
      problems.push_back(Quote(*label) + " is cut off");
    } else if (const float size = DrawnSize(*label); size < leastTextSize && !IsMoving(label->Owner())) {
      problems.push_back(fmt::format("{} is drawn at {:.1f}", Quote(*label), size));
    }
    if (!text.isClipped && CrossesTheEdge(text.box)) problems.push_back(Quote(*label) + " leaves the screen");
    // The label joins the list only after this loop, so it never meets itself and each pair is
    // compared once.
    for (const ShownText& other : earlier) {
      if (Collide(text, other)) problems.push_back(Quote(*label) + " runs into " + Quote(*other.label));
    }
    earlier.push_back(text);
  }
  for (const Ref<Image>& image : SceneObject::FindAll<Image>()) {
    if (IsPartOfAPopup(*image) && CrossesTheEdge(UiTransform::Of(*image).ScreenBox())) {
      problems.push_back(image->Owner().Path() + " leaves the screen");
    }
  }
  return problems;
}

}  // namespace engine
