/*
 * Advises the kernel on the huge pages that lie wholly inside a block.
 */
#include "engine/platform/memory.h"

#include <sys/mman.h>

#include <cstdint>

namespace engine {
namespace {

constexpr uintptr_t hugePage = uintptr_t{2} << 20;

// On the whole huge pages in a block.
void Advise(void* block, size_t bytes, int advice) {
  const auto start = reinterpret_cast<uintptr_t>(block);
  // Rounding inwards keeps neighbouring bytes out of MADV_DONTNEED, which would drop them. A block
  // from 1 to 3 MiB gives 2 MiB for both ends, so nothing is advised.
  const uintptr_t first = (start + hugePage - 1) / hugePage * hugePage;
  const uintptr_t end = (start + bytes) / hugePage * hugePage;
  if (first < end) madvise(reinterpret_cast<void*>(first), end - first, advice);
}

}  // namespace

void AskForHugePages(void* block, size_t bytes) {
  Advise(block, bytes, MADV_HUGEPAGE);
}

void GiveBackPages(void* part, size_t bytes) {
  Advise(part, bytes, MADV_DONTNEED);
}

}  // namespace engine
