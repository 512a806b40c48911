/*
 * Builds and draws the rows of the team feed. Make picks a template by the kind of the activity,
 * stores the activity in the new row and calls its Refresh, which sets the texts and picks a named
 * state. The rows keep no result of their own: after a help or a claim the popup calls Refresh
 * again, and the row reads the present state from the services. Taps go up to TeamFeedPopup, which
 * carries out the claim or the help.
 */
#include "features/teams/screens/team_feed_entries.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "features/card_backs/card_back_view.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/profile_settings.h"
#include "features/teams/feed/feed_texts.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"
#include "ui/header/notifications.h"
#include "ui/localization/localization.h"

namespace teams {
namespace {

using engine::Ref;
using ui::Localization;

// No team is larger, and a server that says otherwise must not fill the memory.
constexpr int32_t mostBarPieces = 30;

std::string TempletPathOf(const TeamFeedActivity& activity) {
  // Meta events have templates of their own, chosen by another overload. The kinds not named here
  // end at the plain notification.
  if (const auto* event = std::get_if<TeamFeedActivityMetaEvent>(&activity.Kind)) return TempletPathOf(*event);
  if (std::holds_alternative<TeamFeedActivityCoinRequest>(activity.Kind)) return "teams/feed/coin_request";
  const bool isAGift = std::holds_alternative<TeamFeedActivitySeasonPass>(activity.Kind);
  return isAGift ? "teams/feed/ui_TeamFeedSeasonPassBaseNotification" : "teams/feed/notification";
}

std::string ShortTextOf(rules::Coins coins) {
  return ui::LocalizationUtilities::CurrencyAmountToShortString(coins.Amount);
}

// Places count from 1. The newest help carries the coin.
const char* BarPieceAt(int32_t place, const TeamResourceRequest& request) {
  if (place == request.AmountTarget) return request.IsFull() ? "teams-bar-end-filled" : "teams-bar-end-empty";
  if (place == request.AmountProgress) return place == 1 ? "teams-bar-start-filled" : "teams-bar-top-filled";
  return place < request.AmountProgress ? "teams-bar-filled" : "teams-bar-empty";
}

}  // namespace

DESCRIBE(TeamFeedListEntry) {
  type.FIELD(words).FIELD(userName).FIELD(avatar).FIELD(stateRoot).FIELD(coinSpawn);
}

// The template has to carry the row class that fits the kind, because Refresh reads the activity
// with std::get, which throws for another kind. The activity is therefore stored before Refresh is
// called.
Ref<TeamFeedListEntry> TeamFeedListEntry::Make(const TeamFeedActivity& activity, engine::SceneObject& parent) {
  const auto entry = engine_support::InstantiateResource<TeamFeedListEntry>(TempletPathOf(activity), &parent);
  entry->Owner().SetName("Activity" + base::TextOf(activity.FeedActivityId));
  entry->activity = activity;
  entry->avatar->RequestedAvatarIcon(activity.UserId.Value);
  // Not every template shows the name in a label of its own.
  if (entry->userName) entry->userName->SetText(activity.UserName);
  entry->Refresh();
  return entry;
}

engine::Vec3 TeamFeedListEntry::ShowCoinNotification(int64_t amount) {
  // A template without a coin spawn shows no amount, and the coins then start from the middle of
  // nothing more special than the row's own position.
  if (!coinSpawn) return Place().Position();
  coinSpawn->Owner().SetActive(true);
  coinSpawn->Show(rules::Coins{amount}, Settings::RewardPresentation().tableauRewardsNotificationSettings);
  return coinSpawn->Place().Position();
}

bool TeamFeedListEntry::IsYou() const {
  return activity.UserId == Services::Teams().CurrentPlayer().Id;
}

void TeamFeedListEntry::SetState(const std::string& stem) {
  // For a player without an active profile, "BubbleYOU" becomes "BubbleYOUAvatarOff". A template
  // needs both states for every stem that its row uses.
  stateRoot->SetState(profile::IsProfileActive() ? stem : stem + "AvatarOff");
}

class TeamFeedListEntryNotification final : public TeamFeedListEntry {
 public:
  void Refresh() override {
    words->SetText(LocalizeNotification(std::get<TeamFeedActivityNotification>(activity.Kind), activity.UserName));
    SetState("Notice");
  }
  static void Describe(base::Describing<TeamFeedListEntryNotification>& type);
};

DESCRIBE(TeamFeedListEntryNotification) {
  type.From<TeamFeedListEntry>();
}
COMPONENT(TeamFeedListEntryNotification);

class TeamFeedListEntryMetaEvent final : public TeamFeedListEntry {
 public:
  static void Describe(base::Describing<TeamFeedListEntryMetaEvent>& type);

  void Refresh() override {
    const auto& event = std::get<TeamFeedActivityMetaEvent>(activity.Kind);
    words->SetText(LocalizeMetaEvent(event));
    SetState(IsYou() ? "BubbleYOU" : "BubbleOTHER");
    // Only some templates have the icon, and in the others Arg0 is not read as a card back.
    if (!cardBack) return;
    const auto type = static_cast<card_backs::CardBackType>(event.Arg0);
    // Arg0 comes with the event and may name a card back that has no setting here. The icon is
    // hidden then, and the text remains.
    cardBack->Owner().SetActive(Settings::CardBackSettings().HasSetting(type));
    cardBack->Init(type);
  }

 private:
  engine::OptionalRef<card_backs::CardBackIcon> cardBack;
};

DESCRIBE(TeamFeedListEntryMetaEvent) {
  type.From<TeamFeedListEntry>().FIELD(cardBack);
}
COMPONENT(TeamFeedListEntryMetaEvent);

class TeamFeedListEntrySeasonPass final : public TeamFeedListEntry {
 public:
  static void Describe(base::Describing<TeamFeedListEntrySeasonPass>& type);

  void Refresh() override {
    words->SetText(
        Localization::Get("Meta.Teams.TeamFeed.SeasonPassPurchased").WithReplacedPlaceholders(activity.UserName));
    amount->SetText(ShortTextOf(Services::Teams().TeamFeedSeasonPassGift()));
    // Asked first, so that a claimed gift looks the same to its buyer and to the others. Only an
    // unclaimed one depends on who bought it.
    if (Services::Teams().CurrentTeamPersistedData().IsTeamFeedActivityClaimed(activity.FeedActivityId)) {
      SetState("YouClaimedGift");
    } else {
      SetState(IsYou() ? "YouPurchasedPremium" : "OtherPurchasedPremium");
    }
  }

 private:
  void OnCreated() override {
    // ClaimGift calls Refresh on this row afterwards, which brings it to the claimed state.
    OnClick(claimButton, [this] { Owner().Above<TeamFeedPopup>()->ClaimGift(*this); });
  }

  Ref<engine::Button> claimButton;
  Ref<engine::Label> amount;
};

DESCRIBE(TeamFeedListEntrySeasonPass) {
  type.From<TeamFeedListEntry>().FIELD(claimButton).FIELD(amount);
}
COMPONENT(TeamFeedListEntrySeasonPass);

class TeamFeedListEntryCoinRequest final : public TeamFeedListEntry {
 public:
  static void Describe(base::Describing<TeamFeedListEntryCoinRequest>& type);

  // One that has gone from the list stays as it was drawn.
  void Refresh() override {
    const ITeamResourceRequestService& requests = Services::TeamResourceRequests();
    // Copies the newest version into the row's own activity, so that the bar, the state and the
    // next tap on help all work with it.
    if (const auto newest = requests.RequestById(Request().RequestId)) Request() = *newest;
    const TeamResourceRequest& request = Request();
    // The index counts from 0 and the level from 1, so an index of 4 is level 5.
    const int32_t askersLevel = Services::DuvedodozUsers().User(activity.UserId).LevelIndex + 1;

    words->SetText(Localization::Get("Meta.Teams.YourTeam.CoinsRequest").WithReplacedPlaceholders(activity.UserName));
    progress->SetText(ui::FormatProgress(request.AmountProgress, request.AmountTarget));
    // The player's own reward is asked for without a level, that of another by the level of the
    // one who asked.
    worth->SetText(ShortTextOf(IsYou() ? requests.CoinRequestCompleteRewardCoins()
                                       : requests.CoinRequestCompleteRewardCoins(askersLevel)));
    thankYou->SetText("+" + ShortTextOf(requests.CoinRequestAppreciationCoins()));
    // A player helps a request once, and a full one takes no more help.
    const bool mayHelp = !request.HasFulfilled(Services::Teams().CurrentPlayer().Id) && !request.IsFull();
    helpButton->SetInteractable(mayHelp);
    // Switches the parent, so that whatever surrounds the thank-you amount goes with it.
    thankYou->Owner().Parent()->SetActive(mayHelp);
    ShowBar();
    // Gives names such as "CompletedYou" or "InProgressOther". One side has to be a std::string,
    // because two literals cannot be added.
    SetState((IsOver() ? "Completed" : "InProgress") + std::string(IsYou() ? "You" : "Other"));
  }

 private:
  void OnCreated() override {
    // Help gets a copy of the request and a Ref to the row, since it waits for the server and the
    // list may be rebuilt meanwhile.
    OnClick(helpButton, [this] { Owner().Above<TeamFeedPopup>()->Help(Request(), this).Forget(); });
  }

  TeamResourceRequest& Request() { return std::get<TeamFeedActivityCoinRequest>(activity.Kind).Request; }

  // A request ends with its day in UTC: one made at 23:50 is over at 00:05. One that can be
  // claimed is over for the others, but for its owner it stays in progress until it is completed
  // or the day has passed.
  bool IsOver() {
    const base::DateTime now = Services::TimeProvider().UtcNow();
    return Request().IsCompleted() || Request().RequestDate < now.Date() || (!IsYou() && Request().IsClaimable(now));
  }

  void ShowBar() {
    // Read before the old pieces are destroyed. On the first drawing the bar is empty and no piece
    // pops, and on later ones the newest piece is made from newPiece. Both prototypes must lie
    // outside the bar, or they would be destroyed with its children.
    const bool isAnUpdate = !bar->Children().empty();
    bar->DestroyAllChildren();
    // A target of 5 draws 5 pieces, and one of 100 stops at 30.
    for (int32_t place = 1; place <= std::min(Request().AmountTarget, mostBarPieces); ++place) {
      const bool pops = isAnUpdate && place == Request().AmountProgress;
      const Ref<engine::Image> piece = engine::Instantiate(pops ? newPiece : barPiece, bar.Get());
      piece->SetSpriteNamed(BarPieceAt(place, Request()));
      piece->Owner().SetActive(true);
    }
  }

  Ref<engine::Button> helpButton;
  Ref<engine::SceneObject> bar;
  Ref<engine::Image> barPiece;
  Ref<engine::Image> newPiece;
  Ref<engine::Label> progress;
  Ref<engine::Label> worth;
  Ref<engine::Label> thankYou;
};

DESCRIBE(TeamFeedListEntryCoinRequest) {
  type.From<TeamFeedListEntry>().FIELD(helpButton).FIELD(bar).FIELD(barPiece).FIELD(newPiece).FIELD(progress);
  type.FIELD(worth).FIELD(thankYou);
}
COMPONENT(TeamFeedListEntryCoinRequest);

}  // namespace teams
