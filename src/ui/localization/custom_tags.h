#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ui {

// Translators write [gold]so[/gold], and this says which rich text each marker stands for.
class CustomTagDictionary {
 public:
  struct CompiledTagData {
    std::string OpenPattern;
    std::string ClosePattern;
    std::string OpenReplace;
    std::string CloseReplace;
  };

  // {"tags": [{"key": "gold", "tag": {"open": "...", "close": "..."}}]}. The first definition of a name holds.
  static CustomTagDictionary CreateFromJson(std::string_view json);

  bool HasTags() const { return !compiledTags.empty(); }
  const std::vector<CompiledTagData>& GetCompiledTags() const { return compiledTags; }
  // One tag after the other, so a replacement may hold the markers of later ones.
  std::string ParseCustomTags(std::string text) const;

 private:
  std::vector<CompiledTagData> compiledTags;
};

}  // namespace ui
