/*
 * Checks of arguments in the form of functions that hand the checked value back, so that a check
 * can stand inside an initialiser or a call. The templates compare in place and leave the error to
 * the Fail functions, which don't return. Nothing is stored: Guard and Throw are two spellings of
 * the same empty clause object.
 */
#pragma once

#include <fmt/core.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace framework {

// Checks of arguments. Each answers what it was given, or fails with an error that names the argument.
struct GuardClause {
  using Message = std::optional<std::string_view>;

  // For pointers, optionals, functions and whatever else tests false when absent.
  template <class T>
  static T Null(T&& input, std::string_view parameterName, Message message = {}) {
    // For an lvalue, T is a reference, so the caller gets the same object back. For a temporary, T
    // is a plain type and the result is moved out of it.
    if (!input) FailNull(parameterName, message);
    return std::forward<T>(input);
  }

  static std::string NullOrWhitespace(std::optional<std::string_view> input, std::string_view parameterName,
                                      Message message = {});

  template <class T>
  static T Negative(T input, std::string_view parameterName, Message message = {}) {
    if (input < T{}) FailSign(parameterName, "negative", message);
    return input;
  }

  template <class T>
  static T NegativeOrZero(T input, std::string_view parameterName, Message message = {}) {
    // The negated comparison also turns away NaN, which compares false with everything: 0 and -1
    // fail, 1 passes.
    if (!(T{} < input)) FailSign(parameterName, "negative or zero", message);
    return input;
  }

  // Both bounds are inside the range.
  template <class T>
  static T OutOfRange(T input, std::string_view parameterName, std::type_identity_t<T> minValue,
                      std::type_identity_t<T> maxValue, Message message = {}) {
    // The bounds are checked first, since no input could satisfy a range such as 5 to 3.
    if (maxValue < minValue) FailBounds(parameterName, Text(minValue), Text(maxValue), message);
    if (input < minValue || maxValue < input) {
      FailRange(parameterName, Text(input), Text(minValue), Text(maxValue), message);
    }
    return input;
  }

  // Answers the element.
  template <class List>
  static decltype(auto) IndexOutOfRange(int32_t index, List& items, Message message = {}) {
    if (index < 0 || static_cast<size_t>(index) >= items.size()) FailIndex(index, items.size(), message);
    // For a list whose operator[] gives a reference, decltype(auto) keeps it, so the caller can
    // change the element in place.
    return items[static_cast<size_t>(index)];
  }

 private:
  template <class T>
  static std::string Text(T value) {
    // Enumerations are written as their number, because fmt doesn't format a scoped one by itself.
    if constexpr (std::is_enum_v<T>) {
      return std::to_string(static_cast<int64_t>(value));
    } else {
      return fmt::format("{}", value);
    }
  }
  [[noreturn]] static void FailNull(std::string_view parameterName, Message message);
  [[noreturn]] static void FailSign(std::string_view parameterName, std::string_view forbidden, Message message);
  [[noreturn]] static void FailBounds(std::string_view parameterName, std::string_view min, std::string_view max,
                                      Message message);
  [[noreturn]] static void FailRange(std::string_view parameterName, std::string_view input, std::string_view min,
                                     std::string_view max, Message message);
  [[noreturn]] static void FailIndex(int32_t index, size_t count, Message message);
};

// Guard::Against.Negative(amount, "amount") and Throw::When.Negative(amount, "amount") are the same check.
struct Guard {
  static constexpr GuardClause Against{};
};
struct Throw {
  static constexpr GuardClause When{};
};

}  // namespace framework
