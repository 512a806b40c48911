/*
 * Turns a text into letters at their places within a room. The text is read, shaped with fonts
 * into glyphs and broken into lines; if these don't fit, the scale is lowered step by step, then
 * words are broken, and at last the text is cut off with dots. Lines are measured at full size
 * throughout, and the scale is applied to the letters only when they are placed.
 */
#include "engine/text/typesetting.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/text/font.h"

namespace engine {
namespace {

constexpr float pictureWidth = 1.2f;
constexpr float shrinkStep = 0.04f;
// Keeps rounding from wrapping a text whose room was measured from the text itself.
constexpr float tolerance = 0.01f;
constexpr char32_t firstIdeograph = 0x3040;

using Line = std::vector<SetLetter>;

bool IsBlank(const Letter& letter) {
  return letter.code == ' ' || letter.code == '\n';
}

bool HasShape(const Letter& letter) {
  return letter.code != '\n' && letter.sprite.empty();
}

bool MayBreakAfter(const Letter& letter) {
  const bool isIdeograph = letter.code >= firstIdeograph && letter.sprite.empty();
  return !letter.unbreakable && (letter.code == ' ' || letter.code == '-' || isIdeograph);
}

// Line ends and pictures need no glyph, so they don't drive a text out of its typeface.
Typeface TypefaceFor(const std::vector<Letter>& letters, Typeface wanted) {
  const auto isKnown = [&](const Letter& letter) { return !HasShape(letter) || Font::Of(wanted).Has(letter.code); };
  return std::ranges::all_of(letters, isKnown) ? wanted : Typeface::Round;
}

// Shaping may give more or fewer shapes than characters, so each shape names the letter whose look
// it takes. Offsets and advances come as shares of the size and are multiplied here.
void ShapeRun(std::span<const Letter> run, const Font& font, Line& shaped) {
  std::vector<uint32_t> codes;
  for (const Letter& letter : run) {
    codes.push_back(letter.code);
  }
  for (const Font::Shape& shape : font.Shaped(codes)) {
    const Letter& letter = run[shape.character];
    const float advance = HasShape(letter) ? shape.advance : (letter.sprite.empty() ? 0 : pictureWidth);
    shaped.push_back({letter, &font, shape.index, Vec2(shape.right, shape.up) * letter.size, advance * letter.size});
  }
}

// Cuts the letters into runs of one font, since a run is shaped by a single font. Line ends and
// pictures ask for the font of a space.
Line Shaped(const std::vector<Letter>& letters, Typeface typeface) {
  const auto fontOf = [&](const Letter& letter) { return &Font::For(HasShape(letter) ? letter.code : U' ', typeface); };
  Line shaped;
  for (auto first = letters.begin(); first != letters.end();) {
    const Font* font = fontOf(*first);
    const auto end = std::find_if(first, letters.end(), [&](const Letter& letter) { return fontOf(letter) != font; });
    ShapeRun({first, end}, *font, shaped);
    first = end;
  }
  return shaped;
}

// Blanks at the end don't count, but those between letters do: advances of 10, a space of 5 and 10
// make 25, and a further space changes nothing.
float WidthOf(const Line& line) {
  float width = 0;
  float inked = 0;
  for (const SetLetter& letter : line) {
    width += letter.advance;
    inked = IsBlank(letter) ? inked : width;
  }
  return inked;
}

// Works at the full size of the letters; shrinking them is widening the room.
class Typesetter {
 public:
  Typesetter(std::string_view text, const TextStyle& style, const TextRoom& room) : style(style), room(room) {
    const std::vector<Letter> read = ReadRichText(text, style.size, room.withTags);
    typeface = TypefaceFor(read, style.font);
    letters = Shaped(read, typeface);
  }

  // With a smallest scale of 0.9 the tries are 1, 0.96, 0.92 and 0.9. Lines are broken anew after
  // each step, as the room has grown. Breaking inside words comes only after shrinking has failed.
  TextBlock Set() {
    const float smallest = std::clamp(room.smallestScale, 0.1f, 1.0f);
    Break(false);
    while (!Fits() && scale > smallest) {
      scale = std::max(smallest, scale - shrinkStep);
      Break(false);
    }
    if (!Fits()) {
      Break(true);
    } else if (room.alignment == 0.5f) {
      EvenOutLines();
    }
    const bool isCutOff = !Fits();
    if (isCutOff) {
      Cut();
    }
    return Placed(isCutOff);
  }

 private:
  // A side of 100 at scale 0.5 gives room for 200 at full size, plus the tolerance.
  float Limit(float side) const { return side > 0 ? side / scale + tolerance : INFINITY; }

  void Break(bool insideWords) { Break(insideWords, Limit(room.size.x)); }

  void Break(bool insideWords, float limit) {
    lines.assign(1, {});
    float width = 0;
    for (const SetLetter& letter : letters) {
      // Blanks never start a wrap; they hang over the end of the line. If no wrap is possible, the
      // letter makes the line too wide, and Fits notices.
      if (room.wrap && !IsBlank(letter) && width + letter.advance > limit && WrapLastWord(insideWords)) {
        width = WidthOf(lines.back());
      }
      lines.back().push_back(letter);
      width += letter.advance;
      if (letter.code == '\n') {
        // The line end stays on the line it closes, so a text that ends with one has an empty last
        // line.
        lines.emplace_back();
        width = 0;
      }
    }
  }

  // A last word alone below full lines looks lost, so it gets company as long as that takes no further line.
  void EvenOutLines() {
    const float fairShare = lines.size() == 2 ? 0.7f : 0.3f;
    // Each round sets the limit just under the widest line, which forces that line to give up a
    // word. The widest must shrink every time, or the former lines are restored, so the loop ends.
    for (float widest = Extent().x; WidthOf(lines.back()) < fairShare * widest; widest = Extent().x) {
      std::vector<Line> before = lines;
      Break(false, widest - tolerance);
      if (lines.size() != before.size() || Extent().x >= widest) {
        lines = std::move(before);
        return;
      }
    }
  }

  // Moves what follows the last break onto a new line. If the line is a single word, it stays
  // whole unless insideWords is set; then the new line starts empty and takes the next letter. An
  // empty line is refused, so a letter wider than the room can't add lines without end.
  bool WrapLastWord(bool insideWords) {
    Line& line = lines.back();
    auto word = std::find_if(line.rbegin(), line.rend(), MayBreakAfter).base();
    if (word == line.begin()) {
      if (!insideWords || line.empty()) {
        return false;
      }
      word = line.end();
    }
    Line next(word, line.end());
    line.erase(word, line.end());
    lines.push_back(std::move(next));
    return true;
  }

  float SizeOf(const Line& line) const {
    return line.empty() ? style.size : std::ranges::max(line, {}, &SetLetter::size).size;
  }

  Vec2 Extent() const {
    Vec2 extent{};
    for (const Line& line : lines) {
      extent = {std::max(extent.x, WidthOf(line)), extent.y + SizeOf(line) * style.lineHeight};
    }
    return extent;
  }

  // The air above the first line and below the last may stick out.
  float TallestExtent() const { return Limit(room.size.y) + style.size * (style.lineHeight - 0.9f); }

  // In the default style a line is 44 * 1.25 = 55 high and still fits a room of 44, as
  // TallestExtent allows about 59.4.
  bool Fits() const {
    const Vec2 extent = Extent();
    return extent.x <= Limit(room.size.x) && extent.y <= TallestExtent();
  }

  // The first line is kept even when it is too high, so something remains to carry the dots.
  void Cut() {
    float height = 0;
    const auto firstLost = std::find_if(lines.begin(), lines.end(), [&](const Line& line) {
      height += SizeOf(line) * style.lineHeight;
      return height > TallestExtent() && &line != &lines.front();
    });
    const bool losesLines = firstLost != lines.end();
    lines.erase(firstLost, lines.end());
    for (Line& line : lines) {
      if (WidthOf(line) > Limit(room.size.x) || (losesLines && &line == &lines.back())) {
        EndWithDots(line);
      }
    }
  }

  // The excess is what line and dots together take beyond the room. Letters go from the end until
  // it is used up, and blanks before the dots go too. Where the dots alone are too wide, they
  // still stand.
  void EndWithDots(Line& line) const {
    const Line dots = Shaped(ReadRichText("…", SizeOf(line)), typeface);
    float excess = WidthOf(dots) - Limit(room.size.x);
    for (const SetLetter& letter : line) {
      excess += letter.advance;
    }
    while (!line.empty() && (excess > 0 || IsBlank(line.back()))) {
      excess -= line.back().advance;
      line.pop_back();
    }
    line.insert(line.end(), dots.begin(), dots.end());
  }

  TextBlock Placed(bool isCutOff) const {
    const Vec2 extent = Extent();
    TextBlock block{style, {}, extent * scale, isCutOff};
    block.style.size *= scale;
    float top = extent.y;
    for (const Line& line : lines) {
      const float size = SizeOf(line);
      // Puts the middle of the capitals in the middle of the line. With size 40, line height 1.25
      // and capitals of 0.7, the baseline is 39 below the top; half the capitals is 14, which
      // leaves 25 of 50.
      Vec2 pen((extent.x - WidthOf(line)) * room.alignment,
               top - size * (style.lineHeight + Font::Of(typeface).CapitalHeight()) / 2);
      // A copy, whose place still holds the offset from shaping. The pen moves by the full-size
      // advance, so that must be added before the advance is scaled.
      for (SetLetter letter : line) {
        letter.place = (pen + letter.place) * scale;
        pen.x += letter.advance;
        letter.advance *= scale;
        letter.size *= scale;
        block.letters.push_back(std::move(letter));
      }
      top -= size * style.lineHeight;
    }
    return block;
  }

  const TextStyle& style;
  const TextRoom& room;
  Typeface typeface = Typeface::Round;
  Line letters;
  std::vector<Line> lines;
  float scale = 1;
};

}  // namespace

// A picture is centred on the middle of the capitals. At size 40 with capitals of 28 and an
// advance of 48, its box starts 10 below the baseline.
Rect SetLetter::Box() const {
  const float capitals = font->CapitalHeight() * size;
  const float height = sprite.empty() ? capitals : advance;
  return {place.x, place.y + (capitals - height) / 2, advance, height};
}

TextBlock Typeset(std::string_view text, const TextStyle& style, const TextRoom& room) {
  return Typesetter(text, style, room).Set();
}

}  // namespace engine
