#include "features/stake/betup_play_widget.h"

#include <fmt/core.h>

#include "base/run_reporting.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/canvas/layout.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/stake/betup_service.h"
#include "rewards/hand_out/reward_controller.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/play/stake_icon.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localized.h"

namespace stake {
namespace {

using economy::RewardType;
using engine::Ref;
using engine::Tweens;
using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr float hopHeight = 22;
constexpr float hopSeconds = 0.3f;
constexpr float secondsBetweenHops = 0.04f;
constexpr float chipSwell = 0.15f;

struct IconLayout {
  int columns;
  float spacing;
  float scale;
};

IconLayout LayoutFor(size_t icons) {
  if (icons > 8) return {.columns = 5, .spacing = 0, .scale = 0.75f};
  if (icons > 3) return {.columns = icons > 6 ? 4 : 3, .spacing = 25, .scale = 1};
  if (icons == 3) return {.columns = 3, .spacing = 57, .scale = 1.45f};
  return {.columns = 2, .spacing = 74, .scale = 1.6f};
}

// A feature that fails to answer loses only its own icon.
std::vector<RewardType> PromiseMultipliedRewards(rewards::PlayPopupController& popup) {
  std::vector<RewardType> types{RewardType::Coins, RewardType::Stars};
  for (const rewards::StakeIcon* icon : rewards::StakeIcon::All()) {
    base::RunReporting([&] {
      const std::optional<RewardType> type = icon->shown();
      if (!type) return;
      types.push_back(*type);
      popup.Promise([icon, type] { return icon->shown() == type; });
    });
  }
  return types;
}

}  // namespace

DESCRIBE(BetupPlayWidget) {
  type.FIELD(betupTitle).FIELD(betupRoot).FIELD(betupButton).FIELD(betupMultiplier).FIELD(infoButton);
  type.FIELD(rewardItem).FIELD(rewardLayout);
}
COMPONENT(BetupPlayWidget);

Ref<BetupPlayWidget> BetupPlayWidget::Find() {
  const auto popup = ui::PopupManager::Instance().Find<rewards::PlayPopupController>();
  return popup ? popup->BetupRoot()->FirstBelow<BetupPlayWidget>() : nullptr;
}

void BetupPlayWidget::OnCreated() {
  multiplier = Services::Betup().Tier().multiplier;
  SpawnRewards();
  UpdateView();
  OnClick(betupButton, [this] { Betup(); });
  OnClick(infoButton, [] { BetupInfoPopup::Open(GuiPlace::PlayPopup); });
}

void BetupPlayWidget::SpawnRewards() {
  const std::vector<RewardType> types = PromiseMultipliedRewards(*Owner().Above<rewards::PlayPopupController>());
  const IconLayout layout = LayoutFor(types.size());
  rewardLayout->SetColumns(layout.columns);
  rewardLayout->SetSpacing(layout.spacing);
  for (const RewardType type : types) {
    const Ref<rewards::RewardController> icon = engine::Instantiate(rewardItem, &rewardLayout->Owner());
    base::RunReporting([&] { icon->SetReward({type, 0}); });
    icon->HideText();
    icon->Place().SetLocalScale(layout.scale);
    icons.push_back(icon);
  }
}

void BetupPlayWidget::UpdateView() {
  const std::string factor = fmt::format("x{}", multiplier);
  betupTitle->Localize("Meta.Betup.Rewards", multiplier);
  betupRoot->SetState(factor);
  betupMultiplier->SetText(factor);
  for (const Ref<rewards::RewardController>& icon : icons) icon->SetMultiplier(multiplier, true);
}

void BetupPlayWidget::Betup() {
  base::JsonObjectBuilder details(base::Blanks::None);
  details.Add("prev_multiplier", multiplier).Add("next_multiplier", Services::Betup().Betup().multiplier);
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::PlayPopup, GuiElement::BetupButton,
                                 details.ToString());
  FollowTheService();
}

void BetupPlayWidget::FollowTheService() {
  const rewards::BetupTier tier = Services::Betup().Tier();
  multiplier = tier.multiplier;
  UpdateView();
  Hop();
  OnBetupChange.Emit(tier);
}

// Each motion is brought to its end first, or quick taps would leave things out of place.
void BetupPlayWidget::Hop() {
  engine::Transform& chip = betupButton->Owner().Parent()->Place();
  Tweens::KillOf(chip, true);
  Tweens::Punch(chip, engine::Vec3(chipSwell), hopSeconds);
  float delay = 0;
  for (const Ref<rewards::RewardController>& icon : icons) {
    engine::Transform& dish = icon->Owner().Child("Dish")->Place();
    Tweens::KillOf(dish, true);
    Tweens::PunchPosition(dish, {0, hopHeight, 0}, hopSeconds, 1, 0).Delay(delay);
    delay += secondsBetweenHops;
  }
}

DESCRIBE(BetupInfoPopup) {
  type.From<Popup>().FIELD(costLabel).FIELD(doneButton);
}
COMPONENT(BetupInfoPopup);

Ref<BetupInfoPopup> BetupInfoPopup::Open(GuiPlace source) {
  const auto popup = ui::PopupManager::Instance().Open<BetupInfoPopup>(ui::PopupSettings::Default().WithNoAnimateOut());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::BetupInfoPopup, source, {});
  return popup;
}

void BetupInfoPopup::OnOpened() {
  costLabel->SetText(ui::Format(Services::CurrentLevelProgression().LevelEntryFee() * 2, ui::ItemFormat::ThousandsK));
  CloseOnClick(doneButton);
}

void BetupInfoPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::BetupInfoPopup, GuiElement::CloseButton, {});
}

}  // namespace stake
