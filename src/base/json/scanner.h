#pragma once

#include <string>
#include <string_view>

#include "base/json_value.h"

namespace base {

// Reads a JSON text piece by piece. Whatever is wrong with it ends in a JsonError that names the line.
class JsonScanner {
 public:
  JsonScanner(std::string_view json, std::string_view source);

  // The first character of what comes next; 0 at the end.
  char Peek() {
    if (at != end && (*at <= ' ' || *at == '/')) SkipBlanks();
    return at == end ? '\0' : *at;
  }

  bool TakeWord(std::string_view word);
  std::string_view TakeNumber(std::string_view expected = "a number");
  // What it answers lasts until the next text is taken.
  std::string_view TakeText();
  JsonValue TakeValue();
  void SkipValue() { TakeValue(); }
  void ExpectEnd();

  // Calls `take(key)` with the scanner at each member's value.
  template <class Take>
  void ForEachMember(Take take) {
    for (bool more = Open('{', '}', "an object"); more; more = Continue('}')) take(TakeKey());
  }

  template <class Take>
  void ForEachElement(Take take) {
    for (bool more = Open('[', ']', "a list"); more; more = Continue(']')) take();
  }

  // The text of the coming object's first member, if that is called "$type"; else nothing. Takes nothing.
  std::string PeekTypeName() const;

  [[noreturn]] void Expected(std::string_view what);
  [[noreturn]] void Fail(std::string_view problem) const;

 private:
  bool Open(char opening, char closing, std::string_view what);
  bool Continue(char closing);
  bool Take(char sign);
  std::string_view TakeKey();
  void TakeEscape();
  char32_t TakeUnit();
  bool SkipDigits();
  void SkipBlanks();

  const char* begin;
  const char* at;
  const char* end;
  std::string_view source;
  std::string unescaped;
  int depth = 0;
};

}  // namespace base
