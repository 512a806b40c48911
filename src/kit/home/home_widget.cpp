/*
 * Maps places to panels and sorts the registered widgets by place, both relying on the declaration
 * order of HomePlace.
 */
#include "kit/home/home_widget.h"

#include <algorithm>
#include <tuple>

namespace kit {

HomePanel PanelOf(HomePlace place) {
  // The four single places come first because they would also pass the `<= OtherLeft` test. After
  // them each test names a panel's last place: Cup fails OtherLeft, passes OtherRight, and is
  // Right. A new place must therefore stand before its panel's last one.
  if (place == HomePlace::Postcard) return HomePanel::Middle;
  if (place == HomePlace::Profile) return HomePanel::Avatar;
  if (place == HomePlace::Console) return HomePanel::Corner;
  if (place == HomePlace::Leaderboard) return HomePanel::Leaderboard;
  if (place <= HomePlace::OtherLeft) return HomePanel::Left;
  if (place <= HomePlace::OtherRight) return HomePanel::Right;
  if (place <= HomePlace::OtherOffer) return HomePanel::Offers;
  if (place <= HomePlace::CoinRefill) return HomePanel::FooterLeft;
  if (place <= HomePlace::Team) return HomePanel::FooterRight;
  return HomePanel::PlayButton;
}

std::vector<const HomeWidget*> HomeWidget::InOrder() {
  std::vector<const HomeWidget*> widgets = All();
  std::ranges::sort(widgets, {}, [](const HomeWidget* widget) { return std::tie(widget->place, widget->templet); });
  return widgets;
}

}  // namespace kit
