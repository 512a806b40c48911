/*
 * Draws sprites, cards and lines by turning a renderer's fields and material into calls on a
 * Painter. Each Draw settles the local space and the picture first, then hands WithPaint a
 * callback that does the drawing. WithPaint may run that callback many times, for the strips of a
 * dissolve and again for a flash, so it must not change the painter's space or depend on being
 * called once.
 */
#include "engine/drawing/renderer.h"

#include "engine/core/registry.h"
#include "engine/drawing/painter.h"

namespace engine {
namespace {

constexpr float pictureUnitsInUnit = 100;
constexpr int stripsOfBentCard = 8;
constexpr float softEdge = 0.03f;
constexpr int stripsOfSoftEdge = 6;

// The side of the edge that is seen, and then the edge itself in ever paler strips.
void DrawDissolving(const Material& material, const Paint& paint, const std::function<void(const Paint&)>& draw) {
  // A material that doesn't set this appears from below.
  const bool appears = material.Get("_Enable_on_Disable_off", 1) >= 0.5f;
  const auto drawBetween = [&](float from, float to, float opacity) {
    Paint strip = paint;
    strip.part = Rect::Between({0, Clamp01(std::min(from, to))}, {1, Clamp01(std::max(from, to))});
    strip.color.a *= opacity;
    // Clamping leaves strips beyond the picture without height, and they are skipped.
    if (strip.part.height > 0) {
      draw(strip);
    }
  };
  // With a cutoff of 0.5 and appearing, 0 to 0.47 is solid, and six strips of 0.01 follow up to
  // 0.53, with opacities from 6/7 down to 1/7. Disappearing runs the same way downwards from 1.
  const float step = (appears ? 2 : -2) * softEdge / stripsOfSoftEdge;
  float edge = material.Get("_Cutoff") + (appears ? -softEdge : softEdge);
  drawBetween(appears ? 0 : 1, edge, 1);
  for (int strip = stripsOfSoftEdge; strip > 0; --strip, edge += step) {
    drawBetween(edge, edge + step, static_cast<float>(strip) / (stripsOfSoftEdge + 1));
  }
}

}  // namespace

COMPONENT(SpriteRenderer);
COMPONENT(MeshRenderer);
COMPONENT(LineRenderer);

DESCRIBE(Renderer) {
  type.From<Visual>().FIELD(color).FIELD(material).FIELD(additive).FIELD(grey).FIELD(flash).FIELD(flat).FIELD(oneSided);
}

void Renderer::SetMaterial(Ref<Material> value) {
  material = value;
  // The new material may be shared, so the next OwnMaterial has to copy it before anything is
  // changed.
  ownsMaterial = false;
}

Material& Renderer::OwnMaterial() {
  if (!ownsMaterial || !material) {
    material = material ? material->Copy() : New<Material>();
    ownsMaterial = true;
  }
  return *material;
}

bool Renderer::Face(Painter& painter) const {
  if (flat) {
    painter.LieFlat();
  }
  // Asked after the turn, so it judges the plane that is really drawn.
  return !oneSided || painter.FacesViewer();
}

// `with` need not be the renderer's own material: a card passes that of the side it shows.
void Renderer::WithPaint(Color tint, const Material* with, const std::function<void(const Paint&)>& draw) const {
  Paint paint{tint, additive ? Blend::Add : Blend::Normal, grey ? Filter::Grey : Filter::None};
  float light = flash;
  if (with != nullptr) {
    paint = with->Applied(paint);
    light += with->Get("_Overbright");
  }
  const auto drawLayer = [&](const Paint& layer) {
    if (with != nullptr && with->Has("_Cutoff")) {
      DrawDissolving(*with, layer, draw);
    } else {
      draw(layer);
    }
  };
  drawLayer(paint);
  if (light > 0) {
    // White over the same shape, blended normally even if the picture is additive. A light of 0.5
    // on a picture with alpha 0.8 gives 0.4, so a faded picture flashes more faintly.
    drawLayer({Color::White().WithAlpha(Clamp01(light) * paint.color.a), Blend::Normal, Filter::White});
  }
}

const Sprite* Renderer::Shown(const Ref<Sprite>& own) const {
  const Sprite* main = material ? material->MainTexture().Get() : nullptr;
  return main != nullptr ? main : own.Get();
}

DESCRIBE(SpriteRenderer) {
  type.From<Renderer>().FIELD(sprite).FIELD(size).FIELD(pivot).FIELD(flipX).FIELD(flipY);
}

Vec2 SpriteRenderer::Size() const {
  const Sprite* shown = Shown(sprite);
  if (shown == nullptr || (size.x > 0 && size.y > 0)) {
    return size;
  }
  const Vec2 own = shown->Size();
  // One scale for both sides keeps the proportions. A picture of 200 by 100 with size (4, 0) gets
  // 0.02 and becomes 4 by 2; with both sides 0 it becomes 2 by 1.
  const float scale = std::max(size.x / own.x, size.y / own.y);
  return own * (scale > 0 ? scale : 1 / pictureUnitsInUnit);
}

void SpriteRenderer::Draw(Painter& painter) {
  const Sprite* shown = Shown(sprite);
  if (shown == nullptr || !Face(painter)) {
    return;
  }
  if (flipX || flipY) {
    // Mirrors about the node's origin, which is the pivot. It comes after Face, since a single
    // flip would reverse what FacesViewer answers.
    painter.Apply(Compose({}, noRotation, {flipX ? -1 : 1, flipY ? -1 : 1, 1}));
  }
  const Rect box = Box();
  WithPaint(color, material.Get(), [&](const Paint& paint) {
    if (shown->Slicing().cap.x > 0) {
      painter.Sliced(*shown, box, 1 / pictureUnitsInUnit, paint);
    } else {
      painter.Picture(shown, box, paint);
    }
  });
}

DESCRIBE(MeshRenderer) {
  type.From<Renderer>().FIELD(front).FIELD(back).FIELD(size).FIELD(bend);
}

void MeshRenderer::Draw(Painter& painter) {
  painter.LieFlat();
  const bool showsFront = painter.FacesViewer();
  if (!showsFront) {
    // Seen from behind, the back would read mirrored, so x is turned round. The side has to be
    // chosen before this, because the flip changes the answer.
    painter.Apply(Compose({}, noRotation, {-1, 1, 1}));
  }
  const Ref<Material> own = Slot(showsFront ? frontSlot : backSlot);
  const Ref<Sprite> ownPicture = own ? own->MainTexture() : nullptr;
  // The slot's picture comes first, then the main material's, then the side's own sprite; with
  // none of them nothing is drawn.
  if (const Sprite* picture = ownPicture ? ownPicture.Get() : Shown(showsFront ? front : back)) {
    WithPaint(color, own ? own.Get() : material.Get(), [&](const Paint& paint) { DrawSide(painter, picture, paint); });
  }
}

void MeshRenderer::DrawSide(Painter& painter, const Sprite* picture, const Paint& paint) const {
  if (bend == 0) {
    painter.Picture(picture, Rect::Between(-size / 2.0f, size / 2.0f), paint);
    return;
  }
  std::vector<Painter::Rung> rungs;
  for (int strip = 0; strip <= stripsOfBentCard; ++strip) {
    const float side = 2 * static_cast<float>(strip) / stripsOfBentCard - 1;
    // `side` runs from -1 to 1 and the height grows with its square: half-way to an edge the card
    // has risen a quarter of `bend`. It is negative because LieFlat makes minus z point up.
    const Vec3 middle(side * size.x / 2, 0, -bend * side * side);
    const Vec3 half(0, size.y / 2, 0);
    rungs.push_back({middle - half, middle + half});
  }
  painter.Band(picture, rungs, paint);
}

DESCRIBE(LineRenderer) {
  type.From<Renderer>().FIELD(sprite).FIELD(width).FIELD(points).FIELD(local);
}

void LineRenderer::Draw(Painter& painter) {
  const Matrix toLocal = glm::inverse(painter.LocalToWorld());
  // The w of 0 leaves out the translation, as this is a direction and not a place.
  const Vec3 forward = toLocal * Vec4(glm::cross(painter.ViewRight(), painter.ViewUp()), 0);
  const auto pointAt = [&](size_t index) {
    const Vec3 point = points[std::min(index, points.size() - 1)];
    return local ? point : Vec3(toLocal * Vec4(point, 1));
  };
  std::vector<Painter::Rung> rungs;
  for (size_t i = 0; i < points.size(); ++i) {
    // The direction at a point runs from its predecessor to its successor, which shares a bend
    // between both segments. At the ends the index is held, and the one segment there decides.
    const Vec3 along = pointAt(i + 1) - pointAt(i == 0 ? 0 : i - 1);
    // Perpendicular to both the line and the view, so the band turns its full width to the viewer.
    const Vec3 half = Normalized(glm::cross(forward, along)) * (width / 2);
    rungs.push_back({pointAt(i) - half, pointAt(i) + half});
  }
  WithPaint(color, material.Get(), [&](const Paint& paint) { painter.Band(Shown(sprite), rungs, paint); });
}

}  // namespace engine
