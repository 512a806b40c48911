#pragma once

#include <functional>
#include <optional>

#include "base/registry.h"
#include "board/mat/hud_views.h"
#include "contracts/session/level_views.h"
#include "framework/events/event_buffer.h"
#include "hud/counters/value_display.h"
#include "rules/events/simulator_events.h"
#include "ui/controls/ui_control.h"

namespace board {
class MatController;
}
namespace ui {
class StateRoot;
}

namespace hud {

// The counters for what the level has paid so far: coins, stars, and those of the features. A change that comes
// in the frame of a completed streak is left to the streak's bursts.
// Fields: matController, displayContainer, featureDisplayContainer, coinDisplayTemplet, starDisplayTemplet,
// featureDisplayTemplet, root.
class CoreUIRewardView final : public ui::UiControl, public board::ILevelCoinsView, public session::ILevelView {
 public:
  static void Describe(base::Describing<CoreUIRewardView>& type);

  // Both are absent before the game has started, and in a level that pays none.
  engine::Ref<CoreUIValueDisplay> GetCoinsDisplay() const { return coinDisplay; }
  engine::Ref<CoreUIValueDisplay> GetStarsDisplay() const { return starDisplay; }
  // What the two will show once every burst has landed.
  int64_t EarnedCoins() const { return earnedCoins; }
  int32_t EarnedStars() const { return earnedStars; }
  void UpdateCurrencyFromCache();

  // A counter at the end of the features' row, with the level's multiplier. A view of another kind goes under the
  // container; its state root is set to Compact when the row gets crowded, and it should then be some 116 wide.
  engine::Ref<CoreUIValueDisplay> AddFeatureDisplay(engine::Ref<engine::Sprite> icon);
  engine::SceneObject& FeatureDisplayContainer() const { return *featureDisplayContainer; }

  void SetIgnoreEvents(bool ignore) override { ignoreEvents = ignore; }
  void ProcessBufferedEvents() override { eventBuffer->ProcessBufferedEvents(); }
  bool CoinDisplayReady() const override { return coinDisplay != nullptr; }
  engine::Vec3 CoinDestinationWorldPosition() const override { return coinDisplay->DestinationWorldPosition(); }
  void CountCoinsTo(int64_t coins) override;
  engine::Transform& CoinDisplayRect() const override { return coinDisplay->Place(); }
  engine::Ref<engine::SceneObject> CoinDisplayVfx() const override { return coinDisplay->Vfx(); }

  void OnLevelWon() override { isLevelWon = true; }
  bool IsPresentingRewards() const override { return IsEffective() && showingFinalSum.IsPlaying(); }

 private:
  void OnCreated() override;
  void OnLateUpdate(float seconds) override;
  void OnDestroyed() override { eventBuffer.reset(); }
  void OnStateChanged(const rules::SimulatorStateChangedEvent& event);
  engine::Ref<CoreUIValueDisplay> AddDisplay(const engine::Ref<CoreUIValueDisplay>& templet,
                                             const engine::Ref<engine::SceneObject>& container);
  void AddCoinDisplay();
  void AddStarDisplay();
  void ShowStarsOfAWin();

  engine::Ref<board::MatController> matController;
  engine::Ref<engine::SceneObject> displayContainer;
  engine::Ref<engine::SceneObject> featureDisplayContainer;
  engine::Ref<CoreUIValueDisplay> coinDisplayTemplet;
  engine::Ref<CoreUIValueDisplay> starDisplayTemplet;
  engine::Ref<CoreUIValueDisplay> featureDisplayTemplet;
  engine::Ref<ui::StateRoot> root;

  engine::Ref<CoreUIValueDisplay> coinDisplay;
  engine::Ref<CoreUIValueDisplay> starDisplay;
  std::optional<framework::EventBuffer> eventBuffer;
  engine::Tween showingFinalSum;
  int64_t earnedCoins = 0;
  int32_t earnedStars = 0;
  int32_t multiplier = 1;
  bool hasDisplays = false;
  bool hasStreakJustCompleted = false;
  bool ignoreEvents = false;
  bool isLevelWon = false;
};

// How a feature gets a counter in the levels in which it takes part. Lower numbers come first. At namespace level:
//
//   const hud::FeatureCounterHook counter(10, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
//     if (const auto quest = mat.GetModule<QuestModuleController>()) quest->CountIn(counters.AddFeatureDisplay(icon));
//   });
struct FeatureCounterHook : base::Registry<FeatureCounterHook> {
  using AddCounter = std::function<void(CoreUIRewardView&, board::MatController&)>;

  FeatureCounterHook(int order, AddCounter addCounter, base::Origin origin = base::Origin::current())
      : Registry(origin), order(order), addCounter(std::move(addCounter)) {}

  int order;
  AddCounter addCounter;
};

}  // namespace hud
