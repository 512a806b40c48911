/*
 * Fills a label with the time that a running time-limited booster has left, and words the duration
 * of one such item. The label is written on creation and again on start, and keeps its text if the
 * booster isn't running.
 */
#include "rewards/boosters/time_limited_booster_localization.h"

#include "contracts/economy/time_limited_boosters_service.h"
#include "engine/core/registry.h"
#include "ui/formatting/time_format.h"

namespace rewards {

DESCRIBE(TimeLimitedBoosterLocalization) {
  type.From<ui::Localized>().FIELD(timeLimitedBooster);
}
COMPONENT(TimeLimitedBoosterLocalization);

ui::LocalizedString TimeLimitedBoosterLocalization::LocalizedDescription(rules::ItemType type) {
  constexpr int32_t mostMinutes = 120;
  const int32_t minutes = Services::TimeLimitedBoostersService().GetDuration(type);
  if (minutes <= mostMinutes) {
    return ui::Localization::Get("Meta.TLB.RewardsPopup.DescriptionMinutes").WithParameter("0", minutes);
  }
  // Dividing by 60.0 keeps the fraction: 150 minutes give 2.5, while 120 still takes the branch
  // for minutes.
  return ui::Localization::Get("Meta.TLB.RewardsPopup.DescriptionHours").WithParameter("0", minutes / 60.0);
}

void TimeLimitedBoosterLocalization::OnCreated() {
  ui::Localized::OnCreated();
  ShowRemainingTime();
}

void TimeLimitedBoosterLocalization::ShowRemainingTime() {
  const auto& boosters = Services::TimeLimitedBoostersService();
  if (!boosters.IsActivated(timeLimitedBooster)) return;
  SetText(ui::TimeSpanUtilities::LocalizeAsRemainingTime(boosters.GetRemainingTime(timeLimitedBooster)).Value);
}

}  // namespace rewards
