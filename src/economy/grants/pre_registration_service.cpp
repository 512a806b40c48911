/*
 * Grants the products of the pre-registration group at most once, as a saved flag records that the
 * check was made. The items go into the inventory and into an unshown gift, from which the
 * reminders for levels still ahead are made before the gift is noted for its popup. Later, a
 * reminder is used up by the call that finds it due, and turns into a toast if the item has a text
 * for one.
 */
#include "economy/grants/pre_registration_service.h"

#include <fmt/core.h>

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_service.h"
#include "economy/player_level.h"
#include "engine/platform/app.h"
#include "player_data/settings/gameplay_settings.h"
#include "ui/localization/localization.h"
#include "ui/toasts/toast_service.h"

namespace economy {
namespace {

using base::TextOf;
using rules::ItemType;
using ui::Localization;

void LogCheck(const std::string& text) {
  framework::Log::Info("PreRegistrationService." + text);
}

std::optional<framework::LocalizedString> UnlockDescription(ItemType type) {
  switch (type) {
    case ItemType::ColorBombPreGameBooster:
      return Localization::Get("General.ToastNotification.PreReg.Colorbomb");
    case ItemType::CardBackPart19:
      return Localization::Get("General.ToastNotification.PreReg.CardBack");
    case ItemType::WildCard:
      return Localization::Get("General.ToastNotification.PreReg.WildCard");
    case ItemType::Undo:
      return Localization::Get("General.ToastNotification.PreReg.Undo");
    default:
      // Types without a text of their own bring no toast.
      return std::nullopt;
  }
}

}  // namespace

base::Routine PreRegistrationService::Initialize() {
  co_yield needs.SdkReady();
  co_yield Ready(store);
  isInitialized = true;
  LogCheck(fmt::format("InitializePreRegistrationCheck, hasCheckedPreRegistration: {}, platform: {}",
                       TextOf(Data().hasCheckedPreRegistration), engine::App::Platform()));
  // Only the stores of phones know who has pre-registered.
  if (!Data().hasCheckedPreRegistration && engine::App::Platform() != "Android") {
    // Only logged: the flag stays unset, and a later call can still decide.
    LogCheck(fmt::format("InitializePreRegistrationCheck, invalid platform: {}", engine::App::Platform()));
  }
}

void PreRegistrationService::TryMarkHasCheckedPreRegistration(bool isPreRegistrationProduct) {
  LogCheck(fmt::format("TryMarkHasCheckedPreRegistration, hasCheckedPreRegistration: {}, isPreRegistrationProduct: {}",
                       TextOf(Data().hasCheckedPreRegistration), TextOf(isPreRegistrationProduct)));
  if (Data().hasCheckedPreRegistration) return;
  const std::vector<Product>* products = Services::Shop().GetProducts(CatalogGroupId::PQXStorePreRegistration);
  if (isPreRegistrationProduct && products) {
    LogCheck(fmt::format("Grant, products.Count: {}", products->size()));
    UnshownGift gift{.popupType = ui::GenericGrantedRewardsPopupType::PreReg};
    for (const Product& product : *products) Grant(product, gift);
    CreateRewardUnlocks(gift);
    gift.Note();
  }
  // Set last, and also when nothing was granted, so a first call with false settles the matter
  // too.
  ModifyData([](PreRegistrationUserData& data) { data.hasCheckedPreRegistration = true; });
}

void PreRegistrationService::Grant(const Product& product, UnshownGift& gift) {
  const std::vector<CatalogItem>* deliverables = product.GetDeliverables();
  if (!deliverables) return;
  const auto context = rules::ItemTransactionContext::Builder()
                           .TransactionType(static_cast<int32_t>(TransactionType::FreeIAPProduct))
                           .GameFeature(static_cast<int32_t>(GameFeature::FreeIAPProduct))
                           .Details(product.Id)
                           .Build();
  for (const rules::InventoryItem& item : ToInventoryItems(*deliverables)) {
    IInventoryItem* held = Services::Inventory().GetItem(item.Type);
    // A type the inventory does not hold or a negative amount is passed over, and the rest of the
    // product still comes. An amount of 0 is let through.
    if (!held || item.Amount < 0) continue;
    LogCheck("Grant, rewardItem: " + item.ToString());
    gift.items.emplace_back(item);
    held->Add(item.Amount, context);
  }
}

void PreRegistrationService::CreateRewardUnlocks(const UnshownGift& gift) {
  for (const SerializableItemWithQuantity& item : gift.items) {
    const int32_t level = Settings::Gameplay().BoosterAvailableAtLevel(item.type);
    // Only a level not yet passed is worth a reminder: at ordinal 5, an item of level 5 or 7 gets
    // one and an item of level 3 none.
    if (level >= CurrentLevelOrdinal()) Data().rewardUnlocksUserData.push_back({item.type, level});
  }
}

void PreRegistrationService::TryTriggerRewardUnlockNotification(ItemType type) {
  auto& unlocks = Data().rewardUnlocksUserData;
  // Type and level must both match: a record of level 7 is found at ordinal 7, and not at 6.
  const auto due = std::ranges::find(unlocks, PreRegistrationRewardUnlockUserData{type, CurrentLevelOrdinal()});
  if (due == unlocks.end()) return;
  // Removed and saved before the toast, so a restart cannot bring it a second time. A type without
  // a text loses its record as well.
  unlocks.erase(due);
  SavePersistedData();
  if (const auto description = UnlockDescription(type)) {
    Services::ToastNotificationService().Trigger(
        {Localization::Get("General.ToastNotification.PreReg.Title"), description});
  }
}

}  // namespace economy
