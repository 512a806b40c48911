/*
 * Turns what happens to crown cards, packs and albums into telemetry. Two rows listen for game
 * events, a level that starts and a pack found on the board; the other reports are functions
 * called from outside. Events of the "collection" group all pass through Track, and their album
 * counts are read from the collections service during the call, so the moment of the call decides
 * what they say. Taps and shown screens take a second path, with their details as JSON text.
 */
#include "features/crown_cards/collections_tracking.h"

#include <fmt/format.h>

#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_service.h"
#include "rules/events/reward_events.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_rows.h"

namespace crown_cards {
namespace {

using telemetry::Argument;

int32_t Level() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

// The trigger alone tells the events of this group apart. The arguments carry no names, so a
// changed order changes the meaning of an event.
void Track(std::string_view trigger, std::initializer_list<Argument> arguments) {
  telemetry::TrackGenericEvent(Services::Tracking(), "collection", trigger, arguments);
}

// Sets without a name are left out, and the others close up.
std::string CollectedPerSet() {
  std::vector<int32_t> counts;
  for (int32_t set = 0; set < Albums().GetSetsCount(); ++set) {
    if (!Albums().GetResourcesSetName(set).empty()) counts.push_back(Albums().GetNumberCardsInSet(set));
  }
  // Cuts the list, or fills it up with zeros, to the number of sets in the settings. Counts of 3
  // and 5 around an unnamed middle set become 3, 5, 0 when the settings say three.
  counts.resize(static_cast<size_t>(Settings::Economy().GetCollectionsSetCount()));
  return telemetry::Listed(counts);
}

std::string CollectiblesPerSet() {
  std::vector<int32_t> sizes;
  for (int32_t set = 0; set < Settings::Economy().GetCollectionsSetCount(); ++set) {
    sizes.push_back(Albums().GetMaxCardsInSet(set));
  }
  return telemetry::Listed(sizes);
}

std::string ContentOf(const CollectionsCardPack& pack) {
  std::vector<std::string> ids;
  for (const CollectionsCardsData& card : pack.cardsPack) {
    // The set counts from one but the position from zero: set 0, position 5 becomes id_01_05.
    // Widening before the addition keeps the largest set index from overflowing.
    ids.push_back(fmt::format("id_{:02}_{:02}", int64_t{card.setIndex} + 1, card.positionIndex));
  }
  return telemetry::Listed(ids);
}

// The two events about an offered pack share these arguments and differ in the trigger and in
// where the round's id comes from.
void TrackOfferedPack(std::string_view trigger, int64_t gameRoundId) {
  Track(trigger, {Level(), CollectedPerSet(), CollectiblesPerSet(), gameRoundId, Albums().OfferedPack().rarity});
}

const telemetry::TrackingRow started([](const session::GameStartEvent& event) {
  if (Albums().IsAPackOffered()) TrackOfferedPack("level_with_pack_started", event.GameRoundId);
});

// The event serves only as a signal here, so the id of the round is asked of telemetry.
const telemetry::TrackingRow found([](const rules::CollectionsPackFoundEvent&) {
  TrackOfferedPack("pack_collected_during_level", telemetry::GetGameRoundId());
});

}  // namespace

// The total read here is the points after the opening, so the pack's cards must already be
// counted, while pointsBefore has to be noted before that. Three cards of which one is new are
// sent as 1 new and 2 duplicates. A round id of 0 goes out as None.
void TrackPackAdded(const CollectionsCardPack& pack, const OpenedPack& opened) {
  const int64_t round = Albums().LastGameRoundId();
  Track("pack_opened",
        {opened.levelOrdinal, CollectedPerSet(), CollectiblesPerSet(), round == 0 ? "None" : std::to_string(round),
         pack.rarity, ContentOf(pack), opened.newCards, std::ssize(pack.cardsPack) - opened.newCards,
         opened.pointsBefore, Albums().GetTotalCardsCollectedCount(), opened.fromWinningLevel});
}

void TrackNewSetUnlocked(int32_t levelOrdinal) {
  for (int32_t set = 0; set < Albums().GetSetsCount(); ++set) {
    if (Albums().GetUnlockLevel(set) != levelOrdinal) continue;
    const economy::SingleReward reward = Albums().GetReward(set);
    Track("set_unlocked", {Level(), CollectedPerSet(), CollectiblesPerSet(), set + 1, Albums().GetResourcesSetName(set),
                           reward.type, reward.amount, Albums().LastGameRoundId()});
  }
}

void TrackSetCompleted(int32_t set) {
  const economy::SingleReward reward = Albums().GetReward(set);
  // The reward is written as a list of one, so an amount of 1500 reads [1500].
  Track("set_completed",
        {Level(), CollectedPerSet(), CollectiblesPerSet(), set + 1, Albums().GetResourcesSetName(set),
         "[" + base::TextOf(reward.type) + "]", fmt::format("[{}]", reward.amount), Albums().LastGameRoundId()});
}

void TrackMeterFilledIfNeeded(int32_t pointsBefore, int32_t pointsAfter) {
  const int32_t step = Settings::Economy().collectionsSettings.amountOfCardsCollectedPerReward;
  // Whole steps are compared. With a step of 20, going from 18 to 45 gives 0 and 2 and sends a
  // single event with 40, the last threshold passed, while 21 to 39 sends none. A step of zero or
  // less leaves before the division.
  if (step <= 0 || pointsBefore / step >= pointsAfter / step) return;
  Track("meter_filled", {Level(), CollectedPerSet(), CollectiblesPerSet(), pointsBefore, pointsAfter,
                         pointsAfter / step * step, Albums().LastGameRoundId()});
}

// The level is the caller's and not the one Level would give.
void TrackCorrectionApplied(int32_t levelOrdinal, int32_t oldIndex) {
  Track("correction_applied",
        {levelOrdinal, oldIndex, CollectedPerSet(), CollectiblesPerSet(), Albums().LastGameRoundId()});
}

// One tap is reported twice: as a GUI interaction with the badge and the number of new items, and
// as a collection event with the state of the sets.
void TrackAlbumsButton() {
  base::JsonObjectBuilder details;
  details.Add("ordinalId", std::to_string(Level())).Add("badge", base::TextOf(Albums().HasAnyNotification()));
  details.Add("new", Albums().GetNewItemsCount());
  TrackTap(telemetry::GuiPlace::MetaScreen, telemetry::GuiElement::CollectionButton, details);
  Track("collection_viewed", {Level(), CollectedPerSet(), CollectiblesPerSet()});
}

base::JsonObjectBuilder AlbumDetails() {
  return base::JsonObjectBuilder().Add("ordinalId", Level());
}

base::JsonObjectBuilder AlbumDetails(int32_t set) {
  return AlbumDetails().Add("set", set + 1);
}

void TrackShown(telemetry::GuiPlace place, const base::JsonObjectBuilder& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

void TrackTap(telemetry::GuiPlace place, telemetry::GuiElement element, const base::JsonObjectBuilder& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details.ToString());
}

}  // namespace crown_cards
