#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/layout.h"
#include "engine/text/text_style.h"
#include "engine/widgets/graphic.h"

namespace engine {

struct TextRoom;

// One character of a label, which code may move, enlarge and tint.
struct Glyph {
  char32_t code = 0;
  // In the label's own space.
  Rect box;
  Vec2 offset{};
  float scale = 1;
  Color tint;
  // Degrees about its middle.
  float angle = 0;
};

// Words in a rectangle, centred by their capitals. They wrap, then shrink, and only then are cut
// off; a side of 0 sets no limit. Tags: see "engine/text/rich_text.h". Fields:
//   text  look (one of text_styles.asset: give it first)  size  color  align  wrap
//   shrink (the smallest share of the size; 1 for never)  rich (off for what players typed)
//   font  shade  fat  edge  edgeColor  drop  lineHeight  (see TextStyle)   visibleCharacters
class Label : public Graphic, public ISizeSource {
 public:
  static void Describe(base::Describing<Label>& type);
  // Of all that are effective; for tests of layouts and translations.
  static std::vector<Ref<Label>> AllCutOff();
  Label();

  const std::string& Text() const { return text; }
  void SetText(std::string_view value);
  void SetLook(std::string name);
  TextStyle Style() const;
  void SetStyle(const TextStyle& style);
  float FontSize() const { return size; }
  void SetFontSize(float value);
  void SetAlign(Align value);
  void SetRich(bool value) { rich = value; }

  // Below 0: all.
  void SetVisibleCharacters(int count) { visibleCharacters = count; }
  int CharacterCount();
  // From this call until the text changes, the characters are drawn one by one.
  std::span<Glyph> Glyphs();

  // At its full size, wrapped at the rectangle's width if it has one.
  Vec2 PreferredSize() const;
  // On one line.
  float PreferredWidth() const;
  // What the words take up, in the label's own space.
  Rect TextBox();
  // Where a caret stands before a character.
  Rect CaretBox(int character);
  bool IsCutOff();

  Vec2 SizeWithin(Vec2 given) override;
  void Draw(Painter& painter) override;

 protected:
  void OnFieldsChanged() override;

 private:
  struct Setting;

  TextRoom Room() const;
  Setting& Current();
  void DrawWhole(Painter& painter, Setting& now, const Paint& paint) const;
  void DrawOneByOne(Painter& painter, Setting& now, const Paint& paint) const;

  std::string text;
  Typeface font{};
  float size = 0;
  Color shade;
  float fat = 0;
  float edge = 0;
  Color edgeColor;
  float drop = 0;
  float lineHeight = 0;
  Align align = Align::Center;
  bool wrap = true;
  float shrink = 0.55f;
  bool rich = true;
  int visibleCharacters = -1;
  std::shared_ptr<Setting> setting;
};

}  // namespace engine
