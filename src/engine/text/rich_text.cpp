/*
 * Turns UTF-8 text with tags into a flat list of letters, each carrying its own look. The reader
 * walks the text once, and a tag it obeys changes the state that later letters copy: flags are
 * switched on and off, while sizes and colours are stacks, so they nest. What can't be obeyed is
 * read as plain characters.
 */
#include "engine/text/rich_text.h"

#include <algorithm>
#include <bit>
#include <charconv>

namespace engine {
namespace {

constexpr char32_t unknownCharacter = 0xFFFD;
constexpr char32_t pictureCharacter = 0xFFFC;
// Counts both brackets. It keeps a lone '<' from searching through the whole rest of a long text.
constexpr size_t longestTag = 96;
constexpr float largestSize = 1000;

// The text must not be empty. The leading one bits of the first byte give the length: 0xC3 0xBC
// has two, so the code is 3 * 64 + 0x3C = 0xFC.
char32_t TakeCharacter(std::string_view& text) {
  const auto first = static_cast<uint8_t>(text.front());
  const int length = std::countl_one(first);
  text.remove_prefix(1);
  if (length == 0) {
    return first;
  }
  char32_t code = first & (0x7FU >> length);
  for (int i = 1; i < length; ++i) {
    // The byte that breaks the sequence is left in place and read as a character of its own.
    if (text.empty() || (text.front() & 0xC0) != 0x80) {
      return unknownCharacter;
    }
    code = code << 6 | (static_cast<uint8_t>(text.front()) & 0x3FU);
    text.remove_prefix(1);
  }
  return length == 1 || length > 4 ? unknownCharacter : code;
}

std::string_view Unquoted(std::string_view value) {
  return value.size() >= 2 && value.front() == '"' && value.back() == '"' ? value.substr(1, value.size() - 2) : value;
}

class Reader {
 public:
  explicit Reader(float size) : sizes{size} {}

  std::vector<Letter> Read(std::string_view text, bool withTags) {
    while (!text.empty()) {
      const size_t end = withTags && text.front() == '<' ? text.substr(0, longestTag).find('>') : text.npos;
      // If the tag is refused, only its '<' is taken as a character, and the rest is read in the
      // next rounds.
      if (end != text.npos && Obey(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
      } else if (const char32_t code = TakeCharacter(text); code != '\r') {
        Add(code == '\t' ? U' ' : code);
      }
    }
    return std::move(letters);
  }

 private:
  Letter& Add(char32_t code) {
    Letter& letter = letters.emplace_back(current);
    letter.code = code;
    letter.size = sizes.back();
    letter.color = colors.back();
    return letter;
  }

  // Returns false for what should stay visible as text, such as a size that is no number.
  bool Obey(std::string_view tag) {
    if (verbatim && tag != "/noparse") {
      return false;
    }
    const bool closes = tag.starts_with('/');
    const size_t equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals).substr(closes ? 1 : 0);
    const std::string_view value = equals == tag.npos ? "" : Unquoted(tag.substr(equals + 1));
    if (bool* flag = FlagOf(name)) {
      *flag = !closes;
    } else if (name == "br") {
      Add('\n');
    } else if (name == "sprite" || name == "sprite name") {
      Add(pictureCharacter).sprite = value;
    } else if (name == "color") {
      return closes ? Pop(colors) : Push(colors, Color::Parse(value));
    } else if (name == "size") {
      return closes ? Pop(sizes) : Push(sizes, SizeFrom(value));
    } else {
      return false;
    }
    return true;
  }

  bool* FlagOf(std::string_view name) {
    const std::pair<std::string_view, bool*> flags[] = {{"b", &current.bold},           {"i", &current.italic},
                                                        {"u", &current.underlined},     {"s", &current.struck},
                                                        {"nobr", &current.unbreakable}, {"noparse", &verbatim}};
    const auto* found = std::ranges::find(flags, name, &std::pair<std::string_view, bool*>::first);
    return found == std::end(flags) ? nullptr : found->second;
  }

  // Percentages and signed numbers refer to the base size, not to the enclosing tag. With a base
  // of 40, "50%" gives 20, "+4" gives 44 and "-4" gives 36. The result is kept from 1 to 1000, and
  // what is not a number in the arithmetic sense becomes 1.
  std::optional<float> SizeFrom(std::string_view value) const {
    const bool isRelative = value.starts_with('+') || value.starts_with('-');
    // from_chars reads a minus but refuses a plus.
    value.remove_prefix(value.starts_with('+') ? 1 : 0);
    float number = 0;
    if (std::from_chars(value.data(), value.data() + value.size(), number).ec != std::errc{}) {
      return std::nullopt;
    }
    const float size = value.ends_with('%') ? sizes.front() * number / 100 : number + (isRelative ? sizes.front() : 0);
    return size >= 1 ? std::min(size, largestSize) : 1;
  }

  template <class Stack, class Value>
  static bool Push(Stack& stack, const std::optional<Value>& value) {
    if (value) {
      stack.push_back(*value);
    }
    return value.has_value();
  }

  template <class Stack>
  static bool Pop(Stack& stack) {
    // The bottom entry stays, since Add reads the top for each letter. A closing tag too many is
    // swallowed without effect.
    if (stack.size() > 1) {
      stack.pop_back();
    }
    return true;
  }

  std::vector<Letter> letters;
  Letter current;
  std::vector<float> sizes;
  std::vector<std::optional<Color>> colors{std::nullopt};
  bool verbatim = false;
};

}  // namespace

std::vector<Letter> ReadRichText(std::string_view text, float size, bool withTags) {
  return Reader(size).Read(text, withTags);
}

}  // namespace engine
