/*
 * Puts the event on the home screen and before a level: a button with the player's rank that leads
 * to the leaderboard, and a small board with the rows around the player. Neither keeps a copy of
 * the event's state; both read the service again, the button on each refresh and the board when
 * the tournament reports that it goes on or has ended.
 */
#include "features/end_of_content/screens/end_of_content_widgets.h"

#include "base/json_text.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/resources.h"
#include "features/end_of_content/screens/end_of_content_popups.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/views/time_tag.h"
#include "telemetry/gui_tracking.h"
#include "ui/tooltips/tooltip.h"

namespace end_of_content {
namespace {

using engine::Ref;

// Ties the button's resource to its place on the home screen. It is built at start-up as a
// file-level object, so no function here refers to it.
const kit::HomeWidget button(kit::HomePlace::EndOfContent, "end_of_content/end_of_content_button");

}  // namespace

// It wears the player's rank, or the badge of a reward that waits.
class EndOfContentButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<EndOfContentButtonController>& type) { type.From<HomeButton>().FIELD(rank); }

 private:
  std::optional<Look> CurrentLook() const override {
    const IEndOfContentService& rounds = Services::EndOfContentService();
    // An empty look means there is no event to show. During the ending phase the button keeps its
    // look but turns on hasNews.
    if (!rounds.IsEndOfContent()) return {};
    return Look{.timeLeft = rounds.Time().Remaining(), .hasNews = rounds.IsEndOfContentEnding()};
  }

  void OnRefreshed() override {
    const IEndOfContentService& rounds = Services::EndOfContentService();
    // Rank and news exclude each other: once the event is ending, the number goes and the badge
    // takes over.
    rank->SetActive(IsShown() && !rounds.IsEndOfContentEnding());
    if (!rank->IsActive()) return;
    engine::Label& label = *rank->FirstBelow<engine::Label>(engine::Which::All);
    const std::string place = "#" + std::to_string(rounds.PlayerRank());
    // A refresh with an unchanged rank leaves the label alone.
    if (label.Text() != place) label.SetText(place);
  }

  void OnPressed() override {
    const char* whyNot = Services::EndOfContentService().IsEndOfContentEnding()
                             ? "General.NoInternet.EOC.Finished.Description"
                             : "General.NoInternet.EOC.Description";
    // Without internet the press ends here: no leaderboard opens and no interaction is tracked.
    // The text differs for an ending week, when a reward is waiting and not just a board.
    if (ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &Place(), .DescriptionKey = whyNot})) return;
    ui::PopupManager::Instance().Open<EndOfContentLeaderboardPopupController>();
    const std::string ordinal = base::TextOf(Services::CurrentLevelProgression().LevelOrdinal());
    telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen,
                                   telemetry::GuiElement::EndOfContent,
                                   base::JsonObjectBuilder().Add("ordinalId", ordinal).ToString());
  }

  Ref<engine::SceneObject> rank;
};
COMPONENT(EndOfContentButtonController);

// Shown before a level, it lists at most five rows with the time left.
class EndOfContentPreLevelPlayWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<EndOfContentPreLevelPlayWidget>& type) { type.FIELD(rows).FIELD(timeTag); }

 private:
  void OnCreated() override {
    timeTag->Follow([] { return Services::EndOfContentService().Time().Remaining(); });
    Own(Services::EventBus().Listen<EndOfContentTournamentOngoingEvent>([this] { UpdateState(); }));
    Own(Services::EventBus().Listen<EndOfContentTournamentEndedEvent>([this] { UpdateState(); }));
    // The first fill cannot wait for an event, which may come much later or not at all while the
    // widget is visible.
    UpdateState();
  }

  // Rebuilds the rows from the whole ranking, so a changed rank moves the window as well.
  void UpdateState() { rows->SetDataSource(RowsAroundThePlayer(kit::RankEntriesOf(Services::EndOfContentService()))); }

  Ref<ui::ListView> rows;
  Ref<kit::TimeTag> timeTag;
};
COMPONENT(EndOfContentPreLevelPlayWidget);

// Cuts a window of up to five rows with the player in the middle where possible. Of 20 entries, a
// player at index 10 gets 8 to 12, at index 0 gets 0 to 4, and at index 19 gets 15 to 19. If no
// entry is the player, the search yields 20 and the last five are shown.
std::vector<kit::RankEntry> RowsAroundThePlayer(const std::vector<kit::RankEntry>& all) {
  const ptrdiff_t count = std::min<ptrdiff_t>(std::ssize(all), 5);
  const ptrdiff_t player = std::ranges::find_if(all, &kit::RankEntry::isPlayer) - all.begin();
  // The upper bound cannot fall below zero, as count is at most the size. With 3 entries it is 0
  // and all three are returned; with none the result is empty.
  const auto first = all.begin() + std::clamp<ptrdiff_t>(player - 2, 0, std::ssize(all) - count);
  return {first, first + count};
}

void AddPreLevelPlayWidget(engine::SceneObject& place) {
  const auto templet = engine_support::LoadResource<engine::SceneObject>("end_of_content/end_of_content_play_widget");
  // The new child takes over the loaded resource, since the local handle ends with this function.
  engine_support::InstantiateChild(place, templet.LoadedAsset())->Own(templet);
}

}  // namespace end_of_content
