#include "engine/widgets/image.h"

#include <glm/common.hpp>

#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/painter.h"

namespace engine {
namespace {

constexpr float mostTilesInRow = 128;

Rect Centred(const Rect& box, Vec2 size) {
  return Rect::Between(box.Center() - size / 2.0f, box.Center() + size / 2.0f);
}

// The part of `whole` that lies in `shown`, in shares.
Rect SharesWithin(const Rect& whole, const Rect& shown) {
  const auto shares = [&](Vec2 point) { return glm::clamp((point - whole.Min()) / whole.Size(), 0.0f, 1.0f); };
  return Rect::Between(shares(shown.Min()), shares(shown.Max()));
}

}  // namespace

COMPONENT(Image);

DESCRIBE(Image) {
  type.From<Graphic>().FIELD(sprite).FIELD(fit).FIELD(zoom).FIELD(fill).FIELD(fillFrom);
}

void Image::OnCreated() {
  AdoptSprite();
}

void Image::SetSprite(Ref<Sprite> value) {
  sprite = value;
  AdoptSprite();
  hadSprite = true;
}

void Image::SetSpriteNamed(std::string_view path) {
  SetSprite(Assets::Get<Sprite>(path));
}

void Image::AdoptSprite() {
  UiTransform* place = UiTransform::TryOf(Owner());
  if (!sprite || place == nullptr) {
    return;
  }
  hadSprite = true;
  const Vec2 given = place->SizeDelta();
  if (place->AnchorMin() == place->AnchorMax() && given.x * given.y == 0 && !Get<LayoutGroup>()) {
    const Vec2 scales = given / sprite->Size();
    place->SetSizeDelta(sprite->Size() * (given == Vec2(0) ? 1 : std::max(scales.x, scales.y)));
  }
}

Rect Image::FilledPart() const {
  const float share = Clamp01(fill);
  switch (fillFrom) {
    case FillFrom::Right:
      return {1 - share, 0, share, 1};
    case FillFrom::Bottom:
      return {0, 0, 1, share};
    case FillFrom::Top:
      return {0, 1 - share, 1, share};
    default:
      return {0, 0, share, 1};
  }
}

void Image::Draw(Painter& painter) {
  const Sprite* picture = overriding ? overriding.Get() : Shown(sprite);
  if ((picture == nullptr && hadSprite) || !Face(painter)) {
    return;
  }
  WithPaint(color, material.Get(), [&](Paint paint) {
    const Rect filled = FilledPart();
    paint.part = Rect::Between(glm::max(paint.part.Min(), filled.Min()), glm::min(paint.part.Max(), filled.Max()));
    DrawPicture(painter, picture, paint);
  });
}

void Image::DrawPicture(Painter& painter, const Sprite* picture, const Paint& paint) const {
  const Rect box = Box();
  const bool keepsShape = picture != nullptr && fit != ImageFit::Stretch;
  const Vec2 scales = keepsShape ? box.Size() / picture->Size() : Vec2(1);
  const Rect contained = keepsShape ? Centred(box, picture->Size() * std::min(scales.x, scales.y)) : box;
  if (fill < 1 && (fillFrom == FillFrom::Clockwise || fillFrom == FillFrom::Anticlockwise)) {
    painter.Sector(picture, contained, fillFrom == FillFrom::Clockwise ? Clamp01(fill) : -Clamp01(fill), paint);
  } else if (keepsShape && fit == ImageFit::Auto && picture->Slicing().cap.x > 0) {
    painter.Sliced(*picture, box, zoom, paint);
  } else if (keepsShape && fit == ImageFit::Cover) {
    const Rect covering = Centred(box, picture->Size() * std::max(scales.x, scales.y));
    painter.Picture(picture, covering, {paint.color, paint.blend, paint.filter, SharesWithin(covering, box)});
  } else if (keepsShape && fit == ImageFit::Tile) {
    DrawTiles(painter, *picture, paint);
  } else {
    painter.Picture(picture, contained, paint);
  }
}

void Image::DrawTiles(Painter& painter, const Sprite& picture, Paint paint) const {
  const Rect box = Box();
  painter.Tiled(picture, box, glm::max(picture.Size() * zoom, box.Size() / mostTilesInRow), paint);
}

}  // namespace engine
