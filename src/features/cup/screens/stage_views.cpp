/*
 * Draws parts that the cup's popups are built from: the strip of stage cards, the leaderboard and
 * the grand prize. Strip and leaderboard turn the model's stages or participants into views in
 * Init; the strip then waits in OnUpdate until there is a layout to scroll by. The leaderboard
 * lets the kit's list build its rows first, then adds the cup's own details to each, matching them
 * by index.
 */
#include "features/cup/screens/stage_views.h"

#include "contracts/economy/rewards_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/scroll_view.h"
#include "features/cup/screens/cup_texts.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_service.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "kit/views/leaderboard.h"
#include "ui/controls/state_root.h"

namespace cup {
namespace {

using economy::RewardBundle;
using engine::Ref;
using engine::SceneObject;

const kit::TooltipTracking rewardTooltip{"RavUriroTournamentReward", "RavUriroTournament"};

// With its coins as the player would get them now.
RewardBundle RewardsToShow(const RavUriroTournamentModel& model, Id stageId, int32_t rank) {
  const RewardBundle bundle = RewardBundle::CreateItemBundle(model.Rewards().RewardsForStageAndRank(stageId, rank));
  // An empty bundle is returned as it is, so callers can test Rewards to see whether a rank pays.
  return bundle.Rewards.empty() ? bundle : Services::Rewards().ResolveToDisplay(bundle, {}, false);
}

std::string_view CardStateOf(const CupStage& stage, base::DateTime now) {
  if (stage.ActivePeriod.IsInInterval(now)) return "current";
  return now > stage.ActivePeriod.End ? "completed" : "locked";
}

kit::RankEntry RankEntryOf(const CupParticipant& participant, const RavUriroTournamentModel& model, Id stageId) {
  const teams::IDuvedodozUsers& users = Services::DuvedodozUsers();
  const teams::DuvedodozUser player = users.CurrentUser();
  const bool isPlayer = participant.Id == player.Id.Value;
  kit::RankEntry entry{.rank = participant.Rank,
                       .name = isPlayer ? player.Name : users.User({participant.Id}).Name,
                       .score = participant.Value,
                       .isPlayer = isPlayer,
                       .prizeTracking = rewardTooltip};
  // The row shows a prize only for a rank with a chest in the config, and the chest is set only if
  // the bundle holds something.
  if (const std::optional<economy::ChestType> chest = model.Config().ChestForRank(participant.Rank)) {
    entry.prize = RewardsToShow(model, stageId, participant.Rank);
    if (!entry.prize.Rewards.empty()) entry.prize.ChestType = chest;
  }
  return entry;
}

}  // namespace

// The order decides: a second chance wins over the finals, and both win over the names.
// IsEntryPoint counts only for a stage that none of these fit.
std::string EmblemOf(const CupStage& stage) {
  if (stage.IsSecondChance()) return "cup-stage-second-chance";
  if (stage.IsFinal) return "cup-stage-finals";
  if (stage.Name == base::TextOf(CupStageName::SemiFinals)) return "cup-stage-semi-final";
  if (stage.Name == base::TextOf(CupStageName::QuarterFinals)) return "cup-stage-quarter-final";
  return stage.IsEntryPoint ? "cup-stage-qualifiers" : "cup-stage-knock-out";
}

DESCRIBE(RavUriroTournamentUIProgression) {
  type.FIELD(stageCard).FIELD(arrow).FIELD(scroll);
}
COMPONENT(RavUriroTournamentUIProgression);

void RavUriroTournamentUIProgression::Init(const RavUriroTournamentModel& model) {
  const Id currentId = model.Cup().CurrentStage()->Id;
  SceneObject& strip = scroll->Content().Owner();
  // Lets Init run again without doubling the cards. The templates stageCard and arrow must lie
  // outside the strip, as they are cloned after this.
  strip.DestroyAllChildren();
  cardToFocusOn = nullptr;
  hasScrolled = false;
  for (const CupStagePtr& stage : model.Cup().Stages()) {
    if (stage->IsSecondChance() && stage->Id != currentId) continue;
    const Ref<SceneObject> card = AddCard(stage, model.Now());
    // The first card stands in until the current stage's card comes up; later ones don't replace
    // that.
    if (!cardToFocusOn || stage->Id == currentId) cardToFocusOn = card;
    if (!stage->Transitions.empty()) arrow->Clone(&strip)->SetActive(true);
  }
}

Ref<SceneObject> RavUriroTournamentUIProgression::AddCard(const CupStagePtr& stage, base::DateTime now) {
  const Ref<SceneObject> card = stageCard->Clone(&scroll->Content().Owner());
  card->SetName(stage->Name);
  card->SetActive(true);
  card->Get<ui::StateRoot>()->SetState(CardStateOf(*stage, now));
  card->Find("Emblem")->Get<engine::Image>()->SetSpriteNamed(EmblemOf(*stage));
  RavUriroTournamentLocalization::InitAllBelow(*card, {.stage = stage});
  return card;
}

// The cards have their places only after a layout.
void RavUriroTournamentUIProgression::OnUpdate(float /*seconds*/) {
  if (hasScrolled || !cardToFocusOn) return;
  const float window = scroll->Viewport().Size().x;
  const float content = scroll->Content().Size().x;
  // No layout yet: hasScrolled stays false, so the next update tries again.
  if (window <= 0 || content <= 0) return;
  const float middle = cardToFocusOn->Place().LocalPosition().x;
  // Centres the card, as a share of the distance that can be scrolled. With content 1000 and
  // window 400, a middle at 500 gives (500 - 200) / 600 = 0.5; one at 100 gives a negative value,
  // clamped to 0, so the strip doesn't pass its edge. Content no wider than the window would make
  // the divisor zero or negative, hence the test.
  scroll->SetHorizontalPosition(content > window ? std::clamp((middle - window / 2) / (content - window), 0.f, 1.f)
                                                 : 0);
  hasScrolled = true;
}

// What the cup adds to a row of the kit: the face that the server tells, the danger, and the rewards on a tap.
class RavUriroTournamentLeaderboardEntry final : public ui::UiControl {
 public:
  static void Describe(base::Describing<RavUriroTournamentLeaderboardEntry>& type);

  void Init(const CupParticipant& participant, bool isPlayer, bool isFacingElimination, RewardBundle rewardsOfTheRank) {
    portrait->RequestedAvatarIcon(participant.Id);
    standing->SetState(isFacingElimination ? "PlayerEntryFacingElimination" : "PlayerEntry");
    // The state marks each row in danger, the icon only the player's own.
    warningIcon->SetActive(isPlayer && isFacingElimination);
    rewards = std::move(rewardsOfTheRank);
  }

 private:
  void OnCreated() override {
    // Bound once; the tap reads the field, so it shows what the latest Init put there.
    OnClick(Get<engine::Button>(), [this] {
      if (!rewards.Rewards.empty()) kit::ShowContents(rewards, *tooltipTarget, rewardTooltip);
    });
  }

  Ref<profile::PlayerAvatarIcon> portrait;
  Ref<ui::StateRoot> standing;
  Ref<SceneObject> warningIcon;
  Ref<SceneObject> tooltipTarget;
  RewardBundle rewards;
};

DESCRIBE(RavUriroTournamentLeaderboardEntry) {
  type.FIELD(portrait).FIELD(standing).FIELD(warningIcon).FIELD(tooltipTarget);
}
COMPONENT(RavUriroTournamentLeaderboardEntry);

DESCRIBE(RavUriroTournamentLeaderboard) {
  type.FIELD(list).FIELD(eliminationDivider);
}
COMPONENT(RavUriroTournamentLeaderboard);

void RavUriroTournamentLeaderboard::Init(const RavUriroTournamentModel& model, const CupStage& stage) {
  const std::vector<CupParticipant> participants = stage.Participants.OrderedByValue();
  const auto isFacingElimination = [&](const CupParticipant& each) {
    return each.Rank > stage.WinningRankSpan.EndRank;
  };
  std::vector<kit::RankEntry> entries;
  for (const CupParticipant& each : participants) entries.push_back(RankEntryOf(each, model, stage.Id));

  const auto firstInDanger = std::ranges::find_if(participants, isFacingElimination);
  // The index of the first row in danger is also the number of rows above it: with an EndRank of 3
  // and rows ranked 1 to 10 it is 3. With nobody in danger it equals the number of rows.
  list->PutBelow(static_cast<int>(firstInDanger - participants.begin()), eliminationDivider);
  eliminationDivider->Get<ui::StateRoot>()->SetState(stage.IsFinal ? "Podium" : "Down");
  // Has to come before ActiveViews is read: views, entries and participants share one index below.
  list->Show(entries);

  std::vector<int64_t> ids;
  for (size_t row = 0; row < participants.size(); ++row) {
    const CupParticipant& each = participants[row];
    list->ActiveViews()[row]->Get<RavUriroTournamentLeaderboardEntry>()->Init(
        each, entries[row].isPlayer, isFacingElimination(each), RewardsToShow(model, stage.Id, each.Rank));
    ids.push_back(each.Id);
  }
  Services::PlayerAvatar().RequestPlayersAvatars(ids);
}

// The first prize of the finals, in the bundle of its node.
class RavUriroTournamentGrandPrize final : public ui::UiControl {
 private:
  // Nothing hands this component a model, so it fetches the current one itself; without one it
  // logs an error and shows nothing.
  void OnStarted() override {
    const ModelPtr model = RavUriroTournamentModel::CurrentModel();
    if (!model) {
      return framework::Log::Error("RavUriroTournamentGrandPrize can't setup prizes. RavUriroTournamentModel is null");
    }
    Get<kit::BundleView>()->Show(RewardsToShow(*model, model->Cup().FinalStage()->Id, 1).Rewards);
  }
};
COMPONENT(RavUriroTournamentGrandPrize);

}  // namespace cup
