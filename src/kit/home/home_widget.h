#pragma once

#include <string>
#include <vector>

#include "base/enum.h"
#include "base/registry.h"

namespace kit {

// Left holds what the player comes back for each day, Right the competitions and events. Offers follow the right ones
// for a new player, and the left ones once the home screen has its primary layout.
ENUM(HomePanel, Middle, Avatar, Corner, Leaderboard, Left, Right, Offers, FooterLeft, FooterRight, PlayButton)

// Whose place it is, panel by panel. Within a panel the first stands outermost and highest.
// clang-format off
ENUM(HomePlace,
     // Middle: in front of the town and behind all controls. It is as large as the screen.
     Postcard,
     // Avatar: 116 x 116, before the header's counters.
     Profile,
     // Corner: beside the settings button, 112 x 112.
     Console,
     // Leaderboard: only in the initial layout. Hang it from the top (`.top pivot=0.5,1`), 548 x 350. It pushes the
     // left buttons down while it is shown, and may grow over them.
     Leaderboard,
     // Left: a `kit/dish` each, as in the next two panels.
     TreatTrail, DailyTasks, Quests, LoginCalendar, FriendOMeter, PiggyBank, Stickers, Tower, OtherLeft,
     // Right
     SeasonPass, WeeklyTournament, EndOfContent, Cup, Bubblegum, Race, DiceRoll, Jigsaw, GlobeTrotting, Digging,
     TugOfWar, Chase, HiLo, CatchTheTroll, OnFire, OtherRight,
     // Offers
     ConversionOffer, GenericOffer, Offer1PlusX, OfferBuyThemAll, OfferBazaar, OfferSML, CascadingOffer, CalendarOffer,
     OtherOffer,
     // FooterLeft: a `kit/dish` each.
     Shop, Collections, CoinChest, CoinRefill,
     // FooterRight: the tasks button, and dishes beside it.
     Tasks, Team,
     // PlayButton: a marker on the upper left corner of every play button, those in popups too. 96 x 96.
     PlayButtonMarker)
// clang-format on

HomePanel PanelOf(HomePlace place);

// Gives a feature its button on the home screen. At namespace level:
//
//   const kit::HomeWidget button(kit::HomePlace::DiceRoll, "dice/home_button");
//
// The template is made anew at each visit. It takes room while its root and at least one of the root's children are
// switched on. So one that comes and goes switches its child off, and its root goes on updating and running routines.
// The panel moves and scales a node above the root. It also nudges, one at a time, the buttons whose node "News" is
// on: a button needs no motion of its own.
struct HomeWidget : base::Registry<HomeWidget> {
  HomeWidget(HomePlace place, std::string templet, base::Origin origin = base::Origin::current())
      : Registry(origin), place(place), templet(std::move(templet)) {}

  // By place, and by template within one.
  static std::vector<const HomeWidget*> InOrder();

  HomePlace place;
  std::string templet;
};

}  // namespace kit
