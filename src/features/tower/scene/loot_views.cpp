/*
 * Shows what a climb has gathered: an amount of coins with a list of other rewards, a badge that
 * flies from a card into that list, and a panel that ties both to the climb. The panel listens for
 * changes of the jackpot parts and for reward events. For an event with a card the flight plays
 * first, and the list is then rebuilt whole from the climb's rewards instead of being added to.
 * The list keeps no rewards of its own, so it can be filled again at any time.
 */
#include "features/tower/scene/loot_views.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/particles.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/tower/climb.h"
#include "features/tower/scene/tableau.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_tracker.h"
#include "kit/views/reward_views.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"
#include "ui/items/item_icons.h"

namespace tower {

using economy::RewardType;
using economy::SingleReward;
using engine::Easing;
using engine::Tweens;
using engine::Vec3;
using telemetry::GuiElement;
using telemetry::GuiPlace;

DESCRIBE(DeredIrUravediLootView) {
  type.FIELD(coinsItem).FIELD(coinsText).FIELD(container).FIELD(itemTemplet);
}
COMPONENT(DeredIrUravediLootView);

// Starts from nothing on each call. Without the reset, a loot that has no coins would keep the
// amount of the one shown before.
void DeredIrUravediLootView::Initialize(const std::vector<SingleReward>& loot) {
  // The coins' node is optional. Where the template leaves it out, the text alone shows "0" or the
  // amount.
  if (coinsItem) coinsItem->SetActive(false);
  coinsText->SetText("0");
  container->DestroyAllChildren();
  for (const SingleReward& reward : loot) {
    if (reward.type == RewardType::Coins) {
      if (coinsItem) coinsItem->SetActive(true);
      coinsText->SetText(ui::Format(reward));
    } else if (!economy::IsChest(reward.type)) {
      engine::Instantiate(itemTemplet, container)->Show(ToItem(reward));
    }
  }
}

DESCRIBE(DeredIrUravediRewardNotification) {
  type.FIELD(badge).FIELD(icon).FIELD(amountLabel).FIELD(burst);
}
COMPONENT(DeredIrUravediRewardNotification);

// One sequence of 1.7 seconds: 0.5 to the middle, a punch of 0.4, 0.5 to the target and 0.3 to
// fade. Each `Join` runs beside the step appended before it.
base::Task<> DeredIrUravediRewardNotification::ShowReward(Vec3 from, const SingleReward& reward, Vec3 to) {
  // The old flight moves the same badge, and the two would pull it in different directions.
  flight.Kill();
  icon->SetSpriteNamed(ui::GetIconPath(economy::ToItemType(reward.type)).Path());
  amountLabel->SetText(ui::Format(reward, ui::ItemFormat::PrefixPlus));
  engine::Transform& place = badge->Place();
  // A finished flight leaves the badge at scale 0 and alpha 0, and one cut short leaves it
  // anywhere. The start values are set before the badge is made active, so it does not flash up in
  // its old place.
  place.SetPosition(from);
  place.SetLocalScale(0.5f);
  badge->SetAlpha(0);
  badge->Owner().SetActive(true);

  engine::TweenSequence sequence = Tweens::Sequence();
  sequence.Append(Tweens::Fade(*badge, 1, 0.5f));
  sequence.Join(Tweens::Scale(place, 1.8f, 0.5f).Ease(Easing::InOutSine));
  sequence.Join(Tweens::Move(place, Place().Position(), 0.5f).Ease(Easing::InOutSine));
  sequence.Append(Tweens::Punch(place, Vec3(0.2f), 0.4f, 8));
  sequence.Append(Tweens::Move(place, to, 0.5f));
  sequence.Join(Tweens::Scale(place, 0, 0.5f).Ease(Easing::InQuad));
  sequence.Call([this, to] {
    burst->Place().SetPosition(to);
    burst->Play();
  });
  sequence.Append(Tweens::Fade(*badge, 0, 0.3f));
  sequence.Call([this] { badge->Owner().SetActive(false); });
  flight = sequence.Bind(this);
  // This is no coroutine: the reward has been read in full by now, and only the waiting is left to
  // the task. The caller's reference need not last longer than the call.
  return flight.Done(Life());
}

DESCRIBE(DeredIrUravediGameLootPanel) {
  type.FIELD(progress).FIELD(partsText).FIELD(loot).FIELD(notification);
  type.FIELD(infoButton).FIELD(exitButton).FIELD(jackpotButton);
}
COMPONENT(DeredIrUravediGameLootPanel);

void DeredIrUravediGameLootPanel::Initialize(std::shared_ptr<DeredIrUravediGameModel> newClimb) {
  climb = std::move(newClimb);
  economy::IInventoryItem& parts = *Services::Inventory().GetItem(rules::ItemType::DeredIrUravediJackpotPart);
  // The bar follows the visualized balance, not the real one.
  Own(parts.VisualizedBalanceUpdated.Subscribe([this](uint32_t balance, int32_t) { UpdateParts(balance); }));
  Own(Services::EventBus().Listen<DeredIrUravediRewardEvent>(
      [this](const DeredIrUravediRewardEvent& event) { FlyIntoTheLoot(event).Forget(); }));
  OnClick(infoButton, [this] { ShowInfoPopup(); });
  OnClick(exitButton, [this] { ShowExitPopup(); });
  OnClick(jackpotButton, [this] { ShowJackpotTooltip(); });

  loot->Initialize(climb->Rewards());
  // The subscription tells only of later changes, so the first fill takes the real balance
  // directly.
  UpdateParts(parts.RealBalance());
  Tracker().TrackGuiEvent(GuiPlace::DeredIrUravediScene, *climb);
}

// With 15 parts of 20 the bar goes to 0.75. With 25 of 20 the share of 1.25 is cut to 1, while the
// text is still given the full 25.
void DeredIrUravediGameLootPanel::UpdateParts(uint32_t balance) {
  const int32_t total = climb->Tower().Config().PartsTotal();
  const float share = std::min(static_cast<float>(balance) / static_cast<float>(total), 1.0f);
  ui::UiAnimationsHelper::AnimateProgressValue(*progress, share, 1);
  ui::UiAnimationsHelper::AnimateBounce(partsText->Place());
  partsText->SetText(ui::FormatProgress(balance, total));
}

// Takes the event by value, because the coroutine still needs it after the listener's reference is
// gone.
base::Task<> DeredIrUravediGameLootPanel::FlyIntoTheLoot(DeredIrUravediRewardEvent event) {
  // Taken before the wait, as the panel may be destroyed during the flight and could not be asked
  // afterwards.
  const base::CancelToken life = Life();
  if (event.Card) {
    const Vec3 target = loot->RewardsContainer()->Place().Position();
    co_await notification->ShowReward(event.Card->Place().Position(), event.Reward, target);
  }
  // An event without a card comes here directly. The climb's present rewards are read, not the
  // event's, so flights that overlap still end with the full list.
  if (!life.IsCancelled()) loot->Initialize(climb->Rewards());
}

void DeredIrUravediGameLootPanel::ShowInfoPopup() {
  Tracker().TrackGuiInteractionEvent(GuiPlace::DeredIrUravediScene, GuiElement::MenuButton, *climb);
  climb->ShowInfoFlow(true).Forget();
}

void DeredIrUravediGameLootPanel::ShowExitPopup() {
  Tracker().TrackGuiInteractionEvent(GuiPlace::DeredIrUravediScene, GuiElement::QuitButton, *climb);
  climb->ShowExitFlow().Forget();
}

void DeredIrUravediGameLootPanel::ShowJackpotTooltip() {
  const auto jackpot = economy::RewardBundle::CreateItemBundle(climb->Tower().JackpotItems());
  // With no jackpot items there is nothing to list, and the tap does nothing.
  if (jackpot.Rewards.empty()) return;
  kit::ShowContents(Services::Rewards().ResolveToDisplay(jackpot, {}, false), jackpotButton->Owner(),
                    {.clickSource = "ShowJackpotTooltip", .place = GuiPlace::DeredIrUravediScene});
}

}  // namespace tower
