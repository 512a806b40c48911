/*
 * Turns SVG files, PNG files, layers and camera draw lists into sprites. Each source is wrapped in
 * a function that paints it at a requested pixel size, and the sprite's Artwork is built round
 * that function. These functions hold their own copy or share of the source, so they can run long
 * after the loader or composer has returned.
 */
#include "engine/drawing/sprite.h"

#include <cmath>
#include <glm/common.hpp>
#include <sstream>

#include "base/text.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/raster/raster.h"
#include "engine/raster/software_rasteriser.h"
#include "engine/raster/svg.h"
#include "engine/text/typesetting.h"

namespace engine {
namespace {

struct PlacedLayer {
  PixelMaker maker;
  // From the upper left corner, downwards.
  Rect area;
};

PlacedLayer Placed(const SpriteLayer& layer) {
  if (layer.sprite) {
    const Vec2 own = layer.sprite->Size();
    // The height follows the width: a picture of 200 by 100 with a width of 50 is laid as 50 by
    // 25.
    const Vec2 size = layer.width > 0 ? own * (layer.width / own.x) : own;
    return {layer.sprite->Art().Maker(), Rect::Between(layer.middle - size / 2.0f, layer.middle + size / 2.0f)};
  }
  const TextBlock block = Typeset(layer.text, layer.style);
  const Rect painted = block.PaintedArea();
  // The whole block is centred on the middle, not just its painted part. Text measures upwards and
  // layers downwards, hence the top edge: in a block 40 high with paint up to 30, the corner lies
  // at 20 - 30 = -10, above the middle.
  const Vec2 corner = layer.middle + Vec2(painted.x - block.size.x / 2, block.size.y / 2 - painted.Max().y);
  return {[block](int width, int height) { return block.Paint(width, height); },
          Rect::Between(corner, corner + painted.Size())};
}

Bitmap Composed(const std::vector<PlacedLayer>& layers, Vec2 size, int width, int height) {
  const Vec2 scale = Vec2(width, height) / size;
  Bitmap whole(width, height);
  for (const PlacedLayer& layer : layers) {
    const glm::ivec2 corner = glm::round(layer.area.Min() * scale);
    // A thin layer still gets one pixel, so no maker is asked for an empty picture: 0.3 rounds to
    // 0 and becomes 1.
    const glm::ivec2 extent = glm::max(glm::round(layer.area.Size() * scale), 1.0f);
    whole.Lay(layer.maker(extent.x, extent.y), corner.x, corner.y);
  }
  return whole;
}

Slices SlicesOf(const Svg& svg) {
  Slices slices;
  // A number that is not there leaves its field at 0, so "86" gives a cap of (86, 0).
  std::istringstream(std::string(svg.Attribute("data-slice"))) >> slices.cap.x >> slices.cap.y;
  std::istringstream(std::string(svg.Attribute("data-repeat"))) >> slices.repeat;
  // Below half a side, opposite caps cannot meet: on a picture 100 wide, a cap of 60 becomes 49.
  slices.cap = glm::clamp(slices.cap, Vec2(0), Vec2(svg.Width(), svg.Height()) * 0.49f);
  return slices;
}

Ref<Sprite> Named(Ref<Sprite> sprite, const AssetFile& file) {
  sprite->SetName(file.path.stem().string());
  return sprite;
}

int LongestSideOf(const Svg& svg) {
  // A file can lower the limit but not raise it, and a wish of 0 or less becomes 1.
  const auto wished = base::ParseInt32(svg.Attribute("data-most-pixels"));
  return std::clamp(wished.value_or(Artwork::usualLongestSide), 1, Artwork::usualLongestSide);
}

Ref<Sprite> LoadSvg(const AssetFile& file) {
  const auto svg = std::make_shared<const Svg>(file.Read(), file.name);
  const auto rasterise = [svg](int width, int height) { return svg->Rasterise(width, height); };
  auto artwork = std::make_shared<Artwork>(rasterise, LongestSideOf(*svg));
  return Named(New<Sprite>(Vec2(svg->Width(), svg->Height()), std::move(artwork), SlicesOf(*svg)), file);
}

Ref<Sprite> LoadPng(const AssetFile& file) {
  return Named(Sprite::FromPixels(Bitmap::FromPng(file.Read(), file.name)), file);
}

const AssetLoader svgLoader(".svg", &LoadSvg);
const AssetLoader pngLoader(".png", &LoadPng);

}  // namespace

COMPONENT(Sprite);

SpriteLayer SpriteLayer::Picture(Ref<Sprite> sprite, Vec2 middle, float width) {
  return {std::move(sprite), {}, {}, middle, width};
}

SpriteLayer SpriteLayer::Words(std::string text, const TextStyle& style, Vec2 middle) {
  return {{}, std::move(text), style, middle, 0};
}

Sprite::Sprite(Vec2 size, std::shared_ptr<Artwork> artwork, Slices slices)
    : size(size), slices(slices), artwork(std::move(artwork)) {}

Ref<Sprite> Sprite::Compose(Vec2 size, const std::vector<SpriteLayer>& layers) {
  std::vector<PlacedLayer> placed;
  for (const SpriteLayer& layer : layers) {
    // The maker is taken now, so a layer's sprite that is repainted later does not change this
    // composition.
    placed.push_back(Placed(layer));
  }
  const auto compose = [placed, size](int width, int height) { return Composed(placed, size, width, height); };
  return New<Sprite>(size, std::make_shared<Artwork>(compose));
}

Ref<Sprite> Sprite::Target(int width, int height) {
  return Compose(Vec2(width, height), {});
}

Ref<Sprite> Sprite::FromPixels(Bitmap pixels) {
  const auto shared = std::make_shared<const Bitmap>(std::move(pixels));
  const auto resize = [shared](int width, int height) { return shared->Resized(width, height); };
  return New<Sprite>(Vec2(shared->Width(), shared->Height()), std::make_shared<Artwork>(resize));
}

// The quads become pixels only if somebody asks for those.
void Sprite::Repaint(std::shared_ptr<const DrawList> quads) {
  seen = std::move(quads);
  // The function keeps its own share of the quads, so one taken before the next Repaint still
  // paints the older list.
  artwork = std::make_shared<Artwork>([quads = seen](int width, int height) {
    SoftwareRasteriser rasteriser;
    rasteriser.Draw(*quads);
    return rasteriser.Picture().Resized(width, height);
  });
}

void Sprite::Prepare(float pixelWidth) const {
  if (Artwork::IsShown()) {
    const glm::ivec2 pixels = glm::round(size * (pixelWidth / size.x));
    artwork->At(pixels.x, pixels.y, Artwork::Need::Exact);
  }
}

Bitmap Sprite::Pixels(int width, int height) const {
  // Calls the maker directly, so the picture is painted anew inside each call.
  return artwork->Maker()(width, height);
}

void Sprite::Save(const std::filesystem::path& file) const {
  // The casts cut fractions off: 10.7 units become 10 pixels.
  Pixels(static_cast<int>(size.x), static_cast<int>(size.y)).SavePng(file);
}

}  // namespace engine
