#pragma once

#include <cstdint>
#include <string>

namespace stand_ins {

class World;

// How often something has happened to the player on this device. A day is one of UTC.
class DailyCount {
 public:
  DailyCount(World& world, const std::string& name);

  int32_t Today() const;
  int32_t Ever() const;
  void Add();

 private:
  int64_t Number(const char* part) const;

  World& world;
  std::string key;
};

}  // namespace stand_ins
