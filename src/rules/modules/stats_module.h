/*
 * Counts missed chances and records which pre-game boosters were activated, purely by listening to
 * simulator events. The handlers are attached in Start and not in the constructor, so events
 * published before Start leave no trace here.
 */
#pragma once

#include "base/ordered_map.h"
#include "rules/simulator/simulator_part.h"

namespace rules {

// What the player missed and used. An undo takes nothing of it back.
class StatsModule final : public SimulatorModule {
 public:
  using SimulatorModule::SimulatorModule;

  void Start() override {
    On<MissedOpportunityToUseHoldSlotEvent>([this] { ++NumberOfHoldSlotMisses; });
    On<MissedOpportunityToPlayCardEvent>([this] { ++TableauCardMisses; });
    // The activating events carry over to the item type of the matching pre-game booster, which is
    // what PregameBoostersUsed returns.
    On<UfoActivatingEvent>([this] { boostersUsed.Add(ItemType::UfoPreGameBooster); });
    On<ColorBombActivatingEvent>([this] { boostersUsed.Add(ItemType::ColorBombPreGameBooster); });
    On<Plus2ActivatingEvent>([this] { boostersUsed.Add(ItemType::Plus2PreGameBooster); });
  }

  std::vector<ItemType> PregameBoostersUsed() const { return boostersUsed.ToVector(); }

  int NumberOfHoldSlotMisses = 0;
  int TableauCardMisses = 0;

 private:
  base::OrderedSet<ItemType> boostersUsed;
};

}  // namespace rules
