/*
 * Shows the active tournament's rows in a tray on the home screen and animates how they slide in,
 * grow, climb and collapse. Each motion is a coroutine in one queue, so a climb that is asked for
 * during a slide waits for its end. ShowLeaderboard sets heldStars, the rows are then drawn with
 * the player short of that many, and Climb sets it to 0 and brings the player to the true place.
 * The layout follows one number, from 0 for collapsed to 1 for fully expanded.
 */
#include "features/tournaments/screens/leaderboard_view.h"

#include <cmath>

#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "kit/views/time_tag.h"
#include "scenes/connecting_screen_controller.h"
#include "telemetry/gui_tracking.h"
#include "ui/localization/localized.h"
#include "ui/tooltips/tooltip.h"

namespace tournaments {
namespace {

namespace AudioEvents = audio::AudioEvents;
using engine::Easing;
using engine::Ref;
using engine::Tweens;
using engine::UiTransform;
using kit::RankEntry;

constexpr size_t mostRows = 10;
// A float, since the number of shown rows passes through fractions while the tray resizes.
constexpr float collapsedRows = 3;
constexpr float rowPitch = 74;
// The tray's head and foot.
constexpr float frameHeight = 124;
constexpr float slideFrom = -800;
// While stars fly to it, it stays lit above the win popup.
constexpr int belowPopups = 8;
constexpr int abovePopups = 11;

constexpr float fadeSeconds = 0.2f;
constexpr float slideSeconds = 0.5f;
constexpr float resizeSeconds = 0.4f;
constexpr float countSeconds = 0.5f;
constexpr float climbSeconds = 1;
constexpr float secondsBetweenRows = 0.1f;

// The middle of a row, measured downwards from the container's top: row 0 is at -37, row 2 at
// -185.
float HeightOfRow(float index) {
  return -(index + 0.5f) * rowPitch;
}

base::Routine UntilDone(engine::Tween tween) {
  return base::Until([tween] { return !tween.IsPlaying(); });
}

// Not a mere question: when it returns true, the tooltip has been shown at that place.
bool SaysItIsOffline(engine::Transform& place) {
  return ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &place});
}

void AskForTheLeagues(engine::Transform& place) {
  telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen,
                                 telemetry::GuiElement::WeeklyLeaguesButton, {});
  if (!SaysItIsOffline(place)) Services::ActiveTournament().OpenTournamentPopup();
}

// Offline a rank means nothing.
void Rank(RankEntry& entry, int rank) {
  entry.rank = IsOnline() ? rank : 0;
  // Uses the rank as just set, so offline the prize is looked up for rank 0.
  entry.prize = kit::ShownRewardOf(Services::ActiveTournament().CurrentTournament(), entry.rank);
}

// The leaderboard's rows, with the player short of so many stars.
std::vector<RankEntry> CurrentRows(int32_t starsHeldBack) {
  kit::Standings standings;
  for (const LeaderboardEntry& entry : Services::LocalLeaderboard().Entries()) {
    // With 50 stars of which 20 are held back, the player is ranked as if they had 30. The floor
    // of 0 covers a row with fewer stars than are held back.
    const int32_t stars = entry.IsPlayer() ? std::max(0, entry.starsCount - starsHeldBack) : entry.starsCount;
    standings.push_back({entry.id, entry.name, stars});
  }
  // Sorted anew because the held stars can cost the player places, and cut to ten only after that.
  // A player below the tenth place has no row here.
  std::vector<RankEntry> entries = kit::RankEntriesOf(kit::OrderedByValue(standings));
  entries.resize(std::min(entries.size(), mostRows));
  for (RankEntry& entry : entries) Rank(entry, entry.rank);
  return entries;
}

}  // namespace

DESCRIBE(LeaderboardItemView) {
  type.From<RankRow>().FIELD(icon).FIELD(sparkles).FIELD(touch);
}
COMPONENT(LeaderboardItemView);

void LeaderboardItemView::OnCreated() {
  OnClick(touch, [this] { OnPressed(); });
}

void LeaderboardItemView::SetStars(int64_t stars) {
  RankEntry entry = Data();
  // The exchange returns the old score, so the row is only redrawn when the whole number changes,
  // not on every step of the count.
  if (std::exchange(entry.score, stars) != stars) SetData(entry);
}

void LeaderboardItemView::SetRank(int rank) {
  if (rank == Data().rank) return;
  RankEntry entry = Data();
  Rank(entry, rank);
  SetData(entry);
}

// A row with a prize shows its contents. One without a prize leads to the leagues' popup, and does
// nothing outside of the leagues.
void LeaderboardItemView::OnPressed() {
  if (SaysItIsOffline(icon->Place())) return;
  if (!Data().prize.Rewards.empty()) {
    // The result of Find is dereferenced, so the row's template must have a child of this name.
    kit::ShowContents(Data().prize, *Owner().Find("Prize"),
                      {"LeaderboardReward", "Reward" + base::TextOf(Data().rank)});
  } else if (Services::ActiveTournament().ShouldUseLeaguesTournament()) {
    AskForTheLeagues(icon->Place());
  }
}

DESCRIBE(LeaderboardView) {
  type.FIELD(tray).FIELD(fade).FIELD(container).FIELD(pattern).FIELD(title).FIELD(timeTag).FIELD(trophy);
  type.FIELD(toggle).FIELD(arrow);
}
COMPONENT(LeaderboardView);

// Unseen, it keeps its place from the start of the visit, so that the buttons below it don't jump.
void LeaderboardView::OnCreated() {
  fade->SetAlpha(0);
  tray->Owner().SetActive(Services::ActiveTournament().IsTournamentStarted());
  OnClick(trophy, [this] { AskForTheLeagues(trophy->Place()); });
  OnClick(toggle, [this] {
    // Presses during a motion are ignored, because a motion that is still queued could change the
    // state from which the direction is chosen.
    if (IsAtRest()) Queue(Resize(!IsExpanded()));
  });
  ListenForChanges();
}

void LeaderboardView::ListenForChanges() {
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<kit::OpenAreaCarouselEvent>([this] { isCarouselOpen = true; }));
  Own(bus.Listen<kit::CloseAreaCarouselEvent>([this] { isCarouselOpen = false; }));
  Own(bus.Listen<WeeklyLeaderboardFinishedEvent>([this] { tray->Owner().SetActive(false); }));
  Own(bus.Listen<LeaderboardRefreshedEvent>([this](const LeaderboardRefreshedEvent& event) {
    // An arrival that is still under way brings the list in by itself.
    const auto home = kit::HomeScreen::Current();
    // Refreshes are taken up once the list has come in or the home screen is idle, but not under
    // an open carousel or during a restart.
    if (!home || !(hasComeIn || home->IsInIdleState()) || isCarouselOpen || kit::IsAppRestarting()) return;
    PlaySlideInAnimationWithFreshData(event.GainedFocus);
  }));
}

void LeaderboardView::ShowLeaderboard(int32_t starsToCome) {
  Services::LocalLeaderboard().GenerateEntries(0);
  // Must be set before the slide is queued, which reads it when it pulls its rows.
  heldStars = starsToCome;
  Queue(SlideIn(false));
  // Without stars no climb follows, so the list stays collapsed and below the popups.
  if (starsToCome == 0) return;
  Get<engine::Canvas>()->SetOrder(abovePopups);
  Queue(Resize(true));
}

void LeaderboardView::PlayClimbAnimation() {
  Queue(Climb());
}

void LeaderboardView::PlaySlideInAnimationWithFreshData(bool gainedFocus) {
  Queue(SlideIn(gainedFocus));
}

void LeaderboardView::PlayCollapseAnimation() {
  // The order changes at once, while the collapse itself waits for the motions queued before it.
  Get<engine::Canvas>()->SetOrder(belowPopups);
  Queue(Resize(false));
}

void LeaderboardView::Queue(base::Routine motion) {
  if (!Services::ActiveTournament().IsTournamentStarted()) return;
  motions.push_back(std::move(motion));
  // A size of 1 means that nothing was playing, since a motion stays in the queue until it has
  // ended. With more, the running PlayMotions gets to the new one by itself.
  if (motions.size() == 1) Start(PlayMotions());
}

base::Routine LeaderboardView::PlayMotions() {
  // Popped only after its end, which is what Queue relies on. Motions added meanwhile are played
  // by the same loop.
  for (; !motions.empty(); motions.pop_front()) co_yield engine::UntilEnded(Start(motions.front()));
}

void LeaderboardView::PullData() {
  const ActiveTournamentProvider& active = Services::ActiveTournament();
  const bool isLeague = active.ShouldUseLeaguesTournament();
  title->SetKey(isLeague ? "Meta.WeeklyLeagues.InfoPopup.Title" : "Meta.Leaderboards.Title");
  trophy->SetEnabled(isLeague);
  // The tournament is asked for on every call, so the tag follows whichever one is current then.
  timeTag->Follow([&active] { return active.CurrentTournament().Time().Remaining(); });
  SetRows(CurrentRows(heldStars));
}

void LeaderboardView::SetRows(const std::vector<RankEntry>& entries) {
  // Existing rows are reused, and only the surplus is destroyed or the lack filled. Row objects
  // therefore belong to places, not to participants.
  for (; rows.size() > entries.size(); rows.pop_back()) rows.back()->Owner().Destroy();
  while (rows.size() < entries.size()) rows.push_back(engine::Instantiate(pattern, &container->Owner()));
  for (size_t index = 0; index < rows.size(); ++index) {
    rows[index]->Owner().SetActive(true);
    rows[index]->SetData(entries[index]);
    UiTransform::Of(*rows[index]).SetAnchoredPosition({0, HeightOfRow(static_cast<float>(index))});
  }
  // With three rows or fewer, collapsed and expanded look the same, so there is nothing to toggle.
  toggle->Owner().SetActive(static_cast<float>(rows.size()) > collapsedRows);
}

// Below 0 without a row.
int LeaderboardView::PlayerIndex() const {
  const auto found = std::ranges::find_if(rows, [](const auto& row) { return row->Data().isPlayer; });
  return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
}

// The player's row is in the middle, as far as the list allows.
float LeaderboardView::ScrollAt(float howExpanded, float playerIndex) const {
  const auto all = static_cast<float>(rows.size());
  const float shown = std::lerp(std::min(all, collapsedRows), all, howExpanded);
  // With 10 rows, collapsed, and the player at index 5: 5.5 - 1.5 = 4 rows, so 296. Index 0 would
  // give -1 and is held at 0, as is the -1 of a missing player. Fully expanded the upper limit is
  // 0, so nothing scrolls.
  return std::clamp(playerIndex + 0.5f - shown / 2, 0.0f, all - shown) * rowPitch;
}

void LeaderboardView::LayOut(float howExpanded, float playerIndex) {
  expansion = howExpanded;
  const auto all = static_cast<float>(rows.size());
  const float shown = std::lerp(std::min(all, collapsedRows), all, howExpanded);
  // Three rows make 3 * 74 + 124 = 346, ten make 864.
  tray->SetSizeDelta({tray->SizeDelta().x, shown * rowPitch + frameHeight});
  container->SetAnchoredPosition({0, ScrollAt(howExpanded, playerIndex)});
  // The scale runs from 1 to -1, which mirrors the arrow when the list is expanded.
  arrow->SetLocalScale({1 - 2 * howExpanded, 1, 1});
}

base::Routine LeaderboardView::SlideIn(bool gainedFocus) {
  // The slide waits for the connecting screen to go, unless stars are held back.
  const auto cover = scenes::ConnectingScreenController::Instance();
  while (heldStars == 0 && cover && cover->IsShown()) co_yield base::nextFrame;
  hasComeIn = true;
  tray->Owner().SetActive(Services::ActiveTournament().IsTournamentStarted());
  PullData();
  LayOut(0, static_cast<float>(PlayerIndex()));
  // The sound is left out only when focus comes back while popups are open.
  if (!gainedFocus || !ui::PopupManager::Instance().HasActivePopups()) {
    AudioEvents::LeaderboardWidgetIntroStartsEvent.Trigger();
  }

  engine::TweenSequence slide = Tweens::Sequence();
  slide.At(0, Tweens::Fade(*fade, 1, fadeSeconds));
  // Finds the first visible row from the scroll that LayOut has just set: 296 / 74 = 4, so rows 4,
  // 5 and 6 slide in. The rows out of sight stay where they are.
  const auto first = static_cast<size_t>(std::lround(container->AnchoredPosition().y / rowPitch));
  for (size_t seen = 0; seen < static_cast<size_t>(collapsedRows) && first + seen < rows.size(); ++seen) {
    UiTransform& row = UiTransform::Of(*rows[first + seen]);
    const engine::Vec2 place = row.AnchoredPosition();
    // Each row is put aside and sent back to its remembered place, 0.1 seconds after the one above
    // it. The third arrives after 0.7 seconds.
    row.SetAnchoredPosition({slideFrom, place.y});
    slide.At(static_cast<float>(seen) * secondsBetweenRows, Tweens::MoveAnchored(row, place, slideSeconds));
  }
  co_yield UntilDone(slide.Bind(this));
}

base::Routine LeaderboardView::Resize(bool expands) {
  // Makes a collapse of an already collapsed list silent and immediate, as after a win without
  // stars.
  if (expands == IsExpanded()) co_return;
  (expands ? AudioEvents::LeaderboardExtends : AudioEvents::LeaderboardDetracts).Trigger();
  const auto grow = [this](float value) { LayOut(value, static_cast<float>(PlayerIndex())); };
  // Starts from the present expansion, not from a fixed end.
  engine::Tween resize = Tweens::Value(expansion, expands ? 1 : 0, resizeSeconds, grow);
  co_yield UntilDone(resize.Ease(expands ? Easing::OutQuad : Easing::InQuad).Bind(this));
  // Sets the exact end value, whatever the tween's last step was.
  grow(expands ? 1 : 0);
}

base::Routine LeaderboardView::Climb() {
  // From here on a later slide shows the full number of stars as well.
  heldStars = 0;
  const std::vector<RankEntry> result = CurrentRows(0);
  const auto playerThen = std::ranges::find_if(result, &RankEntry::isPlayer);
  const Ref<LeaderboardItemView> player = GetLeaderboardItem();
  // Rows can only move into each other's places if their number is unchanged and the player is in
  // both lists. Otherwise the result is shown at once, without a climb.
  if (player && playerThen != result.end() && result.size() == rows.size()) {
    const auto count = [player](float stars) { player->SetStars(std::llrint(stars)); };
    const auto stars = static_cast<float>(player->Data().score);
    Tweens::Value(stars, static_cast<float>(playerThen->score), countSeconds, count).Ease(Easing::Linear).Bind(player);

    const int from = PlayerIndex();
    const auto to = static_cast<int>(playerThen - result.begin());
    if (to < from) {
      AudioEvents::LeaderboardWidgetAnimatingPlayerProgressionEvent.Trigger();
      // The last sibling is drawn on top, so the player passes over the other rows.
      player->Owner().SetAsLastSibling();
      player->Get<engine::Animator>()->Play("Climb");
      MoveRow(from, to, 0);
    }
    // Those who are overtaken each move down by one. From index 4 to 1, rows 3, 2 and 1 go to 4, 3
    // and 2, with delays of 0, 0.1 and 0.2 seconds.
    for (int passed = from - 1; passed >= to; --passed) {
      MoveRow(passed, passed + 1, static_cast<float>(from - 1 - passed) * secondsBetweenRows);
    }
    // An empty tween serves as a timer: 1 second for a climb, or 0.5 when only the stars are
    // counted up.
    co_yield UntilDone(Tweens::After(to < from ? climbSeconds : countSeconds, [] {}));
    // Stops what is left of the tweens, which could otherwise overwrite the places and ranks set
    // next.
    for (const Ref<LeaderboardItemView>& row : rows) Tweens::KillOf(*row);
  }
  // During the climb the vector kept its old order. Now each row object gets the entry of its own
  // index and returns to that place.
  SetRows(result);
  LayOut(expansion, static_cast<float>(PlayerIndex()));
}

// Its rank follows its place. All rows of a climb arrive together.
void LeaderboardView::MoveRow(int from, int to, float delay) {
  const Ref<LeaderboardItemView> row = rows[static_cast<size_t>(from)];
  const auto move = [row](float index) {
    UiTransform::Of(*row).SetAnchoredPosition({0, HeightOfRow(index)});
    // The rank changes halfway between two places: at 2.4 the row shows rank 3, at 2.6 still rank
    // 4.
    row->SetRank(static_cast<int>(std::lround(index)) + 1);
  };
  // The delay is taken off the duration, so a row that starts 0.2 seconds late moves for 0.8.
  engine::Tween tween = Tweens::Value(static_cast<float>(from), static_cast<float>(to), climbSeconds - delay, move);
  tween.Delay(delay).Ease(Easing::OutCubic).Bind(row);
}

Ref<LeaderboardItemView> LeaderboardView::GetLeaderboardItem() const {
  return PlayerIndex() < 0 ? nullptr : rows[static_cast<size_t>(PlayerIndex())];
}

// Stars are thrown while the list still moves, so this is where the row's star will have come to rest.
engine::Vec3 LeaderboardView::GetBurstCollectionPoint() const {
  const Ref<LeaderboardItemView> player = GetLeaderboardItem();
  if (!player) return Place().Position();
  const auto index = static_cast<float>(PlayerIndex());
  // Held stars mean that the list is going to be expanded, so that scroll is the goal. Collapsed
  // at 296 with ten rows, it is 0 - 296, which puts the target 296 lower than the row is now.
  const float scrollToCome = ScrollAt(heldStars > 0 ? 1 : expansion, index) - container->AnchoredPosition().y;
  return container->ToWorld({player->Star()->Place().LocalPosition().x, HeightOfRow(index) + scrollToCome, 0});
}

Ref<UiTransform> LeaderboardView::StarRect() const {
  const Ref<LeaderboardItemView> player = GetLeaderboardItem();
  // Null when the player has no row, so callers must expect that. The same goes for StarVFX.
  return player ? player->Star()->Get<UiTransform>() : nullptr;
}

Ref<engine::SceneObject> LeaderboardView::StarVFX() const {
  const Ref<LeaderboardItemView> player = GetLeaderboardItem();
  return player ? player->StarVFX() : nullptr;
}

}  // namespace tournaments
