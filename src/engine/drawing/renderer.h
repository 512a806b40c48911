#pragma once

#include <functional>
#include <vector>

#include "engine/drawing/material.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/visual.h"
#include "engine/math/color.h"

namespace engine {

struct Paint;

// Whatever is drawn in a colour. A subclass overrides `Draw`.
// Fields: color, material, and
//   additive  added as light       grey   without colour       flash  0 to 1, how white it lights up
//   flat      lies in the x-z plane, as on the board           oneSided  unseen from behind
class Renderer : public Visual {
 public:
  static void Describe(base::Describing<Renderer>& type);

  Color Tint() const { return color; }
  void SetTint(Color value) { color = value; }
  float Alpha() const { return color.a; }
  void SetAlpha(float value) { color.a = value; }
  void SetGrey(bool value) { grey = value; }
  bool IsAdditive() const { return additive; }
  bool IsFlat() const { return flat; }

  // May be absent, and may be shared with others.
  Ref<Material> SharedMaterial() const { return material; }
  void SetMaterial(Ref<Material> value);
  // A copy for this renderer alone, made at the first call.
  Material& OwnMaterial();

 protected:
  // Turns the painter as `flat` says, and answers whether there is anything to see.
  bool Face(Painter& painter) const;
  // Calls `draw` with the paint that the fields and a material give, and again for a flash.
  void WithPaint(Color tint, const Material* with, const std::function<void(const Paint&)>& draw) const;
  // The material's picture if it has one, else `own`.
  const Sprite* Shown(const Ref<Sprite>& own) const;

  Color color;
  OptionalRef<Material> material;

 private:
  bool ownsMaterial = false;
  bool additive = false;
  bool grey = false;
  bool flat = false;
  bool oneSided = false;
  float flash = 0;
};

// A picture in the world, around its node.
// Fields: sprite, size (a side of 0 follows from the other; both: 100 picture units are 1), pivot, flipX, flipY.
class SpriteRenderer : public Renderer {
 public:
  static void Describe(base::Describing<SpriteRenderer>& type);

  Ref<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Ref<Sprite> value) { sprite = value; }
  Vec2 Size() const;
  // Where it is drawn, in its node's space.
  Rect Box() const { return Rect::Between(-pivot * Size(), (1.0f - pivot) * Size()); }
  void SetSize(Vec2 value) { size = value; }
  void Draw(Painter& painter) override;

 private:
  OptionalRef<Sprite> sprite;
  Vec2 size{};
  Vec2 pivot{0.5f};
  bool flipX = false;
  bool flipY = false;
};

// A card in the x-z plane: its front looks up, and its back shows when it is turned about z.
// Fields: front, back, size, bend (how far its left and right edges rise).
class MeshRenderer : public Renderer {
 public:
  static constexpr int backSlot = 0;
  static constexpr int frontSlot = 1;

  static void Describe(base::Describing<MeshRenderer>& type);

  void SetFront(Ref<Sprite> value) { front = value; }
  void SetBack(Ref<Sprite> value) { back = value; }
  Ref<Sprite> Front() const { return front; }
  Ref<Sprite> Back() const { return back; }
  Vec2 Size() const { return size; }
  void SetSize(Vec2 value) { size = value; }
  // A side's own material, in place of the renderer's; its picture comes before `front` or `back`.
  Ref<Material> Slot(int slot) const { return slots.at(static_cast<size_t>(slot)); }
  void Draw(Painter& painter) override;

 private:
  void DrawSide(Painter& painter, const Sprite* picture, const Paint& paint) const;

  OptionalRef<Sprite> front;
  OptionalRef<Sprite> back;
  std::array<Ref<Material>, 2> slots;
  Vec2 size{2, 2.8f};
  float bend = 0;
};

// A band through points, always facing the viewer; its picture runs along it.
// Fields: sprite, width, points, local (the points are not in the world but in the node's space).
class LineRenderer : public Renderer {
 public:
  static void Describe(base::Describing<LineRenderer>& type);

  const std::vector<Vec3>& Points() const { return points; }
  void SetPoints(std::vector<Vec3> value) { points = std::move(value); }
  void SetWidth(float value) { width = value; }
  void SetSprite(Ref<Sprite> value) { sprite = value; }
  void Draw(Painter& painter) override;

 private:
  OptionalRef<Sprite> sprite;
  std::vector<Vec3> points;
  float width = 0.1f;
  bool local = false;
};

}  // namespace engine
