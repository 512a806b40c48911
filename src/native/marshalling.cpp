/*
 * Holds the parts of marshalling that need no templates: memory for native blocks and texts, and
 * the checks on counts and pointers that come from outside. A bad count or a missing array ends in
 * an exception before an element is read.
 */
#include "native/marshalling.h"

#include <fmt/core.h>

#include <cctype>
#include <limits>

#include "base/errors.h"

namespace native {
namespace {

constexpr int32_t maxLength = std::numeric_limits<int32_t>::max();

// A field is called as the record's member, with a small first letter.
std::string NativeNameOf(detail::FieldName field) {
  std::string_view rest = field.allNames;
  // Drops one name and comma per step: index 1 of "NativeResult, NonNativeResult" ends as
  // "nonNativeResult".
  for (size_t skipped = 0; skipped < field.index; ++skipped) rest.remove_prefix(rest.find(',') + 1);
  rest.remove_prefix(rest.find_first_not_of(' '));
  std::string name(rest.substr(0, rest.find(',')));
  name.front() = static_cast<char>(std::tolower(name.front()));
  return name;
}

template <class Count>
size_t CheckedArgument(std::string_view name, Count count) {
  // These compare by value whatever the sign of the type: -1 and 2147483648 fail, 2147483647
  // passes.
  if (std::cmp_greater_equal(count, 0) && std::cmp_less_equal(count, maxLength)) return static_cast<size_t>(count);
  throw base::IndexOutOfRangeError(
      fmt::format("Array {} is out of range. Length {}, max length {}", name, count, maxLength));
}

}  // namespace

const char* MultiLevelStructAllocator::StringToPtr(const Text& text) {
  if (!text) return nullptr;
  // Counts up to the first zero byte, so a text with one inside is cut there.
  const size_t size = std::strlen(text->c_str()) + 1;
  char* copy = strings.emplace_back(std::make_unique<char[]>(size)).get();
  std::memcpy(copy, text->c_str(), size);
  return copy;
}

void MultiLevelStructAllocator::Alloc(size_t size) {
  // Zeroed, which settles padding and absent records.
  block = std::make_unique<std::byte[]>(size);
  bufferSize = size;
  handedOut = 0;
}

// Does not check the bounds: PointeeSize and Write must agree on every section. An empty list gets
// an address too, not null.
std::byte* MultiLevelStructAllocator::NextSection(size_t size) {
  std::byte* section = block.get() + handedOut;
  handedOut += size;
  return section;
}

size_t CheckedArgumentCount(std::string_view name, int64_t count) {
  return CheckedArgument(name, count);
}

size_t CheckedArgumentCount(std::string_view name, uint64_t count) {
  return CheckedArgument(name, count);
}

size_t detail::CheckedListCount(FieldName field, int64_t count) {
  if (count >= 0 && count <= maxLength) return static_cast<size_t>(count);
  throw base::IndexOutOfRangeError(fmt::format("Array {} length is out of range. Length: {}, max length: {}",
                                               NativeNameOf(field), count, maxLength));
}

void detail::RequireElements(const void* address, size_t count) {
  // Null with a count of 0 is a valid empty array.
  if (!address && count > 0) throw base::NullReferenceError("A native array has a count but no elements.");
}

}  // namespace native
