/*
 * Reads an SVG's text closely enough to check it and to rewrite some outlines, and leaves the
 * drawing to SDL_image. The constructor takes a Checker through the text once: ReadRoot, then the
 * choice of the view box, then ReadBody, which copies the rest through the root's closing tag with
 * quicker outlines put in. Rasterise cuts the picture into bands and draws each from a document of
 * its own, a new root tag before the same body. The Checker moves a single position forward and
 * keeps a stack of open elements, so its methods have to be called in the order of the text.
 */
#include "engine/raster/svg.h"

#include <SDL_image.h>
#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <set>

#include "base/errors.h"
#include "engine/raster/outlines.h"
#include "engine/raster/surfaces.h"
#include "engine/raster/workers.h"

namespace engine {
namespace {

constexpr size_t deepestNesting = 64;
constexpr float largestNumber = 100'000;
constexpr float shortestDash = 0.05f;
constexpr int pixelsInBand = 75'000;
constexpr std::string_view blanks = " \t\r\n";

// Few values have as many digits in a row, or a letter of "1e9", "inf" or "nan", so few need reading.
bool MayHoldLargeNumbers(std::string_view value) {
  int digits = 0;
  return std::ranges::any_of(value, [&digits](char letter) {
    digits = letter >= '0' && letter <= '9' ? digits + 1 : 0;
    // The limit of 100000 has six digits, so a plain number with fewer before its point can't
    // exceed it. A false alarm such as 0.000001 only costs a closer reading.
    return digits > 5 || letter == 'e' || letter == 'E' || letter == 'n' || letter == 'N';
  });
}

std::vector<float> NumbersIn(std::string_view text) {
  std::vector<float> numbers;
  for (size_t at = 0; (at = text.find_first_of("-.0123456789", at)) != std::string_view::npos;) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), number);
    if (error != std::errc::invalid_argument) {
      // A number out of a float's range is kept as infinite, so that the check against the largest
      // number turns it down.
      numbers.push_back(error == std::errc{} ? number : INFINITY);
    }
    // After a lone "-" or "." the end is still at the start, so one step is forced or the loop
    // would stay there.
    at = std::max(at + 1, static_cast<size_t>(end - text.data()));
  }
  return numbers;
}

bool HoldsGeometry(std::string_view attribute) {
  static const std::set<std::string_view> names = {
      "d",  "points", "transform", "viewBox", "width", "height", "x",  "y",  "x1",           "x2",
      "y1", "y2",     "cx",        "cy",      "r",     "rx",     "ry", "fx", "stroke-width", "stroke-dashoffset"};
  return names.contains(attribute);
}

// Its views point into the text that was read and last no longer than it. ReadBody also works out
// from them where in the text they stand.
struct Tag {
  std::string_view name;
  std::map<std::string_view, std::string_view> attributes;
};

// The rasteriser takes whatever it is given and draws nothing, or for ever. This says what is wrong.
class Checker {
 public:
  Checker(std::string_view text, std::string_view file) : text(text), file(file) {}

  Tag ReadRoot() {
    SkipToTag("<svg>");
    Tag root = ReadOpeningTag();
    Expect(root.name == "svg", "<svg>");
    return root;
  }

  // With outlines that the rasteriser is quick with.
  std::string ReadBody() {
    std::string body;
    size_t copied = at;
    // `old` has to be a view of `text`, because its place is found by pointer, and replacements
    // have to come in the order of the text, as `copied` only moves on.
    const auto replace = [&](std::string_view old, std::string_view replacement) {
      const auto start = static_cast<size_t>(old.data() - text.data());
      body += text.substr(copied, start - copied);
      body += replacement;
      copied = start + old.size();
    };
    while (!open.empty()) {
      SkipToTag(fmt::format("</{}>", open.back()));
      if (Take("/")) {
        ReadClosingTag();
        continue;
      }
      const Tag tag = ReadOpeningTag();
      if (const auto path = tag.attributes.find("d"); path != tag.attributes.end()) {
        replace(path->second, WithQuickClosings(path->second));
      } else if (const std::string outline = RoundOutline(tag.name, tag.attributes); !outline.empty()) {
        // Only the name is swapped, so a circle goes on as a path that has its outline first and
        // then its old attributes, the fill among them.
        replace(tag.name, fmt::format("path d=\"{}\"", outline));
      }
    }
    return body.append(text.substr(copied, at - copied));
  }

  void Expect(bool found, std::string_view what) const {
    if (!found) {
      const auto line = 1 + std::ranges::count(text.substr(0, at), '\n');
      throw base::FormatError(fmt::format("{}:{}: expected {}", file, line, what));
    }
  }

 private:
  bool Take(std::string_view word) {
    const bool found = text.substr(at).starts_with(word);
    at += found ? word.size() : 0;
    return found;
  }

  std::string_view TakeThrough(std::string_view end, std::string_view expected) {
    const size_t start = at;
    const size_t found = text.find(end, at);
    // If the end is missing, the position moves to the end of the text before the error is thrown,
    // so the message gives the last line.
    at = found == std::string_view::npos ? text.size() : found + end.size();
    Expect(found != std::string_view::npos, expected);
    return text.substr(start, found - start);
  }

  void SkipBlanks() { at = std::min(text.size(), text.find_first_not_of(blanks, at)); }

  std::string_view ReadName() {
    const size_t start = at;
    at = std::min(text.size(), text.find_first_of(" \t\r\n=/<>\"'", at));
    const std::string_view name = text.substr(start, at - start);
    Expect(!name.empty(), "a name");
    SkipBlanks();
    return name;
  }

  void SkipToTag(std::string_view expected) {
    while (true) {
      TakeThrough("<", expected);
      // Has to be tried before the plain "!", or a comment would end at the first ">" inside it.
      if (Take("!--")) {
        TakeThrough("-->", "the end of the comment");
      } else if (Take("?") || Take("!")) {
        TakeThrough(">", ">");
      } else {
        return;
      }
    }
  }

  Tag ReadOpeningTag() {
    Tag tag{ReadName(), {}};
    // An element closed by "/>" isn't put on `open`, as no closing tag will follow. If the text
    // stops within a tag, ReadName finds no name and throws, which ends the loop.
    while (!Take("/>")) {
      if (Take(">")) {
        open.push_back(tag.name);
        Expect(open.size() <= deepestNesting, fmt::format("at most {} nested elements", deepestNesting));
        break;
      }
      ReadAttribute(tag);
    }
    return tag;
  }

  void ReadAttribute(Tag& tag) {
    const std::string_view name = ReadName();
    Expect(Take("="), "=");
    SkipBlanks();
    const bool doubleQuoted = Take("\"");
    Expect(doubleQuoted || Take("'"), "a value in quotes");
    const std::string_view value = TakeThrough(doubleQuoted ? "\"" : "'", "a closing quote");
    CheckNumbers(name, value);
    // A repeated attribute keeps its first value here, though each of its values has been checked.
    tag.attributes.emplace(name, value);
    SkipBlanks();
  }

  void CheckNumbers(std::string_view name, std::string_view value) const {
    if (MayHoldLargeNumbers(value) && HoldsGeometry(name)) {
      const auto isModest = [](float number) { return std::abs(number) <= largestNumber; };
      Expect(std::ranges::all_of(NumbersIn(value), isModest), "numbers up to 100000");
    } else if (name == "stroke-dasharray") {
      const std::vector<float> dashes = NumbersIn(value);
      // One dash or gap of visible length is enough: "0 4" passes and "0.01 0.01" doesn't. A value
      // without numbers, such as "none", passes too.
      Expect(dashes.empty() || std::ranges::max(dashes) >= shortestDash, "dashes that can be seen");
    }
  }

  void ReadClosingTag() {
    Expect(ReadName() == open.back() && Take(">"), fmt::format("</{}>", open.back()));
    open.pop_back();
  }

  std::string_view text;
  std::string_view file;
  size_t at = 0;
  std::vector<std::string_view> open;
};

}  // namespace

Svg::Svg(std::string_view text, std::string_view file) {
  Checker checker(text, file);
  const Tag root = checker.ReadRoot();
  attributes.insert(root.attributes.begin(), root.attributes.end());
  std::vector<float> box = NumbersIn(Attribute("viewBox"));
  if (box.empty()) {
    // Units are skipped, so a width of "24px" and a height of "16" give 0, 0, 24, 16. If either is
    // missing there are too few numbers, and the check below fails.
    box = NumbersIn(fmt::format("0 0 {} {}", Attribute("width"), Attribute("height")));
  }
  checker.Expect(box.size() == 4 && box[2] >= 1 && box[3] >= 1, "a viewBox, or a width and a height");
  left = box[0];
  top = box[1];
  width = box[2];
  height = box[3];
  body = checker.ReadBody();
}

std::string_view Svg::Attribute(const std::string& name) const {
  const auto found = attributes.find(name);
  return found == attributes.end() ? std::string_view() : found->second;
}

Bitmap Svg::Rasterise(int pixelWidth, int pixelHeight) const {
  // 600 by 500 pixels make 4 bands. There are no more bands than rows, so none is empty. The
  // height must be at least 1, or the bounds of the clamp would cross.
  const int bands = std::clamp(pixelWidth * pixelHeight / pixelsInBand, 1, std::min(8, pixelHeight));
  Bitmap whole(pixelWidth, pixelHeight);
  Workers::ForEach(bands, [&](int band) {
    // A band's end is worked out just as the next one's start, so no row is missed or drawn twice:
    // 100 rows in 3 bands split at 33 and 66.
    const int first = pixelHeight * band / bands;
    const int end = pixelHeight * (band + 1) / bands;
    RasteriseRows(whole, first, end - first);
  });
  return whole;
}

void Svg::RasteriseRows(Bitmap& whole, int firstRow, int rows) const {
  // Each band's view box is its own strip of the drawing. With 24 units over 96 rows, a row is
  // 0.25 units, so 24 rows from row 48 on show 6 units from 12 below the top.
  const double unitsInRow = static_cast<double>(height) / whole.Height();
  const std::string document =
      fmt::format(R"(<svg width="{}" height="{}" viewBox="{} {:.5f} {} {:.5f}" preserveAspectRatio="none">{})",
                  whole.Width(), rows, left, top + firstRow * unitsInRow, width, rows * unitsInRow, body);
  // The stream reads from `document` without a copy, so the text has to outlive the loading.
  SDL_RWops* stream = SDL_RWFromConstMem(document.data(), static_cast<int>(document.size()));
  const OwnedSurface surface(IMG_LoadSizedSVG_RW(stream, 0, 0), SDL_FreeSurface);
  SDL_RWclose(stream);
  // If a band can't be drawn, its rows stay as they were and the others still appear.
  if (surface) CopyPixels(*surface, whole, firstRow);
}

}  // namespace engine
