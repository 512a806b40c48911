/*
 * Builds and throws the errors of the guard clauses. Apart from the check for blank text, the
 * functions here test no condition of their own: whoever calls them has already found the argument
 * bad. Values arrive as text, so one function serves arguments of different types. A caller's
 * message replaces the standard one, and two helpers differ in how they treat an empty message.
 */
#include "framework/guards.h"

#include "base/errors.h"
#include "base/text.h"

namespace framework {
namespace {

std::string Given(GuardClause::Message message, std::string standard) {
  return message ? std::string(*message) : std::move(standard);
}

// An empty message counts as none here, whereas Given would throw with the empty text. Null and
// range errors use this one, the others use Given.
std::string GivenUnlessEmpty(GuardClause::Message message, std::string standard) {
  return !message || message->empty() ? std::move(standard) : std::string(*message);
}

}  // namespace

std::string GuardClause::NullOrWhitespace(std::optional<std::string_view> input, std::string_view parameterName,
                                          Message message) {
  // Has to come first, because the next line dereferences the input.
  Null(input, parameterName, message);
  if (!base::IsBlank(*input)) return std::string(*input);
  throw base::ArgumentError(std::string(parameterName),
                            Given(message, fmt::format("Argument {} was empty.", parameterName)));
}

void GuardClause::FailNull(std::string_view parameterName, Message message) {
  throw base::ArgumentNullError(std::string(parameterName), GivenUnlessEmpty(message, "Value cannot be null."));
}

void GuardClause::FailSign(std::string_view parameterName, std::string_view forbidden, Message message) {
  throw base::ArgumentError(std::string(parameterName),
                            Given(message, fmt::format("Argument `{}` cannot be {}.", parameterName, forbidden)));
}

void GuardClause::FailBounds(std::string_view parameterName, std::string_view min, std::string_view max,
                             Message message) {
  const std::string standard = fmt::format("minValue ({}) should be less or equal than maxValue ({})", min, max);
  throw base::ArgumentError(std::string(parameterName), Given(message, standard));
}

// For a parameter "level" of 7 with bounds 1 and 5 the standard text is "Input level = 7 was out
// of range [1 - 5]".
void GuardClause::FailRange(std::string_view parameterName, std::string_view input, std::string_view min,
                            std::string_view max, Message message) {
  const std::string standard = fmt::format("Input {} = {} was out of range [{} - {}]", parameterName, input, min, max);
  throw base::ArgumentOutOfRangeError(std::string(parameterName), GivenUnlessEmpty(message, standard));
}

void GuardClause::FailIndex(int32_t index, size_t count, Message message) {
  // An index that isn't negative is reported as past the end: 3 with a count of 3 gives "Index (3)
  // does not exist. Actual count is 3".
  const std::string standard = index < 0 ? fmt::format("Index cannot have negative value (value = {})", index)
                                         : fmt::format("Index ({}) does not exist. Actual count is {}", index, count);
  throw base::IndexOutOfRangeError(Given(message, standard));
}

}  // namespace framework
