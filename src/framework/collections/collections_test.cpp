/*
 * Pins down the edge cases of the collections: what counts as a use, when something is dropped or
 * computed, and which shape is stored. Several tests count calls or look at the order of items, so
 * the order of their steps is part of what they check.
 */
#include "base/json.h"
#include "framework/collections/cache.h"
#include "framework/collections/lazy_list_converter.h"
#include "framework/collections/limited_queue.h"
#include "framework/collections/serializable.h"
#include "framework/collections/tree.h"
#include "framework/testing/assertions.h"

namespace framework {
namespace {

using testing::ElementsAre;
using testing::Pair;

template <class Range>
auto ListOf(const Range& range) {
  return std::vector(range.begin(), range.end());
}

TEST(LruDictionaries, PushOutWhatWasUsedLongestAgo) {
  LRUDictionary<int, char> recent(2);
  recent.Add(1, 'a');
  recent.Add(2, 'b');
  // Reading 1 makes 2 the oldest, so adding 3 pushes out 2.
  recent.At(1);
  recent.Add(3, 'c');
  EXPECT_THAT(ListOf(recent), ElementsAre(Pair(3, 'c'), Pair(1, 'a')));
  // Asking whether 1 is there doesn't refresh it. It stays the oldest, and goes when 4 arrives.
  recent.ContainsKey(1);
  // The key is present, so its value is replaced and nothing is pushed out.
  recent.Add(3, 'C');
  recent.Add(4, 'd');
  EXPECT_THAT(ListOf(recent), ElementsAre(Pair(4, 'd'), Pair(3, 'C')));
  EXPECT_FAILS(recent.At(1), base::KeyNotFoundError, "Key not found: 1");
}

TEST(KeyedCaches, ComputeOnceUnlessThatFailedOrWasForgotten) {
  std::vector<int> asked;
  const auto square = [&](int key) {
    asked.push_back(key);
    return Guard::Against.Negative(key, "key") * key;
  };
  Cache<int, int> all(square);
  LRUCache<int, int> last(1, square);
  for (const int key : {2, 3, 2}) EXPECT_EQ(all[key], key * key);
  // With room for one, the second 4 is a hit, 5 pushes 4 out, and the last 4 is computed again.
  for (const int key : {4, 4, 5, 4}) last.Get(key);
  // The key is recorded before the guard throws, so -1 appears in the list of calls though no
  // value is kept.
  EXPECT_THROW(all.Get(-1), base::ArgumentError);
  EXPECT_EQ(all.TryGetValue(-1), nullptr);
  EXPECT_THAT(asked, ElementsAre(2, 3, 4, 5, 4, -1));
}

TEST(LimitedQueues, DropTheOldestOnlyWhenAdding) {
  LimitedQueue<int> queue(3);
  for (const int item : {1, 2, 3, 4}) queue.Enqueue(item);
  // A lower limit drops nothing by itself. The next Enqueue makes four items and removes three.
  queue.Limit = 1;
  EXPECT_THAT(ListOf(queue), ElementsAre(2, 3, 4));
  queue.Enqueue(5);
  EXPECT_THAT(ListOf(queue), ElementsAre(5));
}

TEST(LazyLists, FollowTheirSourceAndConvertOnlyWhatIsRead) {
  std::vector source{1, 2};
  int conversions = 0;
  const LazyReadOnlyListConverter<int, int> view([&] { return source; },
                                                 [&](int item) {
                                                   ++conversions;
                                                   return -item;
                                                 });
  // The getter captures the source by reference, so the view sees an item added after it was
  // built.
  source.push_back(3);
  EXPECT_EQ(view.Count(), 3);
  EXPECT_EQ(view[2], -3);
  EXPECT_EQ(*view.begin(), -1);
  // Count converts nothing; the index and the iterator convert one item each.
  EXPECT_EQ(conversions, 2);
}

TEST(Trees, FlattenToTheChainsThatHoldAValue) {
  Tree<std::string, int> tree;
  tree.Add({"A", "B", "C"}, 1);
  tree.Add({"A"}, 2);
  EXPECT_EQ(tree.Get("B"), nullptr);
  // Moves B, with C below it, from A to the root. B has no value of its own, so it only appears in
  // the chain of C.
  tree.Root.Add(*tree.Get("A")->begin());
  EXPECT_THAT(tree.Flatten(), ElementsAre(Pair(ElementsAre("A"), 2), Pair(ElementsAre("B", "C"), 1)));
}

TEST(StoredShapes, KeepTheirMemberNames) {
  using Dictionary = GenericDictionary<std::string, int>;
  EXPECT_EQ(base::ToJson(SerializablePair<int, SerializableNullable<int>>{1, std::optional(7)}),
            R"({"key":1,"value":{"hasValue":true,"value":7}})");
  const auto repeated = base::FromJson<Dictionary>(
      R"({"keys":[{"value":"a"},{"value":"b"},{"value":"a"},{"value":"c"}],"values":[{"value":1},{"value":2},{"value":3}]})");
  // The second "a" is ignored along with its 3, and "c", which has no value at its position, gets
  // 0.
  EXPECT_THAT(repeated.ToVector(), ElementsAre(Pair("a", 1), Pair("b", 2), Pair("c", 0)));
}

}  // namespace
}  // namespace framework
