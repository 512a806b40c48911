/*
 * Offers two aids for trying out the hunt: a console command group and a text view of the current
 * state. The commands write straight into the shared settings or call the service, so their effect
 * reaches whatever else reads those settings. The view rebuilds its report on every update. The
 * two meet in IsDebugViewEnabled: the toggle flips it and creates the view, and the view destroys
 * itself once it finds the flag off.
 */
#include <fmt/core.h>

#include "base/text.h"
#include "base/type.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "features/troll_hunt/troll_service.h"
#include "framework/console/command_set.h"
#include "ui/formatting/time_format.h"

namespace troll_hunt {
namespace {

// Works for whatever type base::TextOf accepts, and ends with a line break so that lines can
// simply be joined.
template <class Value>
std::string Line(std::string_view name, const Value& value) {
  return fmt::format("{0}: {1}\n", name, base::TextOf(value));
}

std::string Heading(std::string_view name) {
  return fmt::format("<b><size=32>{}</size></b>\n", name);
}

std::string EventLines(const CatchTheTrollService& troll) {
  std::string lines = fmt::format("CurrentEventState: {}\n", troll.IsEventActive() ? "Active" : "Inactive");
  lines += Line("CurrentHuntState", troll.CurrentHuntState());
  // Without an active event the two remaining times are left out, and only the states are shown.
  if (!troll.IsEventActive()) return lines;
  const auto localized = [](base::TimeSpan span) { return ui::TimeSpanUtilities::LocalizeAsRemainingTime(span).Value; };
  return lines + fmt::format("Remaining: {}\nCurrentHuntRemainingTime: {}\n", localized(troll.TimeLeft()),
                             localized(troll.CurrentHuntRemainingTime()));
}

std::string HuntLines(const CatchTheTrollHuntUserData& hunt) {
  // An id of 0 stands for no hunt, here and in the choice of tier in OnUpdate.
  if (hunt.currentId == 0) return "<i>No currentHuntUserData</i>\n";
  std::string lines = Line("CurrentId", hunt.currentId);
  lines += Line("TargetDistance", hunt.targetDistance);
  lines += Line("TargetDistanceLeft", hunt.targetDistanceLeft);
  lines += Line("ActivationDateTime", hunt.activationDateTime.Value());
  lines += Line("ActivationTotalTime", Services::CatchTheTroll().CurrentHuntTotalTime());
  lines += Line("DeactivationDateTime", hunt.deactivationDateTime.Value());
  return lines + Line("HasSeenActivation", hunt.hasSeenActivation);
}

// Takes null for no tier. Neither ending has a line break, since this is the last part of the
// report.
std::string TierLines(const CatchTheTrollTierSettings* tier) {
  if (!tier) return "<i>No currentHuntTierSettings</i>";
  return Line("MinDistance", tier->minDistance) + Line("MaxDistance", tier->maxDistance) +
         fmt::format("Rewards.Count: {}", tier->rewards.size());
}

}  // namespace

// The state of the hunt, over every scene, for as long as the settings ask for it.
class CatchTheTrollDebugView final : public engine::Component {
 public:
  static void Describe(base::Describing<CatchTheTrollDebugView>& type) { type.FIELD(report); }

 private:
  void OnCreated() override { Owner().SurviveSceneLoads(); }

  void OnUpdate(float /*seconds*/) override {
    // The service may be absent while the view lives on across scenes, so it is asked for anew
    // each time and never kept.
    const auto* troll = Services::TryGetService<CatchTheTrollService>();
    if (!troll || !Settings::CatchTheTroll().IsDebugViewEnabled) return Owner().Destroy();
    // A copy, so all lines of one report describe the same hunt.
    const CatchTheTrollHuntUserData hunt = troll->Hunt();
    // The tier belongs to the full distance of the hunt. The distance left shrinks with the wins
    // and could match another tier.
    const auto* tier = hunt.currentId == 0 ? nullptr : Settings::CatchTheTroll().TierFor(hunt.targetDistance);
    report->SetText(Heading("Event") + EventLines(*troll) + Heading("currentHuntUserData") + HuntLines(hunt) + "\n" +
                    Heading("currentHuntTierSettings") + TierLines(tier));
  }

  engine::Ref<engine::Label> report;
};
COMPONENT(CatchTheTrollDebugView);

namespace {

// The settings are changed before the event is forgotten, so what the service works out afterwards
// rests on the new schedule.
void StartNewEvent() {
  Settings::CatchTheTroll().isFeatureEnabled = true;
  Settings::CatchTheTroll().schedule = kit::EachDayButYesterday();
  Services::CatchTheTroll().ForgetEvent();
}

// Only clears the way by making the chance certain and both waits zero. Starting a hunt still
// takes a win or the Try New Activation button.
void RemoveActivationConstraints() {
  CatchTheTrollSettings& settings = Settings::CatchTheTroll();
  settings.randomSpawnChancePercentage = 100;
  settings.cooldownTimeInMinutes = 0;
  settings.sessionInitialTimeInMinutes = 0;
}

void ChangeTimerMultiplier(int32_t change) {
  int32_t& seconds = Settings::CatchTheTroll().timerMultiplierInSeconds;
  // Never falls below one second: at 1, a decrease gives 0 and is raised back to 1.
  seconds = std::max(seconds + change, 1);
}

void ToggleDebugView() {
  bool& isEnabled = Settings::CatchTheTroll().IsDebugViewEnabled;
  isEnabled = !isEnabled;
  // Switching off needs no more than the flag, as the view removes itself at its next update. When
  // switching on, a view that is still there is reused, so two never lie over each other.
  if (!isEnabled || engine::SceneObject::FindFirst<CatchTheTrollDebugView>()) return;
  engine_support::InstantiateResource<CatchTheTrollDebugView>("troll_hunt/troll_debug_view", nullptr);
}

// The services are looked up when a button is pressed, not when the list is built, so registering
// does not need a running hunt service.
const framework::CommandSet cheats("CatchTheTrollCheats", framework::CommandScope::Everywhere, [](auto& add) {
  add.Group("Troll Hunt");
  add.Button("Start New Event", &StartNewEvent);
  add.Button("Try New Activation", [] { Services::CatchTheTroll().TryNewHuntActivation(); });
  add.Button("Remove Activation Constraints", &RemoveActivationConstraints);
  add.Button("Increase Timer Multiplier", [] { ChangeTimerMultiplier(1); });
  add.Button("Decrease Timer Multiplier", [] { ChangeTimerMultiplier(-1); });
  add.Button("Toggle Debug View", &ToggleDebugView).ClosesConsole();
});

}  // namespace
}  // namespace troll_hunt
