#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/registry.h"
#include "base/time.h"
#include "rules/economy/inventory_item.h"

namespace levels {
struct LevelData;
}

namespace app {

// In a list of a Beginning, for all that there are: {.features = {all}}.
inline constexpr char all[] = "*";

// The world and the player that a story begins with, and the deal that they get.
struct Beginning {
  // Folders under src/features/. What they use, and the essential ones, run too; the others are absent.
  std::vector<std::string> features = {};
  // The types of live-ops events that the server lists on their shipped days.
  std::vector<std::string> activities = {};
  // The tutorials that are still to come, by their ids; that of the free cards is "EgpTutorial". All others are
  // finished.
  std::vector<std::string> lessons = {};
  // In UTC. Without one the clock stays as it is.
  std::optional<base::DateTime> date = {};
  // Such as "Europe/Berlin". Without one the zone stays as it is.
  std::string zone = {};

  uint32_t coins = 500'000;
  // Other items that they own.
  std::vector<rules::InventoryItem> items = {};

  // For a level that has no fixed one.
  int32_t seed = 1;
  // These two are given, not paid for.
  std::vector<rules::ItemType> boosters = {};
  int32_t multiplier = 1;
  // For a story that needs another level than the one that ships.
  std::function<void(levels::LevelData&)> changeLevel = {};
};

// Whether such a list has the name, or `all`.
bool Includes(const std::vector<std::string>& list, std::string_view name);

// What a folder does to make a Beginning come true, in every story. At namespace level, under its testing/.
struct Preparation : base::Registry<Preparation> {
  enum class When {
    BeforeTheLaunch,  // No service exists yet: the time to write files.
    OnLeavingBoot     // All services are initialized, and the first scene is about to be loaded.
  };

  Preparation(When when, void (*prepare)(const Beginning&), base::Origin origin = base::Origin::current())
      : Registry(origin), when(when), prepare(prepare) {}

  static void RunAll(When now, const Beginning& beginning);

  When when;
  void (*prepare)(const Beginning&);
};

}  // namespace app
