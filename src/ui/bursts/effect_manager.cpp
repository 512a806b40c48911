/*
 * Turns a reward into a burst of flying particles and keeps the shown balances in step with it.
 * The public calls pick a kind, a particle count and an end point, then meet in Show, which
 * converts both points to the screen, finds or creates the one effect for that kind and hooks up
 * the sounds. Balance and header changes hang on the returned handle as callbacks, so they happen
 * on arrival and not at launch. The calls share the state in effects: a container that outlives
 * scenes, the instances below it and the registered templates.
 */
#include "ui/bursts/effect_manager.h"

#include <map>

#include "base/numbers.h"
#include "contracts/economy/inventory_service.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/drawing/camera.h"
#include "engine_support/resources/required_resource.h"
#include "engine_support/screen/ui_rects.h"
#include "framework/logging.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/cloud_burst_effect.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"
#include "ui/ui_camera_controller.h"

namespace ui {
namespace {

using namespace engine;
using rules::CurrencyType;

struct Effects {
  // Holds whatever was registered, even for a kind that may not be; GetBurstPath does the
  // filtering.
  std::map<BurstType, std::string> burstRegistry;
  std::map<BurstType, Ref<CloudBurstEffect>> burstInstances;
  std::map<ParticleBurstType, Ref<ParticleEffect>> particleBurstInstances;
  Ref<SceneObject> container;
};

Effects effects;
const ResetHook forgetEffects([] { effects = {}; });

SceneObject& Container() {
  if (!effects.container) {
    effects.container = Assets::Get<Template>("effect_manager")->Instantiate();
    effects.container->SetName("EffectManager");
    effects.container->SurviveSceneLoads();
  }
  return *effects.container;
}

// Fills the caller's map slot on first use. The path is read just while the slot is empty, which
// is why a later registration does not change a kind that was already shown.
template <class Effect>
Effect& InstanceOf(Ref<Effect>& instance, const std::string& path, SceneObject& parent) {
  if (!instance) instance = engine_support::InstantiateResource<Effect>(path, &parent);
  return *instance;
}

// Bursts are drawn on an overlay, whose world is the screen, so they outlast the scene's cameras.
Vec3 OnScreen(Vec3 point) {
  const auto controller = SceneObject::FindFirst<UICameraController>();
  const Ref<Camera> camera = controller ? controller->Camera() : nullptr;
  // A point with z 0 that the camera does not see counts as a screen position already and keeps
  // its x and y. With any other z it is projected whether seen or not.
  const bool isBeforeCamera = camera && (point.z != 0 || camera->Sees(point));
  return {Vec2(isBeforeCamera ? camera->WorldToScreen(point) : point), 0};
}

IBurst Show(BurstType type, int count, Vec3 start, Vec3 end, const CloudBurstGravitateSettings& settings,
            bool showExtraBurst, const std::optional<BurstSounds>& sounds) {
  SceneObject& overlay = Container().FirstBelow<Canvas>()->Owner();
  CloudBurstEffect& effect = InstanceOf(effects.burstInstances[type], EffectManager::GetBurstPath(type), overlay);
  const IBurst burst = effect.ShowBurst(count, OnScreen(start), OnScreen(end), settings, showExtraBurst);
  if (!sounds) return burst;
  // The cue follows the launch, so a burst that throws on a bad count makes no sound.
  sounds->start.Trigger(Container());
  // The sound is copied into the callback because the optional it came from may be gone by the
  // time a particle arrives.
  return burst.OnFirstParticleFinished([sound = sounds->arrival] { sound.Trigger(Container()); });
}

IBurst ShowByAmount(BurstType type, int64_t amount, Vec3 start, Vec3 end, const CloudBurstGravitateSettings& settings,
                    bool showExtraBurst) {
  const int count = EffectManager::GetParticlesAmountForCurrencyAmount(amount);
  return Show(type, count, start, end, settings, showExtraBurst, SoundsOf(type));
}

const CloudBurstGravitateSettings& UsualSettings() {
  return Settings::RewardPresentation().coinBurstSettings;
}

Vec3 CollectionPointOf(CurrencyType type) {
  return EffectManager::CollectionPoint()->GetCollectionPoint(type);
}

// The header that is there now reacts, for as long as it exists.
IBurst WithHeaderEffects(const IBurst& burst, CurrencyType type) {
  const Ref<HeaderController> header = EffectManager::Header();
  const auto vfx = [header, type] { return type == CurrencyType::Coins ? header->CoinsVFX() : header->EnergyVFX(); };
  burst.OnFirstParticleFinished([header, vfx] {
    if (header) UiAnimationsHelper::TriggerVFX(vfx());
  });
  burst.OnParticleFinished([header, type] {
    if (header) UiAnimationsHelper::AnimateBounce(*header->GetTransformFor(type));
  });
  return burst.OnFinished([header, vfx] {
    if (header) UiAnimationsHelper::StopVFX(vfx());
  });
}

rules::IInventoryItem& Coins() {
  return Services::Inventory().GetCoins();
}

// While the coins flew, the shown balance may have caught up by another road; it never passes the real one.
void ShowMoreCoins(int64_t amount) {
  const int64_t owed = static_cast<int64_t>(Coins().RealBalance()) - Coins().VisualizedBalance();
  if (owed > 0) Coins().VisualizedBalanceApplyDelta(base::Low32(std::min(amount, owed)));
}

}  // namespace

// Goes by way of the screen: the point is first projected as for a burst, then carried from there
// onto the rectangle's plane.
Vec3 EffectManager::OnPlaneOf(const UiTransform& rect, Vec3 point) {
  return engine_support::ToWorldPositionFor(engine_support::ScreenPosition::FromEnginePoint(OnScreen(point)), rect);
}

IBurst EffectManager::ShowBurst(rules::Currency currency, Vec3 start, bool showExtraBurst) {
  const int64_t amount = currency.Amount();
  const CurrencyType type = currency.Type();
  // Coins count up by this burst's own amount, so several bursts in flight each bring their part,
  // whereas the other currencies jump to the real balance at the first arrival.
  const auto addCoins = [amount] { ShowMoreCoins(amount); };
  const auto catchUp = [type] { Services::Inventory().Item(type).SyncRealAndVisualizedBalance(); };
  switch (type) {
    case CurrencyType::Coins:
      // The balance callback is attached before the header's effects. It does not depend on the
      // header, so the balance catches up even if the header is destroyed during the flight.
      return WithHeaderEffects(ShowCoinBurst(amount, start, showExtraBurst).OnFirstParticleFinished(addCoins), type);
    case CurrencyType::Energy:
      return WithHeaderEffects(ShowEnergyBurst(amount, start, showExtraBurst).OnFirstParticleFinished(catchUp), type);
    case CurrencyType::Stars:
      return ShowStarBurst(amount, start, showExtraBurst).OnFirstParticleFinished(catchUp);
    case CurrencyType::FreeEntry: {
      // Free entries fly to a collection point that is looked up by item type, and no header
      // effect follows them.
      const Vec3 playButton = CollectionPoint()->GetCollectionPoint(rules::ItemType::FreeEntry);
      return ShowByAmount(BurstType::FreeEntry, amount, start, playButton, UsualSettings(), showExtraBurst)
          .OnFirstParticleFinished(catchUp);
    }
    default:
      throw base::ArgumentOutOfRangeError("currency");
  }
}

IBurst EffectManager::ShowCoinBurst(int64_t amount, Vec3 start, bool showExtraBurst) {
  return ShowCoinBurst(amount, start, CollectionPointOf(CurrencyType::Coins), UsualSettings(), showExtraBurst);
}

IBurst EffectManager::ShowCoinBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                    bool showExtraBurst) {
  return ShowByAmount(BurstType::Coins, amount, start, end, settings, showExtraBurst);
}

IBurst EffectManager::ShowStarBurst(int64_t amount, Vec3 start, bool showExtraBurst) {
  const Vec3 end = CollectionPointOf(CurrencyType::Stars);
  return ShowStarBurst(base::Narrow<int32_t>(amount), start, end, UsualSettings(), showExtraBurst);
}

// The amount is the particle count itself, without the levelling that other kinds get: 30 stars
// fly as 30 particles, while 30 coins fly as 10 + 20 * 40 / 90 = 18.
IBurst EffectManager::ShowStarBurst(int32_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                    bool showExtraBurst) {
  return Show(BurstType::Stars, amount, start, end, settings, showExtraBurst, SoundsOf(BurstType::Stars));
}

IBurst EffectManager::ShowEnergyBurst(int64_t amount, Vec3 start, bool showExtraBurst) {
  const Vec3 end = CollectionPointOf(CurrencyType::Energy);
  return ShowByAmount(BurstType::Energy, amount, start, end, UsualSettings(), showExtraBurst);
}

// The reverse direction: energy leaves the header and flies to the given end. A header must be
// present, since its energy transform gives the start.
IBurst EffectManager::ShowEnergyBurstFromHeader(int64_t amount, Vec3 end, bool showExtraBurst) {
  const Vec3 start = Header()->GetTransformFor(CurrencyType::Energy)->Position();
  return ShowByAmount(BurstType::Energy, amount, start, end, UsualSettings(), showExtraBurst);
}

IBurst EffectManager::ShowBoosterBurst(int64_t amount, Vec3 start, rules::ItemType itemType,
                                       const ICollectionTarget& target, bool showExtraBurst) {
  const BurstType type = GetBoosterBurstType(itemType);
  // A kind without sounds is still shown; the warning is the sole consequence.
  if (!SoundsOf(type)) framework::Log::Warning("No audio for itemType " + base::TextOf(itemType));
  return ShowByAmount(type, amount, start, target.CollectionPosition(), UsualSettings(), showExtraBurst);
}

IBurst EffectManager::ShowStickerTokenBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                            bool showExtraBurst) {
  const int count = GetParticlesAmountForCurrencyAmount(amount);
  // Sticker tokens borrow the coin sounds, so this calls Show directly instead of ShowByAmount,
  // which would look up sounds by the token's own kind.
  return Show(BurstType::StickerTokens, count, start, end, settings, showExtraBurst, SoundsOf(BurstType::Coins));
}

IBurst EffectManager::ShowDailyTasksBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                          bool showExtraBurst) {
  return ShowByAmount(BurstType::DailyTasksTokens, amount, start, end, settings, showExtraBurst);
}

IBurst EffectManager::ShowTreatTrailBurst(int64_t amount, Vec3 start, Vec3 end, const Settings& settings,
                                          bool showExtraBurst) {
  return ShowByAmount(BurstType::TreatTrailTokens, amount, start, end, settings, showExtraBurst);
}

// There is one instance per kind, moved and started again on each call. It sits directly under the
// container and not on the overlay canvas, so the position is used as given, without conversion to
// the screen.
void EffectManager::ShowParticleBurst(ParticleBurstType type, Vec3 position, Quat rotation) {
  ParticleEffect& effect =
      InstanceOf(effects.particleBurstInstances[type], std::string(ShippedTemplateOf(type)), Container());
  effect.Place().SetPosition(position);
  effect.Place().SetRotation(rotation);
  effect.Execute();
}

// Maps an amount to a count in straight pieces: up to 10 one to one, 10 to 100 onto 10 to 50, 100
// to 1000 onto 50 to 200, and flat above. 55 gives 10 + 45 * 40 / 90 = 30, and 550 gives 50 + 450
// * 150 / 900 = 125. Zero and negative amounts pass through unchanged, so a bad amount stays bad
// for the burst to reject.
int EffectManager::GetParticlesAmountForCurrencyAmount(int64_t amount) {
  if (amount > 1000) return 200;
  // Large amounts have already returned, so just the lower end needs clamping before the cast to
  // int.
  const auto small = static_cast<int>(std::max<int64_t>(amount, INT32_MIN));
  if (small > 100) return 50 + (small - 100) * 150 / 900;
  return small >= 10 ? 10 + (small - 10) * 40 / 90 : small;
}

void EffectManager::RegisterBurst(BurstType type, std::string key) {
  effects.burstRegistry[type] = std::move(key);
}

void EffectManager::UnRegisterBurst(BurstType type) {
  effects.burstRegistry.erase(type);
}

std::string EffectManager::GetBurstPath(BurstType type) {
  const auto registered = effects.burstRegistry.find(type);
  if (CanBeRegistered(type) && registered != effects.burstRegistry.end()) return registered->second;
  return std::string(ShippedTemplateOf(type));
}

void EffectManager::Destroy() {
  if (!effects.container) return;
  effects.container->SetActive(false);
  effects.container->Destroy();
  // Dropping the references together with the container lets the next burst build everything anew.
  effects = {};
}

Ref<HeaderController> EffectManager::Header() {
  const auto scene = SceneObject::FindFirst<ISceneWithHeader>();
  // A scene root's answer is final, even when it is null; the search through the world happens
  // just without a root.
  return scene ? scene->Header() : SceneObject::FindFirst<HeaderController>();
}

Ref<CollectionPointController> EffectManager::CollectionPoint() {
  const auto scene = SceneObject::FindFirst<ISceneWithHeader>();
  return scene ? scene->CollectionPoint() : SceneObject::FindFirst<CollectionPointController>();
}

IBurst CoinBurstHelper::GiveCoinsWithBurstToCustomCoinsView(int64_t amount, Vec3 start, Ref<CurrencyView> coinsView,
                                                            const rules::ItemTransactionContext& context) {
  // Checked before crediting, so a bad amount leaves the balance untouched.
  if (amount < 1) throw base::ArgumentError("amount", "Bad amount: " + std::to_string(amount));
  Coins().RealBalanceAdd(amount, context);
  return ShowBurstToCustomCoinsView(amount, start, std::move(coinsView));
}

IBurst CoinBurstHelper::ShowBurstToCustomCoinsView(int64_t amount, Vec3 start, Ref<CurrencyView> coinsView) {
  const IBurst burst =
      EffectManager::ShowCoinBurst(amount, start, coinsView->GetBurstCollectionPoint(), UsualSettings(), true);
  // Paired with the single UnblockOnce in the finish callback.
  coinsView->BlockOnce();
  // The division rounds down and the finish makes up the rest: 40 coins fly as 23 particles worth
  // 1 each, so 23 are counted in flight and the last 17 appear at the end.
  burst.OnParticleFinished([coinsView, amountPerParticle = amount / burst.TotalParticlesCount()] {
    Coins().VisualizedBalanceAdd(amountPerParticle);
    // The balance is advanced before this check, so it stays right even when the view has been
    // destroyed.
    if (!coinsView) return;
    UpdateCoinsAmount(*coinsView, Coins().VisualizedBalance());
    UiAnimationsHelper::AnimateBounce(coinsView->Place());
  });
  return burst.OnFinished([coinsView, amount] {
    Coins().SyncRealAndVisualizedBalance();
    if (!coinsView) return;
    coinsView->UnblockOnce();
    UpdateCoinsAmount(*coinsView, Coins().VisualizedBalance());
    coinsView->ShowNotification(amount);
  });
}

void CoinBurstHelper::UpdateCoinsAmount(CurrencyView& coinsView, int64_t amount) {
  coinsView.SetAmount(amount);
}

}  // namespace ui
