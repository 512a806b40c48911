// The jar of free coins, where the settings put it in the chest's place.

#include <algorithm>

#include "contracts/rewards/coin_refill_service.h"
#include "telemetry/details.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_builder.h"
#include "tutorials/meta_tutorial.h"
#include "ui/coin_refill/coin_refill_widget.h"

namespace tutorials {
namespace {

using base::Routine;
using telemetry::GuiPlace;
using telemetry::TrackingBuilder;

class CoinJarTutorial : public MetaTutorial {
 protected:
  // Its ads stay away until the lesson ends.
  Routine TakeOverTheJar() {
    co_yield WaitForAQuietHome();
    MarkAsCompleted();
    jar = Home()->Find<ui::CoinRefillWidget>(HomePlace::CoinRefill);
    if (!jar) co_yield End();
    jar->SetAdsEnabled(false);
    AtTheEnd([jar = jar] {
      if (jar) jar->SetAdsEnabled(true);
    });
  }

  Routine Claim(std::string_view key, std::string details) {
    constexpr float scale = 2.3f;
    telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::CoinRefillTutorial, details);
    // The jar locks its button as soon as it pays, which may be before the click is over. It may be empty by now, and
    // fill while the text is read.
    const std::function<bool()> hasPaid = [most = 0]() mutable {
      const int32_t coins = Services::CoinRefillService().Coins();
      most = std::max(most, coins);
      return coins < most;
    };
    co_yield Say(key, NextToHostRight).At(jar, scale).Or(base::Until(hasPaid)).UntilClick(jar->Button());
    TrackingBuilder claim;
    claim.WithProperty("tutorial", "true");
    claim.WithProperty("seconds_left", telemetry::WholeSeconds(Services::CoinRefillService().RemainingTime()));
    telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CoinRefillTutorial,
                                   telemetry::GuiElement::FreeCoinsRewardButton, claim.ToString());
  }

  engine::Ref<ui::CoinRefillWidget> jar;
};

class CoinRefillTutorial final : public CoinJarTutorial {
 public:
  static bool ShouldRun() { return Services::CoinRefillService().Unlocked(); }

 private:
  Routine Flow() override {
    Services::CoinRefillService().SetFull();
    co_yield TakeOverTheJar();
    jar->RefreshCoins();
    // The backend knows the step by this spelling.
    co_yield Claim("Tutorials.Meta.CoinRefill.Text1", Details(1, "fist_claim"));
    co_yield engine_support::WaitForTicks(10);
    Services::CoinRefillService().SetTimer(base::TimeSpan::FromSeconds(3));
    jar->EnableButtonInteraction();
    co_yield Claim("Tutorials.Meta.CoinRefill.Text3", Details(3, "second_claim"));
  }

  static std::string Details(int64_t stepId, std::string_view step) {
    TrackingBuilder details;
    details.WithProperty("feature", "widget_tutorial").WithProperty("step_id", stepId).WithProperty("step", step);
    return details.ToString();
  }
};

class CoinRefillReminderTutorial final : public CoinJarTutorial {
 public:
  static bool ShouldRun() {
    return Services::CoinRefillService().Unlocked() &&
           Services::Tutorials().HasFinishedTutorial(base::NameOf<CoinRefillTutorial>()) && WidgetTimerIsInInterval();
  }

 private:
  static bool WidgetTimerIsInInterval() {
    constexpr int64_t fromSeconds = 20 * 60;
    constexpr int64_t untilSeconds = 2 * 60 * 60;
    const auto& targets = Settings::CoinRefillServiceSettings().refillTargets;
    if (targets.empty()) return false;
    const int64_t elapsed =
        targets.back().targetMinute * 60 - telemetry::WholeSeconds(Services::CoinRefillService().RemainingTime());
    return elapsed >= fromSeconds && elapsed <= untilSeconds;
  }

  Routine Flow() override {
    co_yield TakeOverTheJar();
    co_yield Claim("Tutorials.Meta.CoinRefill.Text4",
                   TrackingBuilder().WithProperty("feature", "widget_tutorial_reminder").ToString());
  }
};

const Lesson<CoinRefillTutorial> refill;
const Lesson<CoinRefillReminderTutorial> reminder;

}  // namespace
}  // namespace tutorials
