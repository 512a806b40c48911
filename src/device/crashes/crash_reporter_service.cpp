/*
 * Adds the state of the game to the reports of the error clients, and links the crash reporter
 * with the SDK. The start routine waits for the SDK's service, subscribes the collector of
 * attributes to the clients, forwards the SDK's breadcrumbs and then asks for one crash file to be
 * sent. The collector runs anew for each report and guards each value it asks for, so one that
 * fails doesn't cost the report. All subscriptions go into one container, which Dispose empties.
 */
#include "contracts/device/crash_reporter_service.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "device/crashes/crash_attribute.h"
#include "device/crashes/crash_reporter.h"
#include "device/crashes/error_clients.h"
#include "engine/core/time.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/build_flags.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "player_data/experiments/ab_test_service.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/crash_reporter.h"
#include "telemetry/tracking_facts.h"
#include "ui/localization/localization_service.h"
#include "ui/popups/popup_manager.h"

namespace device {
namespace {

using base::TextOf;

// Gives an attribute the common prefix: "LevelIndex" becomes "corvel.LevelIndex".
std::string KeyOf(std::string_view name) {
  return "corvel." + std::string(name);
}

std::string CurrentArea() {
  return Services::TrackingFacts().AreaName(Services::TrackingFacts().AreaIndex());
}

std::string ActivePopups() {
  std::vector<std::string> names;
  for (const auto& popup : ui::PopupManager::Instance().ActivePopups()) {
    // On a reference to a polymorphic object typeid yields the class of the object itself, so the
    // names are those of the actual popups and not "Component".
    const engine::Component& root = *popup;
    names.push_back(base::NameOf(typeid(root)));
  }
  return base::Join(names, ",");
}

// Holds functions and not values, since the numbers must be those of the moment of the report.
// They use services, so they may run only after the global context is initialized.
const CrashAttribute attributesOfTheGame[] = {
    {"LevelOrdinal", [] { return TextOf(Services::LevelProgression().LevelOrdinal()); }},
    {"LevelIndex", [] { return TextOf(Services::LevelProgression().LevelIndex()); }},
    {"CurrentArea", CurrentArea},
    {"RealtimeSinceStartup", [] { return TextOf(engine::Time::RealNow()); }},
    {"ActivePopups", ActivePopups},
    {"EnergyAmount", [] { return TextOf(Services::Inventory().GetEnergyRealBalance()); }},
    {"StarsAmount", [] { return TextOf(Services::Inventory().GetStarsRealBalance()); }},
    {"CoinsAmount", [] { return TextOf(Services::Inventory().GetCoinsRealBalance()); }},
    {"UserPreferredLocale", [] { return Services::GetService<ui::LocalizationService>().UserPreferredLocale(); }},
    {"SelectedLocale", [] { return Services::GetService<ui::LocalizationService>().SelectedLocale(); }},
    {"IsQuillant", [] { return TextOf(framework::BuildFlags::IsQuillant); }},
};

// Runs while a report is being built, where an escaping exception would stop the report before it
// is written. A failed value becomes "ERROR" and the next attribute is still tried.
void SetGuarded(base::JsonValue& attributes, std::string_view name, const std::function<std::string()>& value) {
  try {
    attributes.Set(KeyOf(name), value());
  } catch (...) {
    // Leaves a breadcrumb and not a logged exception, which would itself be reported and lead back
    // here. Without a reporter the failure shows only in the attribute.
    if (const auto reporter = CrashReporter::Current()) {
      reporter->Provider().LogBreadcrumb(
          fmt::format("Failed to get {} for Fellmark {}", name, base::FullText(std::current_exception())));
    }
    attributes.Set(KeyOf(name), "ERROR");
  }
}

// Without the test service there are no such attributes. An experiment called A is stored under
// "corvel.Experiment.A".
void CollectExperiments(base::JsonValue& attributes) {
  const auto* experiments = Services::TryGetService<player_data::IABTestService>();
  if (!experiments) return;
  for (const std::string& name : experiments->Experiments()) {
    SetGuarded(attributes, "Experiment." + name, [&] { return TextOf(experiments->Case(name)); });
  }
}

void CollectCrashAttributes(base::JsonValue& attributes) {
  // Asked for ahead of the check below, so that even a report from an early start has it or
  // "ERROR".
  SetGuarded(attributes, "CountryCode", [] { return Services::DeviceInfoService().GetCountryCode(); });
  const framework::IContext* context = framework::GlobalContext::TryGet();
  const bool isReady = context && context->IsInitialized();
  // Written in both cases, so that a reader can tell why the game's attributes are absent.
  attributes.Set(KeyOf("GlobalContextIsInitialized"), TextOf(isReady));
  if (!isReady) return;
  for (const CrashAttribute* attribute : CrashAttribute::All())
    SetGuarded(attributes, attribute->key, attribute->value);
  CollectExperiments(attributes);
}

// Tells the error clients about the game, passes the SDK's breadcrumbs on, and sends one crash file at each start.
class YstraCrashReporterService final : public ICrashReporterService,
                                        public framework::StartingService,
                                        public virtual base::IDisposable {
 public:
  // Reaches the clients that exist at the time of the call. They keep the value for their later
  // reports.
  void SetCrashReportAttribute(std::string_view key, std::string_view value) override {
    for (const auto& client : ErrorClient::All()) client->SetAttribute(KeyOf(key), value);
  }
  // The error clients outlast a restart in place. A collector left subscribed would run a second
  // time for each report after the next start.
  void Dispose() override { subscriptions.Dispose(); }

 private:
  base::Routine Start() override;
  void PassBreadcrumbsTo(const std::weak_ptr<CrashReporter>& reporter);

  framework::CompositeDisposable subscriptions;
};

base::Routine YstraCrashReporterService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService>();
  // Comes before the check for a reporter, because the error clients need their attributes even
  // when there is none.
  for (const auto& client : ErrorClient::All()) subscriptions += client->BeforeSend.Subscribe(&CollectCrashAttributes);
  const std::shared_ptr<CrashReporter> reporter = CrashReporter::Current();
  if (!reporter) co_return;
  PassBreadcrumbsTo(reporter);
  // Passes an empty callback, as the result isn't used here.
  reporter->SendCrashes({}, 1);
}

void YstraCrashReporterService::PassBreadcrumbsTo(const std::weak_ptr<CrashReporter>& reporter) {
  sdk::IBreadcrumb* module = Services::GetService<sdk::IYstraService>().Sdk().Breadcrumb();
  if (!module) return;
  // Holds the reporter weakly, so the subscription doesn't keep it alive. Messages that come after
  // its end are dropped, and a null text becomes an empty breadcrumb.
  const auto pass = [reporter](const native::Text& message) {
    if (const auto living = reporter.lock()) living->Provider().LogBreadcrumb(message.value_or(""));
  };
  sdk::NativeAllocationsHandler handler;
  const int64_t id = module->Subscribe(pass, handler);
  // Unsubscribes first and releases the callback afterwards, so that the SDK has no subscription
  // left to a callback that is gone. The lambda is mutable because Dispose changes the captured
  // handler.
  subscriptions += base::Subscription([module, id, handler]() mutable {
    module->Unsubscribe(id);
    handler.Dispose();
  });
}

const framework::ServiceGroup services("device/crash_reports", [](framework::Registration& game) {
  game.Add<ICrashReporterService, YstraCrashReporterService>();
});

}  // namespace
}  // namespace device
