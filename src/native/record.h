#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Names the fields of a record that crosses to or from the SDK library, in the order in which they lie in native
// memory. Layout, writer, reader, equality and hash all follow from this one list.
//
// A field is a number, an enumeration, a `bool`, a `Pointer`, a `Text`, a record (embedded), a `std::optional` record
// (behind a pointer) or a `std::vector` of any of these (a pointer and a 32-bit count).
#define NATIVE_RECORD(Name, ...)                               \
  bool operator==(const Name&) const = default;                \
  static constexpr std::string_view fieldNames = #__VA_ARGS__; \
  auto VisitFields(auto&& visit) {                             \
    return visit(__VA_ARGS__);                                 \
  }                                                            \
  auto VisitFields(auto&& visit) const {                       \
    return visit(__VA_ARGS__);                                 \
  }

namespace native {

// A text that may be absent, which is not the same as empty.
using Text = std::optional<std::string>;

// An object of the library's own, which the game only hands around.
using Pointer = void*;

// A list whose native count is unsigned.
template <class Element>
struct UnsignedList : std::vector<Element> {
  using std::vector<Element>::vector;
};

template <class T>
concept Record = requires { T::fieldNames; };

template <class T>
concept IsText = std::is_same_v<T, Text> || std::is_same_v<T, std::string>;

template <class T>
concept Reference = Record<typename T::value_type> && std::is_same_v<T, std::optional<typename T::value_type>>;

template <class T>
concept List = std::is_base_of_v<std::vector<typename T::value_type>, T>;

inline constexpr size_t pointerSize = 8;
inline constexpr size_t countSize = 4;
static_assert(sizeof(void*) == pointerSize, "The SDK library exists for 64-bit machines only.");

// The room that a value takes in native memory.
struct Extent {
  size_t size = 0;
  size_t alignment = 1;
};

template <size_t fieldCount>
struct Layout {
  Extent extent;
  std::array<size_t, fieldCount> offsets = {};
};

template <class T>
constexpr Extent ExtentOf();

namespace detail {

constexpr size_t RoundUp(size_t offset, size_t alignment) {
  return (offset + alignment - 1) / alignment * alignment;
}

template <class... Fields>
struct FieldTypes {
  static constexpr Layout<sizeof...(Fields)> Lay() {
    Layout<sizeof...(Fields)> layout;
    size_t index = 0;
    size_t end = 0;
    for (Extent field : {ExtentOf<Fields>()...}) {
      layout.offsets[index] = RoundUp(end, field.alignment);
      end = layout.offsets[index++] + field.size;
      layout.extent.alignment = std::max(layout.extent.alignment, field.alignment);
    }
    layout.extent.size = RoundUp(end, layout.extent.alignment);
    return layout;
  }
};

struct NameFieldTypes {
  template <class... Fields>
  FieldTypes<Fields...> operator()(const Fields&...) const {
    return {};
  }
};

}  // namespace detail

template <Record R>
inline constexpr auto layoutOf = decltype(std::declval<const R&>().VisitFields(detail::NameFieldTypes{}))::Lay();

template <class T>
constexpr Extent ExtentOf() {
  if constexpr (Record<T>) {
    return layoutOf<T>.extent;
  } else if constexpr (List<T>) {
    return {pointerSize + countSize, pointerSize};
  } else if constexpr (IsText<T> || Reference<T>) {
    return {pointerSize, pointerSize};
  } else {
    static_assert(std::is_scalar_v<T>, "This type has no native form.");
    return {sizeof(T), sizeof(T)};
  }
}

template <class T>
inline constexpr size_t sizeOf = ExtentOf<T>().size;

// For a `static_assert` under a record: its native size and the offset of each field (of a list: its pointer's).
template <Record R>
constexpr bool LaidOut(size_t size, std::initializer_list<size_t> offsets) {
  const auto& actual = layoutOf<R>.offsets;
  return sizeOf<R> == size && std::equal(offsets.begin(), offsets.end(), actual.begin(), actual.end());
}

}  // namespace native
