#pragma once
// JSON that is put together by hand, on one line.

#include <cstdint>
#include <string>
#include <string_view>

namespace base {

// The text in quotes, escaped. `ascii` escapes all characters above 126 too.
std::string Quoted(std::string_view text, bool ascii = false);
void AppendQuoted(std::string& json, std::string_view text, bool ascii = false);

// The shortest digits that read back. A whole number keeps a decimal; what is not finite is 0.0.
std::string JsonNumber(float number);
std::string JsonNumber(double number);

enum class Blanks {
  Both,        // {"a": 1, "b": 2}
  AfterColon,  // {"a": 1,"b": 2}
  None,        // {"a":1,"b":2}
};

class JsonObjectBuilder {
 public:
  explicit JsonObjectBuilder(Blanks blanks = Blanks::Both) : blanks(blanks) {}

  JsonObjectBuilder& Add(std::string_view key, int64_t number);
  JsonObjectBuilder& Add(std::string_view key, std::string_view text);
  // The value as it stands: true, True, 1.0, an array.
  JsonObjectBuilder& AddBare(std::string_view key, std::string_view value);
  std::string ToString() const { return "{" + members + "}"; }

 private:
  Blanks blanks;
  std::string members;
};

}  // namespace base
