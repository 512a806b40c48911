#pragma once

#include <cstddef>
#include <vector>

namespace engine {

// For a large block that nobody has written to yet.
void AskForHugePages(void* block, size_t bytes);
// For a part of a large block that nobody will read again. The block is still to be freed.
void GiveBackPages(void* part, size_t bytes);

// Makes room in an empty list for megabytes of values. The system hands them out much sooner in huge pages.
template <class T>
void ReserveMuch(std::vector<T>& list, size_t count) {
  list.reserve(count);
  AskForHugePages(list.data(), count * sizeof(T));
}

}  // namespace engine
