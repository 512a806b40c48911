/*
 * Fills the event's screens from the event service and passes the player's claims back to it. Both
 * full screens draw the team, the chests and the ranks through the helpers of BubblegumScreen. The
 * event popup then either opens the rules or shows what has changed since the last look, while the
 * win popup rests and takes all that is left at once. ShowChests has to come before the steps that
 * move the bar or look up a chest on it.
 */
#include "features/bubblegum/bubblegum_popups.h"

#include <fmt/format.h>

#include "contracts/economy/rewards_service.h"
#include "contracts/home/home_events.h"
#include "contracts/hud/ui_visibility_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/bubblegum/bubblegum_machine.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_service.h"
#include "features/teams/screens/team_popup.h"
#include "features/teams/team_service.h"
#include "kit/home/home_screen.h"
#include "kit/home/play_button_controller.h"
#include "kit/text_table.h"
#include "kit/views/leaderboard.h"
#include "kit/views/milestone_bar.h"
#include "kit/views/time_tag.h"
#include "telemetry/gui_ids.h"
#include "ui/localization/localization.h"
#include "ui/tooltips/tooltip.h"

namespace bubblegum {
namespace {

using base::Task;
using engine::Ref;
using Ranks = std::vector<BubblegumEventTeamMemberRank>;
using Tracking = BubblegumEventTracking;

std::string YouRankedText() {
  return ui::Localization::Get("Meta.TeamEvent.Finished.YouRanked").WithParameter("0", Event().GetCurrentPlayerRank());
}

const kit::TextTable texts("Bubblegum", {{"YouRanked", YouRankedText}});

// One that is already closing is not handed out, since it would soon be gone. A new one is opened
// in its place.
template <class Popup>
Ref<Popup> FindOrOpen() {
  const Ref<Popup> open = ui::PopupManager::Instance().Find<Popup>();
  return open && !open->IsClosingInProgress() ? open : ui::PopupManager::Instance().Open<Popup>();
}

economy::RewardBundle ForDisplay(const economy::RewardBundle& bundle) {
  return Services::Rewards().ResolveToDisplay(bundle, std::nullopt, false);
}

bool IsPlayer(const BubblegumEventTeamMemberRank& entry) {
  return entry.TeamMember == Services::Teams().CurrentPlayer();
}

bool HasGum(const BubblegumEventTeamMemberRank& entry) {
  return entry.BubblegumCount > 0;
}

// A member without gum is shown with rank 0, whatever rank the entry has, and the prize and its
// tracking follow that. An entry of rank 4 with no gum gives rank 0 and "Reward 0".
kit::RankEntry RowOf(const BubblegumEventTeamMemberRank& entry) {
  const int32_t rank = HasGum(entry) ? entry.Rank : 0;
  return {.rank = rank,
          .name = entry.TeamMember.Name,
          .score = entry.BubblegumCount,
          .isPlayer = IsPlayer(entry),
          .prize = ForDisplay(RankReward(rank)),
          .prizeTracking = {"BubblegumEventLeaderboardEntry", fmt::format("Reward {}", rank)}};
}

// Works on a row that the leaderboard has already made. Only a prize that looks like a chest gets
// the picture of its rank, such as bubblegum-rank-2; others keep their own.
void DressRow(const engine::SceneObject& row, const BubblegumEventTeamMemberRank& entry) {
  row.FirstBelow<profile::PlayerAvatarIcon>(engine::Which::All)->RequestedAvatarIcon(entry.TeamMember.Id.Value);
  const Ref<kit::RewardView> prize = row.FirstBelow<kit::RewardView>(engine::Which::All);
  prize->RequireInternet();
  if (kit::LooksLikeAChest(prize->Bundle())) prize->SetPicture(fmt::format("bubblegum-rank-{}", entry.Rank));
}

}  // namespace

DESCRIBE(BubblegumScreen) {
  type.From<Popup>().FIELD(machine).FIELD(progressBar).FIELD(leaderboard).FIELD(teamIcon).FIELD(teamName);
}
COMPONENT(BubblegumScreen);

void BubblegumScreen::ShowTeam() {
  const teams::TeamPtr team = Services::Teams().CurrentPlayerTeam();
  // Without a team the icon and the name stay as they are.
  if (!team) return;
  teamIcon->Init(team->Icon);
  teamName->SetText(team->Name);
}

void BubblegumScreen::ShowChests(const std::string& clickSource) {
  const std::span<const int32_t> thresholds = Event().Milestones();
  // Thresholds beyond the number of chests are left out, and if there are fewer, only those are
  // shown.
  const int32_t count = std::min(static_cast<int32_t>(thresholds.size()), chestCount);
  std::vector<kit::MilestoneBar::Stop> stops;
  for (int32_t index = 0; index < count; ++index) {
    stops.push_back({thresholds[static_cast<size_t>(index)], ForDisplay(MilestoneReward(index)),
                     Event().IsMilestoneClaimed(index), fmt::format("bubblegum-chest-{}", index + 1)});
  }
  progressBar->SetStops(std::move(stops));
  progressBar->SetPoints(Event().TeamBubblegumCount());
  // A second pass, because the nodes of the stops are there only after SetStops. Indices start at
  // 0 but pictures and tracking at 1, so index 0 is bubblegum-chest-1 and "Reward 1".
  for (int32_t index = 0; index < count; ++index) {
    const auto chest = progressBar->StopNode(index)->FirstBelow<kit::RewardView>(engine::Which::All);
    chest->RequireInternet();
    chest->SetTooltipTracking({clickSource, fmt::format("Reward {}", index + 1)});
  }
}

void BubblegumScreen::ShowRanks(const Ranks& ranks) {
  std::vector<kit::RankEntry> rows;
  std::vector<int64_t> ids;
  for (const BubblegumEventTeamMemberRank& entry : ranks) {
    rows.push_back(RowOf(entry));
    ids.push_back(entry.TeamMember.Id.Value);
  }
  leaderboard->Show(rows);
  // Rows are matched to members by position, so the views must come in the order of the ranks, one
  // for each.
  for (size_t index = 0; index < ranks.size(); ++index) {
    DressRow(leaderboard->ActiveViews().at(index)->Owner(), ranks[index]);
  }
  // The avatars of all the rows are requested together, once the rows know whose they show.
  Services::PlayerAvatar().RequestPlayersAvatars(ids);
}

DESCRIBE(BubblegumEventPopup) {
  type.From<BubblegumScreen>().FIELD(timeTag).FIELD(play).FIELD(infoButton).FIELD(teamInfoButton);
  type.FIELD(notContributingLine);
}
COMPONENT(BubblegumEventPopup);

Ref<BubblegumEventPopup> BubblegumEventPopup::Open() {
  return FindOrOpen<BubblegumEventPopup>();
}

void BubblegumEventPopup::OnOpened() {
  Tracking::TrackEventPopupShown();
  // OnClosing publishes the counterpart. Without it the rest of the interface would stay hidden.
  Services::EventBus().Publish(hud::HideUIEvent{});
  timeTag->Follow([] { return Event().RemainingTime(); });
  ShowTeam();
  // A player who has added nothing can't claim, so a chest that the team has reached must not look
  // ready for them. ClaimReward explains it if they try.
  if (!Event().PlayerHasProgress()) progressBar->SetClaimableLook("Unearned");
  ShowChests("BubblegumEventPopupProgressBar");
  ShowMembers();

  Own(progressBar->ClaimClicked.Subscribe([this](int milestone) { ClaimReward(milestone); }));
  OnClick(infoButton, [this] { OpenInfo(); });
  CloseOnClick(teamInfoButton, [] {
    if (const auto home = kit::HomeScreen::Current()) home->Press(kit::HomePlace::Team);
  });
  play->Init(telemetry::GuiPlace::BubblegumEventScreen, Tracking::GetPlayTrackingDetails);
  CloseOn<home::PlayButtonClicking>();

  // The exchange clears the flag, so the rules open by themselves only once. What is new is
  // skipped then and the total is not remembered, so the next opening still shows the gain.
  if (std::exchange(Event().ShowInfoWhenOpeningPopup, false)) {
    OpenInfo();
  } else {
    ShowWhatIsNew();
  }
}

void BubblegumEventPopup::ShowMembers() {
  const Ranks ranks = Event().GetTeamMemberRanks();
  // The line parts those who have gum from those who have none. It takes the former to come first
  // in the ranks: with 3 of 5 members having gum, the count passed is 3.
  leaderboard->PutBelow(static_cast<int>(std::ranges::count_if(ranks, HasGum)), notContributingLine);
  ShowRanks(ranks);
}

void BubblegumEventPopup::ShowWhatIsNew() {
  const int32_t total = Event().TeamBubblegumCount();
  const int32_t previous = Event().PreviousTeamBubblegumCount();
  // The last chest is the celebration's.
  const int32_t reached = std::min(Event().ReachedMilestones(), chestCount - 1);
  // Chests count from 0 and reached from 1, so with two reached this asks about chest 1. If that
  // is unclaimed, the machine pours.
  machine->PlayAnimation(AnimationOnOpening(reached, Event().IsMilestoneClaimed(reached - 1), total != previous));
  // ShowChests has already set the bar to the total. It is put back only for a gain: from 20 to 35
  // it starts at 20 and runs up. A total that is the same or lower is shown at once.
  if (previous < total) {
    progressBar->SetPoints(previous);
    progressBar->AnimateTo(total);
  }
  // Comes last, since the steps above compare with the old count. Without it the same gain would
  // run again at the next opening.
  Event().RememberTeamBubblegumCount();
}

void BubblegumEventPopup::OpenInfo() {
  machine->StopAnimationAndRewind();
  kit::InfoPopup::Open("bubblegum/bubblegum_event_info_popup");
  Tracking::TrackClickingEventInfoButton();
}

Task<> BubblegumEventPopup::ClaimReward(int32_t milestone) {
  machine->StopAnimationAndRewind();
  Tracking::TrackClickingEventClaimButton(milestone + 1, Event().PlayerHasProgress());
  // Without own progress nothing is claimed: the player gets a tooltip at the chest, and the popup
  // stays open.
  if (!Event().PlayerHasProgress()) {
    ui::TooltipHelper::Explain(progressBar->StopNode(milestone)->Place(), "Meta.TeamEvent.ClaimTooltip",
                               "BubblegumEventClaimReward");
    Tracking::TrackEventPopupAfterClaimWithoutProgress();
    co_return;
  }
  // Kept from before the claim, because it decides both what is claimed and whether the popup
  // closes afterwards. With all chests reached, one press takes everything that is unclaimed.
  const bool isTheFinish = Event().AllMilestonesReached();
  const Task<> shown = isTheFinish ? Event().ClaimUnclaimedRewardsOnFinishedEvent() : Event().ClaimReward(milestone);
  // Looked at before the wait, so a chest that already counts as claimed changes on the bar while
  // its rewards are still being shown.
  if (Event().IsMilestoneClaimed(milestone)) progressBar->SetClaimed(milestone);
  // The wait is bound to the popup's life, so that Close is not reached once the popup has gone.
  co_await shown.WithCancellation(Life());
  if (isTheFinish) Close();
}

void BubblegumEventPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) Tracking::TrackClickingEventCloseButton();
  // This also ends the machine's sounds, which would otherwise go on after the popup.
  machine->StopAnimationAndRewind();
  machine->Fade(0);
  Services::EventBus().Publish(hud::ShowUIEvent{});
}

DESCRIBE(BubblegumEventWinPopup) {
  type.From<BubblegumScreen>().FIELD(claimButton);
}
COMPONENT(BubblegumEventWinPopup);

Ref<BubblegumEventWinPopup> BubblegumEventWinPopup::Open() {
  return FindOrOpen<BubblegumEventWinPopup>();
}

void BubblegumEventWinPopup::OnOpened() {
  Tracking::TrackWinPopupShown();
  ShowTeam();
  ShowChests("BubblegumEventWinPopupProgressBar");
  Ranks ranks = Event().GetTeamMemberRanks();
  // The player's own row stays whatever their rank and even with no gum. The others need both a
  // rewarded rank and some gum.
  std::erase_if(ranks, [](const BubblegumEventTeamMemberRank& entry) {
    return !IsPlayer(entry) && (entry.Rank > rewardedRanks || !HasGum(entry));
  });
  ShowRanks(ranks);
  const int32_t reached = Event().ReachedMilestones();
  // The arguments true and false rule out pouring and running, so the machine idles: one chest
  // reached gives IdleAlmostFull. All chests reached is a case of its own, as AnimationOnOpening
  // never answers with IdleEmpty.
  machine->PlayAnimation(reached >= chestCount ? BubblegumMachineAnimation::IdleEmpty
                                               : AnimationOnOpening(reached, true, false));
  OnClick(claimButton, [this] { Claim(); });
}

Task<> BubblegumEventWinPopup::Claim() {
  // A second press during the claim ends here. The flag is not set back, because the popup closes
  // after the claim.
  if (std::exchange(isClaiming, true)) co_return;
  Tracking::TrackClickingWinClaimButton();
  co_await Event().ClaimUnclaimedRewardsOnFinishedEvent().WithCancellation(Life());
  Close();
}

DESCRIBE(BubblegumEventInfoPopup) {
  type.From<InfoPopup>();
}
COMPONENT(BubblegumEventInfoPopup);

void BubblegumEventInfoPopup::OnOpened() {
  InfoPopup::OnOpened();
  Tracking::TrackEventInfoPopupShown();
}

void BubblegumEventInfoPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) Tracking::TrackClickingEventInfoCloseButton();
}

}  // namespace bubblegum
