/*
 * Sets up gallery scenes with a header, a coin balance and a refill widget, so that coin bursts
 * and the full refill state can be looked at without the game. The world's constructor prepares
 * the services and the header, then each scene adds its widget.
 */
#include "contracts/audio/testing/heard_cues.h"
#include "contracts/economy/testing/test_inventory.h"
#include "contracts/rewards/testing/test_coin_refill.h"
#include "engine/animation/tween.h"
#include "engine/drawing/screen.h"
#include "engine/testing/gallery.h"
#include "ui/bursts/effect_manager.h"
#include "ui/header/header_controller.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

struct HeaderWorld : UiWorld {
  HeaderWorld() {
    audio::HeardCues::AddTo(context);
    context.Add<economy::IInventoryService, economy::TestInventory>().GetCoins().SetBalance(12480, nullptr);
    Build("Header : kit/header", town)->Get<HeaderController>()->Init(context);
  }

  // The start is worked out at once, as a fraction of the screen's width at 0.4 of its height;
  // just the launch waits.
  static void BurstAfter(float seconds, float across) {
    const engine::Vec3 start(engine::Screen::Size() * engine::Vec2(across, 0.4f), 0);
    engine::Tweens::After(seconds, [start] { EffectManager::ShowBurst(rules::Coins{60}, start, true); });
  }

  engine::Ref<engine::SceneObject> town = ShowTown();
  rewards::TestCoinRefill& refill = context.Add<rewards::ICoinRefillService, rewards::TestCoinRefill>();
};

GALLERY(HeaderWorld, coin_bursts) {
  Build("Refill : coin_refill_widget anchor=0,0 at=220,190", town);
  BurstAfter(0, 0.4f);
  BurstAfter(0.8f, 0.7f);
}

GALLERY(HeaderWorld, coin_refill_full) {
  refill.SetFull();
  Build("Refill : coin_refill_widget anchor=0,0 at=220,190", town);
}

}  // namespace
}  // namespace ui
