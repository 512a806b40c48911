/*
 * Counts for each win what holds the player up on the way to the next deal. Look is meant to be
 * called again and again with the number of the win, and compares each glance with what it
 * remembers of the one before, so that a thing that stays on the screen counts once. Note adds to
 * the win's own count and to a tally by name. The shares come from the former, the list that Print
 * writes from the latter.
 */
#include "features/whole_game/testing/way_log.h"

#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "app/testing/scripted_player.h"
#include "base/text.h"
#include "features/offers/timed_offer_popup.h"
#include "features/piggy_bank/piggy_bank_popups.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/sheet_door.h"

namespace whole_game {
namespace {

using Popup = engine::Ref<engine::Component>;

std::string NameOf(const Popup& popup) {
  if (const auto shown = popup.As<rewards::RewardsPopup>()) {
    return "rewards of " + base::TextOf(shown->GameFeature());
  }
  // Through a reference to the base, typeid answers the class of the object itself.
  const engine::Component& root = *popup;
  return base::NameOf(typeid(root));
}

bool GoesByItself(const Popup& popup) {
  static const std::set<std::string> names{"LevelWinPopupController", "PiggyBankPopupUpgrade", "GenericLoadingPopup",
                                           "CollectionsDaradEvezReward"};
  return names.contains(NameOf(popup));
}

// The next level, or the next season, takes their occasion away.
bool CannotWait(const Popup& popup) {
  static const std::set<std::string> names{"PiggyBankPopupLastChance", "SeasonPassCardBackSalePopup",
                                           "HardLevelOfferPopup"};
  return names.contains(NameOf(popup));
}

bool IsASale(const Popup& popup) {
  // A piggy bank is settled here, whatever its name. One that can't be bought is no sale.
  if (popup.As<piggy_bank::PiggyBankPopup>()) return Services::PiggyBank().CanPurchase();
  return popup.As<offers::TimedOfferPopup>() || CannotWait(popup);
}

}  // namespace

void WayLog::NotePopups(Way& way, bool isPottering) {
  // Forgets popups that are gone, so the list holds only what still exists.
  std::erase_if(seen, [](const Popup& popup) { return !popup; });
  for (const Popup& popup : ui::PopupManager::Instance().ActivePopups()) {
    if (std::ranges::count(seen, popup) > 0) continue;
    // Remembered before it is judged: what opened while the player was pottering isn't noted
    // later, when they move on.
    seen.push_back(popup);
    const bool isASale = IsASale(popup);
    if (isASale) ++(CannotWait(popup) ? way.salesThatCannotWait : way.sales);
    if (isASale || !(isPottering || popup.As<rewards::PlayPopupController>() || GoesByItself(popup))) {
      Note(way, NameOf(popup));
    }
  }
}

void WayLog::Look(int win, bool isPottering) {
  Way& way = ways[win];
  NotePopups(way, isPottering);
  if (isPottering) return;
  // Counts when a sheet appears, not while it stays. Pottering returns earlier and leaves the
  // remembered state as it was.
  const bool seesASheet = sdk::Sheets().FrontSheet() != nullptr;
  if (seesASheet && !hasSeenTheSheet) Note(way, "a sheet of the device");
  hasSeenTheSheet = seesASheet;
  // However many glances show a hint, a win has one lesson at most.
  if (app::ScriptedPlayer::SeesAHint() && std::exchange(lastLesson, win) != win) Note(way, "a lesson");
}

void WayLog::Note(Way& way, const std::string& name) {
  ++way.interruptions;
  ++times[name];
}

double WayLog::ShareOf(bool (*isMeant)(const Way&)) const {
  const auto meant = std::ranges::count_if(ways, [isMeant](const auto& entry) { return isMeant(entry.second); });
  // A win without interruptions has its entry too, as Look creates it. Three meant ones of four
  // give 0.75, and no wins at all give 0 and no division by zero.
  return static_cast<double>(meant) / static_cast<double>(std::max<size_t>(ways.size(), 1));
}

double WayLog::FreeWays() const {
  return ShareOf([](const Way& way) { return way.interruptions == 0; });
}

double WayLog::WaysWithASale() const {
  return ShareOf([](const Way& way) { return way.sales + way.salesThatCannotWait > 0; });
}

int WayLog::WaysWithTwoSales() const {
  return static_cast<int>(std::ranges::count_if(ways, [](const auto& entry) { return entry.second.sales > 1; }));
}

void WayLog::Print() const {
  fmt::print("Of {} wins, {:.0f}% led on with three taps. After {:.1f}% came a sale, and {} times two.\n", ways.size(),
             100 * FreeWays(), 100 * WaysWithASale(), WaysWithTwoSales());
  for (const auto& [name, count] : times) fmt::print("{:5} times on the way: {}\n", count, name);
}

}  // namespace whole_game
