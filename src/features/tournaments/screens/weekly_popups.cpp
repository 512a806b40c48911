/*
 * Fills the full-screen popups of the weekly competitions with the standings of the moment they
 * open. WeeklyTournamentPopupBase does the shared set-up and hands the current tournament to
 * InitLeaderboard, where each popup builds its own rows. LeagueView draws a league for both the
 * running and the ended popup. The ended one gets its results through Open and reads nothing from
 * the finished tournament later.
 */
#include "features/tournaments/screens/weekly_popups.h"

#include "base/json_text.h"
#include "contracts/home/home_events.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/slider.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/local_leaderboard.h"
#include "kit/home/play_button_controller.h"
#include "kit/views/leaderboard.h"
#include "kit/views/time_tag.h"
#include "telemetry/details.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localized.h"

namespace tournaments {
namespace {

using base::TextOf;
using engine::Ref;

// The old one has left the stand by then.
constexpr float secondsBeforeTheNewBadge = 1;

// The picture names end in the league's name in lower case, so renaming a LeagueTier value also
// changes which sprites are looked up.
std::string PictureFor(std::string_view prefix, LeagueTier league) {
  return std::string(prefix) + base::ToLower(TextOf(league));
}

std::string TitleKeyOf(LeagueTier league) {
  return "Meta.WeeklyLeagues." + TextOf(league) + "League.Title";
}

struct Outcome {
  const char* tracked;
  const char* text;
};

// Compares the tiers as numbers, so LeagueTier has to stay ordered from the lowest league to the
// highest. Bronze to Diamond gives "promotion", the reverse "demotion", and equal tiers "stay".
Outcome OutcomeOf(LeagueTier before, LeagueTier after) {
  if (after > before) return {"promotion", "Meta.WeeklyLeagues.Reward.Promoted"};
  if (after < before) return {"demotion", "Meta.WeeklyLeagues.Reward.Demoted"};
  return {"stay", "Meta.WeeklyLeagues.Reward.Remain"};
}

}  // namespace

std::string TitleOf(LeagueTier league) {
  return ui::Localization::Get(TitleKeyOf(league));
}

DESCRIBE(LeagueView) {
  type.FIELD(backdrop).FIELD(heroPicture).FIELD(newBadge).FIELD(way).FIELD(stops);
  type.FIELD(board).FIELD(promotionBar).FIELD(demotionBar);
}
COMPONENT(LeagueView);

void LeagueView::Show(LeagueTier league, const std::vector<kit::RankEntry>& rows) {
  backdrop->SetSpriteNamed(PictureFor("tournament-backdrop-", league));
  heroPicture->SetSpriteNamed(PictureFor("tournament-league-", league));
  ShowPath(league);

  const LeaguesTournamentSettings& rules = Settings::LeaguesTournament();
  const int number = static_cast<int>(league);
  // The demoted ranks are counted from the end of the table. With 30 rows and 5 demotion slots
  // this is 25, and the bar goes below row 25.
  const int lastSafeRank = static_cast<int>(rows.size()) - rules.demotionSlots;
  // The highest league has nothing above it and the lowest nothing below, so each lacks one bar.
  // These checks also keep number + 1 and number - 1 within the enum.
  if (league < LeagueTier::Diamond) {
    PutBar(rules.promotionSlots, promotionBar, "Meta.WeeklyLeagues.PromotionTo", number + 1);
  }
  if (league > LeagueTier::Bronze) PutBar(lastSafeRank, demotionBar, "Meta.WeeklyLeagues.DemotionTo", number - 1);
  board->Show(rows);
}

void LeagueView::ShowPath(LeagueTier league) {
  const auto current = static_cast<size_t>(league);
  // Stops are matched to leagues by index, so their order in the list must be that of the enum.
  // For index 2, stops 0 and 1 are "Passed", 2 is "Current" and the rest "Locked".
  for (size_t index = 0; index < stops.size(); ++index) {
    const char* other = index < current ? "Passed" : "Locked";
    stops[index]->SetState(index == current ? "Current" : other);
  }
  // Both sides are cast to float, since whole-number division would give 0 for every league below
  // Diamond. If Diamond is 4, a league of value 2 fills the slider to 0.5.
  way->SetValue(static_cast<float>(current) / static_cast<float>(LeagueTier::Diamond));
}

// The name of the neighbouring league goes into every localized text under the bar, and the table
// then places the bar after the given number of rows.
void LeagueView::PutBar(int belowRows, const Ref<engine::SceneObject>& bar, const char* key, int league) {
  bar->FirstBelow<ui::Localized>(engine::Which::All)->Localize(key, TitleOf(static_cast<LeagueTier>(league)));
  board->PutBelow(belowRows, bar);
}

// Expects Show to have drawn the old league already, as only the badge and, after the delay, the
// path change here. newBadge is optional on the view, so a screen that calls this must have one.
void LeagueView::PresentBadge(LeagueTier league) {
  newBadge->SetSpriteNamed(PictureFor("tournament-league-", league));
  newBadge->Owner().SetActive(true);
  engine::Tweens::After(secondsBeforeTheNewBadge, [this, league] { ShowPath(league); }).Bind(this);
}

DESCRIBE(WeeklyTournamentPopupBase) {
  type.From<Popup>().FIELD(play).FIELD(timeTag);
}

// Final, so that every weekly popup gets the same set-up. What differs between them belongs in
// InitLeaderboard, which runs last.
void WeeklyTournamentPopupBase::OnOpened() {
  play->Init(TrackedPlace());
  CloseOn<home::PlayButtonClicking>();
  const kit::ILeaderboard& tournament = Services::ActiveTournament().CurrentTournament();
  // The lambda keeps a reference to the tournament after this method returns, so that object has
  // to live as long as the tag follows it.
  timeTag->Follow([&tournament] { return tournament.Time().Remaining(); });
  InitLeaderboard(tournament);
}

DESCRIBE(WeeklyChallengeTournamentPopup) {
  type.From<WeeklyTournamentPopupBase>().FIELD(board);
}
COMPONENT(WeeklyChallengeTournamentPopup);

void WeeklyChallengeTournamentPopup::InitLeaderboard(const kit::ILeaderboard& leaderboard) {
  board->Show(kit::RankEntriesOf(leaderboard, "StarTournamentLeaderboardEntry"));
}

DESCRIBE(LeaguesTournamentPopup) {
  type.From<WeeklyTournamentPopupBase>().FIELD(view).FIELD(title);
}
COMPONENT(LeaguesTournamentPopup);

void LeaguesTournamentPopup::InitLeaderboard(const kit::ILeaderboard& leaderboard) {
  const LeagueTier league = Services::ActiveTournament().CurrentLeague();
  std::vector<kit::RankEntry> rows = kit::RankEntriesOf(leaderboard);
  // Taken by reference, so that the tracking reaches the rows that are shown. Each row needs its
  // own details, because the chest depends on its rank.
  for (kit::RankEntry& row : rows) {
    base::JsonObjectBuilder details;
    details.Add("league", TextOf(league)).Add("chest_name", TextOf(LeagueChestForPosition(row.rank)));
    row.prizeTracking = {"LeaguesLeaderboardEntry", details.ToString(), TrackedPlace()};
  }
  title->SetKey(TitleKeyOf(league));
  view->Show(league, rows);
}

base::OptionalText LeaguesTournamentPopup::TrackingDetails() const {
  const LeaguesTournamentService& leagues = Services::LeaguesTournament();
  return base::JsonObjectBuilder()
      .Add("level", Services::LevelProgression().LevelOrdinal())
      .Add("league", TextOf(leagues.CurrentLeague()))
      .Add("rank", Services::LocalLeaderboard().GetPlayerRank())
      .Add("time_left_s", telemetry::WholeSeconds(leagues.Time().Remaining()))
      .ToString();
}

DESCRIBE(LeaguesTournamentEndedPopup) {
  type.From<Popup>().FIELD(view).FIELD(title).FIELD(subtitle).FIELD(continueButton);
}
COMPONENT(LeaguesTournamentEndedPopup);

Ref<LeaguesTournamentEndedPopup> LeaguesTournamentEndedPopup::Open(kit::Standings standings, int32_t rank,
                                                                   LeagueTier league) {
  const auto popup = ui::PopupManager::Instance().Open<LeaguesTournamentEndedPopup>();
  // OnOpened and TrackingDetails read these fields, so they have to be set before either runs.
  popup->standings = std::move(standings);
  popup->playerRank = rank;
  popup->league = league;
  // Asked once and kept, so the subtitle, the badge, the state and the tracking all tell of the
  // same league.
  popup->newLeague = Services::LeaguesTournament().NextLeague(rank);
  return popup;
}

void LeaguesTournamentEndedPopup::OnOpened() {
  title->Localize("Meta.Stickers.EndPopup.Title", TitleOf(league));
  subtitle->Localize(OutcomeOf(league, newLeague).text, TitleOf(newLeague));
  // The table and the path first show the league that has ended. A change of league then adds the
  // badge, and the path follows a second later.
  view->Show(league, kit::RankEntriesOf(standings));
  if (newLeague != league) view->PresentBadge(newLeague);
  // A demotion looks the same as staying here; only the subtitle tells them apart.
  Get<ui::StateRoot>()->SetState(newLeague > league ? "Promoted" : "Plain");
  CloseOnClick(continueButton);
}

base::OptionalText LeaguesTournamentEndedPopup::TrackingDetails() const {
  return base::JsonObjectBuilder()
      .Add("old_league", TextOf(league))
      .Add("new_league", TextOf(newLeague))
      .Add("rank", playerRank)
      .Add("outcome", OutcomeOf(league, newLeague).tracked)
      .ToString();
}

}  // namespace tournaments
