#pragma once
// Described records as JSON. For JSON without a record see base/json_value.h, for one-liners base/json_text.h.

#include <string>
#include <string_view>

#include "base/json_text.h"
#include "base/type.h"

namespace base {

struct JsonStyle {
  enum Names {
    Own,         // as in the code; a map is two lists, "keys" and "values"
    Keys,        // the declared keys; "$type" names a class that is not the declared one
    LowerFirst,  // as in the code, with the first letter in lower case
  };

  Names names = Own;
  bool enumNames = false;
  bool leaveOutAbsent = false;
  bool blankFirst = false;  // reading: what the text lacks becomes zero or absent
  bool anyCase = false;     // reading: a name may differ in case
};

inline constexpr JsonStyle savedJson{};
inline constexpr JsonStyle levelJson{.names = JsonStyle::Keys};
inline constexpr JsonStyle mappedJson{.names = JsonStyle::Keys, .enumNames = true, .anyCase = true};
inline constexpr JsonStyle serverJson{
    .names = JsonStyle::LowerFirst, .enumNames = true, .leaveOutAbsent = true, .blankFirst = true, .anyCase = true};

std::string WriteJson(const Type& type, const void* value, const JsonStyle& style = savedJson, bool indented = false);

// Fills in what the text has: records and maps in place, lists anew. Unknown members, comments and a byte-order mark
// are passed over. A JsonError names the source (a file, say), the line and what was expected.
void ReadJson(const Type& type, void* value, std::string_view text, const JsonStyle& style = savedJson,
              std::string_view source = {});

// As ReadJson, but an unknown member is an error: for the files that we ship.
void ReadJsonStrictly(const Type& type, void* value, std::string_view text, const JsonStyle& style,
                      std::string_view source);

template <class T>
std::string ToJson(const T& value, const JsonStyle& style = savedJson, bool indented = false) {
  return WriteJson(TypeOf<T>(), &value, style, indented);
}

template <class T>
T FromJson(std::string_view text, const JsonStyle& style = savedJson, std::string_view source = {}) {
  T value{};
  ReadJson(TypeOf<T>(), &value, text, style, source);
  return value;
}

}  // namespace base
