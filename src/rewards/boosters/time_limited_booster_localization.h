#pragma once

#include "contracts/economy/item_kinds.h"
#include "ui/localization/localized.h"

namespace rewards {

// Writes the time that a kind has left as it appears, and doesn't count down. Field: timeLimitedBooster.
class TimeLimitedBoosterLocalization : public ui::Localized {
 public:
  static void Describe(base::Describing<TimeLimitedBoosterLocalization>& type);

  // How long one such item lasts: in minutes up to two hours, and then in hours.
  static ui::LocalizedString LocalizedDescription(rules::ItemType type);

 private:
  void OnCreated() override;
  void OnStarted() override { ShowRemainingTime(); }
  void OnCheck(engine::Problems&) const override {}
  void ShowRemainingTime();

  economy::TimeLimitedBooster timeLimitedBooster{};
};

}  // namespace rewards
