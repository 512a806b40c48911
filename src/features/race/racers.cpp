/*
 * Turns standings into what the race screens show: seats for the matchmaking, tracks with moving
 * figures, and a board or an invitation beside the play popup. RacersOf clamps the values and
 * orders the tracks; each progress bar then draws its Racer at the old value and moves it to the
 * new one. All three take their pictures from FigureOf, so a participant keeps the same figure
 * number throughout. A RacersWidget has to be made through Add, since its start button needs the
 * popup that is set there.
 */
#include "features/race/racers.h"

#include <fmt/format.h>

#include "contracts/hud/ui_visibility_events.h"
#include "engine/animation/animator.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "kit/competition/tournament.h"
#include "kit/views/leaderboard.h"
#include "kit/views/time_tag.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"

namespace race {
namespace {

using engine::Ref;
using engine::Tweens;
using kit::TournamentParticipant;

constexpr int64_t rivalFigures = 4;
// The popup has come in by then.
constexpr float secondsBeforeSettingOff = 0.5f;

// Bots share four pictures by id: ids 1 to 4 give 1 to 4, and id 5 gives 1 again. The player is
// told apart first, so their id doesn't enter the sum.
std::string FigureOf(const TournamentParticipant& participant, std::string_view figures) {
  if (participant.IsPlayer()) return fmt::format("{}player", figures);
  return fmt::format("{}{}", figures, (participant.id - 1) % rivalFigures + 1);
}

}  // namespace

std::vector<kit::MatchmakingPopup::Seat> SeatsOf(const kit::Standings& standings, std::string_view figures) {
  std::vector<kit::MatchmakingPopup::Seat> seats;
  for (const TournamentParticipant& each : standings) seats.push_back({each, FigureOf(each, figures)});
  return seats;
}

std::vector<Racer> RacersOf(const kit::Standings& standings, const ShownStandings& before, int32_t target,
                            std::string_view figures, float secondsToMove) {
  // A target below 1 would turn the bounds of the clamps around and make PlaceAt divide by zero.
  target = std::max(target, 1);
  std::vector<Racer> racers;
  for (const TournamentParticipant& each : standings) {
    racers.push_back({.participant = each,
                      .picture = FigureOf(each, figures),
                      .shownBefore = std::clamp(before.ValueOf(each.id), 0, target),
                      .progress = std::clamp(each.value, 0, target),
                      .target = target,
                      .secondsToMove = secondsToMove});
  }
  // That puts the player first.
  std::ranges::sort(racers, {}, [](const Racer& racer) { return racer.participant.id; });
  // Only the first half turns, by one place, which carries the player from the front to the
  // middle. Five racers P 1 2 3 4 turn their first three and become 1 2 P 3 4; four become 1 P 2
  // 3. An empty list has no second position to turn to, hence the test.
  if (!racers.empty()) std::rotate(racers.begin(), racers.begin() + 1, racers.begin() + (std::ssize(racers) + 1) / 2);
  return racers;
}

DESCRIBE(EpisodeRaceParticipantProgressBar) {
  type.FIELD(nameBadge).FIELD(mover).FIELD(figure).FIELD(wins).FIELD(count).FIELD(step).FIELD(from).FIELD(to);
  type.FIELD(increaseSound).FIELD(decreaseSound);
}
COMPONENT(EpisodeRaceParticipantProgressBar);

// Puts the whole track in its old state at once, and leaves the new state to the tween. Until the
// delay is over the player sees the count and the place they last saw. If nothing has changed
// there is no tween, and so no clip and no sound either.
void EpisodeRaceParticipantProgressBar::OnDataChanged() {
  const Racer& racer = Data();
  Get<ui::StateRoot>()->SetState(racer.participant.IsPlayer() ? "Own" : "Other");
  nameBadge->Show(racer.participant);
  figure->SetSpriteNamed(racer.picture);
  ShowWins(racer.shownBefore);
  mover->SetAnchoredPosition(PlaceAt(racer.shownBefore));
  if (step) PutSteps();
  if (racer.progress == racer.shownBefore) return;
  Tweens::MoveAnchored(*mover, PlaceAt(racer.progress), racer.secondsToMove)
      .Ease(engine::Easing::OutCubic)
      .Delay(secondsBeforeSettingOff)
      .OnStart([this] { SetOff(); });
}

// The count's state depends on the number shown, not on the racer's real progress, so it changes
// together with the text.
void EpisodeRaceParticipantProgressBar::ShowWins(int32_t shown) {
  wins->SetText(std::to_string(shown));
  if (count) count->SetState(shown == Data().target ? "AtTheFinish" : "Underway");
}

// A straight line between the two ends: with a target of 4, progress 1 lies a quarter of the way
// from `from` to `to`. The target must not be 0, which RacersOf sees to.
engine::Vec2 EpisodeRaceParticipantProgressBar::PlaceAt(int32_t progress) const {
  return from + (to - from) * (static_cast<float>(progress) / static_cast<float>(Data().target));
}

void EpisodeRaceParticipantProgressBar::PutSteps() {
  // Both ends stay without a mark: a target of 3 gives marks at 1 and 2, and a target of 1 gives
  // none.
  for (int32_t progress = 1; progress < Data().target; ++progress) {
    const Ref<engine::Image> mark = engine::Instantiate(Ref<engine::Image>(step), step->Owner().Parent());
    // The copy is switched on by itself, so the mark it was made from may stay hidden in the
    // scene.
    mark->Owner().SetActive(true);
    engine::UiTransform::Of(*mark).SetAnchoredPosition(PlaceAt(progress));
  }
}

// Runs when the figure starts to move, after the delay. The count jumps to its final value here
// and doesn't follow the figure. OnDataChanged has ruled out equal values, so whatever isn't
// forward is a step back.
void EpisodeRaceParticipantProgressBar::SetOff() {
  const bool isForward = Data().progress > Data().shownBefore;
  ShowWins(Data().progress);
  Get<engine::Animator>()->Play(isForward ? "Forward" : "Back");
  (isForward ? increaseSound : decreaseSound).Trigger();
}

void EpisodeRaceParticipantProgressBar::PlayWinAnimation() {
  // The same delay and duration as the tween in OnDataChanged: a racer that moves for 1 second
  // arrives after 1.5. The time runs from this call, and the row must have its data by then.
  const float arrival = secondsBeforeSettingOff + Data().secondsToMove;
  Tweens::After(arrival, [this] { Get<engine::Animator>()->Play("Win"); }).Bind(this);
}

size_t SizeOfLeadingGroup(const kit::Standings& standings) {
  if (standings.empty()) return 0;
  // Counts whoever equals the first value, which is the highest only while the standings are
  // sorted. Values 5, 5, 3 give 2.
  return static_cast<size_t>(std::ranges::count(standings, standings.front().value, &TournamentParticipant::value));
}

DESCRIBE(RacersWidget) {
  type.FIELD(rows).FIELD(separator).FIELD(invitation).FIELD(joinButton).FIELD(timeTag).FIELD(figures);
}
COMPONENT(RacersWidget);

Ref<RacersWidget> RacersWidget::Add(std::string_view templet, rewards::PlayPopupController& popup,
                                    const framework::ITimedEvent& time) {
  const auto root = engine_support::Resource<engine::Template>(templet)->Instantiate(popup.EventsRoot());
  const Ref<RacersWidget> widget = root->Get<RacersWidget>();
  widget->playPopup = &popup;
  // The lambda holds a reference to the event's time, which must therefore live as long as the tag
  // follows it.
  widget->timeTag->Follow([&time] { return time.Remaining(); });
  return widget;
}

void RacersWidget::ShowLeaderboard(const kit::Standings& standings, int32_t target) {
  std::vector<kit::RankEntry> entries = kit::RankEntriesOf(standings);
  // Entries and standings are matched by index, so both must stay in the same order.
  for (size_t index = 0; index < entries.size(); ++index) {
    entries[index].avatar = FigureOf(standings[index], figures);
    // Wins beyond the target are cut off: 6 of 5 is shown as 5 of 5.
    entries[index].scoreText = ui::FormatProgress(std::min(standings[index].value, target), target);
  }
  rows->Owner().SetActive(true);
  rows->SetDataSource(entries);
  const size_t leaders = SizeOfLeadingGroup(standings);
  // If all are level there is no row below the leaders, and the index into the views would be past
  // the end. Empty standings leave here too, with 0 on both sides.
  if (leaders == standings.size()) return;
  separator->SetActive(true);
  // Going last first takes the separator out from among the rows, so that their indexes are
  // counted without it. Taking the index of the first row after the leaders then pushes that row
  // down, and the line stands between the two groups.
  separator->SetAsLastSibling();
  separator->SetSiblingIndex(rows->ActiveViews()[leaders]->Owner().SiblingIndex());
}

void RacersWidget::ShowStartButton(std::function<void()> onStart) {
  invitation->SetActive(true);
  OnClick(joinButton, [this, onStart = std::move(onStart)] {
    // As by its close button, or it would go on holding the queue.
    playPopup->Close(true);
    // The popup is closed and the UI asked to return before the action runs, so whatever onStart
    // opens comes after both.
    Services::EventBus().Publish(hud::ShowUIEvent{});
    onStart();
  });
}

}  // namespace race
