#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "base/routine.h"
#include "base/run_reporting.h"

namespace rewards {

// The base of a feature's say in a popup, a level or the home screen. It takes part for as long as it exists, so make
// it a member of the feature's service. The hooks have their turns in the order of their `Place`.
template <class Hook, class Place>
class FeatureHook {
 public:
  explicit FeatureHook(Place place) : place(place) {
    hooks.insert(std::ranges::upper_bound(hooks, place, {}, &FeatureHook::place), this);
  }
  FeatureHook(const FeatureHook&) = delete;
  virtual ~FeatureHook() { std::erase(hooks, this); }

  Place Where() const { return place; }

  static std::vector<Hook*> All() {
    std::vector<Hook*> all;
    for (FeatureHook* hook : hooks) all.push_back(static_cast<Hook*>(hook));
    return all;
  }

  // One that fails is logged, and the others have their turn.
  static void TellEach(const std::function<void(Hook&)>& turn) {
    for (Hook* hook : All()) base::RunReporting([&] { turn(*hook); });
  }

  // The same, one after another. A hook that has gone before its turn is left out.
  static base::Routine RunEach(std::function<base::Routine(Hook&)> turn) {
    for (Hook* hook : All()) {
      if (std::ranges::count(All(), hook) == 0) continue;
      try {
        co_yield turn(*hook);
      } catch (const std::exception&) {
        base::ReportError(std::current_exception());
      }
    }
  }

 private:
  static inline std::vector<FeatureHook*> hooks;
  Place place;
};

}  // namespace rewards
