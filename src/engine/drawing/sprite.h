#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/math/shapes.h"
#include "engine/text/text_style.h"

namespace engine {

class Artwork;
class Bitmap;
class Sprite;
struct DrawList;

// How a picture grows without distortion. An SVG file says it on its root element:
//   data-slice="90 90"   nine slices: corners of this size stay as they are
//   data-slice="86"      three slices: scaled to the height, ends of this width keep their shape
//   data-repeat="128"    with three slices: the middle repeats a piece of this width
struct Slices {
  Vec2 cap{};
  float repeat = 0;
};

// A picture or a word in a composed sprite, measured in its units from the upper left corner.
struct SpriteLayer {
  // A width of 0 is the picture's own.
  static SpriteLayer Picture(Ref<Sprite> sprite, Vec2 middle, float width = 0);
  static SpriteLayer Words(std::string text, const TextStyle& style, Vec2 middle);

  Ref<Sprite> sprite;
  std::string text;
  TextStyle style;
  Vec2 middle{};
  float width = 0;
};

// A picture: an .svg or .png asset, a composition, or what a camera saw. Its pixels are made only
// when it is drawn, at the size at which it is shown.
class Sprite : public Object {
 public:
  // Several pictures and words as one, which turns and fades in one piece: a card's face.
  static Ref<Sprite> Compose(Vec2 size, const std::vector<SpriteLayer>& layers);
  // Clear until a camera draws into it.
  static Ref<Sprite> Target(int width, int height);
  static Ref<Sprite> FromPixels(Bitmap pixels);
  Sprite(Vec2 size, std::shared_ptr<Artwork> artwork, Slices slices = {});

  // In the picture's own units.
  Vec2 Size() const { return size; }
  const Slices& Slicing() const { return slices; }
  // Starts to make its pixels in the background, for a picture that will soon be shown this wide.
  void Prepare(float pixelWidth) const;
  Bitmap Pixels(int width, int height) const;
  // As a PNG file, one pixel a unit.
  void Save(const std::filesystem::path& file) const;

  Artwork& Art() const { return *artwork; }
  // For a target: what its camera saw last. Null for every other picture.
  const DrawList* Seen() const { return seen.get(); }
  void Repaint(std::shared_ptr<const DrawList> quads);

 private:
  Vec2 size;
  Slices slices;
  std::shared_ptr<Artwork> artwork;
  std::shared_ptr<const DrawList> seen;
};

// There are no atlases, so the two are one.
using Texture = Sprite;

}  // namespace engine
