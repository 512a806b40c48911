/*
 * Fills the placeholders of a localized text and looks texts up by key. The methods that fill end
 * in ApplyWithDictionary, which works on a copy, so the text itself stays as it was and the result
 * keeps the key. Only WithParameters checks that texts and parameters match.
 */
#include "framework/localized_string.h"

#include <algorithm>

#include "base/culture.h"
#include "base/errors.h"
#include "base/text.h"
#include "framework/utilities/strings.h"

namespace framework {

std::string TextArgument::TextOfFraction(double number) {
  return base::Culture::Current().Number(number, 5);
}

LocalizedString LocalizedString::WithReplacedPlaceholders(TextArgument p0) const {
  return WithParameter("0", p0);
}

LocalizedString LocalizedString::WithReplacedPlaceholders(TextArgument p0, TextArgument p1) const {
  // Both values go in together, so a first value that contains "{1}" isn't filled a second time.
  return {Key, ApplyWithDictionary({{"0", p0}, {"1", p1}})};
}

LocalizedString LocalizedString::WithParameter(const std::string& variableName, TextArgument variableValue) const {
  return {Key, ApplyWithDictionary({{variableName, variableValue}})};
}

LocalizedString LocalizedString::WithParameters(const TextParameters& parameters) const {
  // A text without an opening brace comes back unchanged, whatever parameters were passed.
  if (CountParameters() == 0) return *this;
  if (CountParameters() != std::ssize(parameters)) {
    throw base::ArgumentError("parameters", "All arguments was not provided for " + AsStringProperty());
  }
  const LocalizedString filled{Key, ApplyWithDictionary(parameters)};
  TextParameters blanks;
  // A brace in the filled text may come from a value, so the check fills with blanks instead. For
  // "{a} {b}" with a and c the counts agree, yet "{b}" is left over and the call fails.
  for (const auto& parameter : parameters) blanks.emplace(parameter.first, "");
  if (!base::Contains(ApplyWithDictionary(blanks), "{")) return filled;
  const std::string names = JoinToString(parameters, [](const auto& parameter) { return parameter.first; }, "','");
  throw base::ArgumentError("parameters", "Not all arguments was converted for " + filled.AsStringProperty() +
                                              ", supplied arguments was " + names);
}

std::string LocalizedString::ApplyWithDictionary(const TextParameters& arguments) const {
  std::map<std::string, std::string> values;
  for (const auto& [name, argument] : arguments) values.emplace(name, argument.text);
  return base::Fill(Value, values);
}

int LocalizedString::CountParameters() const {
  return static_cast<int>(std::ranges::count(Value, '{'));
}

std::optional<std::string> LanguageDictionary::Get(std::string_view key) const {
  const auto found = entries.find(key);
  if (found == entries.end()) return std::nullopt;
  return found->second;
}

}  // namespace framework
