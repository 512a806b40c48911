/*
 * Loads four fonts with HarfBuzz, finds the one that has a given character, and shapes runs of
 * characters into glyphs with their positions. Of and For both choose through FirstWith, which
 * prefers the typeface's own font and then tries the whole list in order. Measures are shares of
 * the font size, so they hold for text of any size.
 */
#include "engine/text/font.h"

#include <hb.h>

#include <algorithm>
#include <array>

#include "base/errors.h"

namespace engine {
namespace {

// One for each typeface, then those that step in. They outlive the threads that paint with them.
const std::array<Font, 4>& Fonts() {
  static const auto* const fonts = new std::array{
      Font("/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf"),
      Font("/usr/share/fonts/truetype/leckerli-one/LeckerliOne-Regular.ttf"),
      Font("/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf"),
      Font("/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"),
  };
  return *fonts;
}

// The typeface's number is the index into Fonts(), so the order there has to match the enum.
const Font* FirstWith(char32_t code, Typeface typeface) {
  if (const Font& own = Fonts().at(static_cast<size_t>(typeface)); own.Has(code)) {
    return &own;
  }
  for (const Font& font : Fonts()) {
    if (font.Has(code)) {
      return &font;
    }
  }
  return nullptr;
}

}  // namespace

const Font& Font::Of(Typeface typeface) {
  // The letter H tests whether a font is there at all: HarfBuzz makes an empty face from a file
  // that it cannot read, and that has no glyphs.
  const Font* font = FirstWith('H', typeface);
  if (font == nullptr) {
    throw base::InvalidDataError("No font was found: install the package fonts-quicksand.");
  }
  return *font;
}

const Font& Font::For(char32_t code, Typeface typeface) {
  const Font* font = FirstWith(code, typeface);
  // A character that no font has still gets the typeface's usual font; Of throws if there is none
  // either.
  return font != nullptr ? *font : Of(typeface);
}

bool Font::CanShow(char32_t code) {
  return std::ranges::any_of(Fonts(), [code](const Font& font) { return font.Shows(code); });
}

Font::Font(std::string path) : file(std::move(path)) {
  hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
  hb_face_t* face = hb_face_create(blob, 0);
  font.reset(hb_font_create(face), hb_font_destroy);
  unitsInSize = static_cast<float>(hb_face_get_upem(face));
  // The font keeps its own reference to the face, and the face to the blob, so ours can be given
  // back here.
  hb_face_destroy(face);
  hb_blob_destroy(blob);

  hb_codepoint_t capital = 0;
  hb_glyph_extents_t extents{};
  if (hb_font_get_nominal_glyph(font.get(), 'H', &capital) &&
      hb_font_get_glyph_extents(font.get(), capital, &extents)) {
    // No scale is set, so HarfBuzz answers in the face's own units: a top at 700 of 1000 gives
    // 0.7.
    capitalHeight = static_cast<float>(extents.y_bearing) / unitsInSize;
  }
}

bool Font::Has(char32_t code) const {
  hb_codepoint_t index = 0;
  return hb_font_get_nominal_glyph(font.get(), code, &index) != 0;
}

// Stricter than Has: the glyph must also have a width to advance or some ink. A space passes by
// its advance, a combining mark without one by its ink.
bool Font::Shows(char32_t code) const {
  hb_codepoint_t index = 0;
  hb_glyph_extents_t ink{};
  return hb_font_get_nominal_glyph(font.get(), code, &index) != 0 &&
         (hb_font_get_glyph_h_advance(font.get(), index) != 0 ||
          (hb_font_get_glyph_extents(font.get(), index, &ink) != 0 && ink.width != 0));
}

std::vector<Font::Shape> Font::Shaped(std::span<const uint32_t> codes) const {
  // One shape a character, so that carets and letter effects can count them.
  const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
  hb_buffer_add_utf32(buffer.get(), codes.data(), static_cast<int>(codes.size()), 0, -1);
  // Set before the guess, which fills in only what is still open, so the direction stays left to
  // right for every script.
  hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer.get());
  hb_shape(font.get(), buffer.get(), &noLigatures, 1);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
  const auto share = [this](hb_position_t units) { return static_cast<float>(units) / unitsInSize; };
  std::vector<Shape> shapes;
  for (unsigned i = 0; i < count; ++i) {
    // The cluster is the index in `codes` of the character that the glyph came from.
    shapes.push_back({infos[i].codepoint, infos[i].cluster, share(places[i].x_advance), share(places[i].x_offset),
                      share(places[i].y_offset)});
  }
  return shapes;
}

}  // namespace engine
