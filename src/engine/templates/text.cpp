/*
 * Converts the text of an item to numbers, flags, colours and vectors, and finds items in a line.
 * A conversion that fails ends in Item::FailExpecting, which adds the field and what was found,
 * then throws through Location::Fail, so callers need no check of the result. The vector readers
 * share AsFloats and differ in how they spread few numbers over more parts.
 */
#include "engine/templates/text.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/errors.h"

namespace engine {
namespace {

template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be used up, so `12px` is refused. The last test is for `nan` and `inf`,
  // which from_chars accepts as numbers.
  return error == std::errc() && end == text.data() + text.size() && std::isfinite(number);
}

}  // namespace

std::string Location::Text() const {
  return fmt::format("{}:{}", file ? *file : "text", line);
}

void Location::Fail(std::string_view message) const {
  throw base::InvalidDataError(fmt::format("{}: {}", Text(), message));
}

void Item::FailExpecting(std::string_view what) const {
  // Cut to 60 characters, so that a huge item can't flood the message.
  std::string found = fmt::format("\"{}\"", text.substr(0, 60));
  if (kind == List || kind == Record) {
    found = kind == List ? "a list" : "a record";
  }
  std::string field = name.empty() ? "" : " for " + name;
  where.Fail(fmt::format("expected {}{}, found {}", what, field, found));
}

const std::string& Item::AsText() const {
  if (kind == List || kind == Record) {
    FailExpecting("a text");
  }
  return text;
}

float Item::AsFloat() const {
  // The kind isn't looked at, so a quoted "1.5" reads like a bare one.
  float number = 0;
  if (!ReadNumber(text, number)) {
    FailExpecting("a number");
  }
  return number;
}

int Item::AsInt() const {
  int number = 0;
  if (!ReadNumber(text, number)) {
    FailExpecting("a whole number");
  }
  return number;
}

bool Item::AsBool() const {
  if (text != "true" && text != "false") {
    FailExpecting("true or false");
  }
  return text == "true";
}

Color Item::AsColor() const {
  std::optional<Color> color = Color::Parse(text);
  if (!color) {
    FailExpecting("a colour such as #ff8800");
  }
  return *color;
}

std::vector<float> Item::AsFloats() const {
  std::vector<float> numbers;
  // The `<=` lets an empty last part be seen: `1,` gives "1" and then "", which is refused. An
  // empty text fails likewise, so the result holds at least one number and callers may use
  // front().
  for (size_t start = 0; start <= text.size();) {
    size_t end = std::min(text.find(',', start), text.size());
    std::string_view part = std::string_view(text).substr(start, end - start);
    // The count is tested first, so a fifth number is refused before it is added.
    if (numbers.size() == 4 || !ReadNumber(part, numbers.emplace_back())) {
      FailExpecting("up to four numbers with commas between them");
    }
    start = end + 1;
  }
  return numbers;
}

Vec2 Item::AsVec2() const {
  std::vector<float> numbers = AsFloats();
  if (numbers.size() > 2) {
    FailExpecting("x,y");
  }
  // With one number, front and back are the same element.
  return {numbers.front(), numbers.back()};
}

Vec3 Item::AsVec3(float z) const {
  std::vector<float> numbers = AsFloats();
  if (numbers.size() > 3) {
    FailExpecting("x,y,z");
  }
  if (numbers.size() == 1) {
    return Vec3(numbers[0]);
  }
  return {numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : z};
}

Vec4 Item::AsVec4() const {
  std::vector<float> numbers = AsFloats();
  if (numbers.size() == 3) {
    FailExpecting("one, two or four numbers");
  }
  // The remainder wraps the index: one number gives a,a,a,a, two give a,b,a,b and four stay as
  // they are. Three would not wrap evenly and are refused above.
  return {numbers[0], numbers[1 % numbers.size()], numbers[2 % numbers.size()], numbers.back()};
}

const Item* Line::Find(std::string_view name) const {
  // The first item of that name wins if there are several.
  auto found = std::ranges::find(items, name, &Item::name);
  return found == items.end() ? nullptr : &*found;
}

bool Line::HasWord(std::string_view word) const {
  return std::ranges::any_of(items, [&](const Item& item) { return item.IsWord(word); });
}

const Item& Line::At(size_t index, std::string_view what) const {
  if (index >= items.size()) {
    where.Fail(fmt::format("expected {}", what));
  }
  return items[index];
}

}  // namespace engine
