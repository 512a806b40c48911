#pragma once

#include "app/testing/scripted_player.h"
#include "contracts/economy/shop_service.h"

namespace shop {

// With the featured pack, and with the special offer in its place.
inline const base::DateTime plainDay = base::DateTime::Utc(2026, 1, 6, 12);
inline const base::DateTime saleDay = base::DateTime::Utc(2026, 1, 10, 12);

// Until the store has named its prices. Nothing can be bought before.
void WaitForTheStore();
// Taps the rewards popup of a purchase away.
void CollectThePurchase();
// The same from the store's sheet on.
void PayAndCollect();

template <class Player>
class ShopVisit : public Player {
 public:
  void ArriveAtHome(int32_t level, base::DateTime day = plainDay) {
    this->StartAtHome(level, {.features = {"shop"}, .date = day, .coins = 1000});
    WaitForTheStore();
  }

  void EnterTheShop(int32_t level, base::DateTime day = plainDay) {
    ArriveAtHome(level, day);
    Player::Tap("ShopButton");
    Player::Run(1);
  }
};

using Shopper = ShopVisit<app::ScriptedPlayer>;

}  // namespace shop
