/*
 * Bundles a simulator with a bus, cache, inventory and context provider of its own, so that games
 * share none of these. Reports of missed opportunities are switched off.
 */
#pragma once

#include "economy/inventory/cache_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/inventory/transaction_contexts.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace devtools {

// A dealt level with a bus, a purse and an empty inventory of its own.
struct HeadlessGame {
  HeadlessGame(rules::DuvedodozLevelData level, int levelOrdinal)
      : simulator(std::move(level), {.eventBus = bus,
                                     .cache = cache,
                                     .inventory = inventory,
                                     .transactionContextProvider = contexts,
                                     .levelOrdinal = levelOrdinal,
                                     .reportsMissedOpportunities = false}) {}

  // Members are built in this order: the cache takes the bus and the simulator takes all four, so
  // it stays last and is destroyed first.
  framework::EventBus bus;
  economy::CacheService cache{bus};
  economy::InMemoryInventoryService inventory;
  economy::TransactionContextProviderMock contexts;
  rules::DuvedodozSimulator simulator;
};

}  // namespace devtools
