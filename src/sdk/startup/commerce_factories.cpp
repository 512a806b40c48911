/*
 * Registers the factories of the catalog, claims, inventory, item deliverer, store and economy, as
 * the commerce part of what FactoriesFor collects. The catalog is added without a switch; the
 * others depend on theirs, which is read during registration. The store's settings are copied at
 * that point, while the inventory and part of the economy keep a reference to the settings and
 * read them at creation.
 */
#include "sdk/commerce/catalog.h"
#include "sdk/commerce/claims.h"
#include "sdk/commerce/economy.h"
#include "sdk/commerce/inventory.h"
#include "sdk/commerce/item_deliverer.h"
#include "sdk/commerce/store.h"
#include "sdk/run_configuration.h"
#include "sdk/startup/module_factories.h"

namespace sdk {
namespace {

using enum ModuleId;
using enum Start;

void AddStore(ModuleFactories& factories, const YstraRunConfiguration& settings) {
  const StoreConfig config{settings.StoreUseTestTransactions};
  // The store never sells through the web shop, whatever its own settings say.
  const StoreNonNativePurchasesConfig webShop{.AppChargeCheckoutPublicKey = ""};
  factories.Add(StoreBase, Lazy, MakeStoreBase);
  // Captures by value because both configs are locals that are gone when the factory runs.
  factories.Add(Store, Lazy, [=](const Needs& needs) { return MakeStore(needs, config, webShop); });
}

void AddEconomy(ModuleFactories& factories, const YstraRunConfiguration& settings) {
  const EconomyNonNativePurchasesConfig webShop{settings.EconomyNonNativePurchasesEnable,
                                                settings.EconomyNonNativePurchasesPublicKey,
                                                settings.EconomyAppchargeEnvironmentValue};
  factories.Add(Economy, Eager, [&settings, webShop](const Needs& needs) {
    // Built inside the factory, so these three follow the settings up to creation; webShop was
    // copied at registration.
    const EconomyConfig config{settings.EconomyTransactionsType, settings.EconomyExternalPurchasesPolicy,
                               settings.EconomyStoreCountryReportingEnabled};
    return MakeEconomy(needs, config, webShop);
  });
}

}  // namespace

void AddCommerceFactories(ModuleFactories& factories, const YstraRunConfiguration& settings) {
  factories.Add(Catalog, Lazy, MakeCatalog);
  if (settings.InitializeClaims) factories.Add(Claims, Lazy, MakeClaims);
  if (settings.InitializeItemDelieverer) factories.Add(ItemDeliverer, Lazy, MakeItemDeliverer);
  if (settings.InitializeInventory) {
    factories.Add(Inventory, Eager,
                  [&](const Needs& needs) { return MakeInventory(needs, {settings.InventoryRegistryPath}); });
  }
  if (settings.InitializeStoreModule) AddStore(factories, settings);
  if (settings.InitializeEconomy) AddEconomy(factories, settings);
}

}  // namespace sdk
