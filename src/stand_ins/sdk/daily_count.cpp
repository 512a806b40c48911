#include "stand_ins/sdk/daily_count.h"

#include "base/text.h"
#include "stand_ins/sdk/world.h"

namespace stand_ins {
namespace {

int64_t DayOf(const World& world) {
  constexpr int64_t millisecondsADay = 24 * 60 * 60 * 1000;
  return world.NowMs() / millisecondsADay;
}

}  // namespace

DailyCount::DailyCount(World& world, const std::string& name)
    : world(world), key(name + "." + std::to_string(world.Owner()) + ".") {}

int64_t DailyCount::Number(const char* part) const {
  return base::ParseInt64(world.Db().Get(key + part).value_or("")).value_or(0);
}

int32_t DailyCount::Today() const {
  return Number("day") == DayOf(world) ? static_cast<int32_t>(Number("today")) : 0;
}

int32_t DailyCount::Ever() const {
  return static_cast<int32_t>(Number("ever"));
}

void DailyCount::Add() {
  world.Db().Transaction([this] {
    world.Db().Set(key + "today", std::to_string(Today() + 1));
    world.Db().Set(key + "ever", std::to_string(Ever() + 1));
    world.Db().Set(key + "day", std::to_string(DayOf(world)));
  });
}

}  // namespace stand_ins
