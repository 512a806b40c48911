#include "rewards/boosters/booster_button.h"

#include "base/culture.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/boosters/booster_service.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"
#include "ui/widgets/effects.h"

namespace rewards {
namespace {

using ui::Localization;

constexpr float flashSeconds = 3;
constexpr int32_t mostShown = 99;

BoosterService& Boosters() {
  return Services::BoosterService();
}

}  // namespace

DESCRIBE(BoosterButton) {
  type.FIELD(root).FIELD(button).FIELD(amountLabel).FIELD(costLabel).FIELD(hintLabel).FIELD(hint);
  type.FIELD(unlockLabel).FIELD(pulsation).FIELD(animator);
}
COMPONENT(BoosterButton);

void BoosterButton::OnCreated() {
  OnClick(button, [this] { OnTapped(); });
  Own(Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([this] { OnTimeLimitedBoosterUpdated(); }));
  Listen<&BoosterButton::OnItemUpdated>(this);
}

// The shop may stand over the popup. What the level takes is not shown, for the popup closes.
void BoosterButton::OnItemUpdated(const economy::InventoryItemUpdatedEvent& update) {
  if (item != update.ItemType || update.Delta < 0) return;
  UpdateAmount();
  UpdateState();
}

void BoosterButton::OnTimeLimitedBoosterUpdated() {
  if (!item) return;
  UpdateState();
  UpdatePulse();
}

void BoosterButton::Initialize() {
  root->SetState("Locked");
}

void BoosterButton::Initialize(rules::ItemType booster, BetupTier stake, int64_t round, bool isForcedLocked) {
  if (Boosters().GetBalance(booster) == 0) Boosters().UpdateSelection(booster, false);
  item = booster;
  tier = std::move(stake);
  gameRoundId = round;
  forceStateLocked = isForcedLocked;
  costLabel->SetText(ui::Format(Price(), ui::ItemFormat::ThousandsK));
  unlockLabel->SetText(UnlockLevel());
  UpdateAmount();
  UpdateState();
  UpdatePulse();
}

void BoosterButton::ForceSelect() {
  forceStateSelected = true;
  Boosters().UpdateSelection(item.value(), true);
  UpdateState();
}

const std::string& BoosterButton::State() const {
  return root->State();
}

void BoosterButton::OnTapped() {
  const std::string state = State();
  if (state == "Locked") return FlashHint(LockedHint());
  if (state == "Selected") return Unselect();
  if (state == "SelectedTLB") return ShowHint(Localization::Get(hint));
  if (state == "AvailableUSE") return Use();
  if (state == "AvailableBUY") return Buy();
  if (state.starts_with("Unavailable")) return FlashHint(Localization::Get("General.PrelevelPopup.BoostersDisabled"));
  framework::Log::Error("Unknown state: " + state);
}

void BoosterButton::Use() {
  if (Boosters().GetBalance(*item) > 0) Select();
}

void BoosterButton::Buy() {
  const rules::Currency price = Price();
  if (!Services::Inventory().CanAfford(price)) {
    if (OnOutOfCoins) OnOutOfCoins(price.Amount());
    return;
  }
  Boosters().Purchase(*item, price, tier.multiplier, gameRoundId);
  audio::AudioEvents::CoinSpent.Trigger();
  Select();
}

void BoosterButton::Select() {
  SetSelected(true);
  ShowHint(Localization::Get(hint));
  animator->Play("Select");
}

void BoosterButton::Unselect() {
  if (forceStateSelected) return;
  SetSelected(false);
  HideHint();
  animator->Play("Unselect");
}

void BoosterButton::SetSelected(bool value) {
  // The second half of a double click must not undo it.
  engine::UiEvents::BeginAnew();
  Boosters().UpdateSelection(*item, value);
  UpdateState();
}

void BoosterButton::ShowHint(std::string_view text) {
  Stop(hintFlash);
  hintLabel->SetText(text);
  hintLabel->Owner().SetActive(true);
}

void BoosterButton::HideHint() {
  Stop(hintFlash);
  hintLabel->Owner().SetActive(false);
}

void BoosterButton::FlashHint(std::string_view text) {
  ShowHint(text);
  hintFlash = Start(HideHintLater());
  animator->Play("Refuse");
}

base::Routine BoosterButton::HideHintLater() {
  co_yield engine::Wait::Seconds(flashSeconds);
  hintLabel->Owner().SetActive(false);
}

std::string BoosterButton::LockedHint() const {
  if (!item || Boosters().IsUnlocked(*item)) return Localization::Get("General.PreLevelPopup.ComingSoon").Value;
  const std::string level = base::Culture::Current().Grouped(Settings::Gameplay().BoosterAvailableAtLevel(*item));
  return Localization::Get("General.PrelevelPopup.BoosterUnlockAt").WithParameter("availableAtLevel", level).Value;
}

std::string BoosterButton::UnlockLevel() const {
  if (Boosters().IsUnlocked(*item)) return {};
  const int32_t level = Settings::Gameplay().BoosterAvailableAtLevel(*item);
  return Localization::Get("General.VictoryPopup.Level").WithParameter("currentLevel", level).Value;
}

rules::Currency BoosterButton::Price() const {
  return Boosters().GetCost(*item) * tier.GetCostMultiplier(*item);
}

std::string BoosterButton::StateNow() const {
  if (forceStateLocked || !Boosters().IsUnlocked(*item)) return "Locked";
  if (forceStateSelected) return "Selected";
  const bool isAllowed = Boosters().IsAllowed(*item);
  if (Boosters().IsUnlimited(*item)) return isAllowed ? "SelectedTLB" : "UnavailableTLB";
  if (isAllowed && Boosters().IsSelected(*item)) return "Selected";
  return std::string(isAllowed ? "Available" : "Unavailable") + (Boosters().GetBalance(*item) > 0 ? "USE" : "BUY");
}

void BoosterButton::UpdateAmount() {
  const int32_t balance = Boosters().GetBalance(*item);
  amountLabel->SetText(balance > mostShown ? "99+" : std::to_string(balance));
}

void BoosterButton::UpdateState() {
  root->SetState(StateNow());
}

void BoosterButton::UpdatePulse() {
  if (Boosters().IsAllowed(*item) && Boosters().IsExpiring(*item)) {
    pulsation->StartOrContinuePulsating();
  } else {
    pulsation->StopPulsating();
  }
}

}  // namespace rewards
