#pragma once

#include <string>
#include <string_view>
#include <type_traits>

namespace framework {

// The appender takes the text so far and an item.
template <class Items, class Appender>
std::string& AppendRange(std::string& text, const Items& items, Appender append, std::string_view separator = {}) {
  bool isFirst = true;
  for (const auto& item : items) {
    if (!isFirst) text += separator;
    isFirst = false;
    append(text, item);
  }
  return text;
}

// The function either answers an item's text or is an appender.
template <class Items, class Function>
  requires(!std::is_convertible_v<Function, std::string_view>)
std::string JoinToString(const Items& items, Function function, std::string_view separator,
                         std::string_view prefix = {}, std::string_view suffix = {}) {
  const auto append = [&function](std::string& text, const auto& item) {
    if constexpr (std::is_invocable_v<Function&, decltype(item)>) {
      text += function(item);
    } else {
      function(text, item);
    }
  };
  std::string text(prefix);
  AppendRange(text, items, append, separator) += suffix;
  return text;
}

template <class Texts>
std::string JoinToString(const Texts& texts, std::string_view separator, std::string_view prefix = {},
                         std::string_view suffix = {}) {
  return JoinToString(texts, [](std::string_view text) { return text; }, separator, prefix, suffix);
}

// The converter answers each item's JSON form, quotes included.
template <class Items, class Converter>
std::string ToJsonArrayString(const Items& items, Converter converter) {
  return JoinToString(items, converter, ",", "[", "]");
}

}  // namespace framework
