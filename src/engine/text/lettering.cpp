/*
 * Paints the letters of a set text block into a bitmap with FreeType. Each glyph outline is loaded
 * at one fixed size, transformed to its place and rasterised into a buffer of one byte per pixel,
 * which is then laid over the bitmap in colour and emptied. The edge of the whole block goes
 * first, so it lies beneath the letters. FreeType's library and faces are kept per thread, while
 * buffer and bitmap belong to one call.
 */
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <map>
#include <utility>

#include "engine/text/font.h"
#include "engine/text/typesetting.h"

namespace engine {
namespace {

constexpr float boldFat = 0.025f;
constexpr float italicSlant = 0.2f;
constexpr float ruleThickness = 0.07f;
// Outlines are loaded unhinted at this pixel size and scaled by matrix, so one face serves text of
// different sizes.
constexpr FT_UInt loadedSize = 256;

// FreeType's objects may not be shared between threads.
class Faces {
 public:
  static Faces& OfThisThread() {
    thread_local Faces faces;
    return faces;
  }

  Faces(const Faces&) = delete;
  ~Faces() { FT_Done_FreeType(library); }

  FT_Library Library() const { return library; }

  // Opens a font on first use in this thread and keeps it open. The key is the font's address, so
  // the Font must outlive its entry. A file that fails to open leaves null, and the next call
  // tries again.
  FT_Face Of(const Font& font) {
    FT_Face& face = faces[&font];
    if (face == nullptr && FT_New_Face(library, font.File().c_str(), 0, &face) == 0) {
      FT_Set_Pixel_Sizes(face, 0, loadedSize);
    }
    return face;
  }

 private:
  Faces() { FT_Init_FreeType(&library); }

  FT_Library library = nullptr;
  std::map<const Font*, FT_Face> faces;
};

// How much of each pixel is covered; rows count from the bottom.
class Coverage {
 public:
  Coverage(int width, int height) : width(width), height(height), shares(static_cast<size_t>(width * height)) {}

  uint8_t& At(int x, int y) { return shares[static_cast<size_t>(y * width + x)]; }

  // The letter's shape at `origin`, grown by `radius` pixels all round.
  void Add(const SetLetter& letter, Vec2 origin, Vec2 pixelSize, float radius) {
    FT_Face face = Faces::OfThisThread().Of(*letter.font);
    if (face == nullptr || FT_Load_Glyph(face, letter.shape, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) {
      return;
    }
    // The matrix is 16.16 fixed point. A size of 64 pixels gives 64 * 65536 / 256 = 16384, a
    // quarter of the loaded size.
    const Vec2 scale = pixelSize * (65536.0f / loadedSize);
    // The second entry moves x by a share of y, which leans the letter but keeps its baseline in
    // place.
    const FT_Matrix matrix{std::lround(scale.x), letter.italic ? std::lround(scale.x * italicSlant) : 0, 0,
                           std::lround(scale.y)};
    FT_Outline& outline = face->glyph->outline;
    FT_Outline_Transform(&outline, &matrix);
    FT_Outline_Translate(&outline, std::lround(origin.x * 64), std::lround(origin.y * 64));
    Fill(outline);
    if (radius > 0 && outline.n_points > 0) {
      Stroke(*face->glyph, radius);
    }
  }

  void AddBar(Vec2 from, Vec2 to) {
    // The last row is included: a bar from 10 to 12.5 covers rows 10, 11 and 12.
    for (int y = std::max(0, static_cast<int>(from.y)); y < std::min(height, static_cast<int>(to.y) + 1); ++y) {
      Cover(static_cast<int>(from.x), static_cast<int>(std::ceil(to.x)), y, 255);
    }
  }

  // Goes from the bottom up and reads only rows above, which are still unchanged, so the smear is
  // no deeper than `rows`.
  void SmearDown(int rows) {
    for (int y = 0; y < height; ++y) {
      for (int above = y + 1; above <= std::min(height - 1, y + rows); ++above) {
        for (int x = 0; x < width; ++x) {
          At(x, y) = std::max(At(x, y), At(x, above));
        }
      }
    }
    lowest = std::max(0, lowest - rows);
  }

  // Lays what is covered over the bitmap, each row in its own colour, and starts anew.
  template <class ColorOfRow>
  void PaintOnto(Bitmap& bitmap, ColorOfRow colorOfRow) {
    for (int y = lowest; y <= highest; ++y) {
      const Color color = colorOfRow(static_cast<float>(y) + 0.5f);
      const Pixel pixel = Premultiplied(color.r, color.g, color.b, color.a);
      Pixel* row = bitmap.Row(height - 1 - y);
      for (int x = 0; x < width; ++x) {
        // Reading a share also clears it, which leaves the buffer empty for the next run.
        if (const uint32_t share = std::exchange(At(x, y), 0); share > 0) {
          row[x] = Over(Scaled(pixel, share + 1), row[x]);
        }
      }
    }
    lowest = INT32_MAX;
    highest = -1;
  }

 private:
  // Strokes both sides of the outline, which thickens the shape already filled. The slot's outline
  // must be transformed before, since the radius is in pixels of the bitmap.
  void Stroke(FT_GlyphSlotRec& slot, float radius) {
    FT_Stroker stroker = nullptr;
    FT_Glyph glyph = nullptr;
    FT_Stroker_New(Faces::OfThisThread().Library(), &stroker);
    FT_Stroker_Set(stroker, std::lround(radius * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    if (FT_Get_Glyph(&slot, &glyph) == 0 && FT_Glyph_Stroke(&glyph, stroker, 1) == 0) {
      Fill(reinterpret_cast<FT_OutlineGlyph>(glyph)->outline);
    }
    FT_Done_Glyph(glyph);
    FT_Stroker_Done(stroker);
  }

  // Rasterises straight into this buffer through a callback. The clip box keeps the rows in range,
  // which Cover relies on, as it clips only columns.
  void Fill(FT_Outline& outline) {
    FT_Raster_Params parameters{};
    parameters.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
    parameters.clip_box = {0, 0, width, height};
    parameters.user = this;
    parameters.gray_spans = [](int y, int count, const FT_Span* spans, void* self) {
      for (const FT_Span* span = spans; span != spans + count; ++span) {
        static_cast<Coverage*>(self)->Cover(span->x, span->x + span->len, y, span->coverage);
      }
    };
    FT_Outline_Render(Faces::OfThisThread().Library(), &outline, &parameters);
  }

  // Shares add up and stop at 255, so the byte can't wrap around where shapes overlap. The row
  // range tells PaintOnto where to look.
  void Cover(int left, int right, int y, uint8_t share) {
    lowest = std::min(lowest, y);
    highest = std::max(highest, y);
    for (int x = std::max(0, left); x < std::min(width, right); ++x) {
      At(x, y) = static_cast<uint8_t>(std::min(255, At(x, y) + share));
    }
  }

  int width;
  int height;
  std::vector<uint8_t> shares;
  int lowest = INT32_MAX;
  int highest = -1;
};

class Lettering {
 public:
  Lettering(const TextBlock& block, int width, int height)
      : block(block),
        style(block.style),
        area(block.PaintedArea()),
        scale(Vec2(width, height) / area.Size()),
        bitmap(width, height),
        coverage(width, height) {}

  // Moves the bitmap out, so a Lettering paints once. Neighbours of equal paint are gathered
  // before they are laid down, so a translucent colour isn't doubled where they overlap.
  Bitmap Paint() {
    if (style.edge > 0) {
      PaintEdge();
    }
    const auto& letters = block.letters;
    for (size_t i = 0; i < letters.size(); ++i) {
      Cover(letters[i], style.fat);
      if (i + 1 == letters.size() || !SharePaint(letters[i], letters[i + 1])) {
        PaintLike(letters[i]);
      }
    }
    return std::move(bitmap);
  }

 private:
  static bool SharePaint(const SetLetter& a, const SetLetter& b) {
    return a.color == b.color && a.place.y == b.place.y && a.size == b.size;
  }

  // The baseline is rounded to a whole pixel row, 24.6 to 25, while x keeps its fraction.
  Vec2 OriginOf(const SetLetter& letter) const {
    const Vec2 origin = (letter.place - area.Min()) * scale;
    return {origin.x, std::round(origin.y)};
  }

  void Cover(const SetLetter& letter, float growth) {
    if (letter.code == '\n' || !letter.sprite.empty()) {
      return;
    }
    const Vec2 origin = OriginOf(letter);
    const Vec2 pixelSize = scale * letter.size;
    // A bold letter 80 pixels in size grows by a further 0.025 * 80 = 2 pixels all round.
    coverage.Add(letter, origin, pixelSize, (growth + (letter.bold ? boldFat : 0)) * pixelSize.y);
    if (letter.underlined || letter.struck) {
      const Vec2 start = origin + Vec2(0, (letter.struck ? 0.27f : -0.16f) * pixelSize.y);
      coverage.AddBar(start, start + Vec2(letter.advance * scale.x, ruleThickness * pixelSize.y - 1));
    }
  }

  void PaintEdge() {
    for (const SetLetter& letter : block.letters) {
      Cover(letter, style.fat + style.edge);
    }
    coverage.SmearDown(static_cast<int>(std::lround(style.drop * style.size * scale.y)));
    coverage.PaintOnto(bitmap, [&](float) { return style.edgeColor; });
  }

  // One letter can stand for its run because SharePaint compares colour, baseline and size. The
  // shade is full at the baseline and gone at capital height.
  void PaintLike(const SetLetter& letter) {
    const Color top = letter.color.value_or(style.color);
    const float foot = OriginOf(letter).y;
    const float head = foot + letter.font->CapitalHeight() * letter.size * scale.y;
    coverage.PaintOnto(bitmap, [&](float y) { return Lerp(top * style.shade, top, InverseLerp(foot, head, y)); });
  }

  const TextBlock& block;
  const TextStyle& style;
  Rect area;
  Vec2 scale;
  Bitmap bitmap;
  Coverage coverage;
};

}  // namespace

Rect TextBlock::PaintedArea() const {
  if (letters.empty()) {
    // An area without size would make Lettering divide by zero.
    return {0, 0, 1, 1};
  }
  Vec2 min(INFINITY);
  Vec2 max(-INFINITY);
  for (const SetLetter& letter : letters) {
    // These margins must hold what Lettering draws, as ink beyond them is clipped. Bold is allowed
    // for in any case. At size 40 without fat, edge or drop, the left margin is (0.25 + 0.025) *
    // 40 = 11.
    const float growth = style.fat + style.edge + boldFat;
    min = glm::min(min, letter.place - (Vec2(0.25f, 0.35f + style.drop) + growth) * letter.size);
    max = glm::max(max, letter.place + Vec2(letter.advance, 0) + (Vec2(0.3f, 1.05f) + growth) * letter.size);
  }
  return Rect::Between(min, max);
}

Bitmap TextBlock::Paint(int width, int height) const {
  return Lettering(*this, width, height).Paint();
}

}  // namespace engine
