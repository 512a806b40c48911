#include "engine/animation/curve.h"

#include <algorithm>

#include "engine/core/registry.h"
#include "engine/templates/values.h"

namespace engine {
namespace {

Curve ReadCurve(const Item& item) {
  if (item.kind != Item::List) item.where.Fail("expected a curve such as [0,0 0.5,1 1,0]");
  std::vector<Vec2> keys;
  bool isStraight = false;
  for (const Item& key : item.items) {
    if (isStraight) key.FailExpecting("nothing after straight");
    isStraight = key.IsWord("straight");
    if (!isStraight) keys.push_back(key.AsVec2());
  }
  if (!std::ranges::is_sorted(keys, {}, [](Vec2 key) { return key.x; }))
    item.where.Fail("expected keys in the order of time");
  return Curve(std::move(keys), isStraight);
}

const ValueReader curves(&ReadCurve);

}  // namespace

void Curve::Describe(base::Describing<Curve>& type) {
  type.FIELD(keys).FIELD(straight);
}

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  const auto next = std::ranges::find_if(keys, [time](Vec2 key) { return key.x > time; });
  if (next == keys.begin()) return keys.front().y;
  if (next == keys.end()) return keys.back().y;
  const Vec2 previous = *(next - 1);
  const float share = InverseLerp(previous.x, next->x, time);
  return LerpUnclamped(previous.y, next->y, straight ? share : share * share * (3 - 2 * share));
}

}  // namespace engine
