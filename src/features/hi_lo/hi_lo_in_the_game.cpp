// Where hi-lo shows itself in the rest of the game.

#include "base/json_text.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/economy/inventory_service.h"
#include "device/reminders/reminder.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/registry.h"
#include "features/hi_lo/hi_lo_scene.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/play/stake_icon.h"

namespace hi_lo {

// The home button of hi-lo. It has a look only while the event is active, showing the time left
// and the token count, and a press asks the service to load the event.
class VuDaZuzuroButtonView final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    if (!Services::HiLo().IsActive()) return {};
    // The count is the visualized balance, which is a separate figure from the real one that
    // SpendAllTokens removes.
    return Look{.timeLeft = Services::HiLo().TimeLeft(),
                .count = Services::Inventory().Item(rules::ItemType::VuDaZuzuroTokens).VisualizedBalance()};
  }

  base::OptionalText TrackingDetails() const override {
    const int32_t round = Services::HiLo().CurrentTierUserData().CurrentRound();
    return base::JsonObjectBuilder().Add("badge", "false").Add("current_round", round).ToString();
  }

  void OnPressed() override { Services::HiLo().TryLoadCurrentEvent(); }
};
COMPONENT(VuDaZuzuroButtonView);

namespace {

using economy::RewardType;
using economy::TransactionContext;

constexpr int32_t TokensAmountDefaultValue = 10;

const framework::ServiceGroup services("hi_lo", [](framework::Registration& game) {
  game.Add<VuDaZuzuroService>(game.Saved<VuDaZuzuroUserData>(), Settings::VuDaZuzuroSettings(),
                              game.Get<base::ITimeProvider>());
});

const kit::HomeWidget button(kit::HomePlace::HiLo, "hi_lo/hi_lo_button");

// While the event is inactive there is no reward type to give, so no hi-lo icon is offered.
const rewards::StakeIcon icon(rewards::StakeIconOrder::HiLo, []() -> std::optional<RewardType> {
  return Services::HiLo().IsActive() ? std::optional(RewardType::VuDaZuzuroTokens) : std::nullopt;
});

const device::Reminder reminder(device::ReminderOrder::HiLo, [](device::IReminderPlan& plan) {
  const VuDaZuzuroService& game = Services::HiLo();
  // Planned for any player who has unlocked the game, active event or not; the plan is told which
  // of the two applies.
  if (game.IsUnlocked()) kit::PlanReminder(plan, "LocalNotifications.Events.HiLo", game.Schedule(), game.IsActive());
});

const devtools::PlayModeSwitch preset(210, [](const devtools::CustomPlayModeSettings& wanted) {
  Settings::VuDaZuzuroSettings().IsAutomaticStartPopupOpeningDisabled = wanted.disableHiLoAutoStart;
});

// The settings are changed first, so that the tick after ForgetEvent already works with the new
// schedule. They are changed in place and stay so after the cheat.
void TryStartNewEvent() {
  VuDaZuzuroSettings& settings = Settings::VuDaZuzuroSettings();
  settings.isFeatureEnabled = true;
  settings.scheduleConfig = kit::EachDayButYesterday();
  Services::HiLo().ForgetEvent();
  Services::HiLo().Tick();
}

void TryMarkCurrentTierAsComplete() {
  if (!Services::HiLo().IsActive()) return;
  Services::HiLo().MarkTierAsComplete();
  // A row on the screen would be that of the tier before.
  if (engine::SceneObject::FindFirst<VuDaZuzuroSceneRoot>()) Services::HiLo().LoadCurrentEvent();
}

void TryMarkMilestoneAsComplete() {
  const auto scene = engine::SceneObject::FindFirst<VuDaZuzuroSceneRoot>();
  if (!scene || !scene->IsReady()) return;
  const RowInPlay& row = scene->CurrentRow();
  // Does nothing at the last card of a row: with 5 cards to guess and `current` at 4, 4 + 1 equals
  // 5.
  if (row.current + 1 == row.CardsToGuess()) return;
  // The cards come from the row on the screen, so they are handed over before the event is loaded
  // anew.
  Services::HiLo().MarkMilestoneAsComplete(row.cards);
  Services::HiLo().LoadCurrentEvent();
}

void TryAddTokens() {
  // Tokens are added only during an active event, whereas SpendAllTokens works at any time.
  if (!Services::HiLo().IsActive()) return;
  rules::IInventoryItem& tokens = Services::Inventory().Item(rules::ItemType::VuDaZuzuroTokens);
  tokens.Add(TokensAmountDefaultValue, TransactionContext::CreateCheatsContext());
}

void SpendAllTokens() {
  rules::IInventoryItem& tokens = Services::Inventory().Item(rules::ItemType::VuDaZuzuroTokens);
  // Removing exactly the real balance leaves zero, whatever count the home button shows.
  tokens.Remove(tokens.RealBalance(), TransactionContext::CreateCheatsContext());
}

// The two buttons that start or load an event also close the console, while the others leave it
// open for repeated use.
const framework::CommandSet cheats("VuDaZuzuroCheats", framework::CommandScope::Everywhere, [](auto& add) {
  add.Group("Hi-Lo");
  add.Button("Start New Event", &TryStartNewEvent).ClosesConsole();
  add.Button("Load Current Event", [] { Services::HiLo().TryLoadCurrentEvent(); }).ClosesConsole();
  add.Button("Complete Tier", &TryMarkCurrentTierAsComplete);
  add.Button("Complete Milestone", &TryMarkMilestoneAsComplete);
  add.Button("Add Tokens", &TryAddTokens);
  add.Button("Spend All Tokens", &SpendAllTokens);
});

}  // namespace
}  // namespace hi_lo
