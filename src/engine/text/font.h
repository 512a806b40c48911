#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/text/text_style.h"

struct hb_font_t;

namespace engine {

// A font file of the system. Lengths are shares of the size, so no layout depends on the window.
class Font {
 public:
  struct Shape {
    uint32_t index;
    // Which of the given characters it shows.
    uint32_t character;
    float advance;
    float right;
    float up;
  };

  // Throws an invalid-data error that names the package when no font at all is installed.
  static const Font& Of(Typeface typeface);
  // The typeface's font, or the first other that knows the character.
  static const Font& For(char32_t code, Typeface typeface);
  // Whether some font has a sign or a blank for it. What only joins or colours other characters has neither.
  static bool CanShow(char32_t code);
  explicit Font(std::string file);

  bool Has(char32_t code) const;
  bool Shows(char32_t code) const;
  std::vector<Shape> Shaped(std::span<const uint32_t> codes) const;
  float CapitalHeight() const { return capitalHeight; }
  const std::string& File() const { return file; }

 private:
  std::string file;
  std::shared_ptr<hb_font_t> font;
  float unitsInSize = 1;
  float capitalHeight = 0.7f;
};

}  // namespace engine
