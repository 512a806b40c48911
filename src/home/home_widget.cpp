/*
 * Each constructor stores a copy in one function-local list, which exists whenever the first
 * namespace-level widget needs it. All() sorts by order, then templet, so ties do not depend on
 * initialization order.
 */
#include "home/home_widget.h"

#include <algorithm>
#include <tuple>

namespace home {
namespace {

std::vector<HomeWidget>& Registered() {
  static std::vector<HomeWidget> widgets;
  return widgets;
}

}  // namespace

HomeWidget::HomeWidget(HomePanel panel, int order, std::string templet)
    : panel(panel), order(order), templet(std::move(templet)) {
  Registered().push_back(*this);
}

std::vector<HomeWidget> HomeWidget::All() {
  std::vector<HomeWidget> widgets = Registered();
  std::ranges::sort(widgets, {}, [](const HomeWidget& widget) { return std::tie(widget.order, widget.templet); });
  return widgets;
}

}  // namespace home
