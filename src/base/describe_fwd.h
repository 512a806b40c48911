#pragma once
// All that a record's header needs in order to declare `static void Describe(base::Describing<Record>& type);`.
// The description itself stands in the .cpp: see base/describe.h.

namespace base {

struct Type;

template <class R>
class Describing;

}  // namespace base
