/*
 * Fills the popups for the life of a stage and records which of them the player has seen. Each
 * Open asks OpenAs for the template named in the UI config, and Init sets states, texts and timers
 * from the model. The meta flow reads some of the marks made in Init to decide what to show, so
 * moving one changes which popups come back. Popups about an ended stage carry it as a field, as
 * the current stage may be another.
 */
#include "features/cup/screens/stage_popups.h"

#include "contracts/home/home_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "features/cup/cup_log.h"
#include "features/cup/screens/cup_lesson.h"
#include "features/cup/screens/cup_widget.h"
#include "kit/home/play_button_controller.h"
#include "kit/views/time_tag.h"
#include "rewards/widgets/tap_buttons.h"
#include "telemetry/gui_ids.h"

namespace cup {

using engine::Ref;

DESCRIBE(RavUriroTournamentTournamentBeginsPopup) {
  type.From<CupPopup>().FIELD(progression);
}
COMPONENT(RavUriroTournamentTournamentBeginsPopup);

Ref<RavUriroTournamentTournamentBeginsPopup> RavUriroTournamentTournamentBeginsPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentTournamentBeginsPopup>(model, &UIConfig::tournamentBeginsPopup);
}

// Serves as both invitation and welcome. Before the player has joined it leaves no mark, so
// IntroduceTheStage can show it again, in its Joined state, once the stage runs.
void RavUriroTournamentTournamentBeginsPopup::Init() {
  if (model->PlayerStatus() != PlayerStatus::NotJoined) {
    LogFlow("Marking has seen tournament begins popup as true.");
    model->Record().MarkTournamentBeginsPopupSeen();
    SetState("Joined");
  }
  progression->Init(*model);
  Services::EventBus().Publish(RavUriroTournamentTournamentBeginsEvent{});
  RavUriroTournamentTutorials::TournamentBegins();
}

DESCRIBE(RavUriroTournamentMainPopup) {
  type.From<CupPopup>().FIELD(leaderboard).FIELD(emblem).FIELD(timeTag).FIELD(play).FIELD(refreshButton);
}
COMPONENT(RavUriroTournamentMainPopup);

Ref<RavUriroTournamentMainPopup> RavUriroTournamentMainPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentMainPopup>(model, &UIConfig::mainPopup);
}

void RavUriroTournamentMainPopup::Init() {
  model->Record().MarkTournamentBeginsPopupSeen();
  // Matters most after the announcement or the second chance popup, as neither of them marks the
  // stage's intro.
  model->Record().MarkStageIntroPopupSeen(CurrentStage().Id);
  SetState(StateName());
  emblem->SetSpriteNamed(EmblemOf(CurrentStage()));
  timeTag->CountDownTo(CurrentStage().ActivePeriod.End);
  leaderboard->Init(*model, CurrentStage());
  play->Init(telemetry::GuiPlace::RavUriroTournamentMainPopup);
  CloseOn<home::PlayButtonClicking>();
  OnClick(refreshButton, [this] { Refresh().Forget(); });
  RavUriroTournamentTutorials::Leaderboard();
}

// A rank equal to EndRank still qualifies: with an EndRank of 10, rank 10 is Qualifying and 11
// Eliminating, or EliminatingSecondChance in a second chance. The finals have one state for every
// rank.
std::string RavUriroTournamentMainPopup::StateName() const {
  const CupStage& stage = CurrentStage();
  if (stage.IsFinal) return "Finals";
  const std::string state = model->CurrentPlayer().Rank > stage.WinningRankSpan.EndRank ? "Eliminating" : "Qualifying";
  return stage.IsSecondChance() ? state + "SecondChance" : state;
}

// The widget opens whichever popup fits by now, and this one makes way for it.
base::Task<> RavUriroTournamentMainPopup::Refresh() {
  const Ref<RavUriroTournamentWidget> widget = RavUriroTournamentWidget::Current();
  if (!widget) co_return;
  // The wait is tied to this popup's life, so Close isn't run for one that has gone meanwhile. If
  // the press fails, Close isn't reached either, and this popup stays.
  co_await widget->OnPressedAsync().WithCancellation(Life());
  Close();
}

DESCRIBE(RavUriroTournamentStageEndedCooldownPopup) {
  type.From<CupPopup>().FIELD(timeTag);
}
COMPONENT(RavUriroTournamentStageEndedCooldownPopup);

Ref<RavUriroTournamentStageEndedCooldownPopup> RavUriroTournamentStageEndedCooldownPopup::Open(const ModelPtr& model,
                                                                                               CupStagePtr stage) {
  const auto popup = OpenAs<RavUriroTournamentStageEndedCooldownPopup>(model, &UIConfig::stageEndedCooldownPopup);
  // Init reads the stage, so it has to be set before Init runs.
  popup->stage = std::move(stage);
  return popup;
}

void RavUriroTournamentStageEndedCooldownPopup::Init() {
  model->Record().MarkStageCooldownPopupSeen(stage->Id);
  const std::string_view beforeTheFinals = stage->IsSecondChance() ? "SecondChanceStage" : "NormalStage";
  SetState(stage->IsFinal ? "FinalStage" : beforeTheFinals);
  timeTag->Follow([this] { return model->GetStageCooldownRemainingTime(); });
  RavUriroTournamentLocalization::InitAllBelow(Owner(), {.stage = stage});
}

void RavUriroTournamentStageEndedCooldownPopup::OnUpdate(float /*seconds*/) {
  if (!model->GetStageInCooldown()) Close();
}

DESCRIBE(RavUriroTournamentStageEndedPopup) {
  type.From<CupPopup>().FIELD(leaderboard).FIELD(heroPicture).FIELD(nextStageTimer);
}
COMPONENT(RavUriroTournamentStageEndedPopup);

Ref<RavUriroTournamentStageEndedPopup> RavUriroTournamentStageEndedPopup::Open(const ModelPtr& model, CupStagePtr stage,
                                                                               int32_t rank) {
  const auto popup = OpenAs<RavUriroTournamentStageEndedPopup>(model, &UIConfig::stageEndedPopup);
  popup->stage = std::move(stage);
  popup->rank = rank;
  return popup;
}

void RavUriroTournamentStageEndedPopup::Init() {
  SetState(StateName());
  // A copy, as the stage is shared: a group fetched below goes into this one alone. The
  // leaderboard uses it only during its own Init, so a local is enough.
  CupStage withItsGroup = *stage;
  // The list of stages has a group only for the stage that the player is still in, and for the finals.
  if (stage->Participants.entries.empty())
    withItsGroup.Participants = model->Cup().Api().ParticipantsForStage(stage->Id);
  leaderboard->Init(*model, withItsGroup);
  RavUriroTournamentLocalization::InitAllBelow(Owner(), {.stage = stage});

  const CupStagePtr next = GetNextStage();
  // Hidden when there is no next stage or when it has already begun; the hero picture depends only
  // on there being one.
  nextStageTimer->SetActive(next && model->Now() < next->ActivePeriod.Start);
  if (next) {
    heroPicture->SetSpriteNamed(EmblemOf(*next));
    // Comes after the pass over the whole popup, which would otherwise leave the ended stage in
    // the timer's texts.
    RavUriroTournamentLocalization::InitAllBelow(*nextStageTimer, {.stage = next});
  }
  if (IsQualified() && !stage->IsFinal) RavUriroTournamentTutorials::StageEnded();
}

std::string RavUriroTournamentStageEndedPopup::StateName() const {
  constexpr CupStageRankSpan podium{1, 3};
  if (stage->IsFinal) {
    return IsQualified() && podium.InRank(rank) ? "FinalStagePlace" + std::to_string(rank) : "FinalStageEliminated";
  }
  if (stage->IsSecondChance()) return IsQualified() ? "SecondChanceStageQualified" : "SecondChanceStageEliminated";
  if (IsQualified()) return "NormalStageQualified";
  // Only a player knocked out of an ordinary stage gets this far, so GetNextStage looks for a
  // Wildcard stage here.
  const CupStagePtr secondChance = GetNextStage();
  // It may be over too, for one who has been away.
  const bool isOver = !secondChance || secondChance->ActivePeriod.End <= model->Now();
  if (isOver) return "LastChanceEliminated";
  constexpr int32_t placesOfANearMiss = 3;
  // With an EndRank of 10 the limit is 13: rank 13 is NormalStageEliminated, 14 is
  // NormalStageFarBehind.
  const bool isFarBehind = rank > stage->WinningRankSpan.EndRank + placesOfANearMiss;
  return isFarBehind ? "NormalStageFarBehind" : "NormalStageEliminated";
}

// Those who qualified go on to the next Standard stage, those knocked out to the next Wildcard.
// With Standard A, Wildcard B and Standard C, the way from A leads to C or to B, and qualifying in
// B leads to C. Null after the finals, after a failed second chance, or when the list has no such
// stage later on.
CupStagePtr RavUriroTournamentStageEndedPopup::GetNextStage() const {
  if (stage->IsFinal || (stage->IsSecondChance() && !IsQualified())) return nullptr;
  const std::vector<CupStagePtr> stages = model->Cup().Stages();
  const auto ended = std::ranges::find(stages, stage->Id, &CupStage::Id);
  if (ended == stages.end()) return nullptr;
  const CupStageType wanted = IsQualified() ? CupStageType::Standard : CupStageType::Wildcard;
  const auto next = std::ranges::find(ended + 1, stages.end(), wanted, &CupStage::StageType);
  return next == stages.end() ? nullptr : *next;
}

COMPONENT(RavUriroTournamentBreakDayPopup);

Ref<RavUriroTournamentBreakDayPopup> RavUriroTournamentBreakDayPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentBreakDayPopup>(model, &UIConfig::breakDayPopup);
}

DESCRIBE(RavUriroTournamentStageStartsPopup) {
  type.From<CupPopup>().FIELD(progression);
}
COMPONENT(RavUriroTournamentStageStartsPopup);

Ref<RavUriroTournamentStageStartsPopup> RavUriroTournamentStageStartsPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentStageStartsPopup>(model, &UIConfig::stageStartsPopup);
}

void RavUriroTournamentStageStartsPopup::Init() {
  model->Record().MarkStageIntroPopupSeen(CurrentStage().Id);
  progression->Init(*model);
  CloseOn<rewards::TapToContinueEvent>();
  Services::EventBus().Publish(RavUriroTournamentNewStageStartsEvent{});
}

COMPONENT(RavUriroTournamentSecondChancePopup);

Ref<RavUriroTournamentSecondChancePopup> RavUriroTournamentSecondChancePopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentSecondChancePopup>(model, &UIConfig::secondChancePopup);
}

// Marks only the teaser and not the intro, so that showing this ahead of the stage doesn't use up
// the popup for its start.
void RavUriroTournamentSecondChancePopup::Init() {
  model->Record().MarkStageTeaserPopupSeen(CurrentStage().Id, true);
  SetState(HasTheStageBegun() ? "SecondChanceStartsNow" : "SecondChanceStartsSoon");
}

}  // namespace cup
