#pragma once

#include <string>
#include <vector>

#include "base/enum.h"

namespace home {

// Offers stand on the right for a new player, and on the left once the home screen has its primary layout.
ENUM(HomePanel, Left, Right, Offers, FooterLeft, FooterRight)

// Gives a feature its button on the home screen. At namespace level:
//
//   const HomeWidget chest(HomePanel::FooterLeft, 10, "home/coin_chest");
//
// The template is made anew at each visit, and its components hide it while there is nothing to offer.
struct HomeWidget {
  // Within a panel, a lower order comes first.
  HomeWidget(HomePanel panel, int order, std::string templet);

  static std::vector<HomeWidget> All();

  HomePanel panel;
  int order;
  std::string templet;
};

}  // namespace home
