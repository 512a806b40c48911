#pragma once

#include <functional>
#include <memory>

#include "base/task.h"
#include "levels/data/level_data.h"

namespace levels {

// The level at the player's place, which is loaded when it is first asked for.
template <class Place>
class LevelCache {
 public:
  using Level = std::shared_ptr<LevelData>;
  using Load = std::function<Level(const Place&)>;
  using LoadAsync = std::function<base::Task<Level>(const Place&)>;

  LevelCache(Load load, LoadAsync loadAsync) : load(std::move(load)), loadAsync(std::move(loadAsync)) {}

  Level LevelAt(const Place& place) {
    MoveTo(place);
    if (!current->level) current->level = load(place);
    return current->level;
  }

  // Callers share one load. One that has failed is begun anew.
  base::Task<> EnsureLoaded(const Place& place) {
    MoveTo(place);
    if (current->level) return {};
    if (current->loading.IsDone()) current->loading = Fill(current, loadAsync(place));
    return current->loading;
  }

  void Clear() { current.reset(); }

 private:
  struct Entry {
    Place place;
    Level level{};
    base::Task<> loading{};
  };

  // The place also changes behind the services' backs, when the server's record replaces the saved one.
  void MoveTo(const Place& place) {
    if (!current || current->place != place) current = std::make_shared<Entry>(Entry{place});
  }

  // A load that ends after its place was left fills an entry that nobody reads any more.
  static base::Task<> Fill(std::weak_ptr<Entry> entry, base::Task<Level> loading) {
    const Level level = co_await loading;
    const auto target = entry.lock();
    if (target && !target->level) target->level = level;
  }

  Load load;
  LoadAsync loadAsync;
  std::shared_ptr<Entry> current;
};

}  // namespace levels
