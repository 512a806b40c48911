#include "engine/widgets/label.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/painter.h"
#include "engine/text/typesetting.h"

namespace engine {
namespace {

// Some letters of a block, as a picture.
struct Painted {
  Painted(const TextBlock& whole, size_t first, size_t count)
      : Painted(TextBlock{whole.style,
                          {whole.letters.begin() + static_cast<ptrdiff_t>(first),
                           whole.letters.begin() + static_cast<ptrdiff_t>(first + count)}}) {}
  explicit Painted(const TextBlock& part)
      : area(part.PaintedArea()), artwork([part](int width, int height) { return part.Paint(width, height); }) {}

  Rect area;
  Artwork artwork;
};

bool IsInGroup(const SceneObject& node) {
  return node.Parent() && node.Parent()->Get<LayoutGroup>();
}

Matrix Moved(Vec2 offset, float scale = 1) {
  return Compose(Vec3(offset, 0), noRotation, Vec3(scale));
}

void DrawInlinePicture(Painter& painter, const SetLetter& letter, const Paint& paint) {
  if (const Ref<Sprite> sprite = Assets::Load<Sprite>(letter.sprite).Asset()) {
    const Vec2 half = sprite->Size() * (letter.advance / 2 / std::max(sprite->Size().x, sprite->Size().y));
    painter.Picture(sprite.Get(), Rect::Between(letter.Box().Center() - half, letter.Box().Center() + half), paint);
  }
}

}  // namespace

// The text as it was last set, with what it was set from.
struct Label::Setting {
  std::string text;
  TextStyle style;
  TextRoom room;
  TextBlock block;
  std::optional<Painted> whole = {};
  size_t paintedCount = 0;
  std::vector<Glyph> glyphs = {};
  std::vector<Painted> singles = {};
};

COMPONENT(Label);

DESCRIBE(Label) {
  type.From<Graphic>().Set<&Label::SetLook>("look");
  type.FIELD(text).FIELD(size).FIELD(align).FIELD(wrap).FIELD(shrink).FIELD(rich).FIELD(visibleCharacters);
  type.FIELD(font).FIELD(shade).FIELD(fat).FIELD(edge).FIELD(edgeColor).FIELD(drop).FIELD(lineHeight);
}

std::vector<Ref<Label>> Label::AllCutOff() {
  std::vector<Ref<Label>> labels = SceneObject::FindAll<Label>();
  std::erase_if(labels, [](const Ref<Label>& label) { return !label->IsEffective() || !label->IsCutOff(); });
  return labels;
}

Label::Label() : Graphic(false) {
  SetStyle({});
}

void Label::SetText(std::string_view value) {
  if (text != value) {
    text = value;
    OnFieldsChanged();
  }
}

void Label::SetLook(std::string name) {
  SetStyle(TextStyle::Named(name));
}

TextStyle Label::Style() const {
  return {font, size, color.WithAlpha(1), shade, fat, edge, edgeColor, drop, lineHeight};
}

void Label::SetStyle(const TextStyle& style) {
  font = style.font;
  size = style.size;
  color = style.color.WithAlpha(color.a);
  shade = style.shade;
  fat = style.fat;
  edge = style.edge;
  edgeColor = style.edgeColor;
  drop = style.drop;
  lineHeight = style.lineHeight;
  OnFieldsChanged();
}

void Label::SetFontSize(float value) {
  size = value;
  OnFieldsChanged();
}

void Label::SetAlign(Align value) {
  align = value;
}

// Only a label that was measured can have had a say in a layout.
void Label::OnFieldsChanged() {
  if (setting) {
    LayoutGroup::MarkAround(Owner());
  }
}

TextRoom Label::Room() const {
  return {Box().Size(), SharesOf(align).x, wrap, shrink, rich};
}

Label::Setting& Label::Current() {
  const TextStyle style = Style();
  const TextRoom room = Room();
  if (!setting || setting->text != text || setting->style != style || setting->room != room) {
    setting = std::make_shared<Setting>(Setting{text, style, room, Typeset(text, style, room)});
  }
  return *setting;
}

int Label::CharacterCount() {
  return static_cast<int>(Current().block.letters.size());
}

bool Label::IsCutOff() {
  return Current().block.isCutOff;
}

Vec2 Label::PreferredSize() const {
  return Typeset(text, Style(), {.size = {Box().width, 0}, .wrap = wrap, .withTags = rich}).size;
}

float Label::PreferredWidth() const {
  return Typeset(text, Style(), {.withTags = rich}).size.x;
}

Vec2 Label::SizeWithin(Vec2 given) {
  if (given.x > 0 && given.y > 0) {
    return given;
  }
  const Vec2 own = Current().block.size;
  return {given.x > 0 ? given.x : own.x, given.y > 0 ? given.y : own.y};
}

Rect Label::TextBox() {
  const Vec2 extent = Current().block.size;
  const UiTransform* place = UiTransform::TryOf(Owner());
  const Vec2 pivot = place != nullptr ? place->Pivot() : Vec2(0.5f);
  const Rect box = Box();
  Vec2 shares = SharesOf(align);
  for (const int axis : {0, 1}) {
    // With no extent to be aligned in, the pivot says on which side of the node the words lie.
    if (box.Size()[axis] == 0 && (pivot[axis] != 0.5f || IsInGroup(Owner()))) {
      shares[axis] = pivot[axis];
    }
  }
  const Vec2 corner = box.Min() + (box.Size() - extent) * shares;
  return Rect::Between(corner, corner + extent);
}

Rect Label::CaretBox(int character) {
  const Rect box = TextBox();
  const TextBlock& block = Current().block;
  Vec2 middle(0, box.height / 2);
  if (!block.letters.empty()) {
    const auto index = static_cast<size_t>(std::max(0, character));
    const Rect letter = block.letters[std::min(index, block.letters.size() - 1)].Box();
    middle = {index < block.letters.size() ? letter.x : letter.Max().x, letter.Center().y};
  }
  const Vec2 half = Vec2(0.055f, 0.5f) * block.style.size;
  return Rect::Between(box.Min() + middle - half, box.Min() + middle + half);
}

std::span<Glyph> Label::Glyphs() {
  const Vec2 corner = TextBox().Min();
  Setting& now = Current();
  for (size_t i = now.glyphs.size(); i < now.block.letters.size(); ++i) {
    const SetLetter& letter = now.block.letters[i];
    now.glyphs.push_back(
        {letter.code, Rect::Between(corner + letter.Box().Min(), corner + letter.Box().Max()), {}, 1, {}});
    now.singles.emplace_back(now.block, i, 1);
  }
  return now.glyphs;
}

void Label::Draw(Painter& painter) {
  if (text.empty() || !Face(painter)) {
    return;
  }
  painter.Apply(Moved(TextBox().Min()));
  Setting& now = Current();
  const size_t shown = std::min(static_cast<size_t>(visibleCharacters), now.block.letters.size());
  if (!now.whole || now.paintedCount != shown) {
    now.whole.emplace(now.block, 0, shown);
    now.paintedCount = shown;
  }
  WithPaint(Color::White().WithAlpha(color.a), material.Get(), [&](const Paint& paint) {
    if (now.glyphs.empty()) {
      DrawWhole(painter, now, paint);
    } else {
      DrawOneByOne(painter, now, paint);
    }
  });
}

void Label::DrawWhole(Painter& painter, Setting& now, const Paint& paint) const {
  painter.Picture(now.whole->artwork, now.whole->area, paint);
  for (const SetLetter& letter : std::span(now.block.letters).first(now.paintedCount)) {
    if (!letter.sprite.empty()) {
      DrawInlinePicture(painter, letter, paint);
    }
  }
}

void Label::DrawOneByOne(Painter& painter, Setting& now, const Paint& paint) const {
  for (size_t i = 0; i < now.paintedCount; ++i) {
    const Glyph& glyph = now.glyphs[i];
    const SetLetter& letter = now.block.letters[i];
    Paint tinted = paint;
    tinted.color = paint.color * glyph.tint;
    Painter own = painter;
    const Vec2 middle = letter.Box().Center();
    own.Apply(Compose(Vec3(middle + glyph.offset, 0), FromEuler({0, 0, glyph.angle}), Vec3(glyph.scale)));
    own.Apply(Moved(-middle));
    if (letter.sprite.empty()) {
      own.Picture(now.singles[i].artwork, now.singles[i].area, tinted);
    } else {
      DrawInlinePicture(own, letter, tinted);
    }
  }
}

}  // namespace engine
