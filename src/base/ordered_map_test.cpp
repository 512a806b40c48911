/*
 * Checks that vacated places are refilled, last one first, and that a walk tolerates changes to
 * the set being walked.
 */
#include "base/ordered_map.h"

#include <gtest/gtest.h>

#include "base/errors.h"

namespace base {
namespace {

TEST(OrderedMap, UndoingRemovalsRestoresTheOrder) {
  OrderedMap<char, int> map{{'c', 1}, {'a', 2}, {'b', 3}};
  map.Remove('c');
  map.Remove('b');
  EXPECT_EQ(map.Keys(), std::vector{'a'});
  // The removals vacated place 0, then 2, so b returns to 2 and c to 0.
  map.Add('b', 3);
  map['c'] = 1;
  map['a'] = 5;
  EXPECT_EQ(map.Values(), (std::vector{1, 5, 3}));
  EXPECT_THROW(map.Add('a', 0), DuplicateKeyError);
}

TEST(OrderedSet, MayChangeWhileItIsWalked) {
  OrderedSet<int> set{3, 1, 2};
  set.ForEach([&](int member) {
    set.Remove(member);
    set.Add(member * 10);
  });
  EXPECT_EQ(set.ToVector(), (std::vector{30, 10, 20}));
}

}  // namespace
}  // namespace base
