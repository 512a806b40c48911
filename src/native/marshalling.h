#pragma once

#include <cstring>
#include <memory>
#include <span>

#include "native/record.h"

namespace native {

// Owns the native form of one record or array: a single block for every record and list in it, and a copy of each
// text. The block is measured in a first pass and handed out, section by section, in a second pass of the same order.
class MultiLevelStructAllocator {
 public:
  // Lays the record out and answers its address, which is the block's.
  template <Record R>
  std::byte* Marshal(const R& root);

  // Lays the elements out back to back and answers the address of the first.
  template <class Element>
  std::byte* MarshalArray(const std::vector<Element>& elements);

  const char* StringToPtr(const Text& text);
  std::span<const std::byte> Block() const { return {block.get(), bufferSize}; }

 private:
  template <class T>
  static size_t PointeeSize(const T& value);
  template <class Element>
  static size_t ArraySize(const std::vector<Element>& elements);
  template <class T>
  void Write(std::byte* address, const T& value);
  template <class Element>
  std::byte* WriteArray(const std::vector<Element>& elements);

  void Alloc(size_t size);
  std::byte* NextSection(size_t size);

  std::unique_ptr<std::byte[]> block;
  size_t bufferSize = 0;
  size_t handedOut = 0;
  std::vector<std::unique_ptr<char[]>> strings;
};

// Copies a value out of native memory, which stays its owner's.
template <class T>
T Read(const void* address);

template <class Element>
std::vector<Element> ReadArray(const void* address, size_t count);

// The count of an array that is passed as a pointer and a count of its own; fails when it is out of range.
size_t CheckedArgumentCount(std::string_view name, int64_t count);
size_t CheckedArgumentCount(std::string_view name, uint64_t count);

namespace detail {

// Sections have no padding between them, so nothing in a block can be taken to be aligned.
template <class T>
T Load(const void* address) {
  T value;
  std::memcpy(&value, address, sizeof value);
  return value;
}

template <class T>
void Store(std::byte* address, T value) {
  std::memcpy(address, &value, sizeof value);
}

// Which field of a record is being read, for the text of an error.
struct FieldName {
  std::string_view allNames = "elements";
  size_t index = 0;
};

size_t CheckedListCount(FieldName field, int64_t count);
void RequireElements(const void* address, size_t count);

template <class T>
void ReadInto(T& value, const std::byte* address, FieldName name = {}) {
  if constexpr (Record<T>) {
    value.VisitFields([&](auto&... fields) {
      size_t index = 0;
      ((ReadInto(fields, address + layoutOf<T>.offsets[index], {T::fieldNames, index}), ++index), ...);
    });
  } else if constexpr (List<T>) {
    using Element = typename T::value_type;
    using Count = std::conditional_t<std::is_same_v<T, UnsignedList<Element>>, uint32_t, int32_t>;
    const size_t count = CheckedListCount(name, Load<Count>(address + pointerSize));
    static_cast<std::vector<Element>&>(value) = ReadArray<Element>(Load<const void*>(address), count);
  } else if constexpr (IsText<T>) {
    const char* text = Load<const char*>(address);
    value = text ? T(text) : T();
  } else if constexpr (Reference<T>) {
    const void* pointee = Load<const void*>(address);
    value = pointee ? T(Read<typename T::value_type>(pointee)) : T();
  } else if constexpr (std::is_same_v<T, bool>) {
    value = Load<uint8_t>(address) != 0;
  } else {
    value = Load<T>(address);
  }
}

}  // namespace detail

template <class T>
T Read(const void* address) {
  T value{};
  detail::ReadInto(value, static_cast<const std::byte*>(address));
  return value;
}

template <class Element>
std::vector<Element> ReadArray(const void* address, size_t count) {
  detail::RequireElements(address, count);
  std::vector<Element> elements;
  for (size_t index = 0; index < count; ++index) {
    elements.push_back(Read<Element>(static_cast<const std::byte*>(address) + index * sizeOf<Element>));
  }
  return elements;
}

template <Record R>
std::byte* MultiLevelStructAllocator::Marshal(const R& root) {
  Alloc(sizeOf<R> + PointeeSize(root));
  Write(NextSection(sizeOf<R>), root);
  return block.get();
}

template <class Element>
std::byte* MultiLevelStructAllocator::MarshalArray(const std::vector<Element>& elements) {
  Alloc(ArraySize(elements));
  return WriteArray(elements);
}

template <class T>
size_t MultiLevelStructAllocator::PointeeSize(const T& value) {
  if constexpr (Record<T>) {
    return value.VisitFields([](const auto&... fields) { return (PointeeSize(fields) + ...); });
  } else if constexpr (List<T>) {
    return ArraySize(value);
  } else if constexpr (Reference<T>) {
    return value ? sizeOf<typename T::value_type> + PointeeSize(*value) : 0;
  } else {
    return 0;
  }
}

template <class Element>
size_t MultiLevelStructAllocator::ArraySize(const std::vector<Element>& elements) {
  size_t size = detail::CheckedListCount({}, std::ssize(elements)) * sizeOf<Element>;
  for (const Element& element : elements) size += PointeeSize(element);
  return size;
}

template <class T>
void MultiLevelStructAllocator::Write(std::byte* address, const T& value) {
  if constexpr (Record<T>) {
    value.VisitFields([&](const auto&... fields) {
      size_t index = 0;
      (Write(address + layoutOf<T>.offsets[index++], fields), ...);
    });
  } else if constexpr (List<T>) {
    detail::Store(address, WriteArray(value));
    detail::Store(address + pointerSize, static_cast<int32_t>(value.size()));
  } else if constexpr (IsText<T>) {
    detail::Store(address, StringToPtr(value));
  } else if constexpr (Reference<T>) {
    if (!value) return;
    std::byte* section = NextSection(sizeOf<typename T::value_type>);
    detail::Store(address, section);
    Write(section, *value);
  } else {
    detail::Store(address, value);
  }
}

template <class Element>
std::byte* MultiLevelStructAllocator::WriteArray(const std::vector<Element>& elements) {
  std::byte* section = NextSection(elements.size() * sizeOf<Element>);
  for (size_t index = 0; index < elements.size(); ++index) {
    Write<Element>(section + index * sizeOf<Element>, elements[index]);
  }
  return section;
}

}  // namespace native
