#include "engine/platform/memory.h"

#include <sys/mman.h>

#include <cstdint>

namespace engine {
namespace {

constexpr uintptr_t hugePage = uintptr_t{2} << 20;

}  // namespace

// Only whole huge pages, so that the block takes no more memory than it would otherwise.
void AskForHugePages(void* block, size_t bytes) {
  const auto start = reinterpret_cast<uintptr_t>(block);
  const uintptr_t first = (start + hugePage - 1) / hugePage * hugePage;
  const uintptr_t end = (start + bytes) / hugePage * hugePage;
  if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
}

}  // namespace engine
