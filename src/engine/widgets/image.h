#pragma once

#include "base/enum.h"
#include "engine/widgets/graphic.h"

namespace engine {

// Auto slices a picture that has slices, and contains any other.
ENUM(ImageFit, Auto, Contain, Cover, Stretch, Tile)
ENUM(FillFrom, Left, Right, Bottom, Top, Clockwise, Anticlockwise)

// A picture in a rectangle, or a plain colour if it never had one. A side of the rectangle that is
// 0 is taken from the first picture. Fields: sprite, fit, zoom (of corners and tiles), fill, fillFrom.
class Image : public Graphic {
 public:
  static void Describe(base::Describing<Image>& type);
  Image() : Graphic(true) {}

  Ref<Sprite> GetSprite() const { return sprite; }
  void SetSprite(Ref<Sprite> value);
  // By its asset path. Throws if there is none.
  void SetSpriteNamed(std::string_view path);
  // Shown in place of the sprite until it is taken away: a button's state.
  void SetOverride(Ref<Sprite> value) { overriding = std::move(value); }
  // The share that is shown.
  float Fill() const { return fill; }
  void SetFill(float value) { fill = Clamp01(value); }

  void Draw(Painter& painter) override;

 protected:
  void OnCreated() override;

 private:
  void AdoptSprite();
  Rect FilledPart() const;
  void DrawPicture(Painter& painter, const Sprite* picture, const Paint& paint) const;
  void DrawTiles(Painter& painter, const Sprite& picture, Paint paint) const;

  OptionalRef<Sprite> sprite;
  Ref<Sprite> overriding;
  ImageFit fit = ImageFit::Auto;
  float zoom = 1;
  float fill = 1;
  FillFrom fillFrom = FillFrom::Left;
  bool hadSprite = false;
};

}  // namespace engine
