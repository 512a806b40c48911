/*
 * Shows a war's standing as two bars that meet, as a rope with a knot between the teams, and as
 * the rows of the team's leaderboard. The pictures go by the team, through TeamLooks. The bars and
 * the knot get their aim from the same TeamShare but limit it differently, and move after the same
 * delay and for the same time. The rows are filled in two steps: EntriesOf puts the prize of its
 * rank into each entry, and OnDataChanged later draws from that.
 */
#include "features/tug_of_war/tug_of_war_views.h"

#include "contracts/economy/rewards_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/formatting/item_format.h"

namespace tug_of_war {
namespace {

using engine::Tweens;

// Each bar keeps room for its emblem and its score.
constexpr float leastShareOfABar = 0.3f;
constexpr float knotTravel = 120;
// A lead of this share of all points pulls the knot all the way.
constexpr float decisiveLead = 0.1f;
// Shared by the bars and the knot, so they set off together; the time below lets them arrive
// together too.
constexpr float secondsBeforeThePull = 0.4f;
constexpr float secondsOfThePull = 0.8f;

}  // namespace

economy::RewardBundle ShownBundleOf(const std::vector<economy::SingleReward>& rewards) {
  const auto bundle = economy::RewardBundle::CreateItemBundle(economy::ToItemList(rewards));
  return Services::Rewards().ResolveToDisplay(bundle, std::nullopt, true);
}

DESCRIBE(TugOfWarVersusItem) {
  type.FIELD(ours).FIELD(theirs).FIELD(ourEmblem).FIELD(theirEmblem).FIELD(ourScore).FIELD(theirScore);
  type.FIELD(ourRosette).FIELD(theirRosette).FIELD(versus);
}
COMPONENT(TugOfWarVersusItem);

void TugOfWarVersusItem::Show(const WarStanding& war) {
  ours->SetSpriteNamed(TeamLooks::Of(war.team).bar);
  theirs->SetSpriteNamed(TeamLooks::Of(war.opponentTeam).bar);
  ourEmblem->SetSpriteNamed(TeamLooks::Of(war.team).emblem);
  theirEmblem->SetSpriteNamed(TeamLooks::Of(war.opponentTeam).emblem);
  ourScore->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(war.teamScore));
  theirScore->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(war.opponentScore));
  ourRosette->SetActive(war.IsPlayerTeamFirst());
  theirRosette->SetActive(!war.IsPlayerTeamFirst());
  // 900 against 100 is a share of 0.9 but is drawn as 0.7, so the losers' bar still has room. The
  // scores in the labels aren't limited.
  const float share = std::clamp(war.TeamShare(), leastShareOfABar, 1 - leastShareOfABar);
  // Starts from an even field. OutBack runs a little past its aim and comes back, so the bars may
  // pass the limit for a moment.
  Tweens::Value(0.5f, share, secondsOfThePull, [this](float value) { MeetAt(value); })
      .Ease(engine::Easing::OutBack)
      .Delay(secondsBeforeThePull)
      .Bind(this);
}

// Both bars and the sign between them use the one share, so no gap or overlap can open while it
// moves. At 0.7 ours takes the left 70 percent.
void TugOfWarVersusItem::MeetAt(float share) {
  engine::UiTransform::Of(*ours).SetAnchors({0, 0}, {share, 1});
  engine::UiTransform::Of(*theirs).SetAnchors({share, 0}, {1, 1});
  versus->SetAnchor({share, 0.5f});
}

DESCRIBE(TugOfWarPull) {
  type.FIELD(team).FIELD(rivals).FIELD(knot);
}
COMPONENT(TugOfWarPull);

void TugOfWarPull::ShowTeams(const WarStanding& war) {
  team->SetSpriteNamed(TeamLooks::Of(war.team).character);
  rivals->SetSpriteNamed(TeamLooks::Of(war.opponentTeam).character);
}

void TugOfWarPull::ShowLead(const WarStanding& war) {
  // 55 against 45 is a lead of 0.5 and moves the knot by 60; from 60 against 40 on it's the full
  // 120. The minus sends it to the left, to the player's team, when that team leads.
  const float lead = std::clamp((war.TeamShare() - 0.5f) / decisiveLead, -1.0f, 1.0f);
  Tweens::MoveAnchored(*knot, {-lead * knotTravel, knot->AnchoredPosition().y}, secondsOfThePull)
      .Ease(engine::Easing::OutBack)
      .Delay(secondsBeforeThePull);
}

DESCRIBE(TugOfWarLeaderboardEntry) {
  type.From<RankRow>().FIELD(card).FIELD(chest);
}
COMPONENT(TugOfWarLeaderboardEntry);

std::vector<kit::RankEntry> TugOfWarLeaderboardEntry::EntriesOf(const kit::Standings& team) {
  std::vector<kit::RankEntry> entries = kit::RankEntriesOf(team);
  for (kit::RankEntry& entry : entries) {
    // Goes by the rank in the entry and not by its place in the list.
    entry.prize = ShownBundleOf(Settings::Economy().GetTugOfWarReward(entry.rank));
    entry.prizeTracking = {"TugOfWarLeaderboardEntry", "Reward" + std::to_string(entry.rank)};
  }
  return entries;
}

void TugOfWarLeaderboardEntry::ShowCardOf(TeamType team) {
  card->SetSpriteNamed(TeamLooks::Of(team).card);
}

void TugOfWarLeaderboardEntry::OnDataChanged() {
  RankRow::OnDataChanged();
  ShowCardOf(Services::TugOfWar().Team());
  const std::optional<std::string> picture = Settings::TugOfWarUISettings().RewardIcon(Data().rank);
  // Set both ways, so a row that gets other data doesn't keep the chest of its former rank.
  chest->Owner().SetActive(picture.has_value());
  if (!picture) return;
  // As a chest, whatever is in it: no amount, and a tap tells the contents.
  economy::RewardBundle contents = Data().prize;
  // Changes a copy, so the prize in the row's data stays as it was.
  contents.ChestType = economy::ChestType::TugOfWarFirstPlaceChest;
  chest->Show(contents);
  // Comes after Show, so the picture of the rank has the last word.
  chest->SetPicture(*picture);
}

}  // namespace tug_of_war
