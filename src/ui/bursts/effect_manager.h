#pragma once

#include <string>

#include "rules/economy/currency.h"
#include "rules/economy/item_transaction_context.h"
#include "ui/bursts/burst.h"
#include "ui/bursts/burst_type.h"
#include "ui/header/collection_points.h"

namespace ui {

class CurrencyView;
class HeaderController;

// Shows rewards flying to where they are kept, above everything else. Positions are those of things on a canvas, as
// the scene's UI camera sees them, or as they lie on an overlay. An amount below 1 is an argument-out-of-range error.
struct EffectManager {
  using Vec3 = engine::Vec3;
  using Settings = CloudBurstGravitateSettings;

  // A currency that was credited before: the shown balance follows when the first particle arrives.
  static IBurst ShowBurst(rules::Currency currency, Vec3 start, bool showExtraBurst = false);

  // These leave the balances alone. Without an end they fly to the scene's collection point.
  static IBurst ShowCoinBurst(int64_t amount, Vec3 start, bool showExtraBurst = false);
  static IBurst ShowCoinBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                              bool showExtraBurst = false);
  static IBurst ShowStarBurst(int64_t amount, Vec3 start, bool showExtraBurst = false);
  static IBurst ShowStarBurst(int32_t amount, Vec3 start, Vec3 end, const Settings& settings,
                              bool showExtraBurst = false);
  static IBurst ShowEnergyBurst(int64_t amount, Vec3 start, bool showExtraBurst = false);
  static IBurst ShowEnergyBurstFromHeader(int64_t amount, Vec3 end, bool showExtraBurst = false);
  static IBurst ShowBoosterBurst(int64_t amount, Vec3 start, rules::ItemType itemType, const ICollectionTarget& target,
                                 bool showExtraBurst = false);
  static IBurst ShowStickerTokenBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                      bool showExtraBurst = false);
  static IBurst ShowDailyTasksBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                    bool showExtraBurst = false);
  static IBurst ShowTreatTrailBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                    bool showExtraBurst = false);
  // In the world, on the board.
  static void ShowParticleBurst(ParticleBurstType type, Vec3 position, engine::Quat rotation);

  // Such a position, on the plane of a rectangle that may be on another canvas.
  static Vec3 OnPlaneOf(const engine::UiTransform& rect, Vec3 point);
  static int GetParticlesAmountForCurrencyAmount(int64_t amount);

  // A feature's own template for a kind, heeded until the kind is first shown.
  static void RegisterBurst(BurstType type, std::string key);
  static void UnRegisterBurst(BurstType type);
  static std::string GetBurstPath(BurstType type);
  // For a restart: ends every burst silently and, if any was ever shown, forgets what was registered.
  static void Destroy();

  // Those of the scene's root; without a root, the first that stand in the world.
  static engine::Ref<HeaderController> Header();
  static engine::Ref<CollectionPointController> CollectionPoint();
};

struct CoinBurstHelper {
  // Credits the coins, and counts them into the view as they land.
  static IBurst GiveCoinsWithBurstToCustomCoinsView(int64_t amount, engine::Vec3 start,
                                                    engine::Ref<CurrencyView> coinsView,
                                                    const rules::ItemTransactionContext& context);
  // The same for coins that were credited before.
  static IBurst ShowBurstToCustomCoinsView(int64_t amount, engine::Vec3 start, engine::Ref<CurrencyView> coinsView);
  static void UpdateCoinsAmount(CurrencyView& coinsView, int64_t amount);
};

}  // namespace ui
