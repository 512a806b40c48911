/*
 * Shows the calendar's days, claims today's reward and reports both to tracking. Open fills the
 * popup from the service and then takes one of two paths. Without the streak counter the player
 * must press the claim button; with it, InitStreakView claims at once and holds the result until
 * the streak panel is closed. Both paths end in ClaimFlow, which refills the tiles and shows the
 * reward. The home button logs in and opens the same popup, and a second, smaller popup shows a
 * single gift.
 */
#include "features/login_calendar/daily_login_popup.h"

#include "base/json_text.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/screen/ui_rects.h"
#include "features/login_calendar/calendar_service.h"
#include "framework/logging.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/views/reward_views.h"
#include "rewards/popup/rewards_popup.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localized.h"

namespace login_calendar {
namespace {

using base::JsonObjectBuilder;
using economy::GameFeature;
using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;

// The caller names the day and week keys because the events differ: closing sends dayOrdinal and
// weekOrdinal, claiming sends dailyOrdinal and weeklyOrdinal.
JsonObjectBuilder Ordinals(std::string_view dayKey, std::string_view weekKey) {
  const auto [level, day, week] = Services::LoginCalendar().GetTrackingOrdinals();
  return JsonObjectBuilder().Add("levelOrdinal", level).Add(dayKey, day).Add(weekKey, week);
}

std::string GiftDetails() {
  return JsonObjectBuilder().Add("feature", "DailyLoginCalendar").Add("screen", "RewardClaimed").ToString();
}

void TrackCalendarShown() {
  const DailyLoginCalendarService& calendar = Services::LoginCalendar();
  const auto [level, day, week] = calendar.GetTrackingOrdinals();
  JsonObjectBuilder details;
  details.Add("level", level).Add("week", week).Add("day", day);
  // A day ordinal of zero counts as unclaimed, even though no reward is ready then.
  details.Add("claimed", day > 0 && !calendar.IsTodayRewardReady() ? "True" : "False");
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::CalendarPopUp, details.ToString());
}

// As the tile's template names it.
std::string_view StateOfDay(size_t index) {
  const DailyLoginCalendarService& calendar = Services::LoginCalendar();
  const History& history = calendar.CollectionHistory();
  // The size of the history is the index of the current day. With two entries, tiles 0 and 1 show
  // their own results, tile 2 is ready or coming soon, and tiles from 3 on are NotClaimed.
  if (index < history.size()) return history[index] == RewardCollectionStatus::Collected ? "Claimed" : "Missed";
  if (index > history.size()) return "NotClaimed";
  return calendar.IsTodayRewardReady() ? "ReadyForCollection" : "WillBeAvailableSoon";
}

const kit::HomeWidget widget(kit::HomePlace::LoginCalendar, "login_calendar/calendar_button");

}  // namespace

class DailyLoginRewardListItem final : public engine::Component {
 public:
  static void Describe(base::Describing<DailyLoginRewardListItem>& type);

  void Show(size_t index, const rules::InventoryItem& reward) {
    day->Localize("Meta.DailyLoginStreak.Day", index + 1);
    prize->Show(Services::Rewards().ResolveToDisplay(reward, {}, true));
    amount->SetText(ui::Format(reward, ui::ItemFormat::PrefixPlus));
    Get<ui::StateRoot>()->SetState(StateOfDay(index));
  }

 private:
  Ref<ui::Localized> day;
  Ref<kit::RewardView> prize;
  Ref<engine::Label> amount;
};

DESCRIBE(DailyLoginRewardListItem) {
  type.FIELD(day).FIELD(prize).FIELD(amount);
}
COMPONENT(DailyLoginRewardListItem);

DESCRIBE(DailyLoginPopup) {
  type.From<Popup>().FIELD(panel).FIELD(days).FIELD(dayPattern).FIELD(claimButton).FIELD(shield);
  type.FIELD(streakHeader).FIELD(streakHeaderCounter).FIELD(streakHeaderBest);
  type.FIELD(streakPanel).FIELD(streakBefore).FIELD(streakNow).FIELD(streakBest);
}
COMPONENT(DailyLoginPopup).Method<&DailyLoginPopup::CloseStreakPanel>("CloseStreakPanel");

Ref<DailyLoginPopup> DailyLoginPopup::Open(std::optional<int32_t> streakBeforeLoggedIn) {
  ui::PopupManager& popups = ui::PopupManager::Instance();
  // A popup that is already closing is not reused, since it would vanish under the caller; a new
  // one is opened instead.
  if (const auto open = popups.Find<DailyLoginPopup>(); open && !open->IsClosingInProgress()) return open;
  const auto popup = popups.Open<DailyLoginPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
  // It may have no close button until the reward is claimed, and would stand for ever if that cannot be granted.
  base::Subscription giveUp([&popup] { popup->Close(); });
  popup->PullDataFromService();
  // Comes after the tiles are built, so they still show today as ready behind the streak panel.
  // ClaimFlow refills them later.
  if (Services::LoginCalendar().IsStreakCounterEnabled()) popup->InitStreakView(streakBeforeLoggedIn);
  // Nothing has thrown, so the popup may stay.
  giveUp.Detach();
  TrackCalendarShown();
  return popup;
}

void DailyLoginPopup::LogInAndOpen() {
  DailyLoginCalendarService& calendar = Services::LoginCalendar();
  if (!calendar.IsFeatureAvailable()) return;
  const int32_t streak = calendar.StreakCounter();
  const bool isReady = calendar.MarkAsLoggedIn();
  // The old count is passed only if this login was the one that counted. Otherwise InitStreakView
  // works it out from the present streak.
  Open(isReady ? std::optional(streak) : std::nullopt);
}

void DailyLoginPopup::OnOpened() {
  OnClick(claimButton, [this] { OnClaimClicked(); });
  OnClick(streakPanel, [this] { CloseStreakPanel(); });
}

void DailyLoginPopup::OnClosing(bool isCloseButtonClicked) {
  // Only the close button is tracked; closing in another way sends nothing.
  if (!isCloseButtonClicked) return;
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CalendarPopUp, GuiElement::CloseButton,
                                 Ordinals("dayOrdinal", "weekOrdinal").ToString());
}

// Rebuilds everything from the service's present state, so it can run again after a claim or a
// refused one.
void DailyLoginPopup::PullDataFromService() {
  const DailyLoginCalendarService& calendar = Services::LoginCalendar();
  // With the counter it claims as it opens. A day that begins while it stands waits for the next visit.
  const bool mustBeClaimed = calendar.IsTodayRewardReady() && !calendar.IsStreakCounterEnabled();
  // Hides the old tiles at once, so they cannot show beside the new ones whenever their
  // destruction takes effect.
  for (const Ref<engine::SceneObject>& earlier : days->Children()) earlier->SetActive(false);
  days->DestroyAllChildren();
  const std::vector<rules::InventoryItem> rewards = calendar.Rewards();
  for (size_t index = 0; index < rewards.size(); ++index) {
    const auto tile = engine::Instantiate(dayPattern, days);
    tile->Show(index, rewards[index]);
    // Kept so that ClaimFlow can let the rewards start from this tile.
    if (index == calendar.CollectionHistory().size()) readyDay = &tile->Owner();
  }
  // These three switch together: while a claim is due the close button is gone and the shield and
  // claim button are there, otherwise the reverse.
  ShowCloseButton(!mustBeClaimed);
  shield->SetActive(mustBeClaimed);
  claimButton->Owner().SetActive(mustBeClaimed);
}

void DailyLoginPopup::InitStreakView(std::optional<int32_t> streakBeforeLoggedIn) {
  const DailyLoginCalendarService& calendar = Services::LoginCalendar();
  // The claim comes before the counters are read, so the panel shows the streak as the claim
  // leaves it. The reward itself waits in rewardClaimed.
  if (calendar.IsTodayRewardReady()) rewardClaimed = ClaimReward();
  const int32_t streak = calendar.StreakCounter();
  // Without a count from before the login, one less than now is assumed: a streak of 5 gives 4,
  // and 0 stays 0 rather than -1.
  const int32_t before = streakBeforeLoggedIn.value_or(std::max(streak - 1, 0));

  streakHeader->SetActive(true);
  streakHeaderCounter->Localize(streak == 1 ? "Meta.DailyLoginStreak.OneDay" : "Meta.DailyLoginStreak.Days", streak);
  streakHeaderBest->Localize("Meta.DailyLoginStreak.Best", calendar.StreakBest());
  streakBest->Localize("Meta.DailyLoginStreak.Best", calendar.StreakBest());
  streakBefore->SetText(std::to_string(before));
  streakNow->SetText(std::to_string(streak));
  streakPanel->Owner().SetActive(true);
  // Only growth counts as good. From 4 to 5 plays the good clip; from 6 to 1, or no change at all,
  // plays the other.
  streakPanel->Get<engine::Animator>()->Play(before < streak ? "LoginStreakGood" : "LoginStreakBad");
}

void DailyLoginPopup::CloseStreakPanel() {
  streakPanel->Owner().SetActive(false);
  // The exchange empties the field, so a second call cannot show the same reward twice.
  if (auto claimed = std::exchange(rewardClaimed, std::nullopt)) Start(ClaimFlow(std::move(*claimed)));
}

void DailyLoginPopup::OnClaimClicked() {
  audio::AudioEvents::DailyRewardClaimed.Trigger();
  // Closes the popup if the claim throws, because the player has no close button at this point.
  base::Subscription giveUp([this] { Close(); });
  // An empty answer needs no handling here, as ClaimReward has then refilled the popup itself.
  if (auto claimed = ClaimReward()) Start(ClaimFlow(std::move(*claimed)));
  giveUp.Detach();
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CalendarPopUp, GuiElement::ClaimButton,
                                 Ordinals("dailyOrdinal", "weeklyOrdinal").ToString());
}

std::optional<DailyLoginPopup::RewardClaimed> DailyLoginPopup::ClaimReward() {
  DailyLoginCalendarService& calendar = Services::LoginCalendar();
  if (calendar.IsTodayRewardReady()) {
    // Compared before the claim, which may change the current day.
    const bool isFinalDay = calendar.CurrentDayOrdinal() == calendar.FinalDayOrdinal();
    return RewardClaimed{calendar.ClaimDailyRewards(), isFinalDay};
  }
  framework::Log::Warning("Today reward is already collected!");
  // The popup was out of date, so the refill takes away the claim button and the shield and gives
  // back the close button.
  PullDataFromService();
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::CalendarPopUp,
                           Ordinals("dayOrdinal", "weekOrdinal").Add("claimed", "True").ToString());
  return {};
}

// Takes the reward by value because the routine is suspended while other popups stand, long after
// its caller has returned.
base::Routine DailyLoginPopup::ClaimFlow(RewardClaimed claimed) {
  rewards::RewardsPopupOptions options{.customTitleKey = "Meta.DailyLoginStreak.Today"};
  const bool isSingle = claimed.reward.Rewards.size() == 1;
  options.singleReward = isSingle;
  if (isSingle) telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::RewardsPopup, GiftDetails());
  // Must be read before the refill below, which destroys the tile that readyDay points at.
  if (!isSingle && readyDay) options.startPosition = engine_support::GetScreenPosition(readyDay->Place());
  PullDataFromService();

  // The calendar stays visible behind a single reward and is hidden behind several, until all
  // popups here have closed.
  panel->SetActive(isSingle);
  co_yield ui::WaitToBeClosed(rewards::RewardsPopup::Open(GameFeature::DailyLoginCalendar, claimed.reward, options));
  // Waits its turn after the rewards, so the two popups never overlap.
  if (claimed.isFinalDay) co_yield ui::WaitToBeClosed(kit::CelebrationPopup::Open(GameFeature::DailyLoginCalendar));
  panel->SetActive(true);
  // Matches the tracking above: a single reward was reported as its own screen, so the return to
  // the calendar is reported too.
  if (isSingle) TrackCalendarShown();
}

DESCRIBE(GiftClaimedPopup) {
  type.From<Popup>().FIELD(gift);
}
COMPONENT(GiftClaimedPopup);

Ref<GiftClaimedPopup> GiftClaimedPopup::Open(const rules::InventoryItem& item) {
  const auto popup = ui::PopupManager::Instance().Open<GiftClaimedPopup>();
  popup->gift->Show(item);
  return popup;
}

void GiftClaimedPopup::OnClosing(bool isCloseButtonClicked) {
  if (!isCloseButtonClicked) return;
  // Reported under the rewards popup's place and as a screen tap, though the popup sees it as its
  // close button.
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::RewardsPopup, GuiElement::ScreenTap, GiftDetails());
}

class DailyLoginButtonController final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const DailyLoginCalendarService& calendar = Services::LoginCalendar();
    // Without a running cycle the button gets no look, whatever the reward state is.
    if (!calendar.IsFeatureAvailable() || !calendar.HasActiveCalendarCycle()) return {};
    return Look{.hasNews = calendar.IsTodayRewardReady()};
  }

  base::OptionalText TrackingDetails() const override { return Ordinals("dailyOrdinal", "weeklyOrdinal").ToString(); }

  void OnPressed() override {
    const auto [level, day, week] = Services::LoginCalendar().GetTrackingOrdinals();
    // The event takes the week before the day, the reverse of the order in which the service
    // answers them. The ordinals are read before the login below, so they describe what the player
    // pressed on.
    telemetry::TrackGenericEvent(Services::Tracking(), "daily_log_in_calendar", "player_clicked_button",
                                 {level, week, day});
    DailyLoginPopup::LogInAndOpen();
  }
};
COMPONENT(DailyLoginButtonController);

}  // namespace login_calendar
