#pragma once
// Enumerations that know their names.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// At namespace level: ENUM(CardSuit, Hearts = 0, Clubs, Last = Clubs);
// A value is a number or an earlier name, or several of them joined by << and |.
#define ENUM(Name, ...) SIZED_ENUM(Name, int32_t, __VA_ARGS__)

#define SIZED_ENUM(Name, Integer, ...)                         \
  enum class Name : Integer { __VA_ARGS__ };                   \
  [[maybe_unused]] constexpr std::string_view EnumText(Name) { \
    return #__VA_ARGS__;                                       \
  }

// A set of bits, with the operators |, &, ~, |= and &=.
#define FLAGS(Name, ...)                                                         \
  ENUM(Name, __VA_ARGS__)                                                        \
  [[maybe_unused]] constexpr bool IsFlagSet(Name) {                              \
    return true;                                                                 \
  }                                                                              \
  [[maybe_unused]] constexpr Name operator|(Name a, Name b) {                    \
    return static_cast<Name>(static_cast<int32_t>(a) | static_cast<int32_t>(b)); \
  }                                                                              \
  [[maybe_unused]] constexpr Name operator&(Name a, Name b) {                    \
    return static_cast<Name>(static_cast<int32_t>(a) & static_cast<int32_t>(b)); \
  }                                                                              \
  [[maybe_unused]] constexpr Name operator~(Name a) {                            \
    return static_cast<Name>(~static_cast<int32_t>(a));                          \
  }                                                                              \
  [[maybe_unused]] constexpr Name& operator|=(Name& a, Name b) {                 \
    return a = a | b;                                                            \
  }                                                                              \
  [[maybe_unused]] constexpr Name& operator&=(Name& a, Name b) {                 \
    return a = a & b;                                                            \
  }

namespace base {

template <class E>
concept NamedEnum = requires(E value) { EnumText(value); };

template <class E>
concept FlagSet = requires(E value) { IsFlagSet(value); };

// The names of one enumeration, for code that doesn't know its type.
class EnumNames {
 public:
  struct Entry {
    std::string_view name;
    int64_t value;
  };

  EnumNames(std::string_view declaration, bool flags);

  // In the order of the declaration.
  const std::vector<Entry>& Entries() const { return entries; }
  // Each value once, ascending.
  const std::vector<int64_t>& Values() const { return values; }
  // The first name of exactly this value; empty when it has none.
  std::string_view NameOf(int64_t value) const;
  // The name, the names of a flag set joined by ", ", or else the number.
  std::string TextOf(int64_t value) const;
  // Reads what TextOf writes.
  std::optional<int64_t> Parse(std::string_view text, bool anyCase = false) const;

 private:
  std::optional<int64_t> ValueOf(std::string_view name, bool anyCase) const;
  int64_t Evaluate(std::string_view expression) const;

  std::vector<Entry> entries;
  std::vector<int64_t> values;
  bool flags;
};

template <NamedEnum E>
const EnumNames& NamesOf() {
  static const EnumNames names(EnumText(E{}), FlagSet<E>);
  return names;
}

template <NamedEnum E>
std::string TextOf(E value) {
  return NamesOf<E>().TextOf(static_cast<int64_t>(value));
}

template <NamedEnum E>
std::optional<E> Parse(std::string_view text, bool anyCase = false) {
  const auto value = NamesOf<E>().Parse(text, anyCase);
  if (!value || static_cast<int64_t>(static_cast<E>(*value)) != *value) return std::nullopt;
  return static_cast<E>(*value);
}

template <NamedEnum E>
bool IsDefined(E value) {
  return !NamesOf<E>().NameOf(static_cast<int64_t>(value)).empty();
}

// Each value once, ascending.
template <NamedEnum E>
std::vector<E> ValuesOf() {
  std::vector<E> values;
  for (const int64_t value : NamesOf<E>().Values()) values.push_back(static_cast<E>(value));
  return values;
}

// Whether every bit of `flag` is set.
template <FlagSet E>
constexpr bool HasFlag(E set, E flag) {
  return (set & flag) == flag;
}

}  // namespace base
