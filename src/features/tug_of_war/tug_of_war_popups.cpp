#include "features/tug_of_war/tug_of_war_popups.h"

#include <fmt/format.h>

#include "base/json.h"
#include "base/json_text.h"
#include "contracts/economy/game_feature.h"
#include "contracts/home/home_events.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "features/tug_of_war/tug_of_war_views.h"
#include "kit/competition/matchmaking_popup.h"
#include "kit/home/home_widget.h"
#include "kit/home/play_button_controller.h"
#include "kit/home_button.h"
#include "kit/text_table.h"
#include "kit/views/time_tag.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/gui_tracking.h"
#include "ui/tooltips/tooltip.h"

namespace tug_of_war {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::Localization;

const kit::HomeWidget widget(kit::HomePlace::TugOfWar, "tug_of_war/tug_of_war_button");

ITugOfWarService& War() {
  return Services::TugOfWar();
}

const char* CardRankLocalizationKey(rules::CardRank rank) {
  if (rank == rules::CardRank::J) return "Meta.TugOfCards.Jacks";
  return rank == rules::CardRank::Q ? "Meta.TugOfCards.Queens" : "Meta.TugOfCards.Kings";
}

const char* ResultKey(const WarStanding& war) {
  return war.IsPlayerTeamFirst() ? "Meta.TugOfCards.Finished.TeamWon" : "Meta.TugOfCards.Finished.TeamLost";
}

std::string Text(const char* key) {
  return Localization::Get(key);
}

std::string GoalDescription() {
  const rules::CardRank rank = Settings::TugOfWarSettings().TeamTargetCard(War().Team());
  return Localization::Get("Meta.TugOfCards.Subtitle").WithParameter("0", Text(CardRankLocalizationKey(rank)));
}

const kit::TextTable texts("TugOfWar",
                           {{"PlayerTeamName", [] { return Text(TeamLooks::Of(War().Team()).teamKey); }},
                            {"OpponentCharacterName",
                             [] { return Text(TeamLooks::Of(War().Standing().opponentTeam).characterKey); }},
                            {"TugOfWarPopupGoalDescription", GoalDescription},
                            {"PlayerTeamRank", [] { return fmt::format("#{}", War().PlayerRank()); }}});

base::JsonObjectBuilder Details() {
  return base::JsonObjectBuilder().Add("level", std::to_string(Services::LevelProgression().LevelOrdinal()));
}

base::JsonObjectBuilder DetailsWithStatus(const WarStanding& war) {
  return Details().Add("status", war.IsPlayerTeamFirst() ? "win" : "lose");
}

std::string SecondsLeft() {
  return fmt::format("{}", War().Time().Remaining().TotalSeconds());
}

void TrackShown(GuiPlace where, const base::JsonObjectBuilder& details) {
  telemetry::TrackGuiShown(Services::Tracking(), where, details.ToString());
}

bool SaysThatItIsOffline(const engine::Button& button) {
  return ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &button.Place()});
}

base::Task<> MeetTheTeam() {
  std::vector<kit::MatchmakingPopup::Seat> seats;
  for (const kit::TournamentParticipant& member : War().Participants().Gather()) {
    const int64_t ownAvatar = Services::PlayerData().GetPlayerAvatarId();
    seats.push_back({member, member.IsPlayer() ? kit::AvatarPicture(ownAvatar) : kit::AvatarPictureFor(member.name)});
  }
  co_await kit::MatchmakingPopup::Open("tug_of_war/matchmaking_popup", seats);
  ui::PopupManager::Instance().Open<TugOfWarPopup>();
}

base::Task<> ExplainAndOfferToJoin() {
  const auto settings = ui::PopupSettings::Default().WithNoAnimateOut();
  co_await ui::PopupManager::Instance().Open<TugOfWarInfoPopup>(settings)->HideCompletion();
  ui::PopupManager::Instance().Open<TugOfWarJoinPopup>();
}

}  // namespace

class TugOfWarButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<TugOfWarButtonController>& type);

 private:
  std::optional<Look> CurrentLook() const override {
    if (!War().IsBattleOngoing() && !War().IsEventAvailable()) return {};
    return Look{.timeLeft = War().Time().Remaining(), .hasNews = !War().IsBattleOngoing()};
  }

  void OnRefreshed() override {
    const bool isInBattle = War().IsBattleOngoing();
    icon->SetSpriteNamed(isInBattle ? TeamLooks::Of(War().Team()).emblem : "home-tug-of-war");
    position->SetActive(isInBattle);
    ring->SetActive(isInBattle);
    if (isInBattle) share->SetFill(War().Standing().TeamShare());
  }

  void OnPressed() override {
    if (SaysThatItIsOffline(*Button())) return;
    // A lesson leads here before the home screen has been idle, and so before the teams are drawn.
    War().UpdateTournament();
    if (War().IsBattleOngoing()) {
      ui::PopupManager::Instance().Open<TugOfWarPopup>();
    } else if (War().InfoPopupShownOnce()) {
      ui::PopupManager::Instance().Open<TugOfWarJoinPopup>();
    } else {
      ExplainAndOfferToJoin().Forget();
    }
    telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::MetaScreen, GuiElement::TugOfWarMetaButton,
                                   Details().ToString());
  }

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::SceneObject> position;
  engine::Ref<engine::SceneObject> ring;
  engine::Ref<engine::Image> share;
};

DESCRIBE(TugOfWarButtonController) {
  type.From<HomeButton>().FIELD(icon).FIELD(position).FIELD(ring).FIELD(share);
}
COMPONENT(TugOfWarButtonController);

COMPONENT(TugOfWarInfoPopup);

void TugOfWarInfoPopup::OnOpened() {
  InfoPopup::OnOpened();
  TrackShown(GuiPlace::TugOfWarStartPopUp, Details().Add("screen", "tutorial"));
}

DESCRIBE(TugOfWarJoinPopup) {
  type.From<Popup>().FIELD(joinButton).FIELD(pull).FIELD(ourEmblem).FIELD(theirEmblem).FIELD(timeTag);
}
COMPONENT(TugOfWarJoinPopup);

void TugOfWarJoinPopup::OnOpened() {
  War().SetInfoPopupShownOnce();
  const WarStanding war = War().Standing();
  pull->ShowTeams(war);
  ourEmblem->SetSpriteNamed(TeamLooks::Of(war.team).emblem);
  theirEmblem->SetSpriteNamed(TeamLooks::Of(war.opponentTeam).emblem);
  timeTag->Follow([] { return War().Time().Remaining(); });
  OnClick(joinButton, [this] { Join(); });
}

base::OptionalText TugOfWarJoinPopup::TrackingDetails() const {
  return Details().Add("screen", "entry").ToString();
}

void TugOfWarJoinPopup::Join() {
  if (IsClosingInProgress() || SaysThatItIsOffline(*joinButton)) return;
  War().UpdateTournament();
  War().JoinTournament();
  Close();
  // It may have ended while the player was looking.
  if (War().IsBattleOngoing()) MeetTheTeam().Forget();
  TrackPress(GuiElement::EventButton);
}

DESCRIBE(TugOfWarPopup) {
  type.From<Popup>().FIELD(play).FIELD(leaderboard).FIELD(versusItem).FIELD(pull).FIELD(chestButton).FIELD(timeTag);
}
COMPONENT(TugOfWarPopup);

void TugOfWarPopup::OnOpened() {
  const WarStanding war = War().Standing();
  leaderboard->Show(TugOfWarLeaderboardEntry::EntriesOf(War().Participants().OrderedByValue()));
  versusItem->Show(war);
  pull->ShowTeams(war);
  pull->ShowLead(war);
  timeTag->Follow([] { return War().Time().Remaining(); });
  play->Init(GuiPlace::TugOfWarScreen);
  CloseOn<home::PlayButtonClicking>();
  OnClick(chestButton, [this] { ShowTeamPrize(); });
  TrackShown(GuiPlace::TugOfWarScreen, DetailsWithStatus(war).Add("timeleft", SecondsLeft()).Add("screen", ""));
}

void TugOfWarPopup::OnClosing(bool isCloseButtonClicked) {
  if (!isCloseButtonClicked) return;
  const std::string details = Details().Add("timeleft", SecondsLeft()).ToString();
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::TugOfWarScreen, GuiElement::CloseButton, details);
}

void TugOfWarPopup::ShowTeamPrize() {
  if (SaysThatItIsOffline(*chestButton)) return;
  const economy::RewardBundle prize = ShownBundleOf(Settings::Economy().GetTugOfWarTeamReward(1));
  if (!prize.Rewards.empty()) kit::ShowContents(prize, chestButton->Owner(), {"TugOfWarChest", "Reward"});
}

DESCRIBE(TugOfWarFinishedPopup) {
  type.From<Popup>().FIELD(teamResult).FIELD(youRanked).FIELD(leaderboardEntry).FIELD(versusItem).FIELD(pull);
  type.FIELD(doneButton);
}
COMPONENT(TugOfWarFinishedPopup);

engine::Ref<TugOfWarFinishedPopup> TugOfWarFinishedPopup::Open(const WarStanding& result) {
  const auto settings = ui::PopupSettings::Default().WithAutoCloseOnBackground();
  const auto popup = ui::PopupManager::Instance().Open<TugOfWarFinishedPopup>(settings);
  popup->result = result;
  return popup;
}

void TugOfWarFinishedPopup::OnOpened() {
  teamResult->SetKey(ResultKey(result));
  youRanked->Localize("Meta.TugOfCards.Finished.YouRanked", result.position);
  kit::RankEntry own = kit::RankEntriesOf(kit::Standings{War().Participants().Participant(kit::playerId)}).front();
  own.rank = result.position;
  own.score = result.playerScore;
  leaderboardEntry->SetData(own);
  leaderboardEntry->ShowCardOf(result.team);
  versusItem->Show(result);
  pull->ShowTeams(result);
  Get<engine::Animator>()->Play(result.IsPlayerTeamFirst() ? "Won" : "Lost");
  CloseOnClick(doneButton);
  TrackShown(GuiPlace::TugOfWarScreen, DetailsWithStatus(result).Add("screen", "finished"));
}

bool TugOfWarRewardFlow::IsDue() {
  // It is the last to be paid.
  return economy::FindOwed(owedTeamPrize).has_value();
}

base::Task<> TugOfWarRewardFlow::Execute(base::CancelToken token) {
  constexpr auto feature = economy::GameFeature::TugOfWar;
  for (const economy::OwedReward& ofTheTeam : economy::AllOwed(owedTeamPrize)) {
    const auto result = base::FromJson<WarStanding>(ofTheTeam.details);
    const std::optional<economy::OwedReward> ofThePlace = economy::FindOwed(owedPlacePrize);
    if (ofThePlace && ofThePlace->details == ofTheTeam.details) {
      co_await TugOfWarFinishedPopup::Open(result)->HideCompletion().WithCancellation(token);
      const rewards::ShownReward place = rewards::ClaimAndShow(feature, *ofThePlace);
      co_await place.Closed().WithCancellation(token);
    }
    const rewards::ShownReward team =
        rewards::ClaimAndShow(feature, ofTheTeam, economy::noMark, {.customTitleKey = ResultKey(result)});
    co_await team.Closed().WithCancellation(token);
  }
}

}  // namespace tug_of_war
