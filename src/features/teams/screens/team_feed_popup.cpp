/*
 * Shows the feed of the player's team and pays out the coins that it brings. Opening draws a known
 * team or fetches it, and Show then fills the list over several frames, pays what is pending and
 * claims one finished request. A claim ends in another fetch, so this circle goes on until no
 * request is ready. Payments come back as TeamCoinsPaidEvent, which lets coins fly from the
 * matching row to the popup's own counter. The number of running bursts, kept in bursts, governs
 * the close button, the header and that counter.
 */
#include "features/teams/screens/team_feed_popup.h"

#include "contracts/economy/inventory_service.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "features/profile/player_avatar_service.h"
#include "features/teams/guilds/guilds_service.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_details_popup.h"
#include "features/teams/screens/team_feed_entries.h"
#include "features/teams/team_payouts.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "features/teams/team_tracking.h"
#include "kit/text_table.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/fade_component.h"
#include "ui/formatting/time_format.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"

namespace teams {
namespace {

using base::Task;
using engine::Ref;
using enum TeamGuiEvent;

constexpr int entriesInView = 10;
constexpr int entriesPerFrame = 3;
constexpr float fadeSeconds = 0.2f;
constexpr float secondsAfterABurst = 1;

std::string TimerText() {
  const base::TimeSpan left = Services::TeamResourceRequests().TimeUntilNextCoinRequest();
  return ui::Localization::Get("Meta.Teams.YourTeam.NextRequest")
      .WithReplacedPlaceholders(ui::TimeSpanUtilities::LocalizeAsRemainingTime(left).Value);
}

// Holds the function and not a finished text, because the remaining time changes.
const kit::TextTable texts("Teams", {{"TeamCoinRequestTimer", TimerText}});

Task<TeamPtr> FetchTheTeamOrFail() {
  const TeamPtr team = co_await Services::Teams().FetchCurrentPlayerTeam();
  // Turns a missing team into an error, so that AskServer treats it like a failed fetch and
  // RefreshFeed has a single case to handle.
  if (!team) throw GuildsError(GuildsResultCode::YSTRA_GUILDS_RESULT_CODE_NOT_MEMBER);
  co_return team;
}

// Coins for a request are matched by the id of the request, those for a gift by the id of the
// activity in the feed.
bool AreFor(const TeamCoinsPaidEvent& coins, const TeamFeedActivity& activity) {
  const auto* asked = std::get_if<TeamFeedActivityCoinRequest>(&activity.Kind);
  return asked ? asked->Request.RequestId == coins.RequestId : activity.FeedActivityId == coins.GiftId;
}

void LetTheHeaderCount(bool isOn) {
  if (const auto header = ui::EffectManager::Header()) header->CoinsItemAnimationEnabled = isOn;
}

}  // namespace

DESCRIBE(TeamFeedPopup) {
  type.From<Popup>().FIELD(summary).FIELD(activities).FIELD(infoButton).FIELD(requestButton).FIELD(requestTimer);
  type.FIELD(coinsWidget).FIELD(coinsFade);
}
COMPONENT(TeamFeedPopup);

// Closes the other popups first, so the feed always starts on an empty stack. The fields are set
// after the opening and are read in OnOpened.
Ref<TeamFeedPopup> TeamFeedPopup::Open(ITeamTrackingBase& tracking, bool forceRefresh) {
  CloseAllPopups();
  const auto popup = ui::PopupManager::Instance().Open<TeamFeedPopup>();
  popup->tracking = &tracking;
  popup->isOutdated = forceRefresh;
  return popup;
}

void TeamFeedPopup::OnOpened() {
  OnClick(infoButton, [this] { OpenDetails(); });
  OnClick(requestButton, [this] { AskForCoins().Forget(); });
  Listen<&TeamFeedPopup::OnCoinsPaid>(this);
  // If the popup ends during a burst, its routine may never count down again. This gives the
  // header its animation back in that case.
  Own(base::Subscription([this] {
    if (bursts > 0) LetTheHeaderCount(true);
  }));
  const TeamPtr known = Services::Teams().CurrentPlayerTeam();
  // Shows the summary at once, even if a fetch has to follow before the feed can be drawn.
  if (known) summary->Show(*known);
  tracking->Track(TeamFeedPopupShown);
  const Task<> feed = known && !isOutdated ? Show(known) : RefreshFeed();
  feed.Forget();
}

// Midnight may pass while it is open.
void TeamFeedPopup::OnUpdate(float /*seconds*/) {
  // There is no team until the first Show, and the button is left alone until then.
  if (team) SetCoinRequestButtonState();
}

void TeamFeedPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking->Track(TeamFeedPopupCloseButtonPressed);
}

Task<> TeamFeedPopup::RefreshFeed() {
  const auto fetched = co_await AskServer(FetchTheTeamOrFail());
  if (!fetched) co_return Close();
  co_await Show(*fetched);
}

Task<> TeamFeedPopup::Show(TeamPtr fetched) {
  team = fetched;
  summary->Show(*team);
  // A list that is still being filled has to stop first, or two routines would add rows to the
  // same content.
  filling.Stop();
  filling = Start(ShowFeed(team->TeamFeed));
  SetCoinRequestButtonState();
  if (!team->TeamFeed.Activities.empty()) {
    // The last activity is the newest, so it marks how far the player has seen the feed.
    Services::Teams().CurrentTeamPersistedData().MarkTeamFeedActivityAsSeen(
        team->TeamFeed.Activities.back().FeedActivityId);
  }
  Services::TeamPayouts().PayWhatIsPending();
  // A payout can open the rewards popup. The next claim waits for it to close, so that the rewards
  // do not pile up.
  co_await WaitForTheRewardsToClose();
  co_await ClaimCompletedRequest();
}

// The newest are in view at once. The others follow above them, a few in each frame, so that a long feed causes no
// jolt.
base::Routine TeamFeedPopup::ShowFeed(TeamFeed feed) {
  engine::SceneObject& content = activities->Content().Owner();
  content.DestroyAllChildren();
  entries.clear();
  AddOlderEntries(feed, entriesInView);
  // The layout is brought up to date before scrolling, so that the position applies to the new
  // rows and not to the old height.
  engine::LayoutGroup::RebuildBelow(content);
  activities->SetVerticalPosition(0);
  RequestAvatars();
  // With all rows in place the avatars have been asked for already, and a second request is saved.
  if (entries.size() == feed.Activities.size()) co_return;

  while (entries.size() < feed.Activities.size()) {
    co_yield base::nextFrame;
    AddOlderEntries(feed, entriesPerFrame);
  }
  RequestAvatars();
}

void TeamFeedPopup::AddOlderEntries(const TeamFeed& feed, int count) {
  for (; count > 0 && entries.size() < feed.Activities.size(); --count) {
    // Counts back from the end of the feed, where the newest are. With 20 activities and 10 rows,
    // the next index is 9. Each row goes to the front of both entries and the content, which keeps
    // the two in the same order.
    const TeamFeedActivity& activity = feed.Activities[feed.Activities.size() - entries.size() - 1];
    entries.insert(entries.begin(), TeamFeedListEntry::Make(activity, activities->Content().Owner()));
    entries.front()->Owner().SetSiblingIndex(0);
  }
}

void TeamFeedPopup::RequestAvatars() const {
  std::vector<int64_t> people;
  for (const Ref<TeamFeedListEntry>& entry : entries) {
    const int64_t user = entry->Activity().UserId.Value;
    // Someone with several activities is asked for once.
    if (std::ranges::count(people, user) == 0) people.push_back(user);
  }
  Services::PlayerAvatar().RequestPlayersAvatars(people);
}

void TeamFeedPopup::SetCoinRequestButtonState() {
  const bool isOffered = Settings::CoinRequest().featureEnabled;
  const bool mayAsk = Services::TeamResourceRequests().CanUserMakeCoinRequest();
  requestButton->Owner().SetActive(isOffered);
  requestButton->SetInteractable(mayAsk);
  // The timer only stands beside a button that is shown but locked. With the feature off, both are
  // hidden.
  requestTimer->SetActive(isOffered && !mayAsk);
}

// One at a time: the fetch after its rewards finds the next.
Task<> TeamFeedPopup::ClaimCompletedRequest() {
  const auto ready =
      Services::TeamResourceRequests().RequestsMadeByUserIdReadyToClaim(Services::Teams().CurrentPlayer().Id);
  // A popup that has begun to hide starts no new claim.
  if (ready.empty() || HideInitiation().IsDone()) co_return;
  const bool isClaimed = co_await AskServer(Services::TeamPayouts().Claim(ready.front()));
  if (!isClaimed) co_return Close();
  co_await WaitForTheRewardsToClose();
  // Fetches, shows and so comes back to ClaimCompletedRequest. With two requests ready, the second
  // is claimed in the next round.
  co_await RefreshFeed();
}

Task<> TeamFeedPopup::WaitForTheRewardsToClose() {
  const auto rewardsPopup = StandingPopup<rewards::RewardsPopup>();
  // Without a rewards popup the wait is over at once. Otherwise it is tied to the life of this
  // popup and does not outlast it.
  return rewardsPopup ? rewardsPopup->HideInitiation().WithCancellation(Life()) : Task<>();
}

Task<> TeamFeedPopup::AskForCoins() {
  if (!RequireInternet()) co_return;
  const bool hasAsked = co_await AskServer(Services::TeamResourceRequests().SendCoinRequest(team->Id));
  if (!hasAsked) co_return Close();
  // The new request is drawn from a fresh feed, and Show locks the button again if no further
  // request is allowed.
  co_await RefreshFeed();
}

void TeamFeedPopup::OpenDetails() {
  if (!team || !RequireInternet()) return;
  tracking->Track(TeamFeedPopupInfoButtonPressed);
  TeamDetailsPopup::Open(team->Id, *tracking);
}

Task<> TeamFeedPopup::Help(TeamResourceRequest request, Ref<TeamFeedListEntry> entry) {
  if (!RequireInternet()) co_return;
  const bool hasHelped = co_await AskServer(Services::TeamPayouts().Help(request));
  if (!hasHelped) co_return Close();
  // The list may have been rebuilt during the call, and the row is gone then. Its successor has
  // been drawn from the newer feed.
  if (entry) entry->Refresh();
}

void TeamFeedPopup::ClaimGift(TeamFeedListEntry& entry) {
  const TeamFeedActivity& gift = entry.Activity();
  // Guards against a second tap, which only draws the row again and neither tracks nor pays.
  if (!Services::Teams().CurrentTeamPersistedData().IsTeamFeedActivityClaimed(gift.FeedActivityId)) {
    tracking->TeamFeedClaimSeasonPassGiftButtonPressed(*team, gift);
    Services::TeamPayouts().ClaimGift(team->Id, gift);
  }
  entry.Refresh();
}

void TeamFeedPopup::OnCoinsPaid(const TeamCoinsPaidEvent& event) {
  // Returns with IsShown untouched, so that the sender can tell that nobody has shown the coins.
  if (HideInitiation().IsDone()) return;
  const auto entry = std::ranges::find_if(entries, [&](const auto& each) { return AreFor(event, each->Activity()); });
  const engine::Vec3 source =
      entry == entries.end() ? Place().Position() : (*entry)->ShowCoinNotification(event.Amount);
  // Only the first burst sets the starting amount. A later one would otherwise reset a counter
  // that is still running.
  if (bursts == 0) coinsWidget->SetAmount(Services::Inventory().Item(rules::CurrencyType::Coins).VisualizedBalance());
  Start(ShowCoinsWhile(ui::CoinBurstHelper::ShowBurstToCustomCoinsView(event.Amount, source, coinsWidget)));
  *event.IsShown = true;
}

// Counts itself in before the burst and out one second after it, so the final amount can be read
// before the counter fades.
base::Routine TeamFeedPopup::ShowCoinsWhile(framework::IAsync<> burst) {
  CountBursts(1);
  co_yield burst;
  co_yield engine::Wait::Seconds(secondsAfterABurst);
  CountBursts(-1);
}

// Bursts may overlap. Two of them take the count through 1, 2, 1 and 0, and only at 0 does the
// counter fade out and the close button work again. Meanwhile the header's coin animation is off,
// because the popup's own counter shows the coins. Each 1 needs its -1, or the popup stays locked.
void TeamFeedPopup::CountBursts(int change) {
  bursts += change;
  const bool isQuiet = bursts == 0;
  CloseButton()->SetInteractable(isQuiet);
  LetTheHeaderCount(isQuiet);
  if (isQuiet) {
    coinsFade->FadeOut(fadeSeconds);
  } else {
    coinsFade->FadeIn(fadeSeconds);
  }
}

}  // namespace teams
