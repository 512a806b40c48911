#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/object.h"

namespace framework {

// What fills a placeholder: a text, or a number as the current culture writes it without grouping.
struct TextArgument {
  template <class T>
  TextArgument(const T& value) {
    if constexpr (std::is_integral_v<T>) {
      text = std::to_string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
      text = TextOfFraction(value);
    } else {
      text = value;
    }
  }

  std::string text;

 private:
  static std::string TextOfFraction(double number);
};

using TextParameters = std::map<std::string, TextArgument>;

// A text for the player, with the key that it was found under.
// Values are filled in as they are: a brace in a player's name is neither a placeholder nor an error.
struct LocalizedString {
  std::string Key;
  std::string Value;

  operator const std::string&() const { return Value; }
  operator std::string_view() const { return Value; }

  // Fill {0}, and {0} and {1}.
  LocalizedString WithReplacedPlaceholders(TextArgument p0) const;
  LocalizedString WithReplacedPlaceholders(TextArgument p0, TextArgument p1) const;
  // Fills {name}. For several names take WithParameters, which cannot mistake one's value for another's placeholder.
  LocalizedString WithParameter(const std::string& variableName, TextArgument variableValue) const;
  // Fills all placeholders; an ArgumentError unless there is exactly one parameter for each.
  LocalizedString WithParameters(const TextParameters& parameters) const;
  // Fills what it can, without checks.
  std::string ApplyWithDictionary(const TextParameters& arguments) const;

  int CountParameters() const;
  std::string AsStringProperty() const { return Key + "=" + Value; }
};

class LanguageDictionary {
 public:
  using Entries = std::map<std::string, std::string, std::less<>>;

  LanguageDictionary() = default;
  explicit LanguageDictionary(Entries entries) : entries(std::move(entries)) {}

  std::optional<std::string> Get(std::string_view key) const;
  const Entries& All() const { return entries; }

 private:
  Entries entries;
};

class ILocalizationProvider : public virtual base::Object {
 public:
  virtual LocalizedString Localize(std::string_view key) = 0;
};

}  // namespace framework
